/*
 * Builds the mileage packages from a common set of items. `maintenance` derives the code, name,
 * hours and price of a package from its mileage and its items, so none of these is written down
 * twice. The items are shared between packages, and a new price for one changes every package that
 * holds it.
 */
import type { UnsupportedProduct } from '../../../../src/app/core/records/service-item.ts';
import type { Service } from './offer.ts';
import { service } from './offer.ts';

/** A service that belongs to a package. It is paid with the package. */
export interface PackageItem {
  readonly code: number;
  readonly productId: number;
  readonly name: string;
  readonly price: number;
  /**
   * False for an item that isn't a must. Its price is part of the package's price all the same.
   */
  readonly required?: boolean;
}

export interface Package extends Service {
  readonly contents: readonly PackageItem[];
  readonly unsupported: readonly UnsupportedProduct[];
}

/**
 * One number serves as service code and as product id. An item is required unless the call says
 * otherwise.
 */
const item = (code: number, name: string, price: number, required = true): PackageItem => ({
  code,
  productId: code,
  name,
  price,
  required,
});

const oil = item(7001, 'Replace engine oil and filter', 98);
const rotation = item(7002, 'Rotate tires', 35);
const inspection = item(7003, 'Inspect brakes, belts and hoses', 40);
const airFilter = item(7004, 'Replace engine air filter', 48);
/**
 * The only optional item here.
 */
const cabinFilter = item(7005, 'Replace cabin air filter', 46, false);
const brakeFluid = item(7006, 'Replace brake fluid', 110);
const coolant = item(7007, 'Replace coolant', 135);
const plugs = item(7008, 'Replace spark plugs', 210);

/**
 * Work that a package names as unsupported. It has no price and adds nothing to hours or total.
 */
const alignment: UnsupportedProduct = { name: 'Wheel Alignment', productId: 7101, serviceCode: 7101 };
const transmissionFluid: UnsupportedProduct = {
  name: 'Transmission Fluid Exchange',
  productId: 7102,
  serviceCode: 7102,
};

/**
 * Takes the mileage in thousands. Each item counts for half an hour, whatever it is.
 */
function maintenance(
  miles: number,
  contents: readonly PackageItem[],
  unsupported: readonly UnsupportedProduct[] = [],
): Package {
  const name = `${miles},000 Miles - Factory Scheduled Maintenance`;
  // For 30 this gives code and product id 530, five items in 2.5 hours, and a price of 98 + 35 +
  // 40 + 48 + 46 = 267. Mileages must differ, or two packages would share a code.
  const offer = service(500 + miles, 500 + miles, name, {
    description: `What the maker of your car asks for at ${miles},000 miles.`,
    hours: contents.length / 2,
    price: contents.reduce((sum, { price }) => sum + price, 0),
    bundle: true,
  });
  return { ...offer, contents, unsupported };
}

export const packages: readonly Package[] = [
  maintenance(30, [oil, rotation, inspection, airFilter, cabinFilter]),
  maintenance(60, [oil, rotation, inspection, airFilter, cabinFilter, brakeFluid], [alignment]),
  maintenance(
    90,
    [oil, rotation, inspection, airFilter, brakeFluid, coolant, plugs],
    [alignment, transmissionFluid],
  ),
];
