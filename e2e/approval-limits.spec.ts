/*
 * Tests the page on which a fleet's master sets the limits for approving quotes and price
 * increases. The tests fill in the form and compare the body sent to the backend with what the
 * page shows afterwards. They cover a lost reply, a change made meanwhile by a colleague, and
 * limits that could not be read.
 */
import {
  answer,
  carryOutAndLose,
  colleagueOf,
  collect,
  expect,
  expectAccessible,
  sent,
  signIn,
  test,
} from './test.ts';

test("a fleet's master saves approval limits although the reply gets lost", async ({ page }) => {
  await signIn(page, 'largeFleet');
  await page.goto('/account/approvallimits');
  const quotes = page.getByRole('radiogroup', { name: 'Quote Approval' });
  const increases = page.getByRole('radiogroup', { name: 'Price Increase Approval' });
  const update = page.getByRole('button', { name: 'Update' });
  await quotes.getByRole('radio', { name: /LIMIT/ }).check();
  await quotes.getByLabel('Quote Approval limit').fill('');
  await expect(page.getByText('Invalid amount')).toBeVisible();
  // An empty limit is invalid, so it cannot be saved as zero or as no limit.
  await expect(update).toBeDisabled();
  await quotes.getByLabel('Quote Approval limit').fill('250');
  // A press on the field also chooses the limit.
  await increases.locator('mat-form-field').click();
  await increases.getByLabel('Price Increase Approval limit').fill('29');
  await page.getByRole('checkbox', { name: 'Battery Replacement' }).check();
  await expectAccessible(page);

  const body = sent(page, '/job/updateapprovalcriteria');
  await page.route('**/job/updateapprovalcriteria', carryOutAndLose);
  await update.click();
  // The field takes a percentage and the backend a fraction: 29 becomes 0.29.
  expect(await body).toMatchObject({ id: null, masterUserId: 2004, maximum: 250, allowedIncrease: 0.29 });
  await expect(page.getByText('Approval Criteria Updated')).toBeVisible();
  // After a reload the values must come from the backend, which shows that the update was really
  // stored.
  await page.reload();
  await expect(quotes.getByLabel('Quote Approval limit')).toHaveValue('250');
  await expect(increases.getByLabel('Price Increase Approval limit')).toHaveValue('29');
  await expect(page.getByRole('checkbox', { name: 'Battery Replacement' })).toBeChecked();
});

test('a manager changes the percentage, and the limit that a colleague has lowered stays', async ({
  page,
}) => {
  await signIn(page, 'fleetMaster');
  await page.goto('/account/approvallimits');
  const limit = page.getByLabel('Quote Approval limit');
  // The page must have read 450 before the colleague stores 100. Otherwise it would simply load
  // the new limit, and there would be no conflict.
  await expect(limit).toHaveValue('450');
  const colleague = await colleagueOf(page);
  const stored = { id: 1, masterUserId: 2001, maximum: 100, allowedIncrease: 0.1, authorizedProducts: '0' };
  await colleague('/job/updateapprovalcriteria', stored);
  await page.getByLabel('Price Increase Approval limit').fill('29');
  const body = sent(page, '/job/updateapprovalcriteria');
  await page.getByRole('button', { name: 'Update' }).click();
  // Only the percentage was edited here, so the body carries the colleague's 100 and not the 450
  // that this page had loaded.
  expect(await body).toEqual({ ...stored, allowedIncrease: 0.29 });
  await expect(limit).toHaveValue('100');
});

test("a fleet's master cannot replace limits that were not loaded", async ({ page }) => {
  await signIn(page, 'fleetMaster');
  const failure = await answer(page, '/job/getapprovalcriteria', { responseCode: 200 });
  const updates = collect(page, '/job/updateapprovalcriteria');
  await page.goto('/account/approvallimits');
  const notRead = page.getByText('There was an issue getting the approval criteria for this user');
  await expect(notRead).toBeVisible();
  await page.getByRole('button', { name: 'Update' }).click();
  await expect(notRead).toBeVisible();
  // Checked while the failure still holds. The successful update further down would fill this
  // list.
  expect(updates).toEqual([]);

  await failure.dispose();
  // Cancel makes the page read the limits again, and only then does Update send anything.
  await page.getByRole('button', { name: 'Cancel' }).click();
  await expect(notRead).toBeHidden();
  await page.getByRole('button', { name: 'Update' }).click();
  await expect(page.getByText('Approval Criteria Updated')).toBeVisible();
});
