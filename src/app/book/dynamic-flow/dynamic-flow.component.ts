/*
 * Hosts the booking wizard and prepares what its steps need. It provides the flow, the visit, the
 * vehicle, the chosen time and the diagnosis itself, so their state is shared by the steps and
 * ends with the page. On creation it starts loading the account data or creating a prospect, and
 * `isReady` turns true when that is over. Leaving the page resets the cart.
 */
import { Component, computed, inject, OnDestroy, signal } from '@angular/core';
import { answerOf } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';
import { CartComponent } from '../../price/cart.component';
import { BreadcrumbBarComponent } from '../../shared/breadcrumb-bar/breadcrumb-bar.component';
import { describePage } from '../../shared/page-description';
import { FullPageSpinnerComponent } from '../../shared/spinners/full-page-spinner.component';
import { WaitingTextComponent } from '../../shared/waiting-text/waiting-text.component';
import { BookingService } from '../booking/booking.service';
import { DiagWizardService } from '../diagnosis/diag-wizard.service';
import { BookingFlow } from '../flow/booking-flow';
import { BookingVisit } from '../flow/booking-visit';
import { StepCardComponent } from '../flow/step-card/step-card.component';
import type { StepName } from '../flow/step-names';
import { JobRequestService } from '../job-request.service';
import { LandingPageService } from '../landing-page/landing-page.service';
import { BookingPaymentService } from '../payment/booking-payment.service';
import { BookedVehicleService } from '../vehicle/booked-vehicle.service';
import { ProspectService } from '../zip/prospect.service';
import { ChosenTime } from '../schedule/chosen-time';
import { AddOnOffersService } from '../services/add-ons/add-on-offers.service';

/** The booking wizard: one step after the other, with the cart beside them. */
@Component({
  selector: 'app-dynamic-flow',
  imports: [
    BreadcrumbBarComponent,
    CartComponent,
    FullPageSpinnerComponent,
    StepCardComponent,
    WaitingTextComponent,
  ],
  templateUrl: './dynamic-flow.component.html',
  providers: [BookingFlow, BookingVisit, BookedVehicleService, BookingService, ChosenTime, DiagWizardService],
})
export class DynamicFlowComponent implements OnDestroy {
  /**
   * Not among the providers above, so this instance comes from outside the component and isn't
   * discarded with it. That is why `ngOnDestroy` resets it.
   */
  private readonly cart = inject(JobRequestService);
  private readonly userService = inject(UserService);
  private readonly payment = inject(BookingPaymentService);
  private readonly prospectService = inject(ProspectService);
  private readonly landingPageService = inject(LandingPageService);
  protected readonly flow = inject(BookingFlow);
  protected readonly visit = inject(BookingVisit);
  protected readonly chosenTime = inject(ChosenTime);
  protected readonly bookedVehicle = inject(BookedVehicleService);
  protected readonly addOns = inject(AddOnOffersService);
  /** The last step shows everything itself. */
  protected readonly showsCart = computed(() => this.flow.current() !== 'confirm');

  /** What decides which steps have something to choose from. */
  protected readonly isReady = signal(false);

  constructor() {
    describePage('Vidadi - Book');
    this.landingPageService.take();
    // A constructor can't wait, so the page is created while this may still be running, and
    // `isReady` tells when it is done.
    void this.start();
  }

  ngOnDestroy(): void {
    this.cart.reset();
  }

  private async start(): Promise<void> {
    // The payment methods are requested only after the reply about the user has come.
    if (this.flow.signedIn()) {
      await answerOf(this.userService.getUser());
      await this.payment.getPaymentMethods();
    } else {
      // Partners' links name the place, and their bookings have no step that asks for it.
      const { zip, prospectId } = this.userService.getCurrentUserData();
      // The steps differ between bookings, so the step is looked up by name instead of being
      // assumed.
      const asksForZip = this.flow.steps().some(({ name }) => name === 'zip');
      // Creates a prospect only if the place is known, no prospect exists yet and no step will ask
      // for the zip code. With a zip step in the flow, nothing is created here.
      if (zip && !prospectId && !asksForZip) await this.prospectService.createProspect(zip);
    }
    // Comes after both branches. If a visitor needs no prospect, nothing is awaited, and this is
    // already set when the constructor returns.
    this.isReady.set(true);
  }

  /** The crumbs' fragments are the names of the steps. */
  protected goTo(fragment: string): void {
    // The cast checks nothing at run time, so each crumb's fragment has to be spelled exactly like
    // its step.
    this.flow.goTo(fragment as StepName);
  }
}
