import type { JobRequest } from '../../core/records/job';
import type { Contact } from '../../core/records/user-data';
import type { Vehicle } from '../../core/records/vehicle';

/** The jobs, or requests for one, of the chosen vehicle and contact. Where none is chosen, they are anybody's. */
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
