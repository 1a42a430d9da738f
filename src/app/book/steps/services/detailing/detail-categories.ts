import type { CatalogOption } from '../../../../core/records/service-item';

/** The options of one scope, such as "Complete". */
export interface DetailCategory {
  readonly name: string;
  readonly catalogOptions: readonly DetailOption[];
}

interface DetailOption {
  readonly displayName: string;
  readonly option: CatalogOption;
}

/** The products of each scope, with the names to show for them. */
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

/** Groups the options by scope, in the order of the catalog. Scopes without options are left out. */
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
