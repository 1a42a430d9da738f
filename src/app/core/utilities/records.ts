/** A copy made through JSON: dates become texts, functions are dropped. */
export function deepCopy<T>(value: T): T {
  return JSON.parse(JSON.stringify(value)) as T;
}

/** The record with an error to show. */
export function setError<T extends object>(target: T, header: string, message: string, component: string) {
  return { ...target, error: true, header, message, component };
}
