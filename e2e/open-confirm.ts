import { expect, type Page } from '@playwright/test';

/** Prepares an oil change for one of Casey's vehicles, up to the last step. */
export async function openConfirm(page: Page, vehicleId = 1): Promise<void> {
  await page.goto(`/book?vehicleId=${vehicleId}&productId=67`);
  await goOnToConfirm(page);
}

/** Continues to the last step, from the first one after a link that names the vehicle and the service. */
export async function goOnToConfirm(page: Page): Promise<void> {
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
  await press('Next');
  await press('Select service');
  await expect(page.getByRole('dialog')).toBeHidden();
  for (const step of ['Add ons', 'Schedule', 'Payment', 'Confirm']) {
    await press('Next');
    await expect(page.getByRole('heading', { name: step, exact: true, level: 1 })).toBeVisible();
  }
}
