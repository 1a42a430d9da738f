import type { ChecklistItem } from '../../core/records/checklist';

/**
 * The state of an inspected point. The report calls the first three "Good to go", "Caution needed" and "Address now";
 * "na" means that the vehicle has no such part.
 */
export type ChecklistItemStatus = 'good' | 'bad' | 'ugly' | 'na';

export const statusLabels: Readonly<Record<ChecklistItemStatus, string>> = {
  ugly: 'Address now',
  bad: 'Caution needed',
  good: 'Good to go',
  na: 'Not applicable',
};

/** What the values mean, by type of point. */
const statuses: Readonly<Record<string, Readonly<Record<string, ChecklistItemStatus>>>> = {
  radio: { 0: 'good', 1: 'bad', 2: 'bad', 3: 'bad', 4: 'bad', 5: 'ugly' },
  yesNoNa: { 1: 'good', 3: 'ugly', 4: 'na' },
  checkbox: { 0: 'ugly', 1: 'good' },
  goodBadUglyNa: { 1: 'good', 2: 'bad', 3: 'ugly', 4: 'na' },
  boolean: { 0: 'ugly', false: 'ugly', 1: 'good', true: 'good' },
};

/**
 * Returns how the service report rates a point, or null if it doesn't. The health of a vehicle follows other rules:
 * `getChecklistItemCategory`.
 */
export function checklistItemStatus(item: ChecklistItem): ChecklistItemStatus | null {
  const { type = '', value } = item;
  if (!value) return null;
  return type === 'range' ? rangeStatus(item) : (statuses[type]?.[String(value)] ?? null);
}

function rangeStatus(item: ChecklistItem): ChecklistItemStatus | null {
  const { badThreshold = NaN, goodThreshold = NaN, needsService } = item;
  const value = Number(item.value);
  if (value <= badThreshold) return 'ugly';
  if (value > badThreshold && value < goodThreshold) return 'bad';
  return value >= goodThreshold && !needsService ? 'good' : null;
}

/** Returns whether the report has a row for the point at all. */
export function isReported({ type = '', value, private: hidden }: ChecklistItem): boolean {
  return hidden === 0 && !!value && (type === 'range' || type in statuses);
}

/** Returns how far a measured value reaches on its scale, in whole percent. */
export function getRangeValue({ value, min, max }: ChecklistItem): number {
  const bottom = min ?? 2;
  const top = max || 8;
  return Math.round(((Number(value) - bottom) / (top - bottom)) * 100);
}
