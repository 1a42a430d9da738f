/*
 * Walks through whole bookings, as a visitor who gets an account on the way and as a customer who
 * is signed in. askForQuote() and finishAsVisitor() carry the visitor's parts, and the steps
 * shared with other tests are imported. Many tests break the path at one point, by a reload, a
 * lost or failed reply or a second tab, and then check what is kept and what is forgotten.
 * Listeners and routes are set up before the press that causes the request, since a request that
 * has already gone out would be missed.
 */
import type { Page } from '@playwright/test';
import { describePlace, findVehicle, next, step } from './booking-steps.ts';
import { dialog, entry, select } from './choose-services.ts';
import { openConfirm } from './open-confirm.ts';
import { answer, expect, fillInCard, holdReplies, sent, signIn, submitLogin, test } from './test.ts';

/** Finishes a booking from the time to the appointment, with a new card and a new account. */
async function finishAsVisitor(page: Page, email: string): Promise<void> {
  // The caller has to leave the page at the Schedule step or on its way there. The time that is
  // already chosen there is accepted as it is.
  await step(page, 'Schedule').waitFor();
  await next(page);
  await step(page, 'Payment').waitFor();
  // Phones add a space after a word that they complete.
  await page.getByLabel('Name', { exact: true }).fill('Jo Park ');
  await fillInCard(page, '4111 1111 1111 1111');
  // A double click does not skip a step.
  await page.getByRole('button', { name: 'Next' }).dblclick();
  await step(page, 'Contact Details').waitFor();
  await page.getByLabel('Email', { exact: true }).fill(email);
  await page.getByRole('button', { name: 'add your Claim Number here' }).click();
  await expect(page.getByLabel('Claim Number')).toBeFocused();
  // The estimate is replaced by the price for this customer at this place.
  const price = sent(page, '/transaction/getprice');
  // The listener for the price was started before this press and is awaited after it, so the
  // request cannot slip through in between.
  await next(page);
  await step(page, 'Confirm').waitFor();
  expect(await price).toMatchObject({ locationId: expect.any(Number) as unknown });
  // For a customer, the contact details are no longer a step.
  await page.goBack();
  await step(page, 'Payment').waitFor();
  await page.goForward();
  await step(page, 'Confirm').waitFor();
  await page.getByRole('button', { name: 'Book Appointment' }).click();
  await expect(page).toHaveURL('/appointments');
}

/**
 * Looks inside the step card only, so a button with the same name elsewhere on the page is not
 * pressed.
 */
const getQuote = (page: Page) =>
  page.locator('app-step-card').getByRole('button', { name: 'Get custom quote' }).click();

/** Asks for a custom quote as a visitor. This is the shortest way to a new account. */
async function askForQuote(page: Page): Promise<void> {
  // The license and state in the address take the place of findVehicle(). Each call loads the page
  // anew, so whatever was typed into an earlier form must be entered again.
  await page.goto('/book/newuser?license=KRT5120&state=WA');
  await page.getByLabel('Enter your zip code').fill('98101');
  await next(page);
  await entry(page, "I don't see the services I need").click();
  await page.getByRole('dialog').getByLabel('Notes').fill('A new horn');
  await select(page);
  await next(page);
  await page.getByLabel('Name', { exact: true }).fill('Jo Park');
  await page.getByLabel('Email', { exact: true }).fill('jo.park@example.org');
  await getQuote(page);
}

test('a visitor books from the home page to the appointment', async ({ page }) => {
  await page.goto('/');
  await page.getByRole('main').getByRole('link').first().click();
  await page.getByLabel('Enter your zip code').fill('98101');
  // Submits the zip code by keyboard, where the other tests press "Next".
  await page.keyboard.press('Enter');
  await findVehicle(page);
  await entry(page, 'Brake Fluid Flush').click();
  await select(page);
  await next(page);
  await step(page, 'Add ons').waitFor();
  // The browser's buttons move from step to step, and keep everything that was entered.
  await page.goBack();
  await step(page, 'Services').waitFor();
  await page.goForward();
  await step(page, 'Add ons').waitFor();
  await next(page);
  await describePlace(page);
  // Starts listening long before the booking is sent, because finishAsVisitor() presses the button
  // itself and returns only at the appointments.
  const booking = sent(page, '/job/addjobrequest');
  await finishAsVisitor(page, 'jo.park@example.org');
  // The mileage and notes were typed in findVehicle() and enterPlace(). Finding them here shows
  // that they survived the steps, and going back and forward.
  expect(await booking).toMatchObject({
    type: 6,
    status: 1,
    mileage: 61000,
    locationNotes: 'Behind the red gate',
  });
  await expect(page.getByText('Brake Fluid Flush').first()).toBeVisible();
});

test('another tab signs somebody in while a visitor gets an account, and the booking is not continued as theirs', async ({
  page,
  context,
}) => {
  // With this reply held, the visitor's account is still being set up while the other tab acts.
  await holdReplies(page, '/user/getuser');
  const record = sent(page, '/user/getuser');
  await askForQuote(page);
  await record;
  // A page of the same context shares cookies and storage, so signing in there changes who is
  // signed in here as well.
  await (await context.newPage()).goto('/sandbox/links/see-appointments');
  await expect(page.getByText('the booking that you had started here was closed')).toBeVisible();
});

test('a visitor books the service of a landing page, and reloads in the middle', async ({ page }) => {
  await page.goto('/p/oil-change?productId=38');
  await page.getByRole('button', { name: 'Get Started' }).click();
  await page.getByLabel('Enter your zip code').fill('98101');
  await next(page);
  await findVehicle(page);
  // The service comes from productId in the address, so this step needs no choice before "Next".
  await expect(page.getByText('Synthetic oil, filter and a free inspection.')).toBeVisible();
  await next(page);
  await describePlace(page);
  await step(page, 'Schedule').waitFor();
  // finishAsVisitor() begins by waiting for Schedule, so it fails if the reload loses the place in
  // the booking.
  await page.reload();
  await finishAsVisitor(page, 'jo.park@example.org');
  await expect(page.getByText('Full Synthetic Oil Change').first()).toBeVisible();
});

test('a customer reloads a booking, and chooses a new time if the old one is taken', async ({ page }) => {
  await signIn(page, 'consumer');
  await openConfirm(page);
  // The first reload finds the time still free and stays at Confirm. The second, after the changed
  // answer, must send the customer back to Schedule.
  await page.reload();
  await expect(page.getByRole('button', { name: 'Book Appointment' })).toBeEnabled();
  await expect(page.getByText('Diesel Oil Change').first()).toBeVisible();
  await answer(page, '/job/getavailability', { responseCode: 305 });
  await page.reload();
  await expect(page.getByRole('dialog')).toContainText('Your time is no longer available.');
  await page.getByRole('button', { name: 'OK', exact: true }).click();
  await expect(step(page, 'Schedule')).toBeVisible();
  // Opening the plain address starts a new booking, in which the earlier service must not appear.
  await page.goto('/book');
  await expect(step(page, 'Vehicle')).toBeVisible();
  await expect(page.getByText('Diesel Oil Change')).toBeHidden();
});

test('a customer adds a photo of a car, and finds it after a reload, but not for another car', async ({
  page,
}) => {
  await signIn(page, 'consumer');
  // The photo is added for vehicle 1, and the switch to another car below must not bring it along.
  await page.goto('/book?vehicleId=1&productId=67');
  await next(page);
  await select(page);
  const button = page.getByRole('button', { name: 'Photo', exact: true });
  const photos = page.getByRole('dialog', { name: 'Photos' });
  await button.click();
  await photos.locator('input[type=file]').setInputFiles('public/images/appstore.png');
  // Waits until the photo is shown, because a reload right after choosing the file could come too
  // early.
  await photos.getByRole('img').waitFor();
  await page.reload();
  await button.click();
  await expect(photos.getByRole('img')).toBeVisible();
  await photos.getByRole('button', { name: 'Close' }).click();
  await page.getByRole('complementary').getByRole('combobox').click();
  await page.getByRole('option', { name: 'Subaru' }).click();
  await page.getByRole('button', { name: 'Restart quote process' }).click();
  await entry(page, 'Brake Fluid Flush').click();
  await select(page);
  await button.click();
  // Proves that the dialog is open before the next check. Without it, toBeHidden() would also pass
  // while no dialog is there, and say nothing about photos.
  await expect(photos.locator('input[type=file]')).toBeAttached();
  await expect(photos.getByRole('img')).toBeHidden();
});

test('a visitor signs in on a landing page, and continues with what was chosen', async ({ page }) => {
  await page.goto('/p/oil-change?productId=38');
  await page.getByRole('button', { name: 'Get Started' }).click();
  await page.getByLabel('Enter your zip code').fill('98101');
  await next(page);
  await findVehicle(page);
  await next(page);
  // Signs in halfway, after the vehicle and service are chosen but before a place is entered.
  await step(page, 'Location').waitFor();
  await page.getByRole('button', { name: 'Login' }).click();
  await submitLogin(page, 'consumer@example.com');
  await expect(page.getByRole('dialog')).toBeHidden();
  // The license in the cart shows that the visitor's vehicle was carried over to the customer's
  // account.
  await expect(page.locator('app-cart')).toContainText('KRT5120');
  // The step with the saved locations replaces the form.
  await page.getByText('1420 Maple Street').first().waitFor();
  // From here "Next" is enough at each step: the saved location, the time and the payment are
  // accepted without typing.
  await next(page);
  await step(page, 'Schedule').waitFor();
  await next(page);
  await step(page, 'Payment').waitFor();
  await next(page);
  await step(page, 'Confirm').waitFor();
  await page.getByRole('button', { name: 'Book Appointment' }).click();
  await expect(page).toHaveURL('/appointments');
});

test('a customer books from a landing page', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/p/oil-change?productId=38');
  await page.getByRole('button', { name: 'Get Started' }).click();
  // Waiting for each heading before pressing keeps two presses from landing on the same step. No
  // step needs any input from this customer.
  for (const name of ['Vehicle', 'Services', 'Location', 'Schedule', 'Payment']) {
    await step(page, name).waitFor();
    await next(page);
  }
  await step(page, 'Confirm').waitFor();
  await page.getByRole('button', { name: 'Book Appointment' }).click();
  await expect(page).toHaveURL('/appointments');
});

test('a visitor on a shared device finds nothing of the last booking', async ({ page }) => {
  // Passes on the real constants and changes autoLogout alone, so the rest of the application
  // works as usual.
  await page.route('**/user/getapplicationconstants', async (route) => {
    const reply = await route.fetch();
    await route.fulfill({ json: { ...((await reply.json()) as object), autoLogout: true } });
  });
  await askForQuote(page);
  // An empty zip code, no license and a "Login" link together show that both the booking and the
  // session are gone.
  await expect(page.getByLabel('Enter your zip code')).toHaveValue('');
  await expect(page.getByText('KRT5120')).toBeHidden();
  await expect(page.getByRole('link', { name: 'Login' })).toBeVisible();
});

test.describe('when the reply to a new account was lost', () => {
  test.beforeEach(async ({ page }) => {
    // The fetch lets the backend create the account, and the abort then hides its reply. To the
    // page it looks like a failure, although the account exists. Later attempts go through, as the
    // route applies once.
    await page.route('**/user/createuser', (route) => route.fetch().then(() => route.abort()), { times: 1 });
    await askForQuote(page);
    await expect(page.getByText('Something went wrong.')).toBeVisible();
  });

  // The same page is used again without a reload, so the second press may go on with the account,
  // and the name entered last counts.
  test('the visitor continues with this account, and corrects its name', async ({ page }) => {
    await page.getByLabel('Name', { exact: true }).fill('Joe Park');
    await getQuote(page);
    await expect(page).toHaveURL('/quotes');
    await page.goto('/account');
    await expect(page.getByText('Joe Park')).toBeVisible();
  });

  // askForQuote() loads the page anew and enters the same e-mail address. Knowing the address must
  // not be enough to get into the account.
  test('the next visitor cannot use this account with its e-mail address alone', async ({ page }) => {
    await askForQuote(page);
    await expect(page.getByText('An account with this email already exists')).toBeVisible();
  });
});

// Makes one test for each of the two requests that create an account, so a reload is tried at both
// points.
for (const [service, path] of [
  ['identity service', '**/sandbox/identity'],
  ['backend', '**/user/createuser'],
])
  test(`a visitor reloads while the ${service} creates the account, and goes on with it`, async ({
    page,
  }) => {
    const created = Promise.withResolvers<null>();
    // Fetches without fulfilling: the server does its work, but the page gets no reply. The
    // promise tells the test when the reload can come.
    await page.route(path, (route) => route.fetch().then(() => created.resolve(null)), { times: 1 });
    await askForQuote(page);
    await created.promise;
    await page.reload();
    // Nothing is filled in again, so the press works only if the form kept its values over the
    // reload.
    await getQuote(page);
    await expect(page).toHaveURL('/quotes');
  });

test('a visitor whose account could not be created can book after a reload', async ({ page }) => {
  // Aborted without a fetch, so the backend never hears of this request. Unlike after a lost
  // reply, the same address is still free for the second attempt.
  await page.route('**/user/createuser', (route) => route.abort(), { times: 1 });
  await askForQuote(page);
  await expect(page.getByText('Something went wrong.')).toBeVisible();
  await askForQuote(page);
  await expect(page).toHaveURL('/quotes');
  await page.reload();
  // The note is still there after a reload, so the quote was stored and not just shown.
  await expect(page.getByText('A new horn')).toBeVisible();
});

test('a new customer whose record could not be loaded books with the next press', async ({ page }) => {
  // The account gets created, but reading its record fails until dispose(). The next press has to
  // pick up from there instead of creating a second account.
  const outage = await answer(page, '/user/getuser', {}, 500);
  await askForQuote(page);
  await expect(page.getByText('Something went wrong.')).toBeVisible();
  await outage.dispose();
  await getQuote(page);
  await expect(page).toHaveURL('/quotes');
});

test("a customer opens a link to the fleets' booking, and gets the customers' one", async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/book/fleet?vehicleId=2&productId=67');
  await next(page);
  await expect(dialog(page).getByText('Oil Change').first()).toBeVisible();
  await dialog(page).getByRole('button', { name: 'Back' }).click();
  // The vehicle from the fleet link is kept, although the booking is the customers' one.
  await expect(page.getByRole('combobox', { name: 'Vehicle' })).toHaveValue(/Outback/);
});
