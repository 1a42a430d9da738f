/**
 * A reply with undefined where the backend wrote null for a field that has no value: only for those do the defaults
 * stand in that we read fields with.
 */
export function withoutNulls<Value>(value: Value): Value {
  if (Array.isArray(value)) return value.map((entry: unknown) => withoutNulls(entry)) as Value;
  if (typeof value !== 'object' || value === null) return value;
  const fields = Object.entries(value).map(([name, field]) => [name, withoutNulls(field) ?? undefined]);
  return Object.fromEntries(fields) as Value;
}
