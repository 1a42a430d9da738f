/*
 * Checks how sign-ins, links and password pages behave when a customer has several tabs, reloads
 * or goes back. Pages of one context share cookies and storage, so what one tab does to the
 * session reaches the others, and most tests act in one tab and then look at another. Where the
 * order of events matters, a reply is held back or a waiter is set up before the step that causes
 * it.
 */
import type { Page } from '@playwright/test';
import { accounts } from '../sandbox/accounts.ts';
import { linkSessionToken, passwordToken } from '../sandbox/tokens.ts';
import { answer, expect, signIn, submitLogin, test } from './test.ts';

const newPassword = (page: Page) => page.getByLabel('Enter New Password', { exact: true });
const bookingStep = (page: Page, name: string) => page.getByRole('heading', { name, exact: true, level: 1 });

test("a customer opens another customer's link, and the booking in the first tab closes", async ({
  page,
  context,
}) => {
  await page.goto('/sandbox/links/see-appointments');
  await expect(page).toHaveURL('/appointments');
  await page.goto('/book');
  await page.getByRole('button', { name: 'Next', exact: true }).click();
  await bookingStep(page, 'Location').waitFor();

  const otherTab = await context.newPage();
  await otherTab.goto('/sandbox/links/see-appointments');
  await expect(otherTab.getByText('Marcus is on the way')).toBeVisible();
  // The other tab has just opened a link of the same customer, which must not disturb this
  // booking. Only the different account below closes it.
  await page.getByRole('button', { name: 'Next', exact: true }).click();
  await expect(bookingStep(page, 'Services')).toBeVisible();

  await otherTab.goto(`/garage?token=${linkSessionToken(accounts.newConsumer)}`);
  const message = page.getByRole('dialog').filter({ hasText: 'Another account is signed in now.' });
  await expect(message).toContainText('the booking that you had started here was closed');
  // The page goes home at once, behind the message. Pressing OK then leads to the appointments of
  // the new account, where the former customer's visit must not appear.
  await expect(page).toHaveURL('/');
  await message.getByRole('button', { name: 'OK' }).click();
  await expect(page).toHaveURL('/appointments');
  await expect(page.getByText('Marcus is on the way')).toBeHidden();
});

test('a fleet manager comes by a link, or signs in again, and has a role in all tabs', async ({
  page,
  context,
}) => {
  const addEmployee = page.getByRole('button', { name: 'Add employee' });
  // Opened before anybody is signed in, so that its login form is still there after the other tab
  // has come in by the link.
  const formerLogin = await context.newPage();
  await formerLogin.goto('/login');
  await page.goto(`/fleet/employees?token=${linkSessionToken(accounts.organization)}`);
  await expect(addEmployee).toBeVisible();
  await submitLogin(formerLogin, accounts.organization.email);
  await expect(formerLogin).toHaveURL('/fleet/dashboard');
  await expect(addEmployee).toBeVisible();

  // Unlike `submitLogin` above, `signIn` loads the login page anew. This time the other tab does
  // not keep its page but is sent home.
  await signIn(formerLogin, 'organization');
  await expect(page).toHaveURL('/');
  await page.getByRole('button', { name: 'Management console' }).click();
  await page.getByRole('link', { name: 'Users' }).click();
  await expect(addEmployee).toBeVisible();
});

test('a fleet employee with several roles chooses one in one of the tabs', async ({ page, context }) => {
  const question = (tab: Page) => tab.getByRole('dialog', { name: 'Select your role' });
  const heading = (tab: Page) => tab.getByRole('heading', { name: 'Select Vehicles' });
  const otherTab = await context.newPage();
  await page.goto(`/fleet/vehicles?token=${linkSessionToken(accounts.fleetEmployee)}`);
  await question(page).waitFor();
  await otherTab.goto('/fleet/vehicles');
  await question(otherTab).getByRole('radio', { name: 'Tempe' }).check();
  await question(otherTab).getByRole('button', { name: 'Continue' }).click();
  await expect(heading(otherTab)).toBeVisible();
  // Nothing was pressed in this tab: the choice made in the other one answers its question too.
  await expect(heading(page)).toBeVisible();

  // A new link asks for the role again, although one was chosen before. Leaving the question with
  // Escape leads to the account page, and the reload shows that the customer can stay there
  // without a role.
  await page.goto(`/loginas?t=${linkSessionToken(accounts.fleetEmployee)}`);
  await question(page).waitFor();
  expect(page.url()).not.toContain('loginas');
  await page.keyboard.press('Escape');
  await expect(page).toHaveURL('/account');
  await page.reload();
  await expect(page.getByRole('heading', { name: 'Account', exact: true })).toBeVisible();
});

test('a customer opens a password link in two tabs, and can use it in one of them', async ({
  page,
  context,
}) => {
  const link = `/resetpassword?t=${passwordToken(accounts.legacy.email, 60, true)}`;
  const refusal = (tab: Page) => tab.getByText('Looks like that link is no longer valid.');
  const tabs = [page, await context.newPage()] as const;
  await Promise.all(tabs.map((tab) => tab.goto(link)));
  // Joins the number of refusals in both tabs: `1,0` means that only the first was refused. `0,0`
  // while the replies are under way and `1,1` don't match, so the poll ends only when exactly one
  // tab was accepted.
  await expect
    .poll(async () => (await Promise.all(tabs.map((tab) => refusal(tab).count()))).join())
    .toMatch(/0,1|1,0/);
  const accepted = (await refusal(page).isVisible()) ? tabs[1] : page;
  // The accepted tab must be able to show its form again, although the link has been used by now.
  await accepted.reload();
  await expect(newPassword(accepted)).toBeVisible();

  await (await context.newPage()).goto('/login');
  await expect(accepted).toHaveURL('/');
});

test('a customer reloads the page of a link that is accepted only once, and chooses a password', async ({
  page,
}) => {
  // Set up before `goto`, because the response may arrive while the page is still opening.
  const accepted = page.waitForResponse('**/user/login');
  await page.goto('/sandbox/links/choose-password-once');
  await accepted;
  await expect(page.getByRole('link', { name: 'Garage' })).toBeVisible();
  await page.reload();
  await newPassword(page).fill('Better#123');
  await page.getByLabel('Confirm New Password', { exact: true }).fill('Better#123');
  await page.getByRole('button', { name: 'Change password' }).click();
  await expect(page).toHaveURL('/account');
});

test('a customer opens a link and at once a page in another tab, and stays signed in', async ({
  page,
  context,
}) => {
  const otherTab = await context.newPage();
  await page.goto('/sandbox/links/see-appointments');
  await otherTab.goto('/garage');
  // Either heading will do, since this tab may open before or after the link has signed the
  // customer in. What counts is that the first tab is still signed in after its reload.
  await otherTab.getByRole('heading', { name: /Garage|Login/, level: 1 }).waitFor();
  await page.reload();
  await expect(page.getByText('Marcus is on the way')).toBeVisible();
});

test('a link to choose a password stays open although an old session on the device ends', async ({
  page,
  context,
}) => {
  await signIn(page, 'consumer');
  // The promise's constructor runs its callback at once, so the real function has replaced this
  // empty one before anything can call it.
  let endOldSession: () => void = () => undefined;
  const oldSessionEnds = new Promise<void>((resolve) => (endOldSession = resolve));
  // Set on the context, so it holds for all its tabs. Each identity request waits for
  // `endOldSession` and is then refused.
  await context.route('**/sandbox/identity', async (route) => {
    await oldSessionEnds;
    await route.fulfill({ status: 400, json: { __type: 'NotAuthorizedException', message: 'Expired' } });
  });
  const renewal = page.waitForRequest('**/sandbox/identity');
  // Two hours ahead, so that the client finds the old session aged and asks for a renewal, which
  // the test waits for below.
  await page.clock.install({ time: Date.now() + 7_200_000 });
  await page.goto('/sandbox/links/choose-password');
  await renewal;
  await newPassword(page).fill('Better#123');
  // The refusal comes between the two fields, while the form is half filled in. The form must stay
  // usable, and the customer must end up in the account of the link.
  endOldSession();
  await page.getByLabel('Confirm New Password', { exact: true }).fill('Better#123');
  await page.getByRole('button', { name: 'Change password' }).click();
  await expect(page).toHaveURL('/account');
  await expect(page.getByText(accounts.legacy.email)).toBeVisible();
});

test('a customer signs in again while another tab sleeps, whose old request is refused when it wakes', async ({
  page,
  context,
}) => {
  await signIn(page, 'consumer');
  const sleeper = await context.newPage();
  const { promise: isAwake, resolve: refuse } = Promise.withResolvers();
  await sleeper.route('**/job/getjobtrace', async (route) => {
    await isAwake;
    await route.fulfill({ status: 401, json: {} });
  });
  const position = sleeper.waitForRequest('**/job/getjobtrace');
  await sleeper.goto('/appointments');
  // The request has to be under way before the tab is paused, so that it still belongs to the old
  // session.
  await position;
  const debug = await context.newCDPSession(sleeper);
  await debug.send('Debugger.enable');
  // Stops the scripts of this tab, as in a tab that sleeps: it can't react while the customer
  // signs in again in the other one.
  await debug.send('Debugger.pause');

  await signIn(page, 'consumer');
  const refusal = sleeper.waitForResponse('**/job/getjobtrace');
  await debug.send('Debugger.resume');
  refuse(true);
  // Waits for the whole reply, so that the click below comes after the refusal has arrived. Both
  // tabs must then still be signed in.
  await (await refusal).finished();
  await sleeper.getByRole('link', { name: 'Garage' }).click();
  await expect(sleeper).toHaveURL('/garage');
  await expect(page).toHaveURL('/appointments');
});

test('a customer opens a link for one use in two tabs at once, and is signed in', async ({
  page,
  context,
}) => {
  const tabs = [page, await context.newPage()];
  await Promise.all(tabs.map((tab) => tab.goto('/sandbox/links/see-appointments-once')));
  const refusals = async () =>
    (
      await Promise.all(tabs.map((tab) => tab.getByText('Looks like that link is no longer valid.').count()))
    ).join();
  await expect.poll(refusals).toMatch(/0,1|1,0/);
  // With `0,1` the second tab shows the refusal, so the first one, index 0, was accepted.
  const accepted = tabs[(await refusals()) === '0,1' ? 0 : 1];
  await accepted.getByText('Marcus is on the way').waitFor();
  await accepted.reload();
  await expect(accepted).toHaveURL('/appointments');
});

test('a customer stays signed in although a sign-in fails on the old login page of another tab', async ({
  page,
  context,
}) => {
  // The login form is opened first and stays open while the other tab signs in, so both failures
  // below happen beside a valid session.
  await page.goto('/login');
  const otherTab = await context.newPage();
  await otherTab.goto('/sandbox/links/see-appointments');
  const visit = otherTab.getByText('Marcus is on the way');
  await visit.waitFor();

  await submitLogin(page, accounts.newConsumer.email, 'Wrong#123');
  await expect(page.getByText('Incorrect username or password.')).toBeVisible();
  // The first attempt fails by its password. This one has the right password, but the backend's
  // login answers with 500. The route is set on this page only, so the other tab still reaches the
  // sandbox.
  await answer(page, '/user/login', {}, 500);
  await submitLogin(page, accounts.legacy.email);
  await expect(page.getByText('Sorry, a problem has occurred. Please try again.')).toBeVisible();
  await page.reload();
  await expect(page).toHaveURL('/appointments');
  await otherTab.reload();
  await expect(visit).toBeVisible();
});

test('a customer who came by a link can go back to a page of the client', async ({ page }) => {
  await page.goto('/sandbox/links/change-appointment');
  // The link was the first page of this tab, so there is no earlier page of the client to return
  // to, and the button has to lead to the appointments.
  await page.getByRole('button', { name: 'Go back' }).click();
  await expect(page).toHaveURL('/appointments');

  await page.goto('/book');
  await page.getByRole('button', { name: 'Next', exact: true }).click();
  await bookingStep(page, 'Location').waitFor();
  const back = page.getByRole('button', { name: 'Back', exact: true });
  await back.click();
  await bookingStep(page, 'Vehicle').waitFor();
  // The first press went back one step within the booking, from Location to Vehicle. The second
  // leaves the booking.
  await back.click();
  await expect(page).toHaveURL('/appointments');
});
