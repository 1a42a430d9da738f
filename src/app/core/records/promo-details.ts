/** What a promo code offers, in the words of its campaign. */
export interface PromoDetails {
  readonly code?: string;
  readonly name?: string;
  readonly blurb?: string;
}
