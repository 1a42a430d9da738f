/*
 * Works through the account page as an owner, as the second person on an account and as a new
 * customer: details, places, cards, failed loading and deletion. Many of the tests add a
 * disturbance, such as a second tab, a change made elsewhere, or a reply that is held or lost, and
 * then check that nothing the user entered or others saved has been overwritten. Watching a
 * request and faking a reply both have to be set up before the step that triggers them. Tabs of
 * one context share the session, so a second tab needs no login of its own.
 */
import type { Page } from '@playwright/test';
import { accounts } from '../sandbox/accounts.ts';
import {
  answer,
  carryOutAndLose,
  colleagueOf,
  collect,
  describeLocation,
  expect,
  expectAccessible,
  fillInCard,
  holdReplies,
  noticeDialog,
  sent,
  signIn,
  submitLogin,
  test,
} from './test.ts';

test('a customer changes a name and a phone number, but cannot use a taken e-mail', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/account');
  await expectAccessible(page);
  const information = page.locator('app-user-information');
  // This is looked up anew at each use. At first it has to match a single note, and near the end
  // it matches two.
  const saved = information.getByText('Saved!');
  const update = page.getByRole('button', { name: 'Update Information' });

  await page.getByRole('button', { name: 'Edit Name' }).click();
  // Opening a row moves the focus into its field, so a customer with a keyboard can type at once.
  await expect(page.getByLabel('First Name')).toBeFocused();
  await page.getByLabel('First Name').fill('');
  await update.click();
  await expect(page.getByText('First name is required')).toBeVisible();
  await page.getByLabel('First Name').fill('Cassandra');
  await update.click();
  await expect(saved).toBeVisible();

  await page.getByRole('button', { name: 'Edit Email' }).click();
  // The address belongs to another account, so the backend refuses it and the row stays open with
  // the message.
  await page.getByLabel('Email').fill(accounts.fleetMaster.email);
  await update.click();
  await expect(page.getByText('Another user already exists with this email address.')).toBeVisible();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await expect(information).toContainText(accounts.consumer.email);

  await page.getByRole('button', { name: 'Edit Phone' }).click();
  await expect(page.getByLabel('Phone')).toBeFocused();
  // The number is typed with spaces and sent in the national form, so 206 555 0177 becomes (206)
  // 555-0177.
  await page.getByLabel('Phone').fill('206 555 0177');
  const body = sent(page, '/user/updateuser');
  await update.click();
  // The refused e-mail address is not sent again with the next change.
  expect(await body).toMatchObject({
    email: accounts.consumer.email,
    firstName: 'Cassandra',
    phone: '(206) 555-0177',
    countryCode: 'US',
  });
  // The rows for the name and the phone each keep their note. The e-mail row, which was refused
  // and then cancelled, has none.
  await expect(saved).toHaveCount(2);
  await page.reload();
  await expect(information).toContainText('Cassandra Lindgren');
  await expect(information).toContainText('(206) 555-0177');
});

test('a customer changes one detail, and keeps changes from another row or tab', async ({
  page,
  context,
}) => {
  const update = (tab: Page) => tab.getByRole('button', { name: 'Update Information' });
  await signIn(page, 'consumer');
  const otherTab = await context.newPage();
  // Both tabs open the phone row while the old e-mail address is still stored, so both forms start
  // from a record that is about to be out of date.
  for (const tab of [page, otherTab]) {
    await tab.goto('/account');
    await tab.getByRole('button', { name: 'Edit Phone' }).click();
  }
  await page.getByRole('button', { name: 'Edit Email' }).click();
  await page.getByLabel('Email').fill('casey@example.org');
  // Two rows are open in this tab, so there are two such buttons, and the first belongs to the
  // e-mail row. Once that row is saved, one button is left and the loop below can do without this
  // choice.
  await update(page).first().click();
  await expect(page.getByText('Saved!')).toBeVisible();

  // The first round checks a row that was open while another row of the same tab was saved. The
  // second checks a tab that has not been told of the change. Both bodies have to carry the new
  // address, or saving a phone number would bring back the old one.
  for (const [tab, phone] of [
    [page, '206 555 0177'],
    [otherTab, '206 555 0188'],
  ] as const) {
    const body = sent(tab, '/user/updateuser');
    await tab.getByLabel('Phone').fill(phone);
    await update(tab).click();
    expect(await body).toMatchObject({ email: 'casey@example.org' });
  }
  await expect(otherTab.locator('app-user-information')).toContainText('casey@example.org');
});

test('a customer corrects the first name, and keeps a last name that was changed elsewhere', async ({
  page,
}) => {
  await signIn(page, 'consumer');
  await page.goto('/account');
  await page.getByRole('button', { name: 'Edit Name' }).click();
  const sendElsewhere = await colleagueOf(page);
  const { userId } = accounts.consumer;
  // The full record is read and sent back with one field replaced, so the change made elsewhere
  // touches nothing but the last name.
  const { user } = (await sendElsewhere('/user/getuser', { userId })) as { user: object };
  await sendElsewhere('/user/updateuser', { ...user, lastName: 'Okafor' });
  const body = sent(page, '/user/updateuser');
  await page.getByLabel('First Name').fill('Cassandra');
  await page.getByRole('button', { name: 'Update Information' }).click();
  // The form was opened while the last name was still Lindgren, and the customer has not touched
  // that field. The request therefore has to take the last name from the stored record and only
  // the first name from the form.
  expect(await body).toMatchObject({ firstName: 'Cassandra', lastName: 'Okafor' });
});

test('a customer corrects a name while it is being saved, and the correction stays', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/account');
  await page.getByRole('button', { name: 'Edit Name' }).click();
  const name = page.getByLabel('First Name');
  const update = page.getByRole('button', { name: 'Update Information' });
  const letThrough = await holdReplies(page, '/user/updateuser');
  const first = sent(page, '/user/updateuser');
  await name.fill('Cass');
  await update.click();
  // Typing goes on only once the request with Cass has left. Otherwise that request could already
  // contain the correction, and nothing would be tested.
  await first;
  await name.fill('Cassandra');
  // The reply to the first save arrives while the field holds newer text. It must neither close
  // the row nor put Cass back, because the next press has to find Cassandra in the field.
  letThrough();
  await update.click();
  await expect(page.locator('app-user-information')).toContainText('Cassandra Lindgren');
});

test('the second person on an account changes their own record, but cannot delete the account', async ({
  page,
}) => {
  await signIn(page, 'sidekick');
  await page.goto('/account');
  await expect(page.getByText('Only the owner, Casey Lindgren, can delete this account.')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Delete Account' })).toBeHidden();
  await page.getByRole('button', { name: 'Edit Name' }).click();
  // A name of blanks counts as empty, so it is refused like an empty field.
  await page.getByLabel('First Name').fill('  ');
  await page.getByRole('button', { name: 'Update Information' }).click();
  await expect(page.getByText('First name is required')).toBeVisible();
  await page.getByLabel('First Name').fill('Jon');
  // The second person's record is saved by a request of its own, not by the one for the owner. The
  // phone number goes along unchanged, although only the name was edited.
  const body = sent(page, '/user/updatesidekick');
  await page.getByRole('button', { name: 'Update Information' }).click();
  expect(await body).toMatchObject({ firstName: 'Jon', phone: '(206) 555-1099' });
  await expect(page.locator('app-user-information')).toContainText('Jon Lindgren');
});

test('a customer adds and removes a place', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/account');
  const places = page.locator('app-service-locations');
  // The button is looked up when it is clicked, so the same locator serves both removals below.
  const confirm = page.getByRole('alertdialog').getByRole('button', { name: 'Confirm' });

  // An appointment is still tied to this place, so the backend refuses even after the customer has
  // confirmed.
  await places.getByRole('button', { name: 'Remove 1420 Maple Street' }).click();
  await confirm.click();
  await expect(places.getByText('You have an active appointment tied to this address.')).toBeVisible();

  await places.getByRole('link', { name: 'Add location' }).click();
  await page.getByLabel('Address').fill('700 Fir Street');
  await describeLocation(page);
  await page.getByRole('button', { name: 'Next' }).click();
  await expect(places).toContainText('700 Fir Street');

  // The place is removed, but the reply gets lost.
  await page.route('**/user/removelocation', carryOutAndLose);
  await places.getByRole('button', { name: 'Remove 700 Fir Street' }).click();
  await confirm.click();
  // The page got no reply, yet it has to find out that the place is gone, and must not report a
  // failure for a removal that worked.
  await expect(places).not.toContainText('700 Fir Street');
  await expect(places.getByRole('alert')).toBeHidden();
});

test('a customer sees that another place can be removed only after the first', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/account');
  const letThrough = await holdReplies(page, '/user/removelocation');
  await page.getByRole('button', { name: 'Remove 1420 Maple Street' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click();
  const other = page.getByRole('button', { name: 'Remove 500 Union Street' });
  // While one removal is unanswered, the other buttons are locked. The reply unlocks them, even
  // though this place is one whose removal is refused because of its appointment.
  await expect(other).toBeDisabled();
  letThrough();
  await expect(other).toBeEnabled();
});

test('a customer adds and removes a card', async ({ page }) => {
  await signIn(page, 'consumer');
  // This reply contains no list at all. The page has to take that as having no cards, not as a
  // failure.
  const noList = await answer(page, '/transaction/getpaymentmethods', { responseCode: 100 });
  await page.goto('/account');
  const cards = page.locator('app-payment-methods');
  await expect(cards).toContainText("You haven't saved any cards yet.");
  await noList.dispose();
  // The empty list stays on the page until it loads again, this time with the backend's own reply.
  await page.reload();

  await expect(cards.getByRole('button', { name: /4242/ })).toBeHidden();
  // The collection runs from before the first press to the end of the removals. "Cancel" adds
  // nothing, the refused attempt adds one request and the successful one another, which makes the
  // two that are expected below.
  const removals = collect(page, '/transaction/removepaymentmethod');
  const refusal = await answer(page, '/transaction/removepaymentmethod', { responseCode: 414 });
  const remove = async (choice = 'Confirm') => {
    await cards.getByRole('button', { name: 'Remove MasterCard ending in 5100' }).click();
    await page.getByRole('alertdialog').getByRole('button', { name: choice }).click();
  };
  await remove('Cancel');
  await remove();
  await expect(cards.getByText('Unable to remove payment method!')).toBeVisible();
  await refusal.dispose();
  await remove();
  await expect(cards).not.toContainText('5100');
  expect(removals).toHaveLength(2);

  await cards.getByRole('link', { name: 'Add payment method' }).click();
  await page.getByLabel('Cardholder Name').fill('Casey Lindgren');
  await fillInCard(page, '4111 1111 1111 1111');
  await page.getByRole('button', { name: 'Add payment method' }).click();
  // The card that was just added is also the default from now on.
  await expect(cards).toContainText('Visa ending in 1111 (default)');
});

test('a customer loads again what a page could not load', async ({ page }) => {
  await signIn(page, 'consumer');
  // Each row names a page, the request that fails on it, and a text that can be seen only when
  // that request has succeeded. The rows run one after another in the same session.
  for (const [address, path, content] of [
    ['/account', '/user/getlocations', '500 Union Street'],
    ['/account', '/transaction/getpaymentmethods', 'MasterCard ending in 5100'],
    ['/notifications', '/user/getcommunicationpreferences', 'Service reminders'],
    ['/quotes', '/job/findjobrequests', 'Front Brake Pads'],
    ['/appointments/302/change', '/job/findjobs', 'Key Handoff Details'],
  ]) {
    const outage = await answer(page, path, {}, 500);
    await page.goto(address);
    const tryAgain = page.getByRole('button', { name: 'Try again' });
    // The button has to appear before the outage ends. If the fake were removed earlier, the page
    // might get a proper reply and never offer to try again.
    await tryAgain.waitFor();
    await outage.dispose();
    await tryAgain.click();
    // The text may occur more than once on a page, and a check for visibility fails if its locator
    // matches several elements.
    await expect(page.getByText(content).first()).toBeVisible();
    await expect(tryAgain).toBeHidden();
  }
});

test('a customer deletes an account that has no open appointments', async ({ page }) => {
  const dialog = page.getByRole('dialog', { name: 'Delete Account' });
  // Used for an account that may not be deleted and for one that may. It ends with the
  // confirmation and leaves the outcome to the caller.
  const deleteAccount = async () => {
    // Once the account is gone, the page's remaining requests are refused, which leads to the login without a message.
    await page.goto('/account', { waitUntil: 'networkidle' });
    await page.getByRole('button', { name: 'Delete Account' }).click();
    await dialog.getByRole('button', { name: 'Confirm' }).click();
  };
  await signIn(page, 'consumer');
  // This customer has an open appointment, so the same dialog turns into an explanation and the
  // account stays.
  await deleteAccount();
  await expect(dialog).toContainText('Unable to Delete Account');
  await expect(dialog).toContainText('There is an open appointment on this account.');
  await dialog.getByRole('button', { name: 'OK' }).click();

  await signIn(page, 'newConsumer');
  // The account is deleted, but the reply gets lost.
  await page.route('**/user/disableuser', carryOutAndLose);
  // Although the reply is lost, the page has to notice that the account is gone, and tell the
  // customer on the login page.
  await deleteAccount();
  await expect(page.getByText('Your account is deleted successfully.')).toBeVisible();
  await expect(page).toHaveURL('/login');
  // The next user did not open the account page, and does not land there.
  await submitLogin(page, accounts.consumer.email);
  await expect(page).toHaveURL('/appointments');
});

test('a refused deletion is none, even if another tab has changed the e-mail address', async ({
  page,
  context,
}) => {
  await signIn(page, 'consumer');
  await page.goto('/account');
  const otherTab = await context.newPage();
  await otherTab.goto('/account');
  await otherTab.getByRole('button', { name: 'Edit Email' }).click();
  await otherTab.getByLabel('Email').fill('casey@example.org');
  await otherTab.getByRole('button', { name: 'Update Information' }).click();
  await expect(otherTab.getByText('Saved!')).toBeVisible();

  // This tab was opened before the change, so it may still know the old address. A page that
  // judged the outcome by looking for that address would find no such account, and would take the
  // refusal for a deletion.
  await page.getByRole('button', { name: 'Delete Account' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Confirm' }).click();
  await expect(page.getByText('Unable to Delete Account')).toBeVisible();
});

test("a customer whose session ends reads that the account's deletion is uncertain", async ({ page }) => {
  await signIn(page, 'newConsumer');
  await page.goto('/account');
  await page.getByRole('button', { name: 'Delete Account' }).click();
  // The two fakes go in only now, because the page needs the user's record to load. The deletion
  // breaks off without a reply, and the question whether the account still exists is answered with
  // 401. The page can claim neither success nor failure, so the login page has to say that the
  // outcome is unknown.
  await page.route('**/user/disableuser', (route) => route.abort());
  await answer(page, '/user/getuser', {}, 401);
  await page.getByRole('dialog').getByRole('button', { name: 'Confirm' }).click();
  await expect(page).toHaveURL('/login');
  await expect(
    page.getByText("We don't know yet whether your request to delete the account has reached us."),
  ).toBeVisible();
});

test.describe('with motion', () => {
  // With motion allowed, a dialog may take a moment to open, and a second key press can fall into
  // that moment.
  test.use({ contextOptions: { reducedMotion: 'no-preference' } });

  test('a customer who presses Enter twice is asked once, and removes nothing before reading the question', async ({
    page,
  }) => {
    await signIn(page, 'consumer');
    await page.goto('/account');
    const removals = collect(page, '/transaction/removepaymentmethod');
    // The first Enter asks for the removal. The second goes to whatever has the focus right after
    // it, which may still be the same button or already the dialog. Neither a second dialog nor a
    // removal may come of it.
    await page.getByRole('button', { name: /^Remove .*5100/ }).press('Enter');
    await page.keyboard.press('Enter');
    await noticeDialog(page);
    await expect(page.getByRole('alertdialog')).toHaveCount(1);
    expect(removals).toEqual([]);
    // By now the customer has had time to read the question, so this Enter counts as the answer.
    await page.keyboard.press('Enter');
    // The request leaves some time after the key press, so the growing list is checked again and
    // again until it has one entry.
    await expect.poll(() => removals).toHaveLength(1);
  });
});
