/*
 * Follows promo codes and sign-ups from the landing pages to the account. A visitor's code is
 * saved through savepromocode, and a signed-in customer's code through applypromocode, so the
 * tests watch these paths to see which way was taken. Listeners start before the action that sends
 * a request, and their results are read after the page has shown its outcome. Further tests cover
 * going back, reloading, a second tab, double clicks and lost replies, in which nothing typed may
 * vanish and nothing may be sent twice. The last one covers the unsubscribe link.
 */
import { accounts } from '../sandbox/accounts.ts';
import { sessionToken } from '../sandbox/tokens.ts';
import {
  answer,
  collect,
  expect,
  expectAccessible,
  holdReplies,
  sent,
  signIn,
  submitLogin,
  test,
} from './test.ts';

// Each row becomes a test of its own, named after its address, so one broken page does not hide
// the others.
for (const { address, heading } of [
  { address: '/promo/seattle', heading: 'Auto Repair Made Easy' },
  { address: '/promotion', heading: 'Auto Repair Made Easy' },
  { address: '/promotion/thank-you', heading: 'Thanks for signing up with Vidadi!' },
  { address: '/zivov', heading: 'Welcome, Zivov drivers!' },
  { address: '/zevazad', heading: 'Welcome, Zevazad couriers!' },
  { address: '/coming-soon', heading: 'Vidadi is coming to your city' },
  { address: '/pyrelle/mail/98101/7', heading: 'a mobile maintenance and repair partner for Pyrelle' },
])
  test(`${address} shows its page`, async ({ page }) => {
    await page.goto(address);
    await expect(page.getByRole('heading', { name: heading })).toBeVisible();
    await expectAccessible(page);
  });

for (const { code, heading } of [
  { code: 'SPRING', heading: 'SPRING is yours' },
  { code: 'EXPIRED', heading: 'Welcome back!' },
  { code: 'INVALID', heading: 'That code can no longer be used' },
  { code: '', heading: "Here's something to start with" },
])
  test(`a visitor signs up ${code ? `with the code ${code}` : 'without a code'}`, async ({ page }) => {
    const prospects = collect(page, '/user/newprospect');
    await page.goto(`/promo/${code}?utm_source=flyer`);
    // The first press comes with an empty field, and must show the message and move the focus to
    // the field that needs correction.
    await page.getByRole('button', { name: /^Redeem now/ }).click();
    await expect(page.getByText('Please enter a valid email')).toBeVisible();
    await expect(page.locator('#lowerEmail')).toBeFocused();
    await page.locator('#lowerEmail').fill('casual@example.org');
    // The double click must create one prospect. The requests are counted after the heading is
    // visible, when the sign-up has run through.
    await page.getByRole('button', { name: /^(Claim|Signup) now/ }).dblclick();
    await expect(page.getByRole('heading', { name: heading })).toBeVisible();
    expect(prospects).toHaveLength(1);
    // The referrer comes from utm_source in the address.
    expect(prospects[0]).toMatchObject({ email: 'casual@example.org', referrer: 'flyer' });
  });

for (const { responseCode, visitor, customer } of [
  { responseCode: 101, visitor: 'SPRING is yours', customer: 'Appointments' },
  { responseCode: 200, visitor: 'Something went wrong.', customer: "“SPRING” didn't work this time." },
])
  test(`people read what became of a code that is answered with ${responseCode}`, async ({ page }) => {
    // The pattern covers both paths, since the visitor's code is saved and the customer's is
    // applied.
    await answer(page, '/transaction/{save,apply}promocode', { responseCode });
    for (const [email, result] of [
      ['casual@example.org', visitor],
      [accounts.consumer.email, customer],
    ]) {
      await page.goto('/promo/SPRING');
      await page.locator('#email').fill(email);
      await page.getByRole('button', { name: 'Claim now' }).click();
      // The expected text tells which person is being tested, so the two texts in a row must
      // differ. With 101, the visitor's round expects "SPRING is yours" and skips the login, and
      // the customer's round expects "Appointments" and logs in.
      if (result === customer) await submitLogin(page, email);
      // Some outcomes are headings and others are plain text. A text may match both ways, and
      // first() keeps that from failing as ambiguous.
      await expect(
        page.getByRole('heading', { name: result }).or(page.getByText(result)).first(),
      ).toBeVisible();
    }
  });

test('a visitor with an account signs in from a promotion, and keeps the code', async ({ page }) => {
  await page.goto('/promo/SPRING');
  await page.locator('#email').fill(accounts.consumer.email);
  // The promise is made before the click and awaited after the login page has opened. A listener
  // added later could miss the request.
  const code = sent(page, '/transaction/savepromocode');
  await page.getByRole('button', { name: 'Claim now' }).click();
  await expect(page).toHaveURL('/login');
  await expect(page.getByText('Log in to use the code “SPRING”.')).toBeVisible();
  await expect(page.getByLabel('Email')).toHaveValue(accounts.consumer.email);
  expect(await code).toMatchObject({ promoCode: 'SPRING' });

  await submitLogin(page, accounts.consumer.email);
  await expect(page).toHaveURL('/appointments');
  // Loads the app anew, so the code must have outlived the page on which it was entered.
  await page.goto('/discounts');
  await expect(page.getByText('SPRING')).toBeVisible();
});

test('a customer signs in beside another tab, and their code is sent once', async ({ page, context }) => {
  // Both tabs belong to one context and share its storage, so the other tab can notice the
  // sign-in.
  const otherTab = await context.newPage();
  await otherTab.goto('/zipcheck');
  await page.goto('/promo/SPRING');
  await page.locator('#email').fill(accounts.consumer.email);
  await page.getByRole('button', { name: 'Claim now' }).click();
  // Holding the reply keeps the first tab in the middle of sending the code while the other tab
  // learns of the sign-in. That is the moment at which the other tab could send the same code
  // again.
  const release = await holdReplies(page, '/transaction/applypromocode');
  const sentAgain = collect(otherTab, '/transaction/applypromocode');
  await submitLogin(page, accounts.consumer.email);
  // The link proves that the other tab has noticed the sign-in. Without this wait, the empty list
  // below would prove nothing.
  await expect(otherTab.getByRole('link', { name: 'Garage' })).toBeVisible();
  release();
  await expect(page).toHaveURL('/appointments');
  expect(sentAgain).toEqual([]);
});

for (const code of ['NEWCOMER', 'EXPIRED'])
  test(`a customer who cannot use ${code} gets other offers after signing in`, async ({ page }) => {
    await page.goto(`/promo/${code}`);
    await page.locator('#email').fill(accounts.consumer.email);
    await page.getByRole('button', { name: 'Claim now' }).click();
    await submitLogin(page, accounts.consumer.email);
    await expect(page.getByText('That code is for new customers.')).toBeVisible();
    // Collecting starts after the refusal, so the request for the refused code is not counted. The
    // double click on the offer may add one request and no more.
    const offers = collect(page, '/transaction/applypromocode');
    await page.getByRole('button', { name: '$20 off oil change' }).dblclick();
    await expect(page).toHaveURL(/\/book/);
    expect(offers).toEqual([expect.objectContaining({ promoCode: '20OILCHANGEPROMO' })]);
  });

test('a visitor signs up again after a lost reply, and continues at the failed step', async ({ page }) => {
  await page.goto('/promo/SPRING?email=casual@example.org');
  // Only the first request is cut off, so the second press gets through. By then the prospect has
  // been created, but its code has not been saved.
  await page.route('**/transaction/savepromocode', (route) => route.abort(), { times: 1 });
  await expect(page.locator('#email')).toHaveValue('casual@example.org');
  await page.getByRole('button', { name: 'Claim now' }).click();
  await expect(page.getByText('Something went wrong. Please try again.')).toBeVisible();
  const repeated = sent(page, '/user/newprospect');
  await page.getByRole('button', { name: 'Claim now' }).click();
  // The repeated request names the prospect from the first attempt, so no second prospect is made
  // for the same person.
  expect(await repeated).toMatchObject({ prospectId: expect.any(Number) as unknown });
  await expect(page).toHaveURL('/promo/thank-you');

  const event = sent(page, '/user/clientevent');
  // The id must also survive a reload, since the event sent afterwards still carries it.
  await page.reload();
  expect(await event).toMatchObject({ prospectId: expect.any(Number) as unknown });
});

test('a visitor goes back to correct a promo code, and finds what was typed', async ({ page }) => {
  await page.goto('/promo');
  await page.locator('#email').fill('casual@example.org');
  await page.getByRole('button', { name: 'Have a promo code?' }).first().click();
  await page.locator('#promoCode').fill('INVALID');
  await page.getByRole('button', { name: 'Claim now' }).click();
  // Going back before the result is shown would leave the promotion instead of returning to the
  // form.
  await page.getByRole('heading', { name: 'That code can no longer be used' }).waitFor();
  await page.goBack();
  await expect(page.locator('#email')).toHaveValue('casual@example.org');
  await expect(page.locator('#promoCode')).toHaveValue('INVALID');
});

test('a visitor comes back from the login page to the claimed code', async ({ page }) => {
  await page.goto('/promo/SPRING');
  await page.locator('#email').fill('casual@example.org');
  await page.getByRole('button', { name: 'Claim now' }).click();
  const thanks = page.getByRole('heading', { name: 'SPRING is yours' });
  await thanks.waitFor();
  await page.getByRole('link', { name: 'Login' }).click();
  // The login page must have opened first. Otherwise goBack would start from the thanks and lead
  // to the form.
  await page.getByRole('heading', { name: 'Login' }).waitFor();
  await page.goBack();
  await expect(thanks).toBeVisible();
});

test('a visitor outside the service area asks to be notified when we serve it', async ({ page }) => {
  const subscriptions = collect(page, '/user/subscribe');
  await page.goto('/promotion');
  await page.locator('#email').fill('far@example.org');
  await page.locator('#zip').fill('98357');
  await page.getByRole('button', { name: 'Signup now' }).click();
  await expect(page).toHaveURL('/promotion/thank-you');
  // The comparison is exact: one subscription with these fields and no others. The zip code
  // travels as adWord.
  expect(subscriptions).toEqual([
    { email: 'far@example.org', ipAddress: '0.0.0.0', channel: 100, adWord: '98357' },
  ]);
});

test("a customer opens the tyre dealer's page, and it sends no personal details", async ({ page }) => {
  await signIn(page, 'consumer');
  // The page sends this request while it loads, so listening has to begin before goto does.
  const [prospect] = await Promise.all([sent(page, '/user/newprospect'), page.goto('/pyrelle')]);
  expect(prospect).toMatchObject({ externalReferralId: expect.any(Number) as unknown });
  // Searches the whole request as text, so an address would be found in whichever field it stood.
  expect(JSON.stringify(prospect)).not.toContain('example.com');

  const newsletter = sent(page, '/user/newprospect');
  await page.getByLabel('Enter email address').fill('news@example.org');
  await page.getByRole('button', { name: 'Submit' }).click();
  expect(await newsletter).toMatchObject({ email: 'news@example.org' });
  await expect(page.getByText('Email successfully updated.')).toBeVisible();
  const stored = await page.evaluate(() => localStorage.getItem('userData'));
  // The newsletter address may belong to someone else and must not end up in the stored user data.
  // That data has to exist, as this check also fails on null.
  expect(stored).not.toContain('news@example.org');
});

test('a customer enters a promo code, and it is saved in the account', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/promo/SPRING');
  await page.locator('#email').fill(accounts.consumer.email);
  const code = sent(page, '/transaction/applypromocode');
  await page.getByRole('button', { name: 'Claim now' }).click();
  // Someone already signed in skips the login page, and the code goes straight to the account with
  // the user's id.
  expect(await code).toMatchObject({ userId: accounts.consumer.userId, promoCode: 'SPRING' });
  await expect(page).toHaveURL('/promo/thank-you');
});

test('a customer can unsubscribe only with the link from an e-mail', async ({ page }) => {
  // The link works while signed out, because the token in it names the account.
  await page.goto(`/unsubscribe?t=${sessionToken(accounts.consumer)}`);
  await expect(page.getByRole('heading', { name: "You're unsubscribed" })).toBeVisible();
  await signIn(page, 'consumer');
  // Being signed in does not replace the token. A broken or absent one fails even then.
  for (const link of ['/unsubscribe?t=nonsense', '/unsubscribe']) {
    await page.goto(link);
    await expect(page.getByRole('heading', { name: "That didn't work" })).toBeVisible();
  }
});
