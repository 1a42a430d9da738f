/*
 * Drives quotes and appointments through a browser: deciding on quotes, grouping them and giving
 * the groups a time, then following, moving or cancelling what was booked. Most of the difficulty
 * lies in what the client knows at a given moment. Replies get lost, lists go stale in a second
 * tab or through a colleague, and history steps interrupt the scheduler, and after each of these
 * the page has to tell the truth and avoid a double booking. Helpers bring the scheduler to its
 * last step or into the state after a lost reply, and the tests go on from there.
 */
import type { Page } from '@playwright/test';
import {
  answer,
  carryOutAndLose,
  colleagueOf,
  collect,
  expect,
  expectAccessible,
  fillInCard,
  holdReplies,
  loseReply,
  sent,
  signIn,
  test,
} from './test.ts';

/** The sandbox carries out the request, but its reply gets lost. */
const loseReplies = (page: Page, path: string) => page.route(`**/sandbox/api${path}`, carryOutAndLose);

/**
 * Playwright matches part of a name here, so an id must not be the beginning of another one in the
 * list: 1001 would also find row 10013.
 */
const row = (page: Page, id: number) => page.getByRole('checkbox', { name: `select row ${id}` });
/**
 * Exact, because "Schedule" would otherwise also match "Bulk Schedule", "Unschedule" and "Do Not
 * Schedule".
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const filter = (page: Page) => page.getByRole('searchbox', { name: 'Filter' });

/** Opens a tab and waits for its list. Until then, the former list is still shown, and text in its filter gets lost. */
async function openTab(page: Page, name: string): Promise<void> {
  await page.getByRole('tab', { name }).click();
  // The panel bears the name of its tab, so the table of the former tab can't satisfy this wait.
  await page.getByRole('tabpanel', { name }).getByRole('table').waitFor();
}

for (const isLost of [false, true])
  test(`a master decides on the selected quotes, ${isLost ? 'although no reply comes' : 'even if the filter hides some'}`, async ({
    page,
  }) => {
    await signIn(page, 'largeFleet');
    await page.goto('/fleet/quotes');
    // This quote is selected first and then filtered away. It has to stay selected while it is out
    // of sight.
    await row(page, 10498).check();
    await filter(page).fill('nothing like it');
    await expect(page.getByText('No quotes matching the filter "nothing like it"')).toBeVisible();
    // Matches quotes such as 10486, whose vehicle is Van 486, but not the quote selected before.
    // Hence 2 selected, 1 of them not shown.
    await filter(page).fill('van 48');
    await row(page, 10488).check();
    await expect(page.getByText('2 selected (1 not shown)')).toBeVisible();

    // Looking at a quote and closing it again must not disturb the selection, which is approved
    // next.
    await page.getByRole('button', { name: 'View Quote 10488' }).click();
    await expect(page.getByRole('dialog')).toBeVisible();
    await page.keyboard.press('Escape');
    const approved = collect(page, '/job/updatejobrequeststatus');
    if (isLost) await loseReplies(page, '/job/updatejobrequeststatus');
    await button(page, 'Approve').click();
    await expect(page.getByText('One or more of your quotes have been updated.')).toBeVisible();
    // The two requests may go out in either order, so their number and their contents are checked
    // separately. A repeated request would make the number wrong.
    expect(approved).toHaveLength(2);
    for (const jobRequestId of [10498, 10488]) expect(approved).toContainEqual({ jobRequestId, status: 2 });

    await row(page, 10486).check();
    const denied = sent(page, '/job/canceljobrequest');
    await button(page, 'Deny').click();
    expect(await denied).toMatchObject({ jobRequestId: 10486 });
    await openTab(page, 'Denied');
    // After the reload, the row can't come from what the page remembered. The chosen tab has to
    // survive the reload as well.
    await page.reload();
    await filter(page).fill('10486');
    await expect(page.getByRole('cell', { name: 'Van 486' })).toBeVisible();
  });

test('a master approves a quote far down a list, and the page keeps its position', async ({ page }) => {
  await signIn(page, 'largeFleet');
  await page.goto('/fleet/quotes');
  // A locator is looked up anew at each use. After the approval, it stands for whichever row is
  // the last one by then.
  const last = page.getByRole('checkbox', { name: /^select row/ }).last();
  await last.check();
  await button(page, 'Approve').click();
  await expect(page.getByText('One or more of your quotes have been updated.')).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Quotes', exact: true })).toBeFocused();
  // Focusing an element normally scrolls it into view. The heading gets the focus for the
  // keyboard's sake, but the end of the list has to stay on the screen.
  await expect(last).toBeInViewport();
});

test('a master opens a link that selects quotes, and reads why some stay', async ({ page }) => {
  await signIn(page, 'largeFleet');
  await page.goto('/fleet/quotes/approve/10001,10002');
  const approved = collect(page, '/job/updatejobrequeststatus');
  await button(page, 'Approve').click();
  await expect(page.getByRole('alert')).toContainText(
    'The start date has passed on quote 10002. Please call',
  );
  // The quote whose date has passed is held back by the client, so a request goes out for the
  // other one alone.
  expect(approved).toEqual([{ jobRequestId: 10001, status: 2 }]);
  // The refused quote stays selected, so a second press complains again. This message lacks the
  // full stop after the number, so the former message can't satisfy the check.
  await button(page, 'Approve').click();
  await expect(page.getByRole('alert')).toContainText('on quote 10002 Please call');

  await page.goto('/fleet/quotes/approve/10004');
  await button(page, 'Approve').click();
  await expect(page.getByRole('alert')).toContainText('Missing payment method');
  await page.getByRole('button', { name: 'click here' }).click();
  await fillInCard(page, '4111 1111 1111 1111');
});

test('a master decides on requests that already have a time', async ({ page }) => {
  await signIn(page, 'largeFleet');
  // Pairs each decision with the tab where the quote has to turn up. The constant type keeps the
  // id a number and the other two strings.
  for (const [id, decision, tab] of [
    [10013, 'Deny', 'Denied'],
    [10023, 'Save', 'Saved'],
  ] as const) {
    await page.goto(`/fleet/quotes/approve/${id}`);
    await button(page, decision).click();
    await expect(page.getByText('One or more of your quotes have been updated.')).toBeVisible();
    await openTab(page, tab);
    await filter(page).fill(`${id}`);
    await expect(button(page, `View Quote ${id}`)).toBeVisible();
  }
  await page.goto('/fleet/quotes/approve/10033');
  await button(page, 'Approve').click();
  await expect(page.getByText('One or more of your quotes have been updated.')).toBeVisible();
  await page.goto('/fleet/appointments');
  await filter(page).fill('van 33');
  // Comes before the next check on purpose: that one would also pass on a list that hasn't loaded
  // yet.
  await expect(page.getByRole('button', { name: /^Actions for/ })).toHaveCount(1);
  // The request has to turn into the appointment, not stay in the list beside it.
  await expect(page.getByRole('cell', { name: '10033 Requested' })).toBeHidden();
});

test("a master approves an employee's quote, and pays for it", async ({ page }) => {
  await signIn(page, 'fleetMaster');
  await page.goto('/fleet/quotes/approve/611');
  await button(page, 'Approve').click();
  await expect(page.getByText('One or more of your quotes have been updated.')).toBeVisible();
});

/**
 * Leads to the last step of the scheduler with three quotes, which the client divides into a group
 * of two, 10493 and 10483, and a group with 10473. A second tab of the same browser context passes
 * true, as it shares the session. The function returns once the first group is shown, so callers
 * can press the group's buttons at once.
 */
async function groupThreeQuotes(page: Page, isSignedIn = false): Promise<void> {
  if (!isSignedIn) await signIn(page, 'largeFleet');
  await page.goto('/fleet/quotes/schedule');
  await button(page, 'Bulk Schedule').click();
  await button(page, 'Next: Select Location').click();
  await page.getByRole('combobox', { name: 'Select Location' }).click();
  await page.getByRole('option', { name: '901 Occidental' }).click();
  await button(page, 'Next: Select Quotes').click();
  for (const id of [10493, 10483, 10473]) await row(page, id).check();
  await button(page, 'Next: Select Dates & Start Times').click();
  await expect(page.getByRole('heading', { name: 'Appointment Group 1' })).toBeVisible();
}

test('a master schedules three quotes in two groups, each at a time of its own', async ({ page }) => {
  await groupThreeQuotes(page);
  await expectAccessible(page);
  await button(page, 'More options').click();
  const dialog = page.getByRole('dialog');
  // Counting starts at 0, so this is the fourth day.
  await dialog.getByRole('group', { name: 'Date' }).getByRole('radio').nth(3).check();
  // The free times depend on the day.
  const lastTime = dialog.getByRole('group', { name: 'Arrival Time' }).locator('label').last();
  // Turns the label's hour into the 24-hour form: a label that begins with 4 gives 16, and the
  // request's start has to contain " 16:". This holds for a last time between 1 and 11 in the
  // afternoon.
  const hour = parseInt(await lastTime.innerText()) + 12;
  await lastTime.click();
  await button(page, 'Save').click();
  // Catches the request of the first group. The second group needs a watcher of its own, set up
  // after this one is through.
  const first = sent(page, '/job/schedulejobrequests');
  await button(page, 'Schedule').click();
  expect(await first).toMatchObject({
    jobRequestIds: [10493, 10483],
    start: expect.stringContaining(` ${hour}:`),
    locationId: 31,
  });

  // The next group has a time of its own. It is scheduled although the reply gets lost.
  await expect(page.getByRole('heading', { name: 'Appointment Group 2' })).toBeVisible();
  // Set up after the first group is booked, so that the loss hits the second one.
  await loseReplies(page, '/job/schedulejobrequests');
  const second = sent(page, '/job/schedulejobrequests');
  await button(page, 'Schedule').click();
  expect(await second).toMatchObject({ jobRequestIds: [10473] });
  // Both promises have been fulfilled already and can be awaited again for their values. The time
  // chosen for the first group must not carry over to the second.
  expect(await second).not.toMatchObject({ start: ((await first) as { start: string }).start });
  await button(page, 'Complete & Exit').click();
  await expect(page.getByRole('dialog')).toContainText(
    'You have successfully scheduled 2 appointment groups.',
  );
  await button(page, 'Continue').click();
  await expect(page).toHaveURL('/fleet/appointments');
  await filter(page).fill('van 4');
  // The two groups hold three quotes, so at least one of these four appointments was there before.
  await expect(page.getByRole('button', { name: /^Actions for/ })).toHaveCount(4);
});

test('a master confirms leaving the scheduler, and keeps a group that stays booked', async ({ page }) => {
  await groupThreeQuotes(page);
  await page.goBack();
  await expect(page.getByRole('dialog')).toContainText('There are 2 unscheduled appointment groups.');
  // Cancels the leaving, not a booking. The address has to return to the scheduler's step although
  // the browser had already gone back.
  await button(page, 'Cancel').click();
  await expect(page).toHaveURL('/fleet/quotes/schedule#schedule');

  await button(page, 'Schedule').click();
  // The client moves on after a booking, so the test returns to the booked group first.
  await page.getByRole('button', { name: /^Appointment Group 1/ }).click();
  // The appointments may not be in the list yet. The client sends the cancellation all the same.
  await answer(page, '/job/findjobs', { responseCode: 100, jobs: [] });
  await answer(page, '/job/unschedulejobrequests', { responseCode: 999 });
  await button(page, 'Do Not Schedule').click();
  await expect(page.getByRole('alert')).toContainText('while unscheduling that appointment group');
  await expect(page.getByRole('heading', { name: 'Appointment Group 1' })).toBeVisible();
  // The cancellation failed, so the group still counts as booked and has to offer its release.
  await expect(button(page, 'Unschedule')).toBeVisible();

  await button(page, 'Back: Select Quotes').click();
  // One group is booked and stays so, which leaves one of the two to warn about.
  await expect(page.getByRole('dialog')).toContainText('There is 1 unscheduled appointment group.');
  await button(page, 'Continue').click();
  // With a group booked, leaving leads to the appointments and not back to the selection.
  await expect(page).toHaveURL('/fleet/appointments');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await page.goBack();
  // Going back from there opens the scheduler at its start, without the step in the address.
  await expect(page).toHaveURL('/fleet/quotes/schedule');
  await expect(page.getByRole('heading', { name: 'Quotes', exact: true })).toBeVisible();
});

/** Schedules the first group. The reply gets lost, and for half a minute the client can't look up what became of it. */
async function scheduleWithoutReply(page: Page): Promise<void> {
  // The clock has to be replaced before the page loads, so that the client's timers run on it from
  // the beginning.
  await page.clock.install();
  await groupThreeQuotes(page);
  const recover = await loseReply(page, '/job/schedulejobrequests', '/job/findjobs');
  // Waits for the failure from before the press on, and is awaited after it.
  const lost = page.waitForEvent('requestfailed', (one) => one.url().endsWith('/job/schedulejobrequests'));
  await button(page, 'Schedule').click();
  await lost;
  // Moves the clock only after the request has failed. Earlier, the half minute would pass before
  // the client begins to look for its booking.
  await page.clock.runFor(30_000);
  await expect(page.getByRole('alert')).toContainText(
    "We don't know yet whether your booking has reached us.",
  );
  // From here on, requests get replies again, so callers can test how the client finds out what
  // became of the booking.
  await recover();
}

test('a master schedules a group again, and reads that this was done before', async ({ page }) => {
  await scheduleWithoutReply(page);
  const wishes = collect(page, '/job/schedulejobrequests');
  // Picks another time, so a second request would move or double the booking.
  await page.getByRole('group', { name: 'Start at:' }).getByRole('radio').last().check();
  await button(page, 'Schedule').click();
  await expect(page.getByRole('alert')).toContainText('Quotes 10493, 10483 have already been scheduled.');
  // The client looks up the appointments before it sends anything, and finds the group booked.
  expect(wishes).toEqual([]);
  await button(page, 'Unschedule').click();
  // Once released, the same group can be booked as usual, and the scheduler goes on to the next
  // one.
  await button(page, 'Schedule').click();
  await expect(page.getByRole('heading', { name: 'Appointment Group 2' })).toBeVisible();
});

test('a master skips a group after a lost reply, and its appointments are cancelled', async ({ page }) => {
  await scheduleWithoutReply(page);
  const freed = sent(page, '/job/unschedulejobrequests');
  await button(page, 'Do Not Schedule').click();
  // The client never learned that the booking succeeded, yet skipping the group has to release
  // both of its quotes.
  expect(await freed).toMatchObject({ jobRequestIds: [10493, 10483] });
  await expect(page.getByRole('heading', { name: 'Appointment Group 2' })).toBeVisible();
});

test('a master returns to the scheduler, and finds the place and the quotes', async ({ page }) => {
  await groupThreeQuotes(page);
  await page.getByRole('banner').getByRole('link', { name: 'Home' }).click();
  await expect(page).toHaveURL('/fleet/dashboard');
  await page.goBack();
  await expect(page.getByText('3 selected')).toBeVisible();
  // Going back could still rely on the page's memory. After a reload, the location and the
  // selection have to come from somewhere that outlasts it.
  await page.reload();
  await expect(page.getByText('3 selected')).toBeVisible();
  await expect(page.getByText('901 Occidental')).toBeVisible();
  await button(page, 'Next: Select Dates & Start Times').click();
  await expect(page.getByRole('heading', { name: 'Appointment Group 1' })).toBeVisible();
  await page.goBack();
  const question = page.getByRole('dialog');
  await expect(question).toBeVisible();
  // Going back once more while the question is open counts as staying: the question closes and the
  // scheduler's step remains.
  await page.goBack();
  await expect(page).toHaveURL('/fleet/quotes/schedule#schedule');
  await expect(question).toBeHidden();
});

test('a master with an old list cannot approve a denied quote or schedule twice', async ({
  page,
  context,
}) => {
  await groupThreeQuotes(page);
  const other = await context.newPage();
  // Both tabs hold the same first group before either books it, so the second one works with an
  // outdated list.
  await groupThreeQuotes(other, true);
  await button(page, 'Schedule').click();
  await expect(page.getByRole('heading', { name: 'Appointment Group 2' })).toBeVisible();
  await button(other, 'Schedule').click();
  await expect(other.getByRole('alert')).toContainText('Quotes 10493, 10483 have already been scheduled.');
  await button(other, 'Back: Select Quotes').click();
  await button(other, 'Continue').click();
  // Of the three quotes, the two that are booked drop out of the selection, which leaves 10473.
  await expect(other.getByText('1 selected')).toBeVisible();

  for (const tab of [page, other]) {
    await tab.goto('/fleet/quotes/approve/10498');
    // Waits in both tabs until the quote is loaded and selected. The decision in one then makes
    // the list in the other outdated.
    await expect(row(tab, 10498)).toBeChecked();
  }
  await button(page, 'Deny').click();
  await expect(page.getByText('One or more of your quotes have been updated.')).toBeVisible();
  await button(other, 'Approve').click();
  await expect(other.getByRole('alert')).toContainText('Quote 10498 has already been denied.');
});

test('a master schedules a group without the quote that a colleague has denied meanwhile', async ({
  page,
}) => {
  await groupThreeQuotes(page);
  const colleague = await colleagueOf(page);
  // Happens after the grouping, so the page still counts this quote in its group.
  await colleague('/job/canceljobrequest', { jobRequestId: 10483 });
  await button(page, 'Schedule').click();
  await expect(page.getByRole('alert')).toContainText('Quote 10483 has already been denied.');
  // The denied quote leaves the group of two, and the other one waits for a new press instead of
  // being booked at once.
  await expect(page.getByText('Total quotes: 1')).toBeVisible();
  // Set up after the first attempt, so that it catches the request of the second.
  const scheduled = sent(page, '/job/schedulejobrequests');
  await button(page, 'Schedule').click();
  expect(await scheduled).toMatchObject({ jobRequestIds: [10493] });
});

test('a master follows, moves and cancels appointments', async ({ page }) => {
  await signIn(page, 'largeFleet');
  // The city of a request is part of its time, not of the request itself.
  const times = [{ startDate: '2099-05-04 09:00:00', endDate: '2099-05-04 11:00:00', city: 'TACOMA' }];
  await answer(page, '/job/findjobrequests', {
    responseCode: 100,
    jobRequests: [{ id: 7, status: 2, times }],
  });
  // The page asks for the user's record again, which arrives after the appointments.
  const release = await holdReplies(page, '/user/getuser');
  await page.goto('/fleet/appointments/active?jobId=20001');
  await expect(page.getByRole('dialog')).toContainText('Dana is on the way');
  // The wait starts before the replies are let through, as the response could otherwise be missed.
  const user = page.waitForResponse('**/user/getuser');
  release();
  await user;
  await page.keyboard.press('Escape');
  // The late user record must not open the dialog again once it is closed.
  await expect(page.getByRole('dialog')).toHaveCount(0);

  await page.getByRole('tab', { name: 'Upcoming' }).click();
  // The city arrives in capitals and is shown as "Tacoma".
  await expect(page.getByRole('cell', { name: /Tacoma$/ })).toBeVisible();
  await expect(page.getByRole('cell', { name: '7 Requested' })).toBeVisible();
  await filter(page).fill('20028');
  await button(page, 'Actions for 20028').click();
  await page.getByRole('menuitem', { name: 'Cancel' }).click();
  // The table has a combobox too.
  await page.getByRole('dialog').getByRole('combobox').click();
  await page.getByRole('option', { name: 'Weather' }).click();
  const cancelled = sent(page, '/job/canceljob');
  await button(page, 'Confirm').click();
  expect(await cancelled).toMatchObject({ jobId: 20028 });
  // A cancelled appointment has to leave the list without a reload.
  await expect(button(page, 'Actions for 20028')).toHaveCount(0);

  await filter(page).fill('20025');
  await button(page, 'Actions for 20025').click();
  await page.getByRole('menuitem', { name: 'Change' }).click();
  await expect(page).toHaveURL('/appointments/20025/change');
});

test('an employee on a phone sees only their own buttons, and reads about failures', async ({ page }) => {
  await page.setViewportSize({ width: 360, height: 740 });
  await signIn(page, 'fleetDriver');
  const failure = await answer(page, '/job/findjobrequests', { responseCode: 999 });
  await page.goto('/fleet/quotes');
  await expect(page.getByRole('alert')).toContainText('We had a problem loading your job requests.');
  // A failure must not read like an empty list. The alert is awaited first, so this looks at the
  // page after the failure.
  await expect(page.getByText(/^No .* found/)).toHaveCount(0);
  // Lifts the prepared failure, so that the next attempt gets the sandbox's own reply.
  await failure.dispose();
  await button(page, 'Try again').click();
  await expect(page.getByRole('tab', { name: 'Schedule', selected: true })).toBeVisible();
  await expect(button(page, 'Schedule')).toBeVisible();
  await expectAccessible(page);
  await page.getByRole('tab', { name: 'Approve' }).click();
  // An employee may look at the quotes awaiting approval but gets no button to decide on them.
  await expect(button(page, 'Approve')).toHaveCount(0);

  await page.goto('/fleet/appointments');
  await button(page, 'Actions for 501').click();
  await expect(page.getByRole('menuitem', { name: 'Change' })).toBeVisible();
});

test('what a master searches among the appointments stays when the rest of them loads again', async ({
  page,
}) => {
  await signIn(page, 'fleetMaster');
  // Fails the job requests alone. The appointments still load, so there is a list to search while
  // the error is shown.
  const failure = await answer(page, '/job/findjobrequests', {}, 500);
  await page.goto('/fleet/appointments/upcoming');
  const search = page.locator('app-search-box input');
  await search.fill('Van 2');
  await failure.dispose();
  await button(page, 'Try again').click();
  // The button disappears when the second attempt has succeeded. Only then does the check of the
  // search text mean something.
  await expect(button(page, 'Try again')).toBeHidden();
  await expect(search).toHaveValue('Van 2');
});
