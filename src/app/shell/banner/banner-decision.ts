/*
 * Picks the banner in two stages. The Pacific date and hour settle holidays and the closed hours
 * without a request; only then does `decideBanner` ask for slots, for today before 15:00 and for
 * tomorrow from then on. A `null` result means no banner.
 */
import type { AvailabilityRequest, TimeWindow } from '../../core/records/availability';
import { dateFromTimestamp, setDateToEndOfDay, timestampFromDate } from '../../core/utilities/dates';
import { marketKey } from '../../core/utilities/markets';

/** What the banner says: that the service is closed, whom to call for towing, or that few slots are free. */
export type BannerKind = 'holiday' | 'towing' | 'same-day' | 'next-day';

const THREE_HOURS = 10_800_000;

/** Returns the banner if the date and the hour alone decide it. */
export function bannerByTime(now: Date): BannerKind | null {
  const { hour, ...date } = pacificTime(now);
  // A holiday wins over the closed hours: Thanksgiving at 20:00 is a holiday, not towing.
  if (isHoliday(date)) return 'holiday';
  return hour < 6 || hour >= 18 ? 'towing' : null;
}

/** Returns the banner that applies at this moment. The free slots are only loaded if they matter. */
export async function decideBanner(
  now: Date,
  market: string,
  freeSlots: (request: AvailabilityRequest) => Promise<readonly TimeWindow[]>,
): Promise<BannerKind | null> {
  const banner = bannerByTime(now);
  if (banner || !market) return banner;

  const key = marketKey(market);
  // Outside the served area the market becomes empty. That ends the search before 15:00, while the
  // later request for tomorrow is still made.
  const servedMarket = key === 'out_of_area' ? '' : key;
  if (pacificTime(now).hour >= 15) {
    const slots = await freeSlots({ ...tomorrow(now), leadTime: 0, bookingHours: 3, market: servedMarket });
    return slots.some(isLongEnough) ? 'next-day' : null;
  }
  if (!servedMarket) return null;
  const slots = await freeSlots({
    ...restOfDay(now),
    leadTime: '0',
    bookingHours: '3',
    market: servedMarket,
  });
  // A slot that has already begun may count, provided it ends at least three hours from now: at
  // 13:30, 12:00 to 16:30 counts, 12:00 to 16:00 does not.
  const earliestEnd = dateFromTimestamp(now.getTime() + THREE_HOURS);
  return slots.some((slot) => isLongEnough(slot) && slot.endDate >= earliestEnd) ? 'same-day' : null;
}

interface CalendarDay {
  readonly month: number;
  readonly day: number;
  readonly weekday: string;
}

/** Returns the date and the hour in Pacific time, in which the service's hours are given. */
function pacificTime(now: Date): CalendarDay & { readonly hour: number } {
  // `h23` counts the hours from 0 to 23. With the AM and PM that `en-US` uses by default, 15:00
  // would arrive as 3 and pass for closed hours.
  const format = new Intl.DateTimeFormat('en-US', {
    timeZone: 'America/Los_Angeles',
    month: 'numeric',
    day: 'numeric',
    weekday: 'long',
    hour: 'numeric',
    hourCycle: 'h23',
  });
  const parts = Object.fromEntries(format.formatToParts(now).map(({ type, value }) => [type, value]));
  return {
    month: Number(parts['month']),
    day: Number(parts['day']),
    weekday: parts['weekday'],
    hour: Number(parts['hour']),
  };
}

/**
 * Movable holidays are found by weekday and date range: the last Monday in May falls on 25 to 31,
 * the first Monday in September on 1 to 7, the fourth Thursday in November on 22 to 28.
 */
function isHoliday({ month, day, weekday }: CalendarDay): boolean {
  const newYearsDay = month === 1 && day === 1;
  const memorialDay = month === 5 && weekday === 'Monday' && day > 24;
  const fourthOfJuly = month === 7 && day === 4;
  const laborDay = month === 9 && weekday === 'Monday' && day < 8;
  const thanksgiving = month === 11 && weekday === 'Thursday' && day > 21 && day < 29;
  const christmasDay = month === 12 && day === 25;
  return newYearsDay || memorialDay || fourthOfJuly || laborDay || thanksgiving || christmasDay;
}

function restOfDay(now: Date): Pick<AvailabilityRequest, 'start' | 'end'> {
  return { start: dateFromTimestamp(now), end: dateFromTimestamp(setDateToEndOfDay(now)) };
}

function tomorrow(now: Date): Pick<AvailabilityRequest, 'start' | 'end'> {
  const sameTime = new Date(now);
  // `setDate` carries over the end of a month: 30 June plus one day gives 1 July.
  sameTime.setDate(now.getDate() + 1);
  const morning = new Date(sameTime);
  morning.setHours(7, 0, 0);
  return { start: dateFromTimestamp(morning), end: dateFromTimestamp(sameTime) };
}

function isLongEnough({ startDate, endDate }: TimeWindow): boolean {
  return timestampFromDate(endDate) - timestampFromDate(startDate) >= THREE_HOURS;
}
