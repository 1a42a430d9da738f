/*
 * Checks how presses on headings add up to an order, and how rows are sorted by it.
 */
import type { Column } from './column';
import { Orders, pressColumn, rowsInOrder } from './order';

interface Van {
  readonly id: number;
  readonly year?: number;
  readonly make: string;
}

/**
 * Van 4 has no year, which is compared as an empty text and so comes first in ascending order.
 * Vans 2 and 5 share a year to show that ties keep their order. "émile" comes between Dodge and
 * Ford thanks to the collator.
 */
const vans: readonly Van[] = [
  { id: 1, year: 2019, make: 'Ford' },
  { id: 2, year: 2012, make: 'émile' },
  { id: 3, year: 2021, make: 'Ford' },
  { id: 4, make: 'Ford' },
  { id: 5, year: 2012, make: 'Dodge' },
];
const columns: readonly Column<Van>[] = [
  { key: 'year', name: 'Year', value: ({ year }) => year },
  { key: 'make', name: 'Make', value: ({ make }) => make },
];

it.each([
  ['', [1, 2, 3, 4, 5]],
  ['year', [4, 2, 5, 1, 3]],
  ['year year', [3, 1, 2, 5, 4]],
  // The years stay sorted within each make, in either direction.
  ['year make', [5, 2, 4, 1, 3]],
  ['year year make', [3, 1, 4, 2, 5]],
  ['make year year', [3, 1, 5, 2, 4]],
])('after presses on "%s" the order is %o', (presses, ids) => {
  // Without presses, `split` returns one empty text. No column has that key, so the rows stay as
  // they are.
  const orders = presses.split(' ').reduce<Orders>((before, column) => pressColumn(before, column), []);
  expect(rowsInOrder(vans, columns, orders).map(({ id }) => id)).toEqual(ids);
});

it('restores the original order of a list', () => {
  let orders: Orders = [];
  // "make" begins with "asc" although "year" was at "desc", and its third press empties the
  // orders.
  const directions = ['year', 'year', 'make', 'make', 'make'].map((column) => {
    orders = pressColumn(orders, column, true);
    return orders.at(-1)?.direction;
  });
  expect(directions).toEqual(['asc', 'desc', 'asc', 'desc', undefined]);
});
