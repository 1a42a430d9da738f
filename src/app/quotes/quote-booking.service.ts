import { inject, Service } from '@angular/core';
import { USER_EVENT_TYPE } from '../core/constants/user-event-type';
import { JobService } from '../core/jobs/job.service';
import { Visits } from '../core/jobs/visits';
import type { JobRequest } from '../core/records/job';
import { codeOf, reasonFor } from '../core/requests/outcome';
import { EventTrackingService } from '../core/tracking/event-tracking.service';
import { purchaseOf, Sale } from '../core/tracking/purchase';
import { BookingRefusal, bookingRefusal } from '../shared/errors/booking-refusals';
import { changedQuote } from '../shared/errors/changed-quote';
import { SnackBarService } from '../shared/snack-bar/snack-bar.service';
import { missingDetail } from './missing-detail';
import { QuoteChoices } from './quote-choices';

const COMPONENT = 'location - confirm and book';

const notScheduled = { header: 'Uh oh!', message: "We couldn't schedule your service. Please try again!" };

/** Turns a request that has everything it needs into an appointment. */
@Service()
export class QuoteBookingService {
  private readonly visits = inject(Visits);
  private readonly choices = inject(QuoteChoices);
  private readonly jobService = inject(JobService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly snackBar = inject(SnackBarService);

  /** Books a quote with what the customer has chosen. Answers why there is no appointment, or null if there is one. */
  async book(
    quote: JobRequest,
    choice: Partial<JobRequest>,
    sale: Sale = quote,
    component = COMPONENT,
  ): Promise<BookingRefusal | null> {
    const { CLICK_BOOK_APPOINTMENT } = USER_EVENT_TYPE;
    this.eventTrackingService.trackClickEvent(component, 'click', CLICK_BOOK_APPOINTMENT);
    const outcome = await this.visits.book(quote, choice);
    if (outcome.is === 'outdated') return changedQuote[outcome.now];
    const body = { jobRequest: { ...quote, ...choice } };
    const logged = [this.jobService.updateJobRequest, body, codeOf(outcome)] as const;

    const missing = outcome.is === 'done' && missingDetail(outcome.answer);
    if (outcome.is === 'done' && !missing) {
      const purchase = purchaseOf(outcome.answer.jobRequestId, sale);
      this.eventTrackingService.logConversion(false, false, purchase, sale.total ?? 0, component);
      this.eventTrackingService.trackSuccessEvent(component, 'success', ...logged);
      this.snackBar.show('Your quote has been successfully scheduled.');
      return null;
    }
    this.eventTrackingService.trackErrorEvent(component, 'error', ...logged);
    if (missing) return { message: missing };
    const refusal = bookingRefusal(outcome);
    const { schedule } = this.choices.of(quote.id);
    if (refusal?.step === 'schedule') this.choices.store(quote.id, { takenTime: schedule?.startTime });
    return refusal ?? reasonFor(outcome, notScheduled);
  }
}
