/*
 * Drives the frame around the site's pages in a browser: the header and its lists, the side menu
 * on narrow screens, the notice, the dialog about missing constants, and scrolling in a frame. A
 * test opens a page, acts by key, mouse or touch, and then checks focus, visibility, address or
 * position. Faked answers and the faked clock are set up before the page that needs them loads.
 * Checks on locators retry until they hold, but bounding boxes and scroll positions may be read
 * just once, so a retrying check has to settle the page first.
 */
import type { Page } from '@playwright/test';
import { answer, expect, expectAccessible, sent, signIn, test } from './test.ts';

const narrow = { width: 360, height: 740 };
/**
 * Locators are looked up anew at each use, so one made before a navigation stays usable after it.
 * A search by role skips hidden elements, which means that toBeHidden also passes when the element
 * is not in the page at all.
 */
const bar = (page: Page) => page.getByRole('navigation', { name: 'Main' });
const menu = (page: Page) => page.getByRole('navigation', { name: 'Menu' });

test('a customer uses the header by keyboard and by mouse', async ({ page }) => {
  await signIn(page, 'consumer');
  const account = bar(page).getByRole('button', { name: 'Account' });
  const signOut = bar(page).getByRole('link', { name: 'Sign Out - Casey' });

  await account.press('Enter');
  await expect(signOut).toBeVisible();
  await expectAccessible(page);
  // Escape is pressed from inside the list, so the check below shows that the focus travels back
  // to the button and did not merely stay there.
  await signOut.focus();
  await page.keyboard.press('Escape');
  await expect(signOut).toBeHidden();
  await expect(account).toBeFocused();

  await account.hover();
  await bar(page).getByRole('link', { name: 'Rewards' }).click();
  await expect(page).toHaveURL('/discounts');
  await expect(signOut).toBeHidden();
});

test("a customer with a keyboard starts at the page's heading, or skips the header", async ({ page }) => {
  const heading = (name: string) => page.getByRole('heading', { level: 1, name });
  await signIn(page, 'consumer');
  await expect(heading('Appointments')).toBeFocused();
  // The heading of this page only appears together with its content.
  await bar(page).getByRole('link', { name: 'Garage' }).press('Enter');
  await expect(heading('Garage')).toBeFocused();
  await page.goBack();
  await expect(heading('Appointments')).toBeFocused();

  // A full load differs from a move within the site: here the first Tab has to reach the skip
  // link, so the heading is expected to be visible, not focused.
  await page.reload();
  await expect(heading('Appointments')).toBeVisible();
  await page.keyboard.press('Tab');
  await expect(page.getByRole('link', { name: 'Skip to content' })).toBeFocused();
  await expectAccessible(page);
  await page.keyboard.press('Enter');
  await expect(heading('Appointments')).toBeFocused();
  await expect(page).toHaveURL('/appointments');
});

test('a master opens a tab by keyboard, and the tab keeps the focus', async ({ page }) => {
  await signIn(page, 'fleetMaster');
  await page.goto('/fleet/vehicles');
  // The page ignores key presses until its list has loaded.
  await page.getByRole('cell', { name: 'Van 1', exact: true }).waitFor();
  const employees = page.getByRole('tab', { name: 'Employees' });
  // A trial click waits until the tab is visible, stable and not covered, but does not click it.
  // The key press that follows makes no such checks itself.
  await employees.click({ trial: true });
  await employees.press('Enter');
  await expect(page).toHaveURL('/fleet/employees');
  await expect(page.getByRole('heading', { name: 'Employees', level: 1 })).toBeVisible();
  await expect(employees).toBeFocused();
});

test("a master opens a page from a dialog, and starts at the page's heading", async ({ page }) => {
  await page.emulateMedia({ reducedMotion: 'no-preference' });
  await signIn(page, 'fleetMaster');
  await page.goto('/fleet/vehicles');
  const addVehicle = page.getByRole('button', { name: 'Add vehicle' });
  await addVehicle.waitFor();
  // Starts 30 pixels down, so that the position 0 at the end means that it was reset and not that
  // it never changed.
  await page.evaluate(() => scrollTo(0, 30));
  await addVehicle.click();
  // The dialog takes the focus once it is open.
  await expect(page.getByRole('dialog').locator(':focus')).toBeVisible();
  await page.getByRole('link', { name: 'multiple vehicles in bulk' }).press('Enter');
  await expect(page.getByRole('heading', { name: 'Add Vehicles in Bulk' })).toBeFocused();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  expect(await page.evaluate(() => scrollY)).toBe(0);
});

test.describe('on a touch screen', () => {
  test.use({ hasTouch: true });

  test('a customer closes a list of the header with a tap beside it', async ({ page }) => {
    await signIn(page, 'consumer');
    await bar(page).getByRole('button', { name: 'Account' }).tap();
    const rewards = bar(page).getByRole('link', { name: 'Rewards' });
    await expect(rewards).toBeVisible();
    await page.getByRole('heading', { level: 1 }).tap();
    await expect(rewards).toBeHidden();
  });
});

test('a visitor always sees the main list first in the side menu', async ({ page }) => {
  await page.setViewportSize(narrow);
  await page.goto('/login');
  const button = page.getByRole('button', { name: 'Menu' });
  await expect(menu(page)).toBeHidden();

  await button.click();
  await menu(page).waitFor();
  await expectAccessible(page);
  await menu(page).getByRole('button', { name: 'Towing & Roadside' }).click();
  await expect(menu(page).getByRole('link', { name: '1-206-555-0120' })).toBeVisible();
  // The same button closes the menu while the inner list is showing. When the menu opens again,
  // the click on Sign Up needs the main list to be back.
  await button.click();
  await expect(menu(page)).toBeHidden();

  await button.click();
  await menu(page).getByRole('link', { name: 'Sign Up' }).click();
  await expect(page).toHaveURL('/newaccount');
  await expect(menu(page)).toBeHidden();

  // An open menu takes up one step of the history: the first Back closes it and leaves the address
  // alone, the second goes to /login. Menus opened and closed earlier must not leave further stops
  // in between.
  await button.click();
  await expect(menu(page)).toBeVisible();
  await page.goBack();
  await expect(menu(page)).toBeHidden();
  await expect(page).toHaveURL('/newaccount');
  await page.goBack();
  await expect(page).toHaveURL('/login');
});

test('a visitor uses the side menu by keyboard, and it never covers the focus', async ({ page }) => {
  await page.setViewportSize(narrow);
  await page.goto('/login');
  const button = page.getByRole('button', { name: 'Menu' });
  await button.press('Enter');
  await menu(page).getByRole('button', { name: 'Towing & Roadside' }).press('Enter');
  await expect(menu(page).getByRole('button', { name: 'Back' })).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(menu(page)).toBeHidden();
  await expect(button).toBeFocused();

  await button.press('Enter');
  await menu(page).getByRole('link', { name: 'Login' }).focus();
  await page.keyboard.press('Tab');
  await expect(menu(page)).toBeHidden();
});

for (const { account, mayLimit } of [
  { account: 'fleetMaster', mayLimit: true },
  { account: 'administrator', mayLimit: false },
] as const)
  test(`the user ${account} sees the right links in the header`, async ({ page }) => {
    await signIn(page, account);
    await bar(page).getByRole('button', { name: 'Account' }).click();
    // With visible: false this check means the same as toBeHidden. For either account one of the
    // two links has to be visible, so a list that failed to open cannot pass.
    await expect(bar(page).getByRole('link', { name: 'Set Approval Limits' })).toBeVisible({
      visible: mayLimit,
    });
    await expect(bar(page).getByRole('link', { name: 'Switch Account' })).toBeVisible({ visible: !mayLimit });
  });

test("a master on a phone opens the fleet's pages from the menu", async ({ page }) => {
  await page.setViewportSize(narrow);
  await signIn(page, 'fleetMaster');
  await page.getByRole('button', { name: 'Menu' }).click();
  await expectAccessible(page);
  await menu(page).getByRole('button', { name: 'Management Console' }).click();
  await menu(page).getByRole('link', { name: 'Vehicles' }).click();
  await expect(page).toHaveURL('/fleet/vehicles');
  await expect(menu(page)).toBeHidden();
});

test('the home page has no header, and a customer who books sees no link to a quote', async ({ page }) => {
  for (const { address, framed, quote } of [
    { address: '/', framed: false, quote: false },
    { address: '/?utm_source=mail', framed: true, quote: true },
    { address: '/book/newuser', framed: true, quote: true },
  ]) {
    await page.goto(address);
    await expect(page.getByRole('contentinfo')).toBeVisible({ visible: framed });
    await expect(bar(page)).toBeVisible({ visible: framed });
    await expect(page.getByRole('banner').getByRole('link', { name: 'Get a quote' })).toBeVisible({
      visible: quote,
    });
  }
  await signIn(page, 'consumer');
  const quoteLink = page.getByRole('banner').getByRole('link', { name: 'Get a quote' });
  // Shows first that signing in does not hide the link, so its absence on /book is due to that
  // page. The heading is awaited there because a page that is not drawn yet would pass the check
  // for a hidden link too.
  await expect(quoteLink).toBeVisible();
  await page.goto('/book');
  await expect(page.getByRole('heading', { level: 1 })).toBeVisible();
  await expect(quoteLink).toBeHidden();
});

test.describe('the banner', () => {
  const notice = (page: Page) => page.getByRole('complementary', { name: 'Notice' });
  const openings = {
    responseCode: 100,
    availability: [{ startDate: '2026-06-10 14:00:00', endDate: '2026-06-10 18:00:00' }],
  };

  // The clock is installed before the page loads, so that the page's timers are under its control
  // from the start, and is moved on once the heading is there. Skipping three seconds brings the
  // notice without a real wait. The offset fixes the instant whatever the machine's time zone:
  // 20:00-07:00 is 03:00 UTC on the next day.
  async function openAt(page: Page, time: string): Promise<void> {
    await page.clock.install({ time: new Date(time) });
    await page.goto('/login');
    await expect(page.getByRole('heading', { name: 'Login' })).toBeVisible();
    await page.clock.fastForward(3_000);
  }

  test('makes room for itself, and stays away once it is closed', async ({ page }) => {
    await page.setViewportSize(narrow);
    await openAt(page, '2026-06-10T20:00-07:00');
    await expect(notice(page)).toContainText('call us at 1-206-555-0110 for immediate service.');
    const heading = page.getByRole('heading', { name: 'Login' });
    // Measured while the notice is showing; closing it has to bring the heading up from here.
    const below = (await heading.boundingBox())?.y ?? 0;

    await notice(page).getByRole('button', { name: 'Close' }).click();
    await page.getByRole('button', { name: 'Menu' }).click();
    await page.getByRole('button', { name: 'Menu' }).click();
    await expect(notice(page)).toBeHidden();
    expect((await heading.boundingBox())?.y).toBeLessThan(below);
  });

  for (const [name, time] of [
    ['in the evening', '2026-06-10T20:00-07:00'],
    ['while there are openings', '2026-06-10T10:00-07:00'],
  ])
    test(`${name} it moves nothing when it comes, and covers no step of a booking`, async ({ page }) => {
      await answer(page, '/job/getavailability', openings);
      await page.setViewportSize(narrow);
      await page.clock.install({ time: new Date(time) });
      // Openings are asked for where the market is known.
      await page.goto('/book/newuser', { waitUntil: 'networkidle' });
      const steps = page.getByRole('navigation', { name: 'Steps' });
      const heading = page.getByRole('heading', { level: 1 });
      await expect(heading).toBeVisible();
      // Taken before the notice comes. The comparison afterwards covers position and size, so the
      // room for the notice has to be there from the start.
      const before = await heading.boundingBox();

      await page.clock.fastForward(3_000);
      await expect(notice(page)).toBeVisible();
      expect(await heading.boundingBox()).toEqual(before);
      const [banner, bar] = [await notice(page).boundingBox(), await steps.boundingBox()];
      // The boxes must not overlap. If the notice starts at 60 and is 40 high, the steps may begin
      // at 100 at the earliest; if they are 50 high, the heading has to start below 150. Its old
      // box still counts, since the check above found it unchanged.
      expect(bar?.y).toBeGreaterThanOrEqual((banner?.y ?? 0) + (banner?.height ?? 0));
      expect(before?.y).toBeGreaterThan((bar?.y ?? 0) + (bar?.height ?? 0));
    });

  test('leaves no gap above the steps of a booking if it never comes', async ({ page }) => {
    await answer(page, '/job/getavailability', { responseCode: 100, availability: [] });
    await page.clock.install({ time: new Date('2026-06-10T10:00-07:00') });
    // Openings are asked for where the market is known.
    await page.goto('/book/newuser', { waitUntil: 'networkidle' });
    // The wait starts before the clock moves, or a quick reply could slip past it. Once this reply
    // is in, the page knows that there are no openings to announce.
    const decided = page.waitForResponse('**/job/getavailability');
    await page.clock.fastForward(3_000);
    await decided;
    await page.getByLabel('Enter your zip code').fill('98101');
    await page.getByRole('button', { name: 'Next' }).click();
    await expect(page.getByRole('heading', { name: 'Vehicle', level: 1 })).toBeVisible();
    const header = await page.getByRole('banner').boundingBox();
    const steps = await page.getByRole('navigation', { name: 'Steps' }).boundingBox();
    expect(steps?.y).toBe(header?.height);
  });

  test('is the last stop of the keyboard at the bottom of the home page', async ({ page }) => {
    await page.clock.install({ time: new Date('2026-06-10T20:00-07:00') });
    await page.goto('/');
    await expect(page.locator('#home')).toHaveCount(0);
    await page.clock.fastForward(3_000);
    await expect(notice(page)).toBeVisible();
    // The notice is already showing, yet the first Tab goes to the page's own link, so the notice
    // must come later in the order of the keyboard.
    await page.keyboard.press('Tab');
    await expect(page.getByRole('link', { name: 'Get a free quote' })).toBeFocused();
  });

  test("gives the market's number while there are openings", async ({ page }) => {
    await answer(page, '/job/getavailability', openings);
    await openAt(page, '2026-06-10T10:00-07:00');
    await expect(notice(page)).toHaveText(
      'We have a few openings left today! Call 206-555-0130 to book now.',
    );
  });
});

test("a visitor reads that the client's constants are missing, and can continue", async ({ page }) => {
  await answer(page, '/user/getapplicationconstants', { responseCode: 201 });
  await page.goto('/login');
  const dialog = page.getByRole('dialog', { name: 'Uh oh!' });
  await expect(dialog).toContainText('Please refresh the page.');
  // Escape must not close this dialog: the click on OK that follows needs it to be still open.
  await page.keyboard.press('Escape');
  await dialog.getByRole('button', { name: 'OK' }).click();
  await expect(dialog).toBeHidden();
  await page.getByLabel('Email').fill('consumer@example.com');
});

test('a visitor refreshes the page from the message that asks for it', async ({ page }) => {
  const failing = await answer(page, '/user/getapplicationconstants', { responseCode: 201 });
  await page.goto('/login');
  const refresh = page.getByRole('button', { name: 'Refresh the page' });
  await refresh.waitFor();
  // Removes the faked answer, so that the refreshed page can get real constants. The request is
  // awaited before the last check, because the button also vanishes while the page is merely
  // reloading.
  await failing.dispose();
  const constants = sent(page, '/user/getapplicationconstants');
  await refresh.click();
  await constants;
  await expect(refresh).toBeHidden();
});

test('the message about missing constants goes when the network is back, which brings them', async ({
  page,
}) => {
  const failing = await answer(page, '/user/getapplicationconstants', {}, 500);
  await page.goto('/login');
  const dialog = page.getByRole('dialog', { name: 'Uh oh!' });
  await dialog.waitFor();
  await failing.dispose();
  // A request that began before the network went fails when it is back.
  await page.route('**/user/getapplicationconstants', (route) => route.abort(), { times: 1 });
  // Makes the browser report that the network went and came back. The route above fails one
  // request and then steps aside, so the dialog can go only if the page asks again after that
  // failure.
  await page.context().setOffline(true);
  await page.context().setOffline(false);
  await expect(dialog).toBeHidden();
});

test('a master scrolls in a frame by wheel or finger, and the page around it moves', async ({ page }) => {
  const frame = '<iframe id="frame" src="/inside" style="width:600px;height:1500px"></iframe>';
  const bodies = {
    '/around': `<body style="height:2400px;margin:0">${frame}`,
    '/inside': '<body style="height:9000px">',
  };
  for (const [path, body] of Object.entries(bodies))
    await page.route(path, (route) =>
      route.fulfill({ contentType: 'text/html', body: `<!doctype html>${body}` }),
    );
  await page.goto('/around');
  await page.addScriptTag({ url: '/frame-scroll.js' });
  expect(await page.evaluate('initIFrame("frame")')).toBe('2400px');

  const position = () => page.evaluate(() => window.scrollY);
  await page.mouse.move(300, 100);
  await page.mouse.wheel(0, 120);
  // The wheel turns over the frame, and the page around it follows by the same 120. mouse.wheel
  // does not wait for the scrolling, hence the poll.
  await expect.poll(position).toBe(120);

  await page.evaluate(() => {
    const inside = document.querySelector('iframe')?.contentDocument?.body as HTMLElement;
    // A finger that goes from 400 up to 100 travels 300, so the page moves from 120 to 420. A
    // lifted finger is no longer among the touches, which is why touchend reports it in
    // changedTouches.
    const finger = (screenY: number) => [new Touch({ identifier: 1, target: inside, screenX: 0, screenY })];
    inside.dispatchEvent(new TouchEvent('touchstart', { touches: finger(400) }));
    inside.dispatchEvent(new TouchEvent('touchend', { changedTouches: finger(100) }));
  });
  await expect.poll(position).toBe(420);

  await page.evaluate('scrollIFrameParent = false');
  await page.mouse.wheel(0, 120);
  // The frame has taken both turns of the wheel, 120 and 120, so the page had moved along with it,
  // not instead of it. Waiting for 240 ensures that the second turn is over before the page's
  // position is compared.
  await expect.poll(() => page.frames()[1].evaluate(() => window.scrollY)).toBe(240);
  expect(await position()).toBe(420);
});
