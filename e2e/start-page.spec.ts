/*
 * Checks what a visitor gets when the scripts of the client are late, absent or delivered bit by
 * bit. Tests steer the loading with Playwright routes, set before the step that triggers the
 * requests, and `unrouteAll` lets the next load through. The last test needs no route: it starts a
 * sandbox server for another build and reads the browser's console.
 */
import { once } from 'node:events';
import type { AddressInfo } from 'node:net';
import { createSandbox } from '../sandbox/server.ts';
import { expect, signIn, test } from './test.ts';

test('a visitor can use the links of the home page before the client has loaded', async ({ page }) => {
  // With the main script aborted, the links can only come from the HTML that the server sent.
  await page.route('**/main-*.js', (route) => route.abort());
  await page.goto('/');
  for (const [name, address] of [
    ['Get a free quote', '/book/newuser'],
    ['Login', '/login'],
  ])
    await expect(page.getByRole('link', { name })).toHaveAttribute('href', address);
});

test('a visitor who comes while a release is being uploaded reads what to do', async ({ page }) => {
  await page.route('**/main-*.js', (route) => route.fulfill({ status: 404 }));
  await page.goto('/login');
  await expect(page.getByRole('alert')).toContainText('Vidadi could not be loaded.');
  await expect(page.getByRole('img', { name: 'Loading' })).toBeHidden();
  // Without this, the retry would get the same 404 again.
  await page.unrouteAll();
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByRole('heading', { name: 'Login' })).toBeVisible();
});

test('a visitor sees the same home page before and after the client has loaded', async ({ page }) => {
  const looks = () =>
    page.locator('app-main, app-main *').evaluateAll((elements) =>
      elements.map((element) => {
        const { color, backgroundColor, position, margin, maxWidth } = getComputedStyle(element);
        return [element.tagName, color, backgroundColor, position, margin, maxWidth].join();
      }),
    );
  await page.route(/\/(main|styles)-/, (route) => route.abort());
  await page.goto('/');
  const early = await looks();
  await page.unrouteAll();
  await page.reload();
  // The second look has to wait until `#home` is gone, or it could be taken too early and compare
  // the first state with itself.
  await expect(page.locator('#home')).toHaveCount(0);
  expect(early).toEqual(await looks());
});

test('a customer presses a link, and all code of its page is loaded at once', async ({ page }) => {
  // The banner is the last thing that a page loads by itself, and every evening has one.
  await page.clock.install({ time: new Date('2026-06-10T20:00-07:00') });
  await signIn(page, 'consumer');
  await expect(page.getByRole('complementary', { name: 'Notice' })).toBeVisible();
  // All chunk requests wait for this one promise. If the code were loaded in stages, the second
  // chunk would be asked for only after the first had arrived, and the count would stay at 1.
  const answers = Promise.withResolvers<null>();
  const asked: string[] = [];
  await page.route('**/chunk-*.js', async (route) => {
    asked.push(route.request().url());
    await answers.promise;
    await route.continue();
  });
  await page.getByRole('banner').getByRole('link', { name: 'Get a quote' }).first().click();
  await expect.poll(() => asked.length).toBeGreaterThan(1);
  answers.resolve(null);
  await expect(page.getByRole('heading', { name: 'Vehicle', level: 1 })).toBeVisible();
});

test('a visitor opens the Ravevav edition, whose security policy blocks nothing', async ({ page }) => {
  // Port 0 lets the system pick a free port, which `address()` knows once the server is listening.
  const server = createSandbox('dist/qm_sandbox/browser').listen(0, 'localhost');
  await once(server, 'listening');
  const refused: string[] = [];
  page.on('console', (message) => {
    if (message.text().includes('Content Security Policy')) refused.push(message.text());
  });
  await page.goto(`http://localhost:${(server.address() as AddressInfo).port}/login`);
  await expect(page.getByRole('heading', { name: 'Login' })).toBeVisible();
  expect(refused).toEqual([]);
  server.close();
});
