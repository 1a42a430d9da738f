import type { ChecklistItem } from '../records/checklist';

export type ChecklistCategory = 'green' | 'yellow' | 'red' | '';

/** Answers the condition of the checked part as a colour, or an empty text if the answer doesn't show it. */
export function getChecklistItemCategory(item: ChecklistItem): ChecklistCategory {
  const value = typeof item.value === 'string' ? parseInt(item.value, 10) : Number(item.value);
  switch (item.type) {
    case 'goodBadUgly':
    case 'yesNoNa':
      return (['green', 'yellow', 'red'] as const)[value - 1] ?? '';
    case 'range':
      if (value >= (item.goodThreshold ?? NaN)) return 'green';
      return value >= (item.badThreshold ?? NaN) ? 'yellow' : 'red';
    case 'boolean':
      return (typeof item.value === 'string' ? item.value === 'true' : item.value) ? 'green' : 'red';
    default:
      return '';
  }
}
