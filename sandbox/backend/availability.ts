import { JOB_STATUS } from '../../src/app/core/constants/jobs.ts';
import type {
  AvailabilityRequest,
  CalendarDay,
  TimeWindow,
} from '../../src/app/core/records/availability.ts';
import type { Job } from '../../src/app/core/records/job.ts';
import { dateFromString, dateFromTimestamp, timestampFromDate } from '../../src/app/core/utilities/dates.ts';
import { onDay } from './dates.ts';
import type { Operations } from './operation.ts';
import { done, forAnybody, refused } from './operation.ts';
import type { Records } from './records.ts';
import { technicians } from './seeds/technicians.ts';

const hour = 3_600_000;
const halfHour = hour / 2;
const daysAhead = 14;

/** A stretch of time in milliseconds. */
interface Stretch {
  readonly start: number;
  readonly end: number;
}

const { NEW, SCHEDULING, SCHEDULED, ENROUTE, WORKING, HOLD } = JOB_STATUS;
const open: readonly number[] = [NEW, SCHEDULING, SCHEDULED, ENROUTE, WORKING, HOLD];

const stretchOf = ({ startDate, endDate }: TimeWindow): Stretch => ({
  start: timestampFromDate(startDate),
  end: timestampFromDate(endDate),
});

const without = (free: readonly Stretch[], taken: Stretch): Stretch[] =>
  free
    .flatMap(({ start, end }) => [
      { start, end: Math.min(end, taken.start) },
      { start: Math.max(start, taken.end), end },
    ])
    .filter(({ start, end }) => start < end);

/** Returns who works on a day. There is one technician, from eight to six, and nobody on a Sunday. */
export function technicianOn(date: string): number | undefined {
  const weekday = dateFromString(date).getDay();
  return weekday ? technicians[weekday % technicians.length].providerId : undefined;
}

interface Search {
  readonly records: Records;
  /** The period to search in. */
  readonly within: Stretch;
  readonly hours: number;
  readonly providerId?: number;
  /** The appointment whose time is to change. It doesn't block its own new time. */
  readonly moved?: (job: Job) => boolean;
}

function freeOn(day: number, { records, within, hours, providerId, moved = () => false }: Search): Stretch[] {
  const workday = { start: timestampFromDate(onDay(day, 8)), end: timestampFromDate(onDay(day, 18)) };
  const technician = technicianOn(onDay(day, 8));
  if (!technician || (providerId && providerId !== technician)) return [];
  return records.jobs
    .filter((job) => open.includes(job.status) && !moved(job))
    .map(stretchOf)
    .reduce(without, [workday])
    .map(({ start, end }) => ({
      start: Math.ceil(Math.max(start, within.start) / halfHour) * halfHour,
      end: Math.min(end, within.end),
    }))
    .filter(({ start, end }) => end - start >= hours * hour);
}

/**
 * Divides a free stretch into windows as long as the job, one after the other, so that no technician waits in between.
 */
const inTurn = ({ start, end }: Stretch, hours: number): Stretch[] =>
  Array.from({ length: Math.floor((end - start) / (hours * hour)) }, (_, index) => ({
    start: start + index * hours * hour,
    end: start + (index + 1) * hours * hour,
  }));

const windowOf = ({ start, end }: Stretch): TimeWindow => ({
  startDate: dateFromTimestamp(start),
  endDate: dateFromTimestamp(end),
});

/** Returns whether a technician is still free at a time that a customer has chosen. */
export function isFree(slot: TimeWindow, records: Records, moved?: (job: Job) => boolean): boolean {
  const within = stretchOf(slot);
  const search = { records, within, hours: (within.end - within.start) / hour, moved };
  return Array.from({ length: daysAhead }, (_, day) => freeOn(day, search)).some(({ length }) => length > 0);
}

/** Answers, day by day, when a technician is free for so many hours. */
export function freeDays(records: Records, hours: number): CalendarDay[] {
  const search = { records, within: { start: Date.now(), end: Infinity }, hours };
  return Array.from({ length: daysAhead }, (_, day) => ({
    day: onDay(day, 0),
    times: freeOn(day, search).map(windowOf),
  }));
}

export const availability: Operations = {
  '/job/getavailability': forAnybody((wanted: AvailabilityRequest, { records, user }) => {
    const { start, end, providerId, jobId, jobRequestId, includeProviderDetails } = wanted;
    const hours = Number(wanted.bookingHours) || 1;
    // A fleet's drivers come and go, so a fleet may choose any time.
    const optimized = !!wanted.optimized && !user?.fleet;
    const search = {
      records,
      within: {
        start: Math.max(Date.now(), start ? timestampFromDate(start) : 0),
        end: end ? timestampFromDate(end) : Infinity,
      },
      hours,
      providerId,
      moved: (job: Job) => job.id === jobId || job.jobRequestId === jobRequestId,
    };
    const calendar = Array.from({ length: daysAhead }, (_, day) => {
      const free = freeOn(day, search);
      const times = (optimized ? free.flatMap((one) => inTurn(one, hours)) : free).map(windowOf);
      return { day: onDay(day, 0), times };
    });
    const windows = calendar.flatMap(({ times }) => times);
    if (!windows.length) return refused('NO_AVAILABILITY', 'No technician is free.');

    const providerDetails = technicians.map(({ providerId: id, firstName, lastName }) => ({
      id,
      firstName,
      lastName,
    }));
    return done({
      availability: windows,
      calendar,
      optimized,
      ...(includeProviderDetails && { providerDetails }),
    });
  }),
};
