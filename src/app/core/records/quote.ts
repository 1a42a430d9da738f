import type { ApiResponse } from '../requests/api-response';
import type { NamedDiscount } from './discount';
import type { ServicePrice } from './service-item';
import type { Vehicle } from './vehicle';

export interface QuoteDiscount extends NamedDiscount {
  readonly amount: number;
}

export interface QuoteSurcharge {
  readonly name: string;
  readonly description?: string;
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
  readonly surcharges?: readonly QuoteSurcharge[];
  readonly credit?: number;
  readonly labor?: number;
  readonly parts?: number;
  readonly servicePrices?: readonly ServicePrice[];
  readonly currency?: { readonly code?: string };
  /** How long the work should take. */
  readonly serviceHours?: number;
  /** How long the appointment occupies its technician. */
  readonly bookingHours?: number;
  /** Somebody has to approve it before it can be scheduled. */
  readonly approvalRequired?: boolean;
  readonly approved?: boolean;
  /** The breakdown, as it is shown to people. */
  readonly details?: QuoteDetails;
}

/** An amount in the breakdown: a text with two decimals, as in "127.10". */
export type AmountText = string;

export interface QuoteDetails {
  readonly transactions?: readonly QuoteTransaction[];
  /** Who has approved which price. Missing until somebody has. */
  readonly approval?: QuoteApproval;
  /** 0 if there is no job yet. */
  readonly jobId?: number;
  readonly serviceDate?: string;
  readonly serviceAddress?: string;
  readonly balance?: AmountText;
  readonly vehicle?: Vehicle;

  // The share that somebody else, such as a warranty, pays.
  readonly hasAltPayer?: boolean;
  readonly altPayer?: string;
  readonly altTotal?: AmountText;
  readonly customerTotal?: AmountText;
  readonly warrantyCoverage?: AmountText;
  readonly deductible?: AmountText;
}

export interface QuoteTransaction {
  /** 0 if it is only a quote. */
  readonly txnId?: number;
  readonly services?: readonly QuotedService[];
  /** The extras and their sum. */
  readonly txnDetails?: readonly QuoteExtra[];
  readonly miscTotal?: AmountText;
  readonly payments?: readonly { readonly description?: string; readonly total?: AmountText }[];
  readonly payTotal?: AmountText;
  readonly subTotal?: AmountText;
  readonly tax?: AmountText;
  readonly txnTotal?: AmountText;
  readonly hasAltPayer?: boolean;
}

export interface QuotedService {
  readonly description?: string;
  readonly svcDetails?: readonly QuotedWork[];
  readonly svcTotal?: AmountText;
  readonly notes?: string;
}

/** Labor, a part, or a fixed price with its lines. */
export interface QuotedWork {
  readonly name?: string;
  readonly quality?: string;
  readonly type?: string;
  readonly quantity?: number | string;
  readonly productId?: number;
  readonly total?: AmountText;
  readonly lineDetails?: readonly { readonly name?: string; readonly total?: AmountText }[];
}

export interface QuoteExtra {
  readonly name?: string;
  readonly description?: string;
  readonly hasDescription?: boolean;
  readonly total?: AmountText;
}

export interface QuoteApproval {
  readonly detail?: readonly ApprovedItem[];
  readonly hasOriginal?: boolean;
  readonly original?: { readonly exPrice?: AmountText; readonly exName?: string };
  readonly hasOriginalMaster?: boolean;
  readonly originalMaster?: { readonly exName?: string };
  readonly total?: AmountText;
  readonly name?: string;
  readonly phone?: string;
  /** Who recorded the approval. */
  readonly hasApprover?: boolean;
  readonly approverName?: string;
  readonly date?: string;
  readonly time?: string;
  readonly hasMaster?: boolean;
  readonly master?: { readonly exName?: string; readonly exDate?: string; readonly exTime?: string };
  readonly totalChange?: AmountText | number;
}

export interface ApprovedItem {
  readonly name?: string;
  readonly description?: string;
  readonly total?: AmountText;
  readonly lineDetails?: readonly {
    readonly description?: string;
    readonly hasQuantity?: boolean;
    readonly quantity?: number | string;
    readonly total?: AmountText;
  }[];
}
