import { DEFAULT_PRODUCT_ID } from '../../core/constants/services';
import type { DiagDecision } from '../../core/records/diagnosis';
import type { CatalogEntry } from '../../core/records/service-item';
import type { Vehicle } from '../../core/records/vehicle';

/** What is to be found out, and for whom. */
export interface DiagnosisRequest {
  /** The entry that the customer pressed. Its name heads the notes. */
  readonly sku: CatalogEntry;
  /** The entries that a diagnosis can lead to. */
  readonly catalog: readonly CatalogEntry[];
  /** What is booked when the answers lead to none of them. */
  readonly defaultProductId: number;
  /** The category to begin with, by its key. */
  readonly startingCategory?: string;
  readonly context?: DiagContext;
  readonly showPhotoButton?: boolean;
}

/** What else the decision may depend on. */
export interface DiagContext {
  readonly userId?: number;
  readonly vehicle?: Vehicle;
  readonly market?: string;
  readonly zip?: string;
  readonly fleet?: boolean;
}

/** The entry to book: the decided one if there is such, else a diagnosis by a technician. */
export function diagnosedEntry(
  { sku, catalog, defaultProductId, context }: DiagnosisRequest,
  decision?: DiagDecision | null,
): CatalogEntry | undefined {
  // Several entries may share a product: the customer meant the pressed one.
  const bookable = [sku, ...catalog].filter(({ service }) => service);
  const entryOf = (wanted: number) => bookable.find(({ productId }) => productId === wanted);
  return (
    entryOf(decision?.productId ?? defaultProductId) ??
    (context?.fleet ? entryOf(DEFAULT_PRODUCT_ID.FLEET_DIAGNOSTIC) : undefined) ??
    entryOf(defaultProductId) ??
    (sku.service && sku)
  );
}
