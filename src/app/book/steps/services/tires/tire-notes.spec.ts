/*
 * Checks three steps as one chain: initialTireOptions fills in the defaults, chosenSize resolves
 * the size, and isAnswered and tireNotes judge and print the result. The table rows hold just the
 * answers that differ from the defaults. A second table takes away one needed answer per row, and
 * the last test covers which size is proposed.
 */
import type { UserData } from '../../../../core/records/user-data';
import { tireNotes } from './tire-notes';
import {
  BOUGHT_TIRES,
  chosenSize,
  initialTireOptions,
  isAnswered,
  OWN_TIRES,
  TireOptions,
} from './tire-options';

const size = (id: number, rimSize: number) => ({
  id,
  size: `225/65R${rimSize}`,
  width: 225,
  aspectRatio: 65,
  rimSize,
  custom: false,
});
/**
 * The rim sizes are out of order on purpose: sorting must put id 2 (16 inches) first, while the
 * saved id 3 stands for 225/65R17.
 */
const vehicle = { tireSizeOptions: [size(1, 18), size(2, 16), size(3, 17)], tireSizeId: 3 };
const customer = { firstName: 'Ana', phone: '2065550100', email: 'ana@example.com' };

/**
 * Without a vehicle the three measures start as null, so all of them are filled in here to make
 * the size whole.
 */
const customSize = { ...initialTireOptions({}).customSize, width: 225, aspectRatio: 65, rimSize: 17 };
const own = { amount: '4 tires', provider: OWN_TIRES, brand: 'ABC 123', preference: 'All Season' };
const bought = { amount: '2 tires', provider: BOUGHT_TIRES, preference: 'Other' };

/**
 * The contact is empty when the customer gave no way to be reached, which leaves two spaces in a
 * row before "to confirm".
 */
const contactLine = (name: string, contact: string) =>
  `Please contact ${name} directly at ${contact} to confirm appointment. Add the customer approved price and appointment time to the notes here.`;

it.each<[string, boolean, Partial<TireOptions>, UserData, string[]]>([
  [
    "a visitor's own tires in a custom size",
    true,
    { ...own, sizeId: null, customSize },
    {},
    [
      contactLine('the customer', ''),
      'Tire Amount: { 4 tires }',
      'Preferred Communication { none selected }',
      'Customer Provided Tires: Brand and model: { ABC 123 }',
      'TireSize: { Aftermarket: 225/65R17 }',
      'Tire Preference: { All Season }',
    ],
  ],
  [
    'tires to buy, which a specialist will discuss on the phone',
    true,
    { ...bought, contactInfo: 'Phone call', otherPreference: 'Quiet ones' },
    customer,
    [
      contactLine('Ana', '2065550100'),
      'Tire Amount: { 2 tires }',
      'Preferred Communication: { Phone call }',
      'Tire Size: { 225/65R17 }',
      'Tire Preference: { Other }',
      'Other Notes: { Quiet ones }',
    ],
  ],
  [
    'flat tires',
    false,
    { locations: ['Driver Front', 'Driver Rear'] },
    customer,
    [
      contactLine('Ana', ''),
      'Tire Locations: { Driver Front, Driver Rear }',
      'Tire Size: { 225/65R17 }',
      'Tire Preference: { none selected }',
    ],
  ],
])('tells staff about %s', (_, isNewTires, answers, user, lines) => {
  // The defaults come first so that a row can override them. Rows without a sizeId keep the saved
  // id 3 and therefore expect 225/65R17.
  const options = { ...initialTireOptions(vehicle), ...answers };
  const chosen = chosenSize(vehicle, options);
  expect(isAnswered(isNewTires, options, chosen)).toBe(true);
  expect(tireNotes(isNewTires, options, chosen, user)).toBe(lines.join('\n'));
});

// Answers to the other branch must not count: a contact can't replace the brand of own tires, nor
// a brand the contact for bought ones. The last row is complete for new tires but names no flat
// tire.
it.each<[string, boolean, Partial<TireOptions>]>([
  ['a brand for own tires', true, { ...own, brand: '', contactInfo: 'Text' }],
  ['a way to talk about tires to buy', true, { ...bought, brand: 'ABC 123' }],
  ['a preference for new tires', true, { ...own, preference: '' }],
  ['a whole custom size', true, { ...own, sizeId: null, customSize: { ...customSize, width: null } }],
  ['which tire is flat', false, own],
])('asks for %s', (_, isNewTires, answers) => {
  const options = { ...initialTireOptions(vehicle), ...answers };
  expect(isAnswered(isNewTires, options, chosenSize(vehicle, options))).toBe(false);
});

it('proposes the saved size, or else the smallest that fits, or else a custom size', () => {
  expect(initialTireOptions(vehicle).sizeId).toBe(3);
  // Without a saved id, null is looked up, and that is the id of the custom entry. It isn't whole
  // here, so the first size after sorting wins.
  expect(initialTireOptions({ ...vehicle, tireSizeId: undefined }).sizeId).toBe(2);
  expect(initialTireOptions({}).sizeId).toBeNull();
  // A custom size of the customer, as the backend sends it.
  const own = { size: 'Aftermarket', width: 245, aspectRatio: 45, rimSize: 19, custom: true };
  // This time the custom entry is whole, so the missing saved id matches it, and null wins over
  // the fitting size 1.
  const { sizeId, customSize: saved } = initialTireOptions({ tireSizeOptions: [size(1, 18), own] });
  expect([sizeId, saved.width]).toEqual([null, 245]);
});
