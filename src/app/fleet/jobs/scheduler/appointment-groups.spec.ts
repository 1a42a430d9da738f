/*
 * Checks how a group of quotes gets its proposed times, keeps a picked time, finds the next
 * undecided group and words the leaving message. `calendar` and `at` place everything on one day,
 * and the current time is passed in, so the results don't depend on the real clock.
 */
import type { TimeWindow } from '../../../core/records/availability';
import { timestampFromDate } from '../../../core/utilities/dates';
import {
  AppointmentGroup,
  leavingMessage,
  nextUnconfirmed,
  toAppointmentGroup,
  withAvailability,
} from './appointment-groups';

const at = (time: string) => timestampFromDate(`2027-01-04 ${time}:00`);
/**
 * Visits last two hours, and the ids are deliberately out of numerical order. The quote list is
 * empty, so `jobRequests` is too.
 */
const group = (fields: Partial<AppointmentGroup> = {}): AppointmentGroup => ({
  ...toAppointmentGroup({ id: 1, jobRequestIds: [12, 11], serviceHrs: 2 }, []),
  ...fields,
});
const calendar = (...windows: readonly (readonly [string, string])[]) => [
  {
    day: '2027-01-04 00:00:00',
    times: windows.map(([start, end]) => ({
      startDate: `2027-01-04 ${start}:00`,
      endDate: `2027-01-04 ${end}:00`,
    })),
  },
];

describe('appointment groups', () => {
  // At 10:10 the 10:30 window is too close, so the later one supplies the times, up to 19:00, the
  // last start that leaves two hours before 21:00. At 08:30 the only window is too close, so its
  // remaining free time, 10:00, is used after all. A window of an hour and a half fits no visit,
  // and one without dates is ignored.
  it.each([
    ['10:10', calendar(['10:30', '15:00'], ['16:00', '21:00']), ['16:00', '17:00', '18:00', '19:00']],
    ['08:00', calendar(['08:50', '12:00']), ['08:50', '09:00', '10:00']],
    ['08:30', calendar(['08:45', '12:00']), ['10:00']],
    ['06:00', calendar(['10:30', '12:00']), []],
    ['06:00', undefined, []],
    ['06:00', [{ day: '2027-01-04 00:00:00', times: [{}] as TimeWindow[] }], []],
  ])('proposes the earliest times at %s', (now, days, times) => {
    // The old choice of 07:00 must not survive: it gives way to the first proposal, or to null if
    // there is none.
    const found = withAvailability(group({ chosenTime: at('07:00') }), days, at(now));
    expect(found.times).toEqual(times.map(at));
    expect(found.chosenTime).toBe(found.times[0] ?? null);
  });

  it('offers the time that the user has picked before, as long as it is free', () => {
    const picked = group({ customStartDate: at('18:00') });
    const now = at('06:00');
    // A visit at 18:00 ends at 20:00, so it just fits the first calendar but not the one that
    // closes at 19:00.
    expect(withAvailability(picked, calendar(['08:00', '20:00']), now).customStartDate).toBe(at('18:00'));
    expect(withAvailability(picked, calendar(['08:00', '19:00']), now).customStartDate).toBeNull();
  });

  it('keeps the order of its quotes', () => {
    const quotes = [11, 12, 13].map((id) => ({ id, status: 2 }));
    // The order comes from `jobRequestIds`, not from the list of quotes, and quote 13 is left out
    // because the group doesn't name it.
    expect(toAppointmentGroup(group(), quotes).jobRequests.map(({ id }) => id)).toEqual([12, 11]);
  });

  it('finds the next group without a decision, also at the start of the list', () => {
    const groups = [
      group({ id: 1 }),
      group({ id: 2, doNotSchedule: true }),
      group({ id: 3, selectedTime: 5 }),
    ];
    // From group 2 the search passes group 3, which has a time, and wraps round to group 1.
    // Without group 1, all are decided and nothing is found.
    expect(nextUnconfirmed(groups, 2)?.id).toBe(1);
    expect(nextUnconfirmed(groups.slice(1), 3)).toBeUndefined();
  });

  it('tells a user who leaves how many groups are not scheduled', () => {
    const scheduled = group({ selectedTime: 5 });
    // A group marked `doNotSchedule` counts as decided for `nextUnconfirmed`, but here still as
    // unscheduled, hence the 1 in the third line.
    const lines = [
      [],
      [scheduled],
      [scheduled, group({ doNotSchedule: true })],
      [scheduled, group(), group()],
    ].map((groups) => leavingMessage(groups).message1);
    expect(lines).toEqual([
      'Would you like to exit Bulk Scheduler?',
      'You have successfully scheduled 1 appointment group.',
      'There is 1 unscheduled appointment group.',
      'There are 2 unscheduled appointment groups.',
    ]);
  });
});
