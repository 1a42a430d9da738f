import type { Checklist } from '../../../core/records/checklist';
import { getChecklistItemCategory } from '../../../core/utilities/checklists';
import { isNotEmpty } from '../../../core/utilities/emptiness';

/** The colours of an inspection, the worst first. */
export const HEALTH_COLORS = ['red', 'yellow', 'green'] as const;

export type HealthColor = (typeof HEALTH_COLORS)[number];

/** The result of a vehicle's latest inspection: the worst colour, and how often it occurs. */
export interface VehicleHealth {
  /** "none" if nothing was found, or the vehicle has never been inspected. */
  readonly type: HealthColor | 'none';
  /** The number of inspected points with that colour. */
  readonly length: number;
}

export const NO_HEALTH: VehicleHealth = { type: 'none', length: 0 };

/** The health of vehicles, by their ids. Vehicles that are missing have not been asked about yet. */
export type KnownHealth = ReadonlyMap<number, VehicleHealth>;

export const HEALTH_TEXTS: Readonly<Record<HealthColor, string>> = {
  red: 'Action Required',
  yellow: 'Action Suggested',
  green: 'No Issues Found',
};

export function healthOf({ checklistItems }: Checklist): VehicleHealth {
  const categories = (checklistItems ?? [])
    .filter((item) => isNotEmpty(item?.healthText))
    .map(getChecklistItemCategory);
  const type = HEALTH_COLORS.find((color) => categories.includes(color));
  return type ? { type, length: categories.filter((category) => category === type).length } : NO_HEALTH;
}

/** How many vehicles have each colour. */
export function countHealth(
  vehicles: readonly { readonly id?: number }[],
  known: KnownHealth,
): Readonly<Record<HealthColor, number>> {
  const counts = { red: 0, yellow: 0, green: 0 };
  for (const { id = 0 } of vehicles) {
    const type = known.get(id)?.type ?? 'none';
    if (type !== 'none') counts[type]++;
  }
  return counts;
}
