/*
 * Drives the vehicle list of a fleet in a browser with Playwright and checks what different
 * accounts may see and change there. A test sets the size of the window, lets `openVehicles` sign
 * in and wait for the list, and then works on vehicles by their visible names through `row`,
 * `mark` and `press`. What the page sends is recorded with `collect` or `sent`, and replies are
 * replaced, held back or lost with `answer`, `holdReplies`, `carryOutAndLose` or a route of the
 * test. Such a recorder or reply has to be in place before the step that causes the request, and
 * after the first load where that load must not count.
 */
import type { Page } from '@playwright/test';
import { accounts } from '../sandbox/accounts.ts';
import {
  answer,
  carryOutAndLose,
  colleagueOf,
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
 * Taken from the keys of `accounts`, so a misspelled account is a type error and does not end as a
 * failed sign-in.
 */
type Account = keyof typeof accounts;

/** Opens the vehicles of a fleet. If the user has several roles, `role` is the position of the one to choose. */
async function openVehicles(page: Page, account: Account, role?: number): Promise<void> {
  // Compares with undefined because 0 is a valid position: 'a role with rights' passes 0 and must
  // reach the other branch.
  if (role === undefined) await signIn(page, account);
  else {
    // With several roles a dialog stands between the login form and the dashboard, so this branch
    // fills in the form itself and answers the dialog.
    await page.goto('/login');
    await submitLogin(page, accounts[account].email);
    await page.getByRole('dialog').getByRole('radio').nth(role).check();
    await page.getByRole('button', { name: 'Continue' }).click();
    // Waits until the sign-in has ended on the dashboard. Going to the vehicles earlier could
    // interrupt it.
    await page.waitForURL('/fleet/dashboard');
  }
  await page.goto('/fleet/vehicles');
  // A message that is no longer in the page counts as hidden, too, so this passes whether the page
  // hides the element or takes it out.
  await expect(page.getByRole('status').filter({ hasText: 'Loading vehicles...' })).toBeHidden();
}

/**
 * `hasText` looks for a part of the text and ignores case, so 'Van 1' also finds the rows of Van
 * 10 and Van 1998. Pick a name that is no part of another one if a single row is meant.
 */
const row = (page: Page, name: string) => page.getByRole('row').filter({ hasText: name });
/**
 * The exact name keeps 'Select Van 1' from matching 'Select Van 10' as well, which would make the
 * locator ambiguous and let `check` fail.
 */
const mark = (page: Page, name: string) =>
  page.getByRole('checkbox', { name: `Select ${name}`, exact: true });
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

/**
 * The page has two layouts. The wide one is a table with rows, checkboxes and pencils, and the
 * narrow one shows cards with action buttons, so a test has to choose the size that has the
 * controls it uses.
 */
const wide = { width: 1440, height: 900 };
const phone = { width: 360, height: 740 };

/**
 * The same account stands here twice, with the first and the second of its roles, because the
 * rights come with the chosen role and not with the account. `mayChange` decides what the test
 * expects on both layouts.
 */
const users: readonly [who: string, account: Account, role: number | undefined, mayChange: boolean][] = [
  ['a master', 'fleetMaster', undefined, true],
  ['a role with rights', 'fleetEmployee', 0, true],
  ['a role without', 'fleetEmployee', 1, false],
  ['a plain employee', 'fleetDriver', undefined, false],
  ['the manager of an organisation', 'organization', undefined, true],
];
for (const [who, account, role, mayChange] of users) {
  // Playwright wants different titles within a file, and `who` provides the difference.
  test(`${who} ${mayChange ? 'changes vehicles' : 'only looks at them'}, on a desk and on a phone`, async ({
    page,
  }) => {
    // Listens before the page is opened, since the employees are requested while the list loads.
    const employees = collect(page, '/user/getminions');
    await page.setViewportSize(wide);
    await openVehicles(page, account, role);
    // The checkbox 'Select all vehicles' fits the pattern as well, so a second match is needed to
    // prove that a vehicle has been listed.
    await expect(page.getByRole('checkbox', { name: /^Select / }).nth(1)).toBeVisible();
    await expect(page.getByRole('button', { name: 'Add vehicle' })).toBeVisible();
    await expect(page.getByRole('button', { name: 'Select Services' })).toBeDisabled();
    // Without the right to change, the button must be missing from the page altogether and not
    // just be disabled.
    await expect(page.getByRole('button', { name: 'Remove' })).toHaveCount(mayChange ? 1 : 0);
    // With `visible: false` this passes if nothing matches, so one line covers both kinds of
    // users.
    await expect(page.getByRole('button', { name: /^Edit mileage/ }).first()).toBeVisible({
      visible: mayChange,
    });
    // Exact counts catch two mistakes: a plain employee's page asking for the employees at all,
    // and the other pages asking for them twice.
    expect(employees).toHaveLength(account === 'fleetDriver' ? 0 : 1);
    await expectAccessible(page);

    // Resizes the open page without loading it again, so the layout has to change in place.
    await page.setViewportSize(phone);
    await expect(page.getByText(/^mileage: [\d,]+$/).first()).toBeVisible();
    await expect(page.getByRole('button', { name: /^Actions for/ }).first()).toBeVisible({
      visible: mayChange,
    });
    // The rule differs from the desk, where the button was visible to each of these users. On a
    // phone it depends on `mayChange`.
    await expect(page.getByRole('button', { name: 'Add vehicle' })).toBeVisible({ visible: mayChange });
    await expectAccessible(page);
  });
}

test('a master renames a vehicle and corrects its mileage by keyboard', async ({ page }) => {
  await page.setViewportSize(wide);
  await openVehicles(page, 'fleetMaster');
  const saves = collect(page, '/user/updatevehicle');
  const pencil = page.getByRole('button', { name: 'Edit label of Van 2' });
  await pencil.press('Enter');
  await page.getByRole('textbox', { name: 'Label' }).press('Escape');
  // Escape has to give the focus back to the pencil, or a keyboard user would lose their place.
  // The next Enter relies on it.
  await expect(pencil).toBeFocused();
  await pencil.press('Enter');
  await page.getByRole('textbox', { name: 'Label' }).fill('North');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('textbox', { name: 'Label' })).toBeHidden();
  // The next press comes at once, while the new label is still being saved.
  await page.getByRole('button', { name: /^Edit mileage of (Van 2|North)/ }).press('Enter');
  // Typed with a thousands separator, but expected in the request as the number 72000.
  await page.getByRole('textbox', { name: 'Mileage' }).fill('72,000');
  await page.keyboard.press('Enter');
  await expect(row(page, 'North')).toContainText('72,000');
  // The row can show the new mileage before its request has gone out, so the count is polled until
  // both saves are there.
  await expect.poll(() => saves.length).toBe(2);
  // Each save sends the label together with the mileage. The first one carries the new label and
  // the old mileage, 71350. The second one must carry 'North' and not 'Van 2', even if the first
  // save was still under way when the mileage was edited.
  expect(saves).toMatchObject([
    { label: 'North', mileage: 71350 },
    { label: 'North', mileage: 72000 },
  ]);
  expect(saves[0]).not.toHaveProperty('extraInfo');

  // Because of its new name, the search no longer finds the vehicle.
  await page.getByRole('searchbox', { name: 'Search' }).fill('van 1');
  // The search is for 'van 1', which the former name Van 2 would not match either, so the rename
  // of Van 1 below is what takes a row out of the result while it is being edited.
  await expect(row(page, 'North')).toBeHidden();
  await page.getByRole('button', { name: 'Edit label of Van 1' }).press('Enter');
  await page.getByRole('textbox', { name: 'Label' }).fill('East');
  await page.keyboard.press('Enter');
  // The renamed row leaves the result together with the pencil that had the focus, so the focus
  // moves to the table and is not lost.
  await expect(page.getByRole('table', { name: 'Vehicles' })).toBeFocused();
  await page.getByRole('searchbox', { name: 'Search' }).fill('');
  // The new name shows before it is sent.
  await expect.poll(() => saves.length).toBe(3);

  await answer(page, '/user/updatevehicle', { responseCode: 200 });
  await page.getByRole('button', { name: 'Edit label of North' }).click();
  await page.getByRole('textbox', { name: 'Label' }).fill('South');
  // The second click must not lead to a second error dialog: the next check expects a single
  // dialog and fails if two match.
  await page.getByRole('button', { name: 'Save' }).dblclick();
  await expect(page.getByRole('dialog')).toContainText('Vehicle update failed');
  await press(page, 'Back');
  // The refused label 'South' is taken back, and the row shows the last saved one again.
  await expect(row(page, 'North')).toBeVisible();
});

test('a master adds all search results to the selection, and removes everything', async ({ page }) => {
  await page.setViewportSize(wide);
  await openVehicles(page, 'largeFleet');
  await mark(page, 'Van 301').check();
  await page.getByRole('searchbox').fill('van 1998');
  // Before the search, many names contain 'Van 1'. A count of one shows that the list has been
  // narrowed to Van 1998, so the next search starts from a known result.
  await expect(row(page, 'Van 1')).toHaveCount(1);
  await page.getByRole('searchbox').fill('van 1999');
  // The press comes at once, before the list shows the result of the search.
  await page.getByRole('checkbox', { name: 'Select all vehicles', exact: true }).check();
  // Van 301 was selected before the searches and is now out of sight, and Van 1999 is the result
  // of the last one, which makes two with one not shown. Had the press used the list still on the
  // screen, Van 1998 would have been selected.
  await expect(page.getByText('2 selected (1 not shown)')).toBeVisible();

  const removals = collect(page, '/user/removevehicle');
  await press(page, 'Remove');
  const question = page.getByRole('alertdialog', { name: 'Remove Vehicles' });
  await expect(question).toContainText('2 vehicles: Van 301 and Van 1999');
  await question.getByRole('button', { name: 'Confirm' }).click();
  await expect(page.getByText('One or more vehicles has been removed successfully.')).toBeVisible();
  // One request goes out for each vehicle, in the order in which the question names them. The ids
  // are the numbers in the names plus 1000, as in 301 and 1301.
  expect(removals).toEqual([{ vehicleId: 1301 }, { vehicleId: 2999 }]);
  await expect(row(page, 'Van 1999')).toBeHidden();
});

test('a manager searches vehicles, and a removal also names hidden ones', async ({ page }) => {
  await page.setViewportSize(wide);
  await openVehicles(page, 'organization');
  await mark(page, '2019 Nissan NV200 S - H20023B').check();
  // Leaves the first page before searching. The result must nevertheless begin at its start, with
  // Courier 1 in view and Courier 20 not.
  await press(page, 'page 3');
  await page.getByRole('searchbox').fill('courier');
  await expect(row(page, 'Courier 1').first()).toBeVisible();
  await expect(row(page, 'Courier 20')).toBeHidden();

  await expect(page.getByText('1 selected (1 not shown)')).toBeVisible();
  // The selection consists of a hidden vehicle alone, so neither action is offered. Selecting a
  // visible one as well enables them, and the removal then covers both.
  for (const action of ['Remove', 'Assign'])
    await expect(page.getByRole('button', { name: action })).toBeDisabled();
  await mark(page, 'Courier 2').check();
  await press(page, 'Remove');
  await expect(page.getByRole('alertdialog')).toContainText(
    '2 vehicles: 2019 Nissan NV200 S - H20023B and Courier 2',
  );
});

test('a master changes a label, and the fleet is not loaded again', async ({ page }) => {
  await page.setViewportSize(wide);
  await openVehicles(page, 'fleetMaster');
  // The health report is the sign that the first load is complete. If the recorders below started
  // earlier, they could catch requests that belong to it.
  await expect(row(page, 'Truck')).toContainText('No Issues Found');
  const loads = ['/user/getminions', '/user/getuser', '/job/getlatestchecklist'].map((path) =>
    collect(page, path),
  );
  await press(page, 'Edit label of Truck');
  await page.getByRole('textbox', { name: 'Label' }).fill('North');
  await page.keyboard.press('Enter');
  await expect(row(page, 'North')).toBeVisible();
  // Going to the employees and back takes the list down and builds it again, which must work from
  // the data already there.
  await page.getByRole('tab', { name: 'Employees' }).click();
  await expect(page.getByRole('heading', { name: 'Employees' })).toBeVisible();
  await page.getByRole('tab', { name: 'Vehicles' }).click();
  await expect(row(page, 'North')).toBeVisible();
  await expect(row(page, 'North')).toContainText('No Issues Found');
  // One empty list for each of the three paths: neither the rename nor the change of tabs has
  // asked for anything again.
  expect(loads).toEqual([[], [], []]);
});

test('a master reads why a removal was refused, and a lost reply changes nothing', async ({ page }) => {
  await page.setViewportSize(wide);
  await openVehicles(page, 'fleetMaster');
  // The vehicle is removed, but the reply gets lost.
  await page.route('**/user/removevehicle', carryOutAndLose);
  // Ends with the confirmation and waits for no outcome, so that each caller can check a different
  // one.
  const remove = async (name: string) => {
    await mark(page, name).check();
    await press(page, 'Remove');
    await press(page, 'Confirm');
  };
  await remove('Truck');
  // No reply has reached the page, yet it has to report the removal that was in fact carried out.
  await expect(page.getByText('One or more vehicles has been removed successfully.')).toBeVisible();
  await expect(row(page, 'Truck')).toBeHidden();

  // Ends the loss of replies, so that the next removal meets the prepared refusal.
  await page.unroute('**/user/removevehicle');
  await answer(page, '/user/removevehicle', { responseCode: 307, message: 'It has an appointment.' });
  await remove('Van 2');
  await expect(page.getByRole('dialog')).toContainText('Uh oh! It has an appointment.');
  await press(page, 'Back');
  await expect(row(page, 'Van 2')).toBeVisible();
});

test('a new label shows at once, and a vehicle that a colleague has removed leaves the list', async ({
  page,
}) => {
  await page.setViewportSize(wide);
  await openVehicles(page, 'fleetMaster');
  const rename = async (name: string, label: string) => {
    await press(page, `Edit label of ${name}`);
    await page.getByRole('textbox', { name: 'Label' }).fill(label);
    await page.keyboard.press('Enter');
  };
  // Holds the replies back until `release` is called. That makes it possible to see that the label
  // appears before the reply, while the success message waits for it.
  const release = await holdReplies(page, '/user/updatevehicle');
  await rename('Truck', 'North');
  await expect(row(page, 'North')).toBeVisible();
  await expect(page.getByText('Vehicle data has been updated successfully.')).toBeHidden();
  release();
  await expect(page.getByText('Vehicle data has been updated successfully.')).toBeVisible();

  const colleague = await colleagueOf(page);
  // Vehicle 13 is the Truck, which is called North by now. The open page is not told, so its next
  // rename meets a vehicle that no longer exists.
  await colleague('/user/removevehicle', { vehicleId: 13 });
  await rename('North', 'South');
  await expect(page.getByRole('dialog')).toContainText('This vehicle has been removed');
  await press(page, 'Back');
  // Neither name may remain: the new label was refused, and going back to the old one would show a
  // removed vehicle.
  await expect(row(page, 'South')).toBeHidden();
  await expect(row(page, 'North')).toBeHidden();
});

test('a master who has left the list reads that a removal was refused', async ({ page }) => {
  await page.setViewportSize(wide);
  await openVehicles(page, 'fleetMaster');
  // A gate for the reply: the route below waits for the promise, and calling `reply` opens it at a
  // moment that the test chooses.
  const { promise: isWanted, resolve: reply } = Promise.withResolvers();
  await page.route('**/user/removevehicle', async (route) => {
    await isWanted;
    await route.fulfill({ json: { responseCode: 307, message: 'It has an appointment.' } });
  });
  await mark(page, 'Truck').check();
  await press(page, 'Remove');
  await press(page, 'Confirm');
  await page.getByRole('tab', { name: 'Employees' }).click();
  await page.getByRole('tab', { name: 'Vehicles' }).click();
  await expect(row(page, 'Van 2')).toBeVisible();
  // The list was built anew while the removal is still undecided, and it must go on leaving the
  // vehicle out.
  await expect(row(page, 'Truck')).toBeHidden();
  await page.getByRole('link', { name: 'Home', exact: true }).click();
  await expect(page).toHaveURL('/fleet/dashboard');
  // The refusal arrives when the dashboard is open, so the message must not depend on the list
  // still being on the screen.
  reply(true);
  await expect(page.getByRole('dialog')).toContainText('Uh oh! It has an appointment.');
});

test('a fleet manager changes a vehicle while health reports are missing, and asks for them again', async ({
  page,
}) => {
  await page.setViewportSize(wide);
  await answer(page, '/job/getlatestchecklist', { responseCode: 999 });
  await openVehicles(page, 'fleetMaster');
  const trouble = page.getByText('We had trouble getting the health report');
  await expect(trouble).toBeVisible();
  await press(page, 'Edit label of Truck');
  await page.getByRole('textbox', { name: 'Label' }).fill('North');
  await page.keyboard.press('Enter');
  await expect(page.getByText('Vehicle data has been updated successfully.')).toBeVisible();
  // The missing reports are announced within the page. They must not open an error dialog, neither
  // on loading nor after the save.
  await expect(page.getByRole('dialog')).toHaveCount(0);

  // `unroute` finds a route by the pattern it was registered with, so this text has to agree with
  // the one that `answer` uses.
  await page.unroute('**/sandbox/{api,migrated}/job/getlatestchecklist');
  await press(page, 'Try again');
  await expect(row(page, 'North')).toContainText('No Issues Found');
  await expect(trouble).toBeHidden();
});

test('a master gives a vehicle to an employee, and has to choose the employee first', async ({ page }) => {
  await page.setViewportSize(wide);
  await openVehicles(page, 'fleetMaster');
  // Lets the first health report arrive, because `sent` below is meant to catch the request that
  // follows the move.
  await expect(row(page, 'Truck')).toContainText('No Issues Found');
  const moves = collect(page, '/user/transfervehicles');
  const healthOf = sent(page, '/job/getlatestchecklist');
  await mark(page, 'Truck').check();
  await press(page, 'Assign');
  await press(page, 'Move');
  await expect(page.getByText('You must select an employee')).toBeVisible();
  // Pressing Move without an employee shows the message and must send nothing.
  expect(moves).toEqual([]);

  await page.getByRole('combobox', { name: 'Assign To' }).click();
  await page.getByRole('option', { name: 'Dev Anand' }).click();
  await press(page, 'Move');
  await expect(page.getByText('Vehicle was assigned to employee successfully.')).toBeVisible();
  expect(moves).toEqual([{ userId: 2101, vehicleIds: [13] }]);
  // Each employee has a table body of their own, so finding the Truck in this one proves that it
  // changed groups.
  await expect(page.locator('tbody').filter({ hasText: 'Dev Anand' })).toContainText('Truck');
  // After the move, the health report is requested for the moved vehicle alone and not for the
  // whole fleet.
  expect(await healthOf).toEqual({ vehicleIds: [13] });
});

test("a manager moves an organisation's vehicle to another hub, and finds it there", async ({ page }) => {
  await page.setViewportSize(wide);
  await openVehicles(page, 'organization');
  await mark(page, '2019 Nissan NV200 S - H20023B').check();
  await press(page, 'Assign');
  // The page behind the dialog has fields for region and hub, too. Those of the dialog come last.
  await page.getByRole('combobox', { name: 'Region' }).last().click();
  await page.getByRole('option', { name: 'Rio Grande' }).click();
  await expect(page.getByText('No Hubs available in selected Region')).toBeVisible();
  // If the list were opened again while it is closing, it would disappear.
  await expect(page.getByRole('listbox')).toHaveCount(0);
  await page.getByRole('combobox', { name: 'Region' }).last().click();
  await page.getByRole('option', { name: 'Phoenix Valley' }).click();
  await page.getByRole('combobox', { name: 'Hub' }).last().click();
  await page.getByRole('option', { name: 'Tempe' }).click();
  const moves = collect(page, '/user/transfervehicles');
  await press(page, 'Move');
  await expect(page.getByText('Vehicle was assigned to hub successfully.')).toBeVisible();
  // A move to a hub names the organisation, region and hub and sends 0 as `userId`, whereas a move
  // to an employee sends the employee's id and none of the others.
  expect(moves).toEqual([{ userId: 0, organizationId: 501, regionId: 12, hubId: 121, vehicleIds: [23] }]);

  await page.getByRole('combobox', { name: 'Hub' }).click();
  await page.getByRole('option', { name: 'Tempe' }).click();
  await page.keyboard.press('Escape');
  // With Tempe chosen as the hub, the couriers are gone, which shows that the filter works before
  // the moved vehicle is looked for.
  await expect(row(page, 'Courier')).toHaveCount(0);
  await expect(row(page, 'H20023B')).toBeVisible();
});

test('a master adds a vehicle for an employee, and repeats only the failed transfer', async ({ page }) => {
  await page.setViewportSize(wide);
  await openVehicles(page, 'fleetMaster');
  const added = collect(page, '/user/addvehicle');
  const moves = collect(page, '/user/transfervehicles');
  await press(page, 'Add vehicle');
  const dialog = page.getByRole('dialog', { name: 'Add Vehicle' });
  await dialog.getByLabel('Enter your license').fill('FLT2027');
  await dialog.getByRole('combobox', { name: 'Select your state' }).click();
  await page.getByRole('option', { name: 'WA' }).click();
  await press(page, 'Next');
  await expect(page.getByRole('heading', { name: 'Confirm your vehicle specifications' })).toBeVisible();
  await press(page, 'Next');
  await dialog.getByRole('combobox', { name: 'Select Employee' }).click();
  await page.getByRole('option', { name: 'Lena Fischer' }).click();
  await dialog.getByLabel('Enter vehicle mileage').fill('1200');
  await dialog.getByLabel('Enter vehicle label').fill('New van');
  // Prepares the failure of the transfer alone. Adding the vehicle still succeeds, which leaves it
  // without its employee.
  const refusal = await answer(page, '/user/transfervehicles', { responseCode: 200 });
  await dialog.getByRole('button', { name: 'Add Vehicle', exact: true }).click();
  await expect(page.getByText('we had trouble assigning it to Lena Fischer')).toBeVisible();
  await refusal.dispose();
  await press(page, 'Assign vehicle');

  await expect(page.getByText('Vehicle added successfully.')).toBeVisible();
  // The second attempt must not add the vehicle again, or the fleet would have it twice. Only the
  // transfer is sent a second time.
  expect(added).toHaveLength(1);
  expect(moves).toHaveLength(2);
  await expect(page.locator('tbody').filter({ hasText: 'Lena Fischer' })).toContainText('New van');
});

// `as const` keeps the account names as literal types. As plain strings they would not be accepted
// by `openVehicles`.
for (const [account, first, second] of [
  ['fleetMaster', 'Van 2', 'Truck'],
  ['organization', '2019 Nissan NV200 S - H20023B', '2020 Nissan NV200 SV - H20024B'],
] as const) {
  test(`vehicles of ${account} open in the bulk quote with their new mileage`, async ({ page }) => {
    await page.setViewportSize(wide);
    await openVehicles(page, account);
    await mark(page, first).check();
    // One vehicle is not enough for a bulk quote, so the button waits for the second.
    await expect(page.getByRole('button', { name: 'Select Services' })).toBeDisabled();
    await mark(page, second).check();
    const saves = collect(page, '/user/updatevehicle');
    await press(page, 'Select Services');
    const dialog = page.getByRole('dialog', { name: 'Update Mileage' });
    // Three values are tried: 0 blocks the confirmation, 900 is below the known mileage and brings
    // up a notice, and 95000 is the one that gets saved.
    await dialog.getByLabel(`Updated mileage of ${first}`).fill('0');
    await expect(dialog.getByRole('button', { name: 'Confirm' })).toBeDisabled();
    await dialog.getByLabel(`Updated mileage of ${first}`).fill('900');
    await expect(dialog.getByText('Mileage Reduced')).toBeAttached();
    await dialog.getByLabel(`Updated mileage of ${first}`).fill('95000');
    await expectAccessible(page);
    await dialog.getByRole('button', { name: 'Confirm' }).click();
    await page.waitForURL(/\/book\/bulk-quote/);
    // A set, because the order of the saves does not matter. The second vehicle was left alone in
    // the dialog but is saved, too, with the mileage it had.
    const mileages = new Set(saves.map(({ mileage }) => mileage));
    expect(mileages).toEqual(new Set([95000, account === 'fleetMaster' ? 30120 : 64770]));
  });
}

test('a master on a phone swipes a vehicle, changes it and removes it', async ({ page }) => {
  await page.setViewportSize(phone);
  await openVehicles(page, 'fleetMaster');
  const card = page.getByRole('button', { name: /^Van 2 - 2019 Ford Transit/ });
  // Drags the card from its centre with the mouse, to the left for a negative distance. The move
  // is split into steps so that the page sees a drag and not a single jump.
  const swipe = async (distance: number) => {
    const { x, y, width, height } = (await card.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 };
    await page.mouse.move(x + width / 2, y + height / 2);
    await page.mouse.down();
    await page.mouse.move(x + width / 2 + distance, y + height / 2, { steps: 4 });
    await page.mouse.up();
  };
  await swipe(-80);
  const edit = page.getByRole('button', { name: /^Edit Van 2/ });
  await expect(edit).toBeVisible();
  // Letting go of the mouse at the end of a swipe must not count as a press that selects the card.
  await expect(card).toHaveAttribute('aria-pressed', 'false');
  await swipe(80);
  await expect(edit).toBeHidden();

  await swipe(-80);
  await edit.click();
  // An empty field leaves the label as it was.
  await page.getByLabel('Label').fill('');
  await page.getByLabel('Mileage').fill('45,000');
  await press(page, 'Save');
  // The card is found by a name that begins with 'Van 2', so this also shows that the empty field
  // has not erased the label.
  await expect(card).toContainText('mileage: 45,000');

  await answer(page, '/user/removevehicle', { responseCode: 100 });
  await page.getByRole('button', { name: /^Remove Van 2/ }).click();
  await expect(page.getByText('A vehicle has been removed successfully.')).toBeVisible();
});

test('a master renames a vehicle on a phone although its mileage is no number', async ({ page }) => {
  await page.setViewportSize(phone);
  await page.route('**/sandbox/api/user/getminions', async (route) => {
    const employees = await (await route.fetch()).text();
    // Turns each number into a text, for instance "mileage":71350 into "mileage":"see notes", and
    // leaves the rest of the real reply as it is.
    const body = employees.replace(/"mileage":\d+/g, '"mileage":"see notes"');
    await route.fulfill({ contentType: 'application/json', body });
  });
  await openVehicles(page, 'fleetMaster');
  await page.getByRole('button', { name: /^Actions for Van 2/ }).click();
  await page.getByRole('button', { name: /^Edit Van 2/ }).click();
  await page.getByLabel('Label').fill('North');
  await press(page, 'Save');
  await expect(page.getByText('Vehicle data has been updated successfully.')).toBeVisible();
});

test('a master can tell apart employees whose names are missing', async ({ page }) => {
  await page.setViewportSize(wide);
  await page.route('**/sandbox/api/user/findusers', async (route) => {
    const reply = (await (await route.fetch()).json()) as { readonly users: readonly object[] };
    // Keeps the other properties of each user, so the option can fall back on the email address.
    const users = reply.users.map((user) => ({ ...user, firstName: null, lastName: null }));
    await route.fulfill({ json: { ...reply, users } });
  });
  await openVehicles(page, 'fleetMaster');
  await mark(page, 'Truck').check();
  await press(page, 'Assign');
  await page.getByRole('combobox', { name: 'Assign To' }).click();
  await expect(page.getByRole('option', { name: 'dev@example.com' })).toBeVisible();
});
