/*
 * Drives the last page of a booking, where cards for vehicle, location, time and payment can be
 * edited before the appointment is booked. A card opens as an editor and changes the booking only
 * when it is saved, so the helpers open, fill, save or cancel one card at a time. The tests then
 * compare what the page shows with the body of the booking request, and count requests where a
 * booking or promo code must not be sent twice. Most start from openConfirm, which brings a
 * signed-in customer to this page.
 */
import type { Page } from '@playwright/test';
import { accounts } from '../sandbox/accounts.ts';
import { openConfirm } from './open-confirm.ts';
import {
  carryOutAndLose,
  collect,
  expect,
  expectAccessible,
  sent,
  signIn,
  submitLogin,
  test,
} from './test.ts';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const card = (page: Page, name: string) => page.getByRole('group', { name, exact: true });
/**
 * Save is searched for inside the card, so a button of the same name elsewhere on the page can't
 * be hit.
 */
const save = (page: Page, name: string) => card(page, name).getByRole('button', { name: 'Save' }).click();
const cancel = (page: Page, name: string) => card(page, name).getByRole('button', { name: 'Cancel' }).click();

/**
 * Opens the list first, because its options can be clicked only while it is open. The option name
 * may be just a part of the full text.
 */
async function choose(page: Page, list: string, option: string): Promise<void> {
  await page.getByRole('combobox', { name: list }).click();
  await page.getByRole('option', { name: option }).click();
}

/**
 * Leaves the editor open, so the caller decides whether to save or cancel. The day is picked by
 * its position, which keeps the test free of fixed dates.
 */
async function chooseOtherTime(page: Page): Promise<void> {
  await button(page, 'Edit Date & Time').click();
  await choose(page, 'Select your Preferred Technician', 'Dana Whitfield');
  await page.getByRole('group', { name: 'Date', exact: true }).getByRole('radio').last().check();
  // The anchor keeps the pattern from matching 12:00.
  await page.getByRole('radio', { name: /^2:00/ }).check();
}

test('a customer changes a booking on the last page, and books what it shows', async ({ page }) => {
  await signIn(page, 'consumer');
  await openConfirm(page);
  await expectAccessible(page);

  await chooseOtherTime(page);
  await save(page, 'Date & Time');
  await expect(card(page, 'Date & Time')).toContainText('2:00 PM to 4:00 PM');
  await expect(card(page, 'Date & Time')).toContainText('Dana Whitfield');
  // The page scrolls back to the card, since the editor was longer than the window.
  await expect(button(page, 'Edit Date & Time')).toBeInViewport();

  await button(page, 'Edit Location').click();
  await choose(page, 'Select Location', '500 Union Street');
  const keyNotes = page.getByLabel('Key Notes');
  // The notes saved with the chosen address are filled in first. Typing before that could be
  // overwritten.
  await expect(keyNotes).toHaveValue('At the front desk');
  await keyNotes.fill('Ask for Kim');
  await card(page, 'Location').getByRole('radio', { name: 'Parking Lot' }).check();
  await save(page, 'Location');
  await expect(card(page, 'Location')).toContainText('500 Union Street Seattle, WA');
  await expect(card(page, 'Location')).toContainText('Ask for Kim');

  await button(page, 'Edit Payment').click();
  await choose(page, 'Your Payment Methods', 'MasterCard ending in 5100');
  await save(page, 'Payment');
  await expect(card(page, 'Payment')).toContainText('MasterCard ending in 5100');

  // The length of the appointment follows the chosen services.
  const addOn = page.getByRole('checkbox', { name: 'Tire Rotation Add-On' });
  // A click with a waiting check allows the box to change late, whereas check() fails if the state
  // hasn't changed right after its click.
  await addOn.click();
  await expect(addOn).toBeChecked();
  await expect(card(page, 'Date & Time')).toContainText('1.25 hours');
  const service = page.getByRole('checkbox', { name: 'Diesel Oil Change' });
  // Leaves just the add-on selected, which can't be booked alone.
  await service.click();
  await expect(service).not.toBeChecked();
  await button(page, 'Book Appointment').click();
  const message = page.getByRole('dialog');
  await expect(message).toContainText('Please select at least one non-addon service.');
  await button(page, 'OK').click();
  await service.click();
  await expect(service).toBeChecked();
  await addOn.click();
  await expect(card(page, 'Date & Time')).toContainText('1 hour');

  const booking = sent(page, '/job/addjobrequest');
  await button(page, 'Book Appointment').click();
  // The card shows a window from 2 to 4 PM, but the request holds the length of the service: one
  // hour from 14:00, without the 0.25 hours of the removed add-on. The location notes were not
  // typed here, so they come from the chosen address.
  expect(await booking).toMatchObject({
    customerSelectedProviderId: 61,
    paymentMethodId: 2,
    locationType: 'Parking Lot',
    locationNotes: 'Level B2, space 14',
    locationKeyDetails: 'Ask for Kim',
    services: [{ name: 'Diesel Oil Change' }],
    times: [
      {
        locationId: 2,
        startDate: expect.stringMatching('14:00:00'),
        endDate: expect.stringMatching('15:00:00'),
      },
    ],
  });
  await expect(page).toHaveURL('/appointments');
});

test('a customer chooses another place, and cannot book before seeing its price', async ({ page }) => {
  await signIn(page, 'consumer');
  await openConfirm(page);
  const bookings = collect(page, '/job/addjobrequest');
  const total = page.getByRole('heading', { name: 'Total', exact: true }).locator('+ strong');
  const atHome = await total.innerText();
  await button(page, 'Edit Location').click();
  await choose(page, 'Select Location', '500 Union Street');
  await save(page, 'Location');
  // Waits for the new price before it is read; otherwise atWork could hold the old one.
  await expect(total).not.toHaveText(atHome);
  const atWork = await total.innerText();
  await page.reload();
  await expect(total).toHaveText(atWork);

  // The price rises while the page is open.
  await page.route('**/transaction/getprice', async (route) => {
    // Only the total is replaced, and the rest of the real reply is kept.
    const reply = (await (await route.fetch()).json()) as { total: number };
    await route.fulfill({ json: { ...reply, total: 300 } });
  });
  await button(page, 'Book Appointment').click();
  await expect(page.getByRole('dialog')).toContainText(`Your total is now $300, not ${atWork}.`);
  await button(page, 'OK').click();
  await expect(total).toHaveText('$300');
  // The first click must stop at the changed price. The second one books, because the page now
  // shows the $300 that the backend asks for.
  expect(bookings).toHaveLength(0);
  await button(page, 'Book Appointment').click();
  await expect(page).toHaveURL('/appointments');
});

test('a customer types a promo code, and it is applied before the booking', async ({ page }) => {
  await signIn(page, 'consumer');
  await openConfirm(page);
  const requests: string[] = [];
  // Records the last part of each address in order, so that the sequence of promo code and booking
  // can be checked at the end.
  page.on('request', (request) => requests.push(request.url().split('/').at(-1) ?? ''));
  const open = button(page, 'Promo code');
  // Types by keyboard without clicking the field, which works only if opening it moves the focus
  // there. Waiting for Apply ensures that the page has taken in the code.
  const type = async (code: string) => {
    await open.click();
    await expect(page.getByRole('textbox', { name: 'Promo Code' })).toBeFocused();
    await page.keyboard.type(code);
    await expect(button(page, 'Apply')).toBeEnabled();
  };
  await type('EXPIRED');
  await page.keyboard.press('Enter');
  await button(page, 'OK').click();
  await expect(open).toBeFocused();

  await type('INVALID');
  // The code was typed but not applied, so booking has to apply it first and stop when it is
  // refused.
  await button(page, 'Book Appointment').click();
  await expect(page.getByRole('dialog')).toContainText('Promo code invalid');
  await button(page, 'OK').click();
  expect(requests).not.toContain('addjobrequest');

  // The backend accepts this code, but the reply gets lost.
  await page.route('**/transaction/applypromocode', carryOutAndLose);
  await type('SPRING');
  await button(page, 'Book Appointment').click();
  await expect(page).toHaveURL('/appointments');
  const sent = requests.filter((path) => ['applypromocode', 'addjobrequest'].includes(path));
  // One request each for EXPIRED, INVALID and SPRING, then the booking. A fourth would mean that
  // the code was sent again after its reply was lost.
  expect(sent).toEqual(['applypromocode', 'applypromocode', 'applypromocode', 'addjobrequest']);
});

test('a customer cancels changes on the last page, and cannot book before that', async ({ page }) => {
  await signIn(page, 'consumer');
  await openConfirm(page);
  const shown = await card(page, 'Date & Time').innerText();

  await button(page, 'Edit Location').click();
  await choose(page, 'Select Location', '500 Union Street');
  await cancel(page, 'Location');
  await button(page, 'Edit Payment').click();
  await choose(page, 'Your Payment Methods', 'MasterCard ending in 5100');
  await cancel(page, 'Payment');
  // Opening the editor again shows whether the cancelled choice was really dropped and not merely
  // hidden.
  await button(page, 'Edit Payment').click();
  await expect(card(page, 'Payment').getByRole('combobox')).toContainText('Visa');
  await cancel(page, 'Payment');

  await chooseOtherTime(page);
  await button(page, 'Book Appointment').click();
  await expect(page.getByRole('alert')).toHaveText('Please save or cancel this change before you book.');
  await expect(page.getByRole('alert')).toBeInViewport();
  await expectAccessible(page);
  await cancel(page, 'Date & Time');
  // Polls because the card may take a moment to return from the editor to its former text.
  await expect.poll(() => card(page, 'Date & Time').innerText()).toBe(shown);

  const booking = sent(page, '/job/addjobrequest');
  await button(page, 'Book Appointment').click();
  const body = (await booking) as { times: readonly { startDate: string }[] };
  const day = new Date(body.times[0].startDate).toLocaleDateString('en-US', {
    month: 'short',
    day: 'numeric',
  });
  // The comma and the spaces enclose the day, so that a day such as Jun 1 does not match Jun 12.
  expect(shown).toContain(`, ${day} `);
  // Nothing from the cancelled editors may be sent: the first location stays, and the technician
  // and payment method are null, even though the card shows a Visa.
  expect(body).toMatchObject({
    customerSelectedProviderId: null,
    paymentMethodId: null,
    locationNotes: 'Left side of the house',
    times: [{ locationId: 1 }],
  });
});

test('a customer makes one booking although the reply gets lost', async ({ page }) => {
  await signIn(page, 'consumer');
  await openConfirm(page);
  const bookings = collect(page, '/job/addjobrequest');
  await page.route('**/job/addjobrequest', carryOutAndLose);
  await button(page, 'Book Appointment').click();
  await expect(page).toHaveURL('/appointments');
  expect(bookings).toHaveLength(1);
});

test('a customer who signs out in another tab reads it, and the booking is closed', async ({
  context,
  page,
}) => {
  await signIn(page, 'consumer');
  await openConfirm(page);
  // Opening the login page in a tab with the same cookies ends the session, and the first tab has
  // to notice this without any action of its own.
  await (await context.newPage()).goto('/login');
  await expect(page.getByRole('dialog')).toContainText('You have been signed out.');
  await expect(page).toHaveURL('/');
});

test('a customer chooses another vehicle, and then has to choose services again', async ({ page }) => {
  await signIn(page, 'consumer');
  await openConfirm(page);
  await chooseOtherTime(page);
  await save(page, 'Date & Time');
  const field = page.getByRole('combobox', { name: 'Vehicle' });
  // Chooses the other vehicle and answers the warning. With Cancel the field must return to the
  // CR-V, and only the other answer restarts the quote.
  const pick = async (answer: string) => {
    await field.click();
    await page.getByRole('option', { name: /Outback/ }).click();
    await expect(page.getByRole('dialog')).toContainText('you will have to restart the quote process.');
    await page.getByRole('dialog').getByRole('button', { name: answer }).click();
  };
  await button(page, 'Edit Vehicle').click();
  await pick('Cancel');
  await expect(field).toHaveValue(/CR-V/);
  await pick('Restart quote process');
  await expect(page.getByRole('heading', { name: 'Services', level: 1 })).toBeVisible();
  await expect(page.getByRole('dialog')).toBeHidden();
  await expect(field).toHaveValue(/Outback/);

  await button(page, 'Cabin Air Filter Replacement').click();
  await button(page, 'Select service').click();
  // The next click has to wait until the dialog has closed.
  await expect(page.getByRole('dialog')).toBeHidden();
  await button(page, 'Next').click();
  await expect(page.getByRole('heading', { name: 'Add ons' })).toBeVisible();
  await button(page, 'Next').click();
  // The technician saved before the restart must not carry over to the new booking.
  await expect(page.getByRole('combobox', { name: 'Select your Preferred Technician' })).toHaveText('None');
});

test('a fleet employee submits a booking that the employer has to approve', async ({ page }) => {
  // This account has to choose a role after the login, so the steps are done here one by one.
  await page.goto('/login');
  await submitLogin(page, accounts.fleetEmployee.email);
  const roles = page.getByRole('dialog', { name: 'Select your role' });
  await roles.getByRole('radio').first().check();
  await roles.getByRole('button', { name: 'Continue' }).click();
  await page.waitForURL('/fleet/dashboard');
  await page.goto('/book?vehicleId=21&productId=22');
  await button(page, 'Next').click();
  await button(page, 'OK').click();
  await button(page, 'Select service').click();
  await button(page, 'Next').click();
  await expect(page.getByRole('heading', { name: 'Quote Approval' })).toBeVisible();
  await expectAccessible(page);
  // Fleets can have a backend of their own.
  const booking = page.waitForRequest('**/job/addjobrequest');
  await button(page, 'Submit for Approval').click();
  // The vehicle from the address has to reach the request, and the booking then leads to the
  // quotes instead of the appointments.
  expect((await booking).postDataJSON()).toMatchObject({ vehicleId: 21, status: 6 });
  await expect(page).toHaveURL('/quotes');
});
