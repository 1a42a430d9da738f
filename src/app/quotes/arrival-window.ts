import type { JobRequest } from '../core/records/job';
import type { Location } from '../core/records/location';
import type { WindowParams } from '../shared/schedule/date-time-selector.component';

/**
 * Returns what decides how a quote's times are shown at a place: as an exact time, or as a window for the technician's
 * arrival.
 */
export const arrivalWindow = ({ market, fleet, flexTime }: JobRequest, place: Location): WindowParams => ({
  market: place.market ?? market,
  fleet,
  flexTime,
});
