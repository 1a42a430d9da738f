import { inject, Service } from '@angular/core';
import { JOB_REQUEST_STATUS } from '../../../core/constants/jobs';
import { RESPONSE_CODE } from '../../../core/constants/response-code';
import { isAppointment } from '../../../core/jobs/job-request-state';
import { JobService } from '../../../core/jobs/job.service';
import { VisitErrands } from '../../../core/jobs/visit-errands';
import type { JobRequest } from '../../../core/records/job';
import { replyOf } from '../../../core/requests/reply-of';

const { CANCELLED, PENDING } = JOB_REQUEST_STATUS;

/** What a manager makes of a quote. */
export type Decision = typeof CANCELLED | typeof PENDING | typeof JOB_REQUEST_STATUS.SAVED;

export interface QuoteOutcome {
  readonly quote: JobRequest;
  /** None when it can't be found out what became of it. */
  readonly responseCode?: number;
  /** It has become one since the list was read, and stays. */
  readonly isAppointment?: boolean;
}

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
      return isHeld ? { quote, isAppointment: true } : { quote, responseCode };
    }
    const { jobRequest } = await replyOf(this.jobService.getJobRequest(body));
    if (jobRequest && isAppointment(jobRequest))
      return decision === PENDING
        ? { quote, responseCode: RESPONSE_CODE.SUCCESS }
        : { quote, isAppointment: true };
    const { responseCode } = await this.visitErrands.setStatus(quote, decision);
    return { quote, responseCode };
  }
}
