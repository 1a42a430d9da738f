import { computed, DestroyRef, effect, inject, Injectable, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { fromEvent } from 'rxjs';
import { answerOf } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';
import { isReferrerFleet } from '../../core/utilities/page';
import { withPatience } from '../../core/utilities/patience';
import { DiagWizardService } from '../diagnosis/diag-wizard.service';
import { BookingFlow } from '../flow/booking-flow';
import { BookingVisit } from '../flow/booking-visit';
import { JobRequestService } from '../job-request.service';
import { leaveWithCustomer } from '../leave-with-customer';
import { BookingPaymentService } from '../payment/booking-payment.service';
import { ChosenTime } from '../schedule/chosen-time';
import { BookedVehicleService } from '../vehicle/booked-vehicle.service';
import { ProspectService } from '../zip/prospect.service';
import { BookingService } from './booking.service';
import { LeftBooking } from './left-booking.service';

/** Finds out what is known of the customer before the first step opens. */
@Injectable()
export class BookingPage {
  private readonly flow = inject(BookingFlow);
  private readonly router = inject(Router);
  private readonly userService = inject(UserService);
  private readonly payment = inject(BookingPaymentService);
  private readonly prospectService = inject(ProspectService);
  private readonly booking = inject(BookingService);
  private readonly leftBooking = inject(LeftBooking);
  private readonly cart = inject(JobRequestService);
  private readonly visit = inject(BookingVisit);
  private readonly chosenTime = inject(ChosenTime);
  private readonly user = toSignal(this.userService.getUserData(), { requireSync: true });

  /** Until then nobody knows which steps have something to choose from. */
  readonly isReady = signal(false);
  /** What the customer waits for, or null. */
  readonly waitingFor = computed(() => (this.isReady() ? this.flow.waitingFor() : 'default'));
  /** Somebody comes back to a booking that was begun before. */
  readonly goesOn = this.leftBooking.isKeptFor(this.user().id);
  /** 0 for a visitor, who may become a customer on the way. */
  private customerId = 0;

  constructor() {
    effect(() => {
      if (this.flow.signedIn()) this.customerId = this.user().id ?? this.customerId;
    });
    leaveWithCustomer(() => this.customerId > 0);
    void this.open();
    const [address] = this.router.url.split(/[?#]/);
    inject(DestroyRef).onDestroy(() => this.leave(address));
    // The last that a page hears before a reload, and before the browser drops it in the background.
    fromEvent(document, 'visibilitychange')
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.leftBooking.keepForReload(this.customerId, this.flow, this.visit));
  }

  private async open(): Promise<void> {
    // Asked first, since it passes over what the cart itself has sent.
    const earlier = withPatience(this.booking.rediscover());
    // Begun at once: the flow opens the step that follows from the cart.
    const restored = this.leftBooking.restore(this.flow, this.visit);
    const wasSent = this.cart.wasSent();
    await Promise.allSettled([this.prepare(), restored, earlier]);
    const outcome = await earlier;
    const isBooked = wasSent && !!outcome && outcome !== 'unknown';
    if (isBooked) this.flow.startOver();
    this.isReady.set(true);
    await this.booking.tellOfEarlier(outcome);
    if (await restored) await this.chosenTime.verify();
  }

  /** Who was sent to the login comes back. */
  private leave(address: string): void {
    const [returnAddress] = this.userService.redirectUrl.split(/[?#]/);
    if (this.customerId && returnAddress === address)
      this.leftBooking.keep(this.customerId, this.flow, this.visit);
    this.leftBooking.forgetForReload();
    this.cart.reset();
  }

  private async prepare(): Promise<void> {
    if (this.flow.signedIn()) {
      // A partner's link has said whose customer it is: the account's own record doesn't.
      const { partnerId } = this.userService.getCurrentUserData();
      const user = await answerOf(this.userService.getUser());
      if (user?.id && partnerId) this.userService.updateForThisVisit({ partnerId });
      await this.payment.getPaymentMethods();
      return;
    }
    this.recogniseFleet();
    // Partners' links name the place, and their bookings have no step that asks for it.
    const { zip, prospectId } = this.userService.getCurrentUserData();
    const asksForZip = this.flow.steps().some(({ name }) => name === 'zip');
    if (zip && !prospectId && !asksForZip) await this.prospectService.createProspect(zip);
  }

  /** Visitors who come straight from a page about fleets book for one. */
  private recogniseFleet(): void {
    const user = this.userService.getCurrentUserData();
    const isArrival = !this.router.currentNavigation()?.previousNavigation;
    if (isArrival && !user.fleet && isReferrerFleet()) this.userService.updateUserData({ fleet: true });
  }
}

/** What every page that books provides for its steps. */
export const bookingPageProviders = [
  BookingPage,
  BookingFlow,
  BookingVisit,
  BookedVehicleService,
  BookingService,
  ChosenTime,
  DiagWizardService,
];
