/*
 * Books as the customer of a partner named in the link: the steps lead from the service and place
 * to contact details and the confirmation, with no payment step between.
 */
import { describePlace, next, step } from './booking-steps.ts';
import { entry, select } from './choose-services.ts';
import { expect, sent, test } from './test.ts';

test("a partner's customer books without a payment method", async ({ page }) => {
  await page.goto('/book/qm-user?license=KRT5120&state=WA&partnerId=1026');
  await entry(page, 'Brake Fluid Flush').click();
  await select(page);
  await next(page);
  await describePlace(page);
  await step(page, 'Schedule').waitFor();
  await next(page);
  await step(page, 'Contact Details').waitFor();
  await page.getByLabel('Name', { exact: true }).fill('Jo Park');
  await page.getByLabel('Email', { exact: true }).fill('jo.park@example.org');
  await next(page);
  await step(page, 'Confirm').waitFor();
  // Set up before the press, as the request could otherwise be gone before anyone listens.
  const booking = sent(page, '/job/addjobrequest');
  await page.getByRole('button', { name: 'Book Appointment' }).click();
  expect(await booking).toMatchObject({ status: 1, partnerId: 1026 });
  await expect(page).toHaveURL('/appointments');
});
