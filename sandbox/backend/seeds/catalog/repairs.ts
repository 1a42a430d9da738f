/*
 * Builds the repair part of the catalog as one flat list, grouped by the area of the car.
 * `service` holds the work, `single` or `choice` makes an entry of it, and `category` adds the
 * category and the type `REPAIR`, which only the brake inspection overrides. Most services give
 * hours and parts. The brake inspection and the air conditioning diagnosis have a fixed price
 * instead, and the exhaust repair has neither, so staff have to price it. Its hours alone must not
 * be taken for a price. No entry sets `fleet`, so fleets and others see them all.
 */
import { PRODUCT_CATEGORY_ID, PRODUCT_TYPE } from '../../../../src/app/core/constants/services.ts';
import type { Entry } from './offer.ts';
import { category, choice, service, single } from './offer.ts';

/**
 * Each name is used for one group below, and the groups' order there, not the order here, decides
 * the order of the list. Some values have to agree across entries: the front pads cost 72 both
 * alone and with rotors, where the parts come to 72 + 138 = 210, so a new price belongs in both
 * places. The battery's product id 31 is also `BATTERY_REPLACEMENT` in `productIds`, and the two
 * must change together. The battery also carries a surcharge of 5 and the starter a discount of
 * 20, both kept apart from the parts.
 */
const {
  BRAKES_AND_TRACTION_CONTROL,
  ENGINE_COOLING_EXHAUST,
  HEATING_AND_AIR_CONDITIONING,
  LIGHTING_AND_HORNS,
  POWERTRAIN,
  STARTING_AND_CHARGING,
  STEERING_AND_SUSPENSION,
  WINDOWS_AND_GLASS,
} = PRODUCT_CATEGORY_ID;

/** Repairs that our own technicians do. */
export const repairEntries: readonly Entry[] = [
  ...category(BRAKES_AND_TRACTION_CONTROL, [
    choice(
      'Brake Pads and Rotors',
      [
        service(202, 22, 'Front Brake Pads and Rotors', {
          description: 'New pads and rotors on both front wheels.',
          hours: 2,
          parts: { 'Front brake pads, ceramic': 72, 'Front brake rotors, pair': 138 },
        }),
        service(230, 23, 'Rear Brake Pads and Rotors', {
          description: 'New pads and rotors on both rear wheels.',
          hours: 2,
          parts: { 'Rear brake pads, ceramic': 64, 'Rear brake rotors, pair': 122 },
        }),
        service(231, 24, 'Front Brake Pads', {
          description: 'New pads on both front wheels, when the rotors are still good.',
          hours: 1,
          parts: { 'Front brake pads, ceramic': 72 },
        }),
      ],
      { tags: ['squeal', 'grinding', 'discs', 'stop'] },
    ),
    single(
      service(233, 26, 'Brake Inspection', {
        description: 'We measure pads, rotors and fluid on all four wheels.',
        hours: 1,
        price: 65,
      }),
      { productType: PRODUCT_TYPE.INSPECTION, tags: ['noise', 'shaking', 'pedal'] },
    ),
    single(
      service(232, 25, 'Brake Caliper Replacement', {
        description: 'For a caliper that sticks or leaks and makes the car pull to one side.',
        hours: 1.5,
        parts: { 'Brake caliper': 118, 'Brake fluid': 9 },
      }),
      { tags: ['pulls', 'leak'] },
    ),
  ]),

  ...category(STARTING_AND_CHARGING, [
    single(
      service(203, 31, 'Battery Replacement', {
        description: 'A new battery with a three-year warranty. We take the old one away.',
        hours: 0.5,
        parts: { 'Battery, 650 CCA': 185 },
        surcharge: { name: 'Battery recycling', description: 'state fee', amount: 5 },
      }),
      { tags: ['dead', 'no start', 'jump'] },
    ),
    single(
      service(240, 120, 'Alternator Replacement', {
        description: 'When the battery light stays on or the battery keeps going flat.',
        hours: 2,
        parts: { Alternator: 268 },
      }),
      { tags: ['battery light', 'charging'] },
    ),
    single(
      service(241, 121, 'Starter Replacement', {
        description: 'When the engine only clicks as you turn the key.',
        hours: 1.5,
        parts: { 'Starter motor': 214 },
        discount: { code: 'STARTER20', amount: 20 },
      }),
      { tags: ['click', 'crank', 'no start'] },
    ),
  ]),

  ...category(ENGINE_COOLING_EXHAUST, [
    single(
      service(250, 130, 'Water Pump Replacement', {
        description: 'A leaking or noisy water pump lets the engine overheat.',
        hours: 3,
        parts: { 'Water pump': 124, Coolant: 32 },
      }),
      { tags: ['overheating', 'coolant leak'] },
    ),
    single(
      service(251, 131, 'Radiator Replacement', {
        description: 'A new radiator with fresh coolant.',
        hours: 2.5,
        parts: { Radiator: 196, Coolant: 32 },
      }),
      { tags: ['overheating', 'coolant leak'] },
    ),
    single(
      service(252, 132, 'Thermostat Replacement', {
        description: 'For an engine that runs too hot or never gets warm.',
        hours: 1.5,
        parts: { Thermostat: 34, Coolant: 16 },
      }),
      { tags: ['overheating', 'temperature'] },
    ),
    single(
      service(253, 133, 'Serpentine Belt Replacement', {
        description: 'A worn belt squeals before it breaks and leaves the car standing.',
        hours: 1,
        parts: { 'Serpentine belt': 42 },
      }),
      { tags: ['squeal', 'fan belt', 'drive belt'] },
    ),
    single(
      service(254, 134, 'Oxygen Sensor Replacement', {
        description: 'A faulty sensor costs fuel and switches the check engine light on.',
        hours: 1,
        parts: { 'Oxygen sensor': 88 },
      }),
      { tags: ['O2', 'fuel consumption'] },
    ),
    single(
      service(255, 135, 'Engine Replacement', {
        description: 'A remanufactured engine with a warranty of 36,000 miles.',
        hours: 16,
        parts: { 'Remanufactured engine': 3850, 'Oil, coolant and gaskets': 210 },
      }),
      { tags: ['motor', 'blown'] },
    ),
    single(
      service(256, 136, 'Exhaust Repair', {
        description: 'Exhausts differ too much for a price in advance. We quote it from your description.',
        hours: 2,
      }),
      { tags: ['muffler', 'loud', 'rattle'] },
    ),
  ]),

  ...category(HEATING_AND_AIR_CONDITIONING, [
    single(
      service(1362, 140, 'Air Conditioning Diagnosis', {
        description: 'We measure pressures and temperatures and find out why the air stays warm.',
        hours: 1,
        price: 120,
      }),
      { tags: ['A/C', 'AC', 'not cold', 'refrigerant', 'freon'] },
    ),
    single(
      service(260, 141, 'Cabin Air Filter Replacement', {
        description: 'A new filter against dust, pollen and stale air.',
        hours: 0.5,
        parts: { 'Cabin air filter': 26 },
      }),
      { tags: ['pollen', 'smell'] },
    ),
    single(
      service(261, 142, 'Blower Motor Replacement', {
        description: 'When the fan is silent, noisy or runs on one speed only.',
        hours: 1.5,
        parts: { 'Blower motor': 97 },
      }),
      { tags: ['fan', 'heater'] },
    ),
  ]),

  ...category(STEERING_AND_SUSPENSION, [
    single(
      service(270, 150, 'Front Struts Replacement', {
        description: 'New struts on both front wheels, for a car that bounces, dives or knocks.',
        hours: 3,
        parts: { 'Strut assemblies, front pair': 312 },
      }),
      { tags: ['shocks', 'bounce', 'knock'] },
    ),
    single(
      service(271, 151, 'Wheel Bearing Replacement', {
        description: 'For a hum or growl that grows with the speed.',
        hours: 2,
        parts: { 'Wheel hub and bearing': 128 },
      }),
      { tags: ['hum', 'growl'] },
    ),
    single(
      service(272, 152, 'Tie Rod End Replacement', {
        description: 'Takes the play out of the steering. An alignment is due afterwards.',
        hours: 1.5,
        parts: { 'Tie rod end': 46 },
      }),
      { tags: ['steering', 'play', 'wander'] },
    ),
  ]),

  ...category(POWERTRAIN, [
    single(
      service(280, 160, 'CV Axle Replacement', {
        description: 'For clicks in tight turns or grease on the inside of a wheel.',
        hours: 2,
        parts: { 'CV axle': 112 },
      }),
      { tags: ['click', 'drive shaft', 'boot'] },
    ),
  ]),

  ...category(LIGHTING_AND_HORNS, [
    single(
      service(285, 165, 'Headlight Bulb Replacement', {
        description: 'New bulbs on both sides, with the beams adjusted.',
        hours: 0.5,
        parts: { 'Headlight bulbs, pair': 44 },
      }),
      { tags: ['lamp', 'light'] },
    ),
  ]),

  ...category(WINDOWS_AND_GLASS, [
    single(
      service(290, 170, 'Window Regulator Replacement', {
        description: 'For a window that is stuck, slow or has dropped into the door.',
        hours: 1.5,
        parts: { 'Window regulator with motor': 134 },
      }),
      { tags: ['power window', 'stuck'] },
    ),
  ]),
];
