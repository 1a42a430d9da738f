import { inject, Service } from '@angular/core';
import { RESPONSE_CODE } from '../core/constants/response-code';
import { USER_EVENT_TYPE } from '../core/constants/user-event-type';
import { JobService } from '../core/jobs/job.service';
import type { JobRequest } from '../core/records/job';
import { replyOf } from '../core/requests/reply-of';
import { EventTrackingService } from '../core/tracking/event-tracking.service';
import type { ErrorRecord } from '../shared/errors/error-record';
import { EcommerceProductsPipe } from '../shared/pipes/ecommerce-products.pipe';
import { SnackBarService } from '../shared/snack-bar/snack-bar.service';
import { missingDetail } from './missing-detail';

const COMPONENT = 'location - confirm and book';

/** The time has gone to somebody else: the customer has to choose another one. */
export const timeIsGone: ErrorRecord = {
  header: 'Bummer!',
  message: 'Your chosen time is no longer available. Please pick a time and try again.',
};

/** Makes an appointment of a request that has everything it needs. */
@Service()
export class QuoteBookingService {
  private readonly jobService = inject(JobService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly ecommerceProducts = inject(EcommerceProductsPipe);
  private readonly snackBar = inject(SnackBarService);

  /** Answers why there is no appointment, or null when there is one. */
  async book(jobRequest: JobRequest): Promise<ErrorRecord | null> {
    const { UPDATE_JOB_REQUEST, CLICK_BOOK_APPOINTMENT } = USER_EVENT_TYPE;
    this.eventTrackingService.trackClickEvent(COMPONENT, 'click', CLICK_BOOK_APPOINTMENT);
    const body = { jobRequest };
    const { responseCode, status, jobRequestId } = await replyOf(this.jobService.updateJobRequest(body));
    const outcome = [UPDATE_JOB_REQUEST, '/job/updatejobrequest', body, responseCode] as const;

    const missing = missingDetail(status);
    if (responseCode === RESPONSE_CODE.SUCCESS && !missing) {
      this.logPurchase(jobRequest, jobRequestId);
      this.eventTrackingService.trackSuccessEvent(COMPONENT, 'success', ...outcome);
      this.snackBar.show('Your quote has been successfully scheduled.');
      return null;
    }
    this.eventTrackingService.trackErrorEvent(COMPONENT, 'error', ...outcome);
    if (responseCode === RESPONSE_CODE.NO_AVAILABILITY) return timeIsGone;
    if (missing) return { message: missing };
    return { header: 'Uh oh!', message: "We couldn't schedule your service. Please try again!" };
  }

  private logPurchase({ total: revenue, tax, services }: JobRequest, id: number | undefined): void {
    const products = this.ecommerceProducts.transform(services);
    const ecommerce = { purchase: { actionField: { id, revenue, tax }, products } };
    this.eventTrackingService.logConversion(false, false, ecommerce, revenue ?? 0, COMPONENT);
  }
}
