/*
 * Follows a fleet's bookings from the choice of vehicles through the mileage dialog, and on to a
 * normal booking for one vehicle or a bulk quote for several. `markVehicles` signs in and selects;
 * `openBulkQuote` builds on it and stops at the first of three vehicles. Several tests then
 * disturb the submission with a lost reply, a reload or an early exit, and count the requests to
 * show that no quote is asked for twice. Some hold replies or scripts back with a promise, so that
 * the order of events doesn't depend on speed.
 */
import type { Page } from '@playwright/test';
import type { accounts } from '../sandbox/accounts.ts';
import {
  answer,
  colleagueOf,
  collect,
  expect,
  expectAccessible,
  loseReply,
  pressInVain,
  signIn,
  test,
} from './test.ts';

/**
 * Without `exact`, "Next" would also match "Next vehicle", and Playwright refuses to click when a
 * locator finds several elements.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
/**
 * The name may stand anywhere in the row, so it has to be one that no other row contains.
 */
const row = (page: Page, name: string) => page.getByRole('row').filter({ hasText: name });

// Bulk quotes need a wide window, so that is the default here; tests about narrow screens set
// their own size.
test.use({ viewport: { width: 1440, height: 900 } });

/** Selects vehicles on the page where a fleet's bookings begin. */
async function markVehicles(page: Page, account: keyof typeof accounts, names: readonly string[]) {
  await signIn(page, account);
  await page.goto('/book');
  await expect(page.getByRole('heading', { name: 'Select Your Vehicles' })).toBeVisible();
  // The boxes are ticked in the order of `names`, and the bulk quote numbers its vehicles in that
  // order.
  for (const name of names) await row(page, name).getByRole('checkbox').check();
}

test('an employee books for one vehicle after saving its mileage', async ({ page }) => {
  await markVehicles(page, 'fleetDriver', []);
  await expectAccessible(page);
  await button(page, 'Next').click();
  await expect(page.getByText('You must select at least one vehicle.')).toBeVisible();
  await row(page, 'Van 2').getByRole('checkbox').check();
  const dialog = page.getByRole('dialog', { name: 'Update Mileage' });
  await button(page, 'Next').click();
  await button(page, 'Back').click();
  await expect(dialog).toBeHidden();
  // Going back from the dialog saved no mileage, but the selection has to survive both that and
  // the reload.
  await page.reload();
  await expect(row(page, 'Van 2').getByRole('checkbox')).toBeChecked();

  const refusal = await answer(page, '/user/updatevehicle', { responseCode: 200 });
  await button(page, 'Next').click();
  await dialog.getByLabel('Updated mileage of Van 2').fill('72000');
  await button(page, 'Confirm').click();
  await expect(page.getByRole('alert')).toContainText('Something went wrong. Please try again.');
  await refusal.dispose();
  await button(page, 'Next').click();
  // After the refusal, the dialog must offer the number that was typed, so the employee can
  // confirm it without entering it again.
  await expect(dialog.getByLabel('Updated mileage of Van 2')).toHaveValue('72000');
  await button(page, 'Confirm').click();
  // A single vehicle leads to the normal booking and not to the bulk quote.
  await expect(page).toHaveURL(/\/book#location$/);
  await expect(page.getByRole('combobox', { name: 'Vehicle' })).toHaveValue(/Van 2/);
  await expect(page.getByText('Mileage: 72,000')).toBeVisible();
});

test('a fleet user on a phone who selects several vehicles can book for one of them', async ({ page }) => {
  await page.setViewportSize({ width: 360, height: 740 });
  await markVehicles(page, 'fleetMaster', ['Van 1', 'Van 2']);
  await button(page, 'Next').click();
  await expect(page.getByRole('dialog')).toContainText('only supported on desktop');
  // Going on from this notice reduces the selection to one vehicle. Of Van 1 and Van 2, the one
  // that was selected first remains.
  await button(page, 'Continue').click();
  await button(page, 'Confirm').click();
  await expect(page).toHaveURL(/\/book#location$/);
  await expect(page.getByRole('combobox', { name: 'Vehicle' })).toHaveValue(/Van 1/);
});

const press = (page: Page, name: string) => button(page, name).click();
const heading = (page: Page, text: string) =>
  page.getByRole('heading', { level: 1 }).filter({ hasText: text });

/** Opens the bulk quote for the three vehicles of a small fleet, in the order in which they are selected. */
async function openBulkQuote(page: Page): Promise<void> {
  await markVehicles(page, 'fleetMaster', ['Truck', 'Van 1', 'Van 2']);
  await press(page, 'Next');
  await press(page, 'Confirm');
  await expect(heading(page, 'Vehicle 1/3')).toBeVisible();
  // Comparing with a list checks the number of buttons and their order as well. The vehicles must
  // stand as they were selected; by their ids, 13, 11 and 12, the truck would come last.
  await expect(page.getByRole('navigation', { name: 'Vehicles' }).getByRole('button')).toHaveText([
    /Truck/,
    /Van 1/,
    /Van 2/,
  ]);
}

/** Returns the vehicles of a request, each with the names of its services. */
const servicesIn = (body: Record<string, unknown>) =>
  (body['jobRequests'] as { vehicleId: number; services: { name: string }[] }[]).map(
    ({ vehicleId, services }) => [vehicleId, ...services.map(({ name }) => name)],
  );

test('a master asks for quotes for three vehicles, and corrects a refused one', async ({ page }) => {
  await openBulkQuote(page);
  // Collecting starts before the first submission, so the end of the test can compare the partly
  // refused request with the corrected one.
  const requests = collect(page, '/job/addjobrequests');
  await press(page, 'Oil Change');
  const options = page.getByRole('dialog', { name: 'Service Options & Details' });
  await options.getByRole('radio', { name: 'High Mileage Oil Change' }).check();
  await expect(options.getByLabel('Notes')).toBeHidden();
  await press(page, 'Select service');
  // Applying to all copies the truck's choice to both vans. Van 1 then gets an oil change of its
  // own, while Van 2 keeps the copy, as the requests at the end show.
  await press(page, 'Apply to');
  await press(page, 'All');
  await expect(page.getByRole('checkbox', { name: 'Van 1 - 2020 Ford Transit' })).toBeChecked();
  await expectAccessible(page);
  await press(page, 'Done');
  // The focus has to land on the vehicle's heading afterwards, or users of a keyboard or a screen
  // reader would lose their place.
  await expect(page.getByRole('heading', { name: 'Truck 2021 Chevrolet Silverado' })).toBeFocused();

  await press(page, 'Next vehicle');
  await expect(page.getByText('Service was applied from vehicle 1/3')).toBeVisible();
  await press(page, 'Edit Options');
  // `options` is evaluated anew at each use, so it now finds the dialog of the second vehicle.
  await options.getByRole('radio', { name: 'Diesel Oil Change' }).check();
  await press(page, 'Select service');
  // This service makes the quote for Van 1 fail. The test takes it off again further down to get
  // the quote through.
  await press(page, 'Engine Replacement');
  await press(page, 'Review & submit');
  await expectAccessible(page);
  await press(page, 'Submit service requests');

  await expect(page.getByRole('alert')).toContainText('1 of your quote requests failed.');
  // One button means one vehicle left. The two quotes that went through must leave the overview,
  // or the next submission would ask for them again.
  await expect(page.getByRole('button', { name: 'Remove' })).toHaveCount(1);
  await expect(page.getByText('This quote request failed to submit successfully.')).toBeVisible();
  await page.getByRole('button', { name: 'Edit Van 1' }).click();
  await page.getByRole('checkbox', { name: 'Engine Replacement' }).click();
  await press(page, 'Review & submit');
  await press(page, 'Submit service requests');
  await expect(page).toHaveURL('/fleet/quotes/schedule');
  for (const name of ['Truck', 'Van 1', 'Van 2'])
    await expect(row(page, name).filter({ hasText: 'Oil Change' })).toBeVisible();
  // Each entry starts with the id of the vehicle. The first request holds all three in the order
  // of selection; the second holds just Van 1, now without the engine.
  expect(requests.map(servicesIn)).toEqual([
    [
      [13, 'High Mileage Oil Change'],
      [11, 'Diesel Oil Change', 'Engine Replacement'],
      [12, 'High Mileage Oil Change'],
    ],
    [[11, 'Diesel Oil Change']],
  ]);
});

test('a master goes on without a vehicle that a colleague has removed', async ({ page }) => {
  await markVehicles(page, 'fleetMaster', ['Truck', 'Van 1', 'Van 2']);
  const colleague = await colleagueOf(page);
  // Vehicle 13 is the truck. It is removed after the selection, so this page still offers a
  // vehicle that the backend no longer has.
  await colleague('/user/removevehicle', { vehicleId: 13 });
  await press(page, 'Next');
  await press(page, 'Confirm');
  await expect(page.getByRole('alert')).toContainText('One or more of your vehicles has been removed');
  await expect(row(page, 'Truck')).toBeHidden();
  await press(page, 'Next');
  await press(page, 'Confirm');
  // The heading counts two vehicles, which shows that the truck has left the selection and not
  // just the list.
  await expect(heading(page, 'Vehicle 1/2')).toBeVisible();
});

test('a master submits a bulk quote again after a lost reply, and it is sent once', async ({ page }) => {
  await page.clock.install();
  await openBulkQuote(page);
  const requests = collect(page, '/job/addjobrequests');
  await press(page, 'Tire Rotation');
  await press(page, 'Review & submit');
  const mend = await loseReply(page, '/job/addjobrequests', '/job/findjobs');
  await pressInVain(page, () => press(page, 'Submit service requests'), '/job/addjobrequests');
  await expect(page.getByRole('alert')).toContainText(
    "We don't know yet whether your request for quotes has reached us.",
  );
  await mend();
  // The first submission did reach the backend, so this press has to find its quotes instead of
  // sending them again. The count at the end stays at one.
  await press(page, 'Submit service requests');
  await press(page, 'See quotes');
  await expect(page).toHaveURL('/fleet/quotes/schedule');
  expect(requests).toHaveLength(1);
});

test('a master reloads the page while quotes are requested, and they are sent once', async ({ page }) => {
  await openBulkQuote(page);
  const requests = collect(page, '/job/addjobrequests');
  await press(page, 'Tire Rotation');
  await press(page, 'Review & submit');
  // Resolves when the backend has answered, but the route never passes that answer on. The reload
  // therefore comes when the quotes exist and the page doesn't know it yet.
  const arrival = new Promise((arrived) =>
    page.route('**/job/addjobrequests', (route) => route.fetch().then(arrived), { times: 1 }),
  );
  await press(page, 'Submit service requests');
  await arrival;
  await page.reload();
  // Nobody presses anything after the reload; the client has to find out by itself that the quotes
  // were made.
  await expect(page).toHaveURL('/fleet/quotes/schedule');
  expect(requests).toHaveLength(1);
});

test('a master on a slow connection sees that quotes are being submitted until their page opens', async ({
  page,
}) => {
  await openBulkQuote(page);
  await press(page, 'Tire Rotation');
  await press(page, 'Review & submit');
  const { promise: isWanted, resolve: load } = Promise.withResolvers();
  // Holds back each script that is requested from now on, among them the code of the page with the
  // quotes, so that page can't open before `load` is called.
  await page.route('**/*.js', (route) => isWanted.then(() => route.continue()));
  const code = page.waitForRequest('**/*.js');
  const reply = page.waitForResponse('**/job/addjobrequests');
  await press(page, 'Submit service requests');
  // With the reply in and the code still on its way, the quotes are made but their page is
  // missing. This is the moment in which the message must stay.
  await Promise.all([code, reply]);
  await expect(page).toHaveURL('/book/fleet#overview');
  await expect(page.getByText('Submitting quotes...')).toBeVisible();
  load(true);
  await expect(page).toHaveURL('/fleet/quotes/schedule');
});

test('a master leaves the page early, and reads there that the quotes were requested', async ({ page }) => {
  await openBulkQuote(page);
  const requests = collect(page, '/job/addjobrequests');
  await press(page, 'Tire Rotation');
  await press(page, 'Review & submit');
  const { promise: isWanted, resolve: reply } = Promise.withResolvers();
  await page.route('**/job/addjobrequests', async (route) => {
    // The backend gets the request at once, and just its answer waits for `reply`. The quotes are
    // thus made while the page is still waiting.
    const response = await route.fetch();
    await isWanted;
    await route.fulfill({ response });
  });
  await press(page, 'Submit service requests');
  await expect.poll(() => requests.length).toBe(1);
  // Enter acts on whatever has the focus, and must not submit a second time while the first
  // request is open.
  await page.keyboard.press('Enter');
  // One step back leads from the overview to the services, and the second to the selection of
  // vehicles.
  await page.goBack();
  await page.goBack();
  await expect(heading(page, 'Select Your Vehicles')).toBeVisible();
  reply(true);
  await expect(page.getByText('Job Request booked successfully')).toBeVisible();
  expect(requests).toHaveLength(1);
});

test('a master who leaves the page early finds the services again after a refusal', async ({ page }) => {
  await openBulkQuote(page);
  await press(page, 'Tire Rotation');
  await press(page, 'Review & submit');
  const { promise: isWanted, resolve: reply } = Promise.withResolvers();
  await page.route('**/job/addjobrequests', async (route) => {
    // The backend never gets this request, unlike in the test before: after the wait, the route
    // itself answers with a refusal.
    await isWanted;
    await route.fulfill({ json: { responseCode: 999 } });
  });
  const request = page.waitForRequest('**/job/addjobrequests');
  await press(page, 'Submit service requests');
  await request;
  await page.goBack();
  await page.goBack();
  await expect(heading(page, 'Select Your Vehicles')).toBeVisible();
  // A user who comes back early waits for the answer there.
  await page.goForward();
  await expect(page.getByText('Submitting quotes...')).toBeVisible();
  await page.goBack();
  await expect(heading(page, 'Select Your Vehicles')).toBeVisible();
  reply(true);
  await expect(page.getByRole('dialog')).toContainText('1 of your last quote requests could not be made.');
  await press(page, 'OK');
  await press(page, 'Next');
  // The refusal must not cost the master any work, so the service is still ticked when the quote
  // opens again.
  await expect(page.getByRole('checkbox', { name: 'Tire Rotation' })).toBeChecked();
});

test('a master finds the services of several vehicles after Back, Forward and a reload', async ({ page }) => {
  await openBulkQuote(page);
  // This finds the box of whichever vehicle is on the screen, so its meaning changes as the test
  // moves between vehicles.
  const rotation = page.getByRole('checkbox', { name: 'Tire Rotation' });
  await rotation.click();
  await press(page, 'Next vehicle');
  await expect(heading(page, 'Vehicle 2/3')).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Van 1' })).toBeFocused();
  // The vehicles have entries of their own in the browser's history: one step back leads from 2/3
  // to 1/3, and one more to the selection.
  await page.goBack();
  await expect(heading(page, 'Vehicle 1/3')).toBeVisible();
  await page.goBack();
  await expect(row(page, 'Truck').getByRole('checkbox')).toBeChecked();
  // The client doesn't ask for the mileage a second time.
  await press(page, 'Next');
  await expect(rotation).toBeChecked();

  // The two widths lie on either side of the limit: 915 pixels show the notice, and 916 are enough
  // for the quote.
  await page.setViewportSize({ width: 915, height: 800 });
  await expect(page.getByText('Not available for mobile use')).toBeVisible();
  await page.setViewportSize({ width: 916, height: 800 });
  await press(page, 'Review & submit');
  await page.reload();
  await expect(page.getByRole('button', { name: /^Truck/ })).toBeVisible();
  await press(page, 'Back');
  // The truck had the only service. Once it is gone, none of the three vehicles has one, which is
  // why three buttons to remove a vehicle are expected below.
  await rotation.click();
  // The page's own Back button has added an entry to the history, so the browser's Back returns to
  // the overview.
  await page.goBack();
  await press(page, 'Submit service requests');
  await expect(page.getByText('You must select at least one service.')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Remove' })).toHaveCount(3);

  await press(page, 'Back');
  // The service is chosen again so that closing the quote has something to discard. A later quote
  // for the same truck must begin without it.
  await rotation.click();
  // The first Close asks for confirmation in a dialog, and the second one really leaves the quote.
  await page.getByRole('main').getByRole('button', { name: 'Close' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click();
  await expect(page).toHaveURL('/fleet/vehicles');
  await page.goto('/book/fleet');
  await row(page, 'Truck').getByRole('checkbox').check();
  await row(page, 'Van 1').getByRole('checkbox').check();
  await press(page, 'Next');
  await press(page, 'Confirm');
  await expect(rotation).not.toBeChecked();
});

test('a master loads the services of a vehicle again', async ({ page }) => {
  // The outage has to be in place before the quote opens, because the services are first requested
  // then.
  const outage = await answer(page, '/catalog/getcatalogauthed', {}, 500);
  await openBulkQuote(page);
  await expect(page.getByRole('alert')).toContainText('We had a problem retrieving our services catalog.');
  await outage.dispose();
  await press(page, 'Try again');
  await expect(page.getByRole('checkbox', { name: 'Oil Change' })).toBeVisible();
  await expect(page.getByRole('alert')).toBeHidden();
  // The retry button disappears together with the error, so the focus needs a new place, which is
  // the heading of the vehicle.
  await expect(page.getByRole('heading', { name: 'Truck 2021 Chevrolet Silverado' })).toBeFocused();
});
