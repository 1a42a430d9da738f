import { pattern, required, SchemaPath, validate } from '@angular/forms/signals';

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

/** A new password and its confirmation. A difference between the two is kept on the confirmation. */
export function newPasswordRules(password: SchemaPath<string>, confirmation: SchemaPath<string>): void {
  required(password);
  validate(password, ({ value }) =>
    value() && missingInPassword(value()).length ? { kind: 'weakPassword' } : undefined,
  );
  required(confirmation);
  validate(confirmation, ({ value, valueOf }) =>
    value() === valueOf(password) ? undefined : { kind: 'mismatch' },
  );
}

/** Where a new account's password is chosen, the confirmation is no good before the password is. */
export function accountPasswordRules(password: SchemaPath<string>, confirmation: SchemaPath<string>): void {
  newPasswordRules(password, confirmation);
  validate(confirmation, ({ stateOf }) =>
    stateOf(password).valid() ? undefined : { kind: 'passwordRefused' },
  );
}
