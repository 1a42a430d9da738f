import type { UserData } from '../../core/records/user-data';
import { splitFullName } from '../../shared/forms/name-rule';
import type { PhoneData } from '../../shared/phone-number/phone-number';
import { phoneData } from '../../shared/phone-number/phone-number-parser';
import { fullName } from '../../shared/pipes/full-name.pipe';

/** An employee's details as a form has them. */
export interface EmployeeDetails {
  readonly fullName: string;
  readonly zip: string;
  readonly phone: PhoneData | null;
  readonly email: string;
}

export function detailsOf(employee: UserData): EmployeeDetails {
  const { zip = '', email = '', phone, phoneE164, countryCode } = employee;
  return {
    fullName: fullName(employee),
    zip,
    phone: phoneData(phoneE164 || phone, countryCode || 'US'),
    email,
  };
}

/** The same as the fields of a user's record. Without a second word there is no last name. */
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
