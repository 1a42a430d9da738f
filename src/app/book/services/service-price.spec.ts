/*
 * Runs `discountedPrice` on three quotes for the service with code 2. They differ in the total, in
 * whether the discount SPRING is among the discounts, and in the number passed as `before`.
 */
import { discountedPrice } from './service-price';

it.each([
  ['alone', [{ code: 'SPRING', amount: 5 }], 31.1, undefined, { amount: 51.1, regular: 56.1 }],
  ['alone, without a discount of its own', [], 36.1, undefined, { amount: 56.1 }],
  ['beside others', [{ code: 'SPRING', amount: 5 }], 91.3, 40.2, { amount: 51.1, regular: 56.1 }],
])('a service costs %s what it adds to the total', (_, own, total, before, price) => {
  const discounts = [...own, { code: 'WELCOME', amount: 20 }];
  const quote = { total, tax: 6.1, servicePrices: [{ serviceCode: 2, total: 50 }], discounts };
  expect(discountedPrice(quote, { serviceCode: 2, productDiscountCode: 'SPRING' }, before)).toEqual(price);
});
