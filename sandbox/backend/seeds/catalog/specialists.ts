/*
 * Lists the catalog entries for tires, transmission, windshield, detailing, batteries, used car
 * inspections and towing. The entries are built innermost first: `service` or `detail` makes a
 * service, `single` or `choice` wraps one or several of them, and `category` receives the wrapped
 * entries with their category id. Each result is spread into one flat array, which the catalog
 * places after its maintenance and repair entries. The catalog then indexes the services by code
 * in a Map, so a code used twice would leave only the later service bookable.
 */
import {
  PRODUCT_CATEGORY_ID,
  PRODUCT_GROUP,
  PRODUCT_TYPE,
} from '../../../../src/app/core/constants/services.ts';
import { productIds } from '../../product-ids.ts';
import type { Entry } from './offer.ts';
import { category, choice, service, single } from './offer.ts';

/**
 * The order of these names has no effect. The order of the `category` calls below decides the
 * order of the entries, from tires to towing, and the client shows the catalog in that order.
 */
const { DETAILING, OTHER, STARTING_AND_CHARGING, TIRES, TOWING, TRANSMISSION_AND_DRIVETRAIN, WINDSHIELD } =
  PRODUCT_CATEGORY_ID;

/**
 * Derives the working time from the price, one hour for every 80 begun, so the two can't be set
 * apart. The premium detail at 349 gives 4.36 and so 5 hours, and the exterior quick clean at 69
 * gives 1. A price change can therefore change the length of the visit too: 159 and 160 both give
 * 2 hours, but 161 gives 3. Services that need a length of their own call `service` directly.
 */
const detail = (code: number, productId: number, name: string, price: number, description: string) =>
  service(code, productId, name, { description, hours: Math.ceil(price / 80), price });

/** What partners and special teams do. Each of these services has its own questions. */
export const specialistEntries: readonly Entry[] = [
  ...category(TIRES, [
    single(
      service(310, 4018, 'New Tires', {
        description: 'Our mobile tire team mounts and balances new tires where the car stands.',
        hours: 1.5,
      }),
      { productGroup: PRODUCT_GROUP.PARTNER, tags: ['wheel', 'tyre'] },
    ),
    single(
      service(311, 4019, 'Flat Tire Repair', {
        description: 'We plug the puncture, or replace the tire when it is beyond repair.',
        hours: 1,
        price: 89,
      }),
      { productGroup: PRODUCT_GROUP.PARTNER, tags: ['puncture', 'nail', 'tyre'] },
    ),
  ]),

  ...category(TRANSMISSION_AND_DRIVETRAIN, [
    choice(
      'Transmission',
      [
        service(1789, 4023, 'Transmission Diagnostic', {
          description: 'A road test and a scan, needed before any replacement.',
          hours: 1.5,
          price: 165,
        }),
        service(320, 4020, 'Transmission Replacement', {
          description: 'Quoted after a diagnostic.',
          hours: 9,
        }),
        service(321, 4021, 'Clutch Replacement', { description: 'Quoted after a diagnostic.', hours: 7 }),
      ],
      { tags: ['gear', 'shift', 'slipping', 'clutch'] },
    ),
  ]),

  ...category(WINDSHIELD, [
    single(
      service(330, 4024, 'Windshield Replacement', {
        description: 'A new windshield or other glass, quoted for your car.',
        hours: 2,
      }),
      { tags: ['glass', 'crack', 'chip'] },
    ),
  ]),

  ...category(DETAILING, [
    choice(
      'Detailing',
      [
        detail(340, 4010, 'Complete Premium Detail', 349, 'Everything inside and out, with wax and shampoo.'),
        detail(341, 4030, 'Complete Standard Detail', 249, 'A thorough clean inside and out.'),
        detail(342, 4027, 'Complete Quick Clean', 149, 'Wash, vacuum and wipe-down.'),
        detail(343, 4009, 'Interior Premium Detail', 219, 'Seats and carpets shampooed, leather treated.'),
        detail(344, 4028, 'Interior Standard Detail', 159, 'Vacuum, surfaces and glass.'),
        detail(345, 4025, 'Interior Quick Clean', 89, 'Vacuum and wipe-down.'),
        detail(346, 4008, 'Exterior Premium Detail', 199, 'Hand wash, clay bar, polish and wax.'),
        detail(347, 4029, 'Exterior Standard Detail', 129, 'Hand wash and wax.'),
        detail(348, 4026, 'Exterior Quick Clean', 69, 'Hand wash and dry.'),
      ],
      { productGroup: PRODUCT_GROUP.DETAIL, tags: ['wash', 'clean', 'wax', 'polish', 'vacuum'] },
    ),
  ]),

  ...category(STARTING_AND_CHARGING, [
    single(
      service(350, productIds.QVB_BATTERY_REPLACEMENT, 'Same-Day Battery by QVB', {
        description: 'Our partner QVB brings and fits a new battery, often within hours.',
        hours: 0.5,
        price: 239,
        partner: true,
      }),
      { tags: ['dead', 'no start', 'jump', 'emergency'] },
    ),
  ]),

  ...category(OTHER, [
    single(
      service(360, productIds.RAVEVAV_USED_CAR_INSPECTION, 'Used Car Inspection', {
        description: 'Our partner Ravevav looks the car over before you buy it.',
        hours: 1.5,
        price: 179,
        partner: true,
      }),
      { productType: PRODUCT_TYPE.INSPECTION, tags: ['pre-purchase', 'buying'] },
    ),
  ]),

  ...category(TOWING, [
    single(
      service(370, productIds.TOWING, 'Towing and Roadside Help', {
        description: 'Help on the road around the clock, by telephone.',
        hours: 1,
      }),
      { productType: PRODUCT_TYPE.UNSUPPORTED, tags: ['tow', 'locked out', 'stranded', 'fuel'] },
    ),
  ]),
];
