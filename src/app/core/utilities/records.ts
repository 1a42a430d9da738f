/** A copy made through JSON: dates become texts, functions are dropped. */
export function deepCopy<T>(value: T): T {
  return JSON.parse(JSON.stringify(value)) as T;
}

/** What a record holds under a text from outside, which may also be the name of something that every object has. */
export function ownValue<T>(record: Readonly<Partial<Record<string, T>>>, key: string): T | undefined {
  return Object.hasOwn(record, key) ? record[key] : undefined;
}

/** The record with an error to show. */
export function setError<T extends object>(target: T, header: string, message: string, component: string) {
  return { ...target, error: true, header, message, component };
}
