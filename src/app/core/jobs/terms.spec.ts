import { hasSameTerms } from './terms';

const at = (startDate: string, place = {}) => ({ times: [{ startDate, endDate: '', ...place }] });
const nine = '2027-01-04 09:00:00';

it.each([
  // The backend's operations leave out different fields, and write others in their own way.
  [true, { total: 120, address: '1 Depot Road' }, { customerTotal: 120 }],
  [true, { startDate: nine }, at(nine)],
  [true, { total: 248.625 }, { total: 248.63 }],
  [true, { total: '1,250.50' }, { total: 1250.5 }],
  [true, { locationId: 1, address: '1 Depot Road' }, { locationId: 1, address: '1 DEPOT RD' }],
  [
    true,
    { locationId: 1, address: '1 Depot Road' },
    { locationId: 9, address: '1 DEPOT ROAD', zip: '98101' },
  ],
  [false, at(nine), at('2027-01-08 09:00:00')],
  // Such a request keeps the time that it had at first.
  [false, { ...at(nine), startDate: nine }, { ...at('2027-01-08 09:00:00'), startDate: nine }],
  [false, at(nine), { times: [] }],
  [false, at(nine, { locationId: 1 }), at(nine, { locationId: 2 })],
  [false, { address: '1 Depot Road' }, { address: '5 Depot Road' }],
  [false, { total: 120 }, { total: 170 }],
  // A warranty pays less.
  [false, { total: 120, customerTotal: 20 }, { total: 120, customerTotal: 70 }],
])('people see the same (%s) in %o and %o', (isSame, one, other) => {
  expect(hasSameTerms(one, other)).toBe(isSame);
  expect(hasSameTerms(other, one)).toBe(isSame);
});
