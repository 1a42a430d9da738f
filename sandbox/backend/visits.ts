import type { Location } from '../../src/app/core/records/location.ts';
import type { Vehicle } from '../../src/app/core/records/vehicle.ts';
import type { User } from './record-types.ts';

/** Returns the fields with which a job and each of its services describe their vehicle. */
export const vehicleName = (vehicle?: Vehicle) => ({
  vehicleYear: vehicle?.year,
  vehicleMake: vehicle?.make,
  vehicleModel: vehicle?.model,
  vehicleTrim: vehicle?.trim,
  vehicleLicense: vehicle?.license,
  vehicleLabel: vehicle?.label,
});

/** Returns what a job copies from its customer, vehicle and location when it is booked. */
export const copies = (user?: User, vehicle?: Vehicle, location?: Location) => ({
  userFirstName: user?.firstName,
  userLastName: user?.lastName,
  userPhone: user?.phone,
  userEmail: user?.email,
  fleet: user?.fleet,
  organizationId: vehicle?.organizationId,
  regionId: vehicle?.regionId,
  hubId: vehicle?.hubId,
  ...vehicleName(vehicle),
  vehicleVin: vehicle?.vin,
  address: location?.address,
  city: location?.city,
  state: location?.state,
  zip: location?.zip,
  market: location?.market,
  locationType: location?.type,
  locationNotes: location?.notes,
  locationKeyDetails: location?.keyDetails,
});
