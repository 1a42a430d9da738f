/*
 * Checks the banner at chosen moments, with slots placed relative to the moment. Each time carries
 * its UTC offset, so it means the same Pacific hour on every machine.
 */
import type { TimeWindow } from '../../core/records/availability';
import { dateFromTimestamp } from '../../core/utilities/dates';
import { decideBanner } from './banner-decision';

const HOUR = 3_600_000;

/** Returns a slot that begins and ends some hours after `now`. */
function slot(now: Date, from: number, to: number): TimeWindow {
  const at = (hours: number) => dateFromTimestamp(now.getTime() + hours * HOUR);
  return { startDate: at(from), endDate: at(to) };
}

describe('decideBanner', () => {
  // The slot used here lasts four hours and ends five hours from `now`, so it is good enough in
  // each row and the clock alone decides. Some rows sit at the edges of a date range: Memorial Day
  // 2027 falls on 31 May, while the Monday on 24 May is too early.
  it.each([
    ['Thanksgiving evening', '2026-11-26T20:00-08:00', 'holiday'],
    ['the first minutes of the year', '2027-01-01T00:05-08:00', 'holiday'],
    ['Memorial Day 2026', '2026-05-25T12:00-07:00', 'holiday'],
    ['Memorial Day 2027', '2027-05-31T12:00-07:00', 'holiday'],
    ['the Monday before Memorial Day', '2027-05-24T12:00-07:00', 'same-day'],
    ['Labor Day 2026', '2026-09-07T12:00-07:00', 'holiday'],
    ['Labor Day 2027', '2027-09-06T12:00-07:00', 'holiday'],
    ['Thanksgiving 2027', '2027-11-25T12:00-08:00', 'holiday'],
    ['the Thursday after Thanksgiving', '2028-11-30T12:00-08:00', 'same-day'],
    ['before the day', '2026-06-10T05:59-07:00', 'towing'],
    ['the morning', '2026-06-10T06:00-07:00', 'same-day'],
    ['the early afternoon', '2026-06-10T14:59-07:00', 'same-day'],
    ['the afternoon', '2026-06-10T15:00-07:00', 'next-day'],
    ['the end of the day', '2026-06-10T17:59-07:00', 'next-day'],
    ['after the day', '2026-06-10T18:00-07:00', 'towing'],
  ])('%s', async (_, time, banner) => {
    const now = new Date(time);
    expect(await decideBanner(now, 'seattle', async () => [slot(now, 1, 5)])).toBe(banner);
  });

  const halfPastOne = new Date('2026-06-10T13:30-07:00');

  // At 13:30 a slot must end at 16:30 or later. The last one lasts four hours, from 12:00 to
  // 16:00, and fails on its end alone.
  it.each([
    ['three hours long', 2.5, 5.5, 'same-day'],
    ['a minute too short', 2.5, 5.5 - 1 / 60, null],
    ['over too soon', -1.5, 2.5, null],
  ])('a slot that is %s', async (_, from, to, banner) => {
    expect(await decideBanner(halfPastOne, 'SEA', async () => [slot(halfPastOne, from, to)])).toBe(banner);
  });

  // `undefined` means that no request was made. Without a market none is made even at 15:30,
  // whereas `OUT` leads to a request with an empty market at that time.
  it.each([
    ['SEA', '13:30', 'seattle'],
    ['out_of_area', '13:30', undefined],
    ['OUT', '15:30', ''],
    ['', '15:30', undefined],
  ])('in the market "%s" at %s asks about "%s"', async (market, time, asked) => {
    const freeSlots = vi.fn(async () => []);
    await decideBanner(new Date(`2026-06-10T${time}-07:00`), market, freeSlots);
    const requests = freeSlots.mock.calls as unknown as [{ market: string }][];
    expect(requests[0]?.[0].market).toBe(asked);
  });
});
