/*
 * Checks the VIN rules and the extraction of a VIN from a barcode.
 */
import { isVin, vinOfBarcode } from './vin';

// For seventeen ones, the weighted sum is 89, and 89 % 11 is 1, which matches the ninth character.
describe('isVin', () => {
  it.each([
    ['1M8GDM9AXKP042788', false, true],
    ['1m8gdm9axkp042788', false, true],
    ['1M8GDM9AXKP042789', false, false],
    ['11111111111111111', false, true],
    // The check digit counts the letter O like a 0, but a VIN must not contain it.
    ['1M8GDM9AXKPO42788', false, false],
    ['1M8GDM9AXKP04278', false, false],
    ['1234567890', true, true],
    ['1234567890', false, false],
  ])('checks %s (older than 1984: %s): %s', (text, isOld, expected) =>
    expect(isVin(text, isOld)).toBe(expected),
  );
});

// Texts of 18, 19 and 20 characters lose what surrounds the VIN, while 16 characters stay
// unchanged.
it.each([
  ['I1M8GDM9AXKP042788', '1M8GDM9AXKP042788'],
  ['I1M8GDM9AXKP042788Z', '1M8GDM9AXKP042788'],
  ['xI1M8GDM9AXKP042788Z', '1M8GDM9AXKP042788'],
  ['1M8GDM9AXKP04278', '1M8GDM9AXKP04278'],
])('finds the VIN in the barcode %s', (text, vin) => expect(vinOfBarcode(text)).toBe(vin));
