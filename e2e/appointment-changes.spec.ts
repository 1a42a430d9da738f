/*
 * Changes appointments and requests on their change page, and then follows and rates the
 * technician. One press of the update button can send several requests in a fixed order, one for
 * each part that differs from what is stored, so the tests compare the list of paths sent with the
 * parts they have touched. Listeners and faked, held or lost replies have to be in place before
 * the press. After a failure, a lost reply or a change in another tab, the page must work from
 * what the backend has stored, without sending a saved part twice or dropping what the customer
 * has entered.
 */
import type { Page, Route } from '@playwright/test';
import { JOB_STATUS } from '../src/app/core/constants/jobs.ts';
import {
  answer,
  askedTimes,
  carryOutAndLose,
  collect,
  describeLocation,
  expect,
  expectAccessible,
  fillInCard,
  holdReplies,
  pressInVain,
  sent,
  signIn,
  test,
} from './test.ts';

/** Collects the changes to appointments that are sent from now on, each as its path and its body. */
function changes(page: Page): [path: string, body: Record<string, unknown>][] {
  const sentChanges: [string, Record<string, unknown>][] = [];
  page.on('request', (request) => {
    // The path is cut out of the full address. An address ending in /job/updatejobnotes gives that
    // path, while /job/findjobs and /user/updateuser match nothing, leave the path undefined and
    // are skipped.
    const [path] = /\/(job|user)\/(update(job|location)|reschedule).*/.exec(request.url()) ?? [];
    if (path) sentChanges.push([path, request.postDataJSON() as Record<string, unknown>]);
  });
  // The caller gets the array itself, which goes on growing, so a test can look at it several
  // times. It may be compared only after the page has shown the outcome, since requests that are
  // still to come are missing.
  return sentChanges;
}

const update = (page: Page) => page.getByRole('button', { name: 'Update appointment' });

async function choosePlace(page: Page, name: string): Promise<void> {
  await page.getByRole('combobox', { name: 'Your Locations' }).click();
  await page.getByRole('option', { name }).click();
}

test('a customer moves an appointment, and repeats the part that has failed', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/appointments/302/change');
  await expect(page.getByText('Services:')).toBeVisible();
  await expectAccessible(page);
  const made = changes(page);

  // Nothing has been touched yet, so the press has to end with a message and without a request.
  await update(page).click();
  await expect(page.getByText('No changes to apply.')).toBeVisible();
  expect(made).toEqual([]);

  const timesOfPlace = askedTimes(page);
  await choosePlace(page, '1420 Maple Street');
  // Another place brings its own arrival times. A time that is picked before they have arrived
  // could be replaced by the new list, so the test waits for the response first.
  await (await timesOfPlace).response();
  await expect(page.getByLabel('Location Notes')).toHaveValue('Left side of the house');
  await page.getByLabel('Key Notes').fill('Under the mat');
  await page.getByRole('combobox', { name: 'Payment Method' }).click();
  await page.getByRole('option', { name: 'MasterCard ending in 5100' }).click();
  const time = page.getByRole('group', { name: 'Arrival Time' }).getByRole('radio').last();
  await time.check();
  // The fixed date only makes the label readable as a time. A label of 2:00 PM, for example, gives
  // the hour 14, and the start date sent below then has to contain 14 as its hour.
  const hour = new Date(`1/1/2027 ${await time.locator('..').innerText()}`).getHours();

  // Only the last of the four parts is refused, so the three before it are already stored when the
  // message appears.
  const refusal = await answer(page, '/job/reschedulejob', {
    responseCode: 305,
    message: 'Somebody was faster.',
  });
  await update(page).click();
  await expect(page.getByText('Somebody was faster.')).toBeVisible();
  await refusal.dispose();
  await update(page).click();
  await expect(page.getByText('Appointment successfully updated!')).toBeVisible();
  await expect(page).toHaveURL('/appointments');

  // The first press sends four requests and the second only the refused one. The first three paths
  // therefore occur once and the new time twice.
  expect(made.map(([path]) => path)).toEqual([
    '/job/updatejob',
    '/job/updatejobrequestlocation',
    '/user/updatelocation',
    '/job/reschedulejob',
    '/job/reschedulejob',
  ]);
  const place = {
    locationId: 1,
    locationNotes: 'Left side of the house',
    locationKeyDetails: 'Under the mat',
  };
  expect(made[0][1]).toMatchObject({ ...place, paymentMethodId: 2 });
  // This is the repeated request. It has to carry the new place and card as well, although these
  // were saved by the first press.
  expect(made[4][1]).toMatchObject({ jobId: 302, locationId: 1, paymentMethodId: 2 });
  expect(made[4][1]['startDate']).toContain(` ${hour}:`);
});

test('a customer corrects a refused change before the appointment has loaded again', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/appointments/302/change');
  const notes = page.getByLabel('Location Notes');
  await notes.fill('Level B3');
  // The handler below creates the function that releases the held reply, but the test calls it
  // much later. This promise hands it over.
  const held = Promise.withResolvers<() => void>();
  // The reload of the appointment is held back before the refusal is sent, because the refusal is
  // what makes the page load again. In the reverse order the reload could slip through. The
  // handler serves one request only, so the second press reaches the backend.
  await page.route(
    '**/job/updatejobrequestlocation',
    async (route) => {
      held.resolve(await holdReplies(page, '/job/findjobs'));
      await route.fulfill({ json: { responseCode: 305, message: 'Somebody was faster.' } });
    },
    { times: 1 },
  );
  await update(page).click();
  await expect(page.getByText('Somebody was faster.')).toBeVisible();
  await notes.fill('Level B4');
  // The appointment arrives after the correction was typed, and must not overwrite it with the
  // stored note. The request that follows has to contain Level B4, not Level B3.
  (await held.promise)();
  const change = sent(page, '/job/updatejobrequestlocation');
  await update(page).click();
  expect(await change).toMatchObject({ notes: 'Level B4' });
});

test('a customer changes the kind of parking, and both pages show it', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/appointments/302/change');
  const parking = page.getByRole('combobox', { name: 'Parking' });
  // Makes sure that the kind chosen below is really a change, since an unchanged form sends
  // nothing.
  await expect(parking).toHaveText('Garage');
  await parking.click();
  await page.getByRole('option', { name: 'Parking Lot' }).click();
  await update(page).click();
  await expect(page.getByText('Appointment successfully updated!')).toBeVisible();
  await page.getByRole('tab', { name: 'Upcoming Jobs' }).click();
  await page
    .getByRole('tabpanel')
    .getByRole('button', { name: /Subaru/ })
    .first()
    .click();
  await expect(page.getByText('Parking Lot. Level B2')).toBeVisible();
  // Opening the page afresh shows the stored kind, not a choice that was merely left in the form.
  await page.goto('/appointments/302/change');
  await expect(parking).toHaveText('Parking Lot');
});

test('a customer adds a place and a card to a change, and a reload keeps them', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/appointments/302/change');
  // The day is not saved yet. It has to survive the dialogs for the place and the card as well as
  // the reload.
  const day = page.getByRole('group', { name: 'Date' }).getByRole('radio').last();
  await day.check();
  await page.getByLabel('Claim Number').fill('C-1');

  await page.getByRole('button', { name: 'New location' }).click();
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('combobox', { name: 'Address' }).fill('5210 Ballard Avenue');
  await describeLocation(page);
  await dialog.getByRole('button', { name: 'Add', exact: true }).click();
  await expect(page.getByRole('combobox', { name: 'Your Locations' })).toContainText('5210 Ballard Avenue');

  await page.getByRole('button', { name: 'Add payment', exact: true }).click();
  await page.getByLabel('Cardholder Name').fill('Casey Lindgren');
  await fillInCard(page, '5555 5555 5555 4444');
  // The promise is fulfilled with the route itself, so awaiting it yields the request in its
  // paused state. The card is not added until the test continues that route.
  const adding = new Promise<Route>((held) =>
    page.route('**/transaction/addpaymentmethod', held, { times: 1 }),
  );
  await dialog.getByRole('button', { name: 'Add payment method' }).click();
  const heldUp = await adding;
  // "Back" does nothing while the card is being added. Otherwise the page would not know about the new card.
  await page.goBack();
  await heldUp.continue();
  await expect(page.getByRole('combobox', { name: 'Payment Method' })).toContainText('ending in 4444');

  // Nothing has been sent for the appointment so far, so the claim number, the day and the new
  // card can only come from what the page has kept by itself.
  await page.reload();
  await expect(page.getByLabel('Claim Number')).toHaveValue('C-1');
  await expect(page.getByRole('combobox', { name: 'Payment Method' })).toContainText('ending in 4444');
  await expect(day).toBeChecked();
  // Both promises have to exist before the press, because the two requests follow each other
  // without a further step of the test.
  const place = sent(page, '/job/updatejob');
  const time = sent(page, '/job/reschedulejob');
  await update(page).click();
  await expect(page.getByText('Appointment successfully updated!')).toBeVisible();
  expect(await place).toMatchObject({ locationNotes: 'Behind the red gate' });
  expect(await time).toMatchObject({ jobId: 302 });
});

test('a customer who goes back while a new time is being saved sees that time', async ({ page }) => {
  await signIn(page, 'consumer');
  const toCome = page.getByRole('tab', { name: 'Upcoming Jobs' });
  const visit = page
    .getByRole('tabpanel')
    .getByRole('button', { name: /Subaru/ })
    .first();
  await toCome.click();
  await visit.click();
  const modify = page.getByRole('link', { name: 'Modify appointment' });
  // Both links have to be there before the last one is chosen. With only one of them loaded, the
  // last would be the first, and another appointment would open.
  await expect(modify).toHaveCount(2);
  await modify.last().click();
  const day = page.getByRole('group', { name: 'Date' }).getByRole('radio').last();
  await day.check();
  // Takes the number of the day from the label around the radio button, so a label such as Tue 14
  // gives 14. The appointment at the end has to show that number in its date.
  const [date] = /\d+/.exec(await day.locator('..').innerText()) ?? [];
  const saving = new Promise<Route>((held) => page.route('**/job/reschedulejob', held, { times: 1 }));
  await update(page).click();
  // From here on the new time is on its way but not stored, which is the moment in which the
  // customer goes back.
  const heldUp = await saving;
  const loaded = collect(page, '/job/findjobs');
  const opened = page.waitForResponse('**/user/getvehicles');
  await page.goBack();
  // The reply with the vehicles proves that the list's page has opened and is loading. Without
  // this wait, an empty collection would only mean that the page had not started yet.
  await opened;
  // The list is not loaded before the change has been saved.
  expect(loaded).toEqual([]);
  // Now the new time is stored, and only then may the list be loaded. If it had been loaded
  // earlier, it would show the old date.
  await heldUp.continue();
  await toCome.click();
  await expect(visit).toContainText(` ${date}, 20`);
});

test('a customer changes a claim number, and the late appointment keeps its time', async ({ page }) => {
  await signIn(page, 'consumer');
  // The backend's own reply is fetched and passed on with nothing but the start dates replaced, so
  // everything else about the appointment stays real.
  await page.route('**/job/findjobs', async (route) => {
    const reply = (await (await route.fetch()).json()) as { jobs: object[] };
    const jobs = reply.jobs.map((job) => ({ ...job, startDate: '2026-12-01 09:00:00' }));
    await route.fulfill({ json: { ...reply, jobs } });
  });
  await page.goto('/appointments/302/change');
  const times = page.getByRole('group', { name: 'Arrival Time' });
  // One time has to be selected before the customer touches anything. If the appointment's own
  // time were not among the choices, the form would seem to contain a new one.
  await expect(times.getByRole('radio', { checked: true })).toHaveCount(1);
  const made = changes(page);
  await page.getByLabel('Claim Number').fill('C-1');
  await update(page).click();
  await expect(page.getByText('Appointment successfully updated!')).toBeVisible();
  // The claim number goes out alone. A request for a new time in this list would mean that the
  // page had moved the appointment unasked.
  expect(made.map(([path]) => path)).toEqual(['/job/updatejobnotes']);
});

test('a customer can choose another time after a part of the change was not saved', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/appointments/302/change');
  await page.getByLabel('Claim Number').fill('C-1');
  const times = page.getByRole('group', { name: 'Arrival Time' }).getByRole('radio');
  await times.last().check();
  const refusal = await answer(page, '/job/updatejobnotes', { responseCode: 202, message: 'Not now.' });
  await update(page).click();
  await expect(page.getByText('Not now.')).toBeVisible();
  // The time is saved before the claim number, so refusing the latter leaves the change half done.
  // The message has to tell the customer which half is stored.
  await expect(page.getByText('Already saved: time. Not saved: claim number.')).toBeVisible();
  await refusal.dispose();
  // Another day is chosen on top of the time that was just saved, so the second press has to send
  // a further new time and the claim number that is still missing.
  await page.getByRole('group', { name: 'Date' }).getByRole('radio').last().check();
  await update(page).click();
  await expect(page.getByText('Appointment successfully updated!')).toBeVisible();
});

test('a customer whose change got no answer can soon save it again', async ({ page }) => {
  // The clock is installed before the page loads, so that the page's timers depend on it and the
  // test need not really wait for them.
  await page.clock.install();
  await signIn(page, 'consumer');
  await page.goto('/appointments/302/change');
  await page.getByRole('group', { name: 'Arrival Time' }).getByRole('radio').last().check();
  // A handler that neither answers nor continues leaves its requests open for good. This covers
  // the change and also the attempt to read the appointment again.
  const silence = await page.route('**/job/*', () => undefined);
  await pressInVain(page, () => update(page).click(), '/job/findjobs');
  await expect(page.getByText('Something went wrong.')).toBeVisible();
  // Six seconds on the page's clock have to be enough for the button to become usable again,
  // although nothing has been answered.
  await page.clock.runFor(6_000);
  await expect(update(page)).toBeEnabled();
  await silence.dispose();
  await update(page).click();
  await expect(page.getByText('Appointment successfully updated!')).toBeVisible();
});

test('a customer reads that a change was made although all replies get lost', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/appointments/302/change');
  const made = changes(page);
  // The list names the requests that get no reply, and also the order in which they are expected.
  // The place needs two requests for the appointment and one for its stored notes.
  const steps = [
    '/job/updatejob',
    '/job/updatejobrequestlocation',
    '/user/updatelocation',
    '/job/reschedulejob',
    '/job/updatejobnotes',
  ];
  for (const path of steps) await page.route(`**${path}`, carryOutAndLose);
  await choosePlace(page, '1420 Maple Street');
  await page.getByLabel('Key Notes').fill('Under the mat');
  await page.getByLabel('Claim Number').fill('C-1');
  await page.getByRole('group', { name: 'Arrival Time' }).getByRole('radio').last().check();
  await update(page).click();
  await expect(page.getByText('Appointment successfully updated!')).toBeVisible();
  // Each path occurs exactly once, so the page has found out for each part that it was saved, and
  // has not sent it again.
  expect(made.map(([path]) => path)).toEqual(steps);
});

test('a customer moves an appointment that was a request when the page opened', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/appointments');
  await page.getByRole('tab', { name: 'Upcoming Jobs' }).click();
  await page.getByRole('tabpanel').getByRole('button', { name: 'Vehicle:' }).last().click();
  await page.getByRole('button', { name: 'View price changes' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Approve' }).click();
  // The approval turns the request into an appointment. The link may be followed only once the
  // dialog has closed, which shows that the approval is through.
  await expect(page.getByRole('dialog')).toBeHidden();
  await page.getByRole('link', { name: 'Modify appointment' }).last().click();

  const day = page.getByRole('group', { name: 'Date' }).getByRole('radio').last();
  await day.check();
  const moved = sent(page, '/job/reschedulejob');
  await update(page).click();
  // The body has to name a job. The page first knew this visit as a request, and must now move it
  // as an appointment.
  expect(await moved).toHaveProperty('jobId');
  await expect(page.getByText('Appointment successfully updated!')).toBeVisible();
});

test("a master changes an employee's claim number, and the appointment keeps its card", async ({ page }) => {
  await signIn(page, 'fleetMaster');
  await page.goto('/appointments/501/change');
  const made = changes(page);
  await page.getByLabel('Claim Number').fill('C-1');
  await update(page).click();
  await expect(page.getByText('Appointment successfully updated!')).toBeVisible();
  // The list has no request that changes the job itself, so nothing was sent that could replace
  // the card the appointment is paid with.
  expect(made.map(([path]) => path)).toEqual(['/job/updatejobnotes']);
});

test("a customer changes the place in an old tab, and keeps another tab's new time", async ({
  page,
  context,
}) => {
  await signIn(page, 'consumer');
  const old = await context.newPage();
  // Both tabs have to show the arrival times before anything changes, so that the old tab really
  // starts from the old time.
  for (const tab of [page, old]) {
    await tab.goto('/appointments/302/change');
    await expect(tab.getByRole('group', { name: 'Arrival Time' })).toBeVisible();
  }
  await page.getByRole('group', { name: 'Date' }).getByRole('radio').last().check();
  await update(page).click();
  await expect(page.getByText('Appointment successfully updated!')).toBeVisible();

  // Only the old tab is watched, so the change made in the first tab does not appear in this list.
  const made = changes(old);
  await choosePlace(old, '1420 Maple Street');
  await update(old).click();
  await expect(old.getByText('This appointment has changed since you opened this page.')).toBeVisible();
  // The first press only finds out that the appointment has moved on, and tells the customer
  // before anything is sent.
  expect(made).toEqual([]);
  // The place that the customer has chosen is still there.
  await update(old).click();
  await expect(old.getByText('Appointment successfully updated!')).toBeVisible();
  // Only the place is sent by the second press. A request for the time would mean that the old tab
  // had put back the time it opened with.
  expect(made.map(([path]) => path)).toEqual(['/job/updatejob']);
});

test('a customer changes a request by one call, even if the reply gets lost', async ({ page }) => {
  await signIn(page, 'consumer');
  // The list has only place 2, while the request is for place 1. The page must still show the
  // address of place 1 and send its number, and must not fall back to the one place in the list.
  const locations = [
    { id: 2, address: '500 Union Street', city: 'Seattle', notes: 'B2', keyDetails: 'Desk' },
  ];
  await answer(page, '/user/getlocations', { responseCode: 100, locations });
  await page.goto('/appointments/pending/change/601');
  await expect(page.getByRole('combobox', { name: 'Your Locations' })).toContainText('1420 Maple Street');
  const made = changes(page);

  await page.route('**/job/updatejobrequest', carryOutAndLose);
  const days = page.getByRole('group', { name: 'Date' }).getByRole('radio');
  await days.last().check();
  await update(page).click();
  await expect(page).toHaveURL('/appointments');
  // A request is changed as a whole, with its times inside one body, and not part by part like an
  // appointment. The list has one entry, so the lost reply has not led to a second attempt.
  expect(made).toEqual([
    [
      '/job/updatejobrequest',
      {
        preserveStatus: true,
        jobRequest: expect.objectContaining({
          id: 601,
          times: [expect.objectContaining({ locationId: 1 })],
        }) as object,
      },
    ],
  ]);
});

test('a customer changes a place while the payment is hidden, and the payment stays', async ({ page }) => {
  await signIn(page, 'consumer');
  // The page shows no payment section for a job like this, so the customer can neither see nor
  // choose a card. The card with number 99 still has to be sent with the new place, or changing
  // the place would take it off the appointment.
  const job = {
    id: 302,
    jobRequestId: 1302,
    locationId: 1,
    paymentType: 7,
    paymentMethodId: 99,
    startDate: '2099-03-02 09:00:00',
    bookingHours: 1,
  };
  await answer(page, '/job/findjobs', { responseCode: 100, jobs: [job] });
  await page.goto('/appointments/302/change');
  // The heading for the location proves that the page has loaded. Only then does a hidden payment
  // section mean anything.
  await expect(page.getByRole('heading', { name: 'Location Details' })).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Payment' })).toBeHidden();
  await choosePlace(page, '500 Union Street');
  const body = sent(page, '/job/updatejob');
  await update(page).click();
  expect(await body).toMatchObject({ locationId: 2, paymentMethodId: 99 });
});

test('a customer follows the technician on the map until the arrival', async ({ page }) => {
  await page.clock.install();
  await signIn(page, 'consumer');
  await page.goto('/appointments');
  await expect(page.getByText('Marcus is on the way')).toBeVisible();
  const technician = page.getByRole('img', { name: "Marcus' location" });
  await expect(technician).toBeVisible();
  await expectAccessible(page);

  // The page has asked for further positions by itself in the meantime, so the way that is left may be shorter.
  await page.clock.pauseAt(await page.evaluate(() => Date.now() + 1000));
  // The number of rounds is not fixed, since it depends on how far the technician has come. The
  // loop ends with the first position whose status is no longer on the way.
  let isOnTheWay = true;
  while (isOnTheWay) {
    // The wait for the reply is set up first, because moving the clock by ten seconds is what
    // makes the page ask for the next position.
    const trace = page.waitForResponse('**/job/getjobtrace');
    await page.clock.runFor(10_000);
    const { jobStatus } = (await (await trace).json()) as { jobStatus: number };
    isOnTheWay = jobStatus === JOB_STATUS.ENROUTE;
  }
  // The clock was paused for the loop. It has to run again so that the page can go on by itself.
  await page.clock.resume();
  await expect(page.getByText('Marcus has arrived')).toBeVisible();
  await expect(technician).toBeHidden();
  await expect(page.getByRole('img', { name: 'Service location' })).toBeVisible();
});

test('a customer rates a technician, and repeats a comment that was not saved', async ({ page }) => {
  // On a screen this low, the message and the button do not fit into view together, so a message
  // that appears out of sight would be noticed.
  await page.setViewportSize({ width: 390, height: 560 });
  await signIn(page, 'consumer');
  await page.goto('/appointments/401/mechanic/rate');
  const done = page.getByRole('button', { name: 'Done' });
  // The answer stands far above the button. It comes into view each time.
  for (const _ of [1, 2]) {
    await done.click();
    await expect(page.getByText('Please click the stars to rate Marcus.')).toBeInViewport();
    // Scrolling down to the foot of the page takes the message out of view, so the second press
    // has to bring it back.
    await page.getByRole('contentinfo').scrollIntoViewIfNeeded();
  }
  await expectAccessible(page);

  // Clicking a star saves the rating at once, without waiting for the comment or the "Done"
  // button.
  const clicked = sent(page, '/job/rateprovider');
  await page.getByRole('button', { name: '4 stars' }).click();
  expect(await clicked).toEqual({ jobId: 401, rating: 4 });

  await page.getByLabel('Comment').fill('Quick');
  const failure = await answer(page, '/job/rateprovider', { responseCode: 202 });
  await done.click();
  await expect(page.getByText('Something went wrong while submitting your comments.')).toBeVisible();
  await failure.dispose();
  const saved = sent(page, '/job/rateprovider');
  await done.click();
  // The comment is still in the form after the failure, and the rating goes along again with it.
  // The comparison is exact, so no other field may be sent.
  expect(await saved).toEqual({ jobId: 401, rating: 4, comment: 'Quick' });
  await expect(page).toHaveURL('/discounts');
});

test("a visitor reads a technician's page, and a customer also the phone number", async ({ page }) => {
  // Nobody is signed in yet, so this public page may show the reviews but no way back to any
  // appointments.
  await page.goto('/mechanic/dana-whitfield');
  await expect(page.getByRole('heading', { name: 'Dana W' })).toBeVisible();
  await expect(page.getByText('(212 reviews)')).toBeVisible();
  await expect(page.getByRole('link', { name: 'Back to Appointments' })).toBeHidden();
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Last' }).click();
  await expect(page.getByRole('article')).toHaveCount(2);

  await signIn(page, 'consumer');
  // The same technician is reached through the customer's own appointment here, and this page also
  // shows the phone number.
  await page.goto('/appointments/302/mechanic');
  await expect(page.getByText('(12 reviews)')).toBeVisible();
  await expect(page.getByRole('link', { name: '206-555-0161' })).toBeVisible();
  await expect(page).toHaveTitle('Vidadi - Dana - W');
});

test('a customer signs out in another tab while a change is being saved, and nothing more is asked', async ({
  page,
  context,
}) => {
  await signIn(page, 'consumer');
  await page.goto('/appointments/302/change');
  await page.getByLabel('Key Notes').fill('Under the mat');
  // The function that would release the reply is not kept, so the page goes on waiting for the
  // appointment until the session ends.
  await holdReplies(page, '/job/findjobs');
  const asked = collect(page, '/job/findjobs');
  await update(page).click();
  // The save has to have reached this reading of the appointment before the other tab signs out.
  // Otherwise the count below could be right merely because nothing had begun.
  await expect.poll(() => asked).toHaveLength(1);
  await (await context.newPage()).goto('/login');
  await expect(page).toHaveURL('/');
  // The first tab has left the page by now. If the save were still running, it would ask for the
  // appointment again and the count would rise.
  expect(asked).toHaveLength(1);
});
