/** What differs between the promotion pages of the partners. */
export interface PartnerOffer {
  readonly promoCode: string;
  readonly partner: string;
  readonly people: 'drivers' | 'couriers';
  readonly logo: string;
  /** Whether the sentence about membership contains a link to its page. */
  readonly linksMembership: boolean;
}
