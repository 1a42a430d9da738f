/*
 * Follows a quote from the request for it to an appointment or its deletion. Short helpers find
 * the cards and walk the scheduling dialog, whose steps come in the order location, time, payment
 * and confirmation. Each helper expects the dialog to stand at its own step, so the order of the
 * calls matters. Most failures are made by replacing one reply and disposing of it before the next
 * attempt, which then reaches the sandbox. Tests with a second tab let a list grow old, and check
 * that the client notices this before it books or cancels.
 */
import type { Page } from '@playwright/test';
import { accounts } from '../sandbox/accounts.ts';
import {
  answer,
  askedTimes,
  carryOutAndLose,
  collect,
  describeLocation,
  expect,
  expectAccessible,
  fillInCard,
  sent,
  signIn,
  submitLogin,
  test,
} from './test.ts';

const dialog = (page: Page) => page.getByRole('dialog');
const step = (page: Page, name: string) => dialog(page).getByRole('heading', { name, exact: true }).first();
const next = (page: Page) => dialog(page).getByRole('button', { name: 'Next' }).click();
const back = (page: Page) => dialog(page).getByRole('button', { name: 'Back' }).click();
/**
 * A locator searches again at each use, so it can be made before the card exists and still works
 * after a reload. It also matches every quote with this service, so a test needs a service that
 * occurs once.
 */
const quoteFor = (page: Page, service: string) => page.locator('app-quote-card').filter({ hasText: service });
/**
 * A quote without a price has an element of its own. Once it is priced, it is found by quoteFor
 * instead.
 */
const pendingQuotes = (page: Page) => page.locator('app-pending-quote');

/**
 * Needs a signed-in customer who has vehicle 1, and ends on the list of quotes, where the new one
 * is still pending.
 */
async function askForQuote(page: Page, service: string): Promise<void> {
  await page.goto('/book?vehicleId=1');
  await page.getByRole('button', { name: 'Next', exact: true }).click();
  await page.getByRole('button', { name: service, exact: true }).click();
  await dialog(page).getByRole('button', { name: 'Select service' }).click();
  await page.getByRole('button', { name: 'Get custom quote' }).first().click();
  await page.waitForURL('/quotes');
}

/**
 * Opens the dialog from the quote's card and returns once its first step is visible, so the caller
 * can go on with the location.
 */
async function schedule(page: Page, service: string): Promise<void> {
  await quoteFor(page, service).getByRole('button', { name: 'Schedule appointment' }).click();
  await expect(step(page, 'Location')).toBeVisible();
}

/**
 * Accepts the time that the dialog proposes. The times are loaded when the step opens, so Next has
 * to wait until one of them is checked.
 */
async function chooseTime(page: Page): Promise<void> {
  const times = dialog(page).getByRole('group', { name: 'Arrival Time' });
  await expect(times.getByRole('radio', { checked: true })).toBeVisible();
  await next(page);
}

/**
 * With a fixed time zone, the expected days and hours do not depend on the zone of the computer
 * that runs the tests.
 */
const timeZone = 'America/Los_Angeles';
const dayOf = (time: number) => new Date(time).toLocaleDateString('en-US', { dateStyle: 'full', timeZone });

test('a customer asks for a custom quote, and schedules it with a new card', async ({ page }) => {
  // Triples the time limit, because this test waits for a price and then goes through the whole
  // dialog.
  test.slow();
  await signIn(page, 'consumer');
  await askForQuote(page, 'Exhaust Repair');
  await expect(page.getByText('we will build a custom quote just for you!')).toBeVisible();
  await expect(pendingQuotes(page).filter({ hasText: 'Exhaust Repair' })).toBeVisible();

  // The price arrives some time after the request, and the page is loaded anew to look for it. The
  // short inner limit makes a failed look end quickly, so that the next reload can follow.
  await expect(async () => {
    await page.reload();
    await expect(quoteFor(page, 'Exhaust Repair')).toBeVisible({ timeout: 2000 });
  }).toPass();
  await expect(page.getByText('we will build a custom quote just for you!')).toBeHidden();
  await expectAccessible(page);
  await quoteFor(page, 'Exhaust Repair').getByRole('button', { name: 'Price breakdown' }).click();
  await expect(dialog(page)).toContainText('Balance Due');
  await dialog(page).getByRole('button', { name: 'Close' }).first().click();

  await schedule(page, 'Exhaust Repair');
  await dialog(page).getByRole('combobox', { name: 'Select Location' }).click();
  await page.getByRole('option', { name: 'Add Location' }).click();
  // Next is pressed with an empty address first, to see the message and check the accessibility of
  // the form in that state.
  await next(page);
  await expect(dialog(page)).toContainText('Please fill out the address field.');
  await expectAccessible(page);
  await page.getByRole('combobox', { name: 'Address' }).fill('5210 Ballard Avenue');
  await describeLocation(page);

  // Counts from before the first press of Next, since the step is sent twice: once with a failing
  // phone number and once successfully.
  const added = collect(page, '/user/addlocation');
  await page.getByLabel('Phone').fill('2065550123');
  const outage = await answer(page, '/user/updateuser', {}, 500);
  await next(page);
  await expect(dialog(page)).toContainText("The phone number didn't save.");
  // The second attempt must reach the sandbox, so the failure has to end before Next is pressed
  // again.
  await outage.dispose();
  const savedUser = sent(page, '/user/updateuser');
  await next(page);
  // The ten digits typed above are sent in their formatted form.
  expect(await savedUser).toMatchObject({ phone: '(206) 555-0123' });

  await chooseTime(page);
  // chooseTime has passed the next step, so both attempts are over. The place must have been added
  // once, not again with the corrected phone number.
  expect(added).toHaveLength(1);
  await dialog(page).getByRole('button', { name: 'Add payment' }).click();
  await page.getByLabel('Cardholder Name').fill('Casey Lindgren');
  await fillInCard(page, '5555 5555 5555 4444');
  await page.getByRole('button', { name: 'Add payment method' }).click();

  await expect(step(page, 'Confirm')).toBeVisible();
  await expect(dialog(page)).toContainText('5210 Ballard Avenue');
  await expect(dialog(page)).toContainText('MasterCard ending in 4444');
  await expectAccessible(page);
  const booking = sent(page, '/job/updatejobrequest');
  await page.getByRole('button', { name: 'Book appointment' }).click();
  await expect(page.getByText('Your quote has been successfully scheduled.')).toBeVisible();
  const { jobRequest } = (await booking) as {
    jobRequest: { locationId: number; paymentMethodId: number; startTime: number };
  };
  // The booking must use the place and the card that were just added. One of these ids would mean
  // that an existing entry was booked instead.
  expect([1, 2]).not.toContain(jobRequest.locationId);
  expect(jobRequest.paymentMethodId).not.toBe(1);
  await expect(quoteFor(page, 'Exhaust Repair')).toBeHidden();

  await page.goto('/appointments');
  await page.getByRole('tab', { name: 'Upcoming Jobs' }).click();
  const { startTime } = jobRequest;
  const hour = new Date(startTime).toLocaleTimeString('en-US', { timeStyle: 'short', timeZone });
  // A name given as a string may match a part, so the start of the arrival window is enough here.
  const appointment = page.getByRole('button', { name: `${dayOf(startTime)} Arrival time: ${hour}` });
  // Pressing an appointment that is already open would close it and hide the service looked for
  // below.
  if ((await appointment.getAttribute('aria-expanded')) === 'false') await appointment.click();
  await expect(page.getByText('Exhaust Repair')).toBeVisible();
});

test('a customer goes back to the chosen location, and corrects a refused booking', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/quotes');
  await schedule(page, 'Front Brake Pads');
  await dialog(page).getByRole('combobox', { name: 'Select Location' }).click();
  await page.getByRole('option', { name: '500 Union Street' }).click();
  await next(page);
  await expect(step(page, 'Schedule')).toBeVisible();
  await back(page);
  // Listening starts after going back, so this catches the second request for times and not the
  // one from the first visit to the step.
  const times = askedTimes(page);
  await next(page);
  // Location 2 is 500 Union Street. Finding it here shows that the choice outlived the way back.
  expect((await times).postDataJSON()).toMatchObject({ services: [202], locationId: 2, bookingHours: 2 });
  await chooseTime(page);
  await next(page);

  const book = dialog(page).getByRole('button', { name: 'Book appointment' });
  // The responseCode is the one that successful replies have elsewhere in these tests. The client
  // must look at the status to see that the booking is incomplete.
  const missing = { responseCode: 100, jobRequestStatus: 2, status: { missingPayment: true } };
  const incomplete = await answer(page, '/job/updatejobrequest', missing);
  // A replaced answer does not hide the request, so what the client sent can still be checked.
  const booking = sent(page, '/job/updatejobrequest');
  await book.click();
  expect(await booking).toMatchObject({ jobRequest: { locationId: 2, locationNotes: 'Level B2, space 14' } });
  await expect(dialog(page)).toContainText("We don't have any payment method on file.");
  await incomplete.dispose();

  // This code means that the time is taken. The dialog must return to the step where another can
  // be chosen, not stay at the confirmation.
  const taken = await answer(page, '/job/updatejobrequest', { responseCode: 305 });
  await book.click();
  await expect(step(page, 'Schedule')).toBeVisible();
  await expect(dialog(page)).toContainText('Your chosen time is no longer available.');
  await taken.dispose();

  await dialog(page).getByRole('button', { name: 'Close' }).click();
  // Neither refusal may have changed the quote, so it can still be scheduled.
  await expect(quoteFor(page, 'Front Brake Pads')).toContainText('Your quote is ready to be scheduled');
});

test('a customer goes back and forth between a saved and a new place, and finds what was typed', async ({
  page,
}) => {
  await signIn(page, 'consumer');
  await page.goto('/quotes');
  await schedule(page, 'Front Brake Pads');
  const notes = dialog(page).getByLabel('Location Notes');
  const address = dialog(page).getByRole('combobox', { name: 'Address' });
  const addLocation = async () => {
    await dialog(page).getByRole('combobox', { name: 'Select Location' }).click();
    await page.getByRole('option', { name: 'Add Location' }).click();
  };
  // Two drafts are kept side by side: the notes for the saved place and the address of the new
  // one. Switching twice shows that neither overwrites the other.
  await notes.fill('Next to the blue van');
  await addLocation();
  await address.fill('5210 Ballard Avenue');
  await back(page);
  await expect(notes).toHaveValue('Next to the blue van');
  await addLocation();
  await expect(address).toHaveValue('5210 Ballard Avenue');
});

test('a customer books a quote, and its appointment has the chosen arrival window', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/quotes');
  await schedule(page, 'Front Brake Pads');
  await next(page);
  // The first window is read but not clicked. It has to be the proposed one, because the
  // confirmation is compared with it below.
  const time = dialog(page).getByRole('group', { name: 'Arrival Time' }).locator('label').first();
  const window = await time.innerText();
  // The pattern fits a window such as "9:00 AM to 10:00 AM". \s also accepts the no-break spaces
  // that browsers may put before AM and PM. The check makes sure that a real window was read
  // before it is compared.
  expect(window).toMatch(/^\d+:00\s[AP]M to \d+:00\s[AP]M$/);
  await chooseTime(page);
  await next(page);
  await expect(dialog(page)).toContainText(window);
  const booking = sent(page, '/job/updatejobrequest');
  await page.getByRole('button', { name: 'Book appointment' }).click();
  await expect(page.getByText('Your quote has been successfully scheduled.')).toBeVisible();
  const { jobRequest } = (await booking) as { jobRequest: { startTime: number } };
  await page.goto('/appointments');
  await page.getByRole('tab', { name: 'Upcoming Jobs' }).click();
  // On another day, there may be an appointment with the same arrival window.
  const appointment = `${dayOf(jobRequest.startTime)} Arrival time: ${window}`;
  await expect(page.getByRole('button', { name: appointment })).toBeVisible();
});

test('a customer finds the choices for a quote again after a reload', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/quotes');
  await schedule(page, 'Front Brake Pads');
  await dialog(page).getByRole('combobox', { name: 'Select Location' }).click();
  await page.getByRole('option', { name: '500 Union Street' }).click();
  await next(page);
  const days = dialog(page).getByRole('group', { name: 'Date' }).getByRole('radio');
  // The last day is not the one that a fresh dialog would be expected to propose, so finding it
  // checked again points to a remembered choice.
  await days.last().check();
  await dialog(page).getByRole('button', { name: 'Close' }).click();

  // The first round opens the dialog again after it was closed, and the second after a reload with
  // the dialog still open. The second needs choices that are kept outside the memory of the page.
  // The functions run inside the loop, so the reload does not happen before the first round is
  // done.
  for (const meanwhile of [
    () => page.getByRole('dialog').waitFor({ state: 'hidden' }),
    () => page.reload(),
  ]) {
    await meanwhile();
    await schedule(page, 'Front Brake Pads');
    await next(page);
    await expect(days.last()).toBeChecked();
  }
});

test('a customer chooses another time for a quote whose own time is taken', async ({ page }) => {
  await signIn(page, 'consumer');
  // These times carry no zone, and the card shows them as written: January 2, 2030 is a Wednesday,
  // and 09:00:00 becomes 9:00AM.
  const times = [
    { startDate: '2030-01-02 09:00:00', endDate: '2030-01-02 10:00:00', address: '1 Depot Road' },
  ];
  const services = [{ id: 6020, name: 'Front Brake Pads' }];
  const quote = { id: 602, userId: 1001, status: 2, fleet: true, times, services };
  await answer(page, '/job/findjobrequests', { responseCode: 100, jobRequests: [quote] });
  // The list and the single lookup return the same quote, so it does not seem to have changed
  // between opening the page and booking.
  await answer(page, '/job/getjobrequest', { responseCode: 100, jobRequest: quote });
  await page.goto('/quotes');
  const card = quoteFor(page, 'Front Brake Pads');
  await expect(card).toContainText('Wednesday, January 2 at 9:00AM');
  await expectAccessible(page);

  const incomplete = { responseCode: 100, jobRequestStatus: 2, status: { missingPhone: true } };
  const refusal = await answer(page, '/job/updatejobrequest', incomplete);
  await card.getByRole('button', { name: 'Book!' }).click();
  await expect(card).toContainText("We're missing your phone number.");
  // The missing phone number and the taken time are refusals of the same path, so the first is
  // removed before the second is set up.
  await refusal.dispose();
  await answer(page, '/job/updatejobrequest', { responseCode: 305 });
  await card.getByRole('button', { name: 'Book!' }).click();
  await expect(card).toContainText("that time doesn't work anymore");
  // The old offer must vanish together with its address, and leave the ordinary way of scheduling
  // in its place.
  await expect(card).not.toContainText('1 Depot Road');
  await expect(card.getByRole('button', { name: 'Schedule appointment' })).toBeEnabled();
});

test('a master chooses another time for a quote whose own time is taken, or deletes it', async ({ page }) => {
  // Two ways of booking and a deletion in one test need more than the usual time.
  test.slow();
  await signIn(page, 'fleetMaster');
  await page.goto('/quotes');
  const card = quoteFor(page, 'Oil Change');
  const refusal = await answer(page, '/job/updatejobrequest', { responseCode: 305 });
  await card.getByRole('button', { name: 'Book!' }).click();
  await expect(card).toContainText("that time doesn't work anymore");
  await refusal.dispose();

  await schedule(page, 'Oil Change');
  await next(page);
  // For this account, a question follows the location step. The times appear after it is
  // confirmed.
  await page.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click();
  await chooseTime(page);
  await next(page);
  const refused = await answer(page, '/job/updatejobrequest', { responseCode: 200 });
  await dialog(page).getByRole('button', { name: 'Book appointment' }).click();
  await expect(dialog(page)).toContainText("We couldn't schedule your service.");
  await refused.dispose();
  // Closes the dialog with its refused booking. The quote must still be in the list, ready to be
  // deleted.
  await page.reload();

  const cancellation = sent(page, '/job/canceljobrequest');
  await card.getByRole('button', { name: 'Delete quote' }).click();
  const question = page.getByRole('alertdialog');
  // The question names the service, so the master can see which quote is about to go.
  await expect(question).toContainText('Oil Change');
  await question.getByRole('button', { name: 'Confirm' }).click();
  // An exact comparison: the id is the only thing that the request may contain.
  expect(await cancellation).toEqual({ jobRequestId: 613 });
  await expect(card).toBeHidden();
});

/** Opens the quotes of an employee. One of them already has a time. */
async function openEmployeesQuotes(page: Page): Promise<void> {
  await page.goto('/login');
  await submitLogin(page, accounts.fleetEmployee.email);
  // This login has a further step, in which one of several entries must be chosen before Continue.
  await page.getByRole('radio').first().check();
  await page.getByRole('button', { name: 'Continue' }).click();
  // Opening the quotes before the dashboard has appeared could interrupt the sign-in.
  await page.waitForURL('/fleet/dashboard');
  await page.goto('/quotes');
}

test('an employee books a quote with a time once, although the reply gets lost', async ({ page }) => {
  await openEmployeesQuotes(page);
  const quote = quoteFor(page, 'Battery Replacement');
  // First a plain failure, after which the employee is told to try again. The lost reply that
  // follows differs from it, because there the booking has been made.
  const outage = await answer(page, '/job/updatejobrequest', {}, 500);
  await quote.getByRole('button', { name: 'Book!' }).click();
  await expect(quote).toContainText("We couldn't schedule your quote. Please try again!");
  await outage.dispose();

  // Collecting starts after the failed attempt, so one request is expected for the second press.
  const bookings = collect(page, '/job/updatejobrequest');
  await page.route('**/job/updatejobrequest', carryOutAndLose);
  await quote.getByRole('button', { name: 'Book!' }).click();
  // Without a reply, the client has to find out for itself that the quote has become an
  // appointment. Sending the booking once more would be wrong, and the count below rules that out.
  await expect(page).toHaveURL('/fleet/appointments');
  expect(bookings).toHaveLength(1);
});

test('an employee with an old list cannot cancel the appointment that a quote has become', async ({
  context,
  page,
}) => {
  await openEmployeesQuotes(page);
  const quote = quoteFor(page, 'Battery Replacement');
  // This list must be loaded before the other tab books. Otherwise it would already show the new
  // state and not be old.
  await quote.waitFor();
  const other = await context.newPage();
  await other.goto('/quotes');
  await quoteFor(other, 'Battery Replacement').getByRole('button', { name: 'Book!' }).click();
  // The booking must be complete before the first tab tries to delete, or the quote could still be
  // cancelled.
  await other.waitForURL('/fleet/appointments');

  const cancellations = collect(page, '/job/canceljobrequest');
  await quote.getByRole('button', { name: 'Delete quote' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click();
  // The page tells what has become of the quote and drops its card. As no cancellation is sent,
  // the client must have learned of the change before sending one.
  await expect(page.getByText('This quote has already become an appointment.')).toBeVisible();
  await expect(quote).toBeHidden();
  expect(cancellations).toEqual([]);
});

test('an employee with an old list cannot book a quote whose time has changed', async ({ context, page }) => {
  await openEmployeesQuotes(page);
  const quote = quoteFor(page, 'Battery Replacement');
  // Reading the old time also waits for the list, so this tab holds the quote as it was before the
  // change.
  const former = await quote.getByText(/ at \d+:\d\d/).innerText();
  const other = await context.newPage();
  await other.goto('/quotes');
  await quoteFor(other, 'Battery Replacement').getByRole('link', { name: 'Change Time' }).click();
  // The last day is taken so that the new time differs from the old one.
  await other.getByRole('group', { name: 'Date' }).getByRole('radio').last().check();
  await other.getByRole('button', { name: 'Update appointment' }).click();
  // Waits until the change is saved. Booking earlier could still find the former time.
  await expect(other.getByText('Appointment successfully updated!')).toBeVisible();

  const bookings = collect(page, '/job/updatejobrequest');
  await quote.getByRole('button', { name: 'Book!' }).click();
  await expect(quote).toContainText('This quote has changed since you opened this page.');
  // The card must show the new time beside the message, so the employee can decide again with the
  // right facts.
  await expect(quote).not.toContainText(former);
  expect(bookings).toEqual([]);
});

test('an employee with an old list cannot book a quote that was deleted', async ({ context, page }) => {
  await openEmployeesQuotes(page);
  const quote = quoteFor(page, 'Battery Replacement');
  await quote.waitFor();
  const other = await context.newPage();
  await other.goto('/quotes');
  await quoteFor(other, 'Battery Replacement').getByRole('button', { name: 'Delete quote' }).click();
  await other.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click();
  // The card vanishes from the other tab when the deletion has succeeded, and then the list in the
  // first tab is out of date.
  await expect(quoteFor(other, 'Battery Replacement')).toBeHidden();

  const bookings = collect(page, '/job/updatejobrequest');
  await quote.getByRole('button', { name: 'Book!' }).click();
  await expect(quote).toContainText('This quote has already been deleted.');
  // The message comes first and the count second, so a booking sent before the message would be
  // noticed.
  expect(bookings).toEqual([]);
});

test('a customer deletes quotes, and a quote that could not be deleted stays', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/quotes');
  const priced = quoteFor(page, 'Front Brake Pads');
  // Takes a locator, so the same steps serve priced and pending quotes. It returns after the
  // confirmation and leaves waiting for the outcome to the caller.
  const remove = async (quote: typeof priced) => {
    await quote.getByRole('button', { name: 'Delete quote' }).click();
    await page.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click();
  };

  // The refused deletion comes first, since the card has to survive it in order to be deleted
  // afterwards.
  const refusal = await answer(page, '/job/canceljobrequest', { responseCode: 201 });
  await remove(priced);
  await expect(priced).toContainText("We couldn't remove the quote.");
  await refusal.dispose();

  await remove(priced);
  await expect(priced).toBeHidden();
  // The pressed button is gone with its card. The focus has to move to the heading, so people who
  // use a keyboard or a screen reader do not lose their place.
  await expect(page.getByRole('heading', { name: 'Quotes', exact: true })).toBeFocused();
  await remove(pendingQuotes(page));
  await expect(page.getByText("you don't have any service quotes right now")).toBeVisible();
  const filter = page.getByRole('combobox', { name: 'Vehicle' });
  // The filter must still work with an empty list, and choosing a vehicle must not change the
  // message.
  await filter.fill('Honda');
  await page.getByRole('option', { name: 'Honda' }).first().click();
  await expect(page.getByText("you don't have any service quotes right now")).toBeVisible();
  await expectAccessible(page);
});

test('a customer reads that the quotes could not be loaded, and nothing else', async ({ page }) => {
  await signIn(page, 'consumer');
  await answer(page, '/job/findjobrequests', { responseCode: 201 });
  await page.goto('/quotes');
  // This wait gives the next two checks their meaning, because both would also pass on a page that
  // has not loaded anything yet.
  await expect(page.getByText('Error getting jobs, please try again.')).toBeVisible();
  await expect(page.getByText("you don't have any service quotes")).toBeHidden();
  await expect(page.locator('main').getByRole('progressbar')).toBeHidden();
});

test('a customer sees a very long word in a quote on a phone, and it fits the page', async ({ page }) => {
  await page.setViewportSize({ width: 360, height: 740 });
  // Set before signing in, so the list is changed whenever it is requested. The real reply is
  // fetched and one description replaced by "rattle" twelve times, which makes 72 letters without
  // a place to break.
  await page.route('**/job/findjobrequests', async (route) => {
    const reply = await route.fetch();
    const body = (await reply.text()).replaceAll('Rattles over bumps', 'rattle'.repeat(12));
    await route.fulfill({ response: reply, body });
  });
  await signIn(page, 'consumer');
  await page.goto('/quotes');
  // The page must show the word before it is measured. An empty page would also be 360 wide.
  await expect(pendingQuotes(page)).toContainText('rattlerattle');
  // A word that sticks out would make the scroll width larger than the 360 pixels of the window.
  expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(360);
});
