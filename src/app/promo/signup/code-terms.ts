/** The terms of two promo codes that were printed long ago. */
export const codeTerms: Readonly<
  Partial<Record<string, { signup: string; newUsers: string; thankYou: string }>>
> = {
  WELCOMEOILCHANGE: {
    signup:
      '*Sign up today to receive a 5-quart oil change for $19.95. Offer valid while supplies last. Limited to first 50',
    newUsers: '*Promo good for first time users only. Limited to first 50 customers.',
    thankYou: '*Standard rates apply after first 5 quarts of oil. Limit 1 per user. Expires 12/31/17',
  },
  WELCOMEDIAGNOSTIC: {
    signup:
      '*Sign up today to receive a free diagnostic. ($75 value) Offer valid while supplies last. Limited to first 25',
    newUsers: '*Promo good for first time users only. Limited to first 25 customers.',
    thankYou: '*Limit 1 per user. Expires 12/31/17',
  },
};
