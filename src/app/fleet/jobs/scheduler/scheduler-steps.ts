import { faCalendarDays } from '@fortawesome/free-solid-svg-icons/faCalendarDays';
import { faCar } from '@fortawesome/free-solid-svg-icons/faCar';
import { faHouse } from '@fortawesome/free-solid-svg-icons/faHouse';

const STEPS = ['introduction', 'location', 'quotes', 'schedule'] as const;

/** The steps of the bulk scheduler, by their fragment in the address. */
export type SchedulerStep = (typeof STEPS)[number];

export const isStep = (fragment: string | null): fragment is SchedulerStep =>
  (STEPS as readonly (string | null)[]).includes(fragment);

/**
 * Returns the step to show: the one in the address, if its requirements are met. Once there are groups, they have to be
 * scheduled.
 */
export function schedulerStepToOpen(
  fragment: string | null,
  { hasLocation, hasGroups }: { readonly hasLocation: boolean; readonly hasGroups: boolean },
): SchedulerStep {
  if (hasGroups) return 'schedule';
  if (!isStep(fragment) || fragment === 'introduction') return 'introduction';
  return hasLocation && fragment !== 'location' ? 'quotes' : 'location';
}

export const CRUMBS = [
  { label: 'Location', fragment: 'location', icon: faHouse },
  { label: 'Quotes', fragment: 'quotes', icon: faCar },
  { label: 'Dates & Times', fragment: 'schedule', icon: faCalendarDays },
] as const;
