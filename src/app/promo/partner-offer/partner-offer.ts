/** What a partner's people read on their promotion page. */
export interface PartnerOffer {
  readonly promoCode: string;
  readonly partner: string;
  readonly people: 'drivers' | 'couriers';
  readonly logo: string;
  /** The sentence about membership leads to the page about it. */
  readonly linksMembership: boolean;
}
