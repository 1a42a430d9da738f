/**
 * Replaces null by undefined in a reply: the backend writes null for a field without a value, but our default values
 * apply only to undefined.
 */
export function withoutNulls<Value>(value: Value): Value {
  if (Array.isArray(value)) return value.map((entry: unknown) => withoutNulls(entry)) as Value;
  if (typeof value !== 'object' || value === null) return value;
  const fields = Object.entries(value).map(([name, field]) => [name, withoutNulls(field) ?? undefined]);
  return Object.fromEntries(fields) as Value;
}
