import { computed, inject, Service, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent } from 'rxjs';
import { SERVICE_CODE } from '../../core/constants/services';
import { ConstantsService } from '../../core/constants.service';
import { JobService } from '../../core/jobs/job.service';
import { PartnerService } from '../../core/jobs/partner.service';
import type { Availability } from '../../core/records/availability';
import type { TimeSlot } from '../../core/records/job';
import type { Location } from '../../core/records/location';
import type { PaymentMethod } from '../../core/records/payment-method';
import type { Quote } from '../../core/records/quote';
import type { ServiceItem } from '../../core/records/service-item';
import type { Vehicle } from '../../core/records/vehicle';
import type { Reply } from '../../core/requests/api-response';
import { failed, Outcome } from '../../core/requests/outcome';
import { replyOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { UserService } from '../../core/user/user.service';
import { LatestQuestion } from '../../core/utilities/latest-question';
import { randomString } from '../../core/utilities/random';
import { ReferralService } from '../checkout/referral.service';
import { BookedRequest, FormerRequests, SentBookings } from '../checkout/sent-bookings';
import { BookingFlowPricingService } from './booking-flow-pricing.service';
import { availabilityRequest, hasOtherLength } from './availability-request';
import {
  emptyJobRequest,
  JobRequestDraft,
  withChangedService,
  withNotes,
  withPrices,
  withPutService,
  withService,
} from './job-request-draft';
import { BookingFacts, isComplete, jobRequestPayload } from './job-request-payload';

/** The price of the cart, which `JobRequestService` holds. The record is empty while there is no price. */
export type CartQuote = Partial<Quote> & {
  /** A new price is being loaded. */
  readonly updating?: boolean;
  /** The price that the page showed before. */
  readonly formerTotal?: number;
};

/** The cart as it is stored until its customer comes back to the booking. */
export interface CartRecord {
  readonly id: string;
  readonly jobRequest: JobRequestDraft;
  readonly preselectedProductIds: readonly number[];
}

/**
 * The cart: it holds the one job request that is being booked, and its price. Each operation replaces the record.
 * Components read the record here and have no copy of their own. Operations that change the chosen services load a new
 * price, and resolve once it is there.
 */
@Service()
export class JobRequestService {
  private readonly userService = inject(UserService);
  private readonly authService = inject(AuthService);
  private readonly jobService = inject(JobService);
  private readonly constantsService = inject(ConstantsService);
  private readonly partnerService = inject(PartnerService);
  private readonly pricingService = inject(BookingFlowPricingService);
  private readonly sentBookings = inject(SentBookings);
  private readonly referrals = inject(ReferralService);

  private readonly user = this.userService.user;
  private readonly draft = signal(emptyJobRequest);
  private readonly currentQuote = signal<CartQuote>({});
  /** Why there is no price: the backend has none for these services, or gave no answer. */
  private readonly priceIsMissing = signal<'none' | 'unanswered' | null>(null);
  private readonly priceQuestion = new LatestQuestion();
  private pricing = Promise.resolve();
  /** Identifies this cart, so that late replies to a former one are ignored. */
  private currentId = randomString(20);

  get id(): string {
    return this.currentId;
  }

  readonly jobRequest = this.draft.asReadonly();
  readonly quote = this.currentQuote.asReadonly();
  readonly checkedServices = computed(() => this.draft().services.filter(({ checked }) => checked));
  readonly checkedServiceCodes = computed(() =>
    this.checkedServices().flatMap(({ serviceCode }) => serviceCode ?? []),
  );
  /**
   * True if the price could not be loaded, but the cart had a price or a time before. Such a cart is still booked as an
   * appointment, and not as a custom quote. Its price is loaded again before the booking.
   */
  readonly lacksPrice = computed(
    () =>
      this.priceIsMissing() === 'unanswered' &&
      (this.draft().times.length > 0 || this.checkedServices().every(({ price }) => !!price)) &&
      !this.checkedServiceCodes().includes(SERVICE_CODE.CUSTOM),
  );
  /**
   * Staff will work out the price: the backend has none, or the customer asked for a service that is not in the
   * catalog.
   */
  readonly isCustomQuote = computed(
    () =>
      this.checkedServiceCodes().includes(SERVICE_CODE.CUSTOM) ||
      (!!this.priceIsMissing() && !this.lacksPrice() && this.checkedServices().length > 0),
  );
  readonly approvalRequired = computed(() => !!this.currentQuote().approvalRequired);
  /** False for the used-car inspection of a partner, who arranges the time. */
  readonly requiresTime = computed(
    () => !this.partnerService.thirdPartyUsedCarInspectionPresent(this.checkedServices()),
  );
  /**
   * Whether the customer chooses a time while booking. Otherwise the request is a quote at first: staff has to price it,
   * somebody has to approve it, or a partner arranges the time.
   */
  readonly hasTime = computed(() => this.requiresTime() && !this.isCustomQuote() && !this.approvalRequired());
  /** Whether the page asks how to pay. Some partners bill their customers themselves. */
  readonly asksForPayment = signal(true);
  readonly takesPayment = computed(
    () => this.asksForPayment() && this.constantsService.getAppConstants().paymentInTheBookingFlow,
  );
  readonly isValid = computed(() => !this.lacksPrice() && isComplete(this.draft(), this.facts()));
  /** The market of the chosen place or, before there is one, that of the user: its key or its code. */
  readonly market = computed(() => this.draft().location.market || this.user().market || '');

  private readonly facts = computed<BookingFacts>(() => ({
    userId: this.user().id,
    partnerId: this.user().partnerId,
    isCustomQuote: this.isCustomQuote(),
    approvalRequired: this.approvalRequired(),
    requiresTime: this.requiresTime(),
    takesPayment: this.takesPayment(),
  }));

  /** The products that a link or a promotion names. The services step opens them by itself. */
  preselectedProductIds: readonly number[] = [];

  constructor() {
    let owner = this.authService.getUserIdFromToken();
    this.authService.userChanges.pipe(takeUntilDestroyed()).subscribe(() => {
      // A visitor's cart is kept when the visitor signs in, but nobody else may see a customer's cart.
      if (owner) {
        this.reset();
        this.preselectedProductIds = [];
      }
      owner = this.authService.getUserIdFromToken();
    });
    // If the price is missing only because the device was offline, the cart must not stay a custom quote.
    fromEvent(window, 'online')
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        if (this.priceIsMissing()) void this.refreshPrice();
      });
  }

  // Services

  hasService(code: number | undefined): boolean {
    return this.draft().services.some(({ serviceCode }) => serviceCode === code);
  }

  addService(service: ServiceItem): Promise<void> {
    this.change({ services: withService(this.draft().services, service) });
    return this.refreshPrice();
  }

  /**
   * Puts a service into the cart as the customer has just configured it. It replaces its own former record and the
   * services in `replaced`.
   */
  putService(service: ServiceItem, replaced: readonly ServiceItem[] = []): Promise<void> {
    const gone = replaced.filter(({ serviceCode }) => serviceCode !== service.serviceCode);
    const { services, notes } = this.draft();
    this.change({
      services: withPutService(services, service, gone),
      notes: notes.filter((entry) => !gone.some(({ serviceCode }) => serviceCode === entry.serviceCode)),
    });
    return this.refreshPrice();
  }

  /** Returns whether the service is in the cart. */
  async setServiceChecked({ serviceCode }: ServiceItem, checked: boolean): Promise<boolean> {
    if (!serviceCode || !this.hasService(serviceCode)) return false;
    this.change({ services: withChangedService(this.draft().services, serviceCode, { checked }) });
    await this.refreshPrice();
    return true;
  }

  resetServices(): void {
    this.change({ services: [] });
    this.clearPrice();
  }

  /** Sets what the job's notes say about a service. */
  addNotes(serviceCode: number, text = ''): void {
    this.change({ notes: withNotes(this.draft().notes, serviceCode, text) });
  }

  // Vehicle, place, time, payment

  setVehicle(vehicle: Vehicle): void {
    this.change({ vehicle });
  }

  /** Sets the place of the booking. Another place has other prices, so they are loaded again. */
  setLocation(location: Location): void {
    const isElsewhere = location.id !== this.draft().location.id;
    this.change({ location });
    if (isElsewhere) void this.refreshPrice();
  }

  setTime(times: readonly TimeSlot[]): void {
    this.change({ times });
  }

  setTimesLocationId(locationId: number | undefined): void {
    this.change({ times: this.draft().times.map((slot) => ({ ...slot, locationId })) });
  }

  setFlexible(flexible: boolean): void {
    this.change({ flexible });
  }

  setPreferredTechnician(providerId: number | null | undefined): void {
    this.change({ customerSelectedProviderId: providerId || null });
  }

  setPaymentMethod(paymentMethod: Partial<PaymentMethod>): void {
    this.change({ paymentMethod });
  }

  setPayerId(payerId: number): void {
    this.change({ payerId });
  }

  /** Empties the cart for the next booking. */
  reset(): void {
    this.currentId = randomString(20);
    this.draft.set(emptyJobRequest);
    this.clearPrice();
  }

  /** Returns the cart as it is now, for `restore`. Of the payment method it contains only the id. */
  describe(): CartRecord {
    const { id, preselectedProductIds } = this;
    const paymentMethod = { id: this.draft().paymentMethod.id };
    return { id, jobRequest: { ...this.draft(), paymentMethod }, preselectedProductIds };
  }

  /** Restores the cart without its price, which the caller has to load. */
  restore({ id, jobRequest, preselectedProductIds }: CartRecord): void {
    this.currentId = id;
    this.draft.set(jobRequest);
    this.preselectedProductIds = preselectedProductIds;
  }

  // Prices

  /** Loads the price of the chosen services. Resolves once the price for the newest change is there. */
  refreshPrice(): Promise<void> {
    this.pricing = this.price();
    return this.pricing;
  }

  /** Loads the price as `refreshPrice` does, but shows the present one until the new one is there. */
  confirmPrice(): Promise<void> {
    this.pricing = this.price(true);
    return this.pricing;
  }

  /** Resolves once no price is being loaded any more. */
  priceSettled(): Promise<void> {
    return this.pricing;
  }

  private async price(staysShown = false): Promise<void> {
    const isLatest = this.priceQuestion.ask();
    const services = this.checkedServices();
    if (services.length === 0) return this.clearPrice();

    // Until the new price is there, the former one decides whether the booking needs an approval. Otherwise steps would
    // disappear and come back.
    const { formerTotal, total = formerTotal } = this.currentQuote();
    const approvalRequired = this.approvalRequired();
    if (!staysShown) this.currentQuote.set({ updating: true, approvalRequired, formerTotal: total });
    const stillOpen = this.authService.watchSession();
    const quote = await this.pricingService.getPrice({ ...this.draft(), services });
    if (!isLatest()) return this.pricing;
    // The visitor has signed in in the meantime, and may get other prices.
    if (!stillOpen()) return this.refreshPrice();

    // If there is no price to keep, because the one before this was still being loaded, nothing else would end that.
    if (staysShown && quote === undefined && !this.currentQuote().updating) return;

    const prices = quote?.servicePrices && quote;
    if (prices) this.change({ services: withPrices(this.draft().services, prices) });
    this.priceIsMissing.set(prices ? null : quote === undefined ? 'unanswered' : 'none');
    this.currentQuote.set(prices ?? {});
  }

  private clearPrice(): void {
    // Ignores a price that is still being loaded, since it is for other services.
    this.priceQuestion.ask();
    this.pricing = Promise.resolve();
    this.priceIsMissing.set(null);
    this.currentQuote.set({});
  }

  // Free times

  getAvailability(): Promise<Partial<Reply<Availability>>> {
    const body = availabilityRequest(this.draft(), this.currentQuote(), this.user(), this.market());
    return replyOf(
      this.authService.loggedIn()
        ? this.jobService.getAvailabilityAuthed(body)
        : this.jobService.getAvailability(body),
    );
  }

  /** Whether the chosen services now take longer or shorter than the chosen time. */
  rescheduleRequired(): boolean {
    return hasOtherLength(this.draft(), this.currentQuote());
  }

  // Booking

  /**
   * Books the cart. `former` are the ids of the requests that the vehicle had before, if the caller is loading them
   * already.
   */
  async createJobRequest(former?: Promise<FormerRequests>): Promise<Outcome<Partial<BookedRequest>>> {
    if (!this.isValid()) return failed(0, 'missing information');
    const { id } = this;
    const payload = jobRequestPayload(this.draft(), this.facts(), this.referrals.current());
    const outcome = await this.sentBookings.send(payload, id, former);
    const jobRequestId = outcome.is === 'done' && outcome.answer.jobRequestId;
    if (!jobRequestId) return outcome;

    // The customer may have gone on to another booking.
    if (id === this.id) this.change({ id: jobRequestId });
    this.creditReferral(jobRequestId);
    return outcome;
  }

  creditReferral(jobRequestId: number): void {
    this.referrals.credit(jobRequestId);
  }

  private change(fields: Partial<JobRequestDraft>): void {
    this.draft.update((jobRequest) => ({ ...jobRequest, ...fields }));
  }
}
