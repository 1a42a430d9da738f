import { JOB_REQUEST_STATUS } from '../constants/jobs';
import type { JobRequest } from '../records/job';
import type { OutdatedBy } from '../requests/outcome';
import { timestampFromDate } from '../utilities/dates';

/** The fields of a job request that say how far it has come. The functions below read them. */
type State = Partial<Pick<JobRequest, 'status' | 'times' | 'fleet' | 'masterUserId' | 'approved'>>;

const { NEW, CLAIMED, PENDING, CANCELLED, PRICING, PENDING_APPROVAL, SAVED } = JOB_REQUEST_STATUS;

/** How far ahead an appointment has to be booked, in milliseconds. */
export const SHORTEST_NOTICE = 2_700_000;

export const isPendingApproval = ({ status }: State) => status === PENDING_APPROVAL;
export const isPricing = ({ status }: State) => status === PRICING;
export const isSaved = ({ status }: State) => status === SAVED;
export const isDenied = ({ status }: State) => status === CANCELLED;

/** The request has a price, and the customer still has to choose a time. */
export const isReadyToSchedule = ({ status, times }: State) =>
  status === PENDING || (status === NEW && !times?.length);

/** The request has a time, and a technician will come. */
export const isAppointment = ({ status, times }: Pick<State, 'status' | 'times'>) =>
  (status === NEW || status === CLAIMED) && !!times?.length;

/** A request of a fleet's master that nobody has approved yet. */
export const masterOwnedJRNeedsApproval = ({ fleet, masterUserId, approved }: State) =>
  !!fleet && masterUserId === 0 && !approved;

/** The time that was chosen for the request. */
export const startIn = ({ times }: State) => times?.[0]?.startDate;

/**
 * Answers how a request has changed since a page loaded it, or null if it hasn't. The status alone doesn't show that: a
 * fleet's request may be new and have a time before anybody has approved it.
 */
export function changeSince(shown: State, now: State): OutdatedBy | null {
  const hasMovedOn = now.status !== shown.status;
  const isApprovedSince = !!now.approved && !shown.approved;
  if (isAppointment(now) && (hasMovedOn || isApprovedSince || !isAppointment(shown))) return 'appointment';
  if (hasMovedOn) return isDenied(now) ? 'deleted' : 'changed';
  return startIn(now) === startIn(shown) ? null : 'changed';
}

/** Answers whether there is enough time left to send a technician. */
export function validateStartDate({ startDate }: { readonly startDate?: string }): boolean {
  return !!startDate && timestampFromDate(startDate) >= Date.now() + SHORTEST_NOTICE;
}
