/** A copy made through JSON: dates become texts, functions are dropped. */
export function deepCopy<T>(value: T): T {
  return JSON.parse(JSON.stringify(value)) as T;
}

/** Returns the list with the record in place of its former state. A new record comes first. */
export function withRecord<T extends { readonly id?: number }>(
  all: readonly T[] = [],
  record: T,
): readonly T[] {
  const isKnown = all.some(({ id }) => id === record.id);
  return isKnown ? all.map((each) => (each.id === record.id ? record : each)) : [record, ...all];
}

/** Looks up a text from outside. It may be the name of a property that every object has. */
export function ownValue<T>(record: Readonly<Partial<Record<string, T>>>, key: string): T | undefined {
  return Object.hasOwn(record, key) ? record[key] : undefined;
}

/** Returns the record with an error to show. */
export function setError<T extends object>(target: T, header: string, message: string, component: string) {
  return { ...target, error: true, header, message, component };
}
