/*
 * Lists the small services that are sold along with another one. Each is marked with `addon` and
 * takes a quarter of an hour. The oil changes for fleets and for others share `oil`, so their
 * hours and parts stay equal, while their codes, product ids and texts differ.
 */
import { productIds } from '../../product-ids.ts';
import type { Service } from './offer.ts';
import { service } from './offer.ts';

/**
 * For add-ons with a fixed price. The oil changes can't use it, since they give parts instead of a
 * price.
 */
const addOn = (code: number, productId: number, name: string, price: number, description: string) =>
  service(code, productId, name, { description, hours: 0.25, price, addon: true });

/** As an add-on, an oil change has no fixed price: it depends on the vehicle. */
const oil = { hours: 0.25, parts: { 'Full synthetic oil, 5 quarts': 46, 'Oil filter': 12 }, addon: true };

/**
 * The oil change has to stay first, because `fleetOilChange` takes the place of the first entry.
 */
export const addOns: readonly Service[] = [
  service(401, productIds.ADD_ON_OC, 'Oil Change Add-On', {
    description: 'Full synthetic oil and a new filter while we are there.',
    ...oil,
  }),
  addOn(403, 4101, 'Tire Rotation Add-On', 29, 'We swap the wheels front to rear.'),
  addOn(404, 4102, 'Wiper Blades Add-On', 42, 'Two new wiper blades.'),
  addOn(405, 4103, 'Cabin Air Filter Add-On', 39, 'Fresh air for the next 15,000 miles.'),
  addOn(406, 4104, '50-Point Inspection', 25, 'A written report on brakes, fluids, lights and tires.'),
];

/** Replaces the first add-on for fleets. */
export const fleetOilChange = service(402, productIds.FLEET_ADD_ON_OC, 'Fleet Oil Change Add-On', {
  description: 'Oil and a new filter while we are there.',
  ...oil,
});
