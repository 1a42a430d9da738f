/*
 * Reads the report of one finished job, on screen and on paper, and what remains of it when
 * loading fails. The tests open the same address and find the inspected points as buttons through
 * `row`. They cover the contents, the filter by colour, the print window and its own address, and
 * failures of the report or its photos.
 */
import type { Page } from '@playwright/test';
import { answer, expect, expectAccessible, signIn, test } from './test.ts';

// The sandbox's job 401 is about two vehicles.
const address = '/history/401';
/**
 * A string name matches any part of the accessible name, ignoring case, so it must be distinctive
 * enough to fit a single button.
 */
const row = (page: Page, name: string) => page.getByRole('button', { name });

test('a customer reads the report about every vehicle of a job', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto(address);
  await expect(page.getByText('Family car - 2018 Honda CR-V EX - BKR4471')).toBeVisible();
  await expect(page.getByText('2012 Subaru Outback Premium - AXT9024')).toBeVisible();
  await expect(page.getByText('61,240')).toBeVisible();
  await expect(page.getByText('Unknown')).toBeVisible();
  await expect(page.getByText('front pads < 3 mm.')).toBeVisible();
  await expect(page.getByText('new battery', { exact: true })).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Warranty Claim Number' })).toHaveCount(2);
  await expect(row(page, 'Charge')).toBeVisible();
  await expect(page.getByText('Code of the key box')).toBeHidden();
  await expectAccessible(page);

  const photo = page.getByRole('img', { name: 'Front brake pads' });
  // An image element can be visible although its file failed to load. Its natural width stays 0
  // until the picture has arrived, hence the polling.
  await expect.poll(() => photo.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0);

  await row(page, 'Diagnostic Inspection').click();
  await expect(page.getByText('It began after the last snow.')).toBeVisible();
  await expect(page.getByText('Front left', { exact: true })).toBeVisible();

  await page.getByRole('button', { name: 'Tire Rotation' }).click();
  // An element far down the page counts as visible too, so only the viewport check proves that the
  // page scrolled.
  await expect(row(page, 'Front right tire')).toBeInViewport();
  await page.getByRole('button', { name: 'Back to the top' }).first().click();
  await expect(page.getByText('Service Date').first()).toBeInViewport();

  await page.getByRole('link', { name: 'Review & Schedule' }).click();
  await expect(page).toHaveURL('/quotes');
});

test('a customer hides the points of one colour on each vehicle', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto(address);
  const caution = page.getByRole('switch', { name: 'Caution needed' });
  const tire = row(page, 'Front left tire');
  await expect(tire).toBeVisible();

  // The switch appears more than once, but all copies act as one: the first hides the points, the
  // last then shows as off, and pressing that last one brings them back.
  await caution.first().click();
  await expect(tire).toBeHidden();
  await expect(row(page, 'Charge')).toBeHidden();
  await expect(row(page, 'Coolant leaks')).toBeVisible();
  await expect(caution.last()).not.toBeChecked();

  await caution.last().click();
  await expect(tire).toBeVisible();
});

test('a customer prints a report, with all details of its services', async ({ page, context }) => {
  // Without this, the window would close after printing.
  await context.addInitScript(() => (window.close = () => undefined));
  await signIn(page, 'consumer');
  await page.goto(address);
  const included = page.getByText('A new oil filter');
  await expect(page.getByText('Synthetic Oil Change')).toBeVisible();
  await expect(included).toBeHidden();

  // The wait for the popup must exist before the click, or a window that opens quickly would be
  // missed.
  const printed = page.waitForEvent('popup');
  await page.getByRole('button', { name: 'Print' }).click();
  const paper = await printed;
  await expect(paper.getByText('A new oil filter')).toBeVisible();
  await expect(paper.getByRole('button', { name: 'Print' })).toHaveCount(0);

  await page.goto(`${address}/print`);
  await expect(included).toBeVisible();
  // Expecting something to be hidden also succeeds before it has been drawn, so the page has to
  // settle before the header and footer are checked.
  await page.waitForLoadState('networkidle');
  await expect(page.getByRole('banner')).toBeHidden();
  await expect(page.getByRole('contentinfo')).toBeHidden();
  await page.getByRole('link', { name: 'Review & Schedule' }).click();
  // The footer returns after leaving by a link, so it is hidden for the print page only and not
  // for the rest of the visit.
  await expect(page.getByRole('contentinfo')).toBeVisible();
});

test('a customer reads that a report or its photos could not be loaded', async ({ page }) => {
  const problem = page.getByText('Uh oh! There was a problem.');
  await signIn(page, 'consumer');
  await page.goto('/history/999');
  await expect(problem).toBeVisible();
  // A failed request must also end the progress bar, not only show the message.
  await expect(page.getByRole('progressbar')).toBeHidden();

  // Only the photos fail here. The points of the report must still appear beside the message.
  await answer(page, '/job/getphotos', { responseCode: 202 });
  await page.goto(address);
  await expect(page.getByText('We had trouble getting photos for the job.')).toBeVisible();
  await expect(row(page, 'Coolant leaks')).toBeVisible();
});
