import { hidden, required, SchemaPathTree } from '@angular/forms/signals';
import type { Location } from '../../core/records/location';
import type { Place } from '../../platform/maps/places';
import { zipRule } from '../forms/zip-rule';
import type { PhoneData } from '../phone-number/phone-number';
import { phoneData } from '../phone-number/phone-number-parser';
import { phoneNumberRule } from '../phone-number/phone-number-rule';

/** A new location, as the user enters it in a form. */
export interface EnteredLocation {
  readonly address: string;
  readonly city: string;
  readonly state: string;
  readonly zip: string;
  readonly country: string;
  /** Null as long as there is no number, and also if the customer's number is already known. */
  readonly phone: PhoneData | null;
  readonly label: string;
  readonly type: string;
  readonly notes: string;
  readonly keyDetails: string;
}

const addressParts = ['address', 'city', 'state', 'zip', 'country'] as const;

/** What is known about an address besides its text, such as its coordinates. */
export interface KnownAddress extends Pick<
  Location,
  (typeof addressParts)[number] | 'latitude' | 'longitude' | 'override'
> {
  /** The address is a street without a house number. */
  readonly bareStreet?: boolean;
}

/** Fills a form with this location. The record can be empty. */
export function toEntered(location: Location): EnteredLocation {
  const { address = '', city = '', state = '', zip = '', label = '', type = '' } = location;
  const { notes = '', keyDetails = '', phone, countryCode } = location;
  return {
    address,
    city,
    state,
    zip,
    country: 'US',
    phone: countryCode ? phoneData(phone, countryCode) : null,
    label,
    type,
    notes,
    keyDetails,
  };
}

export function toKnownAddress(place: Place): KnownAddress {
  const { name: address, city, state, zip, country, latitude, longitude, bareStreet } = place;
  const override = place.streetAddress;
  return { address, city, state, zip, country, latitude, longitude, bareStreet, override };
}

/** Fills in the address. Fields for which the address has no text stay as they are. */
export function withAddress(entered: EnteredLocation, address: KnownAddress): EnteredLocation {
  const known = addressParts.filter((part) => address[part]).map((part) => [part, address[part]]);
  return { ...entered, ...(Object.fromEntries(known) as Partial<EnteredLocation>) };
}

/** Returns what is known about the address in the form, or nothing if the user has typed another address since. */
export function knownOf(entered: EnteredLocation, address: KnownAddress): KnownAddress {
  const isShown = addressParts.every((part) => !address[part] || address[part] === entered[part]);
  return isShown ? address : {};
}

/** Builds the record to send to the backend. */
export function toLocation(entered: EnteredLocation, address: KnownAddress): Location {
  const { phone, ...fields } = entered;
  const { latitude, longitude, override } = knownOf(entered, address);
  return {
    ...fields,
    ...(phone && { phone: phone.nationalNumber, countryCode: phone.countryCode }),
    ...(latitude !== undefined && { latitude, longitude }),
    ...(override && { override }),
  };
}

export function locationRules(
  path: SchemaPathTree<EnteredLocation>,
  asksForPhone: () => boolean,
  zipLength: () => number,
): void {
  required(path.address);
  required(path.city);
  required(path.state);
  zipRule(path.zip, zipLength);
  required(path.country);
  hidden(path.phone, { when: () => !asksForPhone() });
  phoneNumberRule(path.phone);
  required(path.label);
  required(path.type);
  required(path.notes);
  required(path.keyDetails);
}
