import type { BundledService, ServiceItem, UnsupportedProduct } from '../../../../core/records/service-item';

/** A package as the backend describes it. */
export interface ServiceBundle {
  readonly bundledProducts?: readonly BundledProduct[];
  readonly unsupportedProducts?: readonly UnsupportedProduct[];
}

interface BundledProduct {
  readonly bundledService: BundledService;
  readonly name?: string;
  /** The code of the package. */
  readonly serviceCode?: number;
  readonly required?: boolean;
  readonly oemRecommended?: boolean;
}

/** The contents of a package, in the form in which a booking sends them. */
export type PackageContents = Pick<
  ServiceItem,
  'bundledServices' | 'unsupportedProducts' | 'unsupportedProductNotes'
>;

/** Turns a package or one of its services into the form in which a booking sends it. */
export function asBooked<Service extends ServiceItem | BundledService>({ id: _, ...service }: Service) {
  const isDone = !('vidadiCantDo' in service && service.vidadiCantDo);
  return { ...service, status: 0, serviceCode: service.code, ...(isDone && { selected: true }) };
}

export function packageContents({
  bundledProducts = [],
  unsupportedProducts,
}: ServiceBundle): PackageContents {
  const bundledServices = bundledProducts.map((product) => ({
    ...asBooked(product.bundledService),
    oemRecommended: product.oemRecommended,
    bundleServiceCode: product.serviceCode,
    required: product.required,
    name: product.name,
  }));
  const unsupportedProductNotes = unsupportedProducts?.map(noteOf).join('');
  return {
    bundledServices,
    ...(unsupportedProducts && { unsupportedProducts }),
    ...(unsupportedProductNotes && { unsupportedProductNotes }),
  };
}

const noteOf = ({ name, productId, serviceCode }: UnsupportedProduct) =>
  `\nUnsupported product: ${name} -- productId: ${productId} -- bundleId: ${serviceCode}`;
