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

export const PHOTO_TYPE = {
  UNKNOWN: 0,
  GENERAL: 1,
  CHECKLIST: 2,
} as const;

/** Who brought a customer to a booking. */
export const REFERRER_TYPE = {
  PARTNER: 1,
  CUSTOMER: 2,
  LANDING_PAGE_DETAIL: 3,
} as const;
