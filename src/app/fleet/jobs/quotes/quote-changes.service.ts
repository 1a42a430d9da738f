import { inject, Service } from '@angular/core';
import { JOB_REQUEST_STATUS } from '../../../core/constants/jobs';
import { RESPONSE_CODE } from '../../../core/constants/response-code';
import { isAppointment, isDenied } from '../../../core/jobs/job-request-state';
import { JobService } from '../../../core/jobs/job.service';
import { VisitErrands } from '../../../core/jobs/visit-errands';
import type { JobRequest } from '../../../core/records/job';
import { replyOf } from '../../../core/requests/reply-of';
import type { ErrorRecord } from '../../../shared/errors/error-record';

const { CANCELLED, PENDING } = JOB_REQUEST_STATUS;

/** What a manager makes of a quote. */
export type Decision = typeof CANCELLED | typeof PENDING | typeof JOB_REQUEST_STATUS.SAVED;

export interface QuoteOutcome {
  readonly quote: JobRequest;
  /** None when it can't be found out what became of it. */
  readonly responseCode?: number;
  /** What it has become since the list was read, and stays. */
  readonly now?: 'appointment' | 'denied';
}

/** Names quotes that an old list still offers. */
export const settledByNow = (ids: readonly number[], now: QuoteOutcome['now']): ErrorRecord => ({
  header: 'Oops!',
  message:
    now === 'denied'
      ? `Denied by now: quote ${ids.join(', ')}.`
      : `Appointments by now: quote ${ids.join(', ')}. You can see and cancel them among your appointments.`,
});

/** Decides on quotes, on each only once, also when the reply gets lost. */
@Service()
export class QuoteChangesService {
  private readonly jobService = inject(JobService);
  private readonly visitErrands = inject(VisitErrands);

  decide(quotes: readonly JobRequest[], decision: Decision): Promise<readonly QuoteOutcome[]> {
    return Promise.all(quotes.map((quote) => this.decideOn(quote, decision)));
  }

  private async decideOn(quote: JobRequest, decision: Decision): Promise<QuoteOutcome> {
    const body = { jobRequestId: quote.id };
    if (decision === CANCELLED) {
      const { responseCode, isHeld } = await this.visitErrands.deleteQuote(body);
      return isHeld ? { quote, now: 'appointment' } : { quote, responseCode };
    }
    const { jobRequest } = await replyOf(this.jobService.getJobRequest(body));
    if (jobRequest && isAppointment(jobRequest))
      return decision === PENDING
        ? { quote, responseCode: RESPONSE_CODE.SUCCESS }
        : { quote, now: 'appointment' };
    if (jobRequest && isDenied(jobRequest)) return { quote, now: 'denied' };
    const { responseCode } = await this.visitErrands.setStatus(quote, decision);
    return { quote, responseCode };
  }
}
