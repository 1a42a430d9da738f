import { dateFromTimestamp } from '../../src/app/core/utilities/dates.ts';

export const now = () => dateFromTimestamp(Date.now());

/** Returns a full hour on a day counted from today. */
export function onDay(days: number, hour: number): string {
  const date = new Date();
  date.setDate(date.getDate() + days);
  return dateFromTimestamp(date.setHours(hour, 0, 0, 0));
}

/** The same, but on Monday in place of a Sunday, when nobody works. */
export function onWorkday(days: number, hour: number): string {
  const date = new Date();
  date.setDate(date.getDate() + days);
  return onDay(date.getDay() === 0 ? days + 1 : days, hour);
}
