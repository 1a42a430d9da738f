import type { OrganizationDetails } from '../../../core/records/user-role';
import type { Vehicle } from '../../../core/records/vehicle';

export type VehicleColumn =
  'label' | 'year' | 'make' | 'model' | 'regionId' | 'hubId' | 'vin' | 'plate' | 'mileage';

/** Without a column the vehicles stay as they came. */
export interface VehicleOrder {
  readonly column: VehicleColumn | null;
  readonly direction: 'asc' | 'desc';
}

export const NO_ORDER: VehicleOrder = { column: null, direction: 'asc' };

const { compare } = new Intl.Collator();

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
  if (!column) return vehicles;
  const sign = direction === 'asc' ? 1 : -1;
  return vehicles
    .map((vehicle) => ({ vehicle, key: sortKey(vehicle, column, places) }))
    .sort(({ key: one }, { key: other }) => {
      const isNumber = typeof one === 'number' && typeof other === 'number';
      return sign * (isNumber ? one - other : compare(String(one), String(other)));
    })
    .map(({ vehicle }) => vehicle);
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
