import { faCalendarDays, faCar, faHouse } from '@fortawesome/free-solid-svg-icons';

const STEPS = ['introduction', 'location', 'quotes', 'schedule'] as const;

/** The steps of the bulk scheduler, by their fragment in the address. */
export type SchedulerStep = (typeof STEPS)[number];

export const isStep = (fragment: string | null): fragment is SchedulerStep =>
  (STEPS as readonly (string | null)[]).includes(fragment);

/** Which step is open: the one that is asked for, as far as what it needs is there. Groups have to be decided on. */
export function stepToOpen(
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
