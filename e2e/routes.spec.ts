import type { Page } from '@playwright/test';
import { expect, signIn, test } from './test.ts';

/** The page on which an address ends for a visitor, and for a signed-in customer if that differs. */
const addresses: readonly (readonly [address: string, asVisitor: string, asConsumer?: string])[] = [
  ['/', '/', '/appointments'],
  ['/getmeouttahere', '/book/newuser', '/book'],

  // The areas, and pages that only one of them has
  ['/book/newuser', '/book/newuser', '/book'],
  ['/quotes/42', '/login', '/quotes/42'],
  ['/appointments/7/mechanic/rate', '/login', '/appointments/7/mechanic/rate'],
  ['/appointments/7/cancel', '/login', '/appointments'],
  ['/account/invoice/7', '/login', '/account/invoice/7'],
  ['/fleet/betasignup', '/fleet/betasignup'],
  ['/newaccount/sam', '/newaccount/sam'],
  ['/history/7/print', '/login', '/history/7/print'],
  ['/maintenance/partner/zunnik', '/maintenance/partner/zunnik', '/appointments'],
  ['/maintenance/partner/signup', '/', '/appointments'],
  ['/benefits', '/login', '/appointments'],

  // Former and short addresses, and those of partners
  ['/newservice/selectlocation/42?a=b', '/login', '/quotes/42'],
  ['/newservice', '/book/newuser', '/book'],
  ['/invoice/7', '/login', '/account/invoice/7'],
  ['/car?a=b', '/login', '/garage?a=b'],
  ['/ridlocamry?utm_source=x', '/dorev?utm_source=x'],
  ['/vazoroz', '/promo/VAZOROZ'],
  ['/dana', '/mechanic/dana-whitfield'],
  ['/prevalo/partner/homara', '/promo/homara'],
  ['/promo/ZIVOV?utm_campaign=20%off', '/promo/ZIVOV?utm_campaign=20%25off'],

  // Landing pages
  ['/wardelle/x?a=b', '/p/wardellewarranty/newuser', '/p/wardellewarranty/s'],
  ['/riviva?vin=X', '/book/newuser', '/book'],
  ['/p/nowhere', '/book/newuser', '/book'],

  // Addresses that lead nowhere
  ['/no/such/page?a=b', '/notfound'],
  ['/constructor', '/notfound'],
  ['/car/anything', '/notfound'],
  ['/promo/seattle/SAVE/extra', '/notfound'],
  ['/prevalo/partner', '/notfound'],
  ['/?service=7', '/notfound'],
  ['/(evil:login)', '/notfound'],
];

async function expectEnd(page: Page, address: string, end: string): Promise<void> {
  await page.goto(address);
  // Every page has a heading, perhaps behind a dialog, and none shows before the last redirect.
  await expect(page.locator('h1').filter({ visible: true })).toBeVisible();
  // A booking adds to the address how the visitor came there, and after a "#" the step that it begins with.
  const endOf = ({ pathname, search }: URL) => pathname + search.replace('?passThrough=true', '');
  await expect.soft(page, address).toHaveURL((url) => endOf(url) === end);
}

test('a visitor opens every address, and each ends on a page', async ({ page }) => {
  const failures: Error[] = [];
  page.on('pageerror', (failure) => failures.push(failure));
  for (const [address, asVisitor] of addresses) await expectEnd(page, address, asVisitor);
  expect(failures).toEqual([]);
});

test('a signed-in customer opens every address, and each ends on a page', async ({ page }) => {
  await signIn(page, 'consumer');
  for (const [address, asVisitor, asConsumer = asVisitor] of addresses)
    await expectEnd(page, address, asConsumer);
});

test('a visitor opens a page whose code has disappeared with the last release', async ({ page }) => {
  await page.goto('/');
  await page.waitForLoadState('networkidle');
  await page.route('**/chunk-*.js', (route) => route.abort(), { times: 1 });
  await page.getByRole('link', { name: 'Login' }).click();
  await expect(page.getByRole('heading', { name: 'Login' })).toBeVisible();
});

test('a visitor without a network stays on the page, and can use the link later', async ({
  page,
  context,
}) => {
  await page.goto('/login');
  await page.getByLabel('Email').fill('casey@example.com');
  await page.waitForLoadState('networkidle');
  const signUp = page.getByRole('link', { name: 'Sign Up' });
  await context.setOffline(true);
  await signUp.click();
  const dialog = page.getByRole('dialog', { name: 'Uh oh!' });
  await expect(dialog).toContainText('Please check your connection and try again.');
  await dialog.getByRole('button', { name: 'OK' }).click();
  await expect(page.getByLabel('Email')).toHaveValue('casey@example.com');

  await context.setOffline(false);
  await signUp.click();
  await expect(page).toHaveURL('/newaccount');
});
