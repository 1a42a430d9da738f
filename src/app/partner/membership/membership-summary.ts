import { amountFrom, amountText, roundToCents } from '../../core/utilities/money';
import type { MembershipReply, MembershipSummary, PricingPlan } from './membership';

/** Names of billing intervals, by their months. */
export type Terms = Readonly<Record<number, string>>;

/** Makes an offer of the reply. Returns null if the reply lacks the membership or its price. */
export function summaryOf(
  { membership, quote }: Partial<MembershipReply>,
  terms: Terms,
  pricingPlanId?: number,
): MembershipSummary | null {
  if (!membership) return null;
  const retailPrice = amountFrom(membership.price);
  // The backend sends no quote for a free membership.
  const yourPrice = amountFrom(quote?.total ?? (retailPrice === 0 ? 0 : NaN));
  if (Number.isNaN(retailPrice) || Number.isNaN(yourPrice)) return null;
  return {
    membershipCode: membership.code,
    membershipName: membership.name,
    membershipDescription: membership.description ?? '',
    retailPrice,
    yourPrice,
    term: terms[membership.billingInterval] ?? '',
    benefits: membership.benefits ?? [],
    ...(pricingPlanId && { pricingPlanId }),
  };
}

/** Returns what the visitor pays, with the period that it covers: "$89.50/year". `per` stands between the two. */
export const priceText = ({ yourPrice, term }: MembershipSummary, per: string): string =>
  `$${amountText(yourPrice)}${term && per + term}`;

export function takesCard({ yourPrice, prepaidMembership }: MembershipSummary): boolean {
  return yourPrice > 0 && !prepaidMembership;
}

/** The add-ons that are the surcharge for a large vehicle. */
const LARGE_VEHICLE = [100005, 100008, 100011];

export function planPrice({ price, addOns = [] }: PricingPlan, isLargeVehicle: boolean): number {
  const surcharge = addOns.findLast(({ addOnCode }) => LARGE_VEHICLE.includes(addOnCode));
  return roundToCents(amountFrom(price) + (isLargeVehicle ? amountFrom(surcharge?.amount ?? 0) : 0));
}

/** Sorts short plans first, and plans of equal length by price. */
export function plansInOrder(plans: readonly PricingPlan[]): readonly PricingPlan[] {
  return plans.toSorted(
    (one, other) => one.term - other.term || amountFrom(one.price) - amountFrom(other.price),
  );
}
