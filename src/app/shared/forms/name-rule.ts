import { pattern, required, SchemaPath } from '@angular/forms/signals';

// Two words of letters of any script: Anne O'Brien, Mary-Jane Watson, José García.
const FULL_NAME = /^[\w\p{L}\p{M}'’.-]+\s+[\w\p{L}\p{M}'’.-]+$/u;

// Any number of such words, at least one.
const NAME = /^[\s'’.-]*\p{L}[\p{L}\p{M}\s'’.-]*$/u;

/** Somebody's name in one field, however many words it has. */
export function nameRule(path: SchemaPath<string>): void {
  required(path);
  pattern(path, NAME);
}

/** A first and a last name in one field. */
export function fullNameRule(path: SchemaPath<string>): void {
  required(path);
  pattern(path, FULL_NAME);
}

/** The first name is what stands before the first space, and the last name is the rest. */
export function splitFullName(name: string): { readonly firstName: string; readonly lastName: string } {
  const [firstName] = name.split(/\s/, 1);
  return { firstName, lastName: name.slice(firstName.length + 1) };
}
