/*
 * Keeps promo codes and tells which discounts apply to a quote or a job request. A discount is
 * open as long as its jobRequestId is 0: accept adds it like that, discountsFor lists it for a
 * price, and spendDiscounts ties it to a request, where discountsOf finds it again. Discounts of a
 * visitor have userId 0 and the token of the device, until adoptDiscounts gives them to an
 * account.
 */
import type { QuoteDiscount } from '../../src/app/core/records/quote.ts';
import type { Call, Operations, UserCall } from './operation.ts';
import { done, forClient, forUser, refused } from './operation.ts';

/** What every accepted code is worth. */
const amount = 25;

interface PromoCode {
  readonly promoCode: string;
  /** The key of a visitor's device. */
  readonly token?: string | null;
}

function accept({ promoCode, token }: PromoCode, call: Call & Partial<UserCall>) {
  if (/^invalid$/i.test(promoCode)) return refused('INVALID_VALUE', 'This code does not exist.');
  // "newcomer" is only valid for visitors without an account.
  if (/^expired$/i.test(promoCode) || (call.user && /^newcomer$/i.test(promoCode))) {
    return refused('INELIGIBLE_DISCOUNT', 'This code is not for you any more.');
  }
  // Entering an open code again succeeds without a second record. Unlike the tests above, this
  // comparison heeds capitals, so "Spring" and "SPRING" are two codes.
  if (openDiscounts(call, token).some(({ code }) => code === promoCode)) return done();
  const owner = call.user ? { userId: call.user.id } : { userId: 0, token };
  const explanation = `$${amount} off your next service`;
  call.records.discounts.add({ ...owner, code: promoCode, explanation, jobRequestId: 0 });
  return done();
}

/** Returns the discounts that this user, or the visitor with this device, can still use. */
const openDiscounts = ({ records, user }: Call & Partial<UserCall>, device?: string | null) =>
  records.discounts.filter(
    ({ userId, token, jobRequestId }) =>
      !jobRequestId && (user ? userId === user.id : !userId && !!token && token === device),
  );

export function discountsFor(
  call: Call & Partial<UserCall>,
  { promoCodes = [], token }: { promoCodes?: readonly string[]; token?: string | null } = {},
): QuoteDiscount[] {
  // A code that is both passed in and already open counts once, so it takes off $25 and not $50.
  // Codes passed in need no stored record.
  const codes = new Set([...promoCodes, ...openDiscounts(call, token).map(({ code }) => code)]);
  return Array.from(codes, (code) => ({ code, amount }));
}

/** Assigns the discounts of a visitor's device to the visitor's new account. */
export function adoptDiscounts(userId: number, device: string | undefined, call: Call): void {
  // Expects a call without a user; with one, openDiscounts would look for that user's discounts
  // and ignore the device. Without a device it finds none, and nothing changes.
  for (const { id } of openDiscounts(call, device)) call.records.discounts.change(id, { userId });
}

export const discountsOf = (jobRequestId: number, { records }: Call): QuoteDiscount[] =>
  records.discounts
    .filter((discount) => discount.jobRequestId === jobRequestId)
    .map(({ code }) => ({ code, amount }));

export function spendDiscounts(jobRequestId: number, call: UserCall): void {
  // All open discounts go to this one request, so the next request starts without any.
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
