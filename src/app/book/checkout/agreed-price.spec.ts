/*
 * Checks that a booking goes ahead only at the total the customer saw when pressing the button.
 * Each case sets the backend's next price reply, may start a reload, and then calls `settle` and
 * `holds` in the order of a real press. The cart is real and only the pricing backend and the
 * promo code are faked, so the totals pass through the cart's own quote.
 */
import { TestBed } from '@angular/core/testing';
import type { Quote } from '../../core/records/quote';
import { BookingFlowPricingService } from '../cart/booking-flow-pricing.service';
import { JobRequestService } from '../cart/job-request.service';
import { PromoCodeEntry } from '../cart/promo-code-entry';
import { AgreedPrice } from './agreed-price';

describe('AgreedPrice', () => {
  const getPrice = vi.fn<() => Promise<Quote | undefined>>();
  const costs = (total: number) =>
    getPrice.mockResolvedValue({ responseCode: 100, total, servicePrices: [{ serviceCode: 201, total }] });
  let cart: JobRequestService;
  let price: AgreedPrice;

  beforeEach(async () => {
    TestBed.configureTestingModule({
      providers: [
        AgreedPrice,
        { provide: BookingFlowPricingService, useValue: { getPrice } },
        { provide: PromoCodeEntry, useValue: { isPending: () => false } },
      ],
    });
    cart = TestBed.inject(JobRequestService);
    price = TestBed.inject(AgreedPrice);
    // Has to come before `addService`, so that the page's first total is $100.
    costs(100);
    await cart.addService({ serviceCode: 201 });
    cart.setTime([{ startDate: '2027-03-04 09:00:00', endDate: '2027-03-04 11:00:00', locationId: 4 }]);
  });

  // The columns are the case, the new reply, what happens right before the press, and the dialog's
  // text, or null if the booking goes ahead. A missing reply blocks the booking only during a
  // reload: otherwise the shown $100 still counts.
  it.each<[string, () => unknown, () => unknown, string | null]>([
    ['has not changed', () => undefined, () => undefined, null],
    [
      'has risen since the page showed it',
      () => costs(120),
      () => undefined,
      'Your total is now $120, not $100.',
    ],
    ["the backend doesn't confirm", () => getPrice.mockResolvedValue(undefined), () => undefined, null],
    [
      'was still loading at the press, and has not changed',
      () => undefined,
      () => cart.setLocation({ id: 2 }),
      null,
    ],
    [
      'was still loading at the press, and has changed',
      () => costs(120),
      () => cart.setLocation({ id: 2 }),
      'Your total is now $120, not $100.',
    ],
    [
      'was still loading at the press, and did not load',
      () => getPrice.mockResolvedValue(undefined),
      () => cart.setLocation({ id: 2 }),
      'We could not get your price.',
    ],
  ])('a price that %s', async (_, change, justBeforeThePress, told) => {
    change();
    // Not awaited, so `settle` finds the price still loading and takes the former total, $100, as
    // agreed.
    justBeforeThePress();
    await price.settle();
    // Not awaited yet: with a dialog open, `holds` resolves only after the click below.
    const holds = price.holds();
    if (told) {
      await vi.waitFor(() => expect(document.body.textContent).toContain(told));
      document.querySelector<HTMLElement>('mat-dialog-container button')?.click();
    }
    expect(await holds).toBe(!told);
    // A second press agrees to the new price, and books.
    if (told?.includes('$120')) {
      // Stores $120 as the agreed total, so `holds` now compares 120 with 120.
      await price.settle();
      expect(await price.holds()).toBe(true);
    }
  });
});
