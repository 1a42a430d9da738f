import { required, SchemaPath, validate } from '@angular/forms/signals';

/** What a new password needs, in the order of the hints. */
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

/** Requires a new password and its confirmation. */
export function newPasswordRules(password: SchemaPath<string>, confirmation: SchemaPath<string>): void {
  required(password);
  validate(password, ({ value }) =>
    value() && missingInPassword(value()).length ? { kind: 'weakPassword' } : undefined,
  );
  required(confirmation);
  equalRule(confirmation, password);
}

/** Requires the same text in both fields. The second one shows the error. */
export function equalRule(second: SchemaPath<string>, first: SchemaPath<string>): void {
  validate(second, ({ value, valueOf }) => (value() === valueOf(first) ? undefined : { kind: 'mismatch' }));
}

/** The rules for new accounts: the confirmation is only valid if the password is valid, too. */
export function accountPasswordRules(password: SchemaPath<string>, confirmation: SchemaPath<string>): void {
  newPasswordRules(password, confirmation);
  validate(confirmation, ({ stateOf }) =>
    stateOf(password).valid() ? undefined : { kind: 'passwordRefused' },
  );
}
