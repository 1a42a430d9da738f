import type { Page } from '@playwright/test';
import type { accounts } from '../sandbox/accounts.ts';
import { answer, expect, expectAccessible, signIn, test } from './test.ts';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const row = (page: Page, name: string) => page.getByRole('row').filter({ hasText: name });

test.use({ viewport: { width: 1440, height: 900 } });

/** Marks vehicles on the page where a fleet's bookings begin. */
async function markVehicles(page: Page, account: keyof typeof accounts, names: readonly string[]) {
  await signIn(page, account);
  await page.goto('/book');
  await expect(page.getByRole('heading', { name: 'Select Your Vehicles' })).toBeVisible();
  for (const name of names) await row(page, name).getByRole('checkbox').check();
}

test('an employee books one vehicle through the wizard, once its mileage is saved', async ({ page }) => {
  await markVehicles(page, 'fleetDriver', []);
  await expectAccessible(page);
  await button(page, 'Next').click();
  await expect(page.getByText('You must select at least one vehicle.')).toBeVisible();
  await row(page, 'Van 2').getByRole('checkbox').check();
  const dialog = page.getByRole('dialog', { name: 'Update Mileage' });
  await button(page, 'Next').click();
  await button(page, 'Back').click();
  await expect(dialog).toBeHidden();

  const refusal = await answer(page, '/user/updatevehicle', { responseCode: 200 });
  await button(page, 'Next').click();
  await dialog.getByLabel('Updated mileage of Van 2').fill('72000');
  await button(page, 'Confirm').click();
  await expect(page.getByRole('alert')).toContainText('Something went wrong. Please try again.');
  await refusal.dispose();
  await button(page, 'Next').click();
  await dialog.getByLabel('Updated mileage of Van 2').fill('72000');
  await button(page, 'Confirm').click();
  await expect(page).toHaveURL(/\/book#location$/);
  await expect(page.getByRole('combobox', { name: 'Vehicle' })).toContainText('Van 2');
  await expect(page.getByText('Mileage: 72,000')).toBeVisible();
});
