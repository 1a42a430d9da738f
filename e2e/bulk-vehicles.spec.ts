/*
 * Drives the bulk page in a browser: VINs, plates or a CSV file are entered, looked up, corrected
 * row by row and submitted. The helpers build files and VINs and find the buttons and rows that
 * the tests share. Look-up results arrive on a websocket, while an HTTP reply tells which vehicles
 * the account already has, so several tests hold back, lose or replace a reply and check what the
 * page does meanwhile. Listeners and routes are set up before the click that sends the request,
 * since later ones could miss it.
 */
import type { Page } from '@playwright/test';
import { accounts } from '../sandbox/accounts.ts';
import {
  answer,
  carryOutAndLose,
  collect,
  expect,
  expectAccessible,
  holdReplies,
  sent,
  signIn,
  submitLogin,
  test,
} from './test.ts';

/**
 * Playwright refuses to click a locator that matches several elements, so the last match in
 * document order is taken.
 */
const next = (page: Page) => page.getByRole('button', { name: 'Next', exact: true }).last();
/**
 * A row is a tbody of its own, and a failed one is known by its Retry button. The locator is
 * evaluated again at each use: once a row is corrected and loses that button, the same constant
 * means the next failed row.
 */
const firstFailed = (page: Page) =>
  page
    .locator('tbody')
    .filter({ has: page.getByRole('button', { name: 'Retry' }) })
    .first();
/**
 * Builds an upload in memory, in UTF-8 and with plain line feeds. The page shows the name as a
 * heading, which some tests wait for.
 */
const file = (lines: readonly string[], name = 'fleet.csv') => ({
  name,
  mimeType: 'text/csv',
  buffer: Buffer.from(lines.join('\n')),
});

/** Makes a different VIN of 17 characters for every number. */
const vinOf = (number: number) => `1FTYR${String(number).padStart(12, '0')}`;

/**
 * Leaves the page on the results with both vehicles ready, so the caller's next click on Next
 * submits them. Waiting for the count matters, because that click would otherwise come before the
 * results.
 */
async function lookUpTwo(page: Page): Promise<void> {
  await page.getByRole('textbox', { name: 'VIN' }).fill(`${vinOf(1)}, ${vinOf(2)}`);
  await next(page).click();
  await expect(page.getByText('2 valid new VINs')).toBeVisible();
}

/** Holds back the reply to a look-up, whose results come on the websocket before, until the returned function is called. */
async function holdLookUp(page: Page): Promise<() => void> {
  // The promise serves as a gate: the route handler waits on it, and the returned function opens
  // it. It stays open, so look-ups after the release pass without a wait.
  const { promise: released, resolve } = Promise.withResolvers<null>();
  await page.route('**/user/lookupvehicles', async (route) => {
    // The request is carried out before the wait, so the backend can send its results while the
    // page still lacks the reply. Waiting first would hold back the results too.
    const response = await route.fetch();
    await released;
    await route.fulfill({ response });
  });
  return () => resolve(null);
}

test('a fleet adds a file of 500 vehicles, corrects one and deselects another', async ({ page }) => {
  await signIn(page, 'fleetMaster');
  await page.goto('/fleet/bulk-vehicles');
  await expectAccessible(page);
  // Numbers 0 and 1 get the prefix BAD and so become 20 characters long, which leaves 498 valid
  // VINs of 500. The quotes keep the comma of 12,500 inside one column.
  const lines = Array.from(
    { length: 500 },
    (_, number) => `${number < 2 ? 'BAD' : ''}${vinOf(number)},"12,500"`,
  );
  await page.getByLabel('CSV file').setInputFiles(file(['VIN,Odometer', ...lines]));
  await expect(page.getByRole('heading', { name: 'fleet.csv' })).toBeVisible();
  await next(page).click();

  await expect(page.getByText('498 valid new VINs')).toBeVisible();
  await expect(page.getByText('2 invalid VINs')).toBeVisible();
  await expectAccessible(page);
  await expect(page.getByText(`BAD${vinOf(0)} failed lookup`)).toBeVisible();
  const failed = firstFailed(page);
  // Number 900 lies outside the 0 to 499 of the file, so the corrected VIN repeats no other row
  // and the count rises from 498 to 499.
  await failed.getByLabel('VIN', { exact: true }).fill(vinOf(900));
  await failed.getByRole('button', { name: 'Retry' }).click();
  await expect(page.getByText('499 valid new VINs')).toBeVisible();
  // Without exact, the name would also match rows 40 to 49 and 400 to 499. Deselecting one of 499
  // valid vehicles leaves 498 to send.
  await page.getByLabel('deselect row 4', { exact: true }).uncheck();

  const added = collect(page, '/user/addvehicles');
  await next(page).click();
  // The two are what remains of 500 rows after 498: the second BAD row, which was never corrected,
  // and the deselected one.
  await expect(page.getByText('There are 2 vehicles with invalid or missing data')).toBeVisible();
  await page.getByRole('button', { name: 'Continue' }).click();
  await expect(page).toHaveURL('/fleet/vehicles');
  await expect(page.getByText('498 vehicles added or updated successfully.')).toBeVisible();
  // Takes the first request alone, so the length check below also proves that one request carries
  // all 498 vehicles.
  const [{ vehicles }] = added as unknown as [{ vehicles: readonly { vin: string; mileage: number }[] }];
  expect(vehicles).toHaveLength(498);
  // The corrected vehicle keeps its place at the top of the file, and the text "12,500" from its
  // row is sent as the number 12500.
  expect(vehicles[0]).toMatchObject({ vin: vinOf(900), mileage: 12500 });
});

test("a master uploads an office program's file, and saves corrected vehicles", async ({ page }) => {
  await signIn(page, 'fleetMaster');
  await page.goto('/fleet/bulk-vehicles');
  // Each line tests a different difficulty: a name that starts with a quoted part but goes on
  // after it, a bad VIN with a full description, and a line with 10 fields under 9 headings. The
  // header counts as row 1, so that last line is the row 4 of the message.
  const lines = [
    'Serial;VIN;Name;Plate;State;Year;Make;Model;Odometer',
    `07;${vinOf(1)};"José" van;ABC1;WA;;;;45,000`,
    '08;BAD;Old;NONE2;OR;2011;honda;Civic;7',
    `09;${vinOf(3)};Too;many;WA;;;;1;2`,
  ];
  // In Latin-1 the é is a single byte that is not valid UTF-8 here, so the page has to notice the
  // encoding to show the name correctly. The file helper can't be used, since it writes UTF-8 and
  // plain line feeds.
  const buffer = Buffer.from(lines.join('\r\n'), 'latin1');
  await page.getByLabel('CSV file').setInputFiles({ name: 'fleet.csv', mimeType: 'text/csv', buffer });
  await expect(page.getByRole('heading', { name: 'fleet.csv' })).toBeFocused();
  await expect(page.getByText('Row 4 of your file could not be read.')).toBeVisible();
  // Works by keyboard, and the heading of the next step has to take the focus so that the user
  // doesn't lose their place.
  await next(page).press('Enter');
  await expect(page.getByRole('heading', { name: 'Confirm your vehicle' })).toBeFocused();

  // Both vehicles are still expected in the request at the end, although they are deselected here:
  // each is edited and completed in between.
  await page.getByLabel('deselect all').click();
  const failed = firstFailed(page);
  await failed.getByRole('button', { name: 'Describe by hand' }).click();
  // The description from the file is already filled in, and only the mileage is replaced: 7
  // becomes 7,100.
  await expect(failed.getByLabel('Model')).toHaveText('Civic');
  await failed.getByLabel('Mileage').fill('7,100');
  await failed.getByRole('button', { name: 'Done' }).click();
  await expect(page.getByText('License: OR-NONE2 is ready to submit')).toBeVisible();
  // With no valid VIN, the row is named by its state and plate. The focus returns to it when its
  // editor closes.
  await expect(page.getByRole('row', { name: 'OR-NONE2' })).toBeFocused();

  // A choice counts even if the row is closed before all others are made.
  const edit = page.getByRole('button', { name: 'Edit row 1' });
  await edit.click();
  await page.getByLabel('Year').click();
  await page.getByRole('option', { name: '2001' }).click();
  await edit.click();
  // Only the year has been chosen so far, so the page must refuse this step and name the vehicle
  // that is incomplete.
  await next(page).click();
  await expect(page.getByText(`VIN: ${vinOf(1)} needs a year, a make and a model.`)).toBeVisible();
  await page.getByLabel('Model').click();
  await page.getByRole('listbox').getByRole('option').first().click();
  await page.getByRole('button', { name: 'Done' }).click();

  const added = sent(page, '/user/addvehicles');
  await next(page).click();
  const { vehicles } = (await added) as { vehicles: readonly object[] };
  // The order is that of the file. The second vehicle is compared as a whole, so a leftover BAD as
  // its vin, or the serial number, would fail the test. It also shows that "honda" from the file
  // was matched to the make Honda with its id.
  expect(vehicles).toEqual([
    expect.objectContaining({
      vin: vinOf(1),
      label: '"José" van',
      license: 'ABC1',
      year: 2001,
      mileage: 45000,
    }),
    {
      ...{ label: 'Old', license: 'NONE2', state: 'OR', mileage: 7100 },
      ...{ year: 2011, makeId: 57, make: 'Honda', modelId: 5702, model: 'Civic' },
    },
  ]);
});

test('a fleet corrects a mileage that is not a number before the vehicle is saved', async ({ page }) => {
  await signIn(page, 'fleetMaster');
  await page.goto('/fleet/bulk-vehicles');
  // The first odometer value is a date, not a number, and must not be guessed at. The second is an
  // abbreviation that the page does understand: 88k is sent as 88000.
  const lines = ['VIN,Odometer', `${vinOf(1)},12/2026`, `${vinOf(2)},88k`];
  await page.getByLabel('CSV file').setInputFiles(file(lines));
  await next(page).click();
  await expect(page.getByText('1 ready to submit')).toBeVisible();
  await next(page).click();
  await expect(page.getByRole('alert')).toContainText(`VIN: ${vinOf(1)} needs a mileage in numbers.`);
  // No row is opened first, so the refused step has to leave the editor of the faulty row open.
  await page.getByLabel('Mileage', { exact: true }).fill('7,100');
  const added = sent(page, '/user/addvehicles');
  await next(page).click();
  expect(await added).toMatchObject({ vehicles: [{ mileage: 7100 }, { mileage: 88000 }] });
});

test('a fleet corrects a VIN that the account already has, and that vehicle is updated', async ({ page }) => {
  await signIn(page, 'fleetMaster');
  await page.goto('/fleet/bulk-vehicles');
  await page.getByLabel('CSV file').setInputFiles(file(['VIN,Odometer', 'BAD,"50,000"']));
  await next(page).click();
  // Typed in lower case, this has to be recognised as the VIN that the account holds in upper
  // case.
  await page.getByLabel('VIN', { exact: true }).fill('1ftbr1c85lk000011');
  await page.getByRole('button', { name: 'Retry' }).click();
  await expect(page.getByText('Vehicle already exists on your account')).toBeVisible();
  const updated = sent(page, '/user/updatevehicle');
  await next(page).click();
  // The id and label come from the vehicle on the account, the mileage from the file. The request
  // goes to the update path rather than the one that adds vehicles.
  expect(await updated).toMatchObject({ id: 11, label: 'Van 1', mileage: 50000 });
});

test('a master loses the connection, keeps the entered text and looks up the rest', async ({ page }) => {
  await signIn(page, 'fleetMaster');
  await page.goto('/fleet/bulk-vehicles');
  await page.getByLabel('License plate', { exact: true }).check();
  const entered = 'ABC123-WA, LOST1-WA, ABC123-OR, NONE5-WA';
  await page.getByRole('textbox', { name: 'License plate' }).fill(entered);
  await next(page).click();
  await expect(page.getByText('We had a problem with your request.')).toBeVisible();
  await expect(page.getByText(/without a result/)).toBeVisible();

  await page.getByRole('button', { name: 'Back', exact: true }).click();
  await expect(page.getByRole('textbox', { name: 'License plate' })).toHaveValue(entered);
  // Five plates are now entered. Three are found, among them ABC123 twice, since its states
  // differ; NONE5 is not found, and NOSTATE can't be looked up without a state.
  const changed = `${entered.replace('LOST1', 'FOUND1')}, NOSTATE`;
  await page.getByRole('textbox', { name: 'License plate' }).fill(changed);
  await next(page).click();
  await expect(page.getByText('3 valid new VINs')).toBeVisible();
  await expect(page.getByText('1 without a result. A license plate needs its state')).toBeVisible();

  // A vehicle that no look-up finds can be described by hand. It counts once the description is complete.
  const failed = firstFailed(page);
  await failed.getByRole('button', { name: 'Describe by hand' }).click();
  await failed.getByLabel('Year').click();
  await page.getByRole('option', { name: '2015' }).click();
  await failed.getByLabel('Make').click();
  await page.getByRole('option', { name: 'Ford' }).click();
  // The model is still missing, so Done must keep the row open and say so. Only the second Done,
  // after a model is chosen, raises the count from 3 to 4.
  await failed.getByRole('button', { name: 'Done' }).click();
  await expect(failed.getByText('You must select model')).toBeVisible();
  await failed.getByLabel('Model').click();
  await page.getByRole('listbox').getByRole('option').first().click();
  await failed.getByRole('button', { name: 'Done' }).click();
  await expect(page.getByText('4 valid new VINs')).toBeVisible();
});

test('a fleet looks at 30 vehicles early, but saves them only once it is known which ones it has', async ({
  page,
}) => {
  await signIn(page, 'fleetMaster');
  await page.goto('/fleet/bulk-vehicles');
  const lines = Array.from({ length: 30 }, (_, number) => vinOf(number));
  // The 30 generated VINs are new and the last one is already on the account. Until the held reply
  // arrives the page counts all 31 as new, which is why Next has to stay disabled.
  await page.getByLabel('CSV file').setInputFiles(file(['VIN', ...lines, '1FTBR1C85LK000011']));
  const reply = await holdLookUp(page);
  await next(page).click();
  await expect(page.getByText('31 valid new VINs')).toBeVisible();
  await expect(page.getByText('Comparing them with your vehicles...')).toBeVisible();
  await expect(next(page)).toBeDisabled();
  reply();
  await expect(page.getByText('1 existing VINs')).toBeVisible();
  const added = sent(page, '/user/addvehicles');
  await next(page).click();
  expect(((await added) as { vehicles: object[] }).vehicles).toHaveLength(30);
});

test('two managers look up the same plates, and the vehicles are added once', async ({ page, context }) => {
  await signIn(page, 'fleetMaster');
  // A page of the same context shares its cookies, so the second tab is signed in as well.
  const other = await context.newPage();
  for (const tab of [page, other]) {
    await tab.goto('/fleet/bulk-vehicles');
    await tab.getByLabel('License plate', { exact: true }).check();
    await tab.getByRole('textbox', { name: 'License plate' }).fill('ABC123-WA, ABC123-OR');
    await next(tab).click();
    await expect(tab.getByText('2 valid new VINs')).toBeVisible();
  }
  // Listens to the second tab only. Both tabs finish their look-up before either submits, so the
  // second one holds outdated results, yet must report success without sending the vehicles again.
  const added = collect(other, '/user/addvehicles');
  for (const tab of [page, other]) {
    await next(tab).click();
    await expect(tab.getByText('2 vehicles added or updated successfully.')).toBeVisible();
  }
  expect(added).toEqual([]);
});

// Makes one test for each way in which the connection falls silent: without even confirming the
// subscription, or confirming it and then sending nothing more.
for (const [what, isSubscribed, message] of [
  ['never answers', false, 'We had a problem with your request.'],
  ['brings no results', true, '2 without a result.'],
] as const)
  test(`a connection that ${what} covers the page for half a minute, and the text stays`, async ({
    page,
  }) => {
    // The clock has to be replaced before the page starts its timers; otherwise runFor could not
    // move them and the test would last the full half minute.
    await page.clock.install();
    await signIn(page, 'fleetMaster');
    // The socket is never connected to a server, so the page receives only what is sent here. In
    // the first case the handler yields false and sends nothing.
    await page.routeWebSocket('**/sandbox/vehicles', (socket) =>
      socket.onMessage(() => isSubscribed && socket.send('{"response":"subscribed"}')),
    );
    await page.goto('/fleet/bulk-vehicles');
    const entered = `${vinOf(1)}, ${vinOf(2)}`;
    await page.getByRole('textbox', { name: 'VIN' }).fill(entered);
    const isAsked = isSubscribed && page.waitForResponse('**/user/lookupvehicles');
    await next(page).click();
    await expect(page.getByText('Looking up vehicles...')).toBeVisible();
    // Once subscribed, the page also asks by HTTP. The clock moves on only after that reply, so
    // that the wait for results has begun. In the other case this is false, and awaiting it has no
    // effect.
    await isAsked;
    await page.clock.runFor(31_000);
    await expect(page.getByText(message)).toBeVisible();
    // A confirmed subscription leads to the results step, so the text is one step back. Without it
    // the page is still on the entry step.
    if (isSubscribed) await page.getByRole('button', { name: 'Back', exact: true }).click();
    await expect(page.getByRole('textbox', { name: 'VIN' })).toHaveValue(entered);
  });

test('a VIN that is corrected during its look-up is not replaced by the former one', async ({ page }) => {
  await signIn(page, 'fleetMaster');
  await page.goto('/fleet/bulk-vehicles');
  await page.getByLabel('CSV file').setInputFiles(file(['VIN', 'BAD']));
  await next(page).click();
  const failed = firstFailed(page);
  const vin = failed.getByLabel('VIN', { exact: true });
  const retry = failed.getByRole('button', { name: 'Retry' });
  await vin.fill(vinOf(7));
  const release = await holdReplies(page, '/user/lookupvehicle');
  await retry.click();
  await expect(retry).toBeDisabled();
  // Changing the text has to enable Retry again, since the next click waits for that. Two look-ups
  // are then under way, and the late reply for number 7 must not overwrite number 8.
  await vin.fill(vinOf(8));
  await retry.click();
  release();
  await expect(page.getByText('1 valid new VINs')).toBeVisible();
  await expect(page.getByRole('row', { name: vinOf(8) })).toBeVisible();
});

test('a fleet adds vehicles once although the reply gets lost', async ({ page }) => {
  await signIn(page, 'fleetMaster');
  await page.goto('/fleet/bulk-vehicles');
  await lookUpTwo(page);
  const requests = collect(page, '/user/addvehicles');
  await page.route('**/user/addvehicles', carryOutAndLose);
  await next(page).click();
  await expect(page.getByText('2 vehicles added or updated successfully.')).toBeVisible();
  // The success message must come without a second request, which could add the same vehicles
  // twice.
  expect(requests).toHaveLength(1);
});

test('a master leaves the page during an upload, and reads what was refused', async ({ page }) => {
  await signIn(page, 'fleetMaster');
  await page.goto('/fleet/vehicles');
  // Arriving by clicks instead of by address builds the history that the two steps back need
  // later.
  await page.getByRole('button', { name: 'Add vehicle' }).click();
  await page.getByRole('link', { name: 'multiple vehicles in bulk?' }).click();
  await lookUpTwo(page);
  const { promise: isLeft, resolve: leave } = Promise.withResolvers();
  await page.route('**/user/addvehicles', async (route) => {
    await isLeft;
    await route.fulfill({ json: { responseCode: 100, failedVehicles: [{ vin: vinOf(1) }] } });
  });
  const request = page.waitForRequest('**/user/addvehicles');
  await next(page).click();
  // Leaving before the request is sent would test a cancelled step, not an upload under way.
  await request;
  await page.goBack();
  await page.goBack();
  await expect(page.getByRole('heading', { name: 'Select Vehicles' })).toBeVisible();
  // The reply is released only when the vehicle list is showing, so the dialog with the refused
  // vehicle has to appear on a page other than the one that sent it.
  leave(true);
  await expect(page.getByRole('dialog')).toContainText('1 vehicle failed to add:');
});

test('a customer adds several vehicles, and sees the accepted ones in the garage', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/fleet/bulk-vehicles');
  await lookUpTwo(page);
  await answer(page, '/user/addvehicles', { responseCode: 100, failedVehicles: [{ vin: vinOf(1) }] });
  await next(page).click();
  await expect(page.getByRole('dialog')).toContainText('1 vehicle failed to add:');
  await page.getByRole('button', { name: 'Continue' }).click();
  // One of two vehicles was refused, but the customer still goes on, and to the garage instead of
  // the fleet's list.
  await expect(page).toHaveURL('/garage');
});

test('a fleet reads which columns are unknown before a file is used', async ({ page }) => {
  await signIn(page, 'fleetMaster');
  await page.goto('/fleet/bulk-vehicles');
  const chooser = page.getByLabel('CSV file');
  // Without a VIN column the file can only be cancelled. The same chooser must then accept another
  // file, in which the unknown Owner column is merely reported.
  await chooser.setInputFiles(file(['Plate,Owner', 'ABC,Lee']));
  await expect(page.getByText('must contain at least one column titled "VIN"')).toBeVisible();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await chooser.setInputFiles(file(['VIN,Year,Owner', `${vinOf(1)},2015,Lee`]));
  await expect(page.getByText("We couldn't recognize these columns")).toBeVisible();
  await page.getByRole('button', { name: 'Continue' }).click();
  await expect(page.getByText('1 valid new VINs')).toBeVisible();
  // The only vehicle data in the file is the year 2015, so the look-up must have returned a
  // different one.
  await expect(page.getByText('VIN result does not match your vehicle data')).toBeVisible();
});

test('a manager finds a corrected upload again, but the next user of the device does not', async ({
  page,
}) => {
  await signIn(page, 'fleetMaster');
  await page.goto('/fleet/bulk-vehicles');
  await page.getByLabel('CSV file').setInputFiles(file(['VIN', vinOf(1), vinOf(2), 'BAD']));
  await next(page).click();
  await page.getByLabel('deselect row 2', { exact: true }).uncheck();
  const failed = firstFailed(page);
  // The VIN stays BAD, and the plate with its state is what the retry looks up.
  await failed.getByLabel('License').fill('XYZ7702');
  await failed.getByLabel('State').selectOption('WA');
  await failed.getByLabel('Label').fill('Old van');
  await failed.getByRole('button', { name: 'Retry' }).click();
  // Of three vehicles the second was deselected, so two are selected. Checking both the corrected
  // row and this count shows that edits and choices survive together.
  const isAsItWas = async () => {
    await expect(page.getByRole('row', { name: 'WA-XYZ7702 Old van' })).toBeVisible();
    await expect(page.getByText('2 selected', { exact: true })).toBeVisible();
  };
  await isAsItWas();
  await page.reload();
  await isAsItWas();
  await page.getByRole('link', { name: 'Home', exact: true }).click();
  await expect(page).toHaveURL('/fleet/dashboard');
  await page.goBack();
  await isAsItWas();

  // Answers the upload with status 401, so the page has to send the user to the login. The entered
  // vehicles must not be lost by this.
  const sessionEnds = async () => {
    await answer(page, '/user/addvehicles', {}, 401);
    await next(page).click();
    await page.getByRole('button', { name: 'Continue' }).click();
    await expect(page).toHaveURL('/login');
  };
  await sessionEnds();
  await page.reload();
  await submitLogin(page, accounts.fleetMaster.email);
  // After the login one step forward brings back the results, with the correction and the
  // selection as they were.
  await next(page).click();
  await isAsItWas();
  await sessionEnds();
  // Another account on the same device must start with an empty page.
  await submitLogin(page, accounts.consumer.email);
  await expect(page.getByText('0 vehicles entered')).toBeVisible();
});

test('a master reloads the page during an upload, and the vehicles are added once', async ({ page }) => {
  await signIn(page, 'fleetMaster');
  await page.goto('/fleet/bulk-vehicles');
  await lookUpTwo(page);
  const requests = collect(page, '/user/addvehicles');
  // The request is carried out but never answered, and the promise resolves once the backend has
  // replied. The reload therefore happens when the vehicles are saved but the page doesn't know it
  // yet.
  const arrival = new Promise((arrived) =>
    page.route('**/user/addvehicles', (route) => route.fetch().then(arrived), { times: 1 }),
  );
  await next(page).click();
  await arrival;
  await page.reload();
  await expect(page.getByText('2 vehicles added or updated successfully.')).toBeVisible();
  await expect(page).toHaveURL('/fleet/vehicles');
  expect(requests).toHaveLength(1);
});

test('a mileage that is typed while the vehicles are compared stays in its field', async ({ page }) => {
  await signIn(page, 'fleetMaster');
  await page.goto('/fleet/bulk-vehicles');
  const reply = await holdLookUp(page);
  // The fleet has the first one, which only the reply knows.
  const vins = ['1FTBR1C85LK000011', ...Array.from({ length: 60 }, (_, number) => vinOf(number))];
  await page.getByRole('textbox', { name: 'VIN' }).fill(vins.join());
  await next(page).click();
  await page.getByRole('button', { name: 'Edit row 1', exact: true }).click();
  const mileage = page.getByLabel('Mileage', { exact: true });
  await mileage.fill('99,000');
  // The reply changes the status of the very row that is being edited, and must not reset the text
  // in its field.
  reply();
  await expect(page.getByText('60 valid new VINs')).toBeVisible();
  await expect(mileage).toHaveValue('99,000');
  // The text is tidied only when the field loses the focus: 99,000 becomes 99000, and text without
  // a number is cleared.
  await mileage.blur();
  await expect(mileage).toHaveValue('99000');
  await mileage.fill('soon');
  await mileage.blur();
  await expect(mileage).toHaveValue('');
});
