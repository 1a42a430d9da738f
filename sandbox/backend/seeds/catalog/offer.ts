import { PRODUCT_TYPE } from '../../../../src/app/core/constants/services.ts';
import type { QuoteDiscount } from '../../../../src/app/core/records/quote.ts';

/** A service with all that the backend knows about it. */
export interface Service {
  readonly code: number;
  readonly productId: number;
  readonly name: string;
  readonly description: string;
  readonly hours: number;
  /** A service has a fixed price, or it costs its hours and its parts, or staff have to price it. */
  readonly price?: number;
  readonly parts?: Readonly<Record<string, number>>;
  readonly surcharge?: { readonly name: string; readonly description: string; readonly amount: number };
  readonly discount?: QuoteDiscount;
  readonly partner?: boolean;
  /** A package of other services. */
  readonly bundle?: boolean;
  readonly addon?: boolean;
}

/** A line of the catalog: one service, or several to choose from. */
export interface Entry {
  readonly id?: number;
  readonly name: string;
  readonly services: readonly Service[];
  readonly productCategoryId: number;
  readonly productType: number;
  readonly productGroup?: string;
  /** Other names that people use for it. */
  readonly tags?: readonly string[];
  /** True if only fleets see the entry, false if only others do. */
  readonly fleet?: boolean;
}

type Details = Omit<Service, 'code' | 'productId' | 'name'>;
type EntryDetails = Partial<Omit<Entry, 'name' | 'services'>>;

export const service = (code: number, productId: number, name: string, details: Details): Service => ({
  code,
  productId,
  name,
  ...details,
});

/** Makes an entry of a single service. */
export const single = (one: Service, details?: EntryDetails) => ({
  name: one.name,
  services: [one],
  ...details,
});

export const choice = (name: string, services: readonly Service[], details?: EntryDetails) => ({
  name,
  services,
  ...details,
});

export const category = (
  productCategoryId: number,
  entries: readonly ReturnType<typeof choice>[],
): readonly Entry[] =>
  entries.map((entry) => ({ productCategoryId, productType: PRODUCT_TYPE.REPAIR, ...entry }));
