/*
 * Answers what can be booked: the catalog, add-ons, search tags, and maintenance packages with
 * their contents. The replies are built from the seed lists, and the request's fleet flag and
 * product ids decide which catalog entries appear. The catalog, the add-ons and the packages all
 * describe a service through itemOf, so a change there reaches all of them. Where an operation
 * exists for the client and for users, the same function answers both.
 */
import { PRODUCT_TYPE } from '../../src/app/core/constants/services.ts';
import type { CatalogEntry, ServiceItem } from '../../src/app/core/records/service-item.ts';
import type { Vehicle } from '../../src/app/core/records/vehicle.ts';
import type { Operations } from './operation.ts';
import { done, forAnybody, forClient, forUser, refused } from './operation.ts';
import { addOns, fleetOilChange } from './seeds/catalog/add-ons.ts';
import type { Entry, Service } from './seeds/catalog/offer.ts';
import { packages } from './seeds/catalog/packages.ts';
import { entries } from './seeds/catalog/services.ts';

/** The body of a request for the catalog: the vehicle's own fields, and who asks. */
interface Wanted extends Vehicle {
  /**
   * If it is missing, the request counts as one for a private car.
   */
  readonly fleet?: boolean;
  /**
   * Missing or empty means that all products are wanted.
   */
  readonly productIds?: readonly number[];
  /** The customers of some partners bring their own parts. */
  readonly customerSuppliedParts?: boolean;
}

/** Returns what the client may see of a service. */
const itemOf = (service: Service, { customerSuppliedParts = false }: Wanted): ServiceItem => ({
  id: service.code + 100_000,
  code: service.code,
  productId: service.productId,
  name: service.name,
  description: service.description,
  fixedPrice: service.price,
  partner: service.partner ?? false,
  addon: service.addon ?? false,
  bundle: service.bundle ?? false,
  productDiscountCode: service.discount?.code,
  customerSuppliedParts,
});

/**
 * An entry takes one of two forms: with a single service it carries that service directly, with
 * several it has productId 0 and a list of options.
 */
function entryOf(entry: Entry, index: number, wanted: Wanted): CatalogEntry {
  const { services: offered, tags: _, fleet: __, ...shown } = entry;
  const [first, ...others] = offered;
  // The third entry, at index 2, gets id 3 and sequence 4. The spread comes last, so a field of
  // the entry itself would win.
  const common = { id: index + 1, sequence: index + 2, ...shown };
  if (!others.length) {
    const { productId, bundle = false } = first;
    return { ...common, productId, bundle, service: itemOf(first, wanted) };
  }
  const { productIds } = wanted;
  // Narrows the options to the wanted products. The form was chosen before, so an entry with three
  // services, of which one is wanted, still has a list, with one option.
  const asked = offered.filter(({ productId }) => !productIds?.length || productIds.includes(productId));
  const options = asked.map((service) => ({
    id: service.code,
    name: service.name,
    productId: service.productId,
    productType: entry.productType,
    bundle: false,
    service: itemOf(service, wanted),
    serviceCode: service.code,
  }));
  return { ...common, productId: 0, bundle: false, options };
}

/** The real backend's catalog has such an entry. */
const nameless = { id: 999, name: null, productId: 0, options: [] };

function catalogFor(wanted: Wanted) {
  if (/^nocat/i.test(wanted.license ?? '')) return refused('SERVICE_NOVEHICLE', 'No catalog for this car.');
  // An entry without a fleet flag takes over that of the request and so is offered to everybody;
  // one with a flag is offered only where both agree.
  const isOffered = ({ fleet = wanted.fleet ?? false, services: offered }: Entry) =>
    fleet === (wanted.fleet ?? false) &&
    (!wanted.productIds?.length || offered.some(({ productId }) => wanted.productIds?.includes(productId)));
  // The index is the position in the full list, not among the offered entries, so the id of an
  // entry doesn't depend on what is left out before it.
  const catalog = entries.flatMap((entry, index) => (isOffered(entry) ? entryOf(entry, index, wanted) : []));
  return done({ catalog: [nameless, ...catalog] });
}

function addOnsFor(wanted: Wanted) {
  // The oil change has to stay first in the seed list, because a fleet gets its own in exactly
  // that place.
  const [oilChange, ...others] = addOns;
  const offered = [wanted.fleet ? fleetOilChange : oilChange, ...others];
  return done({
    addons: offered.map((service) => ({
      name: service.name,
      productId: service.productId,
      service: itemOf(service, wanted),
    })),
  });
}

/** Returns what a maintenance package consists of. */
function bundlesOf({ serviceCodes }: { serviceCodes: readonly number[] }) {
  // The result follows the order of the packages, not that of the codes, and codes without a
  // package are skipped.
  const wanted = packages.filter(({ code }) => serviceCodes.includes(code));
  return done({
    bundles: wanted.map(({ code, contents, unsupported }) => ({
      bundledProducts: contents.map(({ required, ...bundledService }) => ({
        bundledService,
        name: bundledService.name,
        serviceCode: code,
        required,
        oemRecommended: true,
      })),
      unsupportedProducts: unsupported,
    })),
  });
}

/**
 * Built once, when the module loads. All tags of an entry lead to its first service, so an entry
 * with two tags gives two records with the same productId.
 */
const searchTags = entries.flatMap(({ services: offered, tags = [] }) =>
  tags.map((tag) => ({ productId: offered[0].productId, tag })),
);

export const catalog: Operations = {
  '/catalog/getcatalog': forClient(catalogFor),
  '/catalog/getcatalogauthed': forUser(catalogFor),
  '/job/getproductaddons': forClient(addOnsFor),
  '/job/getproductaddonsauthed': forUser(addOnsFor),
  '/job/getcatalogsearchtags': forClient(() => done({ catalogSearchTagRecords: searchTags })),

  '/catalog/getmaintenanceservices': forAnybody((wanted: Wanted) =>
    done({
      services: packages.map((service) => ({
        ...itemOf(service, wanted),
        productType: PRODUCT_TYPE.MAINTENANCE,
      })),
    }),
  ),
  '/catalog/getservicebundles': forClient(bundlesOf),
  '/catalog/getservicebundlesauthed': forUser(bundlesOf),
};
