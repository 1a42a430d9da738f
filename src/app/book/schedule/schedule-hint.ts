import type { UtilitiesService } from '../../core/utilities/utilities.service';

/** Where the link of a partner leaves the technician and the time that it names, until the schedule takes them. */
export const SCHEDULE_HINT = 'schedulerData';

interface ScheduleHint {
  readonly technicianId: number;
  readonly time: number;
}

/** What a link asked for, only once; 0 for what it did not name. */
export function takeScheduleHint(utilitiesService: UtilitiesService): ScheduleHint | null {
  const hint = utilitiesService.getRecord<{ providerId?: string; selectedTime?: string }>(SCHEDULE_HINT);
  if (!hint) return null;
  utilitiesService.removeLocal(SCHEDULE_HINT);
  return { technicianId: wholeNumber(hint.providerId), time: wholeNumber(hint.selectedTime) };
}

const wholeNumber = (text = '') => Number.parseInt(text, 10) || 0;
