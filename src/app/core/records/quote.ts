import type { ApiResponse } from '../requests/api-response';
import type { ServicePrice } from './service-item';

export interface QuoteDiscount {
  readonly code: string;
  readonly amount: number;
}

/** The backend's price for the chosen services. Amounts are in the currency's main unit. */
export interface Quote extends ApiResponse {
  /** After discounts. */
  readonly total?: number;
  readonly tax?: number;
  /** All discounts together, as a negative amount. */
  readonly discount?: number;
  readonly discounts?: readonly QuoteDiscount[];
  readonly surcharges?: readonly object[];
  readonly credit?: number;
  readonly labor?: number;
  readonly parts?: number;
  readonly servicePrices?: readonly ServicePrice[];
  readonly currency?: { readonly code?: string };
  /** How long the work is expected to take. */
  readonly serviceHours?: number;
  /** How long the appointment keeps its technician. */
  readonly bookingHours?: number;
  /** Somebody has to approve it before it can be scheduled. */
  readonly approvalRequired?: boolean;
  /** The breakdown, as the price page shows it. */
  readonly details?: QuoteDetails;
}

export interface QuoteDetails {
  readonly transactions?: readonly QuoteTransaction[];
}

export interface QuoteTransaction {
  readonly txnTotal?: number;
}
