/*
 * Checks that ten digits make a number complete, however it is punctuated; the second sample has
 * nine.
 */
import { phoneNumberCheck } from './phone-numbers';

describe('phoneNumberCheck', () => {
  it.each([
    ['(206) 555-0100', true],
    ['206 555 010', false],
    ['', false],
  ])('tells whether "%s" is complete', (number, complete) => {
    expect(phoneNumberCheck(number)).toBe(complete);
  });
});
