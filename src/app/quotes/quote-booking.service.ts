import { inject, Service } from '@angular/core';
import { JOB_REQUEST_STATUS } from '../core/constants/jobs';
import { RESPONSE_CODE } from '../core/constants/response-code';
import { USER_EVENT_TYPE } from '../core/constants/user-event-type';
import { JobService } from '../core/jobs/job.service';
import { VisitErrands } from '../core/jobs/visit-errands';
import type { JobRequest } from '../core/records/job';
import { reasonFor } from '../core/requests/errands';
import { EventTrackingService } from '../core/tracking/event-tracking.service';
import { purchaseOf, Sale } from '../core/tracking/purchase';
import type { ErrorRecord } from '../shared/errors/error-record';
import { SnackBarService } from '../shared/snack-bar/snack-bar.service';
import { missingDetail } from './missing-detail';

const COMPONENT = 'location - confirm and book';

/** The time has gone to somebody else: the customer has to choose another one. */
export const timeIsGone: ErrorRecord = {
  header: 'Bummer!',
  message: 'Your chosen time is no longer available. Please pick a time and try again.',
};

/** What an old list still takes for a quote. */
export const isBookedAlready: ErrorRecord = {
  message: 'This quote is an appointment by now. You can see, change and cancel it among your appointments.',
};

export const isDeleted: ErrorRecord = {
  message: 'This quote was deleted meanwhile. Please request a new one.',
};

/** Makes an appointment of a request that has everything it needs. */
@Service()
export class QuoteBookingService {
  private readonly visitErrands = inject(VisitErrands);
  private readonly jobService = inject(JobService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly snackBar = inject(SnackBarService);

  /** Answers why there is no appointment, or null when there is one. */
  async book(
    jobRequest: JobRequest,
    sale: Sale = jobRequest,
    component = COMPONENT,
  ): Promise<ErrorRecord | null> {
    const { CLICK_BOOK_APPOINTMENT } = USER_EVENT_TYPE;
    this.eventTrackingService.trackClickEvent(component, 'click', CLICK_BOOK_APPOINTMENT);
    const body = { jobRequest };
    const reply = await this.visitErrands.bookRequest(body);
    const { responseCode, jobRequestStatus, status, jobRequestId } = reply;
    if (reply.isHeld) return jobRequestStatus === JOB_REQUEST_STATUS.CANCELLED ? isDeleted : isBookedAlready;
    const outcome = [this.jobService.updateJobRequest, body, responseCode] as const;

    // An appointment stands, whatever else we would like to know.
    const missing = jobRequestStatus === JOB_REQUEST_STATUS.NEW ? undefined : missingDetail(status);
    if (responseCode === RESPONSE_CODE.SUCCESS && !missing) {
      const purchase = purchaseOf(jobRequestId, sale);
      this.eventTrackingService.logConversion(false, false, purchase, sale.total ?? 0, component);
      this.eventTrackingService.trackSuccessEvent(component, 'success', ...outcome);
      this.snackBar.show('Your quote has been successfully scheduled.');
      return null;
    }
    this.eventTrackingService.trackErrorEvent(component, 'error', ...outcome);
    if (responseCode === RESPONSE_CODE.NO_AVAILABILITY) return timeIsGone;
    if (missing) return { message: missing };
    return reasonFor(reply, {
      header: 'Uh oh!',
      message: "We couldn't schedule your service. Please try again!",
    });
  }
}
