import type { JobRequest } from '../records/job';
import type { Location } from '../records/location';
import type { AmountText, Quote } from '../records/quote';
import { isSamePlace } from '../records/same-place';
import { timestampFromDate } from '../utilities/dates';
import { amountFrom, cents } from '../utilities/money';

/** The amounts that pages show as a price. */
interface Prices {
  readonly total?: number | AmountText;
  readonly customerTotal?: number | AmountText;
  /** The sum in the price breakdown. */
  readonly billed?: number;
}

/** What people look at before they decide about a visit: when and where it takes place, and what it costs. */
export interface VisitTerms
  extends Prices, Partial<Pick<JobRequest, 'times' | 'startDate' | 'locationId' | 'address' | 'zip'>> {}

/**
 * Returns whether people see the same time, place and price in both records. Some of the backend's operations leave out
 * fields that others have, so only what both records contain is compared.
 */
export const hasSameTerms = (one: VisitTerms, other: VisitTerms): boolean =>
  agree(timeOf(one), timeOf(other)) && isSameSite(siteOf(one), siteOf(other)) && hasSamePrice(one, other);

export const hasSamePrice = (one: Prices, other: Prices): boolean =>
  (['total', 'customerTotal', 'billed'] as const).every((name) =>
    agree(amountOf(one[name]), amountOf(other[name])),
  );

export function pricesOf({ total, details }: Pick<Quote, 'total' | 'details'>): Prices {
  const { customerTotal, transactions } = details ?? {};
  const billed = transactions?.reduce((sum, { txnTotal }) => sum + (amountFrom(txnTotal) || 0), 0);
  return { total, customerTotal, billed };
}

const agree = <Value>(one: Value | undefined, other: Value | undefined) =>
  one === undefined || other === undefined || one === other;

const amountOf = (amount: number | AmountText | undefined) =>
  amount === undefined ? undefined : cents(amountFrom(amount) || 0);

/** Returns 0 if no time is chosen yet. */
function timeOf({ times, startDate }: VisitTerms): number | undefined {
  const start = times?.[0]?.startDate ?? startDate;
  if (start) return timestampFromDate(start);
  return times && 0;
}

function siteOf({ times, locationId, address, zip }: VisitTerms): Location {
  const [slot] = times ?? [];
  return { id: slot?.locationId ?? locationId, address: slot?.address ?? address, zip: slot?.zip ?? zip };
}

/** The backend may write an address in another way, and give a copy of a place a new id. */
function isSameSite(one: Location, other: Location): boolean {
  const isSameId = one.id === other.id;
  if (one.id && isSameId) return true;
  if (!one.address || !other.address) return isSameId || !one.id || !other.id;
  return isSamePlace({ ...one, zip: one.zip ?? other.zip }, { ...other, zip: other.zip ?? one.zip });
}
