/*
 * Follows the landing page /p/oil-change for several values of productId, mostly as a customer and
 * once as a visitor without an account. openLandingPage takes the customer to the Services step,
 * where the product decides what comes up: questions, a diagnosis, a number to call or a list to
 * choose from. The services and nextButton helpers keep searches inside that region. Some tests
 * stop there, and others go on to the booking and check the request it sends.
 */
import type { Page } from '@playwright/test';
import { accounts } from '../sandbox/accounts.ts';
import { next, step } from './booking-steps.ts';
import { expect, expectAccessible, sent, signIn, test } from './test.ts';

/**
 * A locator is looked up when it is used, so this can be called before the region exists.
 */
const services = (page: Page) => page.getByRole('region', { name: 'Services' });
const nextButton = (page: Page) => services(page).getByRole('button', { name: 'Next' });

/**
 * Needs a signed-in customer who already has a vehicle, because it leaves the vehicle step without
 * entering anything.
 */
async function openLandingPage(page: Page, productId: number): Promise<void> {
  await page.goto(`/p/oil-change?productId=${productId}`);
  await page.getByRole('button', { name: 'Get Started' }).click();
  await step(page, 'Vehicle').waitFor();
  await next(page);
  await step(page, 'Services').waitFor();
}

test.describe('for a customer, the landing page', () => {
  test.beforeEach(({ page }) => signIn(page, 'consumer'));

  test('of new tires needs all answers, and may then offer a custom quote', async ({ page }) => {
    await openLandingPage(page, 4018);
    await expect(services(page).getByRole('group', { name: 'How many tires do you need?' })).toBeVisible();
    await expect(nextButton(page)).toBeDisabled();
    await services(page).getByRole('button', { name: 'Photo' }).click();
    // The dialog is closed without a photo, and the step can be left all the same once the
    // questions are answered.
    await page.getByRole('dialog', { name: 'Photos' }).getByRole('button', { name: 'Close' }).click();
    for (const answer of [
      '4 tires',
      'I would like to buy new tires',
      'Text',
      '17" Wheel 225/65-17',
      'All Season',
    ])
      await services(page).getByRole('radio', { name: answer, exact: true }).check();
    // This works only after the loop has answered every question, as the button was disabled
    // before.
    await next(page);
    await expect(services(page).getByText('An instant quote is not available')).toBeVisible();
    await expectAccessible(page);
    const booking = sent(page, '/job/addjobrequest');
    await services(page).getByRole('button', { name: 'Get custom quote' }).click();
    // Asking for a quote also goes through addjobrequest, here with type 2 and the product from
    // the link.
    expect(await booking).toMatchObject({ type: 2, services: [{ productId: 4018 }] });
    await expect(page).toHaveURL('/quotes');
  });

  test('of an inspection hands the booking over to the partner, even after a reload', async ({ page }) => {
    await openLandingPage(page, 61);
    // Confirm is left out of the loop, since it is finished with its own button.
    for (const name of ['Services', 'Location', 'Payment']) {
      await step(page, name).waitFor();
      await next(page);
    }
    await step(page, 'Confirm').waitFor();
    // The backend gets the booking, but the page never gets the reply, as the route is fetched and
    // not fulfilled. The promise resolves once the backend has answered, so the reload can't come
    // too early.
    const isTaken = new Promise<void>((resolve) =>
      page.route('**/job/addjobrequest', (route) => route.fetch().then(() => resolve()), { times: 1 }),
    );
    await page.getByRole('button', { name: 'Book Appointment' }).click();
    await isTaken;
    // The handover is expected only after the reload: the client must remember the open booking
    // and finish it.
    const handedOver = sent(page, '/job/assignpartnerjob');
    await page.reload();
    expect(await handedOver).toEqual({ id: expect.any(Number) as unknown });
  });

  test('of a diagnosis books the diagnosis, whatever service the answers lead to', async ({ page }) => {
    await openLandingPage(page, 10);
    await services(page).getByRole('button', { name: 'Begin' }).click();
    const dialog = page.getByRole('dialog');
    await dialog.getByRole('button', { name: "My car won't start" }).click();
    await dialog.getByRole('button', { name: 'It clicks' }).click();
    // The last answer triggers the decision, so listening starts just before it.
    const decision = sent(page, '/job/getdiagdecision');
    await dialog.getByRole('button', { name: 'Yes, but the battery went flat again' }).click();
    // None of this was entered in the test. It has to come from the customer's account and saved
    // vehicle.
    const context = { userId: accounts.consumer.userId, vehicle: { id: 1 }, market: 'SEA', zip: '98101' };
    expect(await decision).toMatchObject({ context });
    await expect(dialog.getByText('Alternator Replacement')).toBeVisible();
    await expect(dialog.getByRole('button', { name: 'Add photo' })).toBeVisible();
    await dialog.getByRole('button', { name: 'Add To cart' }).click();
    const cart = page.getByRole('complementary');
    // The cart must hold the inspection even though the dialog named a replacement. Seeing the
    // inspection first matters, because toBeHidden would also pass on an empty cart.
    await expect(cart.getByText('Diagnostic Inspection')).toBeVisible();
    await expect(cart.getByText('Alternator Replacement')).toBeHidden();
  });

  test('of towing shows the number to call', async ({ page }) => {
    await openLandingPage(page, 51);
    const call = services(page).getByRole('link', { name: '1-206-555-0120' });
    // The link carries the number without dashes, so that a phone can dial it.
    await expect(call).toHaveAttribute('href', 'tel:12065550120');
    await expect(nextButton(page)).toBeDisabled();
  });

  test('of a detail leads "Back" to its own list first', async ({ page }) => {
    await openLandingPage(page, 4010);
    await expect(services(page).getByRole('radio').first()).toBeVisible();
    // Back stays within the step and shows the list the product belongs to, from which another
    // group can be opened.
    await services(page).getByRole('button', { name: 'Back' }).click();
    await services(page).getByRole('button', { name: 'Interior' }).click();
    await expect(services(page).getByRole('radio', { name: 'Quick Clean' })).toBeVisible();
  });
});

test("a visitor outside the service area sees the price of the landing page's service", async ({ page }) => {
  // The license and state come with the link, so the visitor is asked only for the zip code.
  await page.goto('/p/oil-change?productId=38&license=KRT5120&state=WA');
  await page.getByRole('button', { name: 'Get Started' }).click();
  await page.getByLabel('Enter your zip code').fill('98357');
  await next(page);
  // The notice doesn't end the visit: next leads on to the services, and from there to the price.
  await page.getByText('Out Of Service Area').waitFor();
  await next(page);
  await step(page, 'Services').waitFor();
  await next(page);
  await expect(page.getByRole('dialog', { name: 'Vidadi Price Breakdown' })).toBeVisible();
});
