/*
 * Checks who counts as signed in when sessions expire, fail to renew, or change in another tab,
 * and where the browser's "Back" then leads. Sessions start through `signIn`, the login form or a
 * link with a token. Failures are simulated by replaced answers or by requests that never get one,
 * and time passes through the page's clock. Tabs of one context share their local storage, which
 * is how signing in or out in one tab can reach the others.
 */
import type { Page } from '@playwright/test';
import { accounts } from '../sandbox/accounts.ts';
import { linkSessionToken } from '../sandbox/tokens.ts';
import { answer, expect, sent, signIn, submitLogin, test } from './test.ts';

const identityService = '**/sandbox/identity';

/** Opens the client two hours later, when the tokens of the last visit have expired. */
async function comeBackLater(page: Page, address: string): Promise<void> {
  // 7,200,000 ms are two hours. The clock has to be set before the page opens, so that the client
  // already compares its tokens with the later time when it starts.
  await page.clock.install({ time: Date.now() + 7_200_000 });
  await page.goto(address);
}

test('a customer who returns after the session has ended is a visitor', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.route(identityService, (route) =>
    route.fulfill({
      status: 400,
      json: { __type: 'NotAuthorizedException', message: 'Refresh Token has expired' },
    }),
  );
  await comeBackLater(page, '/riviva?vin=1HGCM82633A004352');
  await expect(page).toHaveURL(/\/book/);
  // The stored customer must go too, not only the tokens. The redirect from the garage below
  // confirms that the client treats the browser as a visitor's.
  expect(await page.evaluate(() => localStorage.getItem('userData'))).toBeNull();

  await page.goto('/garage');
  await expect(page).toHaveURL('/login');
});

test('a manager reloads a page after the backend has ended the session, and signs in again', async ({
  page,
}) => {
  await signIn(page, 'fleetMaster');
  await page.goto('/fleet/vehicles');
  const ended = await answer(page, '/job/getmarket', {}, 401);
  await page.reload();
  await expect(page).toHaveURL('/login');
  // Has to come before signing in, since the page returned to would otherwise get the 401 again
  // and end the new session.
  await ended.dispose();
  await submitLogin(page, accounts.fleetMaster.email);
  // After a session that ended by itself, signing in leads back to the page that was open, not to
  // a default one.
  await expect(page).toHaveURL('/fleet/vehicles');
});

test('a visitor can sign in although the identity service did not answer before', async ({ page }) => {
  await signIn(page, 'consumer');
  // The handler neither answers nor continues the request, so the renewal hangs instead of
  // failing.
  const hanging = await page.route(identityService, () => undefined);
  const constants = sent(page, '/user/getapplicationconstants');
  await comeBackLater(page, '/zipcheck');
  // The client has to get as far as this request although the renewal is still waiting.
  await constants;
  await expect(page.getByRole('heading', { name: 'Enter Zip' })).toBeVisible();

  await page.goto('/login');
  // Removed only after the login page has opened, so that page too starts while the service is
  // silent.
  await hanging.dispose();
  await submitLogin(page, accounts.newConsumer.email);
  await expect(page).toHaveURL('/appointments');
});

test('a customer reads that a page failed while the code that renews the session is still loading', async ({
  page,
}) => {
  await signIn(page, 'consumer');
  await page.route('**/*.js', async (route) => {
    const response = await route.fetch();
    const renewsSessions = (await response.text()).includes('InitiateAuth');
    // There is no other branch on purpose: the request for the script that renews sessions stays
    // open, as on a very slow network.
    if (!renewsSessions) await route.fulfill({ response });
  });
  await comeBackLater(page, '/appointments');
  const failure = page.getByText('Error getting jobs, please try again.').first();
  // Each poll moves the page's clock on by two seconds and then looks for the message, so the
  // client's time limits run out without the test waiting for them in real time.
  await expect.poll(() => page.clock.runFor(2_000).then(() => failure.isVisible())).toBe(true);
});

test('a customer whose record could not be loaded gets it with the next reload', async ({ page }) => {
  const failing = await answer(page, '/user/getuser', {}, 500);
  await page.goto(`/garage?token=${linkSessionToken(accounts.consumer)}`);
  // The token has disappeared from the address, and the customer is signed in although the record
  // failed to load.
  await expect(page).toHaveURL('/garage');
  await expect(page.getByRole('heading', { name: 'Garage' })).toBeVisible();
  await failing.dispose();
  await page.reload();
  // The record is stored some time after the reload, so the storage is polled until it contains
  // the customer's email.
  await expect
    .poll(() => page.evaluate(() => localStorage.getItem('userData')))
    .toContain(accounts.consumer.email);
});

test('a customer signs in after a link that failed, and does not return to it', async ({ page }) => {
  // The added "x" spoils a token that would otherwise work.
  await page.goto(`/loginas?t=${linkSessionToken(accounts.consumer)}x`);
  await expect(page).toHaveURL('/login');
  await submitLogin(page, accounts.newConsumer.email);
  await expect(page).toHaveURL('/appointments');
});

test('a customer goes back after signing in, and skips the pages for visitors', async ({ page }) => {
  await page.goto('/zipcheck');
  await page.getByRole('banner').getByRole('link', { name: 'Login' }).click();
  await page.getByRole('button', { name: 'Sign up' }).click();
  await expect(page).toHaveURL('/newaccount');
  await page.getByRole('banner').getByRole('link', { name: 'Login' }).click();
  await submitLogin(page, accounts.consumer.email);
  await expect(page).toHaveURL('/appointments');

  // One step back passes over both visits to the login page and the sign-up page between them. The
  // header must also show the customer's links there, not those of the visitor who first opened
  // the page.
  await page.goBack();
  await expect(page).toHaveURL('/zipcheck');
  await expect(page.getByRole('banner').getByRole('link', { name: 'Garage' })).toBeVisible();
});

test('a customer presses "Login" on an old page, but has signed in in another tab', async ({
  page,
  context,
}) => {
  await page.goto('/');
  // Signs in behind the back of the first tab, which still shows the page for visitors with its
  // "Login" link.
  await signIn(await context.newPage(), 'consumer');
  await page.getByRole('link', { name: 'Login' }).click();
  await expect(page).toHaveURL('/appointments');
});

test('a customer goes back after signing out, and skips the page of a password link', async ({ page }) => {
  await page.goto('/zipcheck');
  await page.goto('/sandbox/links/choose-password');
  await expect(page).toHaveURL('/resetpassword');
  const header = page.getByRole('banner');
  await header.getByRole('link', { name: 'Appointments' }).click();
  await expect(page).toHaveURL('/appointments');
  await header.getByRole('button', { name: 'Account' }).click();
  await header.getByRole('link', { name: 'Sign Out' }).click();
  await expect(page).toHaveURL('/login');

  // The first step back ends on the login page again, and the second on the page before the link,
  // so the form for a new password never reappears.
  await page.goBack();
  await expect(page).toHaveURL('/login');
  await page.goBack();
  await expect(page).toHaveURL('/zipcheck');
});

test.describe('a customer who signed out in another tab and goes back to the page of a link', () => {
  const password = 'Stranger#1';

  /** Opens the link and another page, signs out in another tab, and goes back. */
  async function comeBackTo(page: Page, link: string): Promise<void> {
    await page.goto(`/sandbox/links/${link}`);
    // The form shows that the link has done its work, so leaving the page earlier would test
    // something else.
    await page.getByLabel('Enter New Password', { exact: true }).waitFor();
    await page.goto('/zipcheck');
    const otherTab = await page.context().newPage();
    // Opening the login page is what signs out here. Its button is awaited so that this has
    // happened before the first tab goes back.
    await otherTab.goto('/login');
    await otherTab.getByRole('button', { name: 'Login' }).waitFor();
    await page.goBack();
  }

  test('cannot change the password', async ({ page }) => {
    await comeBackTo(page, 'choose-password');
    await expect(page).toHaveURL('/login');
  });

  test('cannot activate the account', async ({ page }) => {
    await comeBackTo(page, 'activate-account');
    await page.reload();
    await page.getByLabel('Enter New Password', { exact: true }).fill(password);
    await page.getByLabel('Confirm New Password', { exact: true }).fill(password);
    await page.getByRole('button', { name: 'Activate account' }).click();
    // The form for activation can still be filled in and sent, so the proof lies in the login: the
    // password entered there must not have been accepted for the account.
    await submitLogin(page, accounts.notActivated.email, password);
    await expect(page.getByText('Invalid username or password')).toBeVisible();
  });
});

test('a customer signs out in another tab, and pages with personal data close', async ({ page, context }) => {
  await signIn(page, 'consumer');
  await page.goto('/history/401');
  await page.getByRole('button', { name: 'Print' }).waitFor();
  const passwordTab = await context.newPage();
  await passwordTab.goto('/resetpassword');
  await passwordTab.getByRole('button', { name: 'Change password' }).waitFor();
  const priceTab = await context.newPage();
  await priceTab.goto('/price');
  await priceTab.getByRole('heading', { name: 'Price Breakdown' }).waitFor();

  // All three tabs have finished loading by now, so they have to react to the login page opening
  // in a fourth one, without being touched themselves.
  await (await context.newPage()).goto('/login');
  for (const tab of [page, passwordTab, priceTab]) await expect(tab).toHaveURL('/');
});

for (const link of ['see-appointments', 'log-in-as-consumer'])
  test(`a visitor who goes back to the link ${link} is not signed in`, async ({ page }) => {
    // Keeps the link at "Logging In...", so the visitor leaves before it has signed anyone in.
    const hanging = await page.route('**/user/{login,getuser}', () => undefined);
    await page.goto(`/sandbox/links/${link}`);
    await page.getByText('Logging In...').waitFor();
    await page.goto('/login');
    await page.getByRole('button', { name: 'Login' }).waitFor();
    // From here on the backend would answer, so a link that was tried again on going back could
    // succeed. The visitor must end on the start page instead.
    await hanging.dispose();
    await page.goBack();
    await expect(page).toHaveURL('/');
  });

test('staff open the accounts of several customers, each in a tab of its own', async ({ context }) => {
  for (const account of [accounts.consumer, accounts.newConsumer, accounts.inspected, accounts.legacy]) {
    const tab = await context.newPage();
    await tab.goto(`/loginas?t=${linkSessionToken(account)}`);
    await expect(tab).toHaveURL('/account');
    // A reload drops everything held in memory. The right last name afterwards shows that the tab
    // finds its own customer again, and not one from a tab opened before it.
    await tab.reload();
    await expect(tab.locator('app-user-information')).toContainText(account.lastName);
  }
});
