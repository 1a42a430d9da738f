/*
 * Checks that wall-clock texts and dates convert in local time, under a fixed zone west of UTC.
 */
import { dateFromString, dateFromTimestamp, setDateToEndOfDay, timestampFromDate } from './dates';

describe('dates', () => {
  beforeAll(() => vi.stubEnv('TZ', 'America/Los_Angeles'));
  afterAll(() => vi.unstubAllEnvs());

  it('reads and writes local wall-clock texts', () => {
    const morning = new Date(2021, 2, 7, 8, 5, 0);
    // The 999 milliseconds vanish, because the text ends at whole seconds.
    expect(dateFromTimestamp(morning.getTime() + 999)).toBe('2021-03-07 08:05:00');
    expect(timestampFromDate('2021-03-07 08:05:00')).toBe(morning.getTime());
    expect(dateFromString('2021-01-31')).toEqual(new Date(2021, 0, 31));
  });

  it('keeps the day of a text without a time', () => {
    // Guards the next check: west of UTC, a UTC reading would give 2021-03-06 16:00:00 instead.
    expect(new Date().getTimezoneOffset()).toBeGreaterThan(0);
    expect(dateFromTimestamp('2021-03-07')).toBe('2021-03-07 00:00:00');
  });

  it('ends a day on its last whole second, in a new date', () => {
    const noon = new Date(2021, 2, 7, 12);
    expect(setDateToEndOfDay(noon)).toEqual(new Date(2021, 2, 7, 23, 59, 59));
    expect(noon.getHours()).toBe(12);
  });
});
