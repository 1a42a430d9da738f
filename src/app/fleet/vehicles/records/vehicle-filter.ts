import { isInPlate, Vehicle } from '../../../core/records/vehicle';
import type { VehicleColumn } from './vehicle-columns';
import { HEALTH_TEXTS, HealthColor, KnownHealth } from './vehicle-health';

/** The conditions for a vehicle to be shown. Empty ones are ignored. */
export interface VehicleFilter {
  readonly query: string;
  readonly regions: readonly number[];
  readonly hubs: readonly number[];
  readonly health: readonly HealthColor[];
}

export const NO_FILTER: VehicleFilter = { query: '', regions: [], hubs: [], health: [] };

/** Whether anything may be hidden. */
export function isFiltering({ query, regions, hubs, health }: VehicleFilter): boolean {
  return [query, regions, hubs, health].some(({ length }) => length > 0);
}

/**
 * Returns the vehicles that match the filter. The columns' values are searched one by one, so that a search can't match
 * across two of them.
 */
export function filterVehicles(
  vehicles: readonly Vehicle[],
  filter: VehicleFilter,
  known: KnownHealth,
  columns: readonly VehicleColumn[],
): readonly Vehicle[] {
  if (!isFiltering(filter)) return vehicles;
  const query = filter.query.toLowerCase();
  const searched = columns.filter(({ isSearched = true }) => isSearched);
  const isAmong = <T>(chosen: readonly T[], value: T | undefined) =>
    chosen.length === 0 || (value !== undefined && chosen.includes(value));

  return vehicles.filter((vehicle) => {
    const type = known.get(vehicle.id ?? 0)?.type ?? 'none';
    const health = type === 'none' ? undefined : type;
    const words = health && HEALTH_TEXTS[health];
    const texts = [...searched.map(({ value }) => value?.(vehicle)), words].filter(Boolean);
    return (
      isAmong(filter.health, health) &&
      isAmong(filter.hubs, vehicle.hubId) &&
      isAmong(filter.regions, vehicle.regionId) &&
      (isInPlate(query, vehicle.license) || texts.some((text) => String(text).toLowerCase().includes(query)))
    );
  });
}
