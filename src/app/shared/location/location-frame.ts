import { RESPONSE_CODE } from '../../core/constants/response-code';
import type { ErrorRecord } from '../errors/error-record';
import type { AddressQuestion } from './confirm-address-modal.component';
import type { EnteredLocation } from './entered-location';

type Texts = Readonly<Record<keyof EnteredLocation, string>>;

/** The texts and rules of the form for new locations, which differ between the areas of the client. */
export interface LocationFrame {
  /** The form's name in the event log, for clicks and for requests. */
  readonly component: string;
  readonly caller: string;
  readonly notesName: string;
  /** The names of the two choices in the event log. Without them, the log records the chosen value. */
  readonly choiceNames?: Readonly<Record<'label' | 'type', string>>;
  /** The event log also records the chosen state, and clicks on the phone number. */
  readonly tracksAll?: boolean;
  /** Suggests only streets and addresses, and no towns or landmarks. */
  readonly onlyAddresses: boolean;
  /** The backend also checks addresses that the map service has suggested, since they may lie outside the service area. */
  readonly checksSuggested: boolean;
  /** Which users have to enter a phone number. It is then stored with the location. */
  readonly asksForPhone: 'nobody' | 'if unknown' | 'everybody';
  readonly showsErrors: 'when left' | 'after attempt';
  readonly errors: Texts;
  /** Texts that are added to the error card if only these fields are wrong, since users easily overlook radio buttons. */
  readonly reminders: Partial<Texts>;
  readonly keyPlaceholder: string;
  readonly blurb?: { readonly title: string; readonly message: string };
  /** The question about an address that the backend doesn't know. */
  readonly unknownAddress: AddressQuestion;
  /** The error for each refusal of the backend, by its code. */
  readonly refusals: Readonly<Record<number, ErrorRecord>>;
  readonly otherFailure: ErrorRecord;
  /** Shown when the check of the address itself fails. Without it, `otherFailure` is shown. */
  readonly checkFailed?: ErrorRecord;
}

const { MISSING_PARAM, NOT_IN_SERVICE_AREA } = RESPONSE_CODE;

const HANDOFF = '\n(Meet at the vehicle, leave at reception, etc.)';
const TOO_SHORT =
  'We cannot validate this address. Please enter an address that is at least 5 characters long.';
const NOT_SERVED = "We're sorry, this zip code isn't in our service area. Please use a different address.";

/** For the form within a booking. */
export const bookingFrame: LocationFrame = {
  component: 'new-location',
  caller: 'new-location',
  notesName: 'location notes',
  choiceNames: { label: 'locationType', type: 'parkingType' },
  onlyAddresses: true,
  checksSuggested: false,
  asksForPhone: 'if unknown',
  showsErrors: 'when left',
  errors: {
    address: 'You must enter an address',
    city: 'You must enter an city',
    state: 'You must select a state',
    zip: 'You must enter a zip code',
    country: 'You must select a country',
    phone: 'You must enter a valid phone number',
    label: 'You must select a location type',
    type: 'You must select a location type',
    notes: 'You must enter location notes',
    keyDetails: 'You must enter key notes',
  },
  reminders: {},
  keyPlaceholder: `How will you get the keys to your mechanic? ${HANDOFF}`,
  blurb: {
    title: 'Full-time Certified Mechanics',
    message: 'Professional and trusted mechanics come to you',
  },
  unknownAddress: {
    warning: {
      header: 'Bummer!',
      message:
        'We cannot validate this address. Our mechanic may have difficulties finding your car. ' +
        'Please verify that it is correct!',
    },
  },
  refusals: {
    [MISSING_PARAM]: { header: 'Oops!', message: TOO_SHORT },
    [NOT_IN_SERVICE_AREA]: { header: 'Bummer!', message: NOT_SERVED },
  },
  otherFailure: { header: 'Oops!', message: 'Something went wrong. Please try again.' },
};

/** For the page that adds a location to the customer's account. */
export const accountFrame: LocationFrame = {
  component: 'account add location',
  caller: 'NewLocationPageComponent',
  notesName: 'location details',
  onlyAddresses: false,
  checksSuggested: true,
  asksForPhone: 'nobody',
  showsErrors: 'after attempt',
  errors: {
    address: 'Address field is required',
    city: 'City field is required',
    state: 'State field is required',
    zip: 'Zip field is required',
    country: 'Country field is required',
    phone: 'Phone field is required',
    label: 'This field is required',
    type: 'This field is required',
    notes: 'This field is required',
    keyDetails: 'This field is required',
  },
  reminders: {
    state: 'What state are you in? Please select a state from the dropdown menu.',
    label: 'What type of location is this? Please select an option from the radio buttons.',
    type: 'Where will your car be parked? Please select an option from the radio buttons.',
  },
  keyPlaceholder: `How will you get the keys to your technician? ${HANDOFF}`,
  unknownAddress: {
    warning: {
      message:
        'We cannot validate this address.<br>Our technician may have difficulties finding your car.<br>' +
        'Please verify that it is correct.',
    },
  },
  refusals: {
    [MISSING_PARAM]: { message: TOO_SHORT },
    [NOT_IN_SERVICE_AREA]: { message: NOT_SERVED },
  },
  otherFailure: {},
};

/** For the form while a customer schedules a quote. */
export const quoteFrame: LocationFrame = {
  ...accountFrame,
  component: 'add location',
  caller: 'NewLocationSharedComponent',
  tracksAll: true,
  asksForPhone: 'everybody',
  reminders: {
    ...accountFrame.reminders,
    address: 'We need an address in order to add your location. Please fill out the address field.',
    city: 'We need an city in order to add your location. Please fill out the city field.',
    zip: 'We need an zip code in order to add your location. Please fill out the zip code field.',
    phone: 'Your phone number is incomplete. Please provide a 10 digit number with an area code.',
    notes: 'How will we find your car? Please fill out the location notes field below.',
    keyDetails: 'Where will we find your keys? Please fill out the key details field below.',
  },
  unknownAddress: { ...accountFrame.unknownAddress, alwaysEnabled: true },
  refusals: { [NOT_IN_SERVICE_AREA]: { header: 'Uh oh!', message: NOT_SERVED } },
  otherFailure: { header: 'Uh oh!', message: 'We had a problem adding your location. Please try again.' },
  checkFailed: {
    header: 'Uh oh!',
    message: "We're sorry, we were unable to validate your location. Please try again.",
  },
};
