import type { CountryCode } from 'libphonenumber-js/min';

/** A phone number, as the records of users contain it. */
export interface PhoneData {
  readonly countryCode: CountryCode;
  /** The number as people write it within its country: (206) 555-0100. */
  readonly nationalNumber: string;
  /** The number as people dial it from anywhere: +12065550100. */
  readonly e164Number: string;
}

export interface PhoneCountry {
  readonly name: string;
  readonly code: CountryCode;
  readonly dialCode: string;
  readonly example: string;
}

const countries: readonly PhoneCountry[] = [
  { name: 'United States', code: 'US', dialCode: '+1', example: '(201) 555-0123' },
  { name: 'Canada', code: 'CA', dialCode: '+1', example: '(506) 234-5678' },
  { name: 'Australia', code: 'AU', dialCode: '+61', example: '0412 345 678' },
  { name: 'New Zealand', code: 'NZ', dialCode: '+64', example: '021 123 4567' },
];

/** Returns the countries with these names, in the same order. If none is known, it returns the United States. */
export function phoneCountries(names: readonly string[]): readonly PhoneCountry[] {
  const known = names.flatMap((name) => countries.find((each) => each.name === name.trim()) ?? []);
  return known.length ? known : countries.slice(0, 1);
}
