import { knownOf, toEntered, toKnownAddress, toLocation, withAddress } from './entered-location';

describe('what is known of an address', () => {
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
    ['stays with the chosen place', {}, true],
    ['stays when other fields change', { notes: 'Gate 4' }, true],
    ['stays when a part is added that the place does not have', { zip: '98104' }, true],
    ['goes with another street line', { address: '1300 Pine Street' }, false],
    ['goes with another city', { city: 'Tacoma' }, false],
  ])('%s', (_, typed, stays) => {
    const entered = { ...chosen, ...typed };
    expect(knownOf(entered, place)).toEqual(stays ? place : {});
    expect('latitude' in toLocation(entered, place)).toBe(stays);
    expect('override' in toLocation(entered, place)).toBe(stays);
  });
});
