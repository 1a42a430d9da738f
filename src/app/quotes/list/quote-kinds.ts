import { JOB_REQUEST_STATUS } from '../../core/constants/jobs';
import type { JobRequest } from '../../core/records/job';

const { NEW, PENDING, PRICING, PENDING_APPROVAL, PENDING_PARTNER } = JOB_REQUEST_STATUS;

type State = Pick<JobRequest, 'status' | 'times' | 'fleet'>;

/** Returns whether a request has no price yet: staff are still working it out, or a partner has not accepted it yet. */
export const isPendingQuote = ({ status }: State) => status === PRICING || status === PENDING_PARTNER;

/**
 * Returns whether a request has a price and is still a quote. If a time is chosen, it counts as an appointment, except
 * for fleets, which confirm it first.
 */
export function isPricedQuote({ status, times, fleet }: State): boolean {
  if (status === PENDING) return !times?.length || !!fleet;
  return status === PENDING_APPROVAL || (status === NEW && !!fleet);
}
