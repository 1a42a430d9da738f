/*
 * Drives the login, forgotten-password and reset-password pages through the browser, and checks
 * the texts shown, the address reached and the mails that the sandbox holds. The tests cover both
 * ways to replace a forgotten password, by a mailed code and by a mailed link, and the change of a
 * known one. Those that enter a new password share chooseNewPassword, which only presses the
 * button, so the outcome is awaited by the lines after it. Several tests then sign in again with
 * the new password, because a success message alone would not prove that it was stored.
 */
import type { Page } from '@playwright/test';
import { accounts, demoPassword } from '../sandbox/accounts.ts';
import {
  answer,
  expect,
  expectAccessible,
  loseIdentityReply,
  mails,
  signIn,
  submitLogin,
  test,
} from './test.ts';

/**
 * Must differ from demoPassword, or signing in with it afterwards would prove nothing.
 */
const newPassword = 'Better#123';

/**
 * Serves each form that sets a password, whether its button says "Change password" or "Reset
 * password". It returns right after the click, so a lost reply or a request listener has to be set
 * up before the call.
 */
async function chooseNewPassword(page: Page): Promise<void> {
  await page.getByLabel('Enter New Password', { exact: true }).fill(newPassword);
  await page.getByLabel('Confirm New Password', { exact: true }).fill(newPassword);
  await page.getByRole('button', { name: /^(Change|Reset) password$/i }).click();
}

test('a customer replaces a forgotten password with a code from an e-mail', async ({ page }) => {
  await page.goto('/login');
  await page.getByRole('button', { name: 'Forgot password?' }).click();
  await expectAccessible(page);
  await page.getByLabel('Email').fill(accounts.consumer.email);
  // fill() leaves the focus in the Email field, so this submits the form from the keyboard alone.
  await page.keyboard.press('Enter');
  await expect(page.getByText('Verification code sent to your email.')).toBeVisible();
  await expect(page.getByLabel('Enter Verification Code')).toBeFocused();
  await expectAccessible(page);
  // Phones may reload the page when the customer returns from their e-mails.
  await page.reload();

  // The email is not entered again after the reload, so the page must still know whose code it is
  // asking for. "0.0" is not the mailed code and has to be refused without closing the form.
  await page.getByLabel('Enter Verification Code').fill('0.0');
  await chooseNewPassword(page);
  await expect(page.getByText('Invalid verification code provided, please try again.')).toBeVisible();

  // Takes the first mail in the list. With no mail at all the destructuring throws here, because
  // only the code has a default.
  const [{ code = '' }] = await mails(page);
  // Besides removing the wrong code, clear() puts the focus in the field. insertText() needs that,
  // as it writes to whatever element has the focus.
  await page.getByLabel('Enter Verification Code').clear();
  // People often copy a space with the code.
  await page.keyboard.insertText(` ${code}`);
  await chooseNewPassword(page);
  await expect(page).toHaveURL('/login');
  await expect(page.getByText('Password updated successfully')).toBeVisible();
  await signIn(page, 'consumer', newPassword);
});

test('a customer replaces a password in three ways although the replies get lost', async ({ page }) => {
  await page.goto('/forgotpassword');
  await page.getByLabel('Email').fill(accounts.consumer.email);
  await page.getByRole('button', { name: 'Submit' }).click();
  await page.getByText('Verification code sent to your email.').waitFor();
  const [{ code = '' }] = await mails(page);
  await page.getByLabel('Enter Verification Code').fill(code);
  // Has to be in place before the button is pressed. Arriving at /login shows that the client gets
  // over the missing reply instead of reporting a failure.
  await loseIdentityReply(page, 'ConfirmForgotPassword');
  await chooseNewPassword(page);
  await expect(page).toHaveURL('/login');

  // Another account is used from here, so the password replaced above does not matter and
  // demoPassword is still the old one.
  await signIn(page, 'newConsumer');
  await page.goto('/resetpassword');
  await page.getByLabel('Enter Old Password', { exact: true }).fill(demoPassword);
  await loseIdentityReply(page, 'ChangePassword');
  await chooseNewPassword(page);
  await expect(page).toHaveURL('/account');
  await expect(page.getByText('Password updated successfully')).toBeVisible();

  await page.goto('/login');
  await submitLogin(page, accounts.newPassword.email);
  // Waiting for the form makes sure that the login is through, so the reply lost next belongs to
  // the new password and not to the login itself.
  await page.getByLabel('Enter New Password', { exact: true }).waitFor();
  await loseIdentityReply(page, 'RespondToAuthChallenge');
  await chooseNewPassword(page);
  await expect(page).toHaveURL('/appointments');
});

test('a customer can ask for another code after half a minute', async ({ page }) => {
  // The clock is replaced before the page loads, so that the waits which the page starts can be
  // moved forward with runFor().
  await page.clock.install();
  await page.goto(`/forgotpassword?email=${accounts.consumer.email}`);
  const resend = page.getByRole('button', { name: 'Resend code' });
  await expect(page.getByText('Verification code sent to your email.')).toBeVisible();
  await expect(resend).toBeDisabled();
  // With an email in the address the page opens at the code form and sends nothing itself. The
  // count is 0 here, Submit below makes it 1 and "Resend code" makes it 2.
  expect(await mails(page)).toHaveLength(0);

  // A second wait begins while the first one is still on.
  await page.clock.runFor(10_000);
  await page.getByRole('button', { name: 'Back' }).click();
  await expect(page.getByLabel('Email')).toHaveValue(accounts.consumer.email);
  await page.getByRole('button', { name: 'Submit' }).click();
  await expect(resend).toBeDisabled();
  // The first wait began at 0 s and the second at 10 s, so they end at 30 s and 40 s. This moves
  // the clock to 35 s, where the button would be enabled if the first wait still counted.
  await page.clock.runFor(25_000);
  // The rest of the wait has to survive a reload: 5 s remain, and the button opens at 40 s.
  await page.reload();
  await expect(resend).toBeDisabled();
  await page.clock.runFor(5_000);
  await expect(resend).toBeEnabled();
  await resend.click();
  // The click returns before the mail is recorded, hence the polling.
  await expect.poll(() => mails(page)).toHaveLength(2);
});

test('a customer whom only the backend knows gets a link to choose a password', async ({ page }) => {
  await page.goto('/forgotpassword');
  await page.getByLabel('Email').fill(accounts.legacy.email);
  await page.getByRole('button', { name: 'Submit' }).click();
  await expect(
    page.getByText('Email sent. Check your email for a link to reset your password.'),
  ).toBeVisible();

  const [{ link = '' }] = await mails(page);
  await page.goto(link);
  // The token disappears from the address, where somebody could read or copy it, but it still works after a reload.
  await expect(page).toHaveURL('/resetpassword');
  await page.reload();
  await chooseNewPassword(page);
  // The link also signs the customer in, so the way leads to the account and not to the login page
  // as it does after a code.
  await expect(page).toHaveURL('/account');
  await expect(page.getByText('Password updated successfully')).toBeVisible();
  await signIn(page, 'legacy', newPassword);
});

test('a customer cannot change a password with an expired link, and asks for a new one', async ({ page }) => {
  // Collects the requests that would change a password. The list must stay empty although the form
  // is filled in and sent below.
  const changes: string[] = [];
  page.on('request', (request) => {
    if (request.url().endsWith('/user/resetlogin')) changes.push(request.url());
  });
  // The session belongs to one customer and the expired link to another. The new link must go to
  // the owner of the old one, which the last check of this test confirms.
  await signIn(page, 'consumer');
  await page.goto('/sandbox/links/choose-password-expired');
  const refusal = page.getByText('Uh oh! Looks like that link is no longer valid.');
  await expect(refusal).toBeVisible();
  await expectAccessible(page);
  await chooseNewPassword(page);
  await expect(refusal).toBeVisible();
  expect(changes).toEqual([]);

  await page.getByRole('button', { name: 'Request a new link.' }).click();
  await expect(page.getByRole('button', { name: 'Change password' })).toBeVisible();
  await expect(refusal).toBeHidden();
  await expect(page.getByText('Please check your email for a new link!')).toBeVisible();
  // An array in toMatchObject() must match in length too, so exactly one mail was sent.
  expect(await mails(page)).toMatchObject([{ to: accounts.legacy.email }]);
});

test('a customer opens a password link that could not be checked, and tries again', async ({ page }) => {
  // Only the check of the link fails, and only until dispose(). The page is not reloaded
  // afterwards, so pressing the button must be enough to use the same link again.
  const outage = await answer(page, '/user/login', {}, 500);
  await page.goto('/sandbox/links/choose-password');
  await expect(page.getByText('Uh oh! Something went wrong! Please try again!')).toBeVisible();
  await outage.dispose();
  await chooseNewPassword(page);
  await expect(page).toHaveURL('/account');
});

// Runs the same steps for an account of each kind. "as const" keeps the two names as literal types
// instead of plain strings.
for (const account of ['consumer', 'legacy'] as const)
  test(`a customer changes the password of the ${account} account`, async ({ page }) => {
    await signIn(page, account);
    await page.goto('/resetpassword');
    await expectAccessible(page);
    await page.getByLabel('Enter Old Password', { exact: true }).fill(demoPassword);
    await chooseNewPassword(page);
    await expect(page).toHaveURL('/account');
    await signIn(page, account, newPassword);
  });

test('a visitor without a link or a session signs in before changing a password', async ({ page }) => {
  await page.goto('/resetpassword');
  await expect(page).toHaveURL('/login');
});

test('a customer who enters a wrong old password reads it', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/resetpassword');
  await page.getByLabel('Enter Old Password', { exact: true }).fill('Wrong#123');
  await chooseNewPassword(page);
  await expect(page.getByText('Incorrect username or password.')).toBeVisible();
  // The refused entry stays in the field, so the customer can correct it.
  await expect(page.getByLabel('Enter Old Password', { exact: true })).toHaveValue('Wrong#123');
});
