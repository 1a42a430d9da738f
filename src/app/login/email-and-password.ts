import { pattern, SchemaPath, validate } from '@angular/forms/signals';

// A dot-joined or quoted local part, and a host name or an address in square brackets.
const EMAIL =
  /^(?:[^<>()[\]\\.,;:\s@"]+(?:\.[^<>()[\]\\.,;:\s@"]+)*|".+")@(?:\[(?:\d{1,3}\.){3}\d{1,3}\]|(?:[a-z\d-]+\.)+[a-z]{2,})$/i;

export function emailRule(path: SchemaPath<string>): void {
  pattern(path, EMAIL);
}

/** What a new password needs, in the order in which the hints name it. */
const PASSWORD_NEEDS: readonly (readonly [hint: string, met: (password: string) => boolean])[] = [
  ['A lowercase alphabet.', (password) => /[a-z]/.test(password)],
  ['An uppercase alphabet.', (password) => /[A-Z]/.test(password)],
  ['A special character(@#$!%*?&).', (password) => /[@#$!%*?&]/.test(password)],
  ['A number.', (password) => /\d/.test(password)],
  ['Minimum length of 8 characters.', (password) => password.length >= 8],
];

export function missingInPassword(password: string): readonly string[] {
  return PASSWORD_NEEDS.filter(([, met]) => !met(password)).map(([hint]) => hint);
}

/** An empty password is the concern of the required check. */
export function passwordRule(path: SchemaPath<string>): void {
  validate(path, ({ value }) =>
    value() && missingInPassword(value()).length ? { kind: 'weakPassword' } : undefined,
  );
}

/** Keeps a difference between the two passwords on the confirmation. */
export function confirmationRule(confirmation: SchemaPath<string>, password: SchemaPath<string>): void {
  validate(confirmation, ({ value, valueOf }) =>
    value() === valueOf(password) ? undefined : { kind: 'mismatch' },
  );
}

/** Where a new account's password is chosen, the confirmation is no good before the password is. */
export function accountPasswordRule(confirmation: SchemaPath<string>, password: SchemaPath<string>): void {
  confirmationRule(confirmation, password);
  validate(confirmation, ({ stateOf }) =>
    stateOf(password).valid() ? undefined : { kind: 'passwordRefused' },
  );
}
