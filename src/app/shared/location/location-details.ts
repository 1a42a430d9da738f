import type { Location } from '../../core/records/location';

/** How to find the vehicle and its keys. These details can differ for each appointment. */
export interface LocationDetails {
  readonly type: string;
  readonly notes: string;
  readonly keyDetails: string;
}

/** Colleagues share locations, so the details may have been written for another person's appointment. */
export const DETAILS_IN_DOUBT =
  'This location has been used by someone in your organization in the past. ' +
  'Are you sure the location and key handoff details are accurate for this appointment?';

export const locationDetailsOf = ({ type = '', notes = '', keyDetails = '' }: Location): LocationDetails => ({
  type,
  notes,
  keyDetails,
});

/** Whether two records are about the same place, and describe in the same way how to find the vehicle there. */
export function isSameLocation(one: Location, other: Location): boolean {
  const [details, others] = [locationDetailsOf(one), locationDetailsOf(other)];
  return one.id === other.id && JSON.stringify(details) === JSON.stringify(others);
}
