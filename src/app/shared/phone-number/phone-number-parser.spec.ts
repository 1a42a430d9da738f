/*
 * Checks with tables of examples how text becomes a phone number, when a number is valid, and
 * which countries a list of names yields.
 */
import { phoneCountries } from './phone-number';
import { isPhoneNumberValid, phoneData } from './phone-number-parser';

describe('phoneData', () => {
  // A recognized number decides its country itself: 604 belongs to Canada despite the default US.
  // +1999 fits no country, so US is the fallback.
  it.each([
    ['+12065550100', undefined, 'US', '(206) 555-0100', '+12065550100'],
    ['+16045550123', 'US', 'CA', '(604) 555-0123', '+16045550123'],
    ['(206) 555-0100', 'us', 'US', '(206) 555-0100', '+12065550100'],
    ['412345678', 'AU', 'AU', '0412 345 678', '+61412345678'],
    ['+1999', undefined, 'US', '999', '+1999'],
  ])('reads %s with the default country %s', (text, country, countryCode, nationalNumber, e164Number) => {
    expect(phoneData(text, country)).toEqual({ countryCode, nationalNumber, e164Number });
  });

  it.each([undefined, null, '', 'call me'])('finds no number in %s', (text) => {
    expect(phoneData(text)).toBeNull();
  });
});

// The second number lacks a digit, and no area code in the United States begins with 1.
it.each([
  ['2065550100', 'US', true],
  ['206555010', 'US', false],
  ['1065550100', 'US', false],
  ['021 123 456', 'NZ', true],
])('decides whether %s is a valid number of %s: %s', (text, country, valid) => {
  expect(isPhoneNumberValid(phoneData(text, country))).toBe(valid);
});

it.each([
  [
    ['United States', ' Canada '],
    ['US', 'CA'],
  ],
  [['Atlantis', 'New Zealand'], ['NZ']],
  [[], ['US']],
])('offers for the names %j the countries %j', (names, codes) => {
  expect(phoneCountries(names).map(({ code }) => code)).toEqual(codes);
});
