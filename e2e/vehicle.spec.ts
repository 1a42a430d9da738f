/*
 * Walks through the vehicle step of a booking in a browser, for a visitor without an account and
 * for a signed-in customer who adds a vehicle in a dialog. The visitor's tests start with
 * `openVehicleStep`, which gets past the zip code; the customer's tests sign in and open `/book`
 * directly. Where the request matters as well as the screen, a test starts to listen with `sent`
 * before it presses anything, and awaits the body afterwards. Checks of the focus stand beside
 * those of the content, since the steps replace each other without a new page.
 */
import type { Page } from '@playwright/test';
import { findVehicle } from './booking-steps.ts';
import { answer, expect, expectAccessible, sent, signIn, test } from './test.ts';

/**
 * Ends only when the heading of the step is visible, so a test can use the fields at once. The zip
 * code 98101 lies in an area that the sandbox serves: 981 gives the market SEA, and 98 the state
 * WA. The referer counts as the page the visitor came from.
 */
async function openVehicleStep(page: Page, referer?: string): Promise<void> {
  await page.goto('/book/newuser', { referer });
  await page.getByLabel('Enter your zip code').fill('98101');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('heading', { name: 'Vehicle', exact: true })).toBeVisible();
}

const next = (page: Page) => page.getByRole('button', { name: 'Next' }).click();

/**
 * Looks for the option in the whole page, not inside the field or a dialog. The exact name is
 * needed because Playwright otherwise accepts any name that contains the text in upper or lower
 * case: "WA" would also match "Hawaii".
 */
async function choose(page: Page, label: string, option: string): Promise<void> {
  await page.getByLabel(label).click();
  await page.getByRole('option', { name: option, exact: true }).click();
}

test('a visitor finds the vehicle by its plate and corrects the model', async ({ page }) => {
  await openVehicleStep(page);
  // The focus moves to the heading of the step.
  await expect(page.getByRole('heading', { name: 'Vehicle', exact: true })).toBeFocused();
  await expectAccessible(page);
  await choose(page, 'Select your state', 'WA');
  await page.getByLabel('Enter your license').fill('none');
  await next(page);
  await expect(page.getByRole('alert')).toContainText("Bummer! We couldn't find your vehicle.");

  const vehicle = {
    year: 2015,
    makeId: 74,
    make: 'Toyota',
    modelId: 7401,
    model: 'Camry',
    trimId: 74011,
    trim: 'Base',
    engineId: 2,
    engine: '2.5L 4-cylinder',
  };
  // Set only now, because the lookup before had to fail. From here on the search has a vehicle to
  // show, whose model can then be corrected.
  await answer(page, '/user/lookupvehicle', { responseCode: 100, vehicle });
  await page.getByLabel('Enter your license').fill('abc 1234');
  // Listening has to begin before Enter is pressed; begun afterwards, it could miss the request.
  const wanted = sent(page, '/user/lookupvehicle');
  await page.keyboard.press('Enter');
  // The plate was typed as "abc 1234" and goes out in capitals without the space. The state was
  // chosen before the failed search and is still there.
  expect(await wanted).toEqual({ license: 'ABC1234', state: 'WA' });
  await choose(page, 'Model', 'Corolla');
  await next(page);
  await page.getByLabel('Enter vehicle mileage').fill('61000');
  const body = sent(page, '/user/newvehicle');
  await next(page);
  // Compares just these three fields, so the body may hold others. The mileage was typed as text
  // and must arrive as a number. Awaiting the same promise again below gives the same body, not a
  // second request.
  expect(await body).toMatchObject({ year: 2015, model: 'Corolla', mileage: 61000 });
  // Trim and engine belonged to the Camry, so they are not sent.
  expect(await body).not.toHaveProperty('trim');
  expect(await body).not.toHaveProperty('engineId');
  await expect(page.getByRole('heading', { name: 'Services' })).toBeVisible();
});

test('a visitor who comes from a page about fleets finds services for fleets', async ({ page, baseURL }) => {
  await openVehicleStep(page, `${baseURL}/fleet/`);
  await findVehicle(page);
  await expect(page.getByRole('button', { name: 'Fleet Diagnostic' })).toBeVisible();
});

test('a visitor corrects an invalid VIN', async ({ page }) => {
  await openVehicleStep(page);
  await page.getByRole('button', { name: 'VIN', exact: true }).click();
  // Has the letter O where the valid number below has a zero. A VIN never contains I, O or Q. The
  // second attempt is in small letters, which must be accepted too.
  await page.getByLabel('Enter your vin').fill('1M8GDM9AXKPO42788');
  await next(page);
  await expect(page.getByText('Please enter valid vin')).toBeVisible();
  await page.getByLabel('Enter your vin').fill('1m8gdm9axkp042788');
  await next(page);
  // The pressed button is now below the new fields.
  await expect(page.getByRole('heading', { name: 'Confirm your vehicle specifications' })).toBeFocused();
});

test('a customer chooses a vehicle, and it stays chosen after cancelling a new one', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/book');
  const field = page.getByRole('combobox', { name: 'Vehicle' });
  await field.click();
  await page.getByRole('option', { name: /Subaru/ }).click();
  await expect(field).toHaveValue(/Subaru/);
  await field.click();
  await page.getByRole('option', { name: '+ Add Vehicle' }).click();
  // Searched within the dialog, because the page behind it has a Back button of its own, the one
  // that gets the focus at the end.
  await page.getByRole('dialog').getByRole('button', { name: 'Back' }).click();
  await expect(field).toHaveValue(/Subaru/);
  // Tab goes on from wherever closing the dialog has left the focus, so this also checks that the
  // keyboard's place in the page was kept.
  await page.keyboard.press('Tab');
  await expect(page.getByRole('button', { name: 'Back' })).toBeFocused();
});

test('a customer reactivates a former vehicle', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/book');
  await page.getByRole('combobox', { name: 'Vehicle' }).click();
  await page.getByRole('option', { name: '+ Add Vehicle' }).click();
  const dialog = page.getByRole('dialog');
  await dialog.getByLabel('Enter your license').fill('ABC1203');
  await choose(page, 'Select your state', 'WA');
  await dialog.getByRole('button', { name: 'Next' }).click();
  await expect(dialog.getByRole('heading', { name: 'Reactivate vehicle' })).toBeFocused();
  // A description by hand begins empty, without details of the vehicle that was found.
  await dialog.getByRole('button', { name: 'Back' }).click();
  await dialog.getByLabel('Year, Make and Model').check();
  await expect(dialog.getByRole('combobox', { name: 'Make' })).toHaveText('');
  // Going back to the plate must bring back what was typed: Next is pressed without filling in the
  // plate or the state again.
  await dialog.getByLabel('Enter License Plate or VIN').check();
  await dialog.getByRole('button', { name: 'Next' }).click();
  await dialog.getByRole('button', { name: 'Reactivate Vehicle' }).click();
  await expect(page.getByRole('heading', { name: 'Location', exact: true })).toBeVisible();
  await expect(page.getByRole('combobox', { name: 'Vehicle' })).toHaveValue(/2004 Toyota Corolla/);
});
