/*
 * Follows an account from its link to its first password, including the detours: a weak password,
 * an expired link, a login before the activation, and an account that was made in advance. The
 * helper fills in both password fields and submits, but waits for no result, so each test has to
 * check its own outcome. The tests share one address and one password, and sign in with that
 * password to prove that it was stored. Technicians use the same form, but their password goes out
 * by another request and no login follows.
 */
import type { Page } from '@playwright/test';
import { accounts } from '../sandbox/accounts.ts';
import { passwordToken } from '../sandbox/tokens.ts';
import { expect, expectAccessible, mails, sent, signIn, submitLogin, test } from './test.ts';

const { email } = accounts.notActivated;
const password = 'Better#123';

async function activate(page: Page): Promise<void> {
  // Without the exact match, a label that only contains this text would match as well.
  await page.getByLabel('Enter New Password', { exact: true }).fill(password);
  await page.getByLabel('Confirm New Password', { exact: true }).fill(password);
  await page.getByRole('button', { name: 'Activate account' }).click();
}

test('a customer activates an account by a link', async ({ page }) => {
  const events: string[] = [];
  page.on('request', (request) => {
    // The body is read only for addresses that end in "event", since other requests may have none.
    // The detail is encoded in Base64, so it has to be decoded before a search for the password
    // means anything.
    const { detail } = /event$/.test(request.url()) ? (request.postDataJSON() as { detail?: string }) : {};
    if (detail) events.push(atob(detail));
  });
  // The listener above has to be in place before this, so that events sent while the page loads
  // are collected too.
  await page.goto('/sandbox/links/activate-account');
  await expectAccessible(page);
  await page.getByLabel('Enter New Password', { exact: true }).fill('weak');
  await page.getByLabel('Confirm New Password', { exact: true }).fill('weak');
  await page.getByRole('button', { name: 'Activate account' }).click();
  await expect(page.getByText('Password must contain atleast')).toBeVisible();
  await expect(page.getByText('Passwords must match')).toBeVisible();

  await activate(page);
  await expect(page).toHaveURL('/login');
  await expect(page.getByText('Your account has been activated successfully')).toBeVisible();
  expect(events.join()).toContain('success - new user password');
  expect(events.join()).not.toContain(password);
  await submitLogin(page, email, password);
  await expect(page).toHaveURL('/appointments');
});

test('a customer who signs in to an account that is not activated can activate it', async ({ page }) => {
  await page.goto('/login');
  await submitLogin(page, email);
  await expect(page).toHaveURL('/activateaccount');
  // Another page of the account leads back to the activation as long as the account is not active.
  // The address is remembered, so the login at the end opens the garage, not the appointments.
  await page.goto('/garage');
  await activate(page);
  await expect(page.getByText('Your account has been activated successfully')).toBeVisible();
  await submitLogin(page, email, password);
  await expect(page).toHaveURL('/garage');
});

test('a customer replaces an expired link by a new one', async ({ page }) => {
  await page.goto('/sandbox/links/activate-account-expired');
  await expect(page.getByText('Uh oh. Looks like that link is no longer valid.')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Activate account' })).toBeHidden();
  await page.getByRole('button', { name: 'Request a new link.' }).click();
  await expect(page.getByText('We sent you a new email to activate your account.')).toBeVisible();
  await expectAccessible(page);

  // The newest link is taken from the first mail in the list. The empty default only covers a mail
  // without a link.
  const [{ link = '' }] = await mails(page);
  await page.goto(link);
  await activate(page);
  await expect(page).toHaveURL('/login');
});

for (const account of ['consumer', 'legacy'] as const)
  test(`a customer with the active ${account} account has nothing to activate`, async ({ page }) => {
    await signIn(page, account);
    // This page is visited first to give "Back" a known target.
    await page.goto('/zipcheck');
    await page.goto(`/activateaccount?t=${passwordToken(accounts[account].email)}`);
    await expect(page).toHaveURL('/appointments');
    // The activation address must not stay in the history, or going back would redirect the
    // customer forward again.
    await page.goBack();
    await expect(page).toHaveURL('/zipcheck');
  });

test('a technician chooses a password, but is not signed in', async ({ page }) => {
  // The promise is made before the page opens and awaited after the form is sent, so the test also
  // proves which request saves a technician's password.
  const saved = sent(page, '/provider/resetlogin');
  await page.goto('/sandbox/links/activate-technician');
  await activate(page);
  await saved;
  await expect(page.getByText('Your password has been saved!')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Activate account' })).toBeHidden();
  // The link to the login is shown only to somebody who is not signed in.
  await expect(page.getByRole('banner').getByRole('link', { name: 'Login' })).toBeVisible();
});

test('a customer whose account was made in advance asks for the link that activates it', async ({ page }) => {
  await page.goto('/activatebootstrappedaccount?source=flyer');
  await expectAccessible(page);
  // This address has no ending after the domain's name, so the form refuses it.
  await page.getByLabel('Email').fill('nobody@example');
  await page.getByRole('button', { name: 'Send email' }).click();
  await expect(page.getByText('Please enter a valid email')).toBeVisible();

  const request = sent(page, '/user/forgotpassword');
  await page.getByLabel('Email').fill(email);
  await page.getByRole('button', { name: 'Send email' }).click();
  // The source comes from the page's address. The body may hold these two fields and nothing else.
  expect(await request).toEqual({ source: 'flyer', email });
  await expect(
    page.getByText('Email sent. Check your email for a link to activate your account.'),
  ).toBeVisible();

  // This address is well formed, so it passes the form, but no account belongs to it.
  await page.getByLabel('Email').fill('nobody@example.com');
  await page.getByRole('button', { name: 'Send email' }).click();
  await expect(page.getByText('Uh oh! Something went wrong! Please try again!')).toBeVisible();
});
