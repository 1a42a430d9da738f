/*
 * Builds the catalog entries for diagnosis and regular upkeep as plain data, once, when the module
 * loads. `service` describes the work, `single` or `choice` wraps it into an entry, and `category`
 * adds the category to each entry of its group. The groups are then spread into one flat list that
 * keeps the order written here. A service gives either a fixed `price` or its `parts`, which are
 * charged together with its hours. The spark plugs, for example, have no price, but 1.5 hours and
 * parts for 64.
 */
import { PRODUCT_CATEGORY_ID, PRODUCT_TYPE } from '../../../../src/app/core/constants/services.ts';
import type { Entry } from './offer.ts';
import { category, choice, service, single } from './offer.ts';

/**
 * These ids reach the entries only through `category`, so an entry changes its category by moving
 * to another group. `category` spreads the entry after its own values, so a `productCategoryId` in
 * an entry's details would win over that of the group.
 */
const { DIAGNOSTIC, MAINTENANCE, TIRES, WIPER_AND_WASHER_SYSTEM } = PRODUCT_CATEGORY_ID;
/**
 * Every entry of the diagnostic group sets this type, since `category` would otherwise make it a
 * repair. Two of them are for fleets only and one is hidden from fleets; the engine light and the
 * emissions test leave `fleet` out and are shown to both. The two fleet entries share product 12,
 * so the product id alone doesn't tell them apart: their service codes, 141 and 142, and their
 * entry ids, 302 and 301, do.
 */
const { INSPECTION } = PRODUCT_TYPE;
/**
 * The details that all upkeep entries share. `category` starts from the type `REPAIR` and lets the
 * entry override it, so an entry without this object would be listed as a repair. Entries with
 * search words spread it and add `tags`, and the others pass it as it is. The four oil changes
 * form one entry, so they share one type and one set of tags, while each keeps its own hours and
 * parts: the full synthetic one has parts for 46 + 12 = 58.
 */
const maintenance = { productType: PRODUCT_TYPE.MAINTENANCE };

/** What cars need regularly, and the inspection that comes before any repair. */
export const maintenanceEntries: readonly Entry[] = [
  ...category(DIAGNOSTIC, [
    single(
      service(140, 10, 'Diagnostic Inspection', {
        description:
          'Not sure what is wrong? A technician finds the cause and quotes the repair on the spot.',
        hours: 1,
        price: 95,
      }),
      { productType: INSPECTION, fleet: false, tags: ['noise', 'smoke', 'smell', 'vibration', 'inspection'] },
    ),
    single(
      service(141, 12, 'Fleet Diagnostic', {
        description: 'A technician finds the cause, so that the vehicle is back on the road soon.',
        hours: 1,
        price: 85,
      }),
      { id: 302, productType: INSPECTION, fleet: true, tags: ['noise', 'smoke', 'inspection'] },
    ),
    single(
      service(142, 12, "Vehicle Won't Start", {
        description: 'We test battery, starter and fuel supply where the vehicle stands.',
        hours: 1,
        price: 85,
      }),
      { id: 301, productType: INSPECTION, fleet: true, tags: ['no start', 'dead', 'crank'] },
    ),
    single(
      service(105, 14, 'Check Engine Light', {
        description: "We read the engine's fault codes and trace them to the part that causes them.",
        hours: 1,
        price: 110,
      }),
      { productType: INSPECTION, tags: ['warning light', 'fault code', 'MIL'] },
    ),
    single(
      service(2473, 15, 'Failed Emissions Test', {
        description: 'We find out why the car failed its test and what it takes to pass.',
        hours: 1.5,
        price: 145,
      }),
      { productType: INSPECTION, tags: ['smog', 'exhaust'] },
    ),
  ]),

  ...category(MAINTENANCE, [
    choice(
      'Oil Change',
      [
        service(201, 38, 'Full Synthetic Oil Change', {
          description: 'Full synthetic oil and a new filter. Recommended for most cars built after 2010.',
          hours: 0.5,
          parts: { 'Full synthetic oil, 5 quarts': 46, 'Oil filter': 12 },
        }),
        service(204, 7, 'Conventional Oil Change', {
          description: 'Conventional oil and a new filter, for older engines.',
          hours: 0.5,
          parts: { 'Conventional oil, 5 quarts': 27, 'Oil filter': 12 },
        }),
        service(205, 66, 'High Mileage Oil Change', {
          description: 'Oil with seal conditioners for engines beyond 75,000 miles, and a new filter.',
          hours: 0.5,
          parts: { 'High mileage oil, 5 quarts': 39, 'Oil filter': 12 },
        }),
        service(206, 67, 'Diesel Oil Change', {
          description: 'Heavy-duty diesel oil and a new filter.',
          hours: 1,
          parts: { 'Diesel oil, 10 quarts': 84, 'Oil filter': 24 },
        }),
      ],
      { ...maintenance, tags: ['lube', 'synthetic', 'service'] },
    ),
    single(
      service(210, 102, 'Air Filter Replacement', {
        description: 'A new engine air filter, for better mileage and a longer engine life.',
        hours: 0.5,
        parts: { 'Engine air filter': 24 },
      }),
      maintenance,
    ),
    single(
      service(211, 103, 'Spark Plug Replacement', {
        description: 'New spark plugs cure misfires, rough idling and hard starts.',
        hours: 1.5,
        parts: { 'Iridium spark plugs, set of 4': 64 },
      }),
      { ...maintenance, tags: ['misfire', 'tune-up', 'ignition'] },
    ),
    single(
      service(212, 104, 'Brake Fluid Flush', {
        description: 'Old brake fluid holds water and makes the pedal soft. We replace all of it.',
        hours: 1,
        parts: { 'Brake fluid, 2 pints': 18 },
      }),
      maintenance,
    ),
    single(
      service(213, 105, 'Road Trip Package', {
        description:
          'Before a long drive:\n- oil, coolant, brake and washer fluid topped up\n- tires rotated\n- lights, belts and wipers checked',
        hours: 1.5,
        price: 129,
        bundle: true,
      }),
      { ...maintenance, tags: ['vacation', 'check-up'] },
    ),
  ]),

  ...category(TIRES, [
    single(
      service(220, 110, 'Tire Rotation', {
        description: 'We swap the wheels front to rear, so that all four tires last longer.',
        hours: 0.5,
        price: 45,
      }),
      { ...maintenance, tags: ['wheel'] },
    ),
  ]),

  ...category(WIPER_AND_WASHER_SYSTEM, [
    single(
      service(225, 115, 'Wiper Blade Replacement', {
        description: 'Two new wiper blades, fitted and tested.',
        hours: 0.5,
        parts: { 'Wiper blades, pair': 38 },
      }),
      { ...maintenance, tags: ['windshield', 'rain', 'streaks'] },
    ),
  ]),
];
