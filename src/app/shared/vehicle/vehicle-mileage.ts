import type { Vehicle } from '../../core/records/vehicle';
import { mileageFrom } from '../../core/utilities/mileage';

/** Returns the vehicle's mileage as a number. The backend has some mileages as people wrote them. */
export const mileageOf = ({ mileage }: Vehicle): number | null => mileageFrom(String(mileage ?? ''));

/** Whether the vehicle has a text as its mileage that can't be read as a number. */
export const isNoMileage = (vehicle: Vehicle): boolean => !!vehicle.mileage && mileageOf(vehicle) === null;

/** Writes the mileage as "48,200". A text that is not a number stays as it is. */
export const mileageText = (vehicle: Vehicle): string =>
  mileageOf(vehicle)?.toLocaleString('en-US') ?? String(vehicle.mileage ?? '');
