import { JOB_REQUEST_STATUS } from '../../core/constants/jobs';
import type { JobRequest } from '../../core/records/job';

const { NEW, PENDING, PRICING, PENDING_APPROVAL, PENDING_PARTNER } = JOB_REQUEST_STATUS;

type State = Pick<JobRequest, 'status' | 'times' | 'fleet'>;

/** Staff are still working out the price, or a partner has yet to accept it. */
export const isPendingQuote = ({ status }: State) => status === PRICING || status === PENDING_PARTNER;

/** It has a price. With a chosen time it counts as an appointment, except for fleets, which confirm it first. */
export function isPricedQuote({ status, times, fleet }: State): boolean {
  if (status === PENDING) return !times?.length || !!fleet;
  return status === PENDING_APPROVAL || (status === NEW && !!fleet);
}
