import { required, SchemaPath, validate } from '@angular/forms/signals';
import { type CountryCode, getCountryCallingCode, parsePhoneNumberFromString } from 'libphonenumber-js/min';

/** A phone number as people's records keep it. */
export interface PhoneData {
  readonly countryCode: CountryCode;
  /** As it is written within its country: (206) 555-0100. */
  readonly nationalNumber: string;
  /** As it is dialled from anywhere: +12065550100. */
  readonly e164Number: string;
}

export interface PhoneCountry {
  readonly name: string;
  readonly code: CountryCode;
  readonly dialCode: string;
  readonly example: string;
}

const countries: readonly PhoneCountry[] = [
  country('United States', 'US', '(201) 555-0123'),
  country('Canada', 'CA', '(506) 234-5678'),
  country('Australia', 'AU', '0412 345 678'),
  country('New Zealand', 'NZ', '021 123 4567'),
];

/** The countries of these names, in their order; the United States when none of them is known. */
export function phoneCountries(names: readonly string[]): readonly PhoneCountry[] {
  const known = names.flatMap((name) => countries.find((each) => each.name === name.trim()) ?? []);
  return known.length ? known : countries.slice(0, 1);
}

/** Reads a number with its calling code, or one written within the country. Null when it is none. */
export function phoneData(text: string | null | undefined, country = 'US'): PhoneData | null {
  const defaultCountry = country.toUpperCase() as CountryCode;
  const number = parsePhoneNumberFromString(text ?? '', defaultCountry);
  if (!number) return null;
  return {
    countryCode: number.country ?? 'US',
    nationalNumber: number.formatNational(),
    e164Number: number.number,
  };
}

/** Whether it is a complete number of its country. */
export function isPhoneNumberValid(phone: PhoneData | null): phone is PhoneData {
  const number = parsePhoneNumberFromString(phone?.e164Number ?? '');
  return !!number?.isValid() && number.country === phone?.countryCode;
}

export function phoneNumberRule(path: SchemaPath<PhoneData | null>): void {
  required(path);
  validate(path, ({ value }) => (isPhoneNumberValid(value()) ? null : { kind: 'phoneNumber' }));
}

function country(name: string, code: CountryCode, example: string): PhoneCountry {
  return { name, code, dialCode: `+${getCountryCallingCode(code)}`, example };
}
