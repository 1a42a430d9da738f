import type { Column } from './column';

export interface Order {
  /** The key of the column. */
  readonly column: string;
  readonly direction: 'asc' | 'desc';
}

/** The columns by which a list is sorted, the last pressed one at the end. Empty for the original order. */
export type Orders = readonly Order[];

/**
 * The order after a press on a column. Rows with equal values stay in their former order. A second press reverses the
 * direction, and the next column keeps it. If the list has an order of its own, each column begins in ascending order,
 * and a third press restores the original one.
 */
export function pressColumn(orders: Orders, column: string, hasOwnOrder = false): Orders {
  const last = orders.at(-1);
  const others = orders.filter((order) => order.column !== column);
  if (last?.column !== column)
    return [...others, { column, direction: (!hasOwnOrder && last?.direction) || 'asc' }];
  if (last.direction === 'asc') return [...others, { column, direction: 'desc' }];
  return hasOwnOrder ? [] : [...others, { column, direction: 'asc' }];
}

/** Sorts the rows. Numbers are ordered by their size, texts by the alphabet. */
export function rowsInOrder<Row>(
  rows: readonly Row[],
  columns: readonly Column<Row>[],
  orders: Orders,
): readonly Row[] {
  const criteria = orders.toReversed().flatMap(({ column, direction }) => {
    const value = columns.find(({ key }) => key === column)?.value;
    return value ? { value, sign: direction === 'asc' ? 1 : -1 } : [];
  });
  if (criteria.length === 0) return rows;
  return rows
    .map((row) => ({ row, values: criteria.map(({ value }) => value(row) ?? '') }))
    .sort(({ values }, { values: others }) =>
      criteria.reduce((found, { sign }, at) => found || sign * compareValues(values[at], others[at]), 0),
    )
    .map(({ row }) => row);
}

const { compare } = new Intl.Collator();

const compareValues = (one: string | number, other: string | number) =>
  typeof one === 'number' && typeof other === 'number' ? one - other : compare(String(one), String(other));
