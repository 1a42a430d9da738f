export const JOB_STATUS = {
  NEW: 1,
  SCHEDULING: 2,
  SCHEDULED: 3,
  ENROUTE: 4,
  WORKING: 5,
  COMPLETE: 6,
  INCOMPLETE: 7,
  CLOSED: 8,
  CANCELLED: 9,
  HOLD: 15,
} as const;

export const JOB_REQUEST_STATUS = {
  NEW: 1,
  PENDING: 2,
  CLAIMED: 3,
  CANCELLED: 4,
  PRICING: 5,
  PENDING_APPROVAL: 6,
  SAVED: 7,
  PENDING_PARTNER: 8,
} as const;

/** How a job request came in. */
export const JOB_REQUEST_TYPE = {
  UNSPECIFIED: 0,
  FOLLOWUP: 1,
  ONLINE: 2,
  PHONE: 3,
  EMAIL: 4,
  DIRECT: 5,
  INSTANT: 6,
} as const;

/** The channel through which a price was approved. */
export const APPROVAL_TYPE = {
  ONLINE: 1,
  PHONE: 2,
  IN_PERSON: 3,
  EMAIL: 4,
  CHAT: 5,
  SYSTEM: 6,
  OTHER: 7,
} as const;

/** The status of a service that the customer declined. */
export const SERVICE_STATUS_DECLINED = 4;

/** Why an appointment can be cancelled, in the order in which the reasons are offered. */
export const cancelReasons = [
  { value: 37, display: 'Weather' },
  { value: 43, display: 'Need to Reschedule' },
  { value: 44, display: 'Vehicle Already Fixed' },
  { value: 2, display: 'Too Expensive' },
  { value: 99, display: 'Other' },
] as const;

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
  /** Its customers sign up with an external id. */
  ZELK: 'zelk',
} as const;

/** The communication options that promotions are sent through. */
export const COMMUNICATION_OPTION = {
  text_promotion: 1103,
  email_promotion: 1012,
} as const;

export const ACCOUNT_EXISTS_MESSAGE =
  'An account with this email already exists, Please login or reset your password.';

/** What the identity service names its refusals and challenges. */
export const AUTH_ERROR = {
  USER_NOT_FOUND: 'UserNotFoundException',
  NOT_AUTHENTICATED: 'The user is not authenticated',
  PASSWORD_RESET_REUIRED: 'PasswordResetRequiredException',
  NEW_PASSWORD_REQUIRED: 'NEW_PASSWORD_REQUIRED',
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

/** Services that are booked with questions of their own. */
export const SERVICE_CODE = {
  EMISSIONS: 2473,
  DIAG: 140,
  DIAG2: 105,
  CUSTOM: 100,
  AC: 1362,
} as const;

/** Stand in for product ids that the application constants do not name. */
export const DEFAULT_PRODUCT_ID = {
  DIAGNOSTIC: 10,
  FLEET_DIAGNOSTIC: 12,
} as const;

export const PRODUCT_GROUP = {
  DETAIL: 'detail',
  PARTNER: 'partner',
} as const;

export const PRODUCT_TYPE = {
  UNKNOWN: 0,
  REPAIR: 1,
  MAINTENANCE: 2,
  INSPECTION: 3,
  UNSUPPORTED: 4,
} as const;

export const PRODUCT_CATEGORY_ID = {
  BRAKES_AND_TRACTION_CONTROL: 1000,
  DIAGNOSTIC: 1001,
  ENGINE_COOLING_EXHAUST: 1002,
  EXTERIOR_BODY: 1003,
  HEATING_AND_AIR_CONDITIONING: 1004,
  LIGHTING_AND_HORNS: 1005,
  MAINTENANCE: 1006,
  POWERTRAIN: 1007,
  STARTING_AND_CHARGING: 1008,
  STEERING_AND_SUSPENSION: 1009,
  TIRES: 1010,
  TRANSMISSION_AND_DRIVETRAIN: 1011,
  WINDOWS_AND_GLASS: 1012,
  WIPER_AND_WASHER_SYSTEM: 1013,
  OTHER: 1014,
  TOWING: 1015,
  DETAILING: 1016,
  CLUTCH: 1017,
  WINDSHIELD: 1018,
  PAINT: 1019,
} as const;

export const PARTNER_ID = {
  /** Its customers supply their own parts. */
  DOVUZI: 1026,
} as const;

export const TIRE_BRAND = {
  TYRELLA: 'Tyrella',
} as const;

/** Whether the booking wizard has an add-ons step. */
export const SHOW_ADD_ONS = true;

/** Whether creating an account while booking leaves out the terms. */
export const HIDE_TERMS = false;

export const LOCATION_TYPES = [
  { id: 1, name: 'Home' },
  { id: 2, name: 'Work' },
  { id: 3, name: 'Other' },
] as const;

export const PARKING_TYPES = [
  { id: 1, name: 'Garage' },
  { id: 2, name: 'Driveway' },
  { id: 3, name: 'Parking Lot' },
] as const;

/** The country that address search is restricted to. */
export const SEARCH_COUNTRY = 'us';

export const PHOTO_TYPE = {
  UNKNOWN: 0,
  GENERAL: 1,
  CHECKLIST: 2,
} as const;

/** Tab positions of the fleet quotes page. */
export const FLEET_QUOTES_TAB = {
  PRICING: 0,
  APPROVE: 1,
  SCHEDULE: 2,
  SAVED: 3,
  DENIED: 4,
} as const;

/** Tab positions of the fleet appointments page. */
export const FLEET_APPOINTMENTS_TAB = {
  ACTIVE: 0,
  UPCOMING: 1,
  COMPLETE: 2,
} as const;

/** Tab positions of the fleet manager page. */
export const FLEET_MANAGER_TAB = {
  VEHICLES: 0,
  EMPLOYEES: 1,
} as const;

export const BULK_VEHICLE_TABLE = {
  PAGE_SIZE: 25,
} as const;

/** How a vehicle is identified in bulk entry. */
export const SELECTOR_TYPES = {
  VIN: 'VIN',
  LICENSE_PLATE: 'License plate',
} as const;

export type SelectorType = (typeof SELECTOR_TYPES)[keyof typeof SELECTOR_TYPES];

export const QUOTE_BUTTON_LABEL = {
  fleetLabel: 'Schedule services',
  getQuoteLabel: 'Get a quote',
} as const;

/** The parts of the window messages that the fleet dashboard sends. */
export const DASHBOARD_MESSAGE = {
  SEPARATOR: '__',
  PREFIX: 'webapp3__',
  QUERY_STRING_SEPARATOR: '?',
  QUERY_PARAM_NAME_SEPARATOR: '=',
  QUERY_PARAM_VALUES_SEPARATOR: ',',
  NO_QS: '',
} as const;

export const DIALOG_SIZE = {
  WIDTH: { SMALL: '250px', LARGE: '600px', EXTRA_LARGE: '900px', MAX: 'none' },
  HEIGHT: '100%',
  /** Where dialogs take the full height. */
  BREAK_POINT_MAX_WIDTH: '(max-width: 599px)',
} as const;

/** In pixels. */
export const SCREEN_WIDTH = {
  MIN_DESKTOP_WIDTH: 991,
  MAX_MOBILE_WIDTH: 600,
} as const;

/** How the phone number input hands its number over. */
export const PHONE_NUMBER_EXTRACTION_MODE = {
  parsePhoneNumber: 'parsePhoneNumber',
  nonParsePhoneNumber: 'nonParsePhoneNumber',
} as const;

export type PhoneNumberExtractionMode = keyof typeof PHONE_NUMBER_EXTRACTION_MODE;
