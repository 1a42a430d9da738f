import type { QuoteDiscount } from '../../src/app/core/records/quote.ts';
import type { Call, Operations, UserCall } from './operation.ts';
import { done, forClient, forUser, refused } from './operation.ts';

/** What every accepted code is worth. */
const amount = 25;

interface PromoCode {
  readonly promoCode: string;
}

function accept({ promoCode }: PromoCode, { records, user }: Call & Partial<UserCall>) {
  if (/^invalid$/i.test(promoCode)) return refused('INVALID_VALUE', 'This code does not exist.');
  if (/^expired$/i.test(promoCode)) {
    return refused('INELIGIBLE_DISCOUNT', 'This code is not for you any more.');
  }
  const explanation = `$${amount} off your next service`;
  records.discounts.add({ userId: user?.id ?? 0, code: promoCode, explanation, jobRequestId: 0 });
  return done();
}

/** Discounts that wait for a booking. What a visitor has entered counts for the account that comes of it. */
const openDiscounts = ({ records, user }: Call & Partial<UserCall>) =>
  records.discounts.filter(({ userId, jobRequestId }) => !jobRequestId && (!userId || userId === user?.id));

export const discountsFor = (call: Call & Partial<UserCall>, more: readonly string[] = []): QuoteDiscount[] =>
  [...new Set([...more, ...openDiscounts(call).map(({ code }) => code)])].map((code) => ({ code, amount }));

export const discountsOf = (jobRequestId: number, { records }: Call): QuoteDiscount[] =>
  records.discounts
    .filter((discount) => discount.jobRequestId === jobRequestId)
    .map(({ code }) => ({ code, amount }));

export function spendDiscounts(jobRequestId: number, call: UserCall): void {
  for (const { id } of openDiscounts(call)) call.records.discounts.change(id, { jobRequestId });
}

export const discounts: Operations = {
  '/transaction/savepromocode': forClient(accept),
  '/transaction/applypromocode': forUser(accept),
  '/transaction/getpromodetails': forClient(({ promoCode }: PromoCode) =>
    done({
      code: promoCode,
      name: `${promoCode.toUpperCase()} is yours`,
      blurb: `$${amount} off your next service. Book now, and we come to your car.`,
    }),
  ),
};
