/*
 * Walks through the booking of a service, as a signed-in customer and as a visitor, and checks
 * that answers survive changes of step, reloads and a sign-in. Customers start from openConfirm,
 * on the last page with the earlier answers given, while most visitor tests start from
 * bookAsVisitor, which stops at the contact details. From there goTo jumps by the bar of steps and
 * next goes on in order. The proof is often the body of the final booking request, for which sent
 * has to listen before book presses the button.
 */
import type { Page } from '@playwright/test';
import { accounts, demoPassword } from '../sandbox/accounts.ts';
import { enterPlace, findVehicle, next, step } from './booking-steps.ts';
import { entry, select } from './choose-services.ts';
import { openConfirm } from './open-confirm.ts';
import { answer, collect, expect, fillInCard, sent, signIn, submitLogin, test } from './test.ts';

// A booking has one answer to each question, whether the customer gives it on a step, on the last page or in the cart.

const bar = (page: Page) => page.getByRole('navigation', { name: 'Steps' });
/**
 * The exact name keeps a card from being confused with another group whose name merely contains
 * it.
 */
const card = (page: Page, name: string) => page.getByRole('group', { name, exact: true });
const edit = (page: Page, name: string) => page.getByRole('button', { name: `Edit ${name}` }).click();
const book = (page: Page) => page.getByRole('button', { name: 'Book Appointment' }).click();

/**
 * Waits until the step is shown, so it suits only steps that will open. Where a step is expected
 * to stay shut, the tests press the button in the bar themselves.
 */
async function goTo(page: Page, name: string): Promise<void> {
  await bar(page).getByRole('button', { name }).click();
  await step(page, name).waitFor();
}

async function choose(page: Page, list: string, option: string): Promise<void> {
  await page.getByRole('combobox', { name: list }).click();
  await page.getByRole('option', { name: option }).click();
}

test('a customer changes a booking on its steps and on "Confirm", and the last choices are booked', async ({
  page,
}) => {
  await signIn(page, 'consumer');
  await openConfirm(page);
  await goTo(page, 'Payment');
  await goTo(page, 'Confirm');
  await edit(page, 'Payment');
  await choose(page, 'Your Payment Methods', 'MasterCard ending in 5100');
  await card(page, 'Payment').getByRole('button', { name: 'Save' }).click();
  // Opens the card again to see that the saved method is chosen in it, not only shown on the card.
  await edit(page, 'Payment');
  await expect(card(page, 'Payment').getByRole('combobox')).toHaveText('MasterCard ending in 5100');
  await card(page, 'Payment').getByRole('button', { name: 'Cancel' }).click();

  await goTo(page, 'Location');
  await page.getByLabel('Location Notes').fill('In front of the red gate');
  // Opens the step that is already open, between two versions of the notes. Going back later must
  // show the second version, not the first.
  await goTo(page, 'Location');
  await page.getByLabel('Location Notes').fill('Behind the red gate');
  await goTo(page, 'Schedule');
  await page.getByRole('group', { name: 'Date', exact: true }).getByRole('radio').last().check();
  const date = await page.getByRole('textbox', { name: 'Date' }).inputValue();
  await page.goBack();
  await expect(page.getByLabel('Location Notes')).toHaveValue('Behind the red gate');
  await goTo(page, 'Confirm');
  // Reduces the date to a short month and the day: "Thursday, March 14" gives "Mar 14", since the
  // comma keeps the weekday from matching. If nothing matches, a dash is looked for instead.
  await expect(card(page, 'Date & Time')).toContainText(
    /(\w{3})\w* (\d+)/.exec(date)?.slice(1).join(' ') ?? '-',
  );

  await edit(page, 'Location');
  // This text is never saved with the card's button. Leaving for another step has to keep it, as
  // the booking below shows.
  await page.getByLabel('Key Notes').fill('Ask for Kim');
  await goTo(page, 'Vehicle');
  await goTo(page, 'Confirm');
  const booking = sent(page, '/job/addjobrequest');
  await book(page);
  expect(await booking).toMatchObject({
    paymentMethodId: 2,
    locationNotes: 'Behind the red gate',
    locationKeyDetails: 'Ask for Kim',
  });
});

test('a customer with an unfinished change can open earlier steps, but no later ones', async ({ page }) => {
  await signIn(page, 'consumer');
  await openConfirm(page);
  await goTo(page, 'Location');
  const notes = page.getByLabel('Location Notes');
  await notes.clear();
  // Not goTo, which would wait for a step that must not open while the notes are empty.
  await bar(page).getByRole('button', { name: 'Confirm' }).click();
  await expect(page.getByText('You must provide location notes')).toBeVisible();
  // The former entry of the browser's history is the last step.
  await page.goBack();
  await expect(page).toHaveURL(/#location$/);
  await expect(notes).toHaveValue('');
  await goTo(page, 'Vehicle');
  await expect(bar(page).getByRole('button', { name: 'Confirm' })).toBeDisabled();
  // The emptied notes must outlast a reload as well. The older, valid text must not come back in
  // their place.
  await page.reload();
  await next(page);
  await expect(notes).toHaveValue('');
  await notes.fill('Behind the red gate');
  await next(page);
  await expect(card(page, 'Location')).toContainText('Behind the red gate');
});

test('a customer changes the place, then chooses another vehicle in the cart, and both count', async ({
  page,
}) => {
  await signIn(page, 'consumer');
  await openConfirm(page);
  await goTo(page, 'Location');
  await page.getByLabel('Location Notes').fill('Behind the red gate');
  await page.getByRole('complementary').getByRole('combobox').click();
  await page.getByRole('option', { name: 'Subaru' }).click();
  await page.getByRole('button', { name: 'Restart quote process' }).click();
  await step(page, 'Services').waitFor();
  await goTo(page, 'Location');
  // Another vehicle restarts the quote at Services, but the place does not depend on the vehicle
  // and is kept.
  await expect(page.getByLabel('Location Notes')).toHaveValue('Behind the red gate');
});

test('a mileage that was only typed into the cart is saved before the booking goes on', async ({ page }) => {
  await signIn(page, 'consumer');
  await openConfirm(page);
  await goTo(page, 'Payment');
  await page.getByRole('complementary').getByRole('button', { name: 'Edit' }).click();
  await page.getByLabel('Mileage').fill('70500');
  // The cart's field is still open for editing here. Going on has to save the typed number first,
  // or the old mileage would be booked.
  await next(page);
  const booking = sent(page, '/job/addjobrequest');
  await book(page);
  expect(await booking).toMatchObject({ mileage: 70500 });
});

/**
 * Books as a visitor, from the zip code to the contact details. `says` is the transmission that the visitor chooses.
 */
async function bookAsVisitor(page: Page, license: string, cardNumber: string, says?: string): Promise<void> {
  await page.goto('/book/newuser');
  await page.getByLabel('Enter your zip code').fill('98101');
  await next(page);
  await page.getByLabel('Enter your license').fill(license);
  await choose(page, 'Select your state', 'WA');
  await next(page);
  await page.getByRole('heading', { name: 'Confirm your vehicle specifications' }).waitFor();
  // Without this argument the transmission stays as the page has filled it in.
  if (says) await choose(page, 'Transmission', says);
  await next(page);
  await next(page);
  await entry(page, 'Brake Fluid Flush').click();
  await select(page);
  await next(page);
  await step(page, 'Add ons').waitFor();
  await next(page);
  await enterPlace(page);
  await next(page);
  await step(page, 'Schedule').waitFor();
  await next(page);
  await page.getByLabel('Name', { exact: true }).fill('Jo Park');
  await fillInCard(page, cardNumber);
  await next(page);
  // Stops before any contact detail is given, so a test can fill them in or sign in instead.
  await step(page, 'Contact Details').waitFor();
}

test("a visitor's corrections stay with the car that they are about", async ({ page }) => {
  await page.goto('/book/newuser');
  await page.getByLabel('Enter your zip code').fill('98101');
  await next(page);
  await findVehicle(page, 'KRT5120');
  await entry(page, 'Brake Fluid Flush').click();
  await select(page);
  await goTo(page, 'Vehicle');
  await page.getByLabel('Enter License Plate or VIN').check();
  await page.getByLabel('Enter your license').fill('ZZZ1234');
  await next(page);
  await page.getByRole('heading', { name: 'Confirm your vehicle specifications' }).waitFor();
  // This correction belongs to the second plate only. It must not reach the first car when the
  // visitor returns to it.
  await choose(page, 'Transmission', 'Manual');
  await next(page);
  await next(page);
  // Cancelling in the dialog gives up the change of car, so the booking goes on with the first
  // plate.
  await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click();
  await step(page, 'Add ons').waitFor();
  await goTo(page, 'Vehicle');
  await choose(page, 'Model', 'Wrangler');
  // The correction is sent when the visitor leaves the step, so listening starts before the press
  // in the bar.
  const corrected = sent(page, '/user/newvehicle');
  await bar(page).getByRole('button', { name: 'Services' }).click();
  // The request has the first plate with the new model, and not the Manual that was chosen for the
  // other car.
  expect(await corrected).toMatchObject({ license: 'KRT5120', model: 'Wrangler', transmission: 1 });
});

test('a visitor describes the place anew, and then only has to choose a new time', async ({ page }) => {
  await bookAsVisitor(page, 'KRT5120', '4111 1111 1111 1111');
  await goTo(page, 'Location');
  await page.getByLabel('Location Notes').fill('Behind the blue gate');
  // The refusal makes the new place unavailable at the chosen time. After the dialog the visitor
  // lands on Schedule.
  const refusal = await answer(page, '/job/getavailability', { responseCode: 305 });
  await next(page);
  await page.getByRole('dialog').getByRole('button', { name: 'OK' }).click();
  // Ended before the booking goes on, so that the times asked for from now on come from the
  // sandbox.
  await refusal.dispose();
  await step(page, 'Schedule').waitFor();
  await goTo(page, 'Services');
  // From Services one press leads straight to Schedule, and the next one to Contact Details. The
  // steps between them are skipped because their answers still hold.
  await next(page);
  await step(page, 'Schedule').waitFor();
  await next(page);
  await step(page, 'Contact Details').waitFor();
});

test('a visitor whose sign-in fails half way keeps the booking', async ({ page }) => {
  await bookAsVisitor(page, 'BKR4471', '4111 1111 1111 1111');
  // Only reading the user fails, with status 500. The login itself goes to the sandbox with valid
  // details, so the sign-in breaks off in the middle.
  await answer(page, '/user/getuser', {}, 500);
  await page.getByRole('button', { name: 'Login' }).click();
  const dialog = page.getByRole('dialog');
  await dialog.getByLabel('Email').fill(accounts.consumer.email);
  await dialog.getByLabel('Password', { exact: true }).fill(demoPassword);
  await dialog.getByRole('button', { name: 'Login' }).click();
  await dialog.getByText('Sorry, a problem has occurred. Please try again.').waitFor();
  await page.keyboard.press('Escape');
  await step(page, 'Contact Details').waitFor();
  await expect(page.getByText('Brake Fluid Flush')).toBeVisible();
});

test('a visitor signs in while booking, and pays with the card that was entered before', async ({ page }) => {
  await bookAsVisitor(page, 'BKR4471', '4111 1111 1111 1111', 'Manual');
  await page.getByLabel('Name', { exact: true }).fill('Ann Lee');
  // Leaves the step by the browser's history with the name typed but not submitted. It has to be
  // there on return.
  await page.goBack();
  await step(page, 'Payment').waitFor();
  await next(page);
  await expect(page.getByLabel('Name', { exact: true })).toHaveValue('Ann Lee');
  await goTo(page, 'Vehicle');
  await goTo(page, 'Contact Details');

  // Starts before the sign-in and runs to the end, so it would also record a card saved a second
  // time when the customer moves between steps.
  const saved = collect(page, '/transaction/addpaymentmethod');
  await page.getByRole('button', { name: 'Login' }).click();
  const dialog = page.getByRole('dialog');
  await dialog.getByLabel('Email').fill(accounts.consumer.email);
  await dialog.getByLabel('Password', { exact: true }).fill(demoPassword);
  await dialog.getByRole('button', { name: 'Login' }).click();
  await step(page, 'Confirm').waitFor();
  await goTo(page, 'Vehicle');
  await next(page);
  await expect(card(page, 'Vehicle')).toContainText('Manual');
  await expect(card(page, 'Payment')).toContainText('Visa ending in 1111');
  const booking = sent(page, '/job/addjobrequest');
  await book(page);
  const { vehicleId, paymentMethodId } = (await booking) as Record<string, number>;
  expect(vehicleId).toBe(1);
  // The account already has a method with the id 2, the MasterCard of the first test. A higher id
  // means that the card typed by the visitor was added and used.
  expect(paymentMethodId).toBeGreaterThan(2);
  expect(saved).toHaveLength(1);
});

test('a visitor signs in on the login page, and reads that the card was declined', async ({ page }) => {
  await bookAsVisitor(page, 'AXT9024', '4000 0000 0000 0002');
  await page.getByRole('banner').getByRole('link', { name: 'Login' }).click();
  // The login page has to be open before the form is filled in, since the booking page has a login
  // of its own.
  await page.waitForURL('/login');
  await submitLogin(page, accounts.consumer.email);
  // The card is only refused once there is an account to save it to, so the sign-in leads back to
  // Payment and not to Confirm.
  await step(page, 'Payment').waitFor();
  await expect(page.getByText("We weren't able to verify your credit card.")).toBeVisible();
  await next(page);
  // The look-up by the plate only guesses the transmission, but the owner has chosen it before.
  await expect(card(page, 'Vehicle')).toContainText('Manual');
});

test('a visitor signs in in another tab, and books the own car with the card that was typed here', async ({
  page,
  context,
}) => {
  await bookAsVisitor(page, 'BKR4471', '4111 1111 1111 1111');
  // Pages of one context share cookies and local storage. The first page is not touched, and has
  // to notice the sign-in and move on to Confirm by itself.
  await signIn(await context.newPage(), 'consumer');
  await step(page, 'Confirm').waitFor();
  await expect(card(page, 'Payment')).toContainText('Visa ending in 1111');
  const booking = sent(page, '/job/addjobrequest');
  await book(page);
  // The plate is that of a car the customer already owns, so the booking uses vehicle 1 and not a
  // newly added one.
  expect(await booking).toMatchObject({ vehicleId: 1 });
});
