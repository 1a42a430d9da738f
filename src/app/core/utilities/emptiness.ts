/** What counts as "nothing there", as far as types can tell: NaN and the text "null" are empty too. */
export type Empty = null | undefined | '' | 0 | false | readonly never[] | Readonly<Record<string, never>>;

/**
 * Returns whether a value is empty. An id of 0 means "none" in all records of the backend, and a store that holds only
 * texts may return "null" for a missing value.
 */
export function isEmpty(value: unknown): value is Empty {
  if (Array.isArray(value)) return value.length === 0 || (value.length === 1 && isBlank(value[0]));
  if (typeof value === 'object' && value !== null) return Object.keys(value).length === 0;
  return !value || value === 'null';
}

export function isNotEmpty<T>(value: T): value is NonNullable<T> {
  return !isEmpty(value);
}

function isBlank(value: unknown): boolean {
  return value === null || value === undefined || value === '' || value === 'null';
}
