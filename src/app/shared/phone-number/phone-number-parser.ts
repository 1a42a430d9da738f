import { type CountryCode, parsePhoneNumberFromString } from 'libphonenumber-js/min';
import type { PhoneData } from './phone-number';

// Large because of what it knows of each country's numbers. `PhoneNumberService` loads it when a form needs it.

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
