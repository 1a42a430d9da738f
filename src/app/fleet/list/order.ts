import type { Column } from './column';

export interface Order {
  /** The key of the column. */
  readonly column: string;
  readonly direction: 'asc' | 'desc';
}

/** By which columns a list is ordered, the one that was pressed last at the end. None: as it came. */
export type Orders = readonly Order[];

/**
 * After a press on a column. It sorts what is there: rows that are equal in that column stay in the order of the ones
 * before. Pressed again it turns round, and the next column keeps the direction. Where the list came in an order of its
 * own, each column begins upwards, and a third press gives that order back.
 */
export function pressColumn(orders: Orders, column: string, hasOwnOrder = false): Orders {
  const last = orders.at(-1);
  const others = orders.filter((order) => order.column !== column);
  if (last?.column !== column)
    return [...others, { column, direction: (!hasOwnOrder && last?.direction) || 'asc' }];
  if (last.direction === 'asc') return [...others, { column, direction: 'desc' }];
  return hasOwnOrder ? [] : [...others, { column, direction: 'asc' }];
}

/** Numbers are ordered by their size, texts as people expect it. */
export function inOrder<Row>(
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
