/*
 * Books the services that ask questions in a dialog of their own, such as tires, transmission,
 * glass and detailing. Before each test a customer signs in and goes on to the list of services
 * with a vehicle already chosen. A test opens an entry, answers, confirms with select, and often
 * opens the entry again to see that the answers were kept. What staff will read is checked in the
 * body of the request for a quote, and some answers also in the vehicle's record.
 */
import type { Page } from '@playwright/test';
import { box, dialog, entry, select } from './choose-services.ts';
import { answer, collect, expect, expectAccessible, sent, signIn, test } from './test.ts';

test.beforeEach(async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/book?vehicleId=1');
  await page.getByRole('button', { name: 'Next' }).click();
});

/**
 * Exact, because answers can contain one another: 'Other' would also match 'Other glass is
 * broken'.
 */
const answerRadio = (page: Page, name: string) => dialog(page).getByRole('radio', { name, exact: true });

async function pick(page: Page, label: string, option: string): Promise<void> {
  await dialog(page).getByRole('combobox', { name: label }).press('Enter');
  await page.getByRole('option', { name: option, exact: true }).click();
}

/** Asks for a custom quote, and returns the request's body. */
async function requestQuote(page: Page): Promise<unknown> {
  // The wait has to begin before the click that sends the request. Returning the promise from an
  // async function makes the caller receive the body itself.
  const booking = sent(page, '/job/addjobrequest');
  const services = page.getByRole('region', { name: 'Services' });
  await services.getByRole('button', { name: 'Get custom quote' }).click();
  return booking;
}

test('a customer chooses tires in a custom size, finds them again, and staff read about them', async ({
  context,
  page,
}) => {
  await entry(page, 'New Tires').click();
  await expect(answerRadio(page, '17" Wheel 225/65-17')).toBeChecked();
  for (const answer of ['4 tires', 'I have my own tires', 'Custom Size', 'Other'])
    await answerRadio(page, answer).check();
  await dialog(page).getByLabel('Brand And Model').fill('ABC 123');
  await dialog(page).getByLabel('Your preference').fill('Quiet ones');
  await pick(page, 'Rim Size', '19');
  await pick(page, 'Width', '245');
  // A custom size needs all three parts. Rim and width are given, and the button has to stay
  // disabled until the aspect ratio follows.
  await expect(dialog(page).getByRole('button', { name: 'Select service' })).toBeDisabled();
  await pick(page, 'Aspect Ratio', '45');
  await expectAccessible(page);
  await select(page);

  await entry(page, 'New Tires').click();
  await expect(answerRadio(page, 'Custom Size')).toBeChecked();
  await expect(dialog(page).getByRole('combobox', { name: 'Width' })).toHaveText('245');
  await expect(dialog(page).getByLabel('Brand And Model')).toHaveValue('ABC 123');
  // Changes a single answer in the reopened dialog. The notes below must show '2 tires' next to
  // the unchanged rest, so confirming again has to save the full set of answers.
  await answerRadio(page, '2 tires').check();
  await select(page);

  // The size is put together as width, aspect ratio and rim: 245, 45 and 19 become 245/45R19. A
  // question left open is reported as 'none selected' rather than dropped.
  const notes = [
    'Please contact Casey directly at  to confirm appointment. Add the customer approved price and appointment time to the notes here.',
    'Tire Amount: { 2 tires }',
    'Preferred Communication { none selected }',
    'Customer Provided Tires: Brand and model: { ABC 123 }',
    'TireSize: { Aftermarket: 245/45R19 }',
    'Tire Preference: { Other }',
    'Other Notes: { Quiet ones }',
  ].join('\n');
  // Awaited before the other tab opens, which could otherwise read the vehicle's record before the
  // size is in it.
  const saved = page.waitForResponse('**/user/updatevehicle');
  expect(await requestQuote(page)).toMatchObject({
    services: [{ productId: 4018, notes }],
    notes: `${notes}\n\n`,
  });
  await saved;
  await expect(page).toHaveURL('/quotes');
  // Another tab gets the size only from the vehicle's record.
  const later = await context.newPage();
  // With a product in the address the dialog opens by itself after Next, so no entry is clicked
  // here.
  await later.goto('/book?vehicleId=1&productId=4018');
  await later.getByRole('button', { name: 'Next' }).click();
  await expect(answerRadio(later, 'Custom Size')).toBeChecked();
  await expect(dialog(later).getByRole('combobox', { name: 'Width' })).toHaveText('245');
});

test('a customer describes a transmission problem and broken glass, and books both', async ({ page }) => {
  await entry(page, 'Transmission').click();
  const missing = dialog(page).getByText('Please select an issue from the list below');
  await select(page);
  await expect(missing).toBeInViewport();
  await answerRadio(page, 'Transmission Diagnostic').check();
  await expect(missing).toBeHidden();
  // The message disappeared when an issue was chosen, but the diagnostic also needs a symptom, so
  // confirming now brings it back.
  await select(page);
  await expect(missing).toBeVisible();
  await dialog(page).getByRole('checkbox', { name: 'Slipping gears' }).check();
  await pick(page, 'Specify transmission type', 'Manual');
  await expectAccessible(page);
  const catalogs = collect(page, '/catalog/getcatalogauthed');
  await select(page);
  await expect(box(page, 'Transmission')).toBeChecked();
  // The catalog is not loaded again.
  expect(catalogs).toHaveLength(0);
  await entry(page, 'Transmission').click();
  await expect(answerRadio(page, 'Transmission Diagnostic')).toBeChecked();
  await expect(dialog(page).getByRole('checkbox', { name: 'Slipping gears' })).toBeChecked();
  await select(page);

  await entry(page, 'Windshield Replacement').click();
  await answerRadio(page, 'Other glass is broken').check();
  await select(page);
  await expect(dialog(page).getByText('This field is required')).toBeVisible();
  await expectAccessible(page);
  await dialog(page).getByLabel('Notes').fill('Rear window');
  await select(page);
  await entry(page, 'Windshield Replacement').click();
  await expect(answerRadio(page, 'Other glass is broken')).toBeChecked();
  await expect(dialog(page).getByLabel('Notes')).toHaveValue('Rear window');
  await select(page);

  // The wait starts before the quote is requested, because the transmission type is saved with the
  // vehicle and not just written into the notes.
  const vehicle = sent(page, '/user/updatevehicle');
  const windshield = 'WINDSHIELD\nOther glass is broken\nRear window';
  expect(await requestQuote(page)).toMatchObject({
    services: [
      { productId: 4023, notes: expect.stringContaining('[X] Slipping gears\n') },
      { productId: 4024, notes: windshield },
    ],
    notes: expect.stringMatching(/^TRANSMISSION: Transmission Diagnostic\nSymptoms:\n.*\n\nWINDSHIELD/s),
  });
  expect(await vehicle).toMatchObject({ id: 1, transmission: 2 });
});

test('a customer chooses a detail, replaces it by another one and removes it', async ({ page }) => {
  await entry(page, 'Detailing').click();
  await dialog(page).getByRole('button', { name: 'Interior' }).click();
  await expect(dialog(page).getByRole('button', { name: 'Select service' })).toBeDisabled();
  await dialog(page).getByRole('radio', { name: 'Quick Clean' }).check();
  await expect(dialog(page).getByText('$89')).toBeVisible();
  await dialog(page).getByLabel('Notes').fill('Dog hair');
  await expectAccessible(page);
  await select(page);

  await entry(page, 'Detailing').click();
  await expect(dialog(page).getByRole('radio', { name: 'Quick Clean' })).toBeChecked();
  await expect(dialog(page).getByLabel('Notes')).toHaveValue('Dog hair');
  await dialog(page).getByRole('button', { name: 'Back' }).click();
  await expect(dialog(page).getByRole('button', { name: 'Interior', pressed: true })).toBeVisible();
  await dialog(page).getByRole('button', { name: 'Exterior' }).click();
  await dialog(page).getByRole('radio', { name: 'Premium Detail' }).check();
  // The new price must be asked for one code alone. toMatchObject compares arrays with their
  // length, so a list that still held the replaced detail would fail.
  const price = sent(page, '/transaction/getprice');
  await select(page);
  expect(await price).toMatchObject({ serviceCodes: [346] });
  await box(page, 'Detailing').click();
  await expect(box(page, 'Detailing')).not.toBeChecked();
});

test('a customer chooses the repair of a flat tire, and removes it', async ({ page }) => {
  await entry(page, 'Flat Tire Repair').click();
  await dialog(page).getByRole('checkbox', { name: 'Driver Rear' }).check();
  await select(page);
  await entry(page, 'Flat Tire Repair').click();
  await expect(dialog(page).getByRole('checkbox', { name: 'Driver Rear' })).toBeChecked();
  await select(page);
  await box(page, 'Flat Tire Repair').click();
  await expect(box(page, 'Flat Tire Repair')).not.toBeChecked();
});

test('a customer whose client began without the product ids still reads whom to call for towing', async ({
  page,
}) => {
  const failing = await answer(page, '/user/getapplicationconstants', {}, 500);
  // The page has loaded its constants before the test begins, so the faked failure takes effect
  // after a reload.
  await page.reload();
  await page.getByRole('dialog', { name: 'Uh oh!' }).getByRole('button', { name: 'OK' }).click();
  const tryAgain = page.getByRole('button', { name: 'Try again' });
  await tryAgain.waitFor();
  // Waiting for the reply makes sure that the button is checked after the second failure, and not
  // while that attempt is still running.
  const secondTry = page.waitForResponse('**/user/getapplicationconstants');
  await tryAgain.click();
  await secondTry;
  await expect(tryAgain).toBeVisible();
  await failing.dispose();
  await tryAgain.click();
  await entry(page, 'Towing and Roadside Help').click();
  await expect(dialog(page).getByRole('link', { name: '1-206-555-0120' })).toBeVisible();
});

test("a customer reads whom to call for towing, and opens a partner's site", async ({ page }) => {
  await entry(page, 'Towing and Roadside Help').click();
  const call = dialog(page).getByRole('link', { name: '1-206-555-0120' });
  await expect(call).toHaveAttribute('href', 'tel:12065550120');
  await dialog(page).getByRole('button', { name: 'Back' }).click();

  await entry(page, 'Used Car Inspection').click();
  const partner = page.waitForEvent('popup');
  await dialog(page).getByRole('link', { name: 'Book at Ravevav' }).click();
  // The partner's page must get no handle on the booking page, which window.opener would give it.
  expect(await (await partner).evaluate(() => window.opener)).toBeNull();
  await dialog(page).getByRole('button', { name: 'Back' }).click();
  await expect(box(page, 'Used Car Inspection')).not.toBeChecked();
});
