/*
 * Describes and prices memberships and enrolls users in them. Describing only reads seed data.
 * Enrolling goes through a chain of checks, from the account over the vehicles to the card, and
 * writes nothing until the last has passed; then it marks the card and the user.
 */
import type { EnrollRequest, MembershipRequest } from '../../src/app/partner/membership/membership.ts';
import type { Operations, UserCall } from './operation.ts';
import { done, forClient, forUser, refused } from './operation.ts';
import { sum } from './pricing.ts';
import { brokerPrices, brokers, memberships as offers, plansOf } from './seeds/memberships.ts';

/**
 * Gives undefined for an absent or unknown code, and each caller decides what that means.
 */
const byCode = (code?: number) => offers.find((one) => one.code === code);

function describe({ membershipCode, brokerId = 0, largeVehicleCount }: MembershipRequest) {
  const membership = byCode(membershipCode);
  if (!membership) return refused('INVALID_VALUE', 'There is no such membership.');
  // The surcharge is the first add-on of the membership's first plan. It is added once, so one
  // large vehicle and three cost the same.
  const surcharge = largeVehicleCount ? (plansOf(membership)[0].addOns?.[0].amount ?? 0) : 0;
  // A broker's price replaces the whole sum, surcharge included. Without one, a price of 100 and a
  // surcharge of 20 give 120.
  const total = brokerPrices[membership.code] ?? sum([membership.price, surcharge]);
  return done({ membership, quote: { total }, broker: brokers[brokerId] });
}

function enroll(request: EnrollRequest, { records, user }: UserCall) {
  const { userId, membershipCode, vehicles, locationId, brokerId } = request;
  // An id without a record arrives here as undefined and fails the comparison, so unknown
  // locations and vehicles are refused like those of other users.
  const isOwn = (record?: { userId?: number }) => record?.userId === user.id;
  if (userId !== user.id || !isOwn(records.locations.get(locationId)))
    return refused('ACCESS_DENIED', 'This is not your account.');
  // The length needs its own test, because every is true for an empty list.
  if (!vehicles.length || !vehicles.every((id) => isOwn(records.vehicles.get(id))))
    return refused('INVALID_VALUE', 'A membership covers a vehicle of your own.');
  const membership = byCode(membershipCode);
  if (!membership || !brokers[brokerId])
    return refused('INVALID_VALUE', 'The broker does not offer this membership.');
  if (user.memberId) return refused('INVALID_VALUE', 'You are a member already.');
  // A free membership and one that is paid already skip the card altogether, so neither needs a
  // payment method.
  if (membership.price && !request.prePaid) {
    // The request names no card, so the default one is charged.
    const card = records.paymentMethods.find((one) => isOwn(one) && one.preferred === true);
    if (!card) return refused('PAYMENTMETHOD_ERROR', 'The membership has to be paid.');
    // A card with this ending can be added but fails when it is charged, which makes a declined
    // payment reproducible.
    if (card.last4 === '0341') return refused('PAYMENTERROR_DECLINED', 'The card was declined.');
    records.paymentMethods.change(card.id, { inUseMember: true });
  }
  // User 12 becomes member 9012, so different users get different numbers. Once the number is set,
  // the check above refuses a second enrollment.
  records.users.change(user.id, { memberId: 9000 + user.id, membershipCode });
  return done();
}

export const memberships: Operations = {
  '/user/getmembership': forClient(describe),
  '/user/getbroker': forClient(({ brokerId }: { brokerId: number }) => done({ broker: brokers[brokerId] })),
  '/user/getpricingplans': forClient(({ membershipCode }: { membershipCode: number }) => {
    const membership = byCode(membershipCode);
    // An unknown membership gives an empty list and not a refusal, unlike the description above.
    return done({ plans: membership ? plansOf(membership) : [] });
  }),
  '/user/enrollmember': forUser(enroll),
};
