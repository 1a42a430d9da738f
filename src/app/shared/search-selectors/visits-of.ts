import type { JobRequest } from '../../core/records/job';
import type { Contact } from '../../core/records/user-data';
import type { Vehicle } from '../../core/records/vehicle';

/** The jobs or requests for the chosen vehicle and contact. If one of these is not chosen, it doesn't matter. */
export function visitsOf<Visit extends Pick<JobRequest, 'vehicleId' | 'contactId'>>(
  vehicle: Vehicle | null,
  contact: Contact | null,
  visits: readonly Visit[],
): readonly Visit[] {
  return visits.filter(
    ({ vehicleId, contactId }) =>
      (!vehicle?.id || vehicleId === vehicle.id) && (!contact?.id || contactId === contact.id),
  );
}
