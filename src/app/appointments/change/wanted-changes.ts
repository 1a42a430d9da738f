import { startOf, Visit } from '../../core/records/job';
import type { Location } from '../../core/records/location';
import { hasAll } from '../../core/requests/save-changes';
import { isNotEmpty } from '../../core/utilities/emptiness';
import { LocationDetails, locationDetailsOf } from '../../shared/location/location-details';
import type { ChosenSchedule } from '../../shared/schedule/service-scheduler.component';
import { placeOfVisit } from '../visit/location-card.component';

/** What a customer has changed about an appointment. What is missing stays as it is. */
export interface WantedChanges {
  readonly location?: Location;
  readonly details?: Partial<LocationDetails>;
  readonly schedule?: ChosenSchedule;
  readonly paymentMethodId?: number;
  readonly externalId?: string;
  readonly authorization?: string;
}

/**
 * Returns the places to choose from. The appointment's own place is always among them, described as it was for this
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
 * Returns which changes still have to be saved. `place` is where the appointment is to take place, and `saved` the same
 * place among those that the customer has saved. Its description is saved for this appointment (`details`, and the type
 * of parking also as `parking`), and for later ones (`savedPlace`).
 */
export function changesIn(visit: Visit, wanted: WantedChanges, place: Location = {}, saved?: Location) {
  const { location, details = {}, schedule, paymentMethodId, externalId, authorization } = wanted;
  const describes = (one: Location) => hasAll(locationDetailsOf(one), details);
  const isNewType = !!details.type && details.type !== locationDetailsOf(place).type;
  return {
    payment: !!paymentMethodId && paymentMethodId !== visit.paymentMethodId,
    location: !!location && location.id !== visit.locationId,
    parking: isNewType && details.type !== visit.locationType,
    details: !describes(place),
    savedPlace: !!saved && !describes(saved),
    schedule: !!schedule && schedule.startTime !== startOf(visit),
    externalId: externalId !== undefined && externalId !== (visit.externalId ?? ''),
    authorization: authorization !== undefined && authorization !== (visit.authorization ?? ''),
  };
}
