import type { OrgContext } from '../../../core/records/user-role';
import type { Vehicle } from '../../../core/records/vehicle';
import type { Minion } from '../../fleet.service';

/** Vehicles that are listed together: those of an employee, or all of an organisation. */
export interface VehicleGroup {
  /** Null for the vehicles of an organisation. */
  readonly employee: Minion | null;
  /** All vehicles of the group, regardless of the search. */
  readonly vehicles: readonly Vehicle[];
  /** The vehicles that match the search and the filters, in the order to show. */
  readonly shown: readonly Vehicle[];
}

/** The employee's vehicles, limited to the part of the organisation in which the user's role applies. */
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

/** Moves groups with search results to the front, so that they are on the first page. */
export function foundFirst(groups: readonly VehicleGroup[]): readonly VehicleGroup[] {
  const hasFound = ({ shown }: VehicleGroup) => shown.length > 0;
  return [...groups.filter(hasFound), ...groups.filter((group) => !hasFound(group))];
}
