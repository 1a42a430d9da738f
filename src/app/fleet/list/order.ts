/** By which column a list is ordered, and in which direction. */
export interface Order<Column> {
  readonly column: Column;
  readonly direction: 'asc' | 'desc';
}

const { compare } = new Intl.Collator();

/** Numbers are ordered by their size, texts as people expect it. What is equal stays as it was. */
export function sortBy<T>(
  list: readonly T[],
  keyOf: (one: T) => string | number,
  direction: Order<unknown>['direction'],
): readonly T[] {
  const sign = direction === 'asc' ? 1 : -1;
  return list
    .map((one) => ({ one, key: keyOf(one) }))
    .sort(({ key }, { key: other }) => {
      const isNumber = typeof key === 'number' && typeof other === 'number';
      return sign * (isNumber ? key - other : compare(String(key), String(other)));
    })
    .map(({ one }) => one);
}
