import type { OrganizationDetails } from '../../../core/records/user-role';
import type { Vehicle } from '../../../core/records/vehicle';
import { Order, sortBy } from '../../list/order';

export type VehicleColumn =
  'label' | 'year' | 'make' | 'model' | 'regionId' | 'hubId' | 'vin' | 'plate' | 'mileage';

/** Without a column the vehicles stay as they came. */
export type VehicleOrder = Order<VehicleColumn | null>;

export const NO_ORDER: VehicleOrder = { column: null, direction: 'asc' };

export type PlaceNames = Pick<OrganizationDetails, 'regions' | 'hubs'>;

/** The name of one of the places that a role knows. */
export function placeName(places: PlaceNames['regions'], id: number | undefined): string {
  return places?.find((place) => place.id === id)?.name ?? 'N/A';
}

/** After a press on a column: the one that orders already turns round, another one keeps the direction. */
export function pressColumn({ column, direction }: VehicleOrder, pressed: VehicleColumn): VehicleOrder {
  if (pressed !== column) return { column: pressed, direction };
  return { column, direction: direction === 'asc' ? 'desc' : 'asc' };
}

export function sortVehicles(
  vehicles: readonly Vehicle[],
  { column, direction }: VehicleOrder,
  places: PlaceNames,
): readonly Vehicle[] {
  return column ? sortBy(vehicles, (vehicle) => sortKey(vehicle, column, places), direction) : vehicles;
}

function sortKey(vehicle: Vehicle, column: VehicleColumn, { regions, hubs }: PlaceNames): string | number {
  switch (column) {
    case 'year':
    case 'mileage':
      return Number(vehicle[column]) || 0;
    case 'regionId':
      return placeName(regions, vehicle.regionId);
    case 'hubId':
      return placeName(hubs, vehicle.hubId);
    case 'plate':
      return `${vehicle.state ?? ''} ${vehicle.license ?? ''}`;
    default:
      return vehicle[column] ?? '';
  }
}
