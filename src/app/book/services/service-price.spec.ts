import { discountedPrice } from './service-price';

it.each([
  [{ discounts: [{ code: 'SPRING', amount: 5 }] }, { amount: 45, regular: 50 }],
  [{ discounts: [{ code: 'OTHER', amount: 5 }] }, { amount: 50 }],
  [{ servicePrices: [] }, { amount: undefined }],
])('of the quote %j a service costs %j', (quote, price) => {
  const servicePrices = [
    { serviceCode: 1, total: 70 },
    { serviceCode: 2, total: 50 },
  ];
  const service = { serviceCode: 2, productDiscountCode: 'SPRING' };
  expect(discountedPrice({ servicePrices, ...quote }, service)).toEqual(price);
});
