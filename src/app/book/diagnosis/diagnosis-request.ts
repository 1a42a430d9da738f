import { DEFAULT_PRODUCT_ID } from '../../core/constants/services';
import type { DiagDecision } from '../../core/records/diagnosis';
import type { CatalogEntry } from '../../core/records/service-item';
import type { Vehicle } from '../../core/records/vehicle';

/** Everything that a diagnosis has to know before it begins. */
export interface DiagnosisRequest {
  /** The entry that the customer pressed. The notes begin with its name. */
  readonly sku: CatalogEntry;
  /** The entries that a diagnosis can lead to. */
  readonly catalog: readonly CatalogEntry[];
  /** The product to book if the answers lead to none of these entries. */
  readonly defaultProductId: number;
  /** The key of the category to begin with. */
  readonly startingCategory?: string;
  readonly context?: DiagContext;
  readonly showPhotoButton?: boolean;
}

/** Further facts that can influence the decision. */
export interface DiagContext {
  readonly userId?: number;
  readonly vehicle?: Vehicle;
  readonly market?: string;
  readonly zip?: string;
  readonly fleet?: boolean;
}

/** Returns the entry for the decision if it can be booked, or else the entry for a diagnosis by a technician. */
export function diagnosedEntry(
  { sku, catalog, defaultProductId, context }: DiagnosisRequest,
  decision?: DiagDecision,
): CatalogEntry | undefined {
  // If several entries share the product, the entry that the customer pressed comes first.
  const bookable = [sku, ...catalog].filter(({ service }) => service);
  const entryOf = (wanted: number) => bookable.find(({ productId }) => productId === wanted);
  return (
    entryOf(decision?.productId ?? defaultProductId) ??
    (context?.fleet ? entryOf(DEFAULT_PRODUCT_ID.FLEET_DIAGNOSTIC) : undefined) ??
    entryOf(defaultProductId) ??
    (sku.service && sku)
  );
}
