/*
 * Handles the quotes of a fleet: approves them, puts them into groups, finds free days, and
 * schedules or unschedules several at once. Each operation first sends the ids through seen, which
 * drops quotes that don't exist or that the user may not see, and works with what is left.
 * Requests and jobs have to stay in step: approving a quote that has times and scheduling both
 * call makeAppointment, while unscheduling removes the jobs again.
 */
import { JOB_REQUEST_STATUS } from '../../src/app/core/constants/jobs.ts';
import type { JobRequest } from '../../src/app/core/records/job.ts';
import type { PaymentMethod } from '../../src/app/core/records/payment-method.ts';
import { dateFromTimestamp, timestampFromDate } from '../../src/app/core/utilities/dates.ts';
import { freeDays } from './availability.ts';
import { now } from './dates.ts';
import type { Operations, UserCall } from './operation.ts';
import { done, forUser, refused } from './operation.ts';
import { makeAppointment } from './scheduling.ts';
import { paymentMethods } from './seeds/payment-methods.ts';

const { PENDING } = JOB_REQUEST_STATUS;
/**
 * In milliseconds, to be added to a timestamp.
 */
const hour = 3_600_000;
/** A technician serves this many vehicles in one appointment. */
const groupSize = 2;

interface Quotes {
  readonly jobRequestIds: readonly number[];
}

/**
 * Keeps the order of the ids. An unknown id becomes an empty list, which flatMap drops.
 */
const seen = ({ jobRequestIds }: Quotes, { records, user }: UserCall): readonly JobRequest[] =>
  jobRequestIds.flatMap((id) => records.jobRequests.get(id) ?? []).filter(records.isSeenBy(user, user));

/**
 * A quote without hours counts as one hour: 2.5 hours and a missing value make 3.5. No quotes make
 * 0.
 */
const hoursOf = (quotes: readonly JobRequest[]) =>
  quotes.reduce((sum, { serviceHours = 1 }) => sum + serviceHours, 0);

const unknown = () => refused('INVALID_VALUE', 'There is no such quote.');

/**
 * Returns the card that pays for a quote. An employee may have none: then the person who approves the quote pays. If
 * the quote's card has been removed, only a card that was added since can replace it.
 */
function cardFor({ paymentMethodId }: JobRequest, { records, user }: UserCall): number | undefined {
  if (paymentMethodId) return paymentMethodId;
  // Only 0 stands for a removed card. A missing id means that the quote has none, and then the
  // user's preferred card is taken.
  const isRemoved = paymentMethodId === 0;
  // Cards from the seeds are the old ones; any other card must have been added since.
  const isOld = ({ id }: PaymentMethod) => paymentMethods().some((one) => one.id === id);
  const cards = records.paymentMethods.filter(({ userId }) => userId === user.id);
  return cards.find((card) => (isRemoved ? !isOld(card) : card.preferred))?.id;
}

export const fleetJobs: Operations = {
  '/job/updatejobrequeststatus': forUser(
    ({ jobRequestId, status }: { jobRequestId: number; status: number }, call) => {
      const [quote] = seen({ jobRequestIds: [jobRequestId] }, call);
      if (!quote) return unknown();
      const paymentMethodId = cardFor(quote, call);
      // Only an approval needs a card; other changes of status go through without one. The refusal
      // comes before the first write, so the quote stays as it was.
      if (status === PENDING && !paymentMethodId)
        return refused('NO_PAYMENTMETHOD', 'Nobody would pay for it.');
      const { firstName, lastName } = call.user;
      const approval = { approved: true, approvalName: `${firstName} ${lastName}` };
      call.records.jobRequests.change(jobRequestId, {
        status,
        updateDate: now(),
        ...(status === PENDING && { ...approval, paymentMethodId }),
      });
      // The quote was read before the change above, so the approval and the card are added to it
      // here once more.
      if (status === PENDING && quote.times?.length)
        makeAppointment({ ...quote, ...approval, paymentMethodId }, call);
      return done();
    },
  ),

  '/job/getbulkjrgroups': forUser((wanted: Quotes, call) => {
    const quotes = seen(wanted, call);
    // Five quotes make three groups, of two, two and one. Without quotes there are no groups.
    const groups = Array.from({ length: Math.ceil(quotes.length / groupSize) }, (_, index) =>
      quotes.slice(index * groupSize, (index + 1) * groupSize),
    );
    return done({
      jobRequestGroups: groups.map((group, index) => ({
        id: index + 1,
        jobRequestIds: group.map(({ id }) => id),
        serviceHrs: hoursOf(group),
      })),
    });
  }),

  '/job/getbulkavailability': forUser((wanted: Quotes, call) =>
    done({ calendar: freeDays(call.records, hoursOf(seen(wanted, call))) }),
  ),

  '/job/schedulejobrequests': forUser((wanted: Quotes & { start: string; locationId: number }, call) => {
    const quotes = seen(wanted, call);
    const place = call.records.locations.get(wanted.locationId);
    // Refuses only if no quote is left. If just some of the ids are unknown, the others are
    // scheduled.
    if (!place || quotes.length === 0) return unknown();
    // All quotes share one window that is long enough for their sum: with 1.5 and 2 hours and a
    // start at 8:00, each ends at 11:30.
    const endDate = dateFromTimestamp(timestampFromDate(wanted.start) + hoursOf(quotes) * hour);
    for (const quote of quotes) {
      const times = [{ ...place, locationId: place.id, startDate: wanted.start, endDate }];
      const { address, city, state, zip, market } = place;
      // The request gets its own copy of the address, next to the one in its times, and the
      // appointment is made from the same object that is stored.
      const booked = { ...quote, times, locationId: place.id, address, city, state, zip, market };
      call.records.jobRequests.change(quote.id, booked);
      makeAppointment(booked, call);
    }
    return done();
  }),

  '/job/unschedulejobrequests': forUser((wanted: Quotes, call) => {
    const { jobs, jobRequests } = call.records;
    for (const { id } of seen(wanted, call)) {
      // The jobs are removed, but the request stays, without times, so that it can be scheduled
      // again.
      jobs.filter(({ jobRequestId }) => jobRequestId === id).forEach((job) => jobs.remove(job.id));
      jobRequests.change(id, { status: PENDING, times: [] });
    }
    return done();
  }),
};
