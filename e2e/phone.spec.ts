/*
 * Runs the phone edition in the browser, with a small script in place of cordova.js that records
 * opened sites and keeps the client's handler for links. Each test starts with startInPhone;
 * followLink then hands a link to that handler, which exists only after the client has registered
 * it. The tests check which page and whose records appear, since a link can change the user while
 * the app stays open.
 */
import { existsSync } from 'node:fs';
import type { Page } from '@playwright/test';
import { accounts } from '../sandbox/accounts.ts';
import { linkSessionToken, passwordToken } from '../sandbox/tokens.ts';
import { answer, expect, test } from './test.ts';

const { consumer, fleetMaster, legacy, newConsumer } = accounts;

/** What the phone app adds to the client: the plugins that the client calls. */
const shell = `
  window.outsideSites = [];
  window.cordova = { InAppBrowser: { open: (address) => outsideSites.push(address) } };
  window.IonicDeeplink = { route: (routes, matched, unmatched) => (window.followLink = unmatched) };
  addEventListener('load', () => document.dispatchEvent(new Event('deviceready')));
`;

/**
 * Opens the phone edition, which "npm run editions" builds. It is served as plain files, so only the addresses of files
 * are answered.
 */
async function startInPhone(page: Page): Promise<void> {
  await page.route('**/www/**', (route) => {
    const name = new URL(route.request().url()).pathname.replace('/www/', '');
    const path = `dist/phone_sandbox/browser/${name}`;
    // Comes before the lookup, so the script above is used whatever the build contains.
    if (name === 'cordova.js') return route.fulfill({ body: shell, contentType: 'text/javascript' });
    // An empty name would point to the folder itself, which exists but cannot be served, so it
    // gets a 404 like an unknown file.
    return name && existsSync(path) ? route.fulfill({ path }) : route.fulfill({ status: 404 });
  });
  await page.goto('/www/index.html');
  await page.getByRole('link', { name: 'Get a free quote' }).waitFor();
}

/** Opens a link from an e-mail in the way in which the phone passes it to the app. */
async function followLink(page: Page, path: string, queryString: string): Promise<void> {
  const url = `https://vidadi.example${path}?${queryString}`;
  // The url keeps the query encoded as it was in the e-mail, while queryString is decoded.
  const link = { $link: { url, path, queryString: decodeURIComponent(queryString), scheme: 'https' } };
  // The function runs inside the page and cannot see variables of the test, so the link is passed
  // as an argument.
  await page.evaluate(
    (followed) => (window as unknown as { followLink(link: object): void }).followLink(followed),
    link,
  );
}

test('a customer opens links from e-mails in the phone app, and each signs in its user', async ({ page }) => {
  await startInPhone(page);
  await followLink(page, '/resetpassword', `t=${passwordToken(legacy.email)}`);
  await expect(page.getByRole('button', { name: 'Change password' })).toBeVisible();

  await followLink(page, '/appointments', `utm_source=mail&token=${linkSessionToken(consumer)}`);
  await expect(page.getByRole('heading', { name: 'Appointments', level: 1 })).toBeVisible();
  expect(await page.evaluate(() => localStorage.getItem('utm_source'))).toBe('mail');
  // The session token must not stay in the address once it has signed the customer in.
  expect(page.url()).not.toContain('token');

  const visit = page.getByText('Marcus is on the way');
  await expect(visit).toBeVisible();
  // A different customer's token arrives while the first is signed in. The first one's visit must
  // disappear.
  await followLink(page, '/appointments', `token=${linkSessionToken(newConsumer)}`);
  await expect(visit).toBeHidden();

  // Only files are answered, so this works only if the client has not turned the address into a
  // path such as /www/appointments.
  await page.reload();
  await expect(page.getByRole('heading', { name: 'Appointments', level: 1 })).toBeVisible();
});

test('a customer opens a link to the open page in the phone app, and sees new records', async ({ page }) => {
  await startInPhone(page);
  await followLink(page, '/appointments', `token=${linkSessionToken(consumer)}`);
  const visit = page.getByText('Marcus is on the way');
  await expect(visit).toBeVisible();
  // Replaces the jobs after the visit is on screen. The next link has no token and names the page
  // already open, so the visit vanishes only if the client loads the records again.
  await answer(page, '/job/findjobs', { responseCode: 100, jobs: [] });
  await followLink(page, '/appointments', 'utm_source=mail');
  await expect(visit).toBeHidden();
  await expect(page.getByRole('heading', { name: 'Appointments', level: 1 })).toBeVisible();
});

test('a customer asks for a receipt in the phone app, and reads where to get it', async ({ page }) => {
  await startInPhone(page);
  await followLink(page, '/appointments', `token=${linkSessionToken(consumer)}`);
  await page.getByRole('tab', { name: 'Past' }).click();
  await page.getByRole('tabpanel').getByRole('button').first().click();
  await page.getByRole('button', { name: 'Receipt' }).click();
  await expect(page.getByText('Please download your receipt via the website.')).toBeVisible();
});

test('a master on a tablet begins with the quotes, since the phone app has no dashboard', async ({
  page,
}) => {
  await startInPhone(page);
  await followLink(page, '/fleet/dashboard', `token=${linkSessionToken(fleetMaster)}`);
  await expect(page.getByRole('heading', { name: 'Quotes', level: 1 })).toBeVisible();
});

test('a customer replaces an expired password link by a new one in the phone app', async ({ page }) => {
  await startInPhone(page);
  // The -1 makes a token that is refused as expired. The next link differs only in its token and
  // must replace the refusal on the open page.
  await followLink(page, '/resetpassword', `t=${passwordToken(legacy.email, -1)}`);
  const refusal = page.getByText('Looks like that link is no longer valid.');
  await expect(refusal).toBeVisible();
  await followLink(page, '/resetpassword', `t=${passwordToken(legacy.email)}`);
  await expect(refusal).toBeHidden();
  await expect(page.getByRole('button', { name: 'Change password' })).toBeVisible();
});

test("a visitor opens a partner's site beside the client in the phone app", async ({ page }) => {
  await startInPhone(page);
  await page.getByRole('link', { name: 'Get a free quote' }).click();
  // For this zip code the client offers a partner's site instead of its own services.
  await page.getByLabel('Enter your zip code').fill('59601');
  await page.getByRole('button', { name: 'Next' }).click();
  await page.getByRole('link', { name: 'Book Now at Fixaroo' }).click();
  // The script in place of the plugin only notes the address, so no other site is opened. The
  // array must match in full, which means exactly one call.
  await expect
    .poll(() => page.evaluate(() => (window as unknown as { outsideSites: string[] }).outsideSites))
    .toEqual([expect.stringContaining('fixaroo/book')]);
  await expect(page.getByRole('dialog')).toBeVisible();
});
