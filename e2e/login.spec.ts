/*
 * Signs in with the sandbox's accounts and checks where each customer ends up, what refusals say,
 * and that no one is left half signed in. Some tests go through signIn, while those about the form
 * itself call submitLogin on the login page. Several depend on a page that was wanted before
 * signing in: it has to be remembered for one sign-in and forgotten afterwards. The tests with a
 * delayed or failed reply prepare it before the step that asks for it.
 */
import { accounts, demoPassword } from '../sandbox/accounts.ts';
import { answer, expect, expectAccessible, holdReplies, sent, signIn, submitLogin, test } from './test.ts';

test('a customer signs in and sees the appointments', async ({ page }) => {
  await page.goto('/login');
  await expectAccessible(page);
  await signIn(page, 'consumer');
  await expect(page).toHaveURL('/appointments');
});

test('a fleet employee chooses a role first', async ({ page }) => {
  await page.goto('/login');
  await submitLogin(page, accounts.fleetEmployee.email);

  const dialog = page.getByRole('dialog', { name: 'Select your role' });
  // The dialog can't be passed without a role: Continue stays disabled until a radio button is
  // checked.
  await expect(dialog.getByRole('button', { name: 'Continue' })).toBeDisabled();
  await dialog.getByRole('radio').first().check();
  await dialog.getByRole('button', { name: 'Continue' }).click();

  await expect(page.getByText('Your role has been changed.')).toBeVisible();
  await expect(page).toHaveURL('/fleet/dashboard');
});

test('a customer signs in and returns to the page that asked for it, but only once', async ({ page }) => {
  // Opened while signed out, so the login form comes first. The query is part of the address that
  // has to be restored.
  await page.goto('/notifications?from=mail');
  await submitLogin(page, accounts.consumer.email);
  await expect(page).toHaveURL('/notifications?from=mail');

  await page.getByRole('banner').getByRole('button', { name: 'Account' }).click();
  await page.getByRole('link', { name: 'Sign Out' }).click();
  // The wanted page was used up by the first sign-in. This one has to lead to the appointments,
  // not to the notifications again.
  await submitLogin(page, accounts.consumer.email);
  await expect(page).toHaveURL('/appointments');
});

test('a customer who has signed in by a link is not led to a page that was wanted before', async ({
  page,
  context,
}) => {
  await page.goto('/garage');
  await expect(page).toHaveURL('/login');
  // Pages of one context share cookies and storage, so the link opened in a second tab signs in
  // the first tab's customer too, while that tab still remembers /garage.
  await (await context.newPage()).goto('/sandbox/links/see-appointments');
  const header = page.getByRole('banner');
  await header.getByRole('link', { name: 'Appointments' }).click();
  await expect(page).toHaveURL('/appointments');
  await header.getByRole('button', { name: 'Account' }).click();
  await header.getByRole('link', { name: 'Sign Out' }).click();
  // A different customer signs in here. /garage was wanted before the link was used, and mustn't
  // turn up now.
  await submitLogin(page, accounts.newConsumer.email);
  await expect(page).toHaveURL('/appointments');
});

test('a customer leaves the login page before the record has come, and stays signed in', async ({ page }) => {
  await page.clock.install();
  await page.goto('/zipcheck');
  await page.getByRole('banner').getByRole('link', { name: 'Login' }).click();
  // Held only after the first page has loaded, so that it's the record requested by the login that
  // stays away.
  const release = await holdReplies(page, '/user/getuser');
  const asked = sent(page, '/user/getuser');
  await submitLogin(page, accounts.consumer.email);
  await asked;
  // Leaves the login page while its request is still open. The 31 seconds that follow pass on the
  // page's clock, so that waits of up to that length run out before the record comes.
  await page.goBack();
  await page.getByRole('heading', { name: 'Enter Zip' }).waitFor();
  await page.clock.runFor(31_000);
  release();
  // The garage opens without a detour to the login page, which shows that the sign-in has
  // outlasted the page it was begun on.
  await page.getByRole('banner').getByRole('link', { name: 'Garage' }).click();
  await expect(page).toHaveURL('/garage');
});

test('a customer signs in after a failed sign-up, and does not return to it', async ({ page }) => {
  await answer(page, '/transaction/getclienttoken', {}, 500);
  // The listener stands ready before goto. Leaving the sign-up before its failure has come would
  // test an ordinary departure instead.
  const failure = page.waitForResponse('**/transaction/getclienttoken');
  await page.goto('/newaccount/Dana');
  await failure;
  await page.getByRole('banner').getByRole('link', { name: 'Login' }).click();
  await expect(page).toHaveURL('/login');
  await submitLogin(page, accounts.consumer.email);
  await expect(page).toHaveURL('/appointments');
});

test('a customer who needs a new password chooses it on the login page', async ({ page }) => {
  await page.goto('/login');
  await submitLogin(page, accounts.newPassword.email);

  const newPassword = page.getByLabel('Enter New Password', { exact: true });
  await expect(newPassword).toBeFocused();
  // Breaks two rules at once: 'better' has no uppercase letter, and the confirmation hasn't been
  // filled in. Both messages have to appear together.
  await newPassword.fill('better');
  await page.getByRole('button', { name: 'Reset Password' }).click();
  await expect(page.getByText('An uppercase alphabet.')).toBeVisible();
  await expect(page.getByText('Password must match')).toBeVisible();

  await newPassword.fill('Better#123');
  await page.getByLabel('Confirm New Password', { exact: true }).fill('Better#123');
  await page.getByRole('button', { name: 'Reset Password' }).click();
  await expect(page).toHaveURL('/appointments');
});

// One test for each row. A wrong password and a correct one on a staff account are both refused,
// each with its own message.
for (const { refusal, email, password, message } of [
  {
    refusal: 'a wrong password',
    email: accounts.consumer.email,
    password: 'Wrong#123',
    message: 'Incorrect username or password.',
  },
  {
    refusal: 'staff',
    email: accounts.staff.email,
    password: demoPassword,
    message: "Admin credentials can't be used to login to the website.",
  },
])
  test(`${refusal} is refused`, async ({ page }) => {
    await page.goto('/login');
    await submitLogin(page, email, password);
    await expect(page.getByText(message)).toBeVisible();
    // The button has to be free again, so that the person can correct the entry and retry.
    await expect(page.getByRole('button', { name: 'Login' })).toBeEnabled();
  });

test('a customer whose record cannot be loaded is not signed in', async ({ page }) => {
  // The password is right here, but the record that should follow fails with status 500.
  await answer(page, '/user/getuser', {}, 500);
  await page.goto('/login');
  await submitLogin(page, accounts.consumer.email);
  await expect(page.getByText('Sorry, a problem has occurred. Please try again.')).toBeVisible();
  // A message alone wouldn't prove much. Opening a page that needs an account must lead back to
  // the login page, so nothing of the failed sign-in was kept.
  await page.goto('/appointments');
  await expect(page).toHaveURL('/login');
});
