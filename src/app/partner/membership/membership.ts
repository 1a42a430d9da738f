import type { ApiResponse } from '../../core/requests/api-response';

interface Benefit {
  readonly name: string;
  readonly description?: string;
}

/** What a member pays for and gets. */
export interface Membership {
  readonly code: number;
  readonly name: string;
  readonly description?: string;
  /** The regular price of one billing interval, in dollars. */
  readonly price: number;
  /** In months. */
  readonly billingInterval: number;
  readonly benefits?: readonly Benefit[];
}

/** A partner firm that offers memberships to its staff or customers. */
export interface Broker {
  readonly company: string;
  readonly logoUrl: string;
}

/** A broker as the pages show it. */
export interface CompanyDetails {
  readonly name: string;
  readonly imgUrl: string;
}

/** The question for a membership that a broker offers, or for the one that a member has. */
export interface MembershipRequest {
  readonly membershipCode?: number;
  readonly brokerId?: number;
  readonly pricingPlanId?: number;
  /** The number of vehicles, if the price depends on their kind. */
  readonly vehicleCount?: number;
  readonly largeVehicleCount?: number;
  readonly memberId?: number;
}

export interface MembershipReply extends ApiResponse {
  readonly membership?: Membership;
  /** The price of one billing interval for the broker's people. */
  readonly quote?: { readonly total: number };
  readonly broker?: Broker;
}

/** A membership as a broker's page offers it. It is only offered if its price is known. */
export interface MembershipSummary {
  readonly membershipCode: number;
  readonly membershipName: string;
  readonly membershipDescription: string;
  readonly retailPrice: number;
  readonly yourPrice: number;
  /** The period that the price covers, in words. Empty for intervals without a name. */
  readonly term: string;
  readonly benefits: readonly Benefit[];
  readonly pricingPlanId?: number;
  /** Whether somebody else has paid, so that the form asks for no card. */
  readonly prepaidMembership?: boolean;
}

/** One way to pay for a membership. */
export interface PricingPlan {
  readonly name: string;
  readonly membershipCode: number;
  readonly term: number;
  /** The price for a car. Large vehicles cost more. */
  readonly price: number;
  readonly addOns?: readonly { readonly addOnCode: number; readonly amount: number }[];
}

export interface EnrollRequest {
  readonly userId: number;
  readonly membershipCode: number;
  readonly brokerId: number;
  readonly locationId: number;
  readonly vehicles: readonly number[];
  readonly prePaid?: true;
  readonly pricingPlanId?: number;
  readonly agentId?: string;
}

/** The broker and the memberships of a page. */
export interface BrokerRouteData {
  readonly brokerId: number;
  readonly memberships: readonly { readonly code: number; readonly pricingPlanId?: number }[];
}
