/*
 * Pins down how free windows become bookable times, how a wished or booked time is fitted into
 * them, and how far ahead free times are loaded. Windows are written as short clock strings that
 * `calendar` expands, and results are turned back into clock or date text, so the expectations
 * read without timestamps. Where the present matters, it is passed in, so the real clock has no
 * influence.
 */
import { dateFromTimestamp, timestampFromDate } from '../../core/utilities/dates';
import {
  bookablePeriod,
  BookingRules,
  closestTime,
  isFreeAt,
  OfferedDay,
  offeredDays,
  withBookedTime,
} from './offered-days';

const at = (time: string, day = '2027-03-02') => timestampFromDate(`${day} ${time}:00`);
const midnight = (date: number) => dateFromTimestamp(date).slice(0, 10);
const clock = (time: number) => dateFromTimestamp(time).slice(11, 16);

/** "08:30-14:00 15:00-18:00" on one day. */
function calendar(windows: string, day = '2027-03-02') {
  const times = windows.split(' ').map((window) => {
    const [startDate, endDate] = window.split('-').map((time) => `${day} ${time}:00`);
    return { startDate, endDate };
  });
  return { day: `${day} 00:00:00`, times };
}

describe('offeredDays', () => {
  const halfHours = { increment: 1_800_000 };

  // In the first case, two hours of work must end by 14:00, so 12:00 is the latest start. The
  // window's own start at 08:30 is offered too, although it isn't a full hour.
  it.each<[string, string, Partial<BookingRules>, string]>([
    ['the start and whole hours while the job fits', '08:30-14:00', {}, '08:30 09:00 10:00 11:00 12:00'],
    ['only the start, when technicians must not wait', '08:30-14:00', { optimized: true }, '08:30'],
    ['finer times', '09:00-12:00', { bookingHours: 1, ...halfHours }, '09:00 09:30 10:00 10:30 11:00'],
    ['nothing in a window that is too short', '08:00-09:30 15:00-17:00', {}, '15:00'],
    ['a time of two windows once', '09:00-12:00 10:00-13:00', {}, '09:00 10:00 11:00'],
    ['nothing within 45 minutes', '08:00-11:00', { bookingHours: 1 }, '09:00 10:00'],
  ])('offers %s', (_, windows, rules, expected) => {
    // At 07:15, a start at 08:00 is exactly 45 minutes away. The notice must be exceeded, not just
    // met, so the last case begins at 09:00.
    const [day] = offeredDays([calendar(windows)], { bookingHours: 2, ...rules }, at('07:15'));
    expect(day.times.map(clock).join(' ')).toBe(expected);
  });

  it('leaves out days on which nothing can be booked', () => {
    // The first day has no `times` at all, and the second has one hour for a job of two.
    const days = [
      { day: '2027-03-01 00:00:00' },
      calendar('08:00-09:00', '2027-03-02'),
      calendar('08:00-18:00', '2027-03-04'),
    ];
    const offered = offeredDays(days, { bookingHours: 2 }, at('06:00'));
    expect(offered.map(({ date }) => midnight(date))).toEqual(['2027-03-04']);
  });
});

describe('a wished time', () => {
  const days: readonly OfferedDay[] = [
    { date: at('00:00'), times: [at('08:00'), at('10:00')] },
    { date: at('00:00', '2027-03-04'), times: [at('09:00', '2027-03-04'), at('11:00', '2027-03-04')] },
  ];

  // March 3 isn't one of the days, so that wish falls back to the very first time, not to the
  // nearest one.
  it.each([
    ['stays if it is offered', at('11:00', '2027-03-04'), at('11:00', '2027-03-04')],
    ['is replaced by the first time of the same day', at('10:00', '2027-03-04'), at('09:00', '2027-03-04')],
    ['is replaced by the first time of all if its day is full', at('10:00', '2027-03-03'), at('08:00')],
    ['may be missing', null, at('08:00')],
  ])('%s', (_, wish, expected) => {
    expect(closestTime(days, wish)).toBe(expected);
  });

  it('stays on offer for the customer who has booked it', () => {
    const booked = at('14:00', '2027-03-04');
    expect(withBookedTime(days, booked)[1].times[0]).toBe(booked);
    const dayBetween = withBookedTime(days, at('14:00', '2027-03-03'));
    expect(dayBetween.map(({ date }) => midnight(date))).toEqual(['2027-03-02', '2027-03-03', '2027-03-04']);
  });
});

// At 09:00 the work crosses from one window into the next, which counts as free because they touch
// at 10:00. At 13:00 it would need the gap after 14:00.
it.each([
  ['09:00', true],
  ['13:00', false],
  ['15:00', true],
  ['16:30', false],
])(
  'technicians who are free from 8 to 14 and from 15 to 18 can do two hours of work at %s: %s',
  (time, isFree) => {
    // The backend divides their time into windows.
    expect(isFreeAt(at(time), 2, [calendar('08:00-10:00 10:00-14:00 15:00-18:00')])).toBe(isFree);
  },
);

// January 31 plus a month is February 31, which `Date` carries over to March 3.
it.each([
  ['a month ahead', false, '2027-02-10', '2027-03-10 23:59:59'],
  ['a few days longer if the next month has no such day', false, '2027-01-31', '2027-03-03 23:59:59'],
  ['a year ahead for fleets', true, '2027-02-10', '2028-02-10 23:59:59'],
])('loads free times %s', (_, isFleet, today, end) => {
  expect(bookablePeriod(isFleet, at('10:00', today))).toEqual({ start: `${today} 10:00:00`, end });
});
