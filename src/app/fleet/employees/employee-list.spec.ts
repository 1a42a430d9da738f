import type { Minion } from '../fleet.service';
import { EmployeeOrder, pressColumn, searchEmployees, sortEmployees } from './employee-list';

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

it.each([
  ['ANN LEE', [2]],
  ['8101', [1, 3]],
  ['0101', [1]],
  ['emile@', [3]],
  ['nobody', []],
  ['', [1, 2, 3]],
])('finds %j', (query, found) => {
  expect(ids(searchEmployees(employees, query))).toEqual(found);
});

it('sorts by the column that was pressed last, and keeps its direction for the next', () => {
  let orders: readonly EmployeeOrder[] = [];
  const press = (column: EmployeeOrder['column']) => {
    orders = pressColumn(orders, column);
    return ids(sortEmployees(employees, orders));
  };
  expect(press('name')).toEqual([2, 3, 1]);
  expect(press('name')).toEqual([1, 3, 2]);
  // Who has no e-mail comes last.
  expect(press('email')).toEqual([1, 3, 2]);
  // Equals stay in the order of the column before.
  expect(press('zip')).toEqual([2, 1, 3]);
});
