import type { Page, Request, Route } from '@playwright/test';
import { expect, signIn, test } from './test.ts';

/** Notes where everything is that can be pressed now, and tells what has moved since the last time. */
function movedSince(): string[] {
  const scope = globalThis as { places?: WeakMap<Element, number> };
  const places = (scope.places ??= new WeakMap());
  const moved: string[] = [];
  for (const element of document.querySelectorAll<HTMLElement>(
    'main :is(a, button, [role=button], input, textarea, mat-select)',
  )) {
    const canBePressed =
      element.checkVisibility({ opacityProperty: true, visibilityProperty: true }) &&
      !element.matches(':disabled');
    if (!canBePressed || document.querySelector('dialog[open]')) {
      places.delete(element);
      continue;
    }
    const top = Math.round(element.getBoundingClientRect().top + scrollY);
    const former = places.get(element) ?? top;
    if (Math.abs(top - former) > 2)
      moved.push(`${element.innerText || element.outerHTML} by ${top - former}px`);
    places.set(element, top);
  }
  return moved;
}

/** Opens a page whose replies come one by one: always the oldest of those that are due, or the newest. */
async function openSlowly(page: Page, address: string, next: 'oldest' | 'newest'): Promise<string[]> {
  const running = new Set<Request>();
  const held = new Map<Request, Route>();
  const forget = (request: Request) => void (running.delete(request), held.delete(request));
  page.on('request', (request) => running.add(request));
  page.on('requestfinished', forget);
  page.on('requestfailed', forget);
  await page.route('**/sandbox/api/**', (route) => void held.set(route.request(), route));

  const moved: string[] = [];
  await page.goto(address, { waitUntil: 'commit' });
  for (;;) {
    // Everything but the replies that are held back has come, and is drawn.
    await expect.poll(() => running.size - held.size).toBe(0);
    await page.evaluate(() => new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn))));
    if (running.size > held.size) continue;
    moved.push(...(await page.evaluate(movedSince)));
    const [request, reply] = [...held].at(next === 'oldest' ? 0 : -1) ?? [];
    if (!request || !reply) return moved;
    held.delete(request);
    await reply.continue();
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
      for (const next of ['oldest', 'newest'] as const) {
        const slowPage = await context.newPage();
        expect(await openSlowly(slowPage, address, next)).toEqual([]);
        await expect(slowPage.getByRole('button', { name: last }).last()).toBeVisible();
      }
    });
});
