import type { Checklist, ChecklistItem } from '../../../src/app/core/records/checklist.ts';
import { largeFleetVehicles } from './large-fleet.ts';

const point = (name: string, value: 1 | 2 | 3, healthText: string): ChecklistItem => ({
  category: 'Inspection',
  name,
  type: 'goodBadUgly',
  value,
  private: 0,
  healthText,
});

const worn = point('Front brake pads', 3, 'The front brake pads are nearly worn.');
const weak = point('Battery', 2, 'The battery holds less than it should.');
const dusty = point('Cabin air filter', 2, 'The cabin air filter is due.');
const well = point('Lights', 1, 'All lights work.');

/** What inspections of the smaller fleets' vehicles have found, by the vehicle's id. */
const found: Readonly<Record<number, readonly ChecklistItem[]>> = {
  12: [worn, weak, dusty],
  13: [well],
  21: [weak, well],
  22: [worn, well],
  23: [well],
};

const kinds = [[well], [worn, weak], [well], [weak, dusty], undefined];
const isInLargeFleet = (id: number) =>
  id >= largeFleetVehicles[0].id && id <= (largeFleetVehicles.at(-1)?.id ?? 0);

/** Returns the latest inspection of a fleet's vehicle. Some vehicles were never inspected. */
export function fleetInspection(vehicleId: number): Checklist | undefined {
  const checklistItems = isInLargeFleet(vehicleId) ? kinds[vehicleId % kinds.length] : found[vehicleId];
  return checklistItems && { vehicleId, checklistItems };
}
