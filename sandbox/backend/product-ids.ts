import { DEFAULT_PRODUCT_ID } from '../../src/app/core/constants/services.ts';

/** The products that the client knows by name. */
export const productIds = {
  ...DEFAULT_PRODUCT_ID,
  BATTERY_REPLACEMENT: 31,
  ADD_ON_OC: 4006,
  FLEET_ADD_ON_OC: 4017,
  TOWING: 51,
  RAVEVAV_USED_CAR_INSPECTION: 61,
  QVB_BATTERY_REPLACEMENT: 62,
};
