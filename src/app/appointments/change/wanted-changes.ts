import { startOf, Visit } from '../../core/records/job';
import type { Location } from '../../core/records/location';
import { isNotEmpty } from '../../core/utilities/emptiness';
import { LocationDetails, locationDetailsOf } from '../../shared/location/location-details';
import type { ChosenSchedule } from '../../shared/schedule/service-scheduler.component';
import { placeOfVisit } from '../visit/location-card.component';

/** An appointment as the customer wants it. */
export interface WantedAppointment {
  readonly location: Location;
  readonly details: LocationDetails;
  /** Null if no time is chosen yet. */
  readonly schedule: ChosenSchedule | null;
  /** When missing, the payment method stays as it is. */
  readonly paymentMethodId?: number;
  readonly externalId: string;
  readonly authorization: string;
}

/**
 * Answers the places to choose from. The appointment's own place is always among them, described as it was for this
 * appointment, even if the customer has removed it since.
 */
export function offeredLocations(visit: Visit, saved: readonly Location[]): readonly Location[] {
  const { locationId, locationType, locationNotes, locationKeyDetails } = visit;
  const own = saved.find(({ id }) => id === locationId);
  if (!own) return locationId ? [{ ...addressOf(visit), id: locationId }, ...saved] : saved;
  const described = {
    ...own,
    ...(isNotEmpty(locationType) && { type: locationType }),
    ...(isNotEmpty(locationNotes) && { notes: locationNotes }),
    ...(isNotEmpty(locationKeyDetails) && { keyDetails: locationKeyDetails }),
  };
  return saved.map((location) => (location === own ? described : location));
}

function addressOf(visit: Visit): Location {
  const { address, city, state, zip, market, type, notes, keyDetails } = placeOfVisit(visit);
  return { address, city, state, zip, market, type, notes, keyDetails };
}

export type Change = keyof ReturnType<typeof changesIn>;

/**
 * Answers which changes still have to be saved. Another type of parking is saved twice: with the appointment
 * (`parking`) and with the customer's saved place (`details`).
 */
export function changesIn(visit: Visit, wanted: WantedAppointment) {
  const { location, details, schedule, paymentMethodId, externalId, authorization } = wanted;
  const former = locationDetailsOf(location);
  return {
    payment: !!paymentMethodId && paymentMethodId !== visit.paymentMethodId,
    location: location.id !== visit.locationId,
    parking: details.type !== former.type && details.type !== visit.locationType,
    details:
      details.type !== former.type ||
      details.notes !== former.notes ||
      details.keyDetails !== former.keyDetails,
    schedule: !!schedule && schedule.startTime !== startOf(visit),
    externalId: externalId !== (visit.externalId ?? ''),
    authorization: authorization !== (visit.authorization ?? ''),
  };
}
