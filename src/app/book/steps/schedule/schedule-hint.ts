import type { UtilitiesService } from '../../../core/utilities/utilities.service';

/** The key under which the technician and the time from a partner's link are stored until the schedule opens. */
export const SCHEDULE_HINT = 'schedulerData';

interface ScheduleHint {
  readonly technicianId: number;
  readonly time: number;
}

/**
 * Reads and removes the technician and the time that a partner's link has named, so that they count only once. What the
 * link didn't name is 0.
 */
export function readScheduleHint(utilitiesService: UtilitiesService): ScheduleHint | null {
  const hint = utilitiesService.getRecord<{ providerId?: string; selectedTime?: string }>(SCHEDULE_HINT);
  if (!hint) return null;
  utilitiesService.removeLocal(SCHEDULE_HINT);
  return { technicianId: wholeNumber(hint.providerId), time: wholeNumber(hint.selectedTime) };
}

const wholeNumber = (text = '') => Number.parseInt(text, 10) || 0;
