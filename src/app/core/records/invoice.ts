export interface Invoice {
  readonly id: number;
  readonly date: string;
  /** In dollars, like all amounts here. */
  readonly amount: number;
  /** What is still due. */
  readonly balance: number;
}

/** What an invoice bills for one job. */
export interface InvoiceJob {
  readonly jobId: number;
  readonly balance?: number | string;
  readonly vehicleDescription?: string;
  readonly vehicleVin?: string;
  readonly vehicleLicense?: string;
  readonly vehicleLabel?: string;
}

export interface InvoicePayment {
  readonly invoiceId: number;
  readonly jobId: number;
  readonly amount: number;
  readonly paymentMethodId: number;
}

/** What is due for a job. */
export interface Transaction {
  readonly jobId: number;
  readonly balance?: number | string;
}
