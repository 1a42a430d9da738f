export const ACCOUNT_STATUS = {
  ACTIVE: 1,
  SUSPENDED: 2,
  DISABLED: 3,
  TEMPORARY: 4,
} as const;

/** The `orgType` of a user. */
export const ORGANIZATION_TYPES = {
  HOUSEHOLD: 1,
  FLEET: 2,
  PARTNER: 3,
  VIDADI: 4,
} as const;

export const CUSTOMER_TYPE = {
  /** The partner whose customers sign up with an external id. */
  ZELK: 'zelk',
} as const;

export const PAYMENT_TYPE = {
  UNKNOWN: 0,
  CREDITCARD: 1,
  PAYPAL: 2,
  APPLEPAY: 3,
  ANDROIDPAY: 4,
  OTHER: 5,
  CASH: 6,
  FINVARA: 7,
  VIDADI: 10,
} as const;

/** The communication options for promotions. */
export const COMMUNICATION_OPTION = {
  text_promotion: 1103,
  email_promotion: 1012,
} as const;

/** The answers to how a customer heard about the service. */
export const REFERRAL_SOURCES: readonly string[] = [
  'Google',
  'Facebook',
  'Friend/Family',
  'Radio',
  'News Article',
  'My Work',
  'TV',
  'YouTube',
  'Hulu',
  'Yelp',
  'Vidadi Vans',
  'Pyrelle',
];

export const ACCOUNT_EXISTS_MESSAGE =
  'An account with this email already exists, Please login or reset your password.';

/** Whether to leave out the terms when an account is created during a booking. */
export const HIDE_TERMS = false;

/** The format in which the phone number input returns its number. */
export const PHONE_NUMBER_EXTRACTION_MODE = {
  parsePhoneNumber: 'parsePhoneNumber',
  nonParsePhoneNumber: 'nonParsePhoneNumber',
} as const;
