/*
 * Checks that buttons, links and fields keep their place while replies arrive slowly, and how long
 * a page waits for them. `openSlowly` lets replies through singly and runs `movedSince` in the
 * page before each one, so that every intermediate layout is compared with the one before. Page
 * time is moved by hand with `runFor`, mostly on a clock that `stopClock` has paused, so the speed
 * of the machine doesn't decide the result.
 */
import type { BrowserContext, Locator, Page, Request, Route } from '@playwright/test';
import { expect, holdReplies, signIn, test } from './test.ts';

/** Notes the position of everything that can be pressed now, and returns what has moved since the last call. */
function movedSince(): string[] {
  // `page.evaluate` runs this function inside the page, where nothing of this module exists. The
  // notes therefore live on the page's own global object, and a newly loaded document starts
  // without any.
  const scope = globalThis as { places?: WeakMap<Element, number> };
  const places = (scope.places ??= new WeakMap());
  const moved: string[] = [];
  for (const element of document.querySelectorAll<HTMLElement>(
    'main :is(a, button, [role=button], input, textarea, mat-select)',
  )) {
    const canBePressed =
      element.checkVisibility({ opacityProperty: true, visibilityProperty: true }) &&
      !element.matches(':disabled');
    // An element that can't be pressed loses its note, so it may come back elsewhere without being
    // reported. An open dialog clears the notes of all elements found, and the first call after it
    // closes only takes new ones.
    if (!canBePressed || document.querySelector('dialog[open]')) {
      places.delete(element);
      continue;
    }
    // Adding `scrollY` gives a position in the document, so scrolling is no movement: 100 at
    // scroll 0 and -200 at scroll 300 both yield 100.
    const top = Math.round(element.getBoundingClientRect().top + scrollY);
    const former = places.get(element) ?? top;
    if (Math.abs(top - former) > 2)
      moved.push(`${element.innerText || element.outerHTML} by ${top - former}px`);
    places.set(element, top);
  }
  return moved;
}

/** Stops the page's clock. A page stays in order for 3 seconds only, which a busy machine would use up. */
async function stopClock({ clock }: BrowserContext): Promise<void> {
  // The clock belongs to the context, so pages opened later have it too. It can only be paused at
  // a time still ahead, hence the extra minute.
  await clock.install();
  await clock.pauseAt(Date.now() + 60_000);
}

/**
 * Opens a page whose replies arrive one by one, always the oldest one first or always the newest, until its last button
 * is there. Returns what has moved.
 */
async function openSlowly(
  page: Page,
  address: string,
  next: 'oldest' | 'newest',
  last: Locator,
): Promise<string[]> {
  // `running` has the unfinished requests, `held` those among them whose replies wait here. Equal
  // sizes mean that everything else has arrived.
  const running = new Set<Request>();
  const held = new Map<Request, Route>();
  const forget = (request: Request) => void (running.delete(request), held.delete(request));
  page.on('request', (request) => running.add(request));
  page.on('requestfinished', forget);
  page.on('requestfailed', forget);
  await page.route('**/sandbox/api/**', (route) => void held.set(route.request(), route));

  const moved: string[] = [];
  // Returns as soon as the document begins to arrive, so the loop also measures the early states
  // of the page.
  await page.goto(address, { waitUntil: 'commit' });
  for (;;) {
    // Waits until everything has arrived except for the replies that are held back.
    await expect.poll(() => running.size - held.size).toBe(0);
    // Lets due timers and drawing happen. If that has started another request, the loop waits
    // again before it measures.
    await page.clock.runFor(50);
    if (running.size > held.size) continue;
    moved.push(...(await page.evaluate(movedSince)));
    // A map keeps the order of insertion: with A, B and C held, 0 picks A and -1 picks C. With
    // none held, both names are undefined, and the last button decides whether to return or go
    // round again.
    const [request, reply] = [...held].at(next === 'oldest' ? 0 : -1) ?? [];
    if (request && reply) {
      // Once removed from `held`, the request counts as running, so the next poll waits until its
      // reply is complete.
      held.delete(request);
      await reply.continue();
      // A busy page may be about to send its next request.
    } else if (await last.isVisible()) return moved;
  }
}

test.describe('on a slow connection nothing that can be pressed moves away', () => {
  test.use({ viewport: { width: 360, height: 3000 } });

  for (const [address, last] of [
    ['/appointments', 'Price breakdown'],
    ['/appointments/302/change', 'Update appointment'],
    ['/account', 'Delete Account'],
    ['/discounts', 'Add discount code'],
    ['/history/401', 'Front right tire'],
  ])
    test(address, async ({ page, context }) => {
      await signIn(page, 'consumer');
      await stopClock(context);
      for (const next of ['oldest', 'newest'] as const) {
        // Each order gets a new page, because the routes, listeners and notes of the former one
        // must not mix with it. The session is shared through the context.
        const slowPage = await context.newPage();
        const lastButton = slowPage.getByRole('button', { name: last }).last();
        expect(await openSlowly(slowPage, address, next, lastButton)).toEqual([]);
      }
    });
});

test('a customer waits at most 3 seconds for the parts of a page that may move', async ({ page }) => {
  await signIn(page, 'consumer');
  // A handler that neither continues nor answers leaves the request pending.
  await page.route('**/sandbox/api/user/getlocations', () => undefined);
  await stopClock(page.context());
  await page.goto('/account');
  const last = page.getByText('Delete Account');
  // Goes forward in small steps and stops once the button is in the document, so that the 3
  // seconds aren't over when it is checked to be hidden.
  await expect(async () => {
    await page.clock.runFor(50);
    await expect(last).toBeAttached({ timeout: 100 });
  }).toPass();
  await expect(last).toBeHidden();

  await page.clock.runFor(3_100);
  await expect(last).toBeVisible();
  // Together with the 3,100 ms above this makes 30,100 ms, just past 30 seconds, when the pending
  // request is reported as an error.
  await page.clock.runFor(27_000);
  await expect(page.getByRole('alert')).toContainText('Error fetching locations');
});

test('a fleet manager uses the page while its list is still loading', async ({ page }) => {
  await signIn(page, 'fleetMaster');
  await page.route('**/sandbox/api/user/getminions', () => undefined);
  await page.clock.install();
  await page.goto('/fleet/employees');
  const cover = page.getByRole('alertdialog', { name: 'Please wait' });
  await cover.waitFor();
  await page.clock.runFor(3_100);
  await expect(page.getByRole('status').filter({ hasText: 'Loading employees...' })).toBeVisible();
  // Playwright clicks only what really receives the click, so this also proves that the cover no
  // longer lies over the tabs.
  await page.getByRole('tab', { name: 'Vehicles' }).click();
  await expect(page).toHaveURL('/fleet/vehicles');
});

test("a fleet's tabs and buttons stay in their place when the rest of a slow list arrives", async ({
  page,
}) => {
  await signIn(page, 'fleetMaster');
  const release = await holdReplies(page, '/user/getminions');
  await page.goto('/fleet/vehicles');
  await page.getByText('Some of your vehicles are still loading.').waitFor();
  const places = () =>
    Promise.all([
      page.getByRole('tab', { name: 'Employees' }).boundingBox(),
      page.getByRole('button', { name: 'Add vehicle' }).boundingBox(),
    ]);
  const before = await places();
  release();
  // `release` only lets the reply go. Measuring before the new row is drawn would prove nothing.
  await page.getByText('Dev Anand').waitFor();
  expect(await places()).toEqual(before);
});

test("a manager opens the actions of an employee's card, and the next card stays in its place", async ({
  page,
}) => {
  await page.setViewportSize({ width: 360, height: 740 });
  await signIn(page, 'fleetMaster');
  await page.goto('/fleet/employees');
  const next = page.getByRole('button', { name: 'Actions for Lena Fischer' });
  await next.waitFor();
  const place = await next.boundingBox();
  await page.getByRole('button', { name: 'Actions for Dev Anand' }).click();
  await expect(page.getByRole('button', { name: 'Edit Dev Anand' })).toBeVisible();
  expect(await next.boundingBox()).toEqual(place);
});
