/*
 * Drives the sign-up form, for customers and for fleets, up to the booking page or to the message
 * that explains a failure. The helpers fill in the form, and submit presses the button without
 * waiting for an outcome, so a test has to start its waits for requests beforehand. Failures are
 * staged by routes that lose, hold back or replace a reply, in many cases for one request, so that
 * the next attempt meets the sandbox itself. Some tests then check what was kept, by signing in
 * again or opening the account page.
 */
import type { Page, Request, Route } from '@playwright/test';
import { accounts } from '../sandbox/accounts.ts';
import {
  answer,
  carryOutAndLose,
  collect,
  expect,
  expectAccessible,
  fillInCard,
  holdReplies,
  loseIdentityReply,
  sent,
  submitLogin,
  test,
} from './test.ts';

const password = 'Better#123';

/**
 * The space after the name has to be trimmed by the form: the first test expects the last name
 * 'Park' without it. The phone number goes in as bare digits and is expected in the request as
 * (206) 555-0123.
 */
async function fillIn(page: Page, email = 'jo.park@example.org'): Promise<void> {
  await page.getByLabel('Full Name').fill('Jo Park ');
  await page.getByLabel('Email', { exact: true }).fill(email);
  await page.getByLabel('Phone').fill('2065550123');
  await page.getByLabel('Service Location Zip').fill('98104');
  await choosePassword(page, password);
}

async function choosePassword(page: Page, chosen: string): Promise<void> {
  // Without exact, 'Password' would also match the label 'Confirm Password', and Playwright
  // refuses to fill in when two fields match.
  await page.getByLabel('Password', { exact: true }).fill(chosen);
  await page.getByLabel('Confirm Password', { exact: true }).fill(chosen);
}

async function choose(page: Page, list: string, option: string): Promise<void> {
  await page.getByRole('combobox', { name: list }).press('Enter');
  await page.getByRole('option', { name: option }).click();
}

/**
 * The last part of this address makes the form one for fleets, and is sent as the name of the
 * sales representative. The caller's card number decides whether the payment is accepted.
 */
async function fillInFleet(page: Page, card: string): Promise<void> {
  await page.goto('/newaccount/Dana');
  await fillIn(page);
  await page.getByLabel('Company Name').fill('Park Deliveries');
  await choose(page, 'Payment Type', 'Credit Card');
  await page.getByLabel('Cardholder Name').fill('Jo Park');
  await fillInCard(page, card);
}

const submit = (page: Page) => page.getByRole('button', { name: 'Create account' }).click();

test('a visitor signs up as a customer', async ({ page }) => {
  await page.goto('/newaccount');
  await fillIn(page, 'Jo.Park@example.org');
  await choose(page, 'How did you hear about us?', 'Other');
  await page.getByRole('textbox', { name: 'How did you hear about us?' }).fill('A neighbour');
  await page.getByLabel('deals texts').uncheck();
  await expectAccessible(page);

  // The waits begin before the form is submitted, so that no request is missed. Promise.all keeps
  // the order of the paths, whichever request comes first, and the expected list below relies on
  // that order.
  const requests = Promise.all(
    [
      '/user/newprospect',
      '/user/createuser',
      '/user/updateadchannel',
      '/user/setcommunicationpreferences',
    ].map((path) => sent(page, path)),
  );
  await submit(page);
  await expect(page).toHaveURL(/\/book/);
  const prospectId = expect.any(Number);
  expect(await requests).toEqual([
    expect.objectContaining({
      firstName: 'Jo',
      lastName: 'Park',
      email: 'Jo.Park@example.org',
      zip: '98104',
    }),
    expect.objectContaining({ user: { phone: '(206) 555-0123', countryCode: 'US' }, salesRepName: null }),
    { adChannel: 'A neighbour', prospectId },
    expect.objectContaining({
      preferences: [
        { status: 1, communicationOptionId: 1012 },
        { status: 0, communicationOptionId: 1103 },
      ],
    }),
  ]);
});

test('a visitor signs up as a fleet, and replaces a refused card', async ({ page }) => {
  await page.goto('/newaccount/Dana');
  await fillIn(page);
  await submit(page);
  await expect(page.getByText('Please enter a company name')).toBeVisible();
  await expect(page.getByText('This field is required')).toBeVisible();

  await page.getByLabel('Company Name').fill('Park Deliveries');
  await choose(page, 'Payment Type', 'Credit Card');
  await page.getByLabel('Cardholder Name').fill('Jo Park');
  // The last digit breaks the card's checksum: 4111 1111 1111 1111 adds up to 30, a multiple of
  // 10, but this number to 31. The number ending in 0002 further down adds up to 10 and passes, so
  // its refusal comes later, when the user already exists.
  await fillInCard(page, '4111 1111 1111 1112');
  await expectAccessible(page);
  await submit(page);
  await expect(page.getByText('Invalid card number')).toBeVisible();
  await expect(page.getByText('Invalid CVV')).toBeHidden();

  const declined = '4000 0000 0000 0002';
  await page.getByLabel('Card Number').fill(declined);
  const user = sent(page, '/user/createuser');
  await submit(page);
  await expect(page.getByText('but your user was created successfully.')).toBeVisible();
  expect(await user).toMatchObject({
    user: { fleet: true, company: 'Park Deliveries' },
    salesRepName: 'Dana',
  });

  await page.getByLabel('Card Number').fill('4111 1111 1111 1111');
  await submit(page);
  await expect(page).toHaveURL(/\/book/);
});

test('a new fleet’s card is not saved for somebody whom another tab signs in', async ({ page, context }) => {
  await fillInFleet(page, '4000 0000 0000 0002');
  await submit(page);
  await expect(page.getByText('but your user was created successfully.')).toBeVisible();

  // Tabs of one context share cookies and storage, so a sign-in here also changes who is signed in
  // for the first tab.
  const otherTab = await context.newPage();
  await otherTab.goto('/sandbox/links/see-appointments');
  await expect(otherTab).toHaveURL('/appointments');
  // Collecting starts after the declined attempt, which would otherwise be counted. The list is
  // compared once the message is showing, when the form has made its decision.
  const cards = collect(page, '/transaction/addpaymentmethod');
  await page.getByLabel('Card Number').fill('4111 1111 1111 1111');
  await submit(page);
  await expect(page.getByText('somebody else has signed in on this device')).toBeVisible();
  expect(cards).toEqual([]);
});

test('a new fleet’s card is not saved for somebody whom another tab signs in at the same moment', async ({
  page,
  context,
}) => {
  await fillInFleet(page, '4111 1111 1111 1111');
  // Opens a gap in the middle of the sign-up: the form has asked for the user's record but has no
  // reply yet when the other tab signs in. The card is a valid one, so the change of user is what
  // must stop it from being saved.
  const release = await holdReplies(page, '/user/getuser');
  const record = sent(page, '/user/getuser');
  const cards = collect(page, '/transaction/addpaymentmethod');
  await submit(page);
  await record;
  const otherTab = await context.newPage();
  await otherTab.goto('/sandbox/links/see-appointments');
  await expect(otherTab).toHaveURL('/appointments');
  release();
  await expect(page.getByText('somebody else has signed in on this device')).toBeVisible();
  expect(cards).toEqual([]);
});

test('a visitor without card fields signs up as a fleet that pays by invoice', async ({ page }) => {
  await answer(page, '/transaction/getclienttoken', { responseCode: 200 });
  await page.goto('/newaccount/Dana');
  await fillIn(page);
  await page.getByLabel('Company Name').fill('Park Deliveries');
  await choose(page, 'Payment Type', 'Credit Card');
  await page.getByLabel('Cardholder Name').fill('Jo Park');
  await submit(page);
  await expect(page.getByText('There was an issue creating the billing information form')).toBeVisible();

  // The card form could not be set up without a token. Changing to invoices has to take it out of
  // the way, so that its error no longer blocks the sign-up.
  await choose(page, 'Payment Type', 'Invoicing');
  await expect(page.getByText('Billing Details')).toBeHidden();
  await submit(page);
  await expect(page).toHaveURL(/\/book/);
});

test('a visitor from a fleet page signs up as a fleet without paying by card', async ({ page, baseURL }) => {
  await page.goto('/newaccount', { referer: `${baseURL}/fleet/` });
  await expect(page.getByLabel('Company Name')).toBeVisible();
  await expect(page.getByLabel('Payment Type')).toBeHidden();
});

test('a visitor reads which fields are missing or wrong, and nothing is sent', async ({ page }) => {
  const requests: Request[] = [];
  page.on('request', (request) => requests.push(request));
  await page.goto('/newaccount');
  await fillIn(page);
  await page.getByLabel('Full Name').fill('Jo van Park');
  await page.getByLabel('Phone').fill('206555');
  await page.getByLabel('Service Location Zip').fill('981');
  await choosePassword(page, 'better#123');
  await submit(page);
  for (const message of [
    'Please enter a valid first and last name',
    'Please enter a valid phone number.',
    'Please enter a valid zip',
    'An uppercase alphabet.',
    'Passwords must match',
  ])
    await expect(page.getByText(message)).toBeVisible();
  await expect(page.getByLabel('Full Name')).toBeFocused();
  expect(requests.filter((request) => request.url().endsWith('/user/newprospect'))).toEqual([]);
});

test('a visitor who already has an account is led to the login', async ({ page }) => {
  await page.goto('/newaccount');
  await fillIn(page, accounts.consumer.email);
  await submit(page);
  await expect(page.getByText('A user already exists with this email address.')).toBeVisible();
  // The search is limited to the alert because the header has a link named Login as well.
  await page.getByRole('alert').getByRole('link', { name: 'Login' }).click();
  await expect(page).toHaveURL('/login');
});

test('a visitor whose e-mail address is not confirmed reads whom to call', async ({ page }) => {
  await page.goto('/newaccount');
  await fillIn(page, 'confirm@example.org');
  await submit(page);
  await expect(page.getByText('Please call us, and we will finish it with you.')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Create account' })).toBeEnabled();
});

test('a visitor signs up again after a lost reply, and the last password counts', async ({ page }) => {
  const events: string[] = [];
  page.on('request', (request) => {
    if (/\/(client|user)event$/.test(request.url())) events.push(request.postData() ?? '');
  });
  // The server creates the user, but the page sees a failure. The second attempt therefore meets
  // an account that exists with the first password, and the login at the end proves that the newer
  // one has replaced it.
  await page.route('**/user/createuser', carryOutAndLose, { times: 1 });
  await page.goto('/newaccount');
  await fillIn(page);
  await submit(page);
  await expect(page.getByText('Something went wrong! Please try again!')).toBeVisible();

  await choosePassword(page, 'Newest#456');
  await submit(page);
  await expect(page).toHaveURL(/\/book/);

  await page.goto('/login');
  await submitLogin(page, 'jo.park@example.org', 'Newest#456');
  await expect(page).toHaveURL('/appointments');

  const details = events.map((event) => atob((JSON.parse(event) as { detail?: string }).detail ?? ''));
  // Finding the address proves that events were recorded and decoded properly. Without this, the
  // check for passwords would also pass on an empty list.
  expect(details.join()).toContain('jo.park@example.org');
  expect(details.join()).not.toMatch(/Better#123|Newest#456/);
});

test('after a reload, only the password opens an account whose reply got lost', async ({ page }) => {
  await page.route('**/user/createuser', carryOutAndLose, { times: 1 });
  await page.goto('/newaccount');
  await fillIn(page);
  await submit(page);
  await expect(page.getByText('Something went wrong! Please try again!')).toBeVisible();
  await page.reload();
  // The reload has wiped what the page knew about its first attempt. A different password is
  // therefore no longer taken as a correction, as it is without a reload, but refused until the
  // one chosen first is given.
  await fillIn(page);
  await choosePassword(page, 'Stranger#9');
  await submit(page);
  await expect(page.getByText('Please enter the password that you chose then')).toBeVisible();
  await choosePassword(page, password);
  await submit(page);
  await expect(page).toHaveURL(/\/book/);
});

// The two failures leave different states behind. The refusal is made up by the test and never
// reaches the server, so no user exists; after the lost reply one does, with the old name and
// number. The second attempt has to end with the corrected data in both cases.
for (const { reply, answerOnce } of [
  { reply: 'a refusal', answerOnce: (route: Route) => route.fulfill({ json: { responseCode: 202 } }) },
  { reply: 'a lost reply', answerOnce: carryOutAndLose },
])
  test(`a visitor corrects name and phone number after ${reply}, and the account has them`, async ({
    page,
  }) => {
    await page.route('**/user/createuser', answerOnce, { times: 1 });
    await page.goto('/newaccount');
    await fillIn(page);
    await submit(page);
    await expect(page.getByText('Something went wrong! Please try again!')).toBeVisible();
    await page.getByLabel('Full Name').fill('Joe Parker');
    await page.getByLabel('Phone').fill('2065550199');
    await submit(page);
    await expect(page).toHaveURL(/\/book/);
    await page.goto('/account');
    await expect(page.getByText('Joe Parker')).toBeVisible();
    await expect(page.getByText('(206) 555-0199')).toBeVisible();
  });

test('a visitor signs up although the reply of the identity service gets lost', async ({ page }) => {
  await loseIdentityReply(page, 'SignUp');
  await page.goto('/newaccount');
  await fillIn(page);
  await submit(page);
  await expect(page).toHaveURL(/\/book/);
});

test('a visitor reloads the page after a failed sign-up, and can sign up again', async ({ page }) => {
  await page.route('**/user/createuser', (route) => route.abort(), { times: 1 });
  await page.goto('/newaccount');
  await fillIn(page);
  await submit(page);
  await expect(page.getByText('Something went wrong! Please try again!')).toBeVisible();
  await page.reload();
  await fillIn(page);
  await submit(page);
  await expect(page).toHaveURL(/\/book/);
});

test('a visitor who signs in elsewhere during the sign-up stays signed in there', async ({ page }) => {
  // The promise's resolve function serves as the route's handler, so the promise yields the
  // request's route. Nobody answers the request until continue is called, which keeps the sign-up
  // pending.
  const creation = new Promise<Route>((held) => page.route('**/sandbox/api/user/createuser', held));
  await page.goto('/newaccount');
  await fillIn(page);
  await submit(page);
  const heldUp = await creation;
  // Leaves by a link because page.goto would load a new document and end the sign-up that is still
  // running.
  await page.getByRole('banner').getByRole('link', { name: 'Login' }).click();
  await expect(page).toHaveURL('/login');
  await submitLogin(page, accounts.fleetMaster.email);
  await expect(page).toHaveURL('/fleet/dashboard');

  // The dashboard is open by now, so the login's own requests to the identity service are not
  // mistaken for a later one. The timeout is the success here: a whole second without a request
  // means that the new account was not signed in over the fleet's.
  const signInOfNewAccount = page.waitForRequest('**/sandbox/identity', { timeout: 1_000 });
  await heldUp.continue();
  await expect(signInOfNewAccount).rejects.toThrow('Timeout');
});

test('a visitor who cannot be signed in after the sign-up stays on the page', async ({ page }) => {
  await page.route('**/sandbox/identity', async (route) => {
    const response = await route.fetch();
    const text = await response.text();
    await route.fulfill({ response, body: text.replace(/"IdToken":"[^"]+"/, withoutCustomerClaim) });
  });
  await page.goto('/newaccount');
  await fillIn(page);
  await submit(page);
  await expect(page.getByText('Something went wrong! Please try again!')).toBeVisible();
  await expect(page).toHaveURL('/newaccount');
});

/**
 * Gets the whole match, from "IdToken":" to the closing quote. Splitting at the dots leaves the
 * opening part on the header and the quote on the signature, so joining the three again gives
 * valid JSON. The payload alone is decoded, changed in one claim and encoded again.
 */
function withoutCustomerClaim(idToken: string): string {
  const [header, payload, signature] = idToken.split('.');
  const claims = atob(payload).replace('"custom:is_user":"true"', '"custom:is_user":"false"');
  return [header, Buffer.from(claims).toString('base64url'), signature].join('.');
}
