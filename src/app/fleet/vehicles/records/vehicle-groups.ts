import type { OrgContext } from '../../../core/records/user-role';
import type { Vehicle } from '../../../core/records/vehicle';
import type { Minion } from '../../fleet.service';

/** Vehicles that are listed together: those of an employee, or all of an organisation. */
export interface VehicleGroup {
  /** Null for those of an organisation. */
  readonly employee: Minion | null;
  /** Whatever is searched for. */
  readonly vehicles: readonly Vehicle[];
  /** What is left of them by the search and the filters, in the wanted order. */
  readonly shown: readonly Vehicle[];
}

/** Those of an employee's vehicles that lie in the part of the organisation where the user's role applies. */
export function vehiclesInScope(
  { id, vehicles = [] }: Minion,
  scope: OrgContext | undefined,
): readonly Vehicle[] {
  if (!scope) return vehicles.filter(({ userId }) => userId === id);
  const { organizationId, regionId, hubId } = scope;
  if (hubId > 0) return vehicles.filter((vehicle) => vehicle.hubId === hubId);
  if (regionId > 0) return vehicles.filter((vehicle) => vehicle.regionId === regionId);
  return vehicles.filter((vehicle) => vehicle.organizationId === organizationId);
}

/** Employees with something to show come first, so that nobody has to page for what a search has found. */
export function foundFirst(groups: readonly VehicleGroup[]): readonly VehicleGroup[] {
  const hasFound = ({ shown }: VehicleGroup) => shown.length > 0;
  return [...groups.filter(hasFound), ...groups.filter((group) => !hasFound(group))];
}
