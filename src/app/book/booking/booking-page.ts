import { effect, inject, Injectable, signal } from '@angular/core';
import { Router } from '@angular/router';
import { answerOf } from '../../core/requests/reply-of';
import { leaveWithUser } from '../../core/session/auth.guard';
import { UserService } from '../../core/user/user.service';
import { isReferrerFleet } from '../../core/utilities/page';
import { DiagWizardService } from '../diagnosis/diag-wizard.service';
import { BookingFlow } from '../flow/booking-flow';
import { BookingVisit } from '../flow/booking-visit';
import { BookingPaymentService } from '../payment/booking-payment.service';
import { ChosenTime } from '../schedule/chosen-time';
import { BookedVehicleService } from '../vehicle/booked-vehicle.service';
import { ProspectService } from '../zip/prospect.service';
import { BookingService } from './booking.service';

/** Finds out what is known of the customer before the first step opens. */
@Injectable()
export class BookingPage {
  private readonly flow = inject(BookingFlow);
  private readonly router = inject(Router);
  private readonly userService = inject(UserService);
  private readonly payment = inject(BookingPaymentService);
  private readonly prospectService = inject(ProspectService);

  /** Until then nobody knows which steps have something to choose from. */
  readonly isReady = signal(false);
  /** A visitor may become a customer on the way, but what a customer has begun is nobody else's. */
  private isCustomers = false;

  constructor() {
    effect(() => {
      if (this.flow.signedIn()) this.isCustomers = true;
    });
    leaveWithUser(() => this.isCustomers);
    void this.prepare().finally(() => this.isReady.set(true));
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
