import { Job, JobRequest, startOf } from '../../core/records/job';
import type { Location } from '../../core/records/location';
import { isNotEmpty } from '../../core/utilities/emptiness';
import { detailsOf, LocationDetails } from '../../shared/location/location-details';
import type { ChosenSchedule } from '../../shared/schedule/service-scheduler.component';
import { placeOf } from '../visit/location-card.component';

/** An appointment as its customer wants it. */
export interface WantedAppointment {
  readonly location: Location;
  readonly details: LocationDetails;
  /** Null when none is chosen yet. */
  readonly schedule: ChosenSchedule | null;
  /** Without one the appointment is paid as before. */
  readonly paymentMethodId?: number;
  readonly externalId: string;
  readonly authorization: string;
}

/**
 * The places to choose from. That of the appointment is among them, also when the customer doesn't keep it any more,
 * and is described as it was for this appointment.
 */
export function offeredLocations(visit: Job | JobRequest, saved: readonly Location[]): readonly Location[] {
  const { locationId, locationNotes, locationKeyDetails } = visit;
  const own = saved.find(({ id }) => id === locationId);
  if (!own) return locationId ? [{ ...addressOf(visit), id: locationId }, ...saved] : saved;
  const described = {
    ...own,
    ...(isNotEmpty(locationNotes) && { notes: locationNotes }),
    ...(isNotEmpty(locationKeyDetails) && { keyDetails: locationKeyDetails }),
  };
  return saved.map((location) => (location === own ? described : location));
}

function addressOf(visit: Job | JobRequest): Location {
  const { address, city, state, zip, market, type, notes, keyDetails } = placeOf(visit);
  return { address, city, state, zip, market, type, notes, keyDetails };
}

/** What is still to be saved of the wishes. */
export function changesIn(visit: Job | JobRequest, wanted: WantedAppointment) {
  const { location, details, schedule, paymentMethodId, externalId, authorization } = wanted;
  const former = detailsOf(location);
  return {
    payment: !!paymentMethodId && paymentMethodId !== visit.paymentMethodId,
    location: location.id !== visit.locationId,
    details:
      details.type !== former.type ||
      details.notes !== former.notes ||
      details.keyDetails !== former.keyDetails,
    schedule: !!schedule && schedule.startTime !== startOf(visit),
    externalIds: externalId !== (visit.externalId ?? '') || authorization !== (visit.authorization ?? ''),
  };
}
