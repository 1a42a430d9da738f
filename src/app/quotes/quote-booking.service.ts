import { inject, Service } from '@angular/core';
import { USER_EVENT_TYPE } from '../core/constants/user-event-type';
import { JobService, UpdatedJobRequest } from '../core/jobs/job.service';
import { SeenPrice, Visits } from '../core/jobs/visits';
import type { JobRequest } from '../core/records/job';
import type { Quote } from '../core/records/quote';
import { codeOf, reasonFor } from '../core/requests/outcome';
import { EventTrackingService } from '../core/tracking/event-tracking.service';
import { purchaseOf, Sale } from '../core/tracking/purchase';
import { BookingRefusal, bookingRefusal } from '../shared/errors/booking-refusals';
import { amountFrom, amountText, cents } from '../core/utilities/money';
import { changedQuote } from '../shared/errors/changed-quote';
import { SnackBarService } from '../shared/snack-bar/snack-bar.service';
import { missingDetail } from './missing-detail';
import { QuoteChoices } from './quote-choices';

const COMPONENT = 'location - confirm and book';

const SCHEDULED = 'Your quote has been successfully scheduled.';
const notScheduled = { header: 'Uh oh!', message: "We couldn't schedule your service. Please try again!" };

/** Why a quote has not become an appointment. */
export interface QuoteRefusal extends BookingRefusal {
  /** The quote and its price as they are now, if the customer has seen something else. */
  readonly present?: { readonly quote: JobRequest; readonly price?: Quote };
}

interface BookingDetails {
  /** The price that the customer has seen, if it is not the one in the quote's record. */
  readonly price?: SeenPrice;
  readonly sale?: Sale;
  /** The page's name in the log. */
  readonly component?: string;
}

/** Turns a request that has everything it needs into an appointment. */
@Service()
export class QuoteBookingService {
  private readonly visits = inject(Visits);
  private readonly choices = inject(QuoteChoices);
  private readonly jobService = inject(JobService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly snackBar = inject(SnackBarService);

  /** Books a quote with what the customer has chosen. Returns why there is no appointment, or null if there is one. */
  async book(
    quote: JobRequest,
    choice: Partial<JobRequest>,
    { price, sale = quote, component = COMPONENT }: BookingDetails = {},
  ): Promise<QuoteRefusal | null> {
    const { CLICK_BOOK_APPOINTMENT } = USER_EVENT_TYPE;
    this.eventTrackingService.trackClickEvent(component, 'click', CLICK_BOOK_APPOINTMENT);
    const outcome = await this.visits.book(quote, choice, price);
    if (outcome.is === 'outdated') {
      const refusal = changedQuote[outcome.now];
      if (outcome.now !== 'changed') return refusal;
      return { ...refusal, present: { quote: outcome.visit, price: outcome.quote } };
    }
    const body = { jobRequest: { ...quote, ...choice } };
    const logged = [this.jobService.updateJobRequest, body, codeOf(outcome)] as const;

    const missing = outcome.is === 'done' && missingDetail(outcome.answer);
    if (outcome.is === 'done' && !missing) {
      const purchase = purchaseOf(outcome.answer.jobRequestId, sale);
      this.eventTrackingService.logConversion(false, false, purchase, sale.total ?? 0, component);
      this.eventTrackingService.trackSuccessEvent(component, 'success', ...logged);
      const isElsewhere = !!choice.locationId && choice.locationId !== quote.locationId;
      const newTotal = isElsewhere && newTotalOf(outcome.answer, price?.quote ?? sale);
      if (newTotal) this.snackBar.show(`${SCHEDULED} ${newTotal}`, 15);
      else this.snackBar.show(SCHEDULED);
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

/** The price depends on the place, and the backend works it out only with the booking. */
function newTotalOf({ jobRequest }: UpdatedJobRequest, shown: Pick<Quote, 'total'>): string | null {
  const [seen, total] = [shown.total, jobRequest?.total].map(amountFrom);
  if (!seen || !total || cents(seen) === cents(total)) return null;
  return `At this place your total is $${amountText(total)}, not $${amountText(seen)}.`;
}
