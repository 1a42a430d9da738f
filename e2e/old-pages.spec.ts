/*
 * Checks what happens when someone acts on a page whose data is out of date. A test opens a page,
 * changes the record behind it by meanwhile, presses the button, and expects the page to tell the
 * change and send nothing. A further press then either goes through, because the customer has now
 * seen the new state, or is refused again if the action is no longer possible. Requests are
 * gathered with collect to prove that none went out, and awaited with sent to look into the one
 * that should. Both are set up before the press.
 */
import type { Page } from '@playwright/test';
import { openConfirm } from './open-confirm.ts';
import { answer, colleagueOf, collect, expect, expectAccessible, sent, signIn, test } from './test.ts';

/** Changes a record as our staff would, while a page still shows the former one. */
async function meanwhile(page: Page, record: string, fields: object): Promise<void> {
  // Sent by Playwright's own request client, not by the page. The page learns nothing of the
  // change, and handlers set with page.route don't touch it.
  const reply = await page.request.post(`/sandbox/staff/${record}`, { data: fields });
  // A refused change would leave the record as it was, and the test would then fail much later
  // with a misleading message.
  expect(reply.ok()).toBe(true);
}

/**
 * An extra amount of 50, used wherever a test needs a price that differs from the one on screen.
 */
const RAISED = { surcharges: [{ name: 'Parts', amount: 50 }] };
/** The other saved place of the consumer. */
const UNION_STREET = { locationId: 2, address: '500 Union Street', zip: '98101' };

/**
 * exact compares the whole name including upper and lower case, so 'Book appointment' and 'Book
 * Appointment' are two different buttons here.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const dialog = (page: Page) => page.getByRole('dialog');
const quoteFor = (page: Page, service: string) => page.locator('app-quote-card').filter({ hasText: service });

test('a customer books a quote only at the price that its dialog shows', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/quotes');
  const card = quoteFor(page, 'Front Brake Pads');
  // The price is read from the card before the dialog opens. The total in the dialog has to agree
  // with it first and differ from it later.
  const former = await card.locator('app-display-price').innerText();
  await card.getByRole('button', { name: 'Schedule appointment' }).click();
  // Waiting for each heading keeps the presses apart. Without it, two presses could land on the
  // same step.
  for (const step of ['Location', 'Schedule', 'Payment']) {
    await expect(dialog(page).getByRole('heading', { name: step, exact: true }).first()).toBeVisible();
    await button(page, 'Next').click();
  }
  const total = dialog(page).locator('app-display-price');
  await expect(total).toHaveText(former);

  // Collecting begins before the price is raised, so that the empty list below covers the press on
  // the old price.
  const bookings = collect(page, '/job/updatejobrequest');
  await meanwhile(page, 'jobRequests/602', RAISED);
  await button(page, 'Book appointment').click();
  await expect(dialog(page)).toContainText('This quote has changed since you opened this page.');
  await expect(total).not.toHaveText(former);
  expect(bookings).toEqual([]);

  // A note of our staff is no change for the customer, and stays.
  await meanwhile(page, 'jobRequests/602', { authorization: 'C-9' });
  // The second press goes through, as the new price has been on screen since the first.
  await button(page, 'Book appointment').click();
  await expect(page.getByText('Your quote has been successfully scheduled.')).toBeVisible();
  // toMatchObject on an array also compares its length, so this proves a single booking. The 'C-9'
  // was added after the page last showed the quote, so the booking has to carry the newest record
  // and not overwrite the note.
  expect(bookings).toMatchObject([{ jobRequest: { id: 602, authorization: 'C-9' } }]);
});

test('a customer cannot book a quote that our staff have taken back', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/quotes');
  await quoteFor(page, 'Front Brake Pads').getByRole('button', { name: 'Schedule appointment' }).click();
  for (const step of ['Location', 'Schedule', 'Payment']) {
    await expect(dialog(page).getByRole('heading', { name: step, exact: true }).first()).toBeVisible();
    await button(page, 'Next').click();
  }
  const bookings = collect(page, '/job/updatejobrequest');
  // Status 5 takes the offer away from the customer: after the dialog is closed, the quote is
  // listed as pending.
  await meanwhile(page, 'jobRequests/602', { status: 5 });
  // Pressed twice because a changed price may be accepted by a second press, but a quote that was
  // taken back may not.
  for (let press = 1; press <= 2; press++) {
    await button(page, 'Book appointment').click();
    await expect(dialog(page)).toContainText('This quote has changed since you opened this page.');
  }
  expect(bookings).toEqual([]);
  await button(page, 'Close').first().click();
  await expect(page.locator('app-pending-quote').filter({ hasText: 'Front Brake Pads' })).toBeVisible();
});

// Two changes that matter to a customer: another place at the same time, and a higher price. Each
// becomes a test of its own with the same steps.
for (const [what, change] of [
  [
    'place',
    { times: [{ startDate: '2099-03-02 09:00:00', endDate: '2099-03-02 11:00:00', ...UNION_STREET }] },
  ],
  ['price', RAISED],
] as const)
  test(`a customer books a quote with a time only after seeing its new ${what}`, async ({ page }) => {
    await signIn(page, 'fleetMaster');
    const times = [{ startDate: '2099-03-02 09:00:00', endDate: '2099-03-02 11:00:00', locationId: 11 }];
    // This change comes before the page is opened and merely prepares the quote with a time and
    // place 11. The one that the customer doesn't know about follows after the card has been read.
    await meanwhile(page, 'jobRequests/613', { times });
    await page.goto('/quotes');
    const card = quoteFor(page, 'Oil Change');
    const former = await card.innerText();
    const bookings = collect(page, '/job/updatejobrequest');
    await meanwhile(page, 'jobRequests/613', change);
    await card.getByRole('button', { name: 'Book!' }).click();
    await expect(card).toContainText('This quote has changed since you opened this page.');
    // Compares with the whole former text of the card, so it holds for a new place as well as for
    // a new price.
    await expect(card).not.toContainText(former);
    expect(bookings).toEqual([]);
    // Starts listening between the two presses. The first must send nothing, and the second must
    // book 613.
    const booking = sent(page, '/job/updatejobrequest');
    await card.getByRole('button', { name: 'Book!' }).click();
    expect(await booking).toMatchObject({ jobRequest: { id: 613 } });
  });

test('a master approves a quote only at the price that the list shows', async ({ page }) => {
  await signIn(page, 'fleetMaster');
  // Lists and single records may tell a price in different ways. That alone is no change.
  await page.route('**/job/getjobrequest', async (route) => {
    const reply = (await (await route.fetch()).json()) as { jobRequest: { total: number } };
    // Makes the single record's total differ from the list's from the beginning: 180.40 would
    // become 210. A page that compared these two totals would see a change where there is none,
    // and the second press on Approve below could not succeed.
    const jobRequest = { ...reply.jobRequest, total: Math.round(reply.jobRequest.total) + 30 };
    await route.fulfill({ json: { ...reply, jobRequest } });
  });
  await page.goto('/fleet/quotes/approve/611');
  const price = page.getByRole('row').filter({ hasText: '611' }).locator('app-display-price');
  // Read before the surcharge is added, to prove that the row shows another price after the first
  // press.
  const former = await price.innerText();
  const approvals = collect(page, '/job/updatejobrequeststatus');
  await meanwhile(page, 'jobRequests/611', RAISED);
  await button(page, 'Approve').click();
  await expect(page.getByRole('alert')).toContainText('Quote 611 has changed since you opened this page.');
  await expect(price).not.toHaveText(former);
  // The first press on Approve brought up the alert and the new price, but no approval was sent.
  expect(approvals).toEqual([]);
  await button(page, 'Approve').click();
  await expect(page.getByText('One or more of your quotes have been updated.')).toBeVisible();
});

test('a customer approves a changed price only if it has not changed again', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/appointments');
  await page.getByRole('tab', { name: 'Upcoming Jobs' }).click();
  // nth counts from zero, so this opens the third appointment, the one that is changed as jobs/303
  // below.
  await page.getByRole('tabpanel').getByRole('button', { name: 'Vehicle:' }).nth(2).click();
  await button(page, 'Approval details').click();
  const offer = dialog(page).getByText('New total:');
  const former = await offer.innerText();
  const approvals = collect(page, '/job/approveprice');
  await meanwhile(page, 'jobs/303', RAISED);
  await button(page, 'Approve').click();
  await expect(dialog(page)).toContainText('This appointment has changed since you opened this page.');
  // The dialog has to replace the offer itself. A message beside the old total would let the
  // customer approve a price that no longer holds.
  await expect(offer).not.toHaveText(former);
  expect(approvals).toEqual([]);
  await expectAccessible(page);
  // Takes the last word of the offer: 'New total: $250' would give '$250'. It is read after the
  // change, so the list has to show the price that was finally approved.
  const total = (await offer.innerText()).split(' ').at(-1);
  await button(page, 'Approve').click();
  await expect(dialog(page)).toBeHidden();
  expect(approvals).toHaveLength(1);
  await expect(page.getByRole('tabpanel')).toContainText(`Price:${total}`);
});

test('a customer books the work that a vehicle needs only at the price that is shown', async ({ page }) => {
  await signIn(page, 'inspected');
  await page.goto('/garage?vehicleId=5');
  await page.getByRole('button', { name: 'Schedule service' }).click();
  // Waits until a time is checked on its own, since Next is pressed without choosing one.
  await expect(page.getByRole('radio', { checked: true }).first()).toBeVisible();
  await button(page, 'Next').click();
  const total = page.locator('app-confirm-booking app-display-price');
  const former = await total.innerText();
  const bookings = collect(page, '/job/updatejobrequest');
  await meanwhile(page, 'jobRequests/605', RAISED);
  await button(page, 'Book appointment').click();
  await expect(page.getByText('This quote has changed since you opened this page.')).toBeVisible();
  await expect(total).not.toHaveText(former);
  expect(bookings).toEqual([]);
  // A second change between the presses. The new price has been seen by now, but the quote is no
  // longer on offer, so this press must not book it either.
  await meanwhile(page, 'jobRequests/605', { status: 5 });
  await button(page, 'Book appointment').click();
  await expect(page.getByText('Our team is currently pricing a quote')).toBeVisible();
  expect(bookings).toEqual([]);
});

test('work that was booked in another tab is no longer offered', async ({ page }) => {
  await signIn(page, 'inspected');
  await page.goto('/garage?vehicleId=5');
  await page.getByRole('button', { name: 'Schedule service' }).click();
  await expect(page.getByRole('radio', { checked: true }).first()).toBeVisible();
  await button(page, 'Next').click();
  const times = [{ startDate: '2099-03-02 09:00:00', endDate: '2099-03-02 11:00:00' }];
  // Status 1 together with a time makes the quote an appointment, as if it had been booked in the
  // other tab.
  await meanwhile(page, 'jobRequests/605', { status: 1, times });
  await button(page, 'Book appointment').click();
  await expect(page.getByRole('alert')).toContainText('This quote has already become an appointment.');
  await expect(page.getByRole('heading', { name: 'Action Required' })).toBeVisible();
  // The heading is awaited first, so the page has settled before the absence of buttons is
  // checked. One pattern covers booking, scheduling and trying again, as each of them could lead
  // to a second booking.
  await expect(page.getByRole('button', { name: /Book appointment|Schedule service|Try again/ })).toHaveCount(
    0,
  );
});

test('a customer pays with the card on the last page, though another one is the default by now', async ({
  page,
}) => {
  await signIn(page, 'consumer');
  await openConfirm(page);
  const change = await colleagueOf(page);
  // Makes card 2 the preferred one after the last page has been opened. The booking below must
  // still name card 1, so the choice is not looked up again at the press.
  await change('/transaction/updatepaymentmethod', { id: 2, paymentType: 1, preferred: true });
  const booking = sent(page, '/job/addjobrequest');
  await button(page, 'Book Appointment').click();
  expect(await booking).toMatchObject({ paymentMethodId: 1 });
});

/**
 * Goes as far as the chosen reason and leaves the press on Confirm to the test. position counts
 * the upcoming appointments from zero: the tests use 0 for job 304 and 1 for job 302.
 */
async function openCancellation(page: Page, position: number): Promise<void> {
  await page.goto('/appointments');
  await page.getByRole('tab', { name: 'Upcoming Jobs' }).click();
  const upcoming = page.getByRole('tabpanel', { name: 'Upcoming Jobs' });
  const visit = upcoming.getByRole('button', { name: 'Vehicle:' }).nth(position);
  // An open entry is left alone, because a press on it would close it and hide the button that is
  // needed.
  if ((await visit.getAttribute('aria-expanded')) === 'false') await visit.click();
  // Other appointments are open, too, and have the same button.
  const name = (await visit.innerText()).replace(/\s+/g, ' ').trim();
  await page.getByRole('region', { name }).getByRole('button', { name: 'Cancel appointment' }).click();
  await page.getByRole('combobox', { name: 'Please Select the Reason' }).click();
  await page.getByRole('option', { name: 'Need to Reschedule' }).click();
}

test('a customer sees that an appointment has been moved before cancelling it', async ({ page }) => {
  await signIn(page, 'consumer');
  await openCancellation(page, 1);
  const cancellations = collect(page, '/job/canceljob');
  const times = { startDate: '2099-03-02 09:00:00', endDate: '2099-03-02 11:00:00' };
  // The total is a text with a thousands separator, and the alert has to show it in full as
  // $1,250.50 and not stop at the comma.
  await meanwhile(page, 'jobs/302', { ...times, total: '1,250.50' });
  await button(page, 'Confirm').click();
  await expect(dialog(page).getByRole('alert')).toContainText('Monday, March 2, 2099');
  await expect(dialog(page).getByRole('alert')).toContainText('$1,250.50');
  expect(cancellations).toEqual([]);
  await expectAccessible(page);
  // Going back must not return to old data: the list behind the dialog has to show the new date
  // too.
  await button(page, 'Back').click();
  await expect(page.getByRole('tabpanel')).toContainText('Monday, March 2, 2099');
});

test('a customer with an old list cannot cancel an appointment while the technician is at work', async ({
  page,
}) => {
  await signIn(page, 'consumer');
  await openCancellation(page, 1);
  const cancellations = collect(page, '/job/canceljob');
  // For a job, status 5 means that the work has begun. On a quote elsewhere in these tests the
  // same number takes the offer back.
  await meanwhile(page, 'jobs/302', { status: 5 });
  await button(page, 'Confirm').click();
  await expect(page.getByText('This appointment has already begun')).toBeVisible();
  await expect(dialog(page)).toBeHidden();
  expect(cancellations).toEqual([]);
});

test('a customer reads about a fee that falls due while the dialog is open', async ({ page }) => {
  // Installed before any page is opened, so that ten minutes can pass in the dialog without a real
  // wait.
  await page.clock.install();
  await signIn(page, 'consumer');
  const inHours = (hours: number) =>
    new Date(Date.now() + hours * 3_600_000).toLocaleString('sv-SE', { timeZone: 'America/Los_Angeles' });
  // 20.1 hours are 20 hours and 6 minutes. Ten minutes later 19 hours and 56 minutes are left. The
  // dialog has no fee at the first and must tell one at the second, so the limit has to be crossed
  // while it is open.
  await meanwhile(page, 'jobs/304', { startDate: inHours(20.1), endDate: inHours(22) });
  await openCancellation(page, 0);
  await expect(dialog(page)).not.toContainText('cancellation fee');
  const cancellations = collect(page, '/job/canceljob');
  await page.clock.runFor(10 * 60_000);
  await button(page, 'Confirm').click();
  await expect(dialog(page).getByRole('alert')).toHaveText('There is a $50 cancellation fee.');
  // The press that reveals the fee must not cancel yet. The next one counts as consent, and the
  // fee is charged.
  expect(cancellations).toEqual([]);
  await button(page, 'Confirm').click();
  await expect(page.getByText('You have been charged a $50 cancellation fee.')).toBeVisible();
});

test('a customer cancels a request that a technician has just taken', async ({ page }) => {
  await signIn(page, 'consumer');
  await openCancellation(page, 3);
  // Status 3 is set on the request after the dialog was opened. The reply gives its services and
  // times, which the next step needs to build a matching job.
  const { services, times } = (await (
    await page.request.post('/sandbox/staff/jobRequests/601', { data: { status: 3 } })
  ).json()) as { services: object[]; times: { startDate: string; endDate: string }[] };
  // Turns job 303 into the one that came out of request 601, with its services and its first time.
  // The page still knows the request alone.
  await meanwhile(page, 'jobs/303', { jobRequestId: 601, services, ...times[0] });
  const cancelled = sent(page, '/job/canceljob');
  await button(page, 'Confirm').click();
  // The cancellation has to follow the request to its job, and so names 303 rather than 601.
  expect(await cancelled).toMatchObject({ jobId: 303 });
  await expect(page.getByText('Appointment cancelled.')).toBeVisible();
});

test('nothing is cancelled or deleted while the backend refuses to say how it is', async ({ page }) => {
  await signIn(page, 'consumer');
  // Watches both paths, as a visit is cancelled through one and a quote deleted through the other.
  const sentAll = [collect(page, '/job/canceljob'), collect(page, '/job/canceljobrequest')];
  // The look-ups before each action are refused: the replies that stand for success in these tests
  // carry the code 100, not 200. Without knowing the current state the page must not go ahead.
  for (const path of ['/job/getjobs', '/job/getjobrequest']) await answer(page, path, { responseCode: 200 });
  await openCancellation(page, 1);
  await button(page, 'Confirm').click();
  await expect(page.getByText('There was a problem cancelling your appointment.')).toBeVisible();
  await page.goto('/quotes');
  await quoteFor(page, 'Front Brake Pads').getByRole('button', { name: 'Delete quote' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click();
  await expect(quoteFor(page, 'Front Brake Pads')).toContainText("We couldn't remove the quote.");
  expect(sentAll).toEqual([[], []]);
});

const update = (page: Page) => button(page, 'Update appointment');

test("a customer's second press sends only the customer's own change", async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/appointments/302/change');
  await page.getByLabel('Key Notes').fill('Under the mat');
  // The first press fails at the look-up of the appointment, so nothing is saved and the typed
  // note has to survive.
  const silence = await answer(page, '/job/findjobs', {}, 500);
  await update(page).click();
  await expect(page.getByText('Something went wrong.')).toBeVisible();
  await silence.dispose();
  // Our staff change the claim number and the place between the two presses. Neither value was
  // touched by the customer.
  await meanwhile(page, 'jobs/302', { authorization: 'C-9', locationId: 1, address: '1420 Maple Street' });

  await update(page).click();
  await expect(page.getByText('This appointment has changed since you opened this page.')).toBeVisible();
  await expect(page.getByRole('combobox', { name: 'Your Locations' })).toContainText('1420 Maple Street');
  await expect(page.getByLabel('Claim Number')).toHaveValue('C-9');
  // Set up after the page has taken over the new values and before the press that saves. These two
  // paths must stay silent, or the staff's changes would be sent back as if the customer had made
  // them.
  const others = [collect(page, '/job/updatejob'), collect(page, '/job/updatejobnotes')];
  const details = sent(page, '/job/updatejobrequestlocation');
  await update(page).click();
  expect(await details).toMatchObject({ keyDetails: 'Under the mat' });
  await expect(page.getByText('Appointment successfully updated!')).toBeVisible();
  expect(others).toEqual([[], []]);
});

test('a customer whose changed appointment loads only at the second try still finds what was typed', async ({
  page,
}) => {
  await signIn(page, 'consumer');
  await page.goto('/appointments/302/change');
  await page.getByLabel('Key Notes').fill('Under the mat');
  await meanwhile(page, 'jobs/302', { startDate: '2099-01-14 10:00:00', endDate: '2099-01-14 12:00:00' });
  // The first look-up says that the appointment has changed, and the second one is for the page.
  let lookUps = 0;
  // The counter goes up with every request, so just the second gets the status 500. The others are
  // handed on by fallback, and 'Try again' therefore succeeds with the third.
  await page.route('**/job/findjobs', (route) =>
    ++lookUps === 2 ? route.fulfill({ status: 500, json: {} }) : route.fallback(),
  );
  await update(page).click();
  await button(page, 'Try again').click();
  await expect(page.getByText('January 14, 2099')).toBeVisible();
  // The note was typed before the change and has to outlast the failed load, the retry and the new
  // date.
  await expect(page.getByLabel('Key Notes')).toHaveValue('Under the mat');
});

test('a customer can change nothing about an appointment that was cancelled elsewhere', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/appointments/302/change');
  await page.getByLabel('Key Notes').fill('Under the mat');
  // Status 9 stands for a cancelled appointment. The page must give up the edit, note included,
  // and say why on the list.
  await meanwhile(page, 'jobs/302', { status: 9 });
  await update(page).click();
  await expect(page).toHaveURL('/appointments');
  await expect(page.getByText('This appointment was already cancelled.')).toBeVisible();
});

test('a customer reads what was saved, and a refused part keeps back no other', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/appointments/302/change');
  // Refuses one part of the update, the saved place itself. The notes for this appointment and the
  // new time go by other requests and have to be saved regardless.
  await answer(page, '/user/updatelocation', { responseCode: 205 });
  await page.getByLabel('Key Notes').fill('Under the mat');
  await page.getByRole('group', { name: 'Arrival Time' }).getByRole('radio').last().check();
  await update(page).click();
  // The message has to name both sides. A bare failure would make the customer repeat what is
  // already stored.
  await expect(
    page.getByText(
      'Already saved: location details and time. Not saved: location details for later appointments.',
    ),
  ).toBeVisible();
});

test('a customer moves an appointment whose length is unknown', async ({ page }) => {
  await signIn(page, 'consumer');
  // Removed before the page is opened, so the form has to offer dates and move the visit without
  // ever having known its length.
  await meanwhile(page, 'jobs/302', { bookingHours: null });
  await page.goto('/appointments/302/change');
  await page.getByRole('group', { name: 'Date' }).getByRole('radio').last().check();
  const moved = sent(page, '/job/reschedulejob');
  await update(page).click();
  expect(await moved).toMatchObject({ jobId: 302 });
  await expect(page.getByText('Appointment successfully updated!')).toBeVisible();
});

test('an appointment does not move to a place where nobody is free', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/appointments/302/change');
  // Waits for the first availability to be on screen. If the refusal were set earlier, it could
  // hit that load instead of the one for the new place.
  await expect(page.getByRole('group', { name: 'Arrival Time' })).toBeVisible();
  const changes = collect(page, '/job/updatejob');
  await answer(page, '/job/getavailability', { responseCode: 308 });
  await page.getByRole('combobox', { name: 'Your Locations' }).click();
  await page.getByRole('option', { name: '1420 Maple Street' }).click();
  await expect(page.getByText('Something went wrong while fetching the availability')).toBeVisible();
  await update(page).click();
  // The time chosen for the former place must not count for the new one. The update stops here,
  // and no change is sent.
  await expect(page.getByText('Your time was not selected.')).toBeVisible();
  expect(changes).toEqual([]);
});

test('a technician gets the last of several ratings, even if the first is slow', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/appointments/401/mechanic/rate');
  const { promise: released, resolve: release } = Promise.withResolvers();
  const ratings: unknown[] = [];
  await page.route('**/job/rateprovider', async (route) => {
    // The condition is tested when a request arrives, so the first one waits for release, and so
    // would another that came while the list was still empty.
    if (ratings.length === 0) await released;
    await route.fetch();
    // Noted after the backend has answered, so ratings has the order in which the ratings took
    // effect there, not the order of the presses.
    ratings.push((route.request().postDataJSON() as { rating: number }).rating);
    await route.fulfill({ json: { responseCode: 100 } });
  });
  await button(page, '1 star').click();
  await button(page, '5 stars').click();
  await button(page, 'Done').click();
  release(true);
  await expect(page).toHaveURL('/discounts');
  // The held 1 comes first, then the 5 from the second press and the 5 from Done. If the slow 1
  // were carried out last, it would replace the customer's final choice.
  expect(ratings).toEqual([1, 5, 5]);
});
