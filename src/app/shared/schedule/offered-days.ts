import { SHORTEST_NOTICE } from '../../core/jobs/job-request-state';
import type { CalendarDay, TimeWindow } from '../../core/records/availability';
import type { TimeSlot } from '../../core/records/job';
import { dateFromTimestamp, HOUR, startOfDay, timestampFromDate } from '../../core/utilities/dates';

// Works out what a customer can book from the periods in which technicians are free. All times are in milliseconds.

export interface BookingRules {
  /** How long the job takes. */
  readonly bookingHours: number;
  /** Only the start of each window can be booked, not any time in it. */
  readonly optimized?: boolean;
  /** The time between two offered start times within a window. Without it, an hour. */
  readonly increment?: number;
}

/** A day on which something can be booked. */
export interface OfferedDay {
  /** Its midnight. */
  readonly date: number;
  /** Never empty. The first one is proposed. */
  readonly times: readonly number[];
}

export function offeredDays(
  calendar: readonly CalendarDay[],
  rules: BookingRules,
  now = Date.now(),
): readonly OfferedDay[] {
  return calendar
    .map(({ day, times }) => {
      const inWindows = (times ?? []).flatMap((window) => timesWithin(window, rules));
      const inTime = inWindows.filter((time) => time > now + SHORTEST_NOTICE);
      return { date: timestampFromDate(day), times: [...new Set(inTime)] };
    })
    .filter(({ times }) => times.length > 0);
}

/** The start of the window, then whole hours (or whatever the increment is) while the job still fits. */
function timesWithin(
  { startDate, endDate }: TimeWindow,
  { bookingHours, optimized, increment = HOUR }: BookingRules,
): readonly number[] {
  if (!startDate || !endDate) return [];
  const start = timestampFromDate(startDate);
  const latest = timestampFromDate(endDate) - bookingHours * HOUR;
  if (latest < start) return [];
  if (optimized) return [start];
  const times = [start];
  for (let time = nextMultiple(start, increment); time <= latest; time += increment) times.push(time);
  return times;
}

const nextMultiple = (time: number, increment: number) => (Math.floor(time / increment) + 1) * increment;

/** The wished time or, if it isn't offered, the first time of that day, or else the first time of all. */
export function closestTime(days: readonly OfferedDay[], wish: number | null): number | null {
  const day = days.find(({ date }) => wish && date === startOfDay(wish)) ?? days[0];
  return day?.times.find((time) => time === wish) ?? day?.times[0] ?? null;
}

/** Adds the time that the customer already holds, which the backend doesn't list as free. */
export function withHeldTime(days: readonly OfferedDay[], held: number): readonly OfferedDay[] {
  const date = startOfDay(held);
  const times = days.find((day) => day.date === date)?.times ?? [];
  if (times.includes(held)) return days;
  const others = days.filter((day) => day.date !== date);
  return [...others, { date, times: [held, ...times] }].sort((one, other) => one.date - other.date);
}

/** Removes a time that has turned out to be taken. */
export function withoutTime(days: readonly OfferedDay[], taken: number): readonly OfferedDay[] {
  return days
    .map((day) => ({ ...day, times: day.times.filter((time) => time !== taken) }))
    .filter(({ times }) => times.length > 0);
}

/** The period for which free times are asked: from now to the end of the day in a month, or in a year for fleets. */
export function bookablePeriod(isFleet = false, now = Date.now()) {
  const end = new Date(now);
  end.setMonth(end.getMonth() + (isFleet ? 12 : 1));
  end.setHours(23, 59, 59);
  return { start: dateFromTimestamp(now), end: dateFromTimestamp(end) };
}

export function slotAt(start: number, bookingHours: number, locationId?: number): TimeSlot {
  return {
    startDate: dateFromTimestamp(start),
    endDate: dateFromTimestamp(start + bookingHours * HOUR),
    ...(locationId !== undefined && { locationId }),
  };
}
