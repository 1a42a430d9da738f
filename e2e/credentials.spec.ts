/*
 * Checks how long a sign-in lasts in the browser. The session survives a reload without leaving a
 * readable token in storage, ends in a tab when another one opens the login page, and is lost on
 * reload where the page has no `crypto.subtle`.
 */
import { expect, signIn, test } from './test.ts';

test('a customer stays signed in after a reload, and signs out in all tabs', async ({ page, context }) => {
  await signIn(page, 'consumer');
  await page.reload();
  const menu = page.getByRole('navigation', { name: 'Main' });
  await expect(menu.getByRole('link', { name: 'Garage' })).toBeVisible();

  const stored = await page.evaluate(() => JSON.stringify({ ...localStorage, ...sessionStorage }));
  // The claims of a readable token begin with ".eyJ"; encrypted text contains no dots.
  expect(stored).not.toContain('.eyJ');

  const otherTab = await context.newPage();
  // Opening the login page signs the customer out. The first tab gets no input here and has to
  // leave its page by itself.
  await otherTab.goto('/login');
  await expect(page).toHaveURL('/');
  await expect(page.getByRole('link', { name: 'Login' })).toBeVisible();
});

test('a customer who signs in without HTTPS reads that a reload ends the session', async ({ page }) => {
  // Without HTTPS, browsers offer no cryptography.
  await page.addInitScript(() => Object.defineProperty(Crypto.prototype, 'subtle', { value: undefined }));
  // The init script runs again on every load, so the page finds no cryptography after the reload
  // either.
  await page.goto('/login');
  await expect(page.getByText('Reloading this page will sign you out')).toBeVisible();
  await signIn(page, 'consumer');
  await page.reload();
  await expect(page).toHaveURL('/login');
});
