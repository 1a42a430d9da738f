/*
 * Checks the search on three employees, two of whom lack a phone number or an e-mail address, so
 * absent fields are covered as well.
 */
import type { Minion } from '../fleet.service';
import { searchEmployees } from './employee-list';

const employees: readonly Minion[] = [
  {
    id: 1,
    firstName: 'Zoë',
    lastName: 'Adler',
    zip: '98101',
    phone: '(206) 555-0101',
    email: 'z@example.com',
  },
  { id: 2, firstName: 'Ann', lastName: 'Lee', zip: '98104', phone: '(206) 555-0102' },
  { id: 3, firstName: 'émile', lastName: 'Roy', zip: '98101', email: 'Emile@example.com' },
];
const ids = (list: readonly Minion[]) => list.map(({ id }) => id);

// "8101" matches within two zips, "0101" within one phone number.
it.each([
  ['ANN LEE', [2]],
  ['8101', [1, 3]],
  ['0101', [1]],
  ['emile@', [3]],
  ['nobody', []],
  ['', [1, 2, 3]],
])('finds the employees who match %j', (query, found) => {
  expect(ids(searchEmployees(employees, query))).toEqual(found);
});
