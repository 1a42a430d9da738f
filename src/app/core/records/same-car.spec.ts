/*
 * Checks the two car comparisons against one saved record: `isSameCar` goes by VIN or plate,
 * `isCarAsEntered` by every detail that was entered.
 */
import { isCarAsEntered, isSameCar } from './same-car';

const camry = { year: 2016, make: 'Toyota', model: 'Camry' };
const saved = {
  ...camry,
  year: '2016',
  vin: '4T1BF1FK5GU512345',
  license: 'KRT 5120',
  state: 'WA',
  trim: 'LE',
};

// The first mark entered decides: "krt5120" with "wa" becomes "WA-KRT5120" and matches, but a
// wrong VIN fails despite the right plate.
it.each([
  [{ vin: '4t1bf1fk5gu512345', license: 'other' }, true],
  [{ license: 'krt5120', state: 'wa' }, true],
  [{ license: 'KRT5120', state: 'OR' }, false],
  [{ vin: 'other', license: 'KRT5120', state: 'WA' }, false],
  [camry, false],
  [{}, false],
])('compares the most reliable identifier that was entered: %j', (entered, isSame) => {
  expect(isSameCar(saved, entered)).toBe(isSame);
});

// The bare `camry` fails against `saved`, which has marks that were not entered.
it.each([
  [saved, { license: 'KRT5120', state: 'WA', ...camry }, true],
  [saved, { vin: saved.vin, ...camry, model: 'Corolla' }, false],
  [saved, camry, false],
  [{ ...camry, trim: 'LE' }, camry, true],
  [{ ...camry, trim: 'LE' }, { ...camry, trim: 'SE' }, false],
])('compares all details of a car that was just entered: %j, %j', (one, entered, isSame) => {
  expect(isCarAsEntered(one, entered)).toBe(isSame);
});
