/*
 * Books as a signed-in customer up to the schedule step, and checks how technician, date and
 * arrival time depend on each other and on the chosen services. Each test starts from
 * `openSchedule`, which ends with a time already selected. From there the tests watch the request
 * for free times, replace its answer, or change the services.
 */
import type { Page } from '@playwright/test';
import { answer, askedTimes, expect, expectAccessible, signIn, test } from './test.ts';

const next = (page: Page) => page.getByRole('button', { name: 'Next', exact: true });
const technicians = (page: Page) => page.getByRole('combobox', { name: 'Select your Preferred Technician' });
/**
 * Matches nothing while no radio of the group is checked, so expecting it to be visible means that
 * a choice exists.
 */
const chosen = (page: Page, group: string) =>
  page.getByRole('group', { name: group }).getByRole('radio', { checked: true });

async function addService(page: Page, name: string): Promise<void> {
  await page.getByRole('button', { name, exact: true }).click();
  await page.getByRole('button', { name: 'Select service' }).click();
  // The step's own buttons can be pressed only when the dialog no longer covers them.
  await expect(page.getByRole('dialog')).toBeHidden();
}

async function openSchedule(page: Page): Promise<void> {
  await signIn(page, 'consumer');
  await page.goto('/book?vehicleId=1');
  await next(page).click();
  await addService(page, 'Cabin Air Filter Replacement');
  await next(page).click();
  await expect(page.getByRole('heading', { name: 'Add ons' })).toBeVisible();
  await next(page).click();
  // No test has picked a time yet: the step selects one itself once the free times are there.
  await expect(chosen(page, 'Arrival Time')).toBeVisible();
}

async function chooseTechnician(page: Page, name: string): Promise<void> {
  await technicians(page).click();
  await page.getByRole('option', { name }).click();
}

test('a customer chooses a technician and a time, and finds them after going back', async ({ page }) => {
  await openSchedule(page);
  await expectAccessible(page);

  // Listening starts before the choice and is awaited after it, otherwise the request could go
  // unnoticed.
  const request = askedTimes(page);
  await chooseTechnician(page, 'Dana Whitfield');
  expect((await request).postDataJSON()).toMatchObject({
    providerId: 61,
    vehicleId: 1,
    locationId: 1,
    services: [260],
  });
  await expect(technicians(page)).toBeFocused();

  await page.getByRole('button', { name: 'Open calendar' }).click();
  const calendar = page.getByRole('dialog', { name: 'Date' }).locator('mat-calendar');
  // The calendar's navigation buttons precede its days, so the last enabled button is the latest
  // day that can be chosen in the month shown.
  await calendar.getByRole('button', { disabled: false }).last().click();
  const date = await page.getByRole('textbox', { name: 'Date' }).inputValue();
  // The free times depend on the day.
  const lastTime = page.getByRole('group', { name: 'Arrival Time' }).locator('label').last();
  const time = await lastTime.innerText();
  await lastTime.click();
  await next(page).click();

  await page.getByRole('button', { name: 'Schedule' }).click();
  await expect(technicians(page)).toHaveText('Dana Whitfield');
  await expect(page.getByRole('textbox', { name: 'Date' })).toHaveValue(date);
  await expect(chosen(page, 'Arrival Time')).toHaveAccessibleName(time);
});

test('a customer cannot choose a technician without free times, but can choose again', async ({ page }) => {
  await openSchedule(page);
  // Replaced only now, because `openSchedule` needs real free times to reach this step.
  const refusal = await answer(page, '/job/getavailability', { responseCode: 305 });
  await chooseTechnician(page, 'Marcus Odell');
  await expect(page.getByRole('alert')).toContainText("Marcus Odell isn't available for this appointment.");
  await expect(technicians(page)).toHaveText('None');
  await expect(next(page)).toBeEnabled();

  // With the sandbox answering again, the same technician can be chosen, so the refusal was not
  // remembered.
  await refusal.dispose();
  await chooseTechnician(page, 'Marcus Odell');
  await expect(technicians(page)).toHaveText('Marcus Odell');
  await expect(page.getByRole('alert')).toBeHidden();
  await chooseTechnician(page, 'None');
  await expect(technicians(page)).toHaveText('None');
  await expect(chosen(page, 'Date')).toBeVisible();
});

test('a customer adds a long service, and has to choose a new time for it', async ({ page }) => {
  await openSchedule(page);
  // Accepts the preselected time and leaves the step, so that the longer service added below meets
  // a time chosen for the short one.
  await next(page).click();
  await page.getByRole('button', { name: 'Services', exact: true }).click();
  await addService(page, 'Engine Replacement');
  await next(page).click();
  const dialog = page.getByRole('dialog');
  await expect(dialog).toContainText('Your time is no longer available. Please pick a new time.');
  await dialog.getByRole('button', { name: 'OK' }).click();

  await expect(page.getByRole('heading', { name: 'Schedule' })).toBeVisible();
  await expect(page.getByRole('alert')).toContainText('There is no availability');
  await expect(next(page)).toBeDisabled();
  await expectAccessible(page);
});
