import {
  applyWhen,
  FieldTree,
  hidden,
  LogicFn,
  pattern,
  required,
  SchemaPathTree,
} from '@angular/forms/signals';
import type { UserData } from '../../core/records/user-data';
import { emailRule } from '../../shared/forms/email-rule';
import { nameRule, splitFullName } from '../../shared/forms/name-rule';
import type { PhoneData } from '../../shared/phone-number/phone-number';
import { phoneNumberRule } from '../../shared/phone-number/phone-number-rule';
import { phoneData } from '../../shared/phone-number/phone-number-parser';
import { fullName } from '../../shared/pipes/full-name.pipe';
import type { Minion } from '../fleet.service';

const ZIP = /^\d{5}(-\d{4})?$/;

/** The details of an employee as a form holds them. */
export interface EmployeeDetails {
  readonly fullName: string;
  readonly zip: string;
  readonly phone: PhoneData | null;
  readonly email: string;
}

/** The employee who is being edited in the list, and the form with the entered values. */
export interface EmployeeEdit {
  readonly employee: Minion;
  readonly fields: FieldTree<EmployeeDetails>;
}

/**
 * The rules for an employee's details, in all forms. Organisations don't need a zip code. When an existing employee is
 * edited, only changed details have to follow the rules.
 */
export function employeeRules(
  path: SchemaPathTree<EmployeeDetails>,
  isOrganization: boolean,
  former?: EmployeeDetails,
): void {
  const isChanged =
    <Field extends keyof EmployeeDetails>(field: Field): LogicFn<EmployeeDetails[Field], boolean> =>
    ({ value }) =>
      JSON.stringify(value()) !== JSON.stringify(former?.[field]);
  hidden(path.zip, { when: () => isOrganization });
  applyWhen(path.fullName, isChanged('fullName'), nameRule);
  applyWhen(path.zip, isChanged('zip'), (zip) => {
    required(zip);
    pattern(zip, ZIP);
  });
  applyWhen(path.phone, isChanged('phone'), phoneNumberRule);
  applyWhen(path.email, isChanged('email'), (email) => {
    required(email);
    emailRule(email);
  });
}

export function employeeDetailsOf(employee: UserData): EmployeeDetails {
  const { zip = '', email = '', phone, phoneE164, countryCode } = employee;
  return {
    fullName: fullName(employee),
    zip,
    phone: phoneData(phoneE164 || phone, countryCode || 'US'),
    email,
  };
}

/** Converts the details into the fields of a user's record. A name of one word has no last name. */
export function recordOf({ fullName: name, phone, email }: Omit<EmployeeDetails, 'zip'>) {
  const { firstName, lastName } = splitFullName(name.trim());
  return {
    firstName,
    lastName: lastName || undefined,
    email,
    phone: phone?.nationalNumber,
    phoneE164: phone?.e164Number,
    countryCode: phone?.countryCode,
  } satisfies UserData;
}

/** Returns the changed fields. The others are not sent, since the list may be out of date. */
export function changesOf(employee: Minion, details: EmployeeDetails): UserData {
  const fieldsOf = (one: EmployeeDetails) => Object.entries({ ...recordOf(one), zip: one.zip });
  const former = new Map<string, unknown>(fieldsOf(employeeDetailsOf(employee)));
  return Object.fromEntries(fieldsOf(details).filter(([field, value]) => value !== former.get(field)));
}
