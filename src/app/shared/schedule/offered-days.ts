import { SHORTEST_NOTICE } from '../../core/jobs/job-request-state';
import type { CalendarDay, TimeWindow } from '../../core/records/availability';
import type { TimeSlot } from '../../core/records/job';
import { dateFromTimestamp, HOUR, startOfDay, timestampFromDate } from '../../core/utilities/dates';

// Works out what a customer can book from the periods in which technicians are free. All times are in milliseconds.

export interface BookingRules {
  /** The length of the job. */
  readonly bookingHours: number;
  /** Customers can book only the start of each window, not any time in it. */
  readonly optimized?: boolean;
  /** The time between two start times that are offered in the same window. Without it, this is an hour. */
  readonly increment?: number;
}

/** A day on which customers can book a time. */
export interface OfferedDay {
  /** The midnight at which the day begins. */
  readonly date: number;
  /** The list is never empty. Its first time is proposed. */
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

/** Returns the start of the window, and then each full hour at which the job still fits. `increment` replaces the hour. */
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

/** Returns the wished time if it is offered, or else the first time of the same day, or else the first time of all. */
export function closestTime(days: readonly OfferedDay[], wish: number | null): number | null {
  const day = days.find(({ date }) => wish && date === startOfDay(wish)) ?? days[0];
  return day?.times.find((time) => time === wish) ?? day?.times[0] ?? null;
}

/** Adds the time that the customer has already booked. The backend doesn't list it as free. */
export function withBookedTime(days: readonly OfferedDay[], booked: number): readonly OfferedDay[] {
  const date = startOfDay(booked);
  const times = days.find((day) => day.date === date)?.times ?? [];
  if (times.includes(booked)) return days;
  const others = days.filter((day) => day.date !== date);
  return [...others, { date, times: [booked, ...times] }].sort((one, other) => one.date - other.date);
}

/** Returns whether technicians are free for the whole job at this time, whether or not the time is offered. */
export function isFreeAt(start: number, bookingHours: number, calendar: readonly CalendarDay[]): boolean {
  const windows = calendar
    .flatMap(({ times }) => times ?? [])
    .map(({ startDate, endDate }) => ({ from: timestampFromDate(startDate), to: timestampFromDate(endDate) }))
    .sort((one, other) => one.from - other.from);
  const end = windows.reduce((free, { from, to }) => (from <= free ? Math.max(free, to) : free), start);
  return end > start && end >= start + bookingHours * HOUR;
}

/** Removes a time that is no longer free. */
export function withoutTime(days: readonly OfferedDay[], taken: number): readonly OfferedDay[] {
  return days
    .map((day) => ({ ...day, times: day.times.filter((time) => time !== taken) }))
    .filter(({ times }) => times.length > 0);
}

/**
 * Returns the period for which free times are loaded. It ends with the same day of the next month, or of the next year
 * for fleets.
 */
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
