import { pattern, required, SchemaPath } from '@angular/forms/signals';

// Two words of letters of any script: Anne O'Brien, Mary-Jane Watson, José García.
const FULL_NAME = /^[\w\p{L}\p{M}'’.-]+\s+[\w\p{L}\p{M}'’.-]+$/u;

// One word like these, or several.
const NAME = /^[\s'’.-]*\p{L}[\p{L}\p{M}\s'’.-]*$/u;

/** Requires a name in a single field. It can have any number of words. */
export function nameRule(path: SchemaPath<string>): void {
  required(path);
  pattern(path, NAME);
}

/** Requires a first and a last name in a single field. */
export function fullNameRule(path: SchemaPath<string>): void {
  required(path);
  pattern(path, FULL_NAME);
}

/** Splits a name at its first space. The first name stands before it, and the last name is the rest. */
export function splitFullName(name: string): { readonly firstName: string; readonly lastName: string } {
  const [firstName] = name.split(/\s/, 1);
  return { firstName, lastName: name.slice(firstName.length + 1) };
}
