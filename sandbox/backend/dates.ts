const two = (value: number) => String(value).padStart(2, '0');

/** The backend writes every time as local wall-clock text, "2026-03-05 08:30:00". */
export function wallClock(date: Date): string {
  const day = [date.getFullYear(), two(date.getMonth() + 1), two(date.getDate())].join('-');
  return `${day} ${[date.getHours(), date.getMinutes(), date.getSeconds()].map(two).join(':')}`;
}

export const now = () => wallClock(new Date());

/** A full hour on a day counted from today. */
export function onDay(days: number, hour: number): string {
  const date = new Date();
  date.setDate(date.getDate() + days);
  date.setHours(hour, 0, 0, 0);
  return wallClock(date);
}
