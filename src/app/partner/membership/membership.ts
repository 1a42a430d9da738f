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

/** A membership that is offered by a broker, or one that somebody holds. */
export interface MembershipRequest {
  readonly membershipCode?: number;
  readonly brokerId?: number;
  readonly pricingPlanId?: number;
  /** The price depends on which kind of vehicle is covered. */
  readonly vehicleCount?: number;
  readonly largeVehicleCount?: number;
  readonly memberId?: number;
}

export interface MembershipReply extends ApiResponse {
  readonly membership?: Membership;
  /** What the broker's people pay for one billing interval. */
  readonly quote?: { readonly total: number };
  readonly broker?: Broker;
}

/** A membership as it is offered on a broker's page. Without a known price there is none. */
export interface MembershipSummary {
  readonly membershipCode: number;
  readonly membershipName: string;
  readonly membershipDescription: string;
  readonly retailPrice: number;
  readonly yourPrice: number;
  /** How long the price covers, in words; empty for intervals that have no name. */
  readonly term: string;
  readonly benefits: readonly Benefit[];
  readonly pricingPlanId?: number;
  /** Somebody else has paid: no card is taken. */
  readonly prepaidMembership?: boolean;
}

/** One way to pay for a membership. */
export interface PricingPlan {
  readonly name: string;
  readonly membershipCode: number;
  readonly term: number;
  /** For a car. */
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

/** Which broker's page an address shows, and what is offered there. */
export interface BrokerRouteData {
  readonly brokerId: number;
  readonly memberships: readonly { readonly code: number; readonly pricingPlanId?: number }[];
}
