import { inject, Injectable, signal } from '@angular/core';
import { answerOf } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';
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
  private readonly userService = inject(UserService);
  private readonly payment = inject(BookingPaymentService);
  private readonly prospectService = inject(ProspectService);

  /** Until then nobody knows which steps have something to choose from. */
  readonly isReady = signal(false);

  constructor() {
    void this.prepare().finally(() => this.isReady.set(true));
  }

  private async prepare(): Promise<void> {
    if (this.flow.signedIn()) {
      await answerOf(this.userService.getUser());
      await this.payment.getPaymentMethods();
      return;
    }
    // Partners' links name the place, and their bookings have no step that asks for it.
    const { zip, prospectId } = this.userService.getCurrentUserData();
    const asksForZip = this.flow.steps().some(({ name }) => name === 'zip');
    if (zip && !prospectId && !asksForZip) await this.prospectService.createProspect(zip);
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
