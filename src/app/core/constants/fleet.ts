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

/** The parts of the window messages that the fleet dashboard sends. */
export const DASHBOARD_MESSAGE = {
  SEPARATOR: '__',
  PREFIX: 'webapp3__',
  QUERY_STRING_SEPARATOR: '?',
  QUERY_PARAM_NAME_SEPARATOR: '=',
  QUERY_PARAM_VALUES_SEPARATOR: ',',
  NO_QS: '',
} as const;
