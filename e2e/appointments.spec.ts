/*
 * Drives the appointments pages in a browser, mostly as a signed-in customer, through the lists,
 * cancellations, photos, receipts and reports. Each test signs in on its own, and many then reach
 * a list through openTab and count its cards through entries. Network trouble is staged with
 * page.route or answer, which has to be in place before the step that sends the request. In the
 * same way, sent, waitForRequest and waitForEvent are started before a click and awaited after it.
 * Promises that a test resolves itself hold a reply back until the page is in the state of
 * interest.
 */
import type { Page } from '@playwright/test';
import {
  answer,
  carryOutAndLose,
  collect,
  expect,
  expectAccessible,
  noticeDialog,
  sent,
  signIn,
  test,
} from './test.ts';

/**
 * A locator is evaluated anew at each use, so the same call gives the present count before and
 * after a cancellation. It takes in whatever panel is on the page, which is why openTab first
 * waits until just one is left.
 */
const entries = (page: Page) => page.getByRole('tabpanel').getByRole('button', { name: 'Vehicle:' });

/**
 * Loads the page anew even if it is open already, so state held in the page is dropped and the
 * lists are fetched again. The test about a new cancellation fee relies on that.
 */
async function openTab(page: Page, name: string): Promise<void> {
  await page.goto('/appointments');
  await page.getByRole('tab', { name }).click();
  // The panel of the former tab is still there for a moment.
  await expect(page.getByRole('tabpanel')).toHaveCount(1);
  // A single panel may still be the former one, so the panel also has to carry the name of the
  // chosen tab.
  await page.getByRole('tabpanel', { name }).waitFor();
}

/**
 * Names match by part of the text, and Playwright refuses to click if two options match, so the
 * reason must fit exactly one of them.
 */
async function chooseReason(page: Page, reason: string): Promise<void> {
  await page.getByRole('combobox', { name: 'Please Select the Reason' }).click();
  await page.getByRole('option', { name: reason }).click();
}

test('a customer cancels an appointment after a first refusal, and reads about the fee', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/appointments');
  await expect(page.getByText('Marcus is on the way')).toBeVisible();
  await expectAccessible(page);
  await page.getByRole('tab', { name: 'Upcoming Jobs' }).click();
  // One cancellation leaves three of these four entries, the number that the cancelling tests
  // check at their end.
  await expect(entries(page)).toHaveCount(4);
  await expectAccessible(page);

  // The refusal is a code in the body of the reply, and it holds until it is disposed of below.
  // The second attempt needs the sandbox's real reply.
  const refusal = await answer(page, '/job/canceljob', { responseCode: 202 });
  await page.getByRole('button', { name: 'Cancel appointment' }).click();
  await chooseReason(page, 'Weather');
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect(page.getByRole('alert')).toContainText('There was a problem cancelling your appointment.');
  await refusal.dispose();

  await page.getByRole('button', { name: 'Cancel appointment' }).click();
  await expect(page.getByText('There is a $50 cancellation fee.')).toBeVisible();
  await chooseReason(page, 'Other');
  const explanation = page.getByRole('textbox', { name: 'Cancellation reason' });
  // Blanks alone do not count as an explanation: the field reports an error and Confirm stays
  // disabled.
  await explanation.fill('  ');
  await expect(page.getByText('Invalid Value')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Confirm' })).toBeDisabled();
  await explanation.fill('Sold the car');
  await expectAccessible(page);

  // Listening starts before the click, since a request that goes out earlier would be missed.
  const request = sent(page, '/job/canceljob');
  await page.getByRole('button', { name: 'Confirm' }).click();
  // The typed text travels in notes, beside the code and the label of the reason. A reason without
  // a text field, such as Weather in a later test, sends null there.
  expect(await request).toEqual({ jobId: 304, reasonCode: 99, reason: 'Other', notes: 'Sold the car' });
  await expect(
    page.getByText('Appointment cancelled. You have been charged a $50 cancellation fee.'),
  ).toBeVisible();
  await expect(entries(page)).toHaveCount(3);
  // The alert of the refused first attempt must not remain beside the message of success.
  await expect(page.getByRole('alert')).toBeHidden();
});

test('a customer reads that an appointment was cancelled although the reply gets lost', async ({ page }) => {
  await signIn(page, 'consumer');
  await openTab(page, 'Upcoming Jobs');
  const cancellations = collect(page, '/job/canceljob');
  await page.route('**/job/canceljob', carryOutAndLose);
  await page.getByRole('button', { name: 'Cancel appointment' }).click();
  await chooseReason(page, 'Weather');
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect(page.getByText('Appointment cancelled.')).toBeVisible();
  await expect(entries(page)).toHaveCount(3);
  // The page has to find out that the cancellation took effect without sending it again. A blind
  // retry would make this two.
  expect(cancellations).toHaveLength(1);
});

test('a customer who has gone on to another page sees no dialog of the former one', async ({ page }) => {
  await signIn(page, 'consumer');
  await openTab(page, 'Upcoming Jobs');
  // Chunks that the page loads by itself must have arrived by now, or the route below could catch
  // one of them instead of the one that the click asks for.
  await page.waitForLoadState('networkidle');
  const { promise: isWanted, resolve: load } = Promise.withResolvers();
  // Only the first matching chunk is held. Later ones pass, so the quotes page can still load its
  // own code.
  await page.route('**/chunk-*.js', (route) => isWanted.then(() => route.continue()), { times: 1 });
  const code = page.waitForRequest('**/chunk-*.js');
  await page.getByRole('button', { name: 'Cancel appointment' }).click();
  // The response is not awaited here: it cannot come before load is called, and the test would
  // hang.
  const loaded = (await code).response();
  await page.getByRole('link', { name: 'Quotes' }).click();
  await expect(page.getByRole('button', { name: 'Delete quote' }).first()).toBeVisible();
  load(null);
  // A request that failed has no response, hence the optional call. Otherwise this waits until the
  // whole chunk has arrived.
  await (await loaded)?.finished();
  await noticeDialog(page);
  // This check passes at once while there is no dialog, so it only tells something after the held
  // chunk has arrived.
  await expect(page.getByRole('dialog')).toBeHidden();
});

test('a customer cancels an appointment in two tabs, and pays only one fee', async ({ page, context }) => {
  await signIn(page, 'consumer');
  const second = await context.newPage();
  const cancellations = collect(second, '/job/canceljob');
  // Both tabs load their lists before either cancels, so the second one still offers the
  // appointment that the first is about to cancel.
  for (const tab of [page, second]) await openTab(tab, 'Upcoming Jobs');
  for (const [tab, outcome] of [
    [page, 'You have been charged a $50 cancellation fee.'],
    [second, 'This appointment was already cancelled.'],
  ] as const) {
    await tab.bringToFront();
    await tab.getByRole('button', { name: 'Cancel appointment' }).click();
    await chooseReason(tab, 'Weather');
    await tab.getByRole('button', { name: 'Confirm' }).click();
    await expect(tab.getByText(outcome)).toBeVisible();
    await expect(entries(tab)).toHaveCount(3);
  }
  // Only the second tab is watched. It has to notice the earlier cancellation before it sends one
  // of its own, so its list of requests stays empty.
  expect(cancellations).toEqual([]);
});

test('a customer reads about a new cancellation fee, and has to confirm again', async ({ page }) => {
  await signIn(page, 'consumer');
  // The handler below reads this variable at every request, so a later assignment changes the next
  // list that is loaded.
  let hoursAhead = 19;
  await page.route('**/job/findjobs', async (route) => {
    const start = new Date(Date.now() + hoursAhead * 3_600_000);
    // The Swedish locale writes year, month and day first and then the time on a 24-hour clock.
    // The zone matters too: 20:00 UTC in summer becomes 13:00 here, whatever zone the test machine
    // has.
    const startDate = start.toLocaleString('sv-SE', { timeZone: 'America/Los_Angeles' });
    const reply = (await (await route.fetch()).json()) as { jobs: readonly object[] };
    // Each job keeps its real fields and gets the same start. At 19 hours ahead the dialog
    // announces a fee, at 21 it does not.
    const jobs = reply.jobs.map((job) => ({ ...job, startDate }));
    await route.fulfill({ json: { ...reply, jobs } });
  });
  await openTab(page, 'Upcoming Jobs');
  await page.getByRole('button', { name: 'Cancel appointment' }).click();
  await expect(page.getByText('There is a $50 cancellation fee.')).toBeVisible();

  // The list says 21 hours, but the sandbox's appointment begins earlier, as if another tab had moved it.
  hoursAhead = 21;
  await openTab(page, 'Upcoming Jobs');
  const cancellations = collect(page, '/job/canceljob');
  await page.getByRole('button', { name: 'Cancel appointment' }).click();
  await chooseReason(page, 'Weather');
  await expect(page.getByText('cancellation fee')).toBeHidden();
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect(page.getByRole('alert')).toContainText('There is a $50 cancellation fee.');
  // The first press on Confirm only brings up the fee and sends nothing. The cancellation goes out
  // with the second press, when the customer has read it.
  expect(cancellations).toEqual([]);
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect(page.getByText('You have been charged a $50 cancellation fee.')).toBeVisible();
});

test('a customer presses several keys while a request is cancelled, which happens once', async ({ page }) => {
  await signIn(page, 'consumer');
  await openTab(page, 'Upcoming Jobs');
  await entries(page).last().click();
  const request = page.getByRole('region').filter({ hasText: 'Appointment confirmed' });
  await request.getByRole('button', { name: 'Cancel appointment' }).click();
  await expect(page.getByText('Are you sure')).toBeVisible();
  // The dialog is known to be open from the line before, so the absence of the fee is not just a
  // matter of timing.
  await expect(page.getByText('cancellation fee')).toBeHidden();

  const bodies: unknown[] = [];
  // The reply waits for this promise, so all the keys below fall into the time in which the
  // request is under way.
  const { promise: keysPressed, resolve: reply } = Promise.withResolvers();
  await page.route('**/job/canceljobrequest', async (route) => {
    // Bodies are recorded before the wait, so a second request would show up even while the first
    // is held.
    bodies.push(route.request().postDataJSON());
    await keysPressed;
    await route.continue();
  });
  await chooseReason(page, 'Weather');
  const confirm = page.getByRole('button', { name: 'Confirm' });
  await expect(confirm).toBeEnabled();
  await confirm.focus();
  await noticeDialog(page);
  // The first Enter confirms. The two later ones must not send the request again, and Escape must
  // not close the dialog while the reply is pending.
  for (const key of ['Enter', 'Enter', 'Escape', 'Enter']) await page.keyboard.press(key);
  await expect(page.getByText('Cancelling Appointment...')).toBeVisible();
  await expect(page.getByText('Are you sure')).toBeVisible();

  reply(true);
  await expect(page.getByText('Appointment cancelled.')).toBeVisible();
  await expect(entries(page)).toHaveCount(3);
  expect(bodies).toEqual([{ jobRequestId: 601, reasonCode: 37, reason: 'Weather', notes: null }]);
});

test('a customer reads that a photo was not saved if the photo store never answers', async ({ page }) => {
  await signIn(page, 'consumer');
  await openTab(page, 'Past Jobs');
  await entries(page).first().click();
  await page.getByRole('button', { name: 'Photo 1' }).click();
  const dialog = page.getByRole('dialog');
  await expect(dialog.getByRole('heading', { name: 'Parked on the left side' })).toBeVisible();
  // The clock has to be replaced before the upload starts, because a timer set earlier would run
  // on real time.
  await page.clock.install();
  // A handler that neither answers nor continues leaves the request pending for good.
  await page.route('**/sandbox/photos/**', () => undefined);
  const upload = page.waitForRequest('**/sandbox/photos/**');
  await dialog.locator('input[type=file]').setInputFiles('public/images/appstore.png');
  await upload;
  // Moves the page's time on by 60,000 ms, one minute, without waiting for it. The page has to
  // give up within that time.
  await page.clock.runFor(60_000);
  await expect(dialog).toContainText('There was a problem uploading your photos.');
});

test('a customer opens the receipt, the report and the photos of a past job', async ({ page }) => {
  await signIn(page, 'consumer');
  await openTab(page, 'Past Jobs');
  await expect(entries(page)).toHaveCount(10);
  // Set up after the first ten jobs are there, so it only meets the request for more.
  const refusal = await answer(page, '/job/findjobs', { responseCode: 202 });
  await page.getByRole('button', { name: 'Load more ...' }).click();
  await expect(page.getByText('Error getting jobs, please try again.')).toBeVisible();
  await refusal.dispose();
  await page.getByRole('button', { name: 'Try again' }).click();
  // The second load adds two jobs to the ten. Nothing is left after that, so the button goes away.
  await expect(entries(page)).toHaveCount(12);
  await expect(page.getByRole('button', { name: 'Load more ...' })).toBeHidden();

  await entries(page).first().click();
  await expect(page.getByRole('link', { name: "Rate Marcus' Service" })).toBeVisible();
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Photo 1' }).click();
  // This locator is used again for the service report, which is why the photo's dialog is closed
  // first.
  const dialog = page.getByRole('dialog');
  // In the dialog this is the second photo: one of an unknown kind comes before it.
  await expect(dialog.getByRole('heading', { name: 'Parked on the left side' })).toBeVisible();
  await dialog.getByRole('button', { name: 'Close' }).click();

  const receipt = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Receipt' }).click();
  expect((await receipt).suggestedFilename()).toBe('vidadi_receipt_401.pdf');

  await page.getByRole('button', { name: 'Service report' }).click();
  await expect(dialog.getByRole('heading', { name: 'Service Report' })).toBeVisible();
});

test('the page stays where a customer reads it when a part of it could not be loaded', async ({ page }) => {
  await signIn(page, 'consumer');
  const failure = Promise.withResolvers<null>();
  // The failure is held back until the customer has scrolled, so that the error message appears
  // while the page is being read.
  await page.route('**/transaction/viewtransactions', async (route) => {
    await failure.promise;
    await route.fulfill({ status: 500, json: {} });
  });
  await openTab(page, 'Past Jobs');
  await entries(page).last().waitFor();
  await page.evaluate(() => scrollTo(0, 300));
  const place = await page.evaluate(() => scrollY);
  // On a page too short to scroll the place would be 0, and the comparison at the end would prove
  // nothing.
  expect(place).toBeGreaterThan(0);
  failure.resolve(null);
  await expect(page.getByText('Error getting cost details for past appointments.')).toBeVisible();
  expect(await page.evaluate(() => scrollY)).toBe(place);
});

test('a customer goes on searching the appointments when the only vehicle loads late', async ({ page }) => {
  await signIn(page, 'consumer');
  const letThrough = Promise.withResolvers<null>();
  // The vehicles arrive only after the first letters are typed. The single one is a Honda, so it
  // cannot be mistaken for what the customer is searching.
  await page.route('**/user/getvehicles', async (route) => {
    await letThrough.promise;
    const vehicles = [{ id: 1, year: 2018, make: 'Honda', model: 'CR-V' }];
    await route.fulfill({ json: { responseCode: 100, vehicles } });
  });
  await page.goto('/appointments');
  await page.getByRole('tab', { name: 'Past Jobs' }).click();
  // Each tab has a field of its own.
  const search = page.getByRole('tabpanel', { name: 'Past Jobs' }).getByLabel('Filter by Vehicle');
  await search.fill('Sub');
  const reply = page.waitForResponse('**/user/getvehicles');
  letThrough.resolve(null);
  await (await reply).finished();
  // Unlike fill, this adds to what the field holds. "Sub" and "aru" give "Subaru" only if the late
  // reply has neither cleared nor replaced the text.
  await search.pressSequentially('aru');
  await expect(search).toHaveValue('Subaru');
});

test('a customer opens a service report by a link', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/appointments/401?jobId=401&serviceReport=true');
  const report = page.getByRole('dialog');
  await expect(report.getByText('Synthetic Oil Change')).toBeVisible();
  await expect(report.getByRole('banner')).toHaveCount(0);
});

test("a fleet user who opens the customers' appointments is led to those of the fleet", async ({ page }) => {
  await signIn(page, 'fleetMaster');
  await page.goto('/appointments?active=true&jobId=501');
  // The query has to survive the redirect, so that the link still points to the same job.
  await expect(page).toHaveURL('/fleet/appointments/active?active=true&jobId=501');
});

test('a customer sees empty lists if the backend sends null', async ({ page }) => {
  await signIn(page, 'newConsumer');
  // The lists are null although the code is that of a normal reply, so the page must show its text
  // for empty lists and not an error.
  await answer(page, '/job/findjobs', { responseCode: 100, jobs: null, providers: null });
  await answer(page, '/job/findjobrequests', { responseCode: 100, jobRequests: null });
  await page.goto('/appointments');
  await expect(page.getByText("don't have any").first()).toBeVisible();
  await page.goto('/quotes');
  await expect(page.getByText("don't have any").first()).toBeVisible();
});

test.describe('in the former Edge', () => {
  // Only the user agent changes, not the browser engine. The test covers what the page does when
  // it reads this string.
  test.use({ userAgent: 'Mozilla/5.0 (X11; Linux x86_64) Chrome/70.0.0.0 Safari/537.36 Edge/18.18363' });

  test('a customer sees shorter lists without a filter', async ({ page }) => {
    await signIn(page, 'consumer');
    await openTab(page, 'Upcoming Jobs');
    // One appointment, and one request.
    await expect(entries(page)).toHaveCount(2);
    const loadMore = page.getByRole('button', { name: 'Load more ...' });
    await loadMore.first().click();
    // Waiting for the third entry keeps the next press from coming before the first one has taken
    // effect.
    await expect(entries(page)).toHaveCount(3);
    // The last press makes the button disappear. The keyboard goes on at the first new entry.
    await loadMore.click();
    // Counting starts at 0, so this is the third entry.
    await expect(entries(page).nth(2)).toBeFocused();
    await expect(page.getByRole('combobox', { name: 'Vehicle' })).toBeHidden();
  });
});
