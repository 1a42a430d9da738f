import { DestroyRef, inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { ConstantsService } from '../../core/constants.service';
import { JobService } from '../../core/jobs/job.service';
import { PartnerService } from '../../core/jobs/partner.service';
import type { ProcessedPhoto } from '../../core/records/photo';
import { saidAbout } from '../../core/records/same-car';
import { Outcome, reasonFor } from '../../core/requests/outcome';
import { answerOf, replyOf } from '../../core/requests/reply-of';
import { hasAll } from '../../core/requests/save-changes';
import { AuthService } from '../../core/session/auth.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { purchaseOf } from '../../core/tracking/purchase';
import { UserService } from '../../core/user/user.service';
import { QuotesService } from '../../quotes/quotes.service';
import { openErrorDialog } from '../../shared/dialogs/error-dialog';
import { BookingRefusal, bookingRefusal } from '../../shared/errors/booking-refusals';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { PhotoService } from '../../shared/photos/photo.service';
import { SnackBarService } from '../../shared/snack-bar/snack-bar.service';
import type { JobRequestDraft } from '../cart/job-request-draft';
import { CartQuote, JobRequestService } from '../cart/job-request.service';
import { BookingAnswers } from '../stored/booking-answers';
import { BookingPaymentService } from '../steps/payment/booking-payment.service';
import { AgreedPrice } from './agreed-price';
import { LastBooking } from './last-booking';
import { SentBookings } from './sent-bookings';

const COMPONENT = 'dynamic-flow';
const FAILED = 'Something went wrong. Please try again or give us a call if the problem persists.';

/** What is being booked, as it was when the customer pressed the button. */
interface BookedCart {
  readonly jobRequest: JobRequestDraft;
  readonly quote: CartQuote;
  readonly photos: readonly ProcessedPhoto[];
  readonly isCustomQuote: boolean;
  readonly isPartnersInspection: boolean;
  /** The page that shows the booking. */
  readonly address: '/quotes' | '/appointments';
}

/**
 * What the page has to do after `Checkout.book`: show why the booking was refused, or begin another one. False if there
 * is nothing to do, because the customer has read a message already, or is leaving.
 */
export type CheckoutResult = BookingRefusal | 'start over' | false;

/** Books what is in the cart, does what follows from it, and leaves the page. */
@Injectable()
export class Checkout {
  private readonly cart = inject(JobRequestService);
  private readonly answers = inject(BookingAnswers);
  private readonly agreedPrice = inject(AgreedPrice);
  private readonly payment = inject(BookingPaymentService);
  private readonly lastBooking = inject(LastBooking);
  private readonly sentBookings = inject(SentBookings);
  private readonly router = inject(Router);
  private readonly authService = inject(AuthService);
  private readonly userService = inject(UserService);
  private readonly jobService = inject(JobService);
  private readonly partnerService = inject(PartnerService);
  private readonly photoService = inject(PhotoService);
  private readonly quotesService = inject(QuotesService);
  private readonly constantsService = inject(ConstantsService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly snackBar = inject(SnackBarService);
  private readonly modal = inject(VidadiModalService);
  private readonly destroyRef = inject(DestroyRef);

  /**
   * The page that follows the booking. It is set once the backend has taken the booking. From then on, the booking is
   * not sent again, whatever fails.
   */
  private destination = '';

  async book(): Promise<CheckoutResult> {
    // A customer who has left the page may be filling the cart for another booking.
    if (this.destroyRef.destroyed) return false;
    if (this.destination) return this.leave(this.destination);
    const services = this.cart.checkedServices();
    if (services.length === 0) return this.showMessage('Please select a service.');
    if (services.every(({ addon }) => addon))
      return this.showMessage('Please select at least one non-addon service.');
    // Without the customer's record, which may have failed to load at sign-in, nothing can be booked.
    await this.userService.settled();
    const vehicleIds = [this.cart.jobRequest().vehicle.id ?? 0];
    const mayBook = await this.lastBooking.mayBook(this.cart.id, vehicleIds, (id) => {
      this.destination = this.followLate(id);
    });
    if (mayBook === 'start over') this.destination = '';
    if (mayBook !== true) return mayBook;
    // The former requests and the default card are loaded while the price is being confirmed.
    const former = this.sentBookings.requestIdsOf(vehicleIds);
    const card = this.payment.confirmDefault();
    if (!(await this.agreedPrice.holds())) return false;
    await card;
    if (this.destroyRef.destroyed) return false;

    // By the time of the reply, the customer may be on another page, and the cart may hold another booking.
    const booked = this.describeCart();
    const stillOpen = this.authService.watchSession();
    void this.saveVehicle(booked);
    const { id: cartId } = this.cart;
    const outcome = await this.cart.createJobRequest(former);
    if (!stillOpen()) return false;
    const jobRequestId = outcome.is === 'done' && outcome.answer.jobRequestId;
    if (!jobRequestId) return this.explain(outcome);

    const photosAreStored = this.follow(booked, jobRequestId);
    this.snackBar.show('Job Request booked successfully');
    if (!this.destroyRef.destroyed) {
      this.destination = booked.address;
      this.quotesService.quoteShowInstantQuoteMessage = booked.isCustomQuote;
      // The photos are uploaded in the customer's session, which ends below.
      if (this.signsOut()) await this.reportPhotos(photosAreStored);
      await this.leave(this.destination);
    }
    this.sentBookings.settle(cartId);
    if (stillOpen()) void this.reportPhotos(photosAreStored);
    return false;
  }

  /**
   * Does what follows from a booking that was found only later, while it is still in the cart. Returns the address of
   * the page that shows it.
   */
  followLate(jobRequestId: number): string {
    const booked = this.describeCart();
    this.cart.creditReferral(jobRequestId);
    void this.reportPhotos(this.follow(booked, jobRequestId));
    return booked.address;
  }

  private describeCart(): BookedCart {
    const isCustomQuote = this.cart.isCustomQuote();
    const services = this.cart.checkedServices();
    const isInspection = this.partnerService.thirdPartyUsedCarInspectionPresent(services);
    return {
      jobRequest: this.cart.jobRequest(),
      quote: this.cart.quote(),
      photos: this.answers.photos(),
      isCustomQuote,
      isPartnersInspection: isInspection && this.answers.isSingleService(),
      address: this.cart.hasTime() ? '/appointments' : '/quotes',
    };
  }

  /** Does what a new booking needs beside its request. Returns whether its photos are stored. */
  private follow(booked: BookedCart, jobRequestId: number): Promise<boolean> {
    this.recordBooking(booked, jobRequestId);
    void this.assignTechnician(booked, jobRequestId);
    if (booked.isPartnersInspection) void replyOf(this.jobService.assignPartnerJob({ id: jobRequestId }));
    return this.uploadPhotos(booked, jobRequestId);
  }

  /** Saves what the customer has said about the vehicle while booking. The booking is valid without it. */
  private async saveVehicle({ jobRequest: { vehicle } }: BookedCart): Promise<void> {
    const saved = this.userService.user().vehicles?.find(({ id }) => id === vehicle.id);
    const said = saidAbout(this.answers.saidAboutCars(), vehicle);
    if (!saved || hasAll(saved, said)) return;
    const outcome = await this.userService.saveVehicle(saved, said, COMPONENT);
    if (outcome.is === 'done') this.userService.showVehicle(outcome.answer);
  }

  private recordBooking({ jobRequest, quote, isCustomQuote }: BookedCart, id: number): void {
    const purchase = purchaseOf(id, { ...quote, services: jobRequest.services });
    const isNewUser = this.answers.isNewUser();
    this.eventTrackingService.logConversion(isNewUser, isCustomQuote, purchase, quote.total ?? 0, COMPONENT);
  }

  /** Assigns the technician whom the customer has chosen. The booking is valid without this. */
  private async assignTechnician({ jobRequest }: BookedCart, jobRequestId: number): Promise<void> {
    const providerId = jobRequest.customerSelectedProviderId;
    if (!providerId) return;
    const isAssigned = await answerOf(this.userService.assignJob({ jobRequestId, providerId }, COMPONENT));
    if (isAssigned) this.snackBar.show('Successfully assigned mechanic for the job');
    else void this.openError('Failed to assign mechanic for the job');
  }

  private async uploadPhotos({ photos, jobRequest }: BookedCart, jobRequestId: number): Promise<boolean> {
    const vehicleId = jobRequest.vehicle.id ?? 0;
    return !(await this.photoService.uploadPhotosToAWS(photos, jobRequestId, vehicleId)).photoError;
  }

  /** Tells the customer if the photos could not be stored. The booking is valid without them. */
  private async reportPhotos(areStored: Promise<boolean>): Promise<void> {
    const stillOpen = this.authService.watchSession();
    if (!(await areStored) && stillOpen())
      await this.openError(
        'There was a problem uploading your photos. Please try again or give us a call if the problem persists.',
      );
  }

  private explain(outcome: Outcome<unknown>): Promise<false> | BookingRefusal | false {
    if (!this.destroyRef.destroyed)
      return bookingRefusal(outcome) ?? this.showMessage(reasonFor(outcome, { message: FAILED }).message);
    // The customer has left this page. On other pages `AskOnce` reports the failure as well, and this message replaces
    // that one. A customer who has come back to this page reads only this message.
    if (outcome.is !== 'unknown')
      this.snackBar.show('Your last booking was not made. Please book it again.', 15);
    return false;
  }

  /** Whether the customer is signed out after the booking, as on a device that many people use. */
  private signsOut(): boolean {
    return !!this.constantsService.getAppConstants().autoLogout;
  }

  private async leave(destination: string): Promise<false> {
    if (!this.signsOut()) {
      await this.router.navigateByUrl(destination);
      return false;
    }
    this.userService.logout();
    // The client opens another page first. If "/book/newuser" is open already, the router would otherwise do nothing,
    // and the page would still show everything that was entered.
    await this.router.navigateByUrl('/', { skipLocationChange: true });
    await this.router.navigateByUrl('/book/newuser');
    return false;
  }

  private async showMessage(message = ''): Promise<false> {
    // A customer who is leaving the page, for instance to sign in, can do nothing about the problem.
    if (!this.router.currentNavigation()) await this.openError(message);
    return false;
  }

  private openError(message: string): Promise<unknown> {
    return openErrorDialog(this.modal, { header: 'Error', message });
  }
}
