import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { ConstantsService } from '../../core/constants.service';
import { PartnerService } from '../../core/jobs/partner.service';
import { answerOf } from '../../core/requests/reply-of';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { QuotesService } from '../../quotes/quotes.service';
import { PhotoService } from '../../shared/photos/photo.service';
import { SnackBarService } from '../../shared/snack-bar/snack-bar.service';
import { BookingFlow } from '../flow/booking-flow';
import type { StepOutcome } from '../flow/booking-step';
import { BookingVisit } from '../flow/booking-visit';
import { JobRequestService } from '../job-request.service';

const COMPONENT = 'dynamic-flow';

/** Where the customer finds what was booked. */
type Destination = '/appointments' | '/quotes';

/** Books what is in the cart, does what follows from it, and leaves the page. */
@Injectable()
export class BookingService {
  private readonly cart = inject(JobRequestService);
  private readonly visit = inject(BookingVisit);
  private readonly flow = inject(BookingFlow);
  private readonly router = inject(Router);
  private readonly userService = inject(UserService);
  private readonly quotesService = inject(QuotesService);
  private readonly partnerService = inject(PartnerService);
  private readonly photoService = inject(PhotoService);
  private readonly constantsService = inject(ConstantsService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly snackBar = inject(SnackBarService);

  /** Set once the backend has taken the booking: whatever fails afterwards, it is not sent again. */
  private destination: Destination | null = null;

  async book(): Promise<StepOutcome> {
    if (this.destination) return this.leave(this.destination);
    if (this.cart.checkedServices().length === 0) return this.tell('Please select a service.');

    const { responseCode, jobRequestId } = await this.cart.createJobRequest();
    if (responseCode === RESPONSE_CODE.NO_AVAILABILITY)
      return {
        step: 'schedule',
        header: 'Bummer!',
        message: 'Your chosen time is no longer available. Please go back and pick another time.',
      };
    if (responseCode !== RESPONSE_CODE.SUCCESS || !jobRequestId)
      return this.tell('Something went wrong. Please try again or give us a call if the problem persists.');

    this.destination =
      this.cart.isCustomQuote() || this.cart.approvalRequired() ? '/quotes' : '/appointments';
    this.quotesService.quoteShowInstantQuoteMessage = this.cart.isCustomQuote();
    void this.assignTechnician(jobRequestId);
    const inspects = this.partnerService.thirdPartyUsedCarInspectionPresent(this.cart.checkedServices());
    if (inspects && this.visit.isSingleService()) void this.cart.assignPartnerJob(jobRequestId);
    await this.finish(jobRequestId);
    return this.leave(this.destination);
  }

  /** Nobody waits for it: the booking stands without the technician who was asked for. */
  private async assignTechnician(jobRequestId: number): Promise<void> {
    const providerId = this.cart.jobRequest().customerSelectedProviderId;
    if (!providerId) return;
    const isAssigned = await answerOf(this.userService.assignJob({ jobRequestId, providerId }, COMPONENT));
    if (isAssigned) this.snackBar.show('Successfully assigned mechanic for the job');
    else void this.flow.tell('Failed to assign mechanic for the job');
  }

  private async finish(jobRequestId: number): Promise<void> {
    const vehicleId = this.cart.jobRequest().vehicle.id ?? 0;
    const { photoError } = await this.photoService.uploadPhotosToAWS(
      this.visit.photos(),
      jobRequestId,
      vehicleId,
    );
    if (photoError) {
      await this.flow.tell(
        'There was a problem uploading your photos. Please try again or give us a call if the problem persists.',
      );
      return;
    }
    this.eventTrackingService.logConversion(
      this.visit.isNewUser(),
      this.cart.isCustomQuote(),
      this.cart.getPurchaseEcommerce(),
      this.cart.quote().total ?? 0,
      COMPONENT,
    );
    this.snackBar.show('Job Request booked successfully');
  }

  private async leave(destination: Destination): Promise<false> {
    if (!this.constantsService.getAppConstants().autoLogout) {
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
    await this.flow.tell(message);
    return false;
  }
}
