import type { CatalogEntry, ServiceItem } from '../../core/records/service-item';

type Services = readonly ServiceItem[];

/** Returns the services of the cart that belong to an entry, checked or not. */
export function servicesOf({ service, options = [] }: CatalogEntry, services: Services): Services {
  const offered = options.length > 0 ? options.map((option) => option.service) : [service];
  return services.filter(({ productId, serviceCode }) =>
    offered.some((item) => item && item.productId === productId && item.serviceCode === serviceCode),
  );
}

/**
 * Whether the cart holds the entry. Several entries share the diagnostic service: its name in the cart says which of
 * them the customer chose.
 */
export function isSelected(entry: CatalogEntry, services: Services, diagnosticId?: number): boolean {
  const isShared = !entry.options?.length && !!diagnosticId && entry.service?.productId === diagnosticId;
  return servicesOf(entry, services).some(
    ({ checked, name = '' }) => checked && (!isShared || name.includes(entry.name)),
  );
}
