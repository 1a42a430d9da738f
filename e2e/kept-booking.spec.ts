/*
 * Books a service on a phone-sized screen and interrupts it with reloads, a login or a password
 * reset, to check that entries survive and that the booking stays tied to its partner. Two of the
 * tests use begin to get from a booking link to a selected service, and the others enter the flow
 * at an earlier point or through a partner's page. From there next leaves a step, and waiting for
 * the following step keeps the test from running ahead. The proof lies mostly in request bodies,
 * so sent is called before the click that causes the request and awaited after it.
 */
import type { Page } from '@playwright/test';
import { enterPlace, findVehicle, next, step } from './booking-steps.ts';
import { entry, select } from './choose-services.ts';
import { collect, expect, fillInCard, mails, sent, signIn, submitLogin, test } from './test.ts';

test.use({ viewport: { width: 360, height: 740 } });

/**
 * Stops on the Services step with the service selected, so the caller's first next leads to "Add
 * ons". The license is optional and is passed on to findVehicle as it is.
 */
async function begin(page: Page, link: string, license?: string): Promise<void> {
  await page.goto(link);
  await page.getByLabel('Enter your zip code').fill('98101');
  await next(page);
  await findVehicle(page, license);
  await entry(page, 'Brake Fluid Flush').click();
  await select(page);
}

async function openLoginPage(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Menu' }).click();
  await page.getByRole('link', { name: 'Login' }).click();
  // Waiting for the form matters to callers that reload at once, as they would otherwise reload
  // the booking page.
  await page.getByRole('button', { name: 'Login' }).waitFor();
}

async function signInHalfWay(page: Page): Promise<void> {
  await openLoginPage(page);
  await submitLogin(page, 'consumer@example.com');
}

test("a partner's customer reloads each step, and keeps everything that was entered", async ({ page }) => {
  await begin(page, '/book/newuser?partnerId=7&customerType=zelk');
  // Goes back from the services to the vehicle, so that the reload has to keep a change made on a
  // second visit. The request below shows it as transmission 2, beside the mileage from the first
  // visit.
  await page.goBack();
  await page.getByRole('combobox', { name: 'Transmission' }).click();
  await page.getByRole('option', { name: 'Manual' }).click();
  await page.reload();
  await next(page);
  // The vehicle is sent on leaving the services, not on leaving the vehicle step, so listening
  // starts between the two.
  const vehicle = sent(page, '/user/newvehicle');
  await next(page);
  expect(await vehicle).toMatchObject({ transmission: 2, mileage: 61000 });
  await step(page, 'Add ons').waitFor();
  await next(page);
  await enterPlace(page);
  await page.reload();
  await next(page);
  await step(page, 'Schedule').waitFor();
  // The last day is taken, so that falling back to the first one after a reload would show in the
  // booked date.
  const day = page.getByRole('group', { name: 'Date' }).getByRole('radio').last();
  await day.check();
  // The radio button has no text of its own. Its parent holds the date, which is kept for the
  // comparison at the end.
  const chosen = await day.locator('..').innerText();
  await page.reload();
  await next(page);
  await step(page, 'Payment').waitFor();
  await page.getByLabel('Name', { exact: true }).fill('Jo Park');
  await fillInCard(page, '4111 1111 1111 1111');
  await next(page);
  await page.getByLabel('External ID').fill('Z9');
  await page.getByLabel('Email', { exact: true }).fill('jo.park@example.org');
  // The reload leads back to the card, although the next part was already filled in. The card has
  // to be typed again, but the External ID is still there.
  await page.reload();
  // The client never stores a card.
  await fillInCard(page, '4111 1111 1111 1111');
  await next(page);
  await expect(page.getByLabel('External ID')).toHaveValue('Z9');
  await next(page);
  await step(page, 'Confirm').waitFor();
  // Once the payment step is done, a reload needs no new card: the page still names it by its last
  // four digits.
  await page.reload();
  await expect(page.getByText('Visa ending in 1111')).toBeVisible();
  const booking = sent(page, '/job/addjobrequest');
  await page.getByRole('button', { name: 'Book Appointment' }).click();
  expect(await booking).toMatchObject({
    partnerId: 7,
    mileage: 61000,
    locationNotes: 'Behind the red gate',
  });
  // Awaiting the same promise again gives the same body and sends nothing.
  const { times } = (await booking) as { times: readonly { startDate: string }[] };
  const booked = new Date(times[0].startDate);
  // The start time becomes a short date such as "Mar 5", which must occur in the label of the
  // chosen day. It is formatted in the time zone of the test process.
  expect(chosen).toContain(booked.toLocaleDateString('en-US', { month: 'short', day: 'numeric' }));
});

test('a visitor resets the password while booking, and continues as a customer', async ({ page }) => {
  await begin(page, '/book/newuser?partnerId=7', 'bkr4471');
  await next(page);
  await step(page, 'Add ons').waitFor();
  await next(page);
  await enterPlace(page);
  // The address is typed carelessly, in lower case and with a comma at the end. It must still be
  // recognized as one the customer already has, or it would be added again.
  await page.getByRole('combobox', { name: 'Address' }).fill('1420 maple street, ');
  await page.getByLabel('Zip').fill('98101');
  await next(page);
  await step(page, 'Schedule').waitFor();
  await page.getByRole('button', { name: 'Menu' }).click();
  await page.getByRole('link', { name: 'Login' }).click();
  await page.getByRole('button', { name: 'Forgot password?' }).click();
  await page.getByRole('heading', { name: 'Forgot Password' }).waitFor();
  await page.getByLabel('Email').fill('consumer@example.com');
  await page.keyboard.press('Enter');
  await page.getByText('Verification code sent to your email.').waitFor();
  // The code is read from the mail. The empty default only covers a mail without a code, and the
  // reset would then fail.
  const [{ code = '' }] = await mails(page);
  await page.getByLabel('Enter Verification Code').fill(code);
  await page.getByLabel('Enter New Password', { exact: true }).fill('Better#123');
  await page.getByLabel('Confirm New Password', { exact: true }).fill('Better#123');
  await page.getByRole('button', { name: /^Reset password$/i }).click();
  await page.waitForURL('/login');
  // Collecting starts before the login, since from then on the visitor's vehicle and address could
  // be saved to the account.
  const added = [collect(page, '/user/addvehicle'), collect(page, '/user/addlocation')];
  await submitLogin(page, 'consumer@example.com', 'Better#123');
  // The login leads back to the step where the visitor left, not to the start.
  await step(page, 'Schedule').waitFor();
  await next(page);
  await step(page, 'Payment').waitFor();
  await next(page);
  await step(page, 'Confirm').waitFor();
  const booking = sent(page, '/job/addjobrequest');
  await page.getByRole('button', { name: 'Book Appointment' }).click();
  // The booking uses the customer's vehicle 1 instead of a copy of the one entered, and the two
  // empty lists confirm that nothing was added.
  expect(await booking).toMatchObject({ partnerId: 7, vehicleId: 1, locationNotes: 'Behind the red gate' });
  expect(added).toEqual([[], []]);
});

test("a visitor who signs in on the first step stays a partner's customer", async ({ page }) => {
  await page.goto('/book/newuser?partnerId=7');
  await page.getByLabel('Enter your zip code').fill('98101');
  await page.reload();
  await expect(page.getByLabel('Enter your zip code')).toHaveValue('98101');
  await openLoginPage(page);
  // The phone may reload the page while the visitor looks up the password.
  await page.reload();
  await submitLogin(page, 'consumer@example.com');
  // The zip code entered before the login still counts, so the booking goes on with the vehicle.
  await step(page, 'Vehicle').waitFor();
  await next(page);
  await step(page, 'Location').waitFor();
  const catalog = sent(page, '/catalog/getcatalogauthed');
  await next(page);
  // The partner was named only in the first link, and has to outlast two reloads and the login.
  expect(await catalog).toMatchObject({ partnerId: 7 });
});

test('a visitor who signs in on the vehicle step continues with what was entered there', async ({ page }) => {
  await page.goto('/book/newuser');
  await page.getByLabel('Enter your zip code').fill('98101');
  await next(page);
  await page.getByLabel('Enter your license').fill('KRT5120');
  await page.getByLabel('Select your state').click();
  await page.getByRole('option', { name: 'WA', exact: true }).click();
  await page.reload();
  await expect(page.getByLabel('Enter your license')).toHaveValue('KRT5120');
  await next(page);
  await page.getByRole('heading', { name: 'Confirm your vehicle specifications' }).waitFor();
  // Signs in after the vehicle was found but before it was confirmed, so it belongs to no account
  // yet.
  await signInHalfWay(page);
  const newVehicle = page.getByRole('dialog', { name: 'Add Vehicle' });
  await newVehicle.getByRole('button', { name: 'Next' }).click();
  const vehicle = sent(page, '/user/addvehicle');
  await newVehicle.getByRole('button', { name: 'Add Vehicle' }).click();
  // The make was never typed. It comes from looking up the license, and must reach the account
  // along with it.
  expect(await vehicle).toMatchObject({ license: 'KRT5120', make: 'Jeep' });
});

test("a partner's customer reloads a booking, and the partner still pays", async ({ page }) => {
  await signIn(page, 'consumer');
  // The path names the partner here, without a partnerId in the query. The payer must survive the
  // reload on the Location step and show up in the booking as payerId 88.
  await page.goto('/p/wardellewarranty/newuser');
  await page.getByRole('button', { name: 'Get Started' }).click();
  await next(page);
  await step(page, 'Location').waitFor();
  await page.reload();
  await next(page);
  await entry(page, 'Brake Fluid Flush').click();
  await select(page);
  // Each round leaves one step and waits for the named one, so the first next leaves the services.
  for (const name of ['Add ons', 'Schedule', 'Payment', 'Confirm']) {
    await next(page);
    await step(page, name).waitFor();
  }
  const booking = sent(page, '/job/addjobrequest');
  await page.getByRole('button', { name: 'Book Appointment' }).click();
  expect(await booking).toMatchObject({ payerId: 88 });
});
