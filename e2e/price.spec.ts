import { answer, expect, expectAccessible, signIn, test } from './test.ts';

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

test('the price that was left on the device can be read and approved', async ({ page }) => {
  await signIn(page, 'consumer');
  await page.evaluate((text) => localStorage.setItem('quote', text), JSON.stringify(quote));
  await page.goto('/price');
  await expect(page.getByText('New total: $127.10')).toBeVisible();
  await expectAccessible(page);

  const refusal = await answer(page, '/job/approveprice', { responseCode: 202 });
  await page.getByRole('button', { name: 'Approve' }).click();
  await expect(page.getByText('Something went wrong. Please try again.')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Print' })).toBeHidden();
  await refusal.dispose();

  await page.evaluate((text) => localStorage.setItem('quote', text), JSON.stringify(quote));
  await page.reload();
  await page.getByRole('button', { name: 'Approve' }).dblclick();
  await expect(page.getByText('The price is approved.')).toBeVisible();

  // It is used once.
  await page.reload();
  await expect(page.getByText('Something went sideways. Please go back and try again!')).toBeVisible();
  await page.getByRole('button', { name: 'Close' }).click();
  await expect(page).toHaveURL('/');
});
