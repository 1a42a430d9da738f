/*
 * Takes script chunks away by answering their requests with 404, and expects the page either to
 * recover or to ask for a refresh. Where only one feature should be missing, every chunk is
 * fetched first and recognised by a text in its source, so no file name has to be known.
 */
import { expect, signIn, test } from './test.ts';

test('a customer opens a step whose code is gone, and keeps the choices', async ({ page }) => {
  let isGone = true;
  await page.route('**/chunk-*.js', async (route) => {
    const response = await route.fetch();
    const isOfSchedule = (await response.text()).includes('app-scheduler');
    await route.fulfill(isGone && isOfSchedule ? { status: 404 } : { response });
  });
  await signIn(page, 'consumer');
  await page.goto('/book?vehicleId=1&productId=67');
  // Counting starts after `goto` has seen the first load event. The single load expected below is
  // therefore a reload by the page itself, and it must not repeat while the chunk stays missing.
  let loads = 0;
  page.on('load', () => loads++);
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
  await press('Next');
  await press('Select service');
  await press('Next');
  await expect(page.getByRole('heading', { name: 'Add ons' })).toBeVisible();
  await press('Next');

  await expect(page.getByText('This step could not be loaded.')).toBeVisible();
  expect(loads).toBe(1);
  // The route handler reads this flag at each request, so the same handler now delivers the real
  // chunk.
  isGone = false;
  await press('Try again');
  await press('Next');
  await expect(page.getByRole('heading', { name: 'Payment' })).toBeVisible();
  await expect(page.locator('app-cart')).toContainText('Diesel Oil Change');
});

test('a customer opens a dialog whose code is gone, and reads to refresh the page', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/garage');
  const button = page.getByRole('button', { name: 'Add Vehicle', exact: true });
  // The garage needs its own chunks, so they must have arrived before the route below blocks all
  // further ones.
  await button.waitFor();
  await page.route('**/chunk-*.js', (route) => route.fulfill({ status: 404 }));
  await button.click();
  await expect(page.getByRole('dialog', { name: 'Uh oh!' })).toContainText('Please refresh the page.');
});

test("a customer still sees a vehicle's work when the code for booking it is gone", async ({ page }) => {
  await page.route('**/chunk-*.js', async (route) => {
    const response = await route.fetch();
    const isOfAppointment = (await response.text()).includes('Your time was not selected.');
    await route.fulfill(isOfAppointment ? { status: 404 } : { response });
  });
  await signIn(page, 'consumer');
  await page.goto('/garage?vehicleId=1');
  const schedule = page.getByRole('button', { name: 'Schedule service' });
  await schedule.click();
  await expect(page.getByRole('dialog', { name: 'Uh oh!' })).toContainText('Please refresh the page.');
  await expect(schedule).toBeAttached();
});
