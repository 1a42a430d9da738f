/** A co-branded landing page: whom it credits, who pays and what it says. */
export interface LandingPageDetail {
  readonly id?: number;
  /** A promo code that the booking applies. */
  readonly code?: string;
  readonly header?: string;
  readonly paragraph?: string;
  readonly footer?: string;
  readonly imgLink?: string;
  readonly partnerId?: number;
  readonly payerId?: number;
  readonly serviceMessage?: string;
  /** It books one fixed service, not the whole wizard. */
  readonly singleService?: boolean;
  readonly ooaMessage?: string;
  readonly ooaLinkText?: string;
  readonly ooaLinkUrl?: string;
}
