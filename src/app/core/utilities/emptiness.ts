/** What counts as "nothing there", as far as types can tell: NaN and the text "null" are empty too. */
export type Empty = null | undefined | '' | 0 | false | readonly never[] | Readonly<Record<string, never>>;

/**
 * Whether a value says nothing. An id of 0 means "none" throughout the backend's records, and stores
 * that only keep texts return "null" for what was never set.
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
