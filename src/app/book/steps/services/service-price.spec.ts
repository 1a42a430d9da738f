/*
 * Checks the price of a service beside a cart, first as plain arithmetic on finished quotes, then
 * with a faked pricing service whose answers arrive in an order that the test controls.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { Quote } from '../../../core/records/quote';
import { AuthService } from '../../../core/session/auth.service';
import { BookingFlowPricingService, PricedRequest } from '../../cart/booking-flow-pricing.service';
import { JobRequestService } from '../../cart/job-request.service';
import { discountedPrice, priceBesideCart } from './service-price';

it.each([
  ['alone', [{ code: 'SPRING', amount: 5 }], 31.1, undefined, { amount: 51.1, regular: 56.1 }],
  ['alone, without a discount of its own', [], 36.1, undefined, { amount: 56.1 }],
  ['beside others', [{ code: 'SPRING', amount: 5 }], 91.3, 40.2, { amount: 51.1, regular: 56.1 }],
])('a service that is priced %s costs what it adds to the total', (_, own, total, before, price) => {
  // WELCOME stands for the promo code and must not lower the price. Alone, the price is 50 + 6.1 -
  // 5 = 51.1, although the total is 31.1. Beside others, it is 91.3 - 40.2 = 51.1.
  const discounts = [...own, { code: 'WELCOME', amount: 20 }];
  const quote = { total, tax: 6.1, servicePrices: [{ serviceCode: 2, total: 50 }], discounts };
  expect(discountedPrice(quote, { serviceCode: 2, productDiscountCode: 'SPRING' }, before)).toEqual(price);
});

it('a service costs what it adds to the total, even if the total is still being loaded', async () => {
  const answers: (() => void)[] = [];
  const getPrice = ({ services }: PricedRequest) =>
    new Promise<Quote>((answer) => {
      const total = services.length * 50;
      const servicePrices = services.map(({ serviceCode = 0 }) => ({ serviceCode, total: 50 }));
      // Each request stays open until the test calls its function in `answers`.
      answers.push(() => answer({ responseCode: 100, total, servicePrices }));
    });
  TestBed.configureTestingModule({
    providers: [{ provide: BookingFlowPricingService, useValue: { getPrice } }],
  });
  // Logged-in customers are priced through `getPrice`, the only method that the fake has.
  vi.spyOn(TestBed.inject(AuthService), 'loggedIn').mockReturnValue(true);
  const choice = signal({ entry: { name: 'Brakes' }, vehicle: { id: 1 } });
  const price = TestBed.runInInjectionContext(() => priceBesideCart(choice, () => ({ serviceCode: 2 })));
  void TestBed.inject(JobRequestService).addService({ serviceCode: 1 });
  price();
  await vi.waitFor(() => expect(answers).toHaveLength(2));
  // The quote for both services arrives before the cart's own total. The price has to wait for
  // that total, and is then 100 - 50 = 50.
  answers[1]();
  await Promise.resolve();
  answers[0]();
  await vi.waitFor(() => expect(price()).toEqual({ amount: 50 }));
});
