import { JOB_REQUEST_STATUS } from '../../core/constants/jobs';
import type { JobRequest } from '../../core/records/job';

const { NEW, PENDING, PRICING, PENDING_APPROVAL, PENDING_PARTNER } = JOB_REQUEST_STATUS;

type State = Pick<JobRequest, 'status' | 'times' | 'fleet'>;

/** Staff still price it, or a partner has to take it. */
export const isPendingQuote = ({ status }: State) => status === PRICING || status === PENDING_PARTNER;

/** It has a price. What a customer has chosen a time for is an appointment; fleets confirm theirs first. */
export function isPricedQuote({ status, times, fleet }: State): boolean {
  if (status === PENDING) return !times?.length || !!fleet;
  return status === PENDING_APPROVAL || (status === NEW && !!fleet);
}
