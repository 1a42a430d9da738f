/*
 * Drops the checklist items without a health text and sorts the rest into three lists by their
 * category.
 */
import type { ChecklistItem } from '../../core/records/checklist';
import { getChecklistItemCategory } from '../../core/utilities/checklists';
import { isNotEmpty } from '../../core/utilities/emptiness';

/** The inspected parts that the technician rated, grouped by urgency. */
export interface HealthGroups {
  readonly red: readonly ChecklistItem[];
  readonly yellow: readonly ChecklistItem[];
  readonly green: readonly ChecklistItem[];
}

export function healthGroups(items: readonly ChecklistItem[]): HealthGroups {
  const rated = items.filter(({ healthText }) => isNotEmpty(healthText));
  // Object.groupBy leaves out a category that no item has, so the defaults turn it into an empty
  // list.
  const { red = [], yellow = [], green = [] } = Object.groupBy(rated, getChecklistItemCategory);
  return { red, yellow, green };
}
