/*
 * Prices services for clients and answers questions about saved prices. Each path ends in
 * `priceServices`: `estimate` feeds it services that are only being considered, `savedQuote` and
 * `totalsOf` go through `priceOf` for a stored request or job, and the e-mailed estimate calls it
 * directly. Where it returns no price, quotes are refused with `REQUEST_PRICING_REQUIRED`, while
 * `totalsOf` hands the missing price on to its caller. Saved records are looked up first and then
 * checked with `isSeenBy`, so a foreign record gets the same answer as one that doesn't exist.
 */
import type { JobRequest } from '../../src/app/core/records/job.ts';
import type { QuoteDiscount, QuoteSurcharge } from '../../src/app/core/records/quote.ts';
import { dateFromString } from '../../src/app/core/utilities/dates.ts';
import { needsApproval } from './approvals.ts';
import { discountsFor, discountsOf } from './discounts.ts';
import type { Call, Operations, UserCall } from './operation.ts';
import { done, forClient, forUser, Pdf, refused } from './operation.ts';
import type { Line } from './pricing.ts';
import { priceServices } from './pricing.ts';

/**
 * What a client sends to get a price before anything is saved. Every field may be missing, and
 * `null` counts as missing too.
 */
interface Wanted {
  readonly vehicleId?: number | null;
  readonly locationId?: number | null;
  /** Stands in for the location until there is an address. */
  readonly zip?: string | null;
  /**
   * Bare codes are a short form of `services`. `estimate` turns each into a line, so [201, 203]
   * becomes two lines that hold only a `serviceCode`.
   */
  readonly serviceCodes?: readonly number[];
  readonly services?: readonly Line[];
  readonly promoCodes?: readonly string[];
  /** The key of a visitor's device. */
  readonly token?: string | null;
}

/**
 * The part of a request or job that decides its price. Both kinds of record fit, so callers can
 * pass either one whole.
 */
export interface Saved {
  readonly services?: readonly Line[];
  /** What our staff have added to the price since. */
  readonly surcharges?: readonly QuoteSurcharge[];
  readonly vehicleId?: number;
  readonly userId?: number;
  readonly zip?: string;
}

/** Returns what a saved request or job costs. Without a place, it is priced for the customer's own. */
export function priceOf(
  { services = [], surcharges, vehicleId = 0, userId, zip }: Saved,
  discounts: readonly QuoteDiscount[],
  { records }: Call,
) {
  // Takes the first location that `find` meets for this user. Its zip counts only if the record
  // has none, and `||` makes an empty zip count as none.
  const own = records.locations.find((one) => one.userId === userId);
  const vehicle = records.vehicles.get(vehicleId);
  return priceServices({
    lines: services,
    vehicle,
    zip: zip || own?.zip,
    discounts,
    surcharges,
    byStaff: true,
  });
}

/** Returns the price fields of a saved request or job. */
export function totalsOf(saved: Saved, discounts: readonly QuoteDiscount[], call: Call) {
  const price = priceOf(saved, discounts, call);
  // Without a price this returns the empty result itself, so callers have to check it before they
  // read a field.
  return price && { total: price.total, serviceHours: price.serviceHours, bookingHours: price.bookingHours };
}

/**
 * Serves visitors and users alike, which is why the user's part of the call is optional. Nothing
 * is saved here.
 */
function estimate(wanted: Wanted, call: Call & Partial<UserCall>) {
  const { vehicleId, serviceCodes = [], services = [] } = wanted;
  // An id of 0 stands for no vehicle, and likewise below for no location.
  const vehicle = call.records.vehicles.get(vehicleId ?? 0);
  const place = call.records.locations.get(wanted.locationId ?? 0);
  // Lines from bare codes come before the detailed ones. The zip of a stored location wins over
  // the one typed in, and a `null` zip is turned into `undefined`.
  const price = priceServices({
    lines: [...serviceCodes.map((serviceCode) => ({ serviceCode })), ...services],
    vehicle,
    zip: place?.zip ?? wanted.zip ?? undefined,
    discounts: discountsFor(call, wanted),
  });
  if (!price) return refused('REQUEST_PRICING_REQUIRED', 'Our staff have to price this.');
  // Takes `transaction` and `productIds` out, so that the spread below doesn't send them at the
  // top level. The transaction goes into `details`, and the product ids serve the approval check
  // only.
  const { transaction, productIds, ...quote } = price;
  const details = {
    transactions: [transaction],
    jobId: 0,
    serviceDate: '',
    vehicle,
  };
  // Approval depends on the total and on the products, so it can be decided only after pricing.
  const approvalRequired = needsApproval({ total: quote.total, productIds }, call);
  return done({ ...quote, approvalRequired, details });
}

/**
 * Names a saved quote by its job or by its request. If both ids are given, the job's id decides
 * which job is found.
 */
interface Wish {
  readonly jobRequestId?: number;
  readonly jobId?: number;
  /** Limits the quote to some of the services. */
  readonly serviceIds?: readonly number[];
  readonly retrievePDF?: boolean;
}

/**
 * Prices the saved services again at each call instead of reading a stored total, and returns the
 * result as data or as a PDF.
 */
function savedQuote({ jobRequestId = 0, jobId = 0, serviceIds, retrievePDF }: Wish, call: UserCall) {
  const { records, user } = call;
  // With a `jobId`, only that job matches. Without one, the job made from the request is taken:
  // for `jobRequestId` 12 and no `jobId`, a job whose `jobRequestId` is 12 wins over request 12
  // itself.
  const job = records.jobs.find((one) => one.id === jobId || (!jobId && one.jobRequestId === jobRequestId));
  const saved = job ?? records.jobRequests.get(jobRequestId);
  // With an empty scope, a member of an organisation sees all of its records, and others see their
  // own and those of their employees.
  if (!saved || !records.isSeenBy(user, {})(saved))
    return refused('INVALID_VALUE', 'There is no such quote.');

  const { services = [], address, city, state, zip, approved = false } = saved;
  // A missing or empty `serviceIds` keeps all services. With [3], only the service with id 3 is
  // priced, and one without an id counts as 0 and drops out.
  const wanted = services.filter(({ id = 0 }) => !serviceIds?.length || serviceIds.includes(id));
  // Discounts are looked up by the request's id, so a job passes on the id of the request it came
  // from.
  const discounts = discountsOf(job?.jobRequestId ?? saved.id, call);
  // The spread comes first, so that the chosen services replace the full list.
  const price = priceOf({ ...saved, services: wanted }, discounts, call);
  if (!price) return refused('REQUEST_PRICING_REQUIRED', 'There is nothing to price.');

  const { transaction, productIds: _, ...quote } = price;
  if (retrievePDF) {
    // The same figures make a receipt once there is a job and a quote before that.
    return new Pdf(job ? `Receipt for job ${job.id}` : `Quote ${saved.id}`, [
      ...transaction.services.map(({ description, svcTotal }) => `${description}: $${svcTotal}`),
      `Tax: $${transaction.tax}`,
      `Total: $${transaction.txnTotal}`,
    ]);
  }
  // A job has a fixed start, while a request has only its proposed times, of which the first
  // counts. With neither, the empty string stays as it is and `dateFromString` is not called.
  const start = job?.startDate ?? (saved as JobRequest).times?.[0]?.startDate ?? '';
  const details = {
    transactions: [{ ...transaction, txnId: job?.id ?? 0 }],
    jobId: job?.id ?? 0,
    serviceDate: start && dateFromString(start).toLocaleDateString('en-US', { dateStyle: 'long' }),
    serviceAddress: address ? `${address}, ${city}, ${state} ${zip}` : '',
    balance: transaction.txnTotal,
    vehicle: records.vehicles.get(saved.vehicleId ?? 0),
  };
  return done({ ...quote, approved, approvalRequired: false, details });
}

export const quotes: Operations = {
  '/transaction/getprice': forUser(estimate),
  '/transaction/getsimpleprice': forClient(estimate),
  '/transaction/getquote': forUser(savedQuote),

  '/transaction/addestimate': forUser(
    ({ estimate }: { estimate: Wanted & { prospectId?: number } }, { world, records, user }) => {
      // Drops empty entries from the list before pricing reads them.
      const lines = (estimate.services ?? []).filter(Boolean);
      const vehicle = records.vehicles.get(estimate.vehicleId ?? 0);
      // The zip of the prospect wins, because the estimate is for that person. The user's own zip
      // is used if no prospect is found.
      const { zip } = records.prospects.get(estimate.prospectId ?? 0) ?? user;
      // A missing price doesn't stop the e-mail, it only leaves the amount out of the subject.
      const price = priceServices({ lines, vehicle, zip, byStaff: true });
      const subject = price
        ? `Your service estimate: $${price.transaction.txnTotal}`
        : 'Your service estimate';
      world.outbox.send({ to: user.email ?? '', subject });
      return done();
    },
  ),

  '/job/getpricehistory': forUser(({ jobRequestId }: { jobRequestId: number }, { records }) => {
    const saved = records.jobs.find((one) => one.jobRequestId === jobRequestId);
    // The history is made up from the current total: 200 gives one earlier price of "160.00", as
    // text. Without a job the list is empty.
    return done({ prices: saved ? [{ total: ((saved.total ?? 0) * 0.8).toFixed(2) }] : [] });
  }),

  '/job/approveprice': forUser(({ jobId }: { jobId: number }, { records, user }) => {
    const job = records.jobs.get(jobId);
    // The check has to come before `change`, or a user could approve a job that belongs to
    // somebody else.
    if (!job || !records.isSeenBy(user, {})(job)) return refused('INVALID_VALUE', 'There is no such job.');
    records.jobs.change(jobId, { approved: true });
    return done();
  }),
};
