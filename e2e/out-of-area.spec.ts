/*
 * Takes visitors without an account through `/book/newuser`, from the zip code past the
 * out-of-area message to the price dialog, and has an estimate sent by e-mail. The tests look at
 * the requests as well as the page: `collect` gathers what goes to a path, `sent` promises the
 * next body, and both are set up before the press that causes the request. The two estimate tests
 * end with a look at the session, because creating an account on the way must not leave the
 * visitor signed in.
 */
import type { Page } from '@playwright/test';
import { next, step } from './booking-steps.ts';
import { entry, select } from './choose-services.ts';
import { answer, collect, expect, expectAccessible, sent, test } from './test.ts';

/**
 * Without a session `/appointments` redirects to the login, so the URL tells the two states apart.
 * This leaves the current page, so it belongs at the end of a test.
 */
async function expectSignedOut(page: Page): Promise<void> {
  await page.goto('/appointments');
  await expect(page).toHaveURL('/login');
}

test('a visitor outside the service area reads it, and continues to the prices', async ({ page }) => {
  // Watches from the start, so that it covers every press of Next on the zip step, the one after
  // going back included. Together they may register one prospect only.
  const prospects = collect(page, '/user/newprospect');
  await page.goto('/book/newuser');
  await page.getByLabel('Enter your zip code').fill('59601');
  await next(page);
  const offer = page.getByRole('dialog', { name: 'Booking Options' });
  await expect(offer.getByRole('link', { name: 'Book Now at Fixaroo' })).toBeVisible();
  await expectAccessible(page);
  // No other zip is typed afterwards, so Next goes on with 59601 although it is outside the area.
  await offer.getByRole('button', { name: 'Check Another Zip' }).click();
  await next(page);
  await step(page, 'Vehicle').waitFor();
  await page.goBack();
  await expect(page.getByRole('status').getByText('Out Of Service Area')).toBeVisible();
  await next(page);
  await step(page, 'Vehicle').waitFor();
  expect(prospects).toHaveLength(1);
});

test('a visitor gets an estimate by e-mail, and is signed out of the new account', async ({ page }) => {
  // With the plate and state in the link, the flow goes from the zip step to the services without
  // a Vehicle step.
  await page.goto('/book/newuser?license=KRT5120&state=WA');
  await page.getByLabel('Enter your zip code').fill('98357');
  await next(page);
  await page.getByText('Out Of Service Area').waitFor();
  await next(page);
  await entry(page, 'Spark Plug Replacement').click();
  await select(page);

  const quote = page.getByRole('dialog', { name: 'Vidadi Price Breakdown' });
  await quote.getByLabel('Email').fill('consumer@example.com');
  await quote.getByLabel('Phone').fill('2065550123');
  await quote.getByLabel('Full Name').fill('Olive Park ');
  await quote.getByRole('button', { name: 'Send' }).click();
  await expect(quote.getByText('Email in use')).toBeVisible();

  // Only the address is replaced; the phone number and name must have survived the refusal.
  await quote.getByLabel('Email').fill('olive.park@example.org');
  const account = sent(page, '/user/createuser');
  const estimate = sent(page, '/transaction/addestimate');
  await quote.getByRole('button', { name: 'Send' }).click();
  const { prospectId } = (await account) as { prospectId: number };
  // The estimate has to carry the prospect id from the account request, or it would belong to
  // someone else.
  expect(await estimate).toMatchObject({ estimate: { prospectId, services: [{ code: 211 }] } });
  await expect(quote.getByText('Email sent!')).toBeVisible();
  await quote.getByRole('button', { name: 'Close' }).last().click();
  await expect(page).toHaveURL('/');
  await expectSignedOut(page);
});

test('a visitor corrects the address after a failure, and gets the estimate with one account for it', async ({
  page,
}) => {
  await page.goto('/book/newuser?license=KRT5120&state=WA');
  await page.getByLabel('Enter your zip code').fill('98101');
  await next(page);
  await entry(page, 'Spark Plug Replacement').click();
  await select(page);
  await page.getByRole('button', { name: 'Back' }).click();
  await page.getByRole('button', { name: 'Back' }).click();
  // Going back to change the zip must cause a new price request, as a price for 98101 may not hold
  // for 98357.
  const price = sent(page, '/transaction/getsimpleprice');
  await page.getByLabel('Enter your zip code').fill('98357');
  await next(page);
  expect(await price).toMatchObject({ zip: '98357' });
  await page.getByText('Out Of Service Area').waitFor();
  await next(page);
  // The second Next passes the services without choosing again: the spark plugs are still
  // selected.
  await next(page);

  const quote = page.getByRole('dialog', { name: 'Vidadi Price Breakdown' });
  const fillIn = async (email = 'olive.park@example.org') => {
    await quote.getByLabel('Email').fill(email);
    await quote.getByLabel('Phone').fill('2065550123');
    await quote.getByLabel('Full Name').fill('Olive Park');
    await quote.getByRole('button', { name: 'Send' }).click();
  };
  // Only the estimate fails, so the first attempt still creates an account for the mistyped
  // address. The second one must create another for the corrected address.
  const failure = await answer(page, '/transaction/addestimate', { responseCode: 202 });
  await fillIn('olive.prak@example.org');
  await expect(quote.getByText('Unexpected Error').first()).toBeVisible();
  const account = sent(page, '/user/createuser');
  await fillIn();
  expect(await account).toMatchObject({ user: { email: 'olive.park@example.org' } });
  await expect(quote.getByText('Unexpected Error').first()).toBeVisible();
  await quote.getByRole('button', { name: 'Close' }).first().click();
  await expect(page.locator('header').getByRole('link', { name: 'Login' })).toBeVisible();
  await failure.dispose();
  await next(page);
  // The corrected address already has an account from the second attempt, so this one must not end
  // in "Email in use".
  await fillIn();
  await expect(quote.getByText('Email sent!')).toBeVisible();
  await quote.getByRole('button', { name: 'Close' }).last().click();
  await expect(page).toHaveURL('/');
  await expectSignedOut(page);
});
