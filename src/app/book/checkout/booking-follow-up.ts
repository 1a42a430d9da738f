import { inject, Injectable } from '@angular/core';
import { JobService } from '../../core/jobs/job.service';
import { PartnerService } from '../../core/jobs/partner.service';
import type { ProcessedPhoto } from '../../core/records/photo';
import { answerOf, replyOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { purchaseOf } from '../../core/tracking/purchase';
import { UserService } from '../../core/user/user.service';
import { withPatience } from '../../platform/patience';
import { PhotoService } from '../../shared/photos/photo.service';
import { SnackBarService } from '../../shared/snack-bar/snack-bar.service';
import type { JobRequestDraft } from '../cart/job-request-draft';
import { BookingFlow } from '../pages/booking-flow';
import { BookingAnswers } from '../stored/booking-answers';
import { CartQuote, JobRequestService } from '../cart/job-request.service';

const COMPONENT = 'dynamic-flow';
/** How long `BookingFollowUp` waits for the photos of a new booking to be uploaded, in milliseconds. */
const PHOTO_TIME = 60_000;

/** What is being booked, as it was when the customer pressed the button. */
export interface BookedCart {
  readonly jobRequest: JobRequestDraft;
  readonly quote: CartQuote;
  readonly photos: readonly ProcessedPhoto[];
  readonly isCustomQuote: boolean;
  /** Staff has to price the booking first, or somebody has to approve it. */
  readonly needsQuote: boolean;
  readonly isPartnersInspection: boolean;
}

/**
 * Does what a booking needs beside its request: it uploads the photos, assigns the technician, saves the vehicle and tracks
 * the purchase.
 */
@Injectable()
export class BookingFollowUp {
  private readonly cart = inject(JobRequestService);
  private readonly answers = inject(BookingAnswers);
  private readonly flow = inject(BookingFlow);
  private readonly authService = inject(AuthService);
  private readonly userService = inject(UserService);
  private readonly jobService = inject(JobService);
  private readonly partnerService = inject(PartnerService);
  private readonly photoService = inject(PhotoService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly snackBar = inject(SnackBarService);

  /** Copies the cart: by the time of the reply it may hold another booking. */
  describe(): BookedCart {
    const isCustomQuote = this.cart.isCustomQuote();
    const services = this.cart.checkedServices();
    const isInspection = this.partnerService.thirdPartyUsedCarInspectionPresent(services);
    return {
      jobRequest: this.cart.jobRequest(),
      quote: this.cart.quote(),
      photos: this.answers.photos(),
      isCustomQuote,
      needsQuote: isCustomQuote || this.cart.approvalRequired(),
      isPartnersInspection: isInspection && this.answers.isSingleService(),
    };
  }

  /** To be called once the backend has taken the booking. Answers whether its photos are stored. */
  start(booked: BookedCart, jobRequestId: number): Promise<boolean> {
    this.recordBooking(booked, jobRequestId);
    void this.assignTechnician(booked, jobRequestId);
    if (booked.isPartnersInspection) void replyOf(this.jobService.assignPartnerJob({ id: jobRequestId }));
    return this.uploadPhotos(booked, jobRequestId);
  }

  /** To be called instead of `start` if the booking was found only later, while it is still in the cart. */
  startLate(jobRequestId: number): BookedCart {
    const booked = this.describe();
    this.cart.creditReferral(jobRequestId);
    void this.reportPhotos(this.start(booked, jobRequestId));
    return booked;
  }

  /** Saves what the customer has said about the vehicle while booking. The booking is valid without it. */
  async saveVehicle({ jobRequest: { vehicle } }: BookedCart): Promise<void> {
    const saved = this.userService.user().vehicles?.find(({ id }) => id === vehicle.id);
    const changed = { ...saved, ...this.answers.vehicleAnswers() };
    if (!saved || JSON.stringify(changed) === JSON.stringify(saved)) return;
    const { extraInfo: _, ...body } = changed;
    const isSaved = await answerOf(this.userService.updateVehicle(body, COMPONENT));
    if (isSaved) this.userService.showVehicle(changed);
  }

  /** Tells the customer if the photos could not be stored. The booking is valid without them. */
  async reportPhotos(areStored: Promise<boolean>): Promise<void> {
    const stillOpen = this.authService.watchSession();
    if (!(await areStored) && stillOpen())
      await this.flow.showMessage(
        'There was a problem uploading your photos. Please try again or give us a call if the problem persists.',
      );
  }

  /** Assigns the technician whom the customer has chosen. The booking is valid without this. */
  private async assignTechnician({ jobRequest }: BookedCart, jobRequestId: number): Promise<void> {
    const providerId = jobRequest.customerSelectedProviderId;
    if (!providerId) return;
    const isAssigned = await answerOf(this.userService.assignJob({ jobRequestId, providerId }, COMPONENT));
    if (isAssigned) this.snackBar.show('Successfully assigned mechanic for the job');
    else void this.flow.showMessage('Failed to assign mechanic for the job');
  }

  private async uploadPhotos({ photos, jobRequest }: BookedCart, jobRequestId: number): Promise<boolean> {
    const upload = this.photoService.uploadPhotosToAWS(photos, jobRequestId, jobRequest.vehicle.id ?? 0);
    return (await withPatience(upload, PHOTO_TIME))?.photoError === false;
  }

  private recordBooking({ jobRequest, quote, isCustomQuote }: BookedCart, id: number): void {
    const purchase = purchaseOf(id, { ...quote, services: jobRequest.services });
    const isNewUser = this.answers.isNewUser();
    this.eventTrackingService.logConversion(isNewUser, isCustomQuote, purchase, quote.total ?? 0, COMPONENT);
  }
}
