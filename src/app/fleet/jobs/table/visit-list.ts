import { formatDate } from '@angular/common';
import { isPricing } from '../../../core/jobs/job-request-state';
import { isJob, Job, JobRequest, startOf } from '../../../core/records/job';
import { timestampFromDate } from '../../../core/utilities/dates';
import { vehicleYearMakeModelDisplay } from '../../../shared/pipes/vehicle-year-make-model-display.pipe';
import { Order, sortBy } from '../../list/order';

/** An appointment, or a request for one. */
export type Visit = Job | JobRequest;

/** What the columns of a table show of a visit, and what they order it by. */
export interface VisitDetails {
  readonly id: number;
  /** In milliseconds, as the next one. */
  readonly dateCreated: number;
  readonly startDate: number;
  readonly vehicleLabel: string;
  readonly vehicleDisplayName: string;
  readonly userDisplayName: string;
  readonly approvalName: string;
  readonly total: number;
}

export type VisitOrder = Order<keyof VisitDetails>;

export const detailsOf = (visit: Visit): VisitDetails => ({
  id: visit.id,
  dateCreated: 'createDate' in visit && visit.createDate ? timestampFromDate(visit.createDate) : 0,
  startDate: startOf(visit) ?? 0,
  vehicleLabel: visit.vehicleLabel ?? '',
  vehicleDisplayName: vehicleYearMakeModelDisplay(visit),
  userDisplayName: [visit.userFirstName, visit.userLastName].filter(Boolean).join(' '),
  approvalName: visit.approvalName ?? '',
  // What staff are still working at is no price yet.
  total: (isJob(visit) || !isPricing(visit) ? visit.total : 0) ?? 0,
});

/** A job and a request may have the same number. */
export const keyOf = (visit: Visit) => `${isJob(visit) ? 'job' : 'request'}-${visit.id}`;

/** Whether the text stands in what people know of a visit: numbers, names, plate, place, date. */
export function isFound(visit: Visit, filter: string): boolean {
  const wanted = filter.trim().toLowerCase();
  return !wanted || searchTextOf(visit).includes(wanted);
}

/** Records are never changed in place, so each has its text made once. */
const searchTexts = new WeakMap<Visit, string>();

function searchTextOf(visit: Visit): string {
  const known = searchTexts.get(visit);
  if (known !== undefined) return known;
  const { dateCreated, startDate, total: _, ...details } = detailsOf(visit);
  const { vehicleLicense, vehicleVin, city } = visit;
  const dates = [dateCreated, startDate].map((date) => date && formatDate(date, 'longDate', 'en-US'));
  const parts = [...Object.values(details), vehicleLicense, vehicleVin, city, ...dates];
  // Nobody types the line breaks between them.
  const text = parts.filter(Boolean).join('\n').toLowerCase();
  searchTexts.set(visit, text);
  return text;
}

/** Without an order they stay as they are. */
export function sortVisits<V extends Visit>(visits: readonly V[], order: VisitOrder | null): readonly V[] {
  return order ? sortBy(visits, (visit) => detailsOf(visit)[order.column], order.direction) : visits;
}

/** A column that is pressed orders upwards, then downwards, then no more. */
export function pressColumn(order: VisitOrder | null, column: keyof VisitDetails): VisitOrder | null {
  if (order?.column !== column) return { column, direction: 'asc' };
  return order.direction === 'asc' ? { column, direction: 'desc' } : null;
}
