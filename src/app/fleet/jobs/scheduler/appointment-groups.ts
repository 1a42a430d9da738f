import type { JobRequestGroup } from '../../../core/jobs/job.service';
import { SHORTEST_NOTICE } from '../../../core/jobs/job-request-state';
import type { CalendarDay, TimeWindow } from '../../../core/records/availability';
import type { JobRequest } from '../../../core/records/job';
import { timestampFromDate } from '../../../core/utilities/dates';
import type { WarningData } from '../../../shared/dialogs/confirm-dialog-content.component';
import { OfferedDay, offeredDays } from '../../../shared/schedule/offered-days';

/** Quotes that can be done in a single visit, and the time of that visit. All times are in milliseconds. */
export interface AppointmentGroup extends JobRequestGroup {
  readonly jobRequests: readonly JobRequest[];
  /** All available times. */
  readonly days: readonly OfferedDay[];
  /** The earliest available times. */
  readonly times: readonly number[];
  /** A time that was picked in the calendar. */
  readonly customStartDate: number | null;
  /** The time that "Schedule" would book. */
  readonly chosenTime: number | null;
  /** The time of the visit, once it has been scheduled. */
  readonly selectedTime: number | null;
  /** Whether a request to schedule the group got no answer, and it is still unknown what became of it. */
  readonly isUncertain: boolean;
  /** The user has decided not to schedule this group now. */
  readonly doNotSchedule: boolean;
}

const EARLIEST_TIMES = 4;

export const toAppointmentGroup = (
  group: JobRequestGroup,
  quotes: readonly JobRequest[],
): AppointmentGroup => ({
  ...group,
  jobRequests: group.jobRequestIds.flatMap((id) => quotes.find((quote) => quote.id === id) ?? []),
  days: [],
  times: [],
  customStartDate: null,
  chosenTime: null,
  selectedTime: null,
  isUncertain: false,
  doNotSchedule: false,
});

/**
 * Adds the available times to a group, and proposes the earliest one. A time that was picked before is kept if it is
 * still free.
 */
export function withAvailability(
  group: AppointmentGroup,
  calendar: readonly CalendarDay[] = [],
  now = Date.now(),
): AppointmentGroup {
  const rules = { bookingHours: group.serviceHrs };
  const days = offeredDays(calendar, rules, now);
  // A period that has begun, or is about to, is only proposed if there is no other.
  const isAhead = ({ startDate }: Partial<TimeWindow>) =>
    !!startDate && timestampFromDate(startDate) > now + SHORTEST_NOTICE;
  const ahead = calendar.map((day) => ({ ...day, times: day.times?.filter(isAhead) }));
  const timesOn = (some: readonly OfferedDay[]) => [...new Set(some.flatMap(({ times }) => times))];
  const proposed = timesOn(offeredDays(ahead, rules, now));
  const free = timesOn(days);
  const earliest = (proposed.length > 0 ? proposed : free).slice(0, EARLIEST_TIMES);
  const { customStartDate } = group;
  return {
    ...group,
    days,
    times: earliest,
    customStartDate: customStartDate && free.includes(customStartDate) ? customStartDate : null,
    chosenTime: earliest[0] ?? null,
  };
}

export const isConfirmed = ({ selectedTime, doNotSchedule }: AppointmentGroup) =>
  !!selectedTime || doNotSchedule;

/** Returns the next group without a decision. After the end of the list, the search continues at its start. */
export function nextUnconfirmed(
  groups: readonly AppointmentGroup[],
  currentId: number,
): AppointmentGroup | undefined {
  const position = groups.findIndex(({ id }) => id === currentId) + 1;
  return [...groups.slice(position), ...groups.slice(0, position)].find((group) => !isConfirmed(group));
}

const groupsText = (count: number) => `appointment group${count === 1 ? '' : 's'}`;

/** The question to a user who is about to leave the scheduler. */
export function leavingMessage(groups: readonly AppointmentGroup[]): WarningData {
  if (groups.length === 0) return { message1: 'Would you like to exit Bulk Scheduler?' };
  const left = groups.filter(({ selectedTime }) => !selectedTime).length;
  if (left === 0)
    return {
      message1: `You have successfully scheduled ${groups.length} ${groupsText(groups.length)}.`,
      message2: 'Click continue to view your scheduled appointments.',
    };
  return {
    message1: `There ${left === 1 ? 'is' : 'are'} ${left} unscheduled ${groupsText(left)}.`,
    message2: 'Leaving the bulk scheduler will ungroup these quotes.',
  };
}
