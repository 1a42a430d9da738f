/*
 * Checks the arithmetic and order of plan prices, and the conditions under which a reply becomes
 * an offer. The cases vary one base plan or membership, so each names only what differs.
 */
import type { MembershipReply, PricingPlan } from './membership';
import { planPrice, plansInOrder, summaryOf, takesCard } from './membership-summary';

const plan: PricingPlan = { name: 'Essential', membershipCode: 1005, term: 12, price: 239.9 };
const addOn = (addOnCode: number, amount: number) => ({ addOnCode, amount });

describe('planPrice', () => {
  // In the second case two surcharges match and the last one counts, while code 7 is no surcharge:
  // 239.9 + 20 = 259.9. A car costs 239.9 in all cases.
  it.each<[string, PricingPlan['addOns'], number]>([
    ['is exact to the cent', [addOn(100005, 40.2)], 280.1],
    ['contains the last surcharge', [addOn(100005, 10), addOn(100011, 20), addOn(7, 99)], 259.9],
    ["is the plan's own price without a surcharge", undefined, 239.9],
  ])('of a truck %s', (_, addOns, price) => {
    expect(planPrice({ ...plan, addOns }, true)).toBe(price);
    expect(planPrice({ ...plan, addOns }, false)).toBe(239.9);
  });

  it('is read also if it is a text', () => {
    // The cast lets a text pass as the number that the type demands. The comma separates
    // thousands.
    expect(planPrice({ ...plan, price: '1,089.50' as never }, false)).toBe(1089.5);
  });
});

it('sorts plans by their terms, then by their prices', () => {
  const plans = [
    { ...plan, term: 24, price: 5 },
    { ...plan, price: 9 },
    { ...plan, price: 7 },
  ];
  // The plan for 5 comes last although it is the cheapest, since its term is 24 and not 12.
  expect(plansInOrder(plans).map(({ price }) => price)).toEqual([7, 9, 5]);
});

// A missing quote counts as 0 only if the regular price is 0. For a price of 119 it leaves the
// offer without a price, so the result is null.
describe('summaryOf', () => {
  const membership = { code: 1002, name: 'Prevalo', price: 119, billingInterval: 12 };
  const free = { ...membership, price: 0 };

  it.each<[string, Partial<MembershipReply>, number | undefined, boolean]>([
    ['offers a membership with its price', { membership, quote: { total: 89.5 } }, 89.5, true],
    ['reads a price that is a text', { membership, quote: { total: '1,089.50' as never } }, 1089.5, true],
    ['offers a free membership without asking for a card', { membership: free }, 0, false],
    ['offers no membership without a price', { membership }, undefined, false],
    ['offers no price without a membership', { quote: { total: 5 } }, undefined, false],
  ])('%s', (_, reply, yourPrice, needsCard) => {
    const offer = summaryOf(reply, { 12: 'year' });
    expect(offer?.yourPrice).toBe(yourPrice);
    // Without an offer there is nothing to pay, so null counts as needing no card.
    expect(!!offer && takesCard(offer)).toBe(needsCard);
  });
});
