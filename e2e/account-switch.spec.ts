/*
 * Lets an administrator act as another customer and come back, and checks what other pages, tabs
 * and requests show after a switch that succeeds, is refused or is interrupted. The two helpers
 * need the page for switching accounts to be open: one finds an account's entry in the list, the
 * other presses its button and returns only once the switch is visibly complete. The tests then
 * look for data of the former user where only the new one may appear.
 */
import type { Page } from '@playwright/test';
import { accounts } from '../sandbox/accounts.ts';
import { answer, collect, expect, expectAccessible, sent, signIn, test } from './test.ts';

/**
 * The brackets belong to the text that is searched, so an address that merely ends in the same
 * characters does not match.
 */
const accountOf = (page: Page, { email }: { email: string }) =>
  page.getByRole('listitem').filter({ hasText: `(${email})` });

async function switchTo(page: Page, account: { email: string }): Promise<void> {
  await accountOf(page, account).getByRole('button', { name: 'Switch to this account' }).click();
  await expect(accountOf(page, account)).toContainText('Active Account');
  await expect(page.getByText('Successfully switched accounts!')).toBeFocused();
}

test('an administrator books for a customer, and returns to their own account', async ({ page }) => {
  await signIn(page, 'administrator');
  await page.goto('/account/switchaccount');
  await expect(accountOf(page, accounts.administrator)).toContainText('(Master Account)');
  await expectAccessible(page);
  await switchTo(page, accounts.consumer);

  // Moves to the booking without loading the client again, which would clear data of the former user by itself.
  const bookings = collect(page, '/job/addjobrequest');
  // Changing the history by script does not raise a popstate event, so the event is dispatched by
  // hand to make the client follow the new address.
  await page.evaluate(() => {
    history.pushState(null, '', '/book?vehicleId=1&productId=67');
    dispatchEvent(new PopStateEvent('popstate'));
  });
  await page.getByRole('button', { name: 'Next', exact: true }).click();
  await page.getByRole('button', { name: 'Select service', exact: true }).click();
  await expect(page.getByRole('dialog')).toBeHidden();
  // Each round waits for the heading of the step it has reached. Without that, two quick presses
  // could both hit the "Next" button of the same step.
  for (const step of ['Add ons', 'Schedule', 'Payment', 'Confirm']) {
    await page.getByRole('button', { name: 'Next', exact: true }).click();
    await expect(page.getByRole('heading', { name: step, exact: true, level: 1 })).toBeVisible();
  }
  await page.getByRole('button', { name: 'Book Appointment', exact: true }).click();
  await expect(page).toHaveURL('/appointments');
  expect(bookings).toHaveLength(1);
  expect(bookings[0]).toMatchObject({ userId: accounts.consumer.userId });
  // The body is searched as text, so a trace of the administrator is found in whatever field it
  // stands.
  expect(JSON.stringify(bookings[0])).not.toMatch(/3001|Okafor|admin@/);

  await page.goto('/account/switchaccount');
  await switchTo(page, accounts.administrator);
  await page.goto('/account');
  await expect(page.locator('app-user-information')).toContainText('Ada Okafor');
});

test('an administrator switches accounts, and another tab shows the new account', async ({
  page,
  context,
}) => {
  await signIn(page, 'administrator');
  await page.goto('/account/switchaccount');
  await switchTo(page, accounts.consumer);
  const otherTab = await context.newPage();
  await otherTab.goto('/appointments');
  const formerVisit = otherTab.getByText('Marcus is on the way');
  // The visit has to be there first. Otherwise the later check that it is hidden would also pass
  // on a tab that has not loaded yet.
  await formerVisit.waitFor();
  await switchTo(page, accounts.newConsumer);
  await expect(formerVisit).toBeHidden();
  await expect(otherTab).toHaveURL('/appointments');
});

test("an administrator works in one of a fleet employee's roles", async ({ page }) => {
  await signIn(page, 'administrator');
  await page.goto('/account/switchaccount');
  // The helper for switching does not fit here, because this account asks for a role in a dialog
  // before the switch is made.
  await accountOf(page, accounts.fleetEmployee).getByRole('button').click();
  const dialog = page.getByRole('dialog', { name: 'Select your role' });
  await dialog.getByRole('radio', { name: 'Tempe' }).check();
  await dialog.getByRole('button', { name: 'Continue' }).click();
  const vehicles = sent(page, '/user/getvehicles');
  await page.goto('/fleet/vehicles');
  expect(await vehicles).toMatchObject({ hubId: 121 });
});

test('an administrator whose switch is refused or interrupted keeps the account', async ({ page }) => {
  await signIn(page, 'administrator');
  await page.goto('/account/switchaccount');
  const refusal = await answer(page, '/user/switchaccount', { responseCode: 203 });
  const customer = accountOf(page, accounts.consumer).getByRole('button');
  await customer.click();
  await expect(page.getByText('There was an issue switching accounts, please try again!')).toBeVisible();
  await expect(accountOf(page, accounts.administrator)).toContainText('Active Account');
  await refusal.dispose();

  // The route handler replaces this function by the one that ends its wait, so calling it later
  // lets the held request go on to the backend.
  let reply: () => void = () => undefined;
  await page.route('**/user/switchaccount', async (route) => {
    await new Promise<void>((resolve) => (reply = resolve));
    // The page that sent the request may be gone by now, and continuing it may then fail. That
    // must not fail the test.
    await route.continue().catch(() => undefined);
  });
  const request = sent(page, '/user/switchaccount');
  await customer.click();
  // Going back counts as an interruption only if the request has already left the page.
  await request;
  await page.evaluate(() => history.back());
  await expect(page).not.toHaveURL('/account/switchaccount');
  // The switch is let through after the customer's page was left, and the account page must still
  // show the administrator.
  reply();
  await page.goto('/account');
  await expect(page.locator('app-user-information')).toContainText('Ada Okafor');
});
