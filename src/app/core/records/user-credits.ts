import type { NamedDiscount } from './discount';

/** What a user has earned by inviting others, and the discounts on the account. */
export interface UserCredits {
  readonly referralCode?: string;
  /** In dollars. */
  readonly creditTotal?: number;
  readonly discounts?: readonly Discount[];
  /** Why the credits could not be determined. */
  readonly error?: { readonly message?: string };
}

export interface Discount extends NamedDiscount {
  readonly explanation: string;
  /** 0 until a booking uses it. */
  readonly jobRequestId: number;
}
