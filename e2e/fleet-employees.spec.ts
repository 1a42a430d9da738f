/*
 * Drives the employee list through a browser, as masters, an organisation's manager and roles with
 * fewer rights. The tests sign in, open the list, act by mouse, keyboard or swipe, and then
 * compare both the request that leaves the client and what the page shows. Requests are watched
 * with helpers that have to be set up before the action that triggers them. Some tests drop the
 * reply after the sandbox has done the work, to see that the client still reports the true outcome
 * and doesn't repeat the change.
 */
import type { Page } from '@playwright/test';
import { accounts } from '../sandbox/accounts.ts';
import {
  carryOutAndLose,
  collect,
  expect,
  expectAccessible,
  fillInCard,
  noticeDialog,
  sent,
  signIn,
  submitLogin,
  test,
} from './test.ts';

const phone = { width: 360, height: 740 };

/**
 * Signs in first, because the list is opened with a full page load that relies on the session
 * being there already. The account has to be a key of the sandbox's accounts, which the compiler
 * checks.
 */
async function openEmployees(page: Page, account: keyof typeof accounts): Promise<void> {
  await signIn(page, account);
  await page.goto('/fleet/employees');
}

/** The sandbox carries out the request, but its reply gets lost. */
const loseReplies = (page: Page, path: string) => page.route(`**/sandbox/api${path}`, carryOutAndLose);

const selectAll = (page: Page) => page.getByRole('checkbox', { name: 'Select all employees' });
/**
 * The name is matched exactly, since Playwright otherwise accepts a longer name that contains
 * "Remove".
 */
const remove = (page: Page) => page.getByRole('button', { name: 'Remove', exact: true });

// Runs the same steps with and without a reply, and expects the same result from both.
for (const isLost of [false, true])
  test(`a master removes only the selected employees, ${isLost ? 'although no reply comes' : 'even if the search hides some'}`, async ({
    page,
  }) => {
    await openEmployees(page, 'largeFleet');
    await page.getByRole('checkbox', { name: 'Select Amir Abbott' }).check();
    await page.getByRole('searchbox').fill('DINA.DUMAS.4@');
    // Selecting all adds the rows that the search shows and leaves the hidden selection alone:
    // Amir Abbott, now hidden, plus Dina Dumas makes 2 selected, 1 of them not shown.
    await selectAll(page).check();
    await expect(page.getByText('2 selected (1 not shown)')).toBeVisible();

    // Both the collector and the lost replies have to be in place before the removal starts.
    const removed = collect(page, '/user/disableuser');
    if (isLost) await loseReplies(page, '/user/disableuser');
    await remove(page).click();
    const question = page.getByRole('alertdialog', { name: 'Remove 2 employees' });
    await expect(question).toContainText('Amir Abbott and Dina Dumas');
    // Nothing may be sent while the question is still open.
    expect(removed).toEqual([]);
    // The focus matters for the next steps: Enter confirms because it lands on this button.
    await expect(question.getByRole('button', { name: 'Confirm' })).toBeFocused();
    await noticeDialog(page);
    await page.keyboard.press('Enter');
    await expect(page.getByText('Removed one or more employees successfully')).toBeVisible();
    // The comparison is exact, so a removal sent twice would fail here, also when the replies got
    // lost.
    expect(removed).toEqual([{ userId: 2501 }, { userId: 2504 }]);
    // Two fewer than the 300 users before the removal.
    await expect(page.getByText('298 total users')).toBeVisible();
  });

test('a master cannot remove an employee with an open appointment', async ({ page }) => {
  await openEmployees(page, 'fleetMaster');
  await selectAll(page).check();
  await remove(page).click();
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect(page.getByRole('dialog')).toContainText('They may have an active job.');
  await page.getByRole('button', { name: 'Back' }).click();
  // The refusal for one employee doesn't hold back the others: Dev Anand is still listed, but no
  // longer selected, while Lena Fischer is gone.
  await expect(page.getByRole('checkbox', { name: 'Select Dev Anand' })).not.toBeChecked();
  await expect(page.getByText('Lena Fischer')).toBeHidden();
});

test('a master moves the vehicles of an employee before removing the employee', async ({ page }) => {
  await openEmployees(page, 'fleetMaster');
  await page.getByRole('checkbox', { name: 'Select Lena Fischer' }).check();
  await remove(page).click();
  const question = page.getByRole('alertdialog', { name: 'Remove employee' });
  await expect(question).toContainText('Vehicles that still belong to them: Truck.');
  await question.getByRole('button', { name: 'Move vehicles first' }).click();
  await page.getByRole('combobox', { name: 'Assign To' }).click();
  // The employee who is about to be removed must not be offered as the new owner of the vehicles.
  await expect(page.getByRole('option', { name: 'Lena Fischer' })).toHaveCount(0);
  await page.getByRole('option', { name: 'Dev Anand' }).click();
  await page.getByRole('button', { name: 'Move', exact: true }).click();
  // The question stays open during the move and has to drop the truck from its text before it is
  // confirmed.
  await expect(question).not.toContainText('Truck');
  await question.getByRole('button', { name: 'Confirm' }).click();
  await expect(page.getByText('Removed one or more employees successfully')).toBeVisible();
  await page.getByRole('tab', { name: 'Vehicles' }).click();
  // The truck has to turn up under its new owner, and must not vanish with the former one.
  await expect(page.locator('tbody').filter({ hasText: 'Dev Anand' })).toContainText('Truck');
  await expect(page.getByText('Lena Fischer')).toBeHidden();
});

test('a master edits employees by keyboard, and each keeps their own phone number', async ({ page }) => {
  await openEmployees(page, 'fleetMaster');
  await page.getByRole('button', { name: 'Edit Dev Anand' }).click();
  // Too short to be a phone number, so Enter must leave the row open with an error instead of
  // saving it.
  await page.getByLabel('Phone').fill('555');
  await page.keyboard.press('Enter');
  await expect(page.getByText('Enter a Valid Phone Number')).toBeVisible();
  await page.getByLabel('Email', { exact: true }).fill('');
  await page.keyboard.press('Enter');
  await expect(page.getByText('This field is mandatory.')).toBeVisible();

  // Dev Anand's row is still open with invalid values. Opening another row gives these up, and
  // none of them may show up in the new fields.
  await page.getByRole('button', { name: 'Edit Lena Fischer' }).click();
  const name = page.getByLabel('Name', { exact: true });
  // Playwright fails if a locator matches two elements here, so this also shows that a single row
  // is being edited.
  await expect(name).toHaveValue('Lena Fischer');
  await name.fill('Lena Marie Fischer');
  await expectAccessible(page);
  const saved = sent(page, '/user/updateuser');
  await page.keyboard.press('Enter');
  // The name is split at its first space: "Lena Marie Fischer" becomes "Lena" and "Marie Fischer".
  // The phone number is the employee's own, not the 555 typed into the other row, and goes out in
  // two forms: (206) 555-2102 and +12065552102.
  expect(await saved).toMatchObject({
    id: 2102,
    masterUserId: accounts.fleetMaster.userId,
    firstName: 'Lena',
    lastName: 'Marie Fischer',
    phone: '(206) 555-2102',
    phoneE164: '+12065552102',
  });
  // Saving by keyboard has to bring the focus back to the row's button, which by now carries the
  // new name.
  await expect(page.getByRole('button', { name: 'Edit Lena Marie Fischer' })).toBeFocused();
  await expect(page.getByRole('cell', { name: '(206) 555-2101' })).toBeVisible();
});

test('a master changes one detail of an employee, and unusual other details stay', async ({ page }) => {
  await openEmployees(page, 'fleetMaster');
  await page.getByRole('button', { name: 'Edit Noel Tremblay, Jr.' }).click();
  await page.getByLabel('Email', { exact: true }).fill('noel.tremblay@example.com');
  const saved = sent(page, '/user/updateuser');
  await page.keyboard.press('Enter');
  // The comma in the last name and a zip with letters have to survive an edit that touches neither
  // of them.
  expect(await saved).toMatchObject({
    lastName: 'Tremblay, Jr.',
    zip: 'H2Y 1C6',
    email: 'noel.tremblay@example.com',
  });
  await page.getByRole('button', { name: 'Edit Noel' }).click();
  // Half of the former zip. What was stored passes unchanged, but a newly typed fragment is
  // refused.
  await page.getByLabel('Zip').fill('H2Y');
  await page.keyboard.press('Enter');
  await expect(page.getByText('Zip is invalid.')).toBeVisible();
});

test('a master edits an old list, and keeps what another tab has changed', async ({ page, context }) => {
  await openEmployees(page, 'fleetMaster');
  const other = await context.newPage();
  await other.goto('/fleet/employees');
  await other.getByRole('button', { name: 'Edit Lena Fischer' }).click();
  // Both tabs open the row before either saves, so this form still holds the former zip when the
  // other tab changes it.
  await page.getByRole('button', { name: 'Edit Lena Fischer' }).click();
  await other.getByLabel('Zip').fill('98104');
  await other.keyboard.press('Enter');
  // Waits until the other tab's change is through. Otherwise the two saves could overtake each
  // other and the test would prove nothing.
  await expect(other.getByLabel('Zip')).toBeHidden();
  await expect(other.getByRole('cell', { name: '98104' })).toBeVisible();
  await page.getByLabel('Name', { exact: true }).fill('Lena Marin');
  await page.keyboard.press('Enter');
  // The row needs the name from this tab and the zip from the other: the older form must not write
  // its outdated zip back.
  await expect(page.getByRole('row').filter({ hasText: 'Lena Marin' })).toContainText('98104');
});

test('a master adds an employee once although the reply gets lost', async ({ page }) => {
  await openEmployees(page, 'fleetMaster');
  // A double click must not open the form twice. With two forms, the next step would find two Save
  // buttons and fail.
  await page.getByRole('button', { name: 'Add employee' }).dblclick();
  await page.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByText('This field is mandatory.')).toHaveCount(3);
  await page.getByLabel('Full Name').fill("Siobhán O'Neill");
  await page.getByLabel('Zip').fill('98101');
  await page.getByLabel('Phone').fill('2065550123');
  await page.getByLabel('Email').fill('siobhan@example.com');
  await loseReplies(page, '/user/createminion');
  await page.keyboard.press('Enter');
  await expect(page.getByText('Employee added successfully.')).toBeVisible();
  // Two such cells would fail the locator, so this also shows that the employee wasn't added a
  // second time after the lost reply.
  await expect(page.getByRole('cell', { name: "Siobhán O'Neill", exact: true })).toBeVisible();
});

test('a master reactivates a former employee, and cannot add a present one again', async ({ page }) => {
  await openEmployees(page, 'fleetMaster');
  await page.getByRole('button', { name: 'Add employee' }).click();
  await page.getByLabel('Full Name').fill('Somebody');
  await page.getByLabel('Zip').fill('98101');
  await page.getByLabel('Phone').fill('2065550123');
  await page.getByLabel('Email').fill('lena@example.com');
  await page.keyboard.press('Enter');
  await expect(page.getByText('this employee is already an active account')).toBeVisible();
  await page.getByRole('button', { name: 'Back' }).click();

  // The way back keeps the other fields filled in, so a new email is enough to try again.
  await page.getByLabel('Email').fill('otis@example.com');
  // A form ignores Enter while its submit button is disabled, so the test waits for the button
  // first.
  await expect(page.getByRole('button', { name: 'Save' })).toBeEnabled();
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Reactivate' }).click();
  // The account returns under its former name, not as the "Somebody" typed into the form.
  await expect(page.getByRole('cell', { name: 'Otis Bell', exact: true })).toBeVisible();
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test("an organisation's manager adds an employee to a hub, and moves another one", async ({ page }) => {
  await page.setViewportSize(phone);
  await openEmployees(page, 'organization');
  await page.getByRole('button', { name: 'Add employee' }).click();
  const choose = async (name: string, option: string) => {
    await page.getByRole('combobox', { name }).click();
    await page.getByRole('option', { name: option }).click();
  };
  await page.getByLabel('Full Name').fill('Kim');
  await page.getByLabel('Phone').fill('2065550123');
  await page.getByLabel('Email').fill('kim@example.com');
  // A region without hubs comes first, to see the hint. The choice of another region then has to
  // bring up hubs of its own.
  await choose('Region', 'Rio Grande');
  await expect(page.getByText('No Hubs available in selected Region')).toBeVisible();
  await choose('Region', 'Puget Sound');
  await choose('Hub', 'Tukwila');
  const added = sent(page, '/user/addsubaccount');
  await page.getByRole('button', { name: 'Save' }).click();
  // The names chosen in the form go out as ids: Puget Sound as region 11 and Tukwila as hub 112.
  expect(await added).toMatchObject({ user: { organizationId: 501, regionId: 11, hubId: 112 } });

  await page.getByRole('button', { name: 'Actions for Grace Yoon' }).click();
  await page.getByRole('button', { name: 'Edit' }).click();
  await page.getByLabel('Full Name').fill('Grace Yoon');
  await page.getByLabel('Phone').fill('2065550199');
  await page.getByLabel('Email').fill('grace@example.com');
  await choose('Region', 'Puget Sound');
  await choose('Hub', 'Tukwila');
  const updated = sent(page, '/user/updateuser');
  await page.getByRole('button', { name: 'Save' }).click();
  // No zip is typed into this form, yet the request has to carry one. The phone number 2065550199
  // is sent both formatted and with its country code.
  expect(await updated).toMatchObject({
    zip: '98101',
    masterUserId: 0,
    hubId: 112,
    phone: '(206) 555-0199',
    phoneE164: '+12065550199',
  });
  await expect(page.getByText('Employee updated successfully.')).toBeVisible();
});

for (const account of ['fleetDriver', 'hubDriver'] as const)
  test(`${account} sees nobody else and can change nobody`, async ({ page }) => {
    await signIn(page, account);
    // Collecting starts after the sign-in, so just the requests of the employee page and what
    // follows count.
    const asked = collect(page, '/user/getminions');
    await page.goto('/fleet/employees');
    const { firstName, lastName, email } = accounts[account];
    await expect(page.getByRole('row').filter({ hasText: email })).toContainText(`${firstName} ${lastName}`);
    // The header and the user's own row.
    await expect(page.getByRole('row')).toHaveCount(2);
    await expect(page.getByRole('button', { name: /^(Add|Remove|Edit)/ })).toHaveCount(0);
    // The client must not even ask for the other employees, rather than ask and hide them.
    expect(asked).toEqual([]);
  });

test('a role that can only look up employees gets no buttons to change them', async ({ page }) => {
  await page.goto('/login');
  // Logs in step by step, because this account has to choose a role before it gets to the
  // dashboard.
  await submitLogin(page, accounts.fleetEmployee.email);
  await page.getByRole('radio', { name: 'Hub Coordinator' }).check();
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.waitForURL('/fleet/dashboard');
  const asked = sent(page, '/user/getminions');
  await page.goto('/fleet/employees');
  // The chosen role narrows the request to its own region and hub.
  expect(await asked).toMatchObject({ regionId: 12, hubId: 121 });
  await expect(page.getByRole('cell', { name: 'Mateo Cruz', exact: true })).toBeVisible();
  await expect(page.getByRole('button', { name: /^(Add|Remove|Edit)/ })).toHaveCount(0);
});

test('a user who can change users but not look them up changes their own record', async ({ page }) => {
  await openEmployees(page, 'hubClerk');
  await page.getByRole('button', { name: 'Edit Mateo Cruz' }).click();
  await page.getByLabel('Name', { exact: true }).fill('Mateo Cruz Vega');
  await page.keyboard.press('Enter');
  // The button is named after the record, so finding it under the new name shows that the list has
  // taken up the change.
  await expect(page.getByRole('button', { name: 'Edit Mateo Cruz Vega' })).toBeFocused();
});

test('a master on a phone swipes an employee to see the buttons, and adds a card', async ({ page }) => {
  await page.setViewportSize(phone);
  await openEmployees(page, 'fleetMaster');
  // The box is null if the text isn't visible. The fallback satisfies the compiler; the swipe
  // would then miss the row and the test fail later.
  const { x, y } = (await page.getByText('Lena Fischer').boundingBox()) ?? { x: 0, y: 0 };
  await page.mouse.move(x + 10, y + 10);
  await page.mouse.down();
  // Moves 110 pixels to the right and 2 down, in 4 steps of 27.5 pixels, so that the page sees a
  // gradual drag and not a single jump.
  await page.mouse.move(x + 120, y + 12, { steps: 4 });
  await page.mouse.up();
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Payment details' }).click();
  await expect(page.getByText('No payment methods')).toBeVisible();
  await page.getByRole('button', { name: 'Add', exact: true }).click();
  await page.getByLabel('Cardholder Name').fill('Lena Fischer');
  await fillInCard(page, '4111 1111 1111 1111');
  const added = sent(page, '/transaction/addpaymentmethod');
  await page.getByRole('button', { name: 'Add payment method' }).click();
  // The card has to go to Lena Fischer, whose id is 2102, and not to the master who adds it.
  expect(await added).toMatchObject({ userId: 2102 });
  await expect(page.getByRole('dialog')).toHaveCount(0);

  // Opens the details again, to see the card as it was stored.
  await page.getByRole('button', { name: 'Payment details' }).click();
  await expect(page.getByRole('row', { name: 'Visa ending in 1111' })).toBeVisible();
});
