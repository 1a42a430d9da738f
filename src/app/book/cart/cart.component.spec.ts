/*
 * Tests the cart page with the real cart and pricing services, and replaces only the backend's
 * estimate and the promo code entry. Each test fills the cart through a helper, lets the page
 * settle, and then reads its text or presses controls by their label. No user is signed in, so
 * prices come from the estimate for visitors.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { JobRequestService } from './job-request.service';
import { PromoCodeEntry } from './promo-code-entry';
import { JobService } from '../../core/jobs/job.service';
import type { Quote } from '../../core/records/quote';
import type { ServiceItem } from '../../core/records/service-item';
import { UserService } from '../../core/user/user.service';
import { CartComponent } from './cart.component';

const starter: ServiceItem = { serviceCode: 1, name: 'Starter', productDiscountCode: 'TEN' };
const detailing: ServiceItem = { serviceCode: 2, name: 'Detailing', productGroup: 'detail' };
/**
 * The discount belongs to the starter through the code TEN. The extra ten cents tell the service's
 * row (100.10 - 20 = 80.10) from the total (80.00).
 */
const quote: Quote = {
  responseCode: 100,
  total: 80,
  details: { transactions: [{ txnTotal: '80' }] },
  discount: -20,
  discounts: [{ code: 'TEN', amount: 20 }],
  servicePrices: [{ serviceCode: 1, total: 100.1 }],
};

describe('CartComponent', () => {
  const getPrice = vi.fn<JobService['unauthenticatedEstimate']>();

  beforeEach(() => {
    vi.stubGlobal('matchMedia', () => ({ matches: false }));
    // The reset also removes the reply without a price that one test sets.
    getPrice.mockReset().mockReturnValue(of(quote));
    const promoCode = { openIn: signal(null) };
    // Has to come before the first inject, which fixes the providers.
    TestBed.configureTestingModule({ providers: [{ provide: PromoCodeEntry, useValue: promoCode }] });
    vi.spyOn(TestBed.inject(JobService), 'unauthenticatedEstimate').mockImplementation(getPrice);
  });
  afterEach(() => vi.unstubAllGlobals());

  async function show(...services: readonly ServiceItem[]) {
    const cart = TestBed.inject(JobRequestService);
    cart.setVehicle({ id: 1, make: 'Honda', model: 'CR-V' });
    // Added one after another and before the page exists, so the first rendering already has the
    // full cart.
    for (const service of services) await cart.addService(service);
    const fixture = TestBed.createComponent(CartComponent);
    fixture.autoDetectChanges();
    await fixture.whenStable();
    const page = fixture.nativeElement as HTMLElement;
    const press = async (name: string) => {
      const controls = Array.from(page.querySelectorAll<HTMLElement>('button, label'));
      // The whole trimmed text has to match. An unknown name clicks nothing, and only the
      // expectations after it reveal that.
      controls.find(({ textContent }) => textContent?.trim() === name)?.click();
      await fixture.whenStable();
    };
    const text = () => page.textContent?.replace(/\s+/g, ' ') ?? '';
    return { cart, fixture, page, press, text };
  }

  it('shows how much the discounts save', async () => {
    const { text } = await show(starter);
    expect(text()).toContain('Your Total Price$100$80.00');
    expect(text()).toContain('You save: $20.00');
    expect(text()).toContain('Starter $80.10 $100.10');
  });

  it('invites the new users of a fleet to call', async () => {
    TestBed.inject(UserService).updateUserData({ fleet: true });
    expect((await show()).text()).toContain('for Fleet pricing!');
  });

  it('offers a custom quote if there is no price, and shows the price again without that service', async () => {
    // A reply without a transaction total doesn't count as a price.
    getPrice.mockReturnValue(of({ responseCode: 500 }));
    const { fixture, press, text } = await show(starter);
    const asked = vi.fn();
    fixture.componentInstance.clickCustomQuoteButton.subscribe(asked);
    expect(text()).toContain('An instant quote is not available');
    expect(text()).not.toContain('Price Breakdown');
    await press('Get custom quote');
    expect(asked).toHaveBeenCalledOnce();

    // The service was ticked when it was added, so this press unticks it and leaves nothing to
    // price.
    await press('Starter');
    expect(text()).toContain('Your Total Price');
    expect(text()).toContain('Please select at least one non-addon service.');
  });

  it("reports a service that can't be combined with others, and doesn't add it", async () => {
    const { cart, fixture, press } = await show(starter, detailing);
    const refused = vi.fn();
    fixture.componentInstance.uncombinableService.subscribe(refused);
    await press('Detailing');
    // The first press only unticks the service, which is allowed. The second tries to tick it
    // beside the starter and is refused, so just code 1 remains.
    expect(refused).not.toHaveBeenCalled();
    await press('Detailing');
    expect(refused).toHaveBeenCalledOnce();
    expect(cart.checkedServiceCodes()).toEqual([1]);
  });
});
