/*
 * Checks how quotes are sorted into tabs, which tab opens first, how links are read, and when a
 * quote may be scheduled or is too late. Each case builds a small quote with `quote` and passes it
 * straight to the functions, without Angular's test bed.
 */
import { FLEET_QUOTES_TAB } from '../../../core/constants/fleet';
import { JOB_REQUEST_STATUS } from '../../../core/constants/jobs';
import type { JobRequest } from '../../../core/records/job';
import { dateFromTimestamp } from '../../../core/utilities/dates';
import { hasStartPassed, idsIn, maySchedule, startingTab, tabNamed, tabOf } from './quote-tabs';

const { APPROVE, SCHEDULE, DENIED } = FLEET_QUOTES_TAB;
const { NEW, PENDING, CLAIMED, CANCELLED, PENDING_APPROVAL } = JOB_REQUEST_STATUS;
const times = [{ startDate: '2027-01-04 09:00:00', endDate: '2027-01-04 11:00:00' }];
/**
 * The spread comes last, so a case can override the pending status. `quote({})` has neither an
 * owner nor a start.
 */
const quote = (fields: Partial<JobRequest>): JobRequest => ({ id: 1, status: PENDING, ...fields });

describe('quote tabs', () => {
  // The two NEW fleet quotes with times differ only in `masterUserId`: 0 puts the quote up for
  // approval, 7 leaves it without a tab.
  it.each([
    [{ status: PENDING }, SCHEDULE],
    [{ status: NEW, times: [] }, SCHEDULE],
    [{ status: NEW, times, fleet: true, masterUserId: 0 }, APPROVE],
    [{ status: NEW, times, fleet: true, masterUserId: 7 }, undefined],
    [{ status: CANCELLED, fleet: true, masterUserId: 0 }, DENIED],
    [{ status: CLAIMED, approved: true }, undefined],
  ])('shows %o in tab %s', (fields, tab) => expect(tabOf(quote(fields))).toBe(tab));

  it('begins with the tab that shows what the user has to do', () => {
    // `quote({})` is pending and so belongs to SCHEDULE. An empty list has no such quote, which is
    // why even an employee then starts at APPROVE.
    const [toApprove, ready] = [quote({ status: PENDING_APPROVAL }), quote({})];
    expect(startingTab([toApprove, ready], { master: true })).toBe(APPROVE);
    expect(startingTab([toApprove, ready], { master: false })).toBe(SCHEDULE);
    expect(startingTab([ready], { master: true })).toBe(SCHEDULE);
    expect(startingTab([], { master: false })).toBe(APPROVE);
  });

  it('reads links, and ignores what makes no sense in them', () => {
    // 'constructor' is inherited by every object literal, so a plain lookup would return a
    // function instead of falling back to APPROVE.
    expect(['', 'schedule', 'approved', 'constructor'].map(tabNamed)).toEqual([
      null,
      SCHEDULE,
      APPROVE,
      APPROVE,
    ]);
    expect(idsIn('12,15')).toEqual([12, 15]);
    // 'x' becomes NaN and the empty part after the comma becomes 0. Both are falsy and get
    // dropped, as an id of 0 would be.
    expect(idsIn('x,')).toEqual([]);
  });

  it('lets employees schedule their quotes, and masters only those of their own vehicles', () => {
    const master = { id: 1, master: true };
    expect(maySchedule(quote({ userId: 1 }), master)).toBe(true);
    expect(maySchedule(quote({ userId: 2 }), master)).toBe(false);
    // A user without a `master` field counts as an employee, so the differing ids don't matter.
    expect(maySchedule(quote({ userId: 2 }), { id: 3 })).toBe(true);
  });

  it('says whether the time of a quote has passed or is too close', () => {
    const startingIn = (minutes: number) =>
      quote({ startDate: dateFromTimestamp(Date.now() + minutes * 60_000) });
    // `SHORTEST_NOTICE` has to lie between these two values; changing it beyond them breaks the
    // test.
    expect(hasStartPassed(startingIn(30))).toBe(true);
    expect(hasStartPassed(startingIn(50))).toBe(false);
    expect(hasStartPassed(quote({}))).toBe(false);
  });
});
