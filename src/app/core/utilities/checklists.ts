import type { ChecklistItem } from '../records/checklist';

export type ChecklistCategory = 'green' | 'yellow' | 'red' | '';

/**
 * Returns the condition of the checked part as a colour, or an empty text if the answer doesn't show it, or if the part
 * was not checked.
 */
export function getChecklistItemCategory(item: ChecklistItem): ChecklistCategory {
  const value = typeof item.value === 'string' ? parseInt(item.value, 10) : Number(item.value);
  switch (item.type) {
    case 'goodBadUgly':
    case 'yesNoNa':
      return (['green', 'yellow', 'red'] as const)[value - 1] ?? '';
    case 'range':
      if (Number.isNaN(value)) return '';
      if (value >= (item.goodThreshold ?? NaN)) return 'green';
      return value >= (item.badThreshold ?? NaN) ? 'yellow' : 'red';
    case 'boolean':
      if (item.value === undefined) return '';
      return (typeof item.value === 'string' ? item.value === 'true' : item.value) ? 'green' : 'red';
    default:
      return '';
  }
}
