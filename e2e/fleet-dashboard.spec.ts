/*
 * Checks the page a fleet master lands on: a dashboard in a frame, whose buttons steer the page
 * around it, or a list in its place when the host lacks the dashboard or the screen is narrow. The
 * last test signs an invited user up for early access, with a first request that fails.
 */
import { expect, expectAccessible, sent, signIn, test } from './test.ts';

test("a master presses a button in the dashboard's frame, and the client follows", async ({ page }) => {
  await signIn(page, 'fleetMaster');
  const dashboard = page.frameLocator('iframe');
  await dashboard.getByRole('button', { name: 'Show the spinner' }).click();
  await expect(page.getByText('Loading...')).toBeVisible();
  await expect(page.getByText('Loading...')).toBeHidden();
  await expectAccessible(page);

  // Messages from other origins than the dashboard's are ignored.
  await page.evaluate(() => {
    const stranger = new MessageEvent('message', { data: 'webapp3__/garage', origin: 'https://example.com' });
    dispatchEvent(stranger);
  });
  await dashboard.getByRole('button', { name: 'Quotes to schedule' }).click();
  await expect(page).toHaveURL('/fleet/quotes/schedule');
});

test('a master whose web host has no dashboard sees the vehicles instead', async ({ page }) => {
  // Requests under fleet3 get the host's root page as their reply, so the frame receives something
  // other than the dashboard.
  await page.route('**/fleet3/**', async (route) => {
    const response = await route.fetch({ url: new URL('/', page.url()).href });
    await route.fulfill({ response });
  });
  await signIn(page, 'fleetMaster');
  await expect(page.getByRole('heading', { name: 'Vehicles', level: 1 })).toBeVisible();
});

test('a master on a phone sees the quotes instead of the dashboard', async ({ page }) => {
  await page.setViewportSize({ width: 599, height: 800 });
  await signIn(page, 'fleetMaster');
  await expect(page).toHaveURL('/fleet/quotes');
});

test('an invited fleet user joins the early access after a first failure', async ({ page }) => {
  await page.goto('/fleet/betasignup?userId=7&firstName=Ana&lastName=Ruiz');
  await expect(page.getByRole('heading', { name: 'Welcome, Ana Ruiz' })).toBeVisible();
  // Aborts one request and then steps aside, so the second press gets through.
  await page.route('**/user/subscribe', (route) => route.abort(), { times: 1 });
  await page.getByRole('button', { name: 'Sign up' }).click();
  await expect(page.getByRole('alert')).toBeVisible();
  // Listens before the press, as the request could otherwise be gone by the time the test waits
  // for it.
  const request = sent(page, '/user/subscribe');
  await page.getByRole('button', { name: 'Sign up' }).click();
  // The id is taken from the address as text, hence '7' and not the number 7.
  expect(await request).toEqual({ userId: '7', ipAddress: '0.0.0.0', program: 'beta-fleet-3.0' });
  await expect(page.getByText("Success! We've got you signed up.")).toBeVisible();
  await expectAccessible(page);
});
