/** What identifies a discount, both on the account and in a quote. */
export interface NamedDiscount {
  readonly code: string;
}

/** The name of a discount in every list. */
export const discountName = ({ code }: NamedDiscount): string => code;
