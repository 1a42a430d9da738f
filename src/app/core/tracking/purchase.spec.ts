/*
 * Checks that the coupon is a discount which no service carries as its own, or else the first
 * discount.
 */
import { purchaseOf } from './purchase';

it.each([
  [['OIL10', 'SPRING'], 'SPRING'],
  [['OIL10'], 'OIL10'],
])('of the discounts %j names %s as the coupon', (codes, coupon) => {
  const services = [{ serviceCode: 7, productDiscountCode: 'OIL10' }];
  const discounts = codes.map((code) => ({ code, amount: 10 }));
  expect(purchaseOf(1, { services, discounts })).toHaveProperty('purchase.actionField.coupon', coupon);
});
