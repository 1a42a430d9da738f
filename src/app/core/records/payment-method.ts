import type { OrgScope } from './org-scope';

/** A stored card or another means of payment. */
export interface PaymentMethod extends OrgScope {
  readonly id: number;
  readonly userId?: number;
  readonly paymentType?: number;
  /** 1 Visa, 2 MasterCard, 3 Discover, 4 American Express. */
  readonly cardType?: number;
  readonly last4?: string;
  readonly typeName?: string;
  readonly cardholder?: string;
  readonly expMonth?: number | string;
  readonly expYear?: number | string;
  readonly preferred?: boolean;
  readonly vehicleId?: number;
  readonly inUse?: boolean;
  readonly inUseMember?: boolean;
  /** The company that manages the fleet and is billed for it. */
  readonly fleetManagementCompany?: string;
  /** Its display text, filled in by the client. */
  readonly paymentAlias?: string;
}
