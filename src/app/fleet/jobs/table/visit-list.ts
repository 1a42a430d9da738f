import { formatDate } from '@angular/common';
import { isPricing } from '../../../core/jobs/job-request-state';
import { isJob, startOf, Visit } from '../../../core/records/job';
import { isInPlate } from '../../../core/records/vehicle';
import { timestampFromDate } from '../../../core/utilities/dates';
import { amountFrom } from '../../../core/utilities/money';
import { vehicleYearMakeModelDisplay } from '../../../shared/pipes/vehicle-year-make-model-display.pipe';
import type { Column } from '../../list/column';

/** A column in a table of visits. */
export interface VisitColumn extends Column<Visit> {
  readonly key:
    | 'id'
    | 'dateCreated'
    | 'startDate'
    | 'vehicleLabel'
    | 'vehicleDisplayName'
    | 'userDisplayName'
    | 'approvalName'
    | 'service'
    | 'total'
    | 'status'
    | 'actions';
}

/** The columns that quotes and appointments share. */
export const VISIT_COLUMNS: readonly VisitColumn[] = [
  { key: 'vehicleLabel', name: 'Vehicle Label', value: ({ vehicleLabel }) => vehicleLabel },
  { key: 'vehicleDisplayName', name: 'Vehicle Info', value: vehicleYearMakeModelDisplay },
  { key: 'userDisplayName', name: 'Requested by', value: requesterOf },
  { key: 'approvalName', name: 'Approved by', value: ({ approvalName }) => approvalName },
  { key: 'service', name: 'Services' },
  { key: 'total', name: 'Price', value: priceOf },
];

function requesterOf({ userFirstName, userLastName }: Visit): string {
  return [userFirstName, userLastName].filter(Boolean).join(' ');
}

/** Returns the price of a visit. It is 0 while staff are still working on a quote. */
export function priceOf(visit: Visit): number {
  return isJob(visit) || !isPricing(visit) ? amountFrom(visit.total) || 0 : 0;
}

/** Returns the time in milliseconds, or 0 if it is unknown. */
export function dateCreated(visit: Visit): number {
  return 'createDate' in visit && visit.createDate ? timestampFromDate(visit.createDate) : 0;
}

/** "January 4, 2027" */
export const dateText = (date = 0) => (date ? formatDate(date, 'longDate', 'en-US') : '');

/** Identifies a visit. The id alone is not enough, since a job and a request may have the same one. */
export const keyOf = (visit: Visit) => `${isJob(visit) ? 'job' : 'request'}-${visit.id}`;

/** Whether a visit contains the text: in its numbers, names, plate, place or dates. */
export function isFound(visit: Visit, filter: string): boolean {
  const wanted = filter.trim().toLowerCase();
  return !wanted || searchTextOf(visit).includes(wanted) || isInPlate(wanted, visit.vehicleLicense);
}

/** Each record's text is created only once, since records are never changed in place. */
const searchTexts = new WeakMap<Visit, string>();

function searchTextOf(visit: Visit): string {
  const known = searchTexts.get(visit);
  if (known !== undefined) return known;
  const { id, vehicleLabel, approvalName, vehicleLicense, vehicleVin, city } = visit;
  const names = [vehicleLabel, vehicleYearMakeModelDisplay(visit), requesterOf(visit), approvalName];
  const dates = [dateText(dateCreated(visit)), dateText(startOf(visit))];
  // The parts are separated by line breaks, which nobody can type, so that a search can't match across two of them.
  const parts = [id, ...names, vehicleLicense, vehicleVin, city, ...dates];
  const text = parts.filter(Boolean).join('\n').toLowerCase();
  searchTexts.set(visit, text);
  return text;
}
