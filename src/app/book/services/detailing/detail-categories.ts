import type { CatalogOption } from '../../../core/records/service-item';

/** The options of one scope, such as "Complete". */
export interface DetailCategory {
  readonly name: string;
  readonly catalogOptions: readonly DetailOption[];
}

interface DetailOption {
  readonly displayName: string;
  readonly option: CatalogOption;
}

/** For each scope, the names of its products. */
const products: Readonly<Record<string, ReadonlyMap<number, string>>> = {
  Complete: new Map([
    [4010, 'Premium Detail'],
    [4027, 'Quick Clean'],
    [4030, 'Standard Detail'],
  ]),
  Interior: new Map([
    [4009, 'Premium Detail'],
    [4025, 'Quick Clean'],
    [4028, 'Standard Detail'],
  ]),
  Exterior: new Map([
    [4008, 'Premium Detail'],
    [4026, 'Quick Clean'],
    [4029, 'Standard Detail'],
  ]),
};

/** The options by scope, in the order in which the catalog lists them. A scope without any is left out. */
export function detailCategories(options: readonly CatalogOption[] = []): readonly DetailCategory[] {
  return Object.entries(products)
    .map(([name, displayNames]) => ({
      name,
      catalogOptions: options.flatMap((option) => {
        const displayName = displayNames.get(option.productId ?? 0);
        return displayName ? { displayName, option } : [];
      }),
    }))
    .filter(({ catalogOptions }) => catalogOptions.length > 0);
}
