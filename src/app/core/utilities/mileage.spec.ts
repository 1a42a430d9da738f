/*
 * Checks which written mileages are read as whole miles and which give null.
 */
import { mileageFrom } from './mileage';

// "45,000k" becomes "45000k", and k multiplies at most three digits.
it.each([
  ['45000', 45000],
  ['45,000', 45000],
  [' 1,045,000 ', 1045000],
  ['45 000', 45000],
  ['45000.7', 45000],
  ['45.000,7 mi', 45000],
  ['88k', 88000],
  ['45,000k', null],
  ['12/2026', null],
  ['0', null],
  ['', null],
  ['-5', null],
  ['many', null],
])('reads the mileage "%s" as %s', (text, mileage) => {
  expect(mileageFrom(text)).toBe(mileage);
});
