/** Services that are booked with questions of their own. */
export const SERVICE_CODE = {
  EMISSIONS: 2473,
  DIAG: 140,
  DIAG2: 105,
  CUSTOM: 100,
  AC: 1362,
  NO_START_GUARANTEE: 116,
} as const;

/** Used when the application constants don't name a product id. */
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
  /** The partner whose customers supply their own parts. */
  DOVUZI: 1026,
} as const;

export const TIRE_BRAND = {
  TYRELLA: 'Tyrella',
} as const;

/** Whether the booking wizard has an add-ons step. */
export const SHOW_ADD_ONS = true;
