import { dateFromTimestamp } from '../../src/app/core/utilities/dates.ts';

export const now = () => dateFromTimestamp(Date.now());

/** A full hour on a day counted from today. */
export function onDay(days: number, hour: number): string {
  const date = new Date();
  date.setDate(date.getDate() + days);
  return dateFromTimestamp(date.setHours(hour, 0, 0, 0));
}
