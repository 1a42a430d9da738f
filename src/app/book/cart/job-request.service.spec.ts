/*
 * Drives the real cart service while the price service is a stub whose promises the tests settle
 * by hand. Adding a service asks the stub for a price, and `asked` keeps the callback that answers
 * it, so a test can answer late, out of order or not at all and then read the cart's signals. An
 * answer of `null` stands for a price that the backend does not have, and `undefined` for a
 * missing reply. The booking tests fill a cart first and then check whether and how it is sent.
 */
import { TestBed } from '@angular/core/testing';
import { JobService } from '../../core/jobs/job.service';
import type { Quote } from '../../core/records/quote';
import type { ServiceItem } from '../../core/records/service-item';
import { answered, refused } from '../../core/requests/call.testing';
import { AuthService } from '../../core/session/auth.service';
import { tokenOf } from '../../core/session/session.testing';
import { CampaignEventsService } from '../../core/tracking/campaign-events.service';
import { UserService } from '../../core/user/user.service';
import { UtilitiesService } from '../../core/utilities/utilities.service';
import { BookingFlowPricingService, PricedRequest } from './booking-flow-pricing.service';
import { jobNotes } from './job-request-draft';
import { JobRequestService } from './job-request.service';

const oil: ServiceItem = { serviceCode: 201, productId: 21, name: 'Oil Change' };
const brakes: ServiceItem = { serviceCode: 202, productId: 22, name: 'Brakes' };
const maintenance = (serviceCode: number): ServiceItem => ({ serviceCode, bundle: true, productType: 2 });

/**
 * `servicePrices` is needed even where a test reads just the total: the cart treats a reply
 * without it as no price and becomes a custom quote.
 */
const quoteOf = (total: number, more: Partial<Quote> = {}): Quote => ({
  responseCode: 100,
  total,
  servicePrices: [{ serviceCode: 201, total }],
  ...more,
});

describe('JobRequestService', () => {
  /** The prices that were asked for and not answered yet. */
  let asked: ((quote: Quote | null | undefined) => void)[];
  // `price()` runs up to this call before `addService` returns, so `asked` already has the new
  // callback on the test's next line.
  const getPrice = vi.fn(
    (_: PricedRequest) => new Promise<Quote | null | undefined>((answer) => asked.push(answer)),
  );
  let cart: JobRequestService;

  beforeEach(() => {
    vi.clearAllMocks();
    asked = [];
    TestBed.configureTestingModule({
      providers: [{ provide: BookingFlowPricingService, useValue: { getPrice } }],
    });
    // Gives the user an id, without which `isComplete` refuses a booking. No token is set here, so
    // the cart still belongs to a visitor.
    TestBed.inject(UserService).updateUserData({ id: 7, zip: '98101' });
    cart = TestBed.inject(JobRequestService);
  });

  const codes = () => cart.jobRequest().services.map(({ serviceCode }) => serviceCode);

  describe('prices', () => {
    it('belong to the newest choice, in whichever order they arrive', async () => {
      const first = cart.addService(oil);
      const second = cart.addService(brakes);
      // The newer request is answered first. Its prices leave out the brakes, whose `txnTotal`
      // becomes 0. The older reply then fails `isLatest()`, so neither its total of 1 nor its
      // approval gets in, and `first` resolves with the newer price in place.
      asked[1](quoteOf(300, { servicePrices: [{ serviceCode: 201, total: 100 }] }));
      await second;
      asked[0](quoteOf(1, { approvalRequired: true }));
      await first;
      expect(cart.quote().total).toBe(300);
      expect(cart.approvalRequired()).toBe(false);
      expect(cart.jobRequest().services).toMatchObject([{ txnTotal: 100 }, { txnTotal: 0 }]);
    });

    it('change nothing if the cart was emptied in the meantime', async () => {
      const added = cart.addService(oil);
      // `reset` asks a new price question, which makes the pending reply outdated. `added` still
      // resolves, because `price()` then returns the settled promise that `clearPrice` left in
      // `pricing`.
      cart.reset();
      asked[0](null);
      await added;
      expect(cart.quote()).toEqual({});
      expect(cart.isCustomQuote()).toBe(false);
    });

    it('that the backend does not have are left to staff, until the customer removes the service', async () => {
      const added = cart.addService(oil);
      expect(cart.quote().updating).toBe(true);
      asked[0](null);
      await added;
      expect(cart.isCustomQuote()).toBe(true);
      // No service is checked any more, so `price()` clears the price and returns before it asks
      // for one. Hence `asked` keeps its single entry.
      await cart.setServiceChecked(oil, false);
      expect(cart.isCustomQuote()).toBe(false);
      expect(asked).toHaveLength(1);
    });

    it('that did not load without a connection are loaded once the connection is back', async () => {
      const added = cart.addService(oil);
      asked[0](null);
      await added;
      dispatchEvent(new Event('online'));
      asked[1](quoteOf(90));
      await vi.waitFor(() => expect(cart.quote().total).toBe(90));
      expect(cart.isCustomQuote()).toBe(false);
    });

    it('stop loading if neither of two replies comes', async () => {
      const added = cart.addService(oil);
      const confirmed = cart.confirmPrice();
      // `confirmPrice` would keep a shown price when no reply comes, but here the quote is still
      // `updating` from `addService`. Returning early would leave it so for good, as the older
      // reply is ignored.
      asked[1](undefined);
      asked[0](undefined);
      await Promise.all([added, confirmed]);
      expect(cart.quote().updating).toBeFalsy();
    });

    it('are loaded again for another place, and the cart stays an appointment if the reply is missing', async () => {
      const added = cart.addService(oil);
      asked[0](quoteOf(90));
      await added;
      cart.setLocation({ id: 4 });
      // The id is still 4, so this loads no price: there are two calls in total, the last with the
      // place as it was before the notes.
      cart.setLocation({ id: 4, notes: 'Behind the gate' });
      expect(getPrice).toHaveBeenCalledTimes(2);
      expect(getPrice).toHaveBeenLastCalledWith(expect.objectContaining({ location: { id: 4 } }));
      asked[1](undefined);
      await cart.priceSettled();
      // No time is chosen, so `lacksPrice` rests on the price that the first quote left on the
      // service.
      expect([cart.lacksPrice(), cart.isCustomQuote()]).toEqual([true, false]);
    });

    it('are loaded again if the visitor has signed in in the meantime', async () => {
      const added = cart.addService(oil);
      TestBed.inject(AuthService).updateLogin(tokenOf({ userid: 7 }));
      asked[0](quoteOf(100));
      // The second request goes out after the first reply has arrived and `stillOpen()` has turned
      // out false. `added` waits for that request too, so it resolves with 90 in place.
      await vi.waitFor(() => expect(asked).toHaveLength(2));
      asked[1](quoteOf(90));
      await added;
      expect(cart.quote().total).toBe(90);
    });

    it('show which discounts belong to a service', async () => {
      const added = cart.addService({ ...oil, productDiscountCode: 'OIL10' });
      asked[0](quoteOf(90, { discounts: [{ code: 'OIL10', amount: 10 }] }));
      await added;
      expect(cart.jobRequest().services).toMatchObject([{ hasActiveDiscount: true, discountAmount: 10 }]);
    });
  });

  it('is emptied when another customer signs in, but not when a visitor does', () => {
    void cart.addService(oil);
    const authService = TestBed.inject(AuthService);
    authService.updateLogin(tokenOf({ userid: 7 }));
    expect(codes()).toEqual([201]);
    // The first sign-in found no owner and made 7 the owner. This one finds an owner, so the cart
    // is reset.
    authService.updateLogin(tokenOf({ userid: 9 }));
    expect(codes()).toEqual([]);
  });

  it('holds one maintenance package at most', () => {
    void cart.addService(oil);
    void cart.addService(maintenance(301));
    void cart.addService(maintenance(302));
    expect(codes()).toEqual([201, 302]);
  });

  it('puts a service in the place of its former record, and of the services that it replaces', () => {
    void cart.addService({ ...oil, notes: 'by noon', suggestedServices: 'filter' });
    void cart.addService(brakes);
    void cart.putService({ ...oil, notes: 'any time' });
    // The new record replaces the old one whole, so `suggestedServices` is gone, yet it keeps the
    // first position.
    expect(cart.jobRequest().services).toEqual([
      { ...oil, notes: 'any time', checked: true },
      { ...brakes, checked: true },
    ]);
    // The oil change is removed, and 203 has no former record whose position it could take, so it
    // goes to the end.
    void cart.putService({ ...oil, serviceCode: 203 }, [oil]);
    expect(codes()).toEqual([202, 203]);
  });

  it('gives the technician the notes of the chosen services only', () => {
    void cart.addService(oil);
    void cart.addService(brakes);
    cart.addNotes(202, 'They squeal');
    cart.addNotes(201, 'Leaks');
    cart.addNotes(201);
    cart.addNotes(999, 'Not chosen');
    expect(jobNotes(cart.jobRequest())).toBe('They squeal\n\n\n\n');
  });

  it('asks whether the chosen time is free for the place, the work and its length', async () => {
    const getAvailability = vi
      .spyOn(TestBed.inject(JobService), 'getAvailability')
      .mockReturnValue(answered({ responseCode: 100 }));
    const added = cart.addService(oil);
    asked[0](quoteOf(100, { bookingHours: 3 }));
    await added;
    const startDate = '2027-03-04 22:30:00';
    // The slot lasts 2 hours but the quote needs 3, so the end that is sent is 22:30 plus 3 hours,
    // past midnight, and another time is required.
    cart.setTime([{ startDate, endDate: '2027-03-05 00:30:00', locationId: 4 }]);
    cart.setLocation({ address: '1 Pine St', zip: '98104' });

    await cart.getAvailability();
    expect(getAvailability).toHaveBeenCalledWith(
      expect.objectContaining({
        address: { address: '1 Pine St', zip: '98104' },
        start: startDate,
        end: '2027-03-05 01:30:00',
        bookingHours: 3,
        services: [201],
        userPartnerId: null,
      }),
    );
    expect(cart.rescheduleRequired()).toBe(true);
  });

  describe('booking', () => {
    const slot = { startDate: '2027-03-04 09:00:00', endDate: '2027-03-04 11:00:00', locationId: 4 };

    beforeEach(() => {
      const userService = TestBed.inject(UserService);
      vi.spyOn(userService, 'findJobRequests').mockReturnValue(answered({ responseCode: 100 }));
      vi.spyOn(userService, 'getAllJobs').mockReturnValue(answered({ responseCode: 100 }));
    });

    // Leaves the cart with a service, the answer about its price, and a vehicle. Pass `null` for a
    // custom quote, since `undefined` would select the default quote.
    async function fill(quote: Quote | null = quoteOf(100)): Promise<void> {
      const added = cart.addService(oil);
      asked.at(-1)?.(quote);
      await added;
      cart.setVehicle({ id: 1 });
    }

    // The first row shows that the complete cart passes. The others each spoil one part of it.
    it.each<[string, boolean, () => void]>([
      ['everything', true, () => undefined],
      ['no time', false, () => cart.setTime([])],
      ['a time without a place', false, () => cart.setTime([{ ...slot, locationId: 0 }])],
      ['no payment method', false, () => cart.setPaymentMethod({})],
      ['an unsaved vehicle', false, () => cart.setVehicle({ make: 'Honda' })],
      [
        'an add-on alone',
        false,
        () => {
          // The oil change from `fill` would count as the main service, so it has to go first.
          cart.resetServices();
          void cart.addService({ ...oil, addon: true });
        },
      ],
    ])('can be sent with %s: %s', async (_, isValid, change) => {
      await fill();
      cart.setTime([slot]);
      cart.setPaymentMethod({ id: 3 });
      change();
      await Promise.resolve();
      expect(cart.isValid()).toBe(isValid);
    });

    it('sends a custom quote without a time', async () => {
      await fill(null);
      const createJobRequest = vi
        .spyOn(TestBed.inject(UserService), 'createJobRequest')
        .mockReturnValue(answered({ responseCode: 100, jobRequestId: 55 }));
      const logBookedJob = vi.spyOn(TestBed.inject(CampaignEventsService), 'logBookedJob').mockReturnValue();
      TestBed.inject(UtilitiesService).setLocal('referrerId', 12);

      await cart.createJobRequest();
      // A missing price makes the cart a custom quote, so `isComplete` asks for neither a time nor
      // a payment method. `type` 2 and `status` 5 are `ONLINE` and `PRICING`.
      expect(createJobRequest).toHaveBeenCalledWith(
        expect.objectContaining({ id: null, userId: 7, type: 2, status: 5, times: null, referrerId: 12 }),
      );
      expect(logBookedJob).toHaveBeenCalledWith(55);
      // The second request names no referrer, since a referral counts only once.
      await cart.createJobRequest();
      expect(createJobRequest).toHaveBeenLastCalledWith(
        expect.objectContaining({ id: 55, referrerId: null }),
      );
    });

    it.each([101, 305])('leaves the cart unchanged after a reply of %i', async (responseCode) => {
      await fill(null);
      const reply = { responseCode, jobRequestId: 55 };
      vi.spyOn(TestBed.inject(UserService), 'createJobRequest').mockReturnValue(
        responseCode === 101 ? answered(reply) : refused(reply),
      );
      expect(await cart.createJobRequest()).toMatchObject({ is: 'failed', code: responseCode });
      // The reply names 55, but the cart takes over an id only from an outcome that is `done`.
      expect(cart.jobRequest().id).toBeUndefined();
    });
  });
});
