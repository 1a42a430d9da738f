/*
 * Covers sessions that end while somebody is working, either because time runs out or because
 * another tab signs out. For the first kind, the tests install a fake clock before they load a
 * page and move it later; `endSession` also makes the renewal fail. `begin` takes a booking to its
 * schedule step, from which it must go on after a new sign-in. The fleet tests check the opposite:
 * after a sign-out, neither stored vehicles nor the bulk quote may be reachable.
 */
import type { Page } from '@playwright/test';
import { accounts } from '../sandbox/accounts.ts';
import { linkSessionToken } from '../sandbox/tokens.ts';
import { next, step } from './booking-steps.ts';
import { expect, sent, signIn, submitLogin, test } from './test.ts';

/** The identity service refuses to renew the session, until the result is disposed of. */
async function endSession(page: Page) {
  // The route is set on the context and not on the page, so the renewal is refused in every tab.
  const refusal = await page.context().route('**/sandbox/identity', (route) =>
    route.fulfill({
      status: 400,
      json: { __type: 'NotAuthorizedException', message: 'Refresh Token has expired' },
    }),
  );
  // 7,200,000 ms put the clock two hours ahead of the real time.
  await page.clock.setSystemTime(Date.now() + 7_200_000);
  return refusal;
}

async function begin(page: Page): Promise<void> {
  await page.goto('/book?vehicleId=1&productId=67');
  await next(page);
  await page.getByRole('button', { name: 'Select service' }).click();
  await expect(page.getByRole('dialog')).toBeHidden();
  await next(page);
  // Waiting for the step keeps the following `next` from pressing the button of the step before.
  await step(page, 'Add ons').waitFor();
  await next(page);
  await step(page, 'Schedule').waitFor();
}

test("a customer's session ends, another tab notices it, and the booking goes on after a new sign-in", async ({
  page,
  context,
}) => {
  await page.clock.install();
  await signIn(page, 'consumer');
  const otherTab = await context.newPage();
  await otherTab.goto('/garage');
  await begin(page);
  const refusal = await endSession(otherTab);
  // This tab alone is used after the session has ended; the first one must reach the login page
  // without any input.
  await otherTab.getByRole('link', { name: 'Appointments' }).click();
  await expect(otherTab).toHaveURL('/login');
  await expect(page).toHaveURL('/login');

  await refusal.dispose();
  // One sign-in serves both tabs. This one returns to the step it had left, and the other opens
  // the appointments that were asked for when the session ended.
  await submitLogin(page, accounts.consumer.email);
  await step(page, 'Schedule').waitFor();
  await next(page);
  await step(page, 'Payment').waitFor();
  await expect(otherTab).toHaveURL('/appointments');
});

test('the day of a link ends during a booking, which goes on after a sign-in', async ({ page }) => {
  await page.clock.install();
  await page.goto(`/appointments?token=${linkSessionToken(accounts.consumer)}`);
  await expect(page).toHaveURL('/appointments');
  await begin(page);
  // 90,000,000 ms are 25 hours, one more than the day for which the link is good.
  await page.clock.setSystemTime(Date.now() + 90_000_000);
  await next(page);
  await expect(page).toHaveURL('/login');
  await submitLogin(page, accounts.consumer.email);
  // The press on the schedule step isn't lost: the booking continues at the step after it.
  await step(page, 'Payment').waitFor();
  await next(page);
  await step(page, 'Confirm').waitFor();
  const booking = sent(page, '/job/addjobrequest');
  await page.getByRole('button', { name: 'Book Appointment' }).click();
  // Vehicle 1 comes from the address at which `begin` started, so the choice has survived the
  // sign-in.
  expect(await booking).toMatchObject({ vehicleId: 1 });
});

test('the day of a link ends while an appointment is being changed, and nothing that was typed is lost', async ({
  page,
}) => {
  await page.clock.install();
  await page.goto(`/appointments/302/change?token=${linkSessionToken(accounts.consumer)}`);
  const keys = page.getByLabel('Key Notes');
  await keys.fill('Under the mat');
  // The time jumps after the typing, so there is unsaved text when the session turns out to have
  // ended.
  await page.clock.setSystemTime(Date.now() + 90_000_000);
  await page.getByRole('button', { name: 'Update appointment' }).click();
  await expect(page).toHaveURL('/login');
  await submitLogin(page, accounts.consumer.email);
  await expect(keys).toHaveValue('Under the mat');
  // The first press led to the login page and not to an update, so the customer has to press
  // again.
  await page.getByRole('button', { name: 'Update appointment' }).click();
  await expect(page.getByText('Appointment successfully updated!')).toBeVisible();
});

test("a fleet's manager signs out, and another tab keeps none of the vehicles that were looked up there", async ({
  page,
  context,
}) => {
  await signIn(page, 'fleetMaster');
  await page.goto('/fleet/bulk-vehicles');
  await page.getByRole('textbox', { name: 'VIN' }).fill('1FTYR000000000001');
  await page.getByRole('button', { name: 'Next', exact: true }).click();
  await expect(page.getByText('1 valid new VIN')).toBeVisible();
  const stored = () => page.evaluate(() => JSON.stringify(sessionStorage));
  // Browsers announce this way that they may close a page in the background.
  await page.evaluate(() => {
    // A property on the document itself covers the getter of its prototype, so the client reads
    // `hidden` as true.
    Object.defineProperty(document, 'hidden', { value: true });
    document.dispatchEvent(new Event('visibilitychange'));
  });
  // Shows that the VIN was stored in the first place. Without this, the last check would also pass
  // if nothing had ever been written.
  expect(await stored()).toContain('1FTYR');

  await (await context.newPage()).goto('/login');
  await expect(page).toHaveURL('/');
  expect(await stored()).not.toContain('1FTYR');
});

test("a fleet's manager signs out in another tab, and nobody can go back to the bulk quote", async ({
  page,
  context,
}) => {
  // The bulk quote needs the width of a desktop; a narrow window shows a notice in its place.
  await page.setViewportSize({ width: 1440, height: 900 });
  await signIn(page, 'fleetMaster');
  await page.goto('/fleet/vehicles');
  for (const name of ['Van 1', 'Van 2'])
    await page.getByRole('row').filter({ hasText: name }).getByRole('checkbox').check();
  await page.getByRole('button', { name: 'Select Services' }).click();
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect(page).toHaveURL('/book/bulk-quote');

  await (await context.newPage()).goto('/login');
  await page.getByRole('button', { name: 'OK' }).click();
  await expect(page).toHaveURL('/');
  await page.goBack();
  // The step back must end at the quote for new users instead of showing the fleet's vehicles
  // again.
  await expect(page).toHaveURL(/\/book\/newuser/);
});
