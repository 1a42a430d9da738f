/*
 * Drives the invoices page in a browser: choosing invoices, paying them in full or in part,
 * downloading and previewing them. The tests sign in as a master or a customer, open
 * /account/invoices, and compare what the page shows with the requests it sends. Replies are
 * delayed, dropped or replaced along the way, to check that an invoice is neither charged twice
 * nor shown with a wrong state. Listeners and routes have to be in place before the click or page
 * load that causes the request. The amounts and job numbers expected here come from the data
 * behind the two accounts.
 */
import type { Route } from '@playwright/test';
import {
  answer,
  collect,
  expect,
  expectAccessible,
  holdReplies,
  pressInVain,
  sent,
  signIn,
  test,
} from './test.ts';

test('a master pays two invoices of which one is refused, and downloads the other', async ({ page }) => {
  await signIn(page, 'fleetMaster');
  // Collecting starts before the page opens, because the page searches on load and searches[0] has
  // to be that first request.
  const searches = collect(page, '/transaction/getinvoices');
  await page.goto('/account/invoices');
  const boxes = page.getByRole('checkbox', { name: /Select the invoice of/ });
  await expect(boxes).toHaveCount(2);
  await expectAccessible(page);
  expect(searches[0]).toMatchObject({
    startDate: expect.stringMatching(/^\d{4}-\d{2}-\d{2}$/),
    endDate: expect.stringMatching(/^\d{4}-\d{2}-\d{2}$/),
  });

  await page.getByRole('checkbox', { name: 'Select all invoices' }).check();
  await page.getByRole('button', { name: 'Pay', exact: true }).click();
  const older = page.getByLabel('Pay for job 499');
  await older.fill('1000');
  await older.blur();
  // Leaving the field cuts 1000 down to 214.35, the amount due for this job. A master may pay
  // less, as the next entry does, but not more.
  await expect(older).toHaveValue('214.35');
  await older.fill('100.13');
  await expect(page.getByText('Total to pay for invoice: $100.13')).toBeVisible();
  await expectAccessible(page);

  // The refused payment is answered first. The other invoice must not show as due because of that.
  await page.route('**/transaction/applypayment', async (route) => {
    // The amount in the body tells the two payments apart. The one with 100.13 goes through at
    // once, the other waits a second, and so does a request without a body.
    if (!route.request().postData()?.includes('100.13')) await page.waitForTimeout(1_000);
    await route.continue();
  });
  const payments = collect(page, '/transaction/applypayment');
  await page.getByRole('button', { name: 'Confirm payment' }).click();
  await expect(page.getByText('There was an error applying one or more payment')).toBeVisible();
  // This check doesn't retry. It can stand here because the error appears only after the payments
  // have been sent.
  expect(payments).toHaveLength(2);
  // The refused 100.13 must not be deducted: the row still shows 214.35, not 114.22.
  await expect(page.getByRole('row').filter({ hasText: 'Unpaid' })).toContainText('$214.35');

  // A plain 'Paid' would also find "Unpaid", since Playwright ignores case when hasText is a
  // string. The pattern respects case and needs a word to start there.
  const paid = page.getByRole('row').filter({ hasText: /\bPaid/ });
  await paid.getByRole('checkbox').check();
  // The wait begins before the click and is awaited after it, so that a quick download isn't
  // missed.
  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Download' }).click();
  expect((await download).suggestedFilename()).toMatch(/^\d{4}-\d{2}-\d{2}-2001\.pdf$/);
});

test('a master reads which invoice can not be paid, and at once that the other one is paid', async ({
  page,
}) => {
  await signIn(page, 'fleetMaster');
  // Only the details of invoice 9011 fail. fallback passes other requests on to earlier handlers,
  // or to the network if there are none.
  await page.route('**/transaction/getinvoice', (route) =>
    route.request().postData()?.includes('9011') ? route.fulfill({ status: 500 }) : route.fallback(),
  );
  await page.goto('/account/invoices');
  await page.getByRole('checkbox', { name: 'Select all invoices' }).check();
  await page.getByRole('button', { name: 'Pay', exact: true }).click();
  await expect(page.getByText("This invoice can't be paid now.")).toBeVisible();
  const boxes = page.getByRole('checkbox', { name: /Select the invoice of/ });
  // The invoice that failed to load loses its check mark and can't be selected again, while the
  // other one stays selected and can still be paid.
  await expect(boxes.first()).toBeDisabled();
  await expect(boxes.first()).not.toBeChecked();
  await expect(boxes.last()).toBeChecked();
  await expectAccessible(page);
  // The list has loaded by now, so only the search after the payment is held back. The success
  // message must therefore appear without waiting for the new list.
  const release = await holdReplies(page, '/transaction/getinvoices');
  await page.getByRole('button', { name: 'Confirm payment' }).click();
  await expect(page.getByText('Payment successful!')).toBeFocused();
  release();
  // 506.20 belongs to the invoice that could not be paid, so it is still due in full.
  await expect(page.getByRole('row').filter({ hasText: 'Unpaid' })).toContainText('$506.20');
});

test('a customer pays with the chosen card, and only once although the reply gets lost', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/account/invoices');
  await page
    .getByRole('checkbox', { name: /Select the invoice of/ })
    .first()
    .check();
  await page.getByRole('button', { name: 'Pay', exact: true }).click();
  const methods = page.getByRole('combobox', { name: 'Payment Method' });
  await methods.click();
  await page.getByRole('option', { name: 'MasterCard ending in 5100' }).click();
  // Listening starts before the dialog opens, so the reply can't slip past. The reloaded payment
  // methods must not reset the chosen card, which the last line checks with paymentMethodId 2.
  const reload = page.waitForResponse('**/transaction/getpaymentmethods');
  await page.getByRole('button', { name: 'Add payment' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click();
  await reload;
  // The backend is still working on the payment when the connection breaks.
  await page.route('**/transaction/applypayment', async (route) => {
    // The page sees a broken connection at once, but the payment reaches the backend a second
    // later through route.fetch. The client has to find out by itself that it succeeded.
    await route.abort();
    await page.waitForTimeout(1_000);
    await route.fetch();
  });
  const payments = collect(page, '/transaction/applypayment');
  await page.getByRole('button', { name: 'Confirm payment' }).click();
  await expect(page.getByText('Payment successful!')).toBeFocused();
  // The list must hold exactly one request with one payment. Sending it again after the lost reply
  // would add a second entry.
  expect(payments).toEqual([{ payments: [expect.objectContaining({ paymentMethodId: 2 })] }]);
});

test('a customer who pays without a connection soon reads that the result is unknown', async ({ page }) => {
  // The clock is replaced before the page loads, so the page's timers run on it and the test
  // needn't wait in real time.
  await page.clock.install();
  await signIn(page, 'consumer');
  await page.goto('/account/invoices');
  await page.getByRole('checkbox', { name: 'Select all invoices' }).check();
  await page.getByRole('button', { name: 'Pay', exact: true }).click();
  // A handler that does nothing leaves the request open. Unlike an abort, this gives the client no
  // error, so it has to stop waiting by itself.
  const neverAnswer = () => undefined;
  // Loading the invoices still works. The first payment request cuts the connection: it gets no
  // answer, and neither do later requests below /transaction/.
  await page.route('**/transaction/applypayment', () => page.route('**/transaction/*', neverAnswer));
  const pay = () => page.getByRole('button', { name: 'Confirm payment' }).click();
  await pressInVain(page, pay, '/transaction/applypayment');
  await expect(page.getByText("We don't know yet whether your payment has reached us.")).toBeVisible();
});

test('a customer whose payment is pending is not charged again', async ({ page }) => {
  await page.clock.install();
  await signIn(page, 'consumer');
  await page.goto('/account/invoices');
  const payments = collect(page, '/transaction/applypayment');
  await answer(page, '/transaction/applypayment', { responseCode: 422 });
  const notKnown = "We don't know yet whether your payment has reached us.";
  const notPaid = 'There was an error applying one or more payment';
  // The invoices are paid three times in a row. The first and third press end with an unknown
  // result, and the second with an error, because the amount due can't be read.
  for (const news of [notKnown, notPaid, notKnown]) {
    await page.getByRole('checkbox', { name: 'Select all invoices' }).check();
    await page.getByRole('button', { name: 'Pay', exact: true }).click();
    // Both totals must be there before getinvoice is made to fail. Otherwise the failure would hit
    // the loading of the form instead of the press.
    await expect(page.getByText('Total to pay for invoice')).toHaveCount(2);
    // At the second press, the client can't find out what is due.
    const failure = news === notPaid && (await answer(page, '/transaction/getinvoice', {}, 500));
    await page.getByRole('button', { name: 'Confirm payment' }).click();
    // Each attempt moves the page's clock on by five seconds and looks briefly for the message. It
    // repeats because the client may set its next timer only after the last one has fired.
    await expect(async () => {
      await page.clock.runFor(5_000);
      await expect(page.getByText(news)).toBeVisible({ timeout: 500 });
    }).toPass();
    // failure is false except in the second round. There the false answer must be removed before
    // "Try again", or the retry would fail too.
    if (!failure) continue;
    const retry = page.getByRole('button', { name: 'Try again' });
    await retry.waitFor();
    await failure.dispose();
    await retry.click();
  }
  // The first press sends one payment for each invoice.
  expect(payments).toHaveLength(2);
});

test('a customer sees that an invoice is not due while it is being paid', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/account/invoices');
  await page.getByRole('checkbox', { name: 'Select all invoices' }).check();
  await page.getByRole('button', { name: 'Pay', exact: true }).click();
  // The promise resolves with the route itself. Until continue is called on it, the payment stays
  // under way, and times: 1 lets later ones pass.
  const payment = new Promise<Route>((held) => page.route('**/transaction/applypayment', held, { times: 1 }));
  await page.getByRole('button', { name: 'Confirm payment' }).click();
  const heldUp = await payment;
  const pages = page.getByRole('navigation', { name: 'Your account' });
  // Links are used instead of goto, which would load the page anew and drop what it holds in
  // memory about the payment.
  await pages.getByRole('link', { name: 'Notifications' }).click();
  await pages.getByRole('link', { name: 'Invoices' }).click();
  await expect(page.getByRole('progressbar')).toBeVisible();
  await heldUp.continue();
  // The paid row is awaited first, because a list that is still loading has no unpaid rows either
  // and would pass the next check too early.
  await expect(page.getByRole('row').filter({ hasText: /\bPaid/ })).not.toHaveCount(0);
  await expect(page.getByRole('row').filter({ hasText: 'Unpaid' })).toHaveCount(0);
});

test('a master pays an invoice in two tabs, and is charged once', async ({ page, context }) => {
  await signIn(page, 'fleetMaster');
  // A page of the same context shares its cookies and local storage, so one sign-in serves both
  // tabs.
  const old = await context.newPage();
  // Both tabs get as far as the filled form before either one pays. The second tab then confirms
  // an amount that is out of date.
  for (const tab of [page, old]) {
    await tab.goto('/account/invoices');
    await tab
      .getByRole('checkbox', { name: /Select the invoice of/ })
      .first()
      .check();
    await tab.getByRole('button', { name: 'Pay', exact: true }).click();
    await tab.getByLabel('Pay for job 502').fill('50');
  }
  // Only the second tab is watched. The first pays 50 of 506.20, which leaves 456.20, and the
  // second must show the same rest without sending a payment.
  const payments = collect(old, '/transaction/applypayment');
  for (const tab of [page, old]) {
    await tab.getByRole('button', { name: 'Confirm payment' }).click();
    await expect(tab.getByRole('row').filter({ hasText: 'Partial' })).toContainText('$456.20');
  }
  await expect(old.getByText('so you were not charged for it')).toBeVisible();
  expect(payments).toEqual([]);
});

test('a customer opens an invoice in a new window, and a refused one opens none', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/account/invoices');
  const invoice = page
    .getByRole('row')
    .getByRole('button', { name: /20\d\d$/ })
    .first();
  // The browser of the tests can't show PDF files, and saves them.
  const shown = page.waitForEvent('popup').then((preview) => preview.waitForEvent('download'));
  await invoice.click();
  await shown;

  // The same refusal serves the preview and the download, which have different messages.
  const refusal = await answer(page, '/transaction/getinvoice', { responseCode: 202 });
  await invoice.click();
  await expect(page.getByText('We had trouble opening the preview')).toBeVisible();
  await page.getByRole('checkbox', { name: 'Select all invoices' }).check();
  await page.getByRole('button', { name: 'Download' }).click();
  await expect(page.getByText('We had trouble fetching your invoice')).toBeVisible();
  // The refusal has to go before the next step, which loads an invoice by its link.
  await refusal.dispose();

  const asked = sent(page, '/transaction/getinvoice');
  await page.goto('/invoice/9001');
  expect(await asked).toEqual({ invoiceId: '9001' });
  // No click comes before the preview here, so the browser may block the window. The page then
  // needs a button and a hint.
  await expect(page.getByRole('button', { name: 'Open invoice' })).toBeVisible();
  await expect(page.getByText('Make sure you have allowed popups!')).toBeVisible();
});
