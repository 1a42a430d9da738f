/*
 * Checks that pages stay usable while a backend reply is missing, and that a reply which comes
 * late doesn't undo what the person has done meanwhile. The usual path is to hold a reply, install
 * a fake clock, open the page, move that clock past the page's wait, act, and then release the
 * reply and look at the result. A hold has to be in place before the page sends the request, and
 * listeners have to be set up before the step that triggers them. openWithout bundles this opening
 * for a whole path, and openWithoutActiveJobs does so for one kind of request among several to the
 * same path.
 */
import type { Page } from '@playwright/test';
import type { accounts } from '../sandbox/accounts.ts';
import { openConfirm } from './open-confirm.ts';
import { expect, holdReplies, noticeDialog, signIn, test } from './test.ts';

/**
 * The number that openWithoutActiveJobs looks for in a request's statuses, to tell the list it
 * keeps back from the other lists.
 */
const EN_ROUTE = 4;

/** Opens a page without one of its replies, and lets the time pass that the page waits for it. */
async function openWithout(page: Page, path: string, address: string): Promise<() => void> {
  // The hold and the fake clock both come before the navigation. A request that has gone out can't
  // be held any more, and timers that the page started on the real clock wouldn't move with
  // runFor.
  const release = await holdReplies(page, path);
  await page.clock.install();
  // Listening starts before goto, because the request may go out while goto is still waiting for
  // the page to load.
  const asked = page.waitForRequest(`**${path}`);
  await page.goto(address);
  await asked;
  // Fires the page's timers for five seconds without a real wait. Doing so before the request was
  // seen could spend the time before the page has begun to count it.
  await page.clock.runFor(5_000);
  return release;
}

/**
 * One row for each test: where to go, who signs in (null for a visitor), which request stays
 * without a reply, and a text that has to be there and free to press all the same. In the third
 * row the garage must show 'Action Required (1)' although getquote is silent.
 */
const pages: readonly [
  address: string,
  account: keyof typeof accounts | null,
  missing: string,
  usable: string,
][] = [
  ['/appointments', 'consumer', '/transaction/viewtransactions', 'Price breakdown'],
  ['/quotes', 'consumer', '/transaction/getquote', 'Delete quote'],
  ['/garage?vehicleId=5', 'inspected', '/transaction/getquote', 'Action Required (1)'],
  ['/fleet/vehicles', 'fleetMaster', '/user/getminions', 'Van 1'],
  ['/fleet/appointments', 'fleetMaster', '/job/findjobrequests', 'Van 2'],
  ['/p/wardellewarranty', null, '/user/getlandingpagedetail', 'Next'],
];

for (const [address, account, missing, usable] of pages)
  test(`people can use ${address} while ${missing} has no answer`, async ({ page }) => {
    // Signing in comes before the hold and the fake clock, so it gets its replies and runs in real
    // time.
    if (account) await signIn(page, account);
    // The release function is dropped on purpose of the test: the reply stays away until the end,
    // so the text can't owe its appearance to it.
    await openWithout(page, missing, address);
    // A slow machine may begin to wait only after the time has passed.
    const isShown = () => page.getByText(usable).first().isVisible();
    // isVisible answers at once and doesn't wait, so every attempt first moves the page's clock
    // one more second and then looks again.
    await expect.poll(() => page.clock.runFor(1_000).then(isShown)).toBe(true);
    // The press would fail if something covered the text.
    await page.getByText(usable).first().click({ trial: true, timeout: 10_000 });
  });

test('a customer describes the place of an appointment before all places are known, and the text stays', async ({
  page,
}) => {
  await signIn(page, 'consumer');
  // A second hold beside the one in openWithout, also set before the navigation. Places and cards
  // are both missing while the notes are typed.
  const releasePlaces = await holdReplies(page, '/user/getlocations');
  const releaseCards = await openWithout(page, '/transaction/getpaymentmethods', '/appointments/302/change');
  const notes = page.getByLabel('Location Notes');
  await notes.fill('Behind the blue gate');
  releasePlaces();
  releaseCards();
  // The card's digits and, below, the two places prove that both late replies have reached the
  // form. Checking the notes earlier could pass before anything had a chance to overwrite them.
  await expect(page.getByRole('combobox', { name: 'Payment Method' })).toContainText('4242');
  await page.getByRole('combobox', { name: 'Your Locations' }).click();
  await expect(page.getByRole('option')).toHaveCount(2);
  // Closes the list of places without choosing one, since a choice could itself change the notes.
  await page.keyboard.press('Escape');
  await expect(notes).toHaveValue('Behind the blue gate');
});

test('a customer chooses a vehicle while the account is loading, and it stays chosen', async ({ page }) => {
  await signIn(page, 'consumer');
  // The account is held only after signIn, which may need the same reply.
  const release = await openWithout(page, '/user/getuser', '/book');
  const vehicle = page.getByRole('combobox').first();
  await vehicle.click();
  await page.getByRole('option', { name: /Outback/ }).click();
  // Set up before the release, or the response could slip past. Awaiting it makes sure that the
  // account has arrived after the vehicle was chosen and before Next is pressed.
  const renewed = page.waitForResponse('**/user/getuser');
  release();
  await renewed;
  await page.getByRole('button', { name: 'Next' }).click();
  await expect(page.getByRole('complementary').last()).toContainText('128,900');
});

test('a customer changes the card on the last page while the list of cards is loading', async ({ page }) => {
  await signIn(page, 'consumer');
  await openConfirm(page);
  // The hold comes after openConfirm, so the way to the last page isn't slowed by it. The reload
  // then asks for the cards anew, and that request is the one kept back.
  const release = await holdReplies(page, '/transaction/getpaymentmethods');
  const asked = page.waitForRequest('**/transaction/getpaymentmethods');
  // These steps are the same as in openWithout, but with a reload in place of goto, so that the
  // page under test is the one that openConfirm has reached.
  await page.clock.install();
  await page.reload();
  await asked;
  await page.clock.runFor(5_000);
  await page.getByRole('button', { name: 'Edit Payment' }).click();
  const list = page.getByRole('combobox', { name: 'Your Payment Methods' });
  await list.click();
  await page.getByRole('option', { name: '5100' }).click();
  // The card is chosen before the list arrives and saved after it. The payment group must still
  // tell 5100, so the late list may not put another card in its place.
  const loaded = page.waitForResponse('**/transaction/getpaymentmethods');
  release();
  await loaded;
  await page.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('group', { name: 'Payment', exact: true })).toContainText('5100');
});

test("a visitor waits for the vehicle of a link, and doesn't have to enter it", async ({ page }) => {
  const release = await holdReplies(page, '/user/lookupvehicle');
  await page.clock.install();
  const asked = page.waitForRequest('**/user/lookupvehicle');
  await page.goto('/book/newuser?license=KRT5120&state=WA');
  await asked;
  await page.clock.runFor(5_000);
  // The zip code can be filled in without the vehicle. It's the press on Next that has to wait for
  // the look-up, with a status text and a disabled button.
  await page.getByLabel('Enter your zip code').fill('98101');
  await page.getByRole('button', { name: 'Next' }).click();
  await expect(page.getByRole('status').filter({ hasText: 'looking up your vehicle' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Next' })).toBeDisabled();
  release();
  // The make was not typed by the visitor. It has to come from the released reply for the plate
  // and state in the address.
  await expect(page.getByRole('combobox', { name: 'Make' })).toHaveText('Jeep');
});

test('a visitor loads a failed offer again, and its partner is credited', async ({ page }) => {
  // With times set to 1 the route ends after one aborted request, so 'Try again' reaches the
  // backend.
  await page.route('**/user/getlandingpagedetail', (route) => route.abort(), { times: 1 });
  await page.goto('/p/wardellewarranty');
  await page.getByRole('dialog').getByRole('button', { name: 'Try again' }).click();
  // Polls, because the press returns before the repeated request is answered and the value is
  // stored.
  await expect.poll(() => page.evaluate(() => localStorage.getItem('referrerId'))).toBe('73');
});

test("a customer who has left a partner's page isn't welcomed to it any more", async ({ page }) => {
  await signIn(page, 'consumer');
  // Three signals between the route and the test: asked says that the welcome's script is on its
  // way, released lets it go on, and loaded says that the page has been given it.
  const asked = Promise.withResolvers();
  const released = Promise.withResolvers();
  const loaded = Promise.withResolvers();
  // The script is recognised by a text inside it, so every chunk is fetched first and then
  // searched for 'Get Started'. The others are passed on without a wait.
  await page.route('**/chunk-*.js', async (route) => {
    const response = await route.fetch();
    const isWelcome = (await response.text()).includes('Get Started');
    if (isWelcome) {
      asked.resolve(null);
      await released.promise;
    }
    await route.fulfill({ response });
    if (isWelcome) loaded.resolve(null);
  });
  await page.goto('/p/riviva');
  await asked.promise;
  await page.getByRole('link', { name: 'Quotes' }).click();
  // The quotes must be on screen before the script is released. Otherwise the customer might not
  // have left the partner's page yet, and a welcome would be right.
  await expect(page.getByRole('button', { name: 'Delete quote' }).first()).toBeVisible();
  released.resolve(null);
  await loaded.promise;
  // toBeHidden passes at once when no dialog is there yet, so the check comes after loaded and
  // this call.
  await noticeDialog(page);
  await expect(page.getByRole('dialog')).toBeHidden();
});

test("a customer whose request is known late doesn't begin a second one by the dealer's link", async ({
  page,
}) => {
  await signIn(page, 'consumer');
  const release = await openWithout(page, '/job/findjobs', '/riviva');
  // Together with the five seconds in openWithout, the page has waited seven seconds on its own
  // clock when the list comes. It must still lead to the quotes then.
  await page.clock.runFor(2_000);
  release();
  await expect(page).toHaveURL('/quotes');
});

/** Opens the appointments without those under way. Their list comes once the returned function is called. */
async function openWithoutActiveJobs(page: Page): Promise<() => void> {
  await signIn(page, 'consumer');
  // The promise stands for the permission to send. Once resolved it stays so, and later requests
  // for the same list pass without a wait.
  const { promise: isWanted, resolve } = Promise.withResolvers<null>();
  await page.route('**/job/findjobs', async (route) => {
    // A body without statuses counts as an empty list, and its request isn't held.
    const { statuses = [] } = route.request().postDataJSON() as { statuses?: readonly number[] };
    // Lists of several kinds share this path, so holdReplies on the whole path would stop them
    // all. A request for [4] waits here, while one without 4 goes straight on.
    if (statuses.includes(EN_ROUTE)) await isWanted;
    await route.continue();
  });
  await page.clock.install();
  await page.goto('/appointments');
  // The locator matches the tab only while it is selected, so being visible also means that this
  // tab is the open one.
  const upcoming = page.getByRole('tab', { name: 'Upcoming Jobs', selected: true });
  await expect.poll(() => page.clock.runFor(1_000).then(() => upcoming.isVisible())).toBe(true);
  return () => resolve(null);
}

test('a customer sees that the technician is on the way, also if that list comes late', async ({ page }) => {
  const release = await openWithoutActiveJobs(page);
  release();
  await expect(page.getByText('Marcus is on the way')).toBeVisible();
});

test('a customer opens a tab with the keyboard, and it stays open when another list comes late', async ({
  page,
}) => {
  const release = await openWithoutActiveJobs(page);
  // The arrow key and Enter are both pressed, so the tab is opened by hand and not by the page's
  // own choice, which the late list might otherwise change.
  await page.getByRole('tab', { name: 'Upcoming Jobs' }).press('ArrowRight');
  await page.keyboard.press('Enter');
  const past = page.getByRole('tab', { name: 'Past Jobs', selected: true });
  await expect(past).toBeVisible();
  const loaded = page.waitForResponse('**/job/findjobs');
  release();
  // waitForResponse settles when the headers are there, and finished waits for the body too. The
  // extra second on the fake clock then lets the page's timers act on the list before the tab is
  // checked a second time.
  await (await loaded).finished();
  await page.clock.runFor(1_000);
  await expect(past).toBeVisible();
});
