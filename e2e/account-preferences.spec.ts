/*
 * Takes a customer through the e-mail preferences, the discounts and the feedback about a job, by
 * pressing what the page shows and comparing both the page and its requests with what is expected.
 * A promise for a request body is made before the press that sends it, and awaited afterwards.
 * Faked, lost or held replies stay in force until they are disposed, so the order of adding and
 * disposing them decides what the page goes through.
 */
import {
  answer,
  carryOutAndLose,
  expect,
  expectAccessible,
  holdReplies,
  sent,
  signIn,
  test,
} from './test.ts';

test('a customer chooses which e-mails to get', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/notifications');
  const mail = page.getByRole('group', { name: 'Email' });
  const box = (name: string) => mail.getByRole('checkbox', { name });
  // Ticking "Email" ticks the options below it. Unticking one of them clears "Email" again but
  // leaves the others, so "Email" is ticked only while the whole group is.
  await box('Email').check();
  await expect(box('Offers and deals')).toBeChecked();
  await box('Offers and deals').uncheck();
  await expect(box('Email')).not.toBeChecked();
  await expect(box('Service reminders')).toBeChecked();
  await expectAccessible(page);

  // The choice is saved, but the reply gets lost.
  await page.route('**/user/setcommunicationpreferences', carryOutAndLose);
  const body = sent(page, '/user/setcommunicationpreferences');
  await page.getByRole('button', { name: 'Save' }).click();
  // An array has to match in length too, so the empty objects demand three more entries without
  // saying what is in them. The two entries with status 0 fit the two boxes that are clear.
  expect(await body).toMatchObject({
    userId: 1001,
    preferences: [
      { communicationOptionId: 1000, status: 0 },
      { communicationOptionId: 1010, status: 1 },
      { communicationOptionId: 1011, status: 1 },
      { communicationOptionId: 1012, status: 0 },
      {},
      {},
      {},
    ],
  });
  await expect(page.getByText('Sucessfully updated notification preferences.')).toBeVisible();
  // After the reload the boxes can only show what the backend has stored.
  await page.reload();
  await expect(box('Service reminders')).toBeChecked();
  await expect(box('Offers and deals')).not.toBeChecked();
});

test('a customer sees the link for inviting others, and adds a discount code', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/discounts');
  await expect(page.getByText('/referral/CASEY1001')).toBeVisible();
  await expectAccessible(page);
  const share = page.getByRole('link', { name: 'Share on Facebook' });
  await expect(share).toHaveAttribute('target', '_blank');
  // The address of the invitation travels as a parameter, with its colon encoded and its slashes
  // plain. The host is left open, but nothing may follow the code.
  await expect(share).toHaveAttribute('href', /sharer\.php\?u=http%3A\/\/.*\/referral\/CASEY1001$/);

  const code = page.getByLabel('Discount Code');
  const add = page.getByRole('button', { name: 'Add discount code' });
  await code.fill('INVALID');
  await add.click();
  await expect(page.getByText('Invalid promo code')).toBeVisible();
  await expect(code).toHaveValue('INVALID');

  // With the code's request failing and the list of credits failing too, the page has no way to
  // find out whether the code was accepted, so it has to say so.
  const outage = await answer(page, '/transaction/applypromocode', { responseCode: 101 });
  const noList = await answer(page, '/transaction/getusercredits', {}, 500);
  await code.fill('SPRING');
  await add.click();
  await expect(page.getByText("We don't know yet whether your discount code has reached us.")).toBeVisible();
  await outage.dispose();
  await noList.dispose();

  // The backend accepts the code, but the reply gets lost.
  const lossy = await page.route('**/transaction/applypromocode', carryOutAndLose);
  // The field still holds SPRING from the undecided attempt, so this press sends the same code
  // again.
  await add.click();
  await expect(page.getByText('Added Discount!')).toBeVisible();
  await expect(page.getByText('SPRING - $25 off your next service')).toBeVisible();
  await expect(code).toHaveValue('');
  await lossy.dispose();

  const letThrough = await holdReplies(page, '/transaction/applypromocode');
  const summer = sent(page, '/transaction/applypromocode');
  await code.fill('SUMMER');
  await add.click();
  // The request for SUMMER has to be on its way before the field changes. Its late success may
  // then clear the field only if it still holds SUMMER, and AUTUMN has to stay.
  await summer;
  await code.fill('AUTUMN');
  letThrough();
  await expect(page.getByText('SUMMER - $25 off your next service')).toBeVisible();
  await expect(page.getByText('Added Discount!')).toBeVisible();
  await expect(code).toHaveValue('AUTUMN');
});

test('a customer says what would have made a job better', async ({ page }) => {
  await page.goto('/dynamic/casey-score?v=5');
  await expect(page.getByRole('heading', { name: 'Thanks For Your Feedback' })).toBeVisible();
  const submit = page.getByRole('button', { name: 'Submit' });
  await submit.click();
  await expect(page.getByText('This field is required')).toBeVisible();

  await page.getByLabel('What would have made your experience better?').fill('A coffee.');
  // The comment is not typed again after this reload, yet the body below contains it, so the page
  // has to keep a draft.
  await page.reload();
  const refusal = await answer(page, '/user/feedback', { responseCode: 200 });
  await submit.click();
  await expect(page.getByText('Something went wrong!')).toBeVisible();
  await refusal.dispose();
  const body = sent(page, '/user/feedback');
  await submit.click();
  expect(await body).toEqual({ refId: '401', comment: 'A coffee.', topic: 'job feedback' });
  await expect(page.getByText('Your feedback has been sent!')).toBeVisible();

  await page.goto('/feedback');
  await expect(page).toHaveURL('/appointments');
});
