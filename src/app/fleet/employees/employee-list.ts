import { fullName } from '../../shared/pipes/full-name.pipe';
import type { Minion } from '../fleet.service';
import { Column, textOf } from '../list/column';

/** The number of employees on a page, in both layouts. */
export const PAGE_SIZE = 25;

/** The columns that a form can change. Each is named after its field. */
export const detailColumns = [
  { key: 'fullName', name: 'Name', value: fullName },
  { key: 'zip', name: 'Zip', value: ({ zip }) => zip },
  { key: 'phone', name: 'Phone', value: ({ phone }) => phone, breaks: 'nowhere' },
  { key: 'email', name: 'Email', value: ({ email }) => email, breaks: 'anywhere' },
] as const satisfies readonly Column<Minion>[];

const EDIT: Column<Minion> = { key: 'edit', name: '', breaks: 'nowhere' };

/** Employees of an organisation have no zip code and no card of their own. */
export const employeeColumns = (isOrganization: boolean): readonly Column<Minion>[] =>
  isOrganization
    ? [...detailColumns.filter(({ key }) => key !== 'zip'), EDIT]
    : [...detailColumns, { key: 'payment', name: '', breaks: 'nowhere' }, EDIT];

/** Returns the employees who have the text in their name, zip, phone number or e-mail address. */
export function searchEmployees(employees: readonly Minion[], query: string): readonly Minion[] {
  if (!query) return employees;
  const wanted = query.toLowerCase();
  return employees.filter((employee) =>
    detailColumns.some((column) => textOf(column, employee).toLowerCase().includes(wanted)),
  );
}
