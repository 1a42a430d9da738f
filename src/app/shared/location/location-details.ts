import type { Location } from '../../core/records/location';

/** How to find the vehicle, and how to get at its keys: what may be said anew for each appointment. */
export interface LocationDetails {
  readonly type: string;
  readonly notes: string;
  readonly keyDetails: string;
}

export const detailsOf = ({ type = '', notes = '', keyDetails = '' }: Location): LocationDetails => ({
  type,
  notes,
  keyDetails,
});
