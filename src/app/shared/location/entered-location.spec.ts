/*
 * Checks when coordinates and `override` survive edits in the form. A place is filled into a form,
 * one field is changed, and `knownOf` and `toLocation` must agree on whether the facts still
 * count.
 */
import { knownOf, toEntered, toKnownAddress, toLocation, withAddress } from './entered-location';

describe('the known facts about an address', () => {
  // The zip is empty, so it isn't compared: 98101 from the form stays, and 98104 does no harm.
  const place = toKnownAddress({
    name: '1200 Pine Street',
    city: 'Seattle',
    state: 'WA',
    zip: '',
    country: 'US',
    latitude: 47.6,
    longitude: -122.3,
    streetAddress: true,
    bareStreet: false,
  });
  const chosen = withAddress(toEntered({ zip: '98101', notes: 'Gate 3' }), place);

  it.each([
    ['stay with the chosen place', {}, true],
    ['stay when other fields change', { notes: 'Gate 4' }, true],
    ['stay when the user adds a part that the place does not have', { zip: '98104' }, true],
    ['no longer count after a change of the street line', { address: '1300 Pine Street' }, false],
    ['no longer count after a change of the city', { city: 'Tacoma' }, false],
  ])('%s', (_, typed, stays) => {
    const entered = { ...chosen, ...typed };
    expect(knownOf(entered, place)).toEqual(stays ? place : {});
    // Checks for the key itself, since a dropped fact must be absent from the record, not
    // undefined.
    expect('latitude' in toLocation(entered, place)).toBe(stays);
    expect('override' in toLocation(entered, place)).toBe(stays);
  });
});
