import type { JobRequest } from '../core/records/job';
import type { Location } from '../core/records/location';
import type { WindowParams } from '../shared/schedule/date-time-selector.component';

/** How a quote's arrival times read at a place: as windows, where its technician comes within one. */
export const arrivalWindow = ({ market, fleet, flexTime }: JobRequest, place: Location): WindowParams => ({
  market: place.market ?? market,
  fleet,
  flexTime,
});
