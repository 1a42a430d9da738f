/** How much the employees of a fleet may approve without its master. */
export interface ApprovalCriteria {
  /** Null only when the first criteria are sent. */
  readonly id: number | null;
  readonly masterUserId?: number;
  /** Quotes above this many dollars need the master. */
  readonly maximum: number;
  /** A price that rises by more than this share of the quote needs the master, too. */
  readonly allowedIncrease: number;
  /** The products that are exempt, joined by commas; "0" for none. */
  readonly authorizedProducts: string;
}

/** A service of the catalog that can be exempt: one product, or a choice between the options of the same id. */
export interface ExemptableEntry {
  readonly name: string;
  readonly productId?: number;
  readonly optionId?: number;
}

export interface ExemptableOption {
  readonly name?: string;
  readonly productId?: number;
  readonly optionId?: number;
}
