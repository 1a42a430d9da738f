/*
 * Takes visitors and customers through the booking steps, the custom quote and the page for new
 * cards, and checks what happens when a card is declined, a request fails or a reply gets lost.
 * The helpers at the top each carry out one step and leave the page at the next, so they have to
 * be called in the order of the booking. Listeners and prepared answers are set up before the
 * click that sends the request, since they would miss it otherwise. Where a request must not be
 * repeated, the test compares the number sent and not only the text on the page.
 */
import type { Page, Route } from '@playwright/test';
import { accounts } from '../sandbox/accounts.ts';
import { describePlace } from './booking-steps.ts';
import {
  answer,
  carryOutAndLose,
  expect,
  expectAccessible,
  fillInCard,
  sent,
  signIn,
  submitLogin,
  test,
} from './test.ts';

const declined = '4000 0000 0000 0002';
/**
 * Texts such as "Visa ending in 1111" in the tests depend on the last four digits of this number.
 */
const good = '4111 1111 1111 1111';

const next = (page: Page) => page.getByRole('button', { name: 'Next' }).click();
/**
 * Returns a locator and waits for nothing by itself. Callers use waitFor() or expect() on it
 * before they touch the new step, because next() returns right after its click.
 */
const step = (page: Page, name: string) => page.getByRole('heading', { name, exact: true, level: 1 });

/**
 * Without notes the field is left untouched. The service name is matched exactly, so a longer name
 * that contains it is not picked by mistake.
 */
async function chooseService(page: Page, name: string, notes = ''): Promise<void> {
  await page.locator('app-service-list').getByRole('button', { name, exact: true }).click();
  const dialog = page.getByRole('dialog');
  if (notes) await dialog.getByLabel('Notes').fill(notes);
  await dialog.getByRole('button', { name: 'Select service' }).click();
}

/**
 * The plate and the state come with the address, so only the zip code is left to enter before the
 * services appear.
 */
async function openServicesAsVisitor(page: Page): Promise<void> {
  await page.goto('/book/newuser?license=KRT5120&state=WA');
  await page.getByLabel('Enter your zip code').fill('98101');
  await next(page);
  await step(page, 'Services').waitFor();
}

/**
 * Takes the last time on offer, so the test depends on no particular date or hour.
 */
async function chooseTime(page: Page): Promise<void> {
  await step(page, 'Schedule').waitFor();
  await page.locator('app-date-time-selector').getByRole('radio').last().check();
  await next(page);
}

/** Counts the matching requests from now on. */
function count(page: Page, isMeant: (url: string, body: string) => boolean): () => number {
  // The listener and the returned function share this variable, so each call of the function gives
  // the number reached so far. Requests sent before count() was called are missing from it.
  let times = 0;
  page.on('request', (request) => {
    // postData() is null for a request without a body, and the empty string lets isMeant search it
    // all the same.
    if (isMeant(request.url(), request.postData() ?? '')) times++;
  });
  return () => times;
}

test('a visitor finishes a half-made account, and replaces a declined card', async ({ page }) => {
  // Several kinds of identity request go to this one address, so a sign-up is recognised by the
  // given name in its body.
  const signUps = count(
    page,
    (url, body) => url.endsWith('/sandbox/identity') && body.includes('given_name'),
  );
  const cards = count(page, (url) => url.endsWith('/transaction/addpaymentmethod'));
  await openServicesAsVisitor(page);
  await chooseService(page, 'Spark Plug Replacement');
  await next(page);
  await step(page, 'Add ons').waitFor();
  await next(page);
  await page.getByRole('combobox', { name: 'Address' }).pressSequentially('5210 ball');
  await page.getByRole('option', { name: '5210 Ballard Avenue' }).click();
  await page.getByLabel('Phone').pressSequentially('+1 (206) 555-0123');
  await page.getByRole('radio', { name: 'Home' }).check();
  await page.getByRole('radio', { name: 'Driveway' }).check();
  await page.getByLabel('Location Notes').fill('Behind the red gate');
  await page.getByLabel('Key Notes').fill('Under the mat');
  await next(page);
  await chooseTime(page);

  await step(page, 'Payment').waitFor();
  // Sends the empty form on purpose. Both errors appear and the focus goes to the first wrong
  // field; once the name is filled in, the next attempt moves it on to the card number.
  await next(page);
  await expect(page.getByText('Please enter first and last name')).toBeVisible();
  await expect(page.getByText('Invalid card number')).toBeVisible();
  await expect(page.getByLabel('Name', { exact: true })).toBeFocused();
  await page.getByLabel('Name', { exact: true }).fill('Jo Park');
  await next(page);
  await expect(page.getByLabel('Card Number')).toBeFocused();
  await fillInCard(page, declined);
  await expectAccessible(page);
  await next(page);

  // The name entered with the card is carried over to the contact details, so only the email is
  // missing.
  await expect(page.getByLabel('Name', { exact: true })).toHaveValue('Jo Park');
  await next(page);
  await expect(page.getByText('Please enter a valid email')).toBeVisible();
  await page.getByLabel('Email', { exact: true }).fill('jo.park@example.org');
  // The backend fails while the account is being made. The next attempt has to finish that account
  // instead of signing the visitor up again.
  const outage = await answer(page, '/user/createuser', {}, 500);
  await next(page);
  await expect(page.getByText('Something went wrong. Please try again.')).toBeVisible();
  await outage.dispose();
  await next(page);

  // The decline comes to light only after the account exists, and it leads back to this step.
  await expect(step(page, 'Payment')).toBeVisible();
  await expect(page.getByText("We weren't able to verify your credit card.")).toBeVisible();
  await fillInCard(page, good);
  await next(page);
  await expect(step(page, 'Confirm')).toBeVisible();
  // One sign-up served both attempts to make the account. Two cards were sent: the declined one
  // and its replacement.
  expect([signUps(), cards()]).toEqual([1, 2]);
});

test('a new customer whose record does not load pays with the card that was entered', async ({ page }) => {
  await openServicesAsVisitor(page);
  await chooseService(page, 'Spark Plug Replacement');
  await next(page);
  await step(page, 'Add ons').waitFor();
  await next(page);
  await describePlace(page);
  await chooseTime(page);
  await page.getByLabel('Name', { exact: true }).fill('Jo Park');
  await fillInCard(page, good);
  await next(page);
  await page.getByLabel('Email', { exact: true }).fill('jo.park@example.org');
  // Aborts only the first request for the record; "times: 1" lets later ones through.
  await page.route('**/user/getuser', (route) => route.abort(), { times: 1 });
  await next(page);

  // The record did not load, so the card shown is the one just entered: 4111 1111 1111 1111 gives
  // "1111".
  await expect(page.getByText('We have your card ending in 1111')).toBeVisible();
  await next(page);
  await page.getByRole('button', { name: 'Book Appointment' }).click();
  await expect(page).toHaveURL('/appointments');
});

test('a visitor asks for a custom quote with contact details and a claim number', async ({ page }) => {
  await openServicesAsVisitor(page);
  await chooseService(page, "I don't see the services I need", 'A new horn');
  await next(page);
  await page.getByLabel('Name', { exact: true }).fill('Jo Park');
  // This email belongs to an existing account, so the first attempt must be refused.
  await page.getByLabel('Email', { exact: true }).fill(accounts.consumer.email);
  await page.getByRole('button', { name: 'add your Claim Number here' }).click();
  await page.getByLabel('Claim Number').fill('AJF445HU00');
  await page.getByLabel('deals texts').uncheck();
  await expectAccessible(page);
  const card = page.getByRole('region', { name: 'Contact Details' });
  const submit = card.getByRole('button', { name: 'Get custom quote' });
  await submit.click();
  await expect(page.getByText('An account with this email already exists')).toBeVisible();

  // The missing phone number is only pointed out.
  await expect(page.getByText('Please enter a valid phone number')).toBeVisible();
  await page.getByLabel('Email', { exact: true }).fill('jo.park@example.org');
  // Starts to watch before the click and is awaited only after it, so the request cannot slip by.
  const account = sent(page, '/user/createuser');
  await submit.click();
  await expect(page).toHaveURL('/quotes');
  // The single field "Jo Park" is split into first and last name, and the box unchecked above
  // arrives as false.
  expect(await account).toMatchObject({
    user: { firstName: 'Jo', lastName: 'Park', authorization: 'AJF445HU00' },
    klaviyoSmsNotificationEnabled: false,
  });
});

test('a customer pays with a new card, and keeps it after cancelling another one', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/book');
  await next(page);
  await step(page, 'Location').waitFor();
  await next(page);
  await chooseService(page, 'Spark Plug Replacement');
  await next(page);
  await step(page, 'Add ons').waitFor();
  await next(page);
  await chooseTime(page);

  // A locator looks its element up anew at each use, so this one still works after going back.
  const methods = page.getByRole('combobox', { name: 'Your Payment Methods' });
  await expect(methods).toContainText('Default (');
  await expectAccessible(page);
  await methods.click();
  await page.getByRole('option', { name: '+ Add Payment' }).click();
  await fillInCard(page, good);
  await page.getByRole('button', { name: 'Add Payment Info' }).click();
  await expect(step(page, 'Confirm')).toBeVisible();

  // Going back must show the new card as the selected one, not the default from before.
  await page.goBack();
  await expect(methods).toHaveText('Visa ending in 1111');
  await methods.click();
  await page.getByRole('option', { name: '+ Add Payment' }).click();
  // Closing the dialog must restore the card chosen earlier, or "+ Add Payment" would remain
  // selected as if it were a method.
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click();
  await expect(methods).toHaveText('Visa ending in 1111');
});

test('a visitor opens the page for new cards, signs in there and adds a card', async ({ page }) => {
  await page.goto('/addpayment');
  await expect(page).toHaveURL('/login');
  await submitLogin(page, accounts.newConsumer.email);
  await expect(page).toHaveURL('/addpayment');

  await expect(page.getByText('Noor Haddad, new@example.com')).toBeVisible();
  await page.getByLabel('Cardholder Name').fill('Noor Haddad');
  await fillInCard(page, declined);
  await expectAccessible(page);
  const add = page.getByRole('button', { name: 'Add payment method' });
  await add.click();
  await expect(page.getByText('Error adding payment information.')).toBeVisible();
  // Only the number is replaced; the name and the other card fields keep what was entered for the
  // declined card.
  await page.getByLabel('Card Number').fill(good);
  await add.click();
  await expect(page.getByText('Payment method added successfully.')).toBeVisible();
  await expect(page).toHaveURL('/account');
});

test('a customer without card fields can call, or load them again', async ({ page }) => {
  await signIn(page, 'newConsumer');
  // The promise's own resolve function is the route handler, so the request for the card fields is
  // caught and left unanswered. The route is registered before the page is opened, because the
  // array is evaluated from first to last.
  const [gateway] = await Promise.all([
    new Promise<Route>((held) => page.route('**/sandbox/cards', held)),
    page.goto('/addpayment'),
  ]);
  // The request still hangs at this point, so the text appears only once the client has waited
  // long enough; hence the longer timeout.
  await expect(page.getByText('You can also call us at 206-555-0100')).toBeVisible({ timeout: 20_000 });
  await gateway.abort();
  await expect(page.getByText('Error adding payment information. Please try again.')).toBeVisible();
  // Without this the handler would catch the second attempt too. Its promise is already settled,
  // so that request would hang with nobody to answer it.
  await page.unroute('**/sandbox/cards');
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByLabel('Card Number')).toBeVisible();
});

test('a customer adds a card once although the reply gets lost', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/addpayment');
  const cards = count(page, (url) => url.endsWith('/transaction/addpaymentmethod'));
  await page.route('**/transaction/addpaymentmethod', carryOutAndLose);
  await page.getByLabel('Cardholder Name').fill('Casey Rivera');
  await fillInCard(page, good);
  await page.getByRole('button', { name: 'Add payment method' }).click();
  await expect(page.getByText('Payment method added successfully.')).toBeVisible();
  // The client reports success although no reply arrived, and it must not get there by sending the
  // card a second time.
  expect(cards()).toBe(1);
});
