import { servicesOf, withChangedService, withPutService } from '../../book/for-fleets';
import { JOB_REQUEST_TYPE } from '../../core/constants/jobs';
import type { CatalogEntry, ServiceItem } from '../../core/records/service-item';
import type { Vehicle } from '../../core/records/vehicle';

/** A service of the catalog as it was chosen for a vehicle. */
export interface ChosenService extends ServiceItem {
  /** The id of the vehicle from which the service was copied. The user has not checked its options for this vehicle. */
  readonly appliedFromVehicleId?: number;
}

/**
 * A vehicle with the services chosen for it. Removed services stay in the list with their notes, but are not checked.
 */
export interface BulkJobRequestEntry {
  readonly vehicle: Vehicle;
  readonly services: readonly ChosenService[];
}

type Services = readonly ChosenService[];
type Catalog = readonly CatalogEntry[];

export const checkedServices = ({ services }: BulkJobRequestEntry): Services =>
  services.filter(({ checked }) => checked);

/** Returns the service that was chosen from a catalog entry. */
export function chosenOf(entry: CatalogEntry, services: Services): ChosenService | undefined {
  return servicesOf(entry, services).find(({ checked }) => checked);
}

/** Chooses a service. If it is an option of an entry, the vehicle's other options of that entry are removed. */
export function withChosen(services: Services, service: ChosenService, catalog: Catalog): Services {
  const isOffered = ({ options = [] }: CatalogEntry) =>
    options.some(({ productId }) => productId === service.productId);
  const rivals = new Set(
    catalog.filter(isOffered).flatMap(({ options = [] }) => options.map(({ productId }) => productId)),
  );
  const gone = services.filter(
    ({ productId, serviceCode }) => rivals.has(productId) && serviceCode !== service.serviceCode,
  );
  return withPutService(services, service, gone);
}

/** Removes a service or, if it was removed before, chooses it again with its former notes. */
export function withToggled(services: Services, service: ChosenService, catalog: Catalog): Services {
  const held = services.find(({ serviceCode }) => serviceCode === service.serviceCode);
  return held?.checked
    ? withChangedService(services, held.serviceCode ?? 0, { checked: false })
    : withChosen(services, held ?? service, catalog);
}

/** Builds the request for one vehicle as the backend expects it. */
export const requestFor = (entry: BulkJobRequestEntry, userId: number | undefined) => ({
  userId,
  vehicle: entry.vehicle,
  flexible: false,
  services: checkedServices(entry),
  leadTime: 0,
  vehicleId: entry.vehicle.id,
  type: JOB_REQUEST_TYPE.ONLINE,
});
