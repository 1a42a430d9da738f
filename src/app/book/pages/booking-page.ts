import {
  afterNextRender,
  computed,
  DestroyRef,
  effect,
  inject,
  Injectable,
  Injector,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { filter, fromEvent } from 'rxjs';
import type { ProcessedPhoto } from '../../core/records/photo';
import type { UserData } from '../../core/records/user-data';
import { answerOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { AccountSetup } from '../../core/user/account-setup';
import { UserService } from '../../core/user/user.service';
import { isNotEmpty } from '../../core/utilities/emptiness';
import { isReferrerFleet, pathOf } from '../../core/utilities/page';
import { withPatience } from '../../platform/patience';
import { isPassedThrough } from '../../core/session/return-address';
import { openLoginDialog } from '../../login/login-dialog';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { DiagWizardService } from '../diagnosis/diag-wizard.service';
import { AgreedPrice } from '../checkout/agreed-price';
import { BookingFlow } from './booking-flow';
import { BookingHistory } from './booking-history';
import { BookingAnswers } from '../stored/booking-answers';
import { JobRequestService } from '../cart/job-request.service';
import { LandingPageService } from './landing-page.service';
import { LastBooking } from '../checkout/last-booking';
import { leaveWithCustomer } from './leave-with-customer';
import { BookingPaymentService } from '../steps/payment/booking-payment.service';
import { PromoCodeEntry } from '../cart/promo-code-entry';
import { ChosenTime } from '../steps/schedule/chosen-time';
import { BookedVehicleService } from '../steps/vehicle/booked-vehicle.service';
import { ProspectService } from '../steps/zip/prospect.service';
import type { StepError } from '../steps/booking-step';
import { Checkout } from '../checkout/checkout';
import { BegunBooking, BookingRecord } from '../stored/begun-booking';
import { VisitorsChoices } from '../stored/visitors-choices';

/**
 * Opens and closes a booking page. Before the first step opens, it restores a booking that the customer has begun, and
 * loads what is known about the customer. When the page is left, it stores the booking for a customer who will come
 * back.
 */
@Injectable()
export class BookingPage {
  private readonly flow = inject(BookingFlow);
  private readonly history = inject(BookingHistory);
  private readonly destroyRef = inject(DestroyRef);
  private readonly injector = inject(Injector);
  private readonly router = inject(Router);
  private readonly userService = inject(UserService);
  private readonly payment = inject(BookingPaymentService);
  private readonly prospectService = inject(ProspectService);
  private readonly checkout = inject(Checkout);
  private readonly lastBooking = inject(LastBooking);
  private readonly begunBooking = inject(BegunBooking);
  private readonly visitorsChoices = inject(VisitorsChoices);
  private readonly cart = inject(JobRequestService);
  private readonly answers = inject(BookingAnswers);
  private readonly chosenTime = inject(ChosenTime);
  private readonly modal = inject(VidadiModalService);
  private readonly user = this.userService.user;

  /** False while it is unknown for which steps the customer has saved entries. */
  readonly isReady = signal(false);
  /** What the page is waiting for, or null. */
  readonly waitingFor = computed(() => (this.isReady() ? this.flow.waitingFor() : 'default'));
  /** Whether the customer has come back to a booking that was begun before. */
  readonly goesOn = this.begunBooking.hasRecordFor(this.user().id);
  /** 0 for a visitor, who may become a customer while booking. */
  private customerId = 0;
  /** What the customer had begun when the session ended by itself. The cart is empty then. */
  private interrupted: BookingRecord | null = null;

  constructor() {
    effect(() => {
      if (this.flow.signedIn()) this.customerId = this.user().id ?? this.customerId;
    });
    // During a change of user, `signedIn` still says whether the former one was signed in.
    const isVisitors = () => !this.customerId && !this.flow.signedIn();
    leaveWithCustomer(() => !isVisitors());
    void this.open(this.begunBooking.readAndClear(this.user().id));
    const { preselectedProductIds } = this.cart;
    const auth = inject(AuthService);
    auth.expiries
      .pipe(takeUntilDestroyed())
      .subscribe(() => (this.interrupted = this.describe(this.customerId)));
    auth.userChanges
      .pipe(
        filter((change) => change === 'other tab' && isVisitors() && auth.loggedIn()),
        takeUntilDestroyed(),
      )
      .subscribe(() => void this.goOnSignedIn(this.describe(0)));
    this.destroyRef.onDestroy(() => {
      this.leave();
      // The next link may have named other products already.
      if (this.cart.preselectedProductIds === preselectedProductIds) this.cart.preselectedProductIds = [];
    });
    // This is the last event that a page receives before a reload, or before the browser closes it in the background.
    fromEvent(document, 'visibilitychange')
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.begunBooking.storeForReload(this.describe(this.customerId)));
  }

  async login(): Promise<void> {
    await this.flow.saveChange();
    const booking = this.describe(0);
    const step = this.flow.current();
    if (await openLoginDialog(this.modal)) return this.goOnSignedIn(booking);
    if (this.destroyRef.destroyed || this.cart.id === booking.cart.id) return;
    // The visitor was signed in for a moment. That has emptied the cart, and has led back to the first step.
    this.isReady.set(false);
    await new Promise<void>((resolve) =>
      afterNextRender({ read: () => resolve() }, { injector: this.injector }),
    );
    await this.open(booking);
    await this.flow.goTo(step);
  }

  /** Saves the last change of a visitor who is about to sign in on another page. */
  async saveBeforeSignIn(next: string): Promise<void> {
    if (!this.customerId && isPassedThrough(next)) await this.flow.saveChange();
  }

  /** A visitor has signed in, here or in another tab. The booking continues as the customer's own. */
  private async goOnSignedIn(booking: BookingRecord): Promise<void> {
    // The open step is created again, since it may now offer saved entries.
    this.isReady.set(false);
    // After another tab's sign-in, `signedIn` follows the change of user.
    await Promise.resolve();
    await this.open(booking);
  }

  private describe(userId: number): BookingRecord {
    if (this.interrupted) return this.interrupted;
    return {
      userId,
      cart: this.cart.describe(),
      answers: this.answers.describe(),
      visitor: userId ? {} : this.user(),
      card: this.answers.newCard(),
    };
  }

  /** Runs before the first step opens, so that the right one does. */
  private restore({ cart, answers, visitor, card }: BookingRecord): void {
    this.answers.restore(answers);
    this.answers.newCard.set(card);
    this.cart.restore(cart);
    if (!this.flow.signedIn()) this.userService.updateUntilReload(visitor);
  }

  /** Restores what needs the backend. Returns why a visitor's card could not be saved with the account, or null. */
  private async complete(
    { userId }: BookingRecord,
    customerIsKnown: Promise<void>,
  ): Promise<StepError | null> {
    const photos = Promise.all(this.answers.photos().map(withFile)).catch(() => []);
    const hasSignedIn = !userId && this.flow.signedIn();
    if (hasSignedIn) await customerIsKnown;
    const failure = hasSignedIn ? await this.visitorsChoices.save() : null;
    await this.cart.refreshPrice();
    this.answers.photos.set(await photos);
    return failure;
  }

  private async open(former: BookingRecord | null): Promise<void> {
    const last = this.lastBooking.find();
    if (former) this.restore(former);
    else this.answers.partner.set(partnerOf(this.user()));
    const prepared = this.prepare();
    const completed = former && this.complete(former, prepared).catch(() => null);
    await Promise.allSettled([prepared, completed, last]);
    const found = await last;
    if (found?.jobRequestId && found.cartId === this.cart.id) {
      this.checkout.followLate(found.jobRequestId);
      this.flow.startOver();
    }
    const cardRefusal = await completed;
    // The visitor's card has been saved with the account, so the payment step needs no further press.
    const isCardSaved = !!former?.card && this.flow.signedIn() && !cardRefusal;
    if (isCardSaved && this.flow.current() === 'payment') this.flow.next();
    this.isReady.set(true);
    if (cardRefusal) this.flow.showError({ ...cardRefusal, step: 'payment' });
    await this.lastBooking.report(found);
    if (former) await this.chosenTime.verify();
  }

  /**
   * Stores the booking of a visitor who goes to sign in, and of a customer who will return to this page. Then empties
   * the cart.
   */
  private leave(): void {
    const address = this.history.address();
    const next = this.router.currentNavigation()?.extractedUrl.toString() ?? '';
    const isVisitorOnTheWayIn = !this.customerId && this.isBegun() && isPassedThrough(next);
    if (isVisitorOnTheWayIn) this.userService.redirectUrl = address;
    if (isVisitorOnTheWayIn || (this.customerId && pathOf(this.userService.redirectUrl) === pathOf(address)))
      this.begunBooking.store(this.describe(this.customerId));
    else this.begunBooking.removeForReload();
    this.cart.reset();
  }

  /** Whether there is anything to lose, even if it only came from a link. */
  private isBegun(): boolean {
    const { preselectedProductIds } = this.cart;
    const fromLink = [this.answers.partner(), this.answers.landingPage(), preselectedProductIds];
    return this.flow.steps()[0].complete || fromLink.some(isNotEmpty);
  }

  /**
   * Waits for what is known about the customer, but not for long: the booking can begin without it, and the later steps
   * use what comes late.
   */
  private async prepare(): Promise<void> {
    await withPatience(this.load());
  }

  private async load(): Promise<void> {
    if (this.flow.signedIn()) {
      // The customer's record is usually there already, and is only brought up to date here.
      await this.userService.settled();
      await Promise.all([this.renewCustomer(), this.payment.getPaymentMethods()]);
      return;
    }
    this.recogniseFleet();
    // Links of partners name the zip code, and bookings through them have no step that asks for it.
    const { zip, prospectId } = this.user();
    const asksForZip = this.flow.steps().some(({ name }) => name === 'zip');
    if (zip && !prospectId && !asksForZip) await this.prospectService.createProspect(zip);
  }

  private async renewCustomer(): Promise<void> {
    const user = await answerOf(this.userService.getUser());
    // The backend's record of the account doesn't contain the partner.
    if (user?.id) this.userService.updateUntilReload(this.answers.partner());
  }

  /** A visitor who comes straight from a page about fleets books for a fleet. */
  private recogniseFleet(): void {
    const user = this.user();
    const isArrival = !this.router.currentNavigation()?.previousNavigation;
    if (isArrival && !user.fleet && isReferrerFleet()) this.userService.updateUserData({ fleet: true });
  }
}

/** After a reload a photo has lost its file. Its address still contains the picture. */
async function withFile(photo: ProcessedPhoto): Promise<ProcessedPhoto> {
  return photo.file instanceof Blob ? photo : { ...photo, file: await (await fetch(photo.url)).blob() };
}

const partnerOf = ({ partnerId, customerType }: UserData) => ({
  ...(partnerId && { partnerId }),
  ...(customerType && { customerType }),
});

/** Every page that books has to provide these for its steps. */
export const bookingPageProviders = [
  AccountSetup,
  AgreedPrice,
  BookingPage,
  BookingFlow,
  BookingHistory,
  BookingAnswers,
  BookedVehicleService,
  Checkout,
  ChosenTime,
  DiagWizardService,
  LandingPageService,
  PromoCodeEntry,
  VisitorsChoices,
];
