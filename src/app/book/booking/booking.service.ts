import { DestroyRef, inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { ConstantsService } from '../../core/constants.service';
import { JobService } from '../../core/jobs/job.service';
import { PartnerService } from '../../core/jobs/partner.service';
import type { ProcessedPhoto } from '../../core/records/photo';
import { Outcome, reasonFor } from '../../core/requests/outcome';
import { answerOf, replyOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { purchaseOf } from '../../core/tracking/purchase';
import { UserService } from '../../core/user/user.service';
import { withPatience } from '../../core/utilities/patience';
import { QuotesService } from '../../quotes/quotes.service';
import { bookingRefusal } from '../../shared/errors/booking-refusals';
import { PhotoService } from '../../shared/photos/photo.service';
import { SnackBarService } from '../../shared/snack-bar/snack-bar.service';
import type { JobRequestDraft } from '../cart/job-request-draft';
import { AgreedPrice } from '../flow/agreed-price';
import { BookingFlow } from '../flow/booking-flow';
import type { StepOutcome } from '../flow/booking-step';
import { BookingVisit } from '../flow/booking-visit';
import { CartQuote, JobRequestService } from '../job-request.service';
import { LastBookingService } from '../last-booking.service';
import { SentBookings } from '../sent-bookings';

const COMPONENT = 'dynamic-flow';
/** How long photos may take, in milliseconds. */
const PHOTO_TIME = 60_000;
const FAILED = 'Something went wrong. Please try again or give us a call if the problem persists.';

/** What is being booked, as it was when the customer pressed the button. */
interface Booked {
  readonly jobRequest: JobRequestDraft;
  readonly quote: CartQuote;
  readonly photos: readonly ProcessedPhoto[];
  readonly isCustomQuote: boolean;
  /** Somebody has to price or to approve it first. */
  readonly needsQuote: boolean;
  readonly isPartnersInspection: boolean;
}

/** Books what is in the cart, does what follows from it, and leaves the page. */
@Injectable()
export class BookingService {
  private readonly cart = inject(JobRequestService);
  private readonly visit = inject(BookingVisit);
  private readonly flow = inject(BookingFlow);
  private readonly agreedPrice = inject(AgreedPrice);
  private readonly lastBooking = inject(LastBookingService);
  private readonly sentBookings = inject(SentBookings);
  private readonly router = inject(Router);
  private readonly authService = inject(AuthService);
  private readonly userService = inject(UserService);
  private readonly quotesService = inject(QuotesService);
  private readonly jobService = inject(JobService);
  private readonly partnerService = inject(PartnerService);
  private readonly photoService = inject(PhotoService);
  private readonly constantsService = inject(ConstantsService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly snackBar = inject(SnackBarService);
  private readonly destroyRef = inject(DestroyRef);

  /** Set once the backend has taken the booking: whatever fails afterwards, it is not sent again. */
  private destination = '';

  async book(): Promise<StepOutcome> {
    // Whoever has left the page may be filling the cart with something else.
    if (this.destroyRef.destroyed) return false;
    if (this.destination) return this.leave(this.destination);
    const services = this.cart.checkedServices();
    if (services.length === 0) return this.tell('Please select a service.');
    if (services.every(({ addon }) => addon))
      return this.tell('Please select at least one non-addon service.');
    // Without the customer's record, which may have failed to load at sign-in, nothing can be booked.
    await this.userService.settled();
    const vehicleIds = [this.cart.jobRequest().vehicle.id ?? 0];
    const mayBook = await this.lastBooking.mayBook(this.cart.id, vehicleIds, (id) => this.followLate(id));
    if (mayBook === 'start over') this.startOver();
    if (mayBook !== true) return false;
    // Both need the backend, and neither the other's answer.
    const former = this.sentBookings.idsOf(vehicleIds);
    if (!(await this.agreedPrice.holds()) || this.destroyRef.destroyed) return false;

    // By the time of the reply the customer may be somewhere else, and the cart hold another booking.
    const booked = this.inCart();
    const stillOpen = this.authService.watchSession();
    void this.saveVehicle(booked);
    const { id: cartId } = this.cart;
    const outcome = await this.cart.createJobRequest(former);
    if (!stillOpen()) return false;
    const jobRequestId = outcome.is === 'done' && outcome.answer.jobRequestId;
    if (!jobRequestId) return this.explain(outcome);

    const photos = this.follow(booked, jobRequestId);
    this.snackBar.show('Job Request booked successfully');
    if (!this.destroyRef.destroyed) {
      this.destination = destinationOf(booked);
      this.quotesService.quoteShowInstantQuoteMessage = booked.isCustomQuote;
      // The photos need the customer's session, which ends here.
      if (this.endsVisit()) await this.tellOfPhotos(photos);
      await this.leave(this.destination);
    }
    this.sentBookings.forget(cartId);
    if (stillOpen()) void this.tellOfPhotos(photos);
    return false;
  }

  /** The same for one that was found only later: what is in the cart is booked. */
  followLate(jobRequestId: number): void {
    const booked = this.inCart();
    this.destination = destinationOf(booked);
    this.cart.creditReferral(jobRequestId);
    void this.tellOfPhotos(this.follow(booked, jobRequestId));
  }

  /** Leads on to another booking. */
  startOver(): void {
    this.destination = '';
    this.flow.startOver();
  }

  /** Does what else a booking needs once the backend has taken it. Answers whether its photos are stored. */
  private follow(booked: Booked, jobRequestId: number): Promise<boolean> {
    this.recordBooking(booked, jobRequestId);
    void this.assignTechnician(booked, jobRequestId);
    if (booked.isPartnersInspection) void replyOf(this.jobService.assignPartnerJob({ id: jobRequestId }));
    return this.uploadPhotos(booked, jobRequestId);
  }

  private inCart(): Booked {
    const isCustomQuote = this.cart.isCustomQuote();
    const services = this.cart.checkedServices();
    const isInspection = this.partnerService.thirdPartyUsedCarInspectionPresent(services);
    return {
      jobRequest: this.cart.jobRequest(),
      quote: this.cart.quote(),
      photos: this.visit.photos(),
      isCustomQuote,
      needsQuote: isCustomQuote || this.cart.approvalRequired(),
      isPartnersInspection: isInspection && this.visit.isSingleService(),
    };
  }

  private explain(outcome: Outcome<unknown>): Promise<false> | StepOutcome {
    if (!this.destroyRef.destroyed)
      return bookingRefusal(outcome) ?? this.tell(reasonFor(outcome, { message: FAILED }).message);
    // On another page `AskOnce` tells it as well, and the later message takes the place of the former. Those who are back
    // on this page read only this one.
    if (outcome.is !== 'unknown')
      this.snackBar.show('Your last booking was not made. Please book it again.', 15);
    return false;
  }

  /** What the customer has said about the vehicle on the way. The booking stands without them. */
  private async saveVehicle({ jobRequest: { vehicle } }: Booked): Promise<void> {
    const saved = this.userService.user().vehicles?.find(({ id }) => id === vehicle.id);
    const changed = { ...saved, ...this.visit.vehicleAnswers() };
    if (!saved || JSON.stringify(changed) === JSON.stringify(saved)) return;
    const { extraInfo: _, ...body } = changed;
    const isSaved = await answerOf(this.userService.updateVehicle(body, COMPONENT));
    if (isSaved) this.userService.keepVehicle(changed);
  }

  /** Nobody waits for it: the booking stands without the technician who was asked for. */
  private async assignTechnician({ jobRequest }: Booked, jobRequestId: number): Promise<void> {
    const providerId = jobRequest.customerSelectedProviderId;
    if (!providerId) return;
    const isAssigned = await answerOf(this.userService.assignJob({ jobRequestId, providerId }, COMPONENT));
    if (isAssigned) this.snackBar.show('Successfully assigned mechanic for the job');
    else void this.flow.tell('Failed to assign mechanic for the job');
  }

  private async uploadPhotos({ photos, jobRequest }: Booked, jobRequestId: number): Promise<boolean> {
    const upload = this.photoService.uploadPhotosToAWS(photos, jobRequestId, jobRequest.vehicle.id ?? 0);
    return (await withPatience(upload, PHOTO_TIME))?.photoError === false;
  }

  /** The booking stands without them. */
  private async tellOfPhotos(areStored: Promise<boolean>): Promise<void> {
    const stillOpen = this.authService.watchSession();
    if (!(await areStored) && stillOpen())
      await this.flow.tell(
        'There was a problem uploading your photos. Please try again or give us a call if the problem persists.',
      );
  }

  private recordBooking({ jobRequest, quote, isCustomQuote }: Booked, id: number): void {
    const purchase = purchaseOf(id, { ...quote, services: jobRequest.services });
    const isNewUser = this.visit.isNewUser();
    this.eventTrackingService.logConversion(isNewUser, isCustomQuote, purchase, quote.total ?? 0, COMPONENT);
  }

  /** On a device that many people use. */
  private endsVisit(): boolean {
    return !!this.constantsService.getAppConstants().autoLogout;
  }

  private async leave(destination: string): Promise<false> {
    if (!this.endsVisit()) {
      await this.router.navigateByUrl(destination);
      return false;
    }
    this.userService.logout();
    // By way of another page: this one may have that address already, and would stay with all that was entered.
    await this.router.navigateByUrl('/', { skipLocationChange: true });
    await this.router.navigateByUrl('/book/newuser');
    return false;
  }

  private async tell(message: string): Promise<false> {
    // On the way to the login, say, nobody can do anything about it.
    if (!this.router.currentNavigation()) await this.flow.tell(message);
    return false;
  }
}

const destinationOf = ({ needsQuote }: Booked) => (needsQuote ? '/quotes' : '/appointments');
