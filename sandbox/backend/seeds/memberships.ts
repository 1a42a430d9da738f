/*
 * Holds the partner brokers with their logos, the memberships on offer, and the prices that go
 * with them. `plansOf` turns a membership into a pricing plan by looking up the surcharge for its
 * billing interval, so the two tables must agree on the intervals in use. Broker prices are kept
 * apart, by membership code, and do not enter into the plans.
 */
import type { Broker, Membership, PricingPlan } from '../../../src/app/partner/membership/membership.ts';

/** Draws the company's name as its logo, so that no file is needed. */
const broker = (company: string, colour: string): Broker => {
  const text = `<text x="110" y="40" fill="${colour}" font-family="Georgia,serif" font-size="32" text-anchor="middle">${company}</text>`;
  const logo = `<svg xmlns="http://www.w3.org/2000/svg" width="220" height="60">${text}</svg>`;
  // The markup has to be encoded, because a bare `#`, as in the colours, would start the fragment
  // of the address and cut the picture off.
  return { company, logoUrl: `data:image/svg+xml,${encodeURIComponent(logo)}` };
};

export const brokers: Readonly<Record<number, Broker>> = {
  1: broker('Pellow', '#7a2f5b'),
  1000: broker('Halvoren', '#1d4e89'),
  1002: broker('Trosmerick', '#5b3a8c'),
  1003: broker('Vandrelo', '#9a3b1f'),
  1004: broker('Glimbarton', '#22577a'),
  1005: broker('Hestrovale', '#44633f'),
  1006: broker('Zunnik', '#8c2f39'),
};

/**
 * The plans for regular maintenance share this one array, so a change to it shows in each of them.
 */
const care = [
  {
    name: 'Oil changes',
    description: 'Full synthetic, every 5,000 miles, in your driveway or parking spot.',
  },
  { name: '50-point inspections', description: 'With a report of what needs attention, and when.' },
  { name: 'Tire rotations' },
];

/**
 * The start of the name decides the benefits: a name that begins with "Complete" gets the fluids
 * on top of the shared care. Renaming a plan can therefore change what it includes. The price
 * covers the whole interval, not a month.
 */
const maintenance = (code: number, name: string, billingInterval: number, price: number): Membership => ({
  code,
  name,
  description: 'Regular maintenance at your home or office, paid once.',
  price,
  billingInterval,
  benefits: name.startsWith('Complete')
    ? [...care, { name: 'Brake fluid and coolant', description: 'Replaced when they are due.' }]
    : care,
});

export const memberships: readonly Membership[] = [
  {
    code: 1002,
    name: 'Vidadi Prevalo',
    description: 'Free labor on the most common reasons why a car does not start, within 24 hours.',
    price: 119,
    billingInterval: 12,
    benefits: [
      { name: 'No-start service', description: 'Free labor for batteries, alternators and starters.' },
      { name: 'Free diagnostic', description: 'If it is something else, we find out what.' },
      { name: '10% off other repairs' },
    ],
  },
  {
    code: 1003,
    name: 'Vidadi Prevalo Basic',
    description: 'A free diagnostic whenever your car does not start.',
    price: 0,
    billingInterval: 12,
    benefits: [{ name: 'Free diagnostic' }],
  },
  maintenance(1005, 'Essential, 1 year', 12, 239.9),
  maintenance(1006, 'Complete, 1 year', 12, 329.9),
  maintenance(1007, 'Essential, 2 years', 24, 449.9),
  maintenance(1008, 'Complete, 2 years', 24, 619.9),
  maintenance(1009, 'Essential, 3 years', 36, 639.9),
  maintenance(1010, 'Complete, 3 years', 36, 879.9),
];

/**
 * The keys are billing intervals, not membership codes. A membership with a new interval needs an
 * entry here, or the amount of its add-on is undefined.
 */
const surcharges: Readonly<Record<number, number>> = { 12: 40.2, 24: 75.2, 36: 105.2 };

/** Returns the price of a membership, and the additional amount for a large vehicle. */
export const plansOf = ({ code, name, billingInterval: term, price }: Membership): readonly PricingPlan[] => {
  const amount = surcharges[term];
  // There is one plan for each membership. Code 1007 has an interval of 24, so it gives a price of
  // 449.9 and an add-on of 75.2. The free membership 1003 still has an add-on of 40.2.
  return [{ name, membershipCode: code, term, price, addOns: [{ addOnCode: 100005, amount }] }];
};

/** What the broker's customers pay in place of the regular price, by membership. */
export const brokerPrices: Readonly<Record<number, number>> = { 1002: 89.5 };
