/*
 * Walks through the services and add-ons steps of a booking: choosing, annotating, replacing and
 * removing services in dialogs. Most tests start with `openServices` as a visitor, then use
 * `entry` to open a service's dialog, `select` to confirm it and `box` to see whether it is
 * chosen. Listeners for requests are set before the click that causes them, and simulated failures
 * before the page that meets them.
 */
import type { Page } from '@playwright/test';
import { box, dialog, entry, list, select } from './choose-services.ts';
import { answer, collect, expect, expectAccessible, sent, signIn, test } from './test.ts';

/** Opens the services step by a link that names the vehicle. `link` adds more to the address. */
async function openServices(page: Page, link = ''): Promise<void> {
  // `link` is appended to an existing query, so it has to begin with "&", as in "&productId=67".
  await page.goto(`/book/newuser?license=KRT5120&state=WA${link}`);
  await page.getByLabel('Enter your zip code').fill('98101');
  await page.getByRole('button', { name: 'Next' }).click();
  // A service that the link names may already have opened in a dialog over the page.
  await page.getByRole('heading', { name: 'Services', level: 1, includeHidden: true }).waitFor();
}

test('a visitor chooses a service with notes, opens it again and removes it', async ({ page }) => {
  await openServices(page);
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Next' }).click();
  await expect(page.getByText('You must select at least one service.')).toBeVisible();

  await entry(page, 'Air Conditioning Diagnosis').click();
  const selectService = dialog(page).getByRole('button', { name: 'Select service' });
  await expect(dialog(page).getByText('Notes are required for this service.')).toBeVisible();
  await expect(selectService).toBeDisabled();
  await expectAccessible(page);
  await dialog(page).getByLabel('Notes').fill('Smells of mushrooms');
  await selectService.click();
  await expect(box(page, 'Air Conditioning Diagnosis')).toBeChecked();

  // Clicking the entry of a chosen service opens its dialog again with the saved notes, while
  // clicking its checkbox, as below, removes the service without a dialog.
  await entry(page, 'Air Conditioning Diagnosis').click();
  await expect(dialog(page).getByLabel('Notes')).toHaveValue('Smells of mushrooms');
  await dialog(page).getByRole('button', { name: 'Back' }).click();
  await box(page, 'Air Conditioning Diagnosis').click();
  await expect(box(page, 'Air Conditioning Diagnosis')).not.toBeChecked();
});

test('a visitor chooses an option with notes, and replaces it by another one', async ({ page }) => {
  await openServices(page);
  await entry(page, 'Brake Pads and Rotors').click();
  // Without `exact`, the name would match every label that contains it, and `check` fails when a
  // locator finds two radios.
  const front = dialog(page).getByRole('radio', { name: 'Front Brake Pads', exact: true });
  const rear = dialog(page).getByRole('radio', { name: 'Rear Brake Pads and Rotors' });
  await rear.check();
  await dialog(page).getByLabel('Notes').fill('Squeals');
  await select(page);

  await entry(page, 'Brake Pads and Rotors').click();
  await expect(rear).toBeChecked();
  await expect(dialog(page).getByLabel('Notes')).toHaveValue('Squeals');
  await front.check();
  // Notes belong to the option they were written for, so "Squeals" must not move on to the front
  // pads.
  await expect(dialog(page).getByLabel('Notes')).toHaveValue('');
  const prices = collect(page, '/transaction/getsimpleprice');
  await select(page);
  // Earlier choices may have asked for prices too, so only the latest request counts; while there
  // is none, `at(-1)` is undefined and the polling goes on. The array has to match in full: [231]
  // alone shows that the new option replaced the old one instead of joining it.
  await expect.poll(() => prices.at(-1)).toMatchObject({ serviceCodes: [231] });
});

test('a visitor compares two packages, and sees what each one includes', async ({ page }) => {
  await openServices(page);
  await entry(page, 'Factory Scheduled Maintenance').click();
  const choose = async (miles: string) => {
    await dialog(page).getByRole('combobox', { name: 'Select Package' }).click();
    // The options are searched on the whole page, because the list of a combobox opens in a layer
    // outside the dialog.
    await page.getByRole('option', { name: miles }).click();
  };
  await expect(dialog(page).getByRole('button', { name: 'Select service' })).toBeDisabled();
  await choose('90,000');
  await expect(dialog(page).getByText('Wheel Alignment, Transmission Fluid Exchange')).toBeVisible();
  await choose('30,000');
  await expect(dialog(page).getByText('Replace cabin air filter')).toBeVisible();
  // Choosing 30,000 after 90,000 must replace the list of included work, not extend it.
  await expect(dialog(page).getByText('Wheel Alignment')).toBeHidden();
  await expect(dialog(page).getByText('$267')).toBeVisible();
  await select(page);
  await expect(box(page, 'Factory Scheduled Maintenance')).toBeChecked();
});

test('a visitor finds a service by everyday words, and cannot combine some services', async ({ page }) => {
  await openServices(page);
  await page.getByLabel('Search For Your Service').fill('puncture');
  await expect(list(page).getByRole('checkbox')).toHaveCount(2);
  // The name of this service doesn't contain "puncture", so the search must look at more than
  // names.
  await expect(box(page, 'Flat Tire Repair')).toBeVisible();
  // The search text is still in place, so this entry has to be on offer even for words that don't
  // describe it.
  await entry(page, "I don't see the services I need").click();
  await dialog(page).getByLabel('Notes').fill('A new horn');
  await select(page);
  await entry(page, 'Flat Tire Repair').click();
  await expect(page.getByText("This service can't be combined with other services!")).toBeVisible();
});

test('a customer describes a service that is not in the list, and staff get the notes', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/book?vehicleId=1');
  await page.getByRole('button', { name: 'Next' }).click();
  await entry(page, "I don't see the services I need").click();
  await dialog(page).getByLabel('Notes').fill('A new horn');
  await select(page);
  const booking = sent(page, '/job/addjobrequest');
  await page
    .getByRole('region', { name: 'Services' })
    .getByRole('button', { name: 'Get custom quote' })
    .click();
  // The text is sent twice: with the service it belongs to, and in the notes of the whole job,
  // where two line breaks follow it.
  expect(await booking).toMatchObject({
    services: [{ code: 100, serviceCode: 100, notes: 'A new horn' }],
    notes: 'A new horn\n\n',
  });
  await expect(page).toHaveURL('/quotes');
});

test('a visitor follows a link that names a service, and its dialog opens only once', async ({ page }) => {
  await openServices(page, '&productId=67');
  await expect(dialog(page).getByRole('radio', { name: 'Diesel Oil Change' })).toBeChecked();
  await select(page);
  await expect(box(page, 'Oil Change')).toBeChecked();
  await page.getByRole('button', { name: 'Next' }).click();
  await page.getByRole('heading', { name: 'Add ons' }).waitFor();
  await page.goBack();
  // The checked box proves that the step is back on screen. Only then does the hidden dialog mean
  // that the link didn't open it a second time; checked earlier, it would be hidden in any case.
  await expect(box(page, 'Oil Change')).toBeChecked();
  await expect(dialog(page)).toBeHidden();
});

test('a visitor loads the services again after a failure', async ({ page }) => {
  // The catalog is requested while the step opens, so the failure must be in place beforehand. The
  // heading that `openServices` waits for appears even without a catalog.
  const failure = await answer(page, '/catalog/getcatalog', {}, 500);
  await openServices(page);
  await expect(page.getByText('We had a problem retrieving our services catalog.')).toBeVisible();
  await failure.dispose();
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(entry(page, 'Oil Change')).toBeVisible();
});

test('a visitor sees add-ons that suit the chosen services, each with its price', async ({ page }) => {
  await openServices(page);
  await entry(page, 'Spark Plug Replacement').click();
  await select(page);
  await page.getByRole('button', { name: 'Next' }).click();
  await expect(page.getByRole('heading', { name: 'Add ons' })).toBeVisible();
  // Checks that a price is shown, but leaves the amount open.
  await expect(list(page).getByRole('listitem').filter({ hasText: 'Oil Change Add-On' })).toContainText('$');
  await expectAccessible(page);
  await entry(page, 'Wiper Blades Add-On').click();
  await select(page);
  await expect(box(page, 'Wiper Blades Add-On')).toBeChecked();
  await box(page, 'Wiper Blades Add-On').click();
  await expect(box(page, 'Wiper Blades Add-On')).not.toBeChecked();
});

test('a visitor closes a dialog with "Back" of the browser, and the step stays open', async ({ page }) => {
  await openServices(page);
  // An open dialog takes up a step of the browser's history without changing the address, so going
  // back closes it and stays here.
  const step = page.url();
  await entry(page, 'Spark Plug Replacement').click();
  await dialog(page).waitFor();
  await page.goBack();
  await expect(dialog(page)).toBeHidden();
  expect(page.url()).toBe(step);

  await entry(page, 'Spark Plug Replacement').click();
  await dialog(page).getByRole('button', { name: 'Close' }).click();
  await expect(dialog(page)).toBeHidden();
  // Closing by the button must also use up the dialog's step in the history. If it were left
  // behind, this would only consume that step, and the address would not change.
  await page.goBack();
  await expect(page).not.toHaveURL(step);
});
