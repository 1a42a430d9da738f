// The backend writes local wall-clock times without a zone: "2021-03-07 08:05:00".

/** In milliseconds. */
export const HOUR = 3_600_000;

export function dateFromString(text: string): Date {
  const part = (start: number, end: number) => Number(text.slice(start, end));
  return new Date(part(0, 4), part(5, 7) - 1, part(8, 10), part(11, 13), part(14, 16), part(17, 19));
}

export function timestampFromDate(text: string): number {
  return dateFromString(text).getTime();
}

/** Accepts milliseconds, a wall-clock text or any other date text that the platform reads. */
export function dateFromTimestamp(value: number | string | Date): string {
  // The platform would read a day without a time as UTC, which is the day before in America.
  const isWallClock = typeof value === 'string' && /^\d{4}-\d{2}-\d{2}( |$)/.test(value);
  const date = isWallClock ? dateFromString(value) : new Date(value);
  const twoDigits = (part: number) => String(part).padStart(2, '0');
  const day = [date.getFullYear(), twoDigits(date.getMonth() + 1), twoDigits(date.getDate())];
  const time = [date.getHours(), date.getMinutes(), date.getSeconds()].map(twoDigits);
  return `${day.join('-')} ${time.join(':')}`;
}

/** Returns the start of the date's day. A value that is not a date is returned unchanged. */
export function setDateToMidnight<T>(date: T): T | Date {
  return date instanceof Date ? atTime(date, 0, 0, 0) : date;
}

/** The midnight before a point in time, both in milliseconds. */
export function startOfDay(time: number): number {
  return new Date(time).setHours(0, 0, 0, 0);
}

/** Returns the last whole second of the date's day. A value that is not a date is returned unchanged. */
export function setDateToEndOfDay<T>(date: T): T | Date {
  return date instanceof Date ? atTime(date, 23, 59, 59) : date;
}

export function seconds(count: number): number {
  return count * 1000;
}

function atTime(date: Date, hours: number, minutes: number, secondsOfMinute: number): Date {
  return new Date(date.getFullYear(), date.getMonth(), date.getDate(), hours, minutes, secondsOfMinute);
}
