/** A stored card or another means of payment. */
export interface PaymentMethod {
  readonly id: number;
  readonly userId?: number;
  readonly paymentType?: number;
  readonly cardType?: string;
  readonly last4?: string;
  readonly typeName?: string;
  readonly cardholder?: string;
  readonly expMonth?: number | string;
  readonly expYear?: number | string;
  readonly preferred?: boolean;
  readonly vehicleId?: number;
  readonly inUse?: boolean;
  readonly inUseMember?: boolean;
  /** Its display text, filled in by the client. */
  readonly paymentAlias?: string;
}
