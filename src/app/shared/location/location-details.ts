import type { Location } from '../../core/records/location';

/** How to find the vehicle, and how to get at its keys: what may be said anew for each appointment. */
export interface LocationDetails {
  readonly type: string;
  readonly notes: string;
  readonly keyDetails: string;
}

/** Colleagues share locations, and the last one to book may have described another day. */
export const DETAILS_IN_DOUBT =
  'This location has been used by someone in your organization in the past. ' +
  'Are you sure the location and key handoff details are accurate for this appointment?';

export const detailsOf = ({ type = '', notes = '', keyDetails = '' }: Location): LocationDetails => ({
  type,
  notes,
  keyDetails,
});
