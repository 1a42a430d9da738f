/*
 * Checks that a customer ends up with the bookings that were asked for, and no others, when
 * replies are late or lost, sessions end, tabs compete or keys are pressed too often. Each test
 * starts signed in, and most go to the Confirm step with openConfirm(). They record requests to
 * the booking endpoint before pressing the button and compare that record at the end. Routes that
 * wait for a promise fix the order of events, so that a test can act while a request is still
 * open.
 */
import type { Page } from '@playwright/test';
import { accounts } from '../sandbox/accounts.ts';
import { goOnToConfirm, openConfirm } from './open-confirm.ts';
import { answer, collect, expect, loseReply, pressInVain, signIn, submitLogin, test } from './test.ts';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const step = (page: Page, name: string) => page.getByRole('heading', { name, exact: true, level: 1 });
const book = (page: Page) => button(page, 'Book Appointment').click();

/** The sandbox accepts the next booking, but its reply is held back until the returned function is called. */
async function holdReply(page: Page): Promise<() => void> {
  // The promise is the gate: the route below waits for it, and the returned function opens it.
  const { promise: isWanted, resolve } = Promise.withResolvers();
  const reply = async (route: Parameters<Parameters<Page['route']>[1]>[0]) => {
    // Fetching first means that the booking exists on the server while the page still waits for
    // its reply.
    const response = await route.fetch();
    await isWanted;
    // The page may have been reloaded or closed by now, and then there is no request left to
    // fulfill. That must not fail the test.
    await route.fulfill({ response }).catch(() => undefined);
  };
  // Holds one request only, so a second booking gets its reply at once.
  await page.route('**/job/addjobrequest', reply, { times: 1 });
  return () => resolve(true);
}

test.beforeEach(({ page }) => signIn(page, 'consumer'));

test('a customer books again before the first reply arrives, and both are correct', async ({ page }) => {
  await openConfirm(page);
  const bookings = collect(page, '/job/addjobrequest');
  const reply = await holdReply(page);
  await book(page);
  // Goes on only when the first request has left the page. Otherwise the navigation below could
  // come before the booking.
  await expect.poll(() => bookings.length).toBe(1);
  // Works like the browser's own buttons, which can be pressed even while the page is covered.
  const open = (address: string) =>
    page.evaluate((url) => {
      // pushState changes the address without telling the page, so the popstate event that the
      // router listens for is sent by hand.
      history.pushState(null, '', url);
      dispatchEvent(new PopStateEvent('popstate'));
    }, address);
  await open('/quotes');
  await expect(page.getByRole('heading', { name: 'Quotes' }).first()).toBeVisible();
  await open('/book?vehicleId=2&productId=67');
  await step(page, 'Location').waitFor();
  // Released only now, when the second booking is already open, so the late reply has a chance to
  // disturb it.
  reply();
  await expect(page.getByText('Job Request booked successfully')).toBeVisible();
  await goOnToConfirm(page);
  await book(page);
  await expect(page).toHaveURL('/appointments');
  // Two requests with different vehicles and no id show that the second booking took over neither
  // from the first.
  expect(bookings).toMatchObject([
    { id: null, vehicleId: 1 },
    { id: null, vehicleId: 2 },
  ]);
});

test('a customer goes back after a booking, and the steps of that booking hold up nobody', async ({
  page,
}) => {
  // Puts a page before the booking into the history, so that the last goBack() has somewhere to
  // arrive.
  await page.goto('/garage');
  await openConfirm(page);
  await book(page);
  await expect(page).toHaveURL('/appointments');
  // The way back leads to an empty first step instead of the finished Confirm step, and one more
  // step back leaves the booking.
  await page.goBack();
  await step(page, 'Vehicle').waitFor();
  await page.goBack();
  await expect(page).toHaveURL(/garage/);
});

test('a customer on a phone double-clicks "Next", and can read the last page before anything is booked', async ({
  page,
}) => {
  // "Book Appointment" stands where "Next" was.
  await page.setViewportSize({ width: 390, height: 740 });
  await openConfirm(page);
  await page.getByRole('navigation', { name: 'Steps' }).getByRole('button', { name: 'Schedule' }).click();
  await step(page, 'Schedule').waitFor();
  const bookings = collect(page, '/job/addjobrequest');
  // The delay is the time between pressing and releasing the mouse, so the second click comes late
  // enough to hit whatever has replaced "Next".
  await button(page, 'Next').dblclick({ delay: 100 });
  await button(page, 'Edit Location').click();
  await button(page, 'Save').waitFor();
  // Checked after the page has reacted to two more clicks, which gives an unwanted booking time to
  // show up.
  expect(bookings).toEqual([]);
});

test('a customer whose session is not renewed in time presses again, and books', async ({ page }) => {
  // The clock has to be installed before the page loads, so that the page's timers are under its
  // control from the start.
  await page.clock.install();
  await openConfirm(page);
  // The tokens have expired, and the identity service doesn't answer for a while.
  await page.clock.setSystemTime(Date.now() + 7_200_000);
  // A handler that does nothing leaves the request pending, which is different from an error: the
  // page has to give up by itself.
  await page.route('**/sandbox/identity', () => undefined);
  await book(page);
  // Each attempt moves the page's clock on by two seconds and then counts dialogs, so the page's
  // own time limit passes without a real wait.
  await expect
    .poll(() => page.clock.runFor(2_000).then(() => page.getByRole('dialog').count()), { timeout: 30_000 })
    .toBe(1);
  await page.unroute('**/sandbox/identity');
  await button(page, 'OK').click();
  // Runs the timers of the next 15 seconds before the second press.
  await page.clock.runFor(15_000);
  await book(page);
  await expect(page).toHaveURL('/appointments');
});

test('a customer books again after a lost reply, and reads about the first booking', async ({ page }) => {
  await page.clock.install();
  await openConfirm(page);
  const bookings = collect(page, '/job/addjobrequest');
  const mend = await loseReply(page, '/job/addjobrequest', '/job/findjobs');
  await pressInVain(page, () => book(page), '/job/addjobrequest');
  await expect(page.getByRole('dialog')).toContainText(
    "We don't know yet whether your booking has reached us.",
  );
  await button(page, 'OK').click();
  await mend();
  await book(page);
  await expect(page.getByRole('dialog')).toContainText('Your last booking was made.');
  // A customer who is still pressing Enter books nothing.
  await expect(button(page, 'See appointments')).toBeFocused();
  await button(page, 'Start a new booking').click();
  await step(page, 'Vehicle').waitFor();
  // The button was pressed twice, but the second press only asked about the first booking and sent
  // nothing.
  expect(bookings).toHaveLength(1);
});

test('a customer reloads the page while a booking is sent, and reads what became of it', async ({ page }) => {
  await openConfirm(page);
  const bookings = collect(page, '/job/addjobrequest');
  // The function that releases the reply is ignored on purpose. The page can learn the outcome
  // only after the reload.
  await holdReply(page);
  await book(page);
  await expect.poll(() => bookings.length).toBe(1);
  await page.reload();
  await expect(page.getByRole('dialog')).toContainText('Your last booking was made.');
  await button(page, 'See appointments').click();
  await expect(page).toHaveURL('/appointments');
  // Once the customer has read the message, a new visit starts at the first step without repeating
  // it.
  await page.goto('/book');
  await step(page, 'Vehicle').waitFor();
  await expect(page.getByRole('dialog')).toBeHidden();
});

test('a customer who books in two tabs makes one booking, and reads about it', async ({ page, context }) => {
  const other = await context.newPage();
  // Both tabs reach Confirm before either one books, so the second cannot learn of the first
  // booking while loading.
  for (const tab of [page, other]) await openConfirm(tab);
  const [bookings, others] = [page, other].map((tab) => collect(tab, '/job/addjobrequest'));
  const { promise: isWanted, resolve: take } = Promise.withResolvers();
  // Here the request itself is held, not its reply. The server knows of no booking yet, so the
  // other tab has to wait for the answer.
  await page.route('**/job/addjobrequest', async (route) => {
    await isWanted;
    await route.continue();
  });
  await book(page);
  await expect.poll(() => bookings.length).toBe(1);
  await book(other);
  await expect(other.getByText('We are checking whether your last booking has reached us.')).toBeVisible();
  take(true);
  await expect(page).toHaveURL('/appointments');
  await expect(other.getByRole('dialog')).toContainText('Your last booking was made.');
  // The second tab reports the booking of the first and sends no request of its own.
  expect(others).toEqual([]);
});

test('a customer can only book at a price that was shown, and only at a free time', async ({ page }) => {
  await openConfirm(page);
  // The first free time can be too short for the added service. The last day has room for both.
  await button(page, 'Edit Date & Time').click();
  await page.getByRole('group', { name: 'Date', exact: true }).getByRole('radio').last().check();
  await button(page, 'Save').click();
  await expect(button(page, 'Save')).toBeHidden();
  const bookings = collect(page, '/job/addjobrequest');
  const { promise: isWanted, resolve: failToPrice } = Promise.withResolvers();
  // The price request stays open until failToPrice() is called and then fails. It applies once, so
  // "Try again" gets a real price.
  await page.route(
    '**/transaction/getprice',
    async (route) => {
      await isWanted;
      await route.fulfill({ status: 500, json: {} });
    },
    { times: 1 },
  );
  await button(page, 'Book Appointment').focus();
  const addOn = page.getByRole('checkbox', { name: 'Tire Rotation Add-On' });
  await addOn.focus();
  // Toggles the add-on by keyboard, which makes the shown price out of date.
  await page.keyboard.press('Space');
  await expect(page.getByText('Calculating your quote...').first()).toBeVisible();
  await button(page, 'Book Appointment').focus();
  // None of these keys may book while the price is being calculated. The empty list of bookings
  // below proves it.
  for (const key of ['Enter', 'Escape', 'Escape', 'Tab', 'Enter']) await page.keyboard.press(key);
  failToPrice(true);

  await expect(page.getByRole('alert')).toContainText('We could not get your price.');
  await expect(button(page, 'Book Appointment')).toBeDisabled();
  await button(page, 'Try again').click();
  await expect(page.getByRole('alert')).toBeHidden();
  await expect(addOn).toBeChecked();
  expect(bookings).toEqual([]);

  // From here on the price is valid, and the booking is refused because of its time instead.
  await answer(page, '/job/addjobrequest', { responseCode: 305 });
  await book(page);
  await expect(page.getByText('Your chosen time is no longer available.')).toBeVisible();
  await expect(button(page, 'Confirm')).toBeDisabled();
});

test('a customer continues after the session has ended, and another one finds nothing', async ({ page }) => {
  await openConfirm(page);
  // Booking requests are answered with 401 until dispose(), so both presses below lead to the
  // login.
  const outage = await answer(page, '/job/addjobrequest', {}, 401);
  await book(page);
  await submitLogin(page, accounts.consumer.email);
  await expect(step(page, 'Confirm')).toBeVisible();
  await expect(page.getByText('Diesel Oil Change').first()).toBeVisible();
  await book(page);
  // Signing in as the same customer kept the booking. A different customer must start at Vehicle
  // and see nothing of it.
  await submitLogin(page, accounts.newConsumer.email);
  await outage.dispose();
  await expect(step(page, 'Vehicle')).toBeVisible();
  await expect(page.getByText('Diesel Oil Change')).toBeHidden();
});
