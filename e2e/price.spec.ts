/*
 * Checks how customers read and approve prices, in three places: the price page, the list of
 * upcoming jobs and the cart of a new booking. The price page takes its quote from localStorage,
 * so its test writes one there first. The other tests reach their prices by clicking through the
 * app. Replies are replaced or lost per path, to show what customers see when an approval fails or
 * its answer does not arrive.
 */
import { answer, carryOutAndLose, expect, expectAccessible, signIn, test } from './test.ts';

// The price of the consumer's job 303 has changed since it was approved.
const quote = {
  details: {
    jobId: 303,
    vehicle: { make: 'Honda', model: 'CR-V' },
    transactions: [
      {
        txnId: 303,
        services: [{ description: 'Brake Pads', svcTotal: '127.10' }],
        txnTotal: '127.10',
      },
    ],
  },
};

test('a customer reads and approves the price that is stored on the device', async ({ page }) => {
  await signIn(page, 'consumer');
  // localStorage belongs to an origin, so the quote can be stored once signing in has brought the
  // page to the app, and before /price reads it.
  await page.evaluate((text) => localStorage.setItem('quote', text), JSON.stringify(quote));
  await page.goto('/price');
  await expect(page.getByText('New total: $127.10')).toBeVisible();
  await expectAccessible(page);

  const refusal = await answer(page, '/job/approveprice', { responseCode: 202 });
  await page.getByRole('button', { name: 'Approve' }).click();
  await expect(page.getByText('Something went wrong. Please try again.')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Print' })).toBeHidden();
  // Ends the replaced answer. Otherwise the second approval below would be refused too.
  await refusal.dispose();

  // The first visit has used up the stored quote, so it must be written again before the reload.
  await page.evaluate((text) => localStorage.setItem('quote', text), JSON.stringify(quote));
  await page.reload();
  // The double click checks that a hasty second press does not turn the approval into an error.
  await page.getByRole('button', { name: 'Approve' }).dblclick();
  await expect(page.getByText('The price is approved.')).toBeVisible();

  // The stored quote can be shown only once.
  await page.reload();
  await expect(page.getByText('Something went sideways. Please go back and try again!')).toBeVisible();
  await page.getByRole('button', { name: 'Close' }).click();
  await expect(page).toHaveURL('/appointments');
});

test('a customer approves a changed price with one press, although the reply gets lost', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/appointments');
  await page.getByRole('tab', { name: 'Upcoming Jobs' }).click();
  const visits = page.getByRole('tabpanel').getByRole('button', { name: 'Vehicle:' });
  // An appointment, and a request that becomes one.
  for (const [visit, name, path] of [
    [visits.nth(2), 'Approval details', '/job/approveprice'],
    [visits.last(), 'View price changes', '/job/updatejobrequest'],
  ] as const) {
    // The two rounds use different paths, so the route of the first round can stay in place during
    // the second.
    await page.route(`**${path}`, carryOutAndLose);
    await visit.click();
    const notice = page.getByRole('button', { name });
    await notice.click();
    await page.getByRole('button', { name: 'Approve' }).click();
    await expect(page.getByRole('dialog')).toBeHidden();
    // The notice must go although no reply arrived, so the customer is not asked to approve the
    // same price again.
    await expect(notice).toBeHidden();
  }
});

test('a customer sees the price in the cart, and confirms a change of the vehicle', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.goto('/book');
  const next = page.getByRole('button', { name: 'Next' });
  const cart = page.getByRole('region', { name: 'Cart' });
  await next.click();
  await expect(page.getByRole('heading', { name: 'Location', exact: true, level: 1 })).toBeVisible();
  await next.click();
  await page.getByRole('button', { name: 'Starter Replacement', exact: true }).click();
  await page.getByRole('button', { name: 'Select service' }).click();
  await expect(cart.getByText('STARTER20')).toBeVisible();
  await expectAccessible(page);

  await cart.getByRole('button', { name: 'Price Breakdown' }).click();
  const breakdown = page.getByRole('dialog');
  await expect(breakdown.getByText('Discount - STARTER20')).toBeVisible();
  // This dialog explains a price that is still being put together, so there is nothing to approve
  // yet.
  await expect(breakdown.getByRole('button', { name: 'Approve' })).toBeHidden();
  await expectAccessible(page);
  await breakdown.getByRole('button', { name: 'Close' }).last().click();

  const vehicle = cart.getByRole('combobox', { name: 'Vehicle' });
  // Read before the first change, because it is the value that Cancel has to bring back.
  const former = await vehicle.inputValue();
  const chooseAnother = async () => {
    await vehicle.click();
    await page.getByRole('option', { name: 'Subaru Outback' }).click();
  };
  // The first attempt is cancelled, and both the vehicle and the chosen service must stay. The
  // second is confirmed, which changes the vehicle and empties the cart of that service.
  await chooseAnother();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await expect(vehicle).toHaveValue(former);
  await expect(cart.getByText('Starter Replacement')).toBeVisible();

  await chooseAnother();
  await page.getByRole('button', { name: 'Restart quote process' }).click();
  // A pattern is used because a plain string would have to equal the whole value of the field.
  await expect(vehicle).toHaveValue(/Subaru Outback/);
  await expect(cart.getByText('Starter Replacement')).toBeHidden();
});
