/*
 * Runs both place comparisons on the same pairs, since the house comparison must accept street
 * spellings that the stricter one rejects.
 */
import { isSameHouse, isSamePlace } from './same-place';

const maple = { address: '1420 Maple Street', zip: '98101' };

// "1420 Maple St." matches only as a house, by 1420 and 98101.
it.each([
  [{ address: '1420  maple street, ', zip: '98101-2207' }, true, true],
  [{ address: '1420 Maple St.', zip: '98101' }, false, true],
  [{ address: '1422 Maple Street', zip: '98101' }, false, false],
  [{ address: '1420 Maple Street', zip: '98102' }, false, false],
  [{ address: 'Maple Street', zip: '98101' }, false, false],
])('compares a place with %j', (other, isPlace, isHouse) => {
  expect([isSamePlace(maple, other), isSameHouse(maple, other)]).toEqual([isPlace, isHouse]);
});

// Without digits both house numbers are undefined and count as equal, so the zip decides.
it('recognises a place without a house number', () => {
  expect(isSameHouse({ address: 'Pier Nine', zip: '98101' }, { address: 'PIER NINE', zip: '98101' })).toBe(
    true,
  );
});
