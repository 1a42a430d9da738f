import { JOB_REQUEST_STATUS, JOB_STATUS } from '../constants/jobs';
import { isActive, isJob, JobRequest, Visit } from '../records/job';
import type { OutdatedBy } from '../requests/outcome';
import { timestampFromDate } from '../utilities/dates';
import { hasSameTerms, VisitTerms } from './terms';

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
 * Returns how a quote has changed since a page showed it, or null if people see the same as then. The status alone
 * doesn't show that: a fleet's request may be new and have a time before anybody has approved it. What is in `choice` is
 * being chosen now, so it doesn't matter what the records say about it.
 */
export function changeSince(
  shown: State & VisitTerms,
  now: State & VisitTerms,
  choice: VisitTerms = {},
): OutdatedBy | null {
  const isReady = isReadyToSchedule(shown) && isReadyToSchedule(now);
  const hasMovedOn = now.status !== shown.status && !isReady;
  const isApprovedSince = !!now.approved && !shown.approved;
  if (isAppointment(now) && (hasMovedOn || isApprovedSince || !isAppointment(shown))) return 'appointment';
  if (hasMovedOn) return isDenied(now) ? 'deleted' : 'changed';
  return hasSameTerms({ ...shown, ...choice }, { ...now, ...choice }) ? null : 'changed';
}

/**
 * Returns the same for what a page shows as an appointment, which may still be a request for one. It is no change for
 * people if a technician has taken the request since, or somebody has approved its price.
 */
export function bookedChangeSince(shown: Visit & VisitTerms, now: Visit & VisitTerms): OutdatedBy | null {
  if (isCancelled(now)) return 'deleted';
  return stageOf(now) === stageOf(shown) && hasSameTerms(shown, now) ? null : 'changed';
}

export const isCancelled = (visit: Visit) =>
  visit.status === (isJob(visit) ? JOB_STATUS : JOB_REQUEST_STATUS).CANCELLED;

const overStatuses: readonly number[] = [JOB_STATUS.COMPLETE, JOB_STATUS.INCOMPLETE, JOB_STATUS.CLOSED];

/**
 * Returns whether an appointment is over. A request that a technician has taken is listed as a job for as long as there
 * is something to do.
 */
export const isOver = (visit: Visit) =>
  isJob(visit) ? overStatuses.includes(visit.status) : visit.status === CLAIMED;

/** Jobs have more statuses than people can tell apart. */
function stageOf(visit: Visit): 'quote' | 'planned' | 'under way' | 'over' {
  if (isOver(visit)) return 'over';
  if (isJob(visit)) return isActive(visit) ? 'under way' : 'planned';
  return isPricing(visit) || isSaved(visit) ? 'quote' : 'planned';
}

/** Returns whether there is enough time left to send a technician. */
export function validateStartDate({ startDate }: { readonly startDate?: string }): boolean {
  return !!startDate && timestampFromDate(startDate) >= Date.now() + SHORTEST_NOTICE;
}
