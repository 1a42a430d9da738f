import { type CountryCode, parsePhoneNumberFromString } from 'libphonenumber-js/min';
import type { PhoneData } from './phone-number';

// This file is large, since it contains the rules for the numbers of each country. `PhoneNumberService` loads it when a
// form needs it.

/**
 * Reads a number with its calling code, or a number as it is written within the country. Returns null if the text is no
 * number.
 */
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

/** Whether this is a complete number of its country. */
export function isPhoneNumberValid(phone: PhoneData | null): phone is PhoneData {
  const number = parsePhoneNumberFromString(phone?.e164Number ?? '');
  return !!number?.isValid() && number.country === phone?.countryCode;
}
