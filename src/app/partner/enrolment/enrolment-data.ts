import { hidden, required, SchemaPathTree } from '@angular/forms/signals';
import type { Place } from '../../platform/maps/places';
import { emailRule } from '../../shared/forms/email-rule';
import { fullNameRule } from '../../shared/forms/name-rule';
import { equalRule } from '../../shared/forms/new-password-rules';
import { zipRule } from '../../shared/forms/zip-rule';
import type { PhoneData } from '../../shared/phone-number/phone-number';
import { phoneNumberRule } from '../../shared/phone-number/phone-number-rule';

/** The person who enrols. */
export interface Person {
  readonly name: string;
  readonly email: string;
  readonly phone: PhoneData | null;
  readonly password: string;
  readonly passwordConfirm: string;
}

/** The place where the vehicle is serviced. */
export interface ServicePlace {
  readonly label: string;
  readonly address: string;
  readonly city: string;
  readonly state: string;
  readonly zip: string;
}

/** What the enrolment form asks for, except for the vehicle. */
export interface EnrolmentData {
  readonly person: Person;
  readonly place: ServicePlace;
  readonly cardholderName: string;
}

export const emptyEnrolment: EnrolmentData = {
  person: { name: '', email: '', phone: null, password: '', passwordConfirm: '' },
  place: { label: 'Home', address: '', city: '', state: '', zip: '' },
  cardholderName: '',
};

/** What the rules of the form depend on, besides the form's own values. */
export interface EnrolmentKind {
  readonly hasAccount: () => boolean;
  readonly takesCard: () => boolean;
  readonly zipLength: () => number;
}

export function enrolmentRules(
  { person, place, cardholderName }: SchemaPathTree<EnrolmentData>,
  { hasAccount, takesCard, zipLength }: EnrolmentKind,
): void {
  hidden(person, { when: hasAccount });
  fullNameRule(person.name);
  required(person.email);
  emailRule(person.email);
  phoneNumberRule(person.phone);
  required(person.password);
  required(person.passwordConfirm);
  equalRule(person.passwordConfirm, person.password);

  required(place.label);
  required(place.address);
  required(place.city);
  required(place.state);
  zipRule(place.zip, zipLength);

  hidden(cardholderName, { when: () => !takesCard() });
  required(cardholderName);
}

/** Fills in the chosen address. Parts that it does not have stay as they are. */
export function withChosenPlace(entered: ServicePlace, { name, city, state, zip }: Place): ServicePlace {
  return {
    ...entered,
    address: name,
    city: city || entered.city,
    state: state || entered.state,
    zip: zip || entered.zip,
  };
}
