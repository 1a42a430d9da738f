import { PRODUCT_GROUP, PRODUCT_TYPE, SERVICE_CODE } from '../../core/constants/services';
import type { AddOn, CatalogEntry, CatalogOption, ServiceItem } from '../../core/records/service-item';

/** These fields only make sense in the backend's own record of a service, and are left out of the cart. */
const fieldsOfRecord = [
  'id',
  'transmission',
  'drivetrain',
  'vehicleType',
  'fuelType',
  'mileage',
  'market',
  'userId',
  'origin',
  'status',
  'createdBy',
  'updateDate',
  'createDate',
  'payerId',
];

/** Makes the record for the cart from a service of the catalog. */
export function cleanService(service: ServiceItem, productGroup = ''): ServiceItem {
  const kept = Object.entries(service).filter(([field]) => !fieldsOfRecord.includes(field));
  return {
    ...(Object.fromEntries(kept) as ServiceItem),
    serviceCode: service.code,
    ...(productGroup && { productGroup }),
  };
}

/** The entry for customers who don't find the service that they need. */
export const customService: CatalogEntry = {
  id: 0,
  name: "I don't see the services I need",
  idName: 'custom-service',
  options: [],
  productId: 13,
  service: {
    name: 'Custom Service',
    serviceCode: SERVICE_CODE.CUSTOM,
    productId: 13,
    description:
      'Please provide a brief summary of what you were expecting to find, or the issues you are trying to solve.  Our service specialists will build a custom quote for your request and you will receive an email with pricing shortly after.',
  },
};

export const idNameOf = (name: string) =>
  name
    .replace(/\s+/g, '-')
    .toLowerCase()
    .replace(/[^a-z0-9-]/g, '');

export const catalogEntryHasOptions = ({ options }: CatalogEntry) => !!options?.length;

export const isCatalogEntryPartner = ({ productGroup }: CatalogEntry) =>
  productGroup?.toLowerCase() === PRODUCT_GROUP.PARTNER;

export const isCatalogEntryDetail = ({ productGroup }: CatalogEntry) =>
  productGroup?.toLowerCase() === PRODUCT_GROUP.DETAIL;

/** Adds the search words of the entry's product, or of its options' products. */
export function withTags(entry: CatalogEntry, tags: ReadonlyMap<number, readonly string[]>): CatalogEntry {
  const products = entry.productId ? [entry] : (entry.options ?? []);
  const found = products.flatMap(({ productId }) => tags.get(productId ?? 0) ?? []);
  return found.length > 0 ? { ...entry, tags: [...(entry.tags ?? []), ...found] } : entry;
}

/** Makes one entry of the packages that the vehicle's mileage calls for. */
export function maintenanceEntry(services: readonly ServiceItem[]): CatalogEntry {
  const [, name = 'Vidadi Predictive Preventative Maintenance'] = (services[0].name ?? '').split('-');
  const options = services.map((service): CatalogOption => {
    const serviceCode = service.code;
    const { productId, bundle } = service;
    const productType = PRODUCT_TYPE.MAINTENANCE;
    return {
      name: service.name,
      productId,
      bundle,
      productType,
      serviceCode,
      service: { ...service, serviceCode },
    };
  });
  return { name, options, productId: 0, sequence: 1 };
}

/** Products that include an oil change. The add-ons below would repeat it. */
const productsWithOil = [7, 38, 66, 67, 112, 116, 117];
const oilAddOns = [4006, 4017];

export function filterAddOnsBySelectedServices(
  addOns: readonly AddOn[],
  services: readonly ServiceItem[],
): readonly AddOn[] {
  if (!services.some(({ productId = 0 }) => productsWithOil.includes(productId))) return addOns;
  return addOns.filter(({ service }) => !oilAddOns.includes(service.productId ?? 0));
}

/** Returns the product of the first option that is among the services. */
export function getSelectedProductIdFromServiceListEntry(
  { options = [] }: CatalogEntry,
  services: readonly ServiceItem[],
): number | null {
  const chosen = options.find((option) => services.some(({ productId }) => productId === option.productId));
  return chosen?.productId ?? null;
}
