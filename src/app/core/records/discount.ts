/** What a discount is known by, on the account as in a quote. */
export interface NamedDiscount {
  readonly code: string;
}

/** What people read, wherever discounts are listed. */
export const discountName = ({ code }: NamedDiscount): string => code;
