/*
 * Drives the booking pages in small viewports and checks that prices, messages, questions and
 * focused fields are really in view. The tests go through open(), which takes a visitor from an
 * address to the Services step, or load the page themselves. Playwright's viewport assertions tell
 * whether something is on the screen, and isCovered() adds whether something else lies on top of
 * it. The last group lets animations run and checks that an opened service survives stray clicks.
 */
import type { Locator, Page } from '@playwright/test';
import { next, step } from './booking-steps.ts';
import { box, dialog, entry, select } from './choose-services.ts';
import { answer, expect, test } from './test.ts';

/**
 * The address must already end in "?" or "&", since the license and state are appended as they
 * are: "/book/newuser?" becomes "/book/newuser?license=KRT5120&state=WA". With the vehicle in the
 * address, the zip code is all that is left to enter before Services.
 */
async function open(page: Page, address: string): Promise<void> {
  await page.goto(`${address}license=KRT5120&state=WA`);
  if (address.startsWith('/p/')) await page.getByRole('button', { name: 'Get Started' }).click();
  await page.getByLabel('Enter your zip code').fill('98101');
  await next(page);
  await step(page, 'Services').waitFor();
}

/**
 * Asks the browser which element is on top at the centre of the place. The answer is also true
 * when that centre is outside the viewport, where elementFromPoint gives null, or when a child
 * element is on top, so pass the innermost element.
 */
const isCovered = (place: Locator) =>
  place.evaluate((element) => {
    const { left, top, width, height } = element.getBoundingClientRect();
    return document.elementFromPoint(left + width / 2, top + height / 2) !== element;
  });

test.describe('on a phone', () => {
  test.use({ viewport: { width: 360, height: 640 } });

  test('a visitor sees the price beside the buttons, and messages cover neither', async ({ page }) => {
    const price = page.locator('app-step-card').getByText(/^\s*Total \$\d+\.\d\d\s*$/);
    await open(page, '/book/newuser?');
    await next(page);
    await expect(page.getByText('You must select at least one service.')).toBeVisible();
    // A trial click does the checks of a click without pressing. It fails after 1.5 seconds if the
    // message still lies over the button.
    await page.getByRole('button', { name: 'Next' }).click({ trial: true, timeout: 1500 });

    await entry(page, 'Spark Plug Replacement').click();
    await select(page);
    await expect(price).toBeInViewport();
    await next(page);
    await step(page, 'Add ons').waitFor();
    await expect(price).toBeInViewport();

    await page.goBack();
    await entry(page, "I don't see the services I need").click();
    await dialog(page).getByLabel('Notes').fill('A new horn');
    await select(page);
    await expect(page.getByText('No instant quote')).toBeInViewport();
  });

  test('the page stays where it is when the keyboard reaches the buttons', async ({ page }) => {
    await open(page, '/book/newuser?');
    await entry(page, 'Oil Change').waitFor();
    // Reaching the button by focus alone must leave this offset of 120 pixels untouched.
    await page.evaluate(() => scrollTo(0, 120));
    await page.getByRole('button', { name: 'Next' }).focus();
    expect(await page.evaluate(() => scrollY)).toBe(120);
  });

  test('a step begins at its top while its code is on its way', async ({ page }) => {
    // Fetches each chunk to look inside it, and leaves the one that mentions app-add-ons
    // unanswered. The code of that step therefore stays on its way until the test ends.
    await page.route('**/chunk-*.js', async (route) => {
      const response = await route.fetch();
      const isOfAddOns = (await response.text()).includes('app-add-ons');
      if (!isOfAddOns) await route.fulfill({ response });
    });
    await open(page, '/book/newuser?');
    await entry(page, 'Spark Plug Replacement').click();
    await select(page);
    // Starts from the bottom, so that the next heading is in view only if the page moves back up.
    await page.evaluate(() => scrollTo(0, document.body.scrollHeight));
    await next(page);
    await expect(step(page, 'Add ons')).toBeInViewport();
  });

  test('a visitor on a landing page sees each question and error without scrolling', async ({ page }) => {
    await open(page, '/p/oil-change?productId=38&');
    await next(page);
    await expect(page.getByRole('combobox', { name: 'Address' })).toBeInViewport();

    await page.getByRole('combobox', { name: 'Address' }).pressSequentially('5210 ball');
    await page.getByRole('option', { name: '5210 Ballard Avenue' }).click();
    await page.getByLabel('Phone').fill('2065550123');
    await page.getByLabel('Location Notes').fill('Behind the red gate');
    await page.getByLabel('Key Notes').fill('Under the mat');
    // If the bottom of this radio button is at 900 in the 640 pixel high viewport, the scroll
    // below is 900 - 640 + 100 = 360, which puts it at 540.
    const home = page.getByRole('radio', { name: 'Home' });
    // Scrolls until the buttons at the bottom are right below the question.
    await home.evaluate((radio) => scrollBy(0, radio.getBoundingClientRect().bottom - innerHeight + 100));
    // A real click could scroll the button into view first and undo the position just set. A
    // dispatched event leaves the page where it is.
    await page.getByRole('button', { name: 'Next' }).dispatchEvent('click');
    await expect(home).toBeFocused();
    expect(await isCovered(page.getByText('You must select a location type').first())).toBe(false);
    await home.check();
    await page.getByRole('radio', { name: 'Driveway' }).check();

    await answer(page, '/user/newlocation', { responseCode: 101 });
    await page.getByLabel('Key Notes').focus();
    await next(page);
    await expect(page.locator('app-step-card app-error')).toBeInViewport();
  });
});

test('a visitor who holds the phone sideways sees the field that has the focus', async ({ page }) => {
  await page.setViewportSize({ width: 740, height: 360 });
  await page.goto('/book/newuser');
  const zip = page.getByLabel('Enter your zip code');
  await zip.focus();
  // Both checks are needed: the centre must not be covered, and a ratio of 1 demands that the
  // whole field is inside the viewport.
  expect(await isCovered(zip)).toBe(false);
  await expect(zip).toBeInViewport({ ratio: 1 });
});

test.describe('with motion', () => {
  test.use({ contextOptions: { reducedMotion: 'no-preference' } });

  test('a visitor double-clicks a service or clicks beside it, and it stays open', async ({ page }) => {
    await open(page, '/book/newuser?');
    await entry(page, 'Spark Plug Replacement').dblclick();
    await dialog(page).getByLabel('Notes').fill('Stutters');
    // This point near the corner is meant to be beside the open service, whose note must survive
    // the click.
    await page.mouse.click(5, 5);
    await select(page);
    await expect(box(page, 'Spark Plug Replacement')).toBeChecked();
    // The focus returns to the service.
    await expect(entry(page, 'Spark Plug Replacement')).toBeFocused();
  });
});
