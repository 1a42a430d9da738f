import type { CatalogEntry, ServiceItem } from '../../core/records/service-item';

type Services = readonly ServiceItem[];

/** The services of the cart that stand for an entry, whether or not they are still checked. */
export function servicesOf({ service, options = [] }: CatalogEntry, services: Services): Services {
  const offered = options.length > 0 ? options.map((option) => option.service) : [service];
  return services.filter(({ productId, serviceCode }) =>
    offered.some((item) => item && item.productId === productId && item.serviceCode === serviceCode),
  );
}

/**
 * Whether the cart holds the entry. Several entries share the diagnostic service; the name of the chosen one tells
 * which of them it is.
 */
export function isSelected(entry: CatalogEntry, services: Services, diagnosticId?: number): boolean {
  const isShared = !entry.options?.length && !!diagnosticId && entry.service?.productId === diagnosticId;
  return servicesOf(entry, services).some(
    ({ checked, name = '' }) => checked && (!isShared || name.includes(entry.name)),
  );
}
