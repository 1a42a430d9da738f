import { fullName } from '../../shared/pipes/full-name.pipe';
import type { Minion } from '../fleet.service';
import { Order, sortBy } from '../list/order';

export type EmployeeColumn = 'name' | 'zip' | 'phone' | 'email';

export type EmployeeOrder = Order<EmployeeColumn>;

const textOf = (employee: Minion, column: EmployeeColumn): string =>
  (column === 'name' ? fullName(employee) : employee[column]) ?? '';

const columns: readonly EmployeeColumn[] = ['name', 'zip', 'phone', 'email'];

/** Those who have the text in their name, zip, phone number or e-mail. */
export function searchEmployees(employees: readonly Minion[], query: string): readonly Minion[] {
  if (!query) return employees;
  const wanted = query.toLowerCase();
  return employees.filter((employee) =>
    columns.some((column) => textOf(employee, column).toLowerCase().includes(wanted)),
  );
}

/** Sorts by the last order. Who is equal there stays in that of the ones before it. */
export function sortEmployees(
  employees: readonly Minion[],
  orders: readonly EmployeeOrder[],
): readonly Minion[] {
  return orders.reduce(
    (sorted, { column, direction }) => sortBy(sorted, (employee) => textOf(employee, column), direction),
    employees,
  );
}

/** A second press on a column turns the order around, also for the column that is pressed next. */
export function pressColumn(
  orders: readonly EmployeeOrder[],
  column: EmployeeColumn,
): readonly EmployeeOrder[] {
  const last = orders.at(-1);
  const { direction = 'asc' } = last ?? {};
  const turned = direction === 'asc' ? 'desc' : 'asc';
  const others = orders.filter((order) => order.column !== column);
  return [...others, { column, direction: last?.column === column ? turned : direction }];
}
