import type { QuoteOf } from '../../core/jobs/job.service';
import { JOB_STATUS } from '../../core/constants/jobs';
import type { Job, JobRequest } from '../../core/records/job';

/** A job, or a request that a list shows among the jobs. */
export type PricedJob = JobRequest & Partial<Pick<Job, 'jobRequestId'>> & { readonly jobId?: number };

export interface PriceSubject {
  readonly quoteOf: QuoteOf;
  readonly jobRequestId?: number;
  /** The request itself, if there is no job yet. */
  readonly request?: JobRequest;
}

/** Finds out what the price is for. A request has neither the id of a job nor the id of another request. */
export function priceSubject(job?: PricedJob | null, jobRequest?: JobRequest | null): PriceSubject {
  const request = jobRequest ?? (job?.id && !job.jobRequestId && !job.jobId ? job : null);
  if (request) return { quoteOf: { jobRequestId: request.id }, jobRequestId: request.id, request };
  return { quoteOf: { jobId: job?.id }, jobRequestId: job?.jobRequestId };
}

/** Whether the job is finished. Then it has a receipt instead of a price breakdown. */
export function hasReceipt(job?: PricedJob | null): job is PricedJob {
  return job?.status === JOB_STATUS.COMPLETE && !priceSubject(job).request;
}
