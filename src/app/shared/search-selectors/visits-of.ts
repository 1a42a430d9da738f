import type { JobRequest } from '../../core/records/job';
import type { Contact } from '../../core/records/user-data';
import type { Vehicle } from '../../core/records/vehicle';

/**
 * Returns the jobs or requests for the chosen vehicle and the chosen contact. A vehicle or contact that is not chosen
 * excludes nothing.
 */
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
