import type { Vehicle } from '../../core/records/vehicle';

/**
 * Reads a mileage as people write it, also "45,000 miles" or "88k". Answers null if the text is no mileage, or if it is
 * 0, which means unknown.
 */
export function mileageFrom(text: string): number | null {
  const withoutGroups = text.trim().replace(/[,.\s](?=\d{3}(\D|$))/g, '');
  const written = withoutGroups.replace(/^(\d{1,3})\s?k\b/i, (_, thousands: string) => `${thousands}000`);
  const [, miles] = /^(\d+)([.,]\d*)?\s*(mi\.?|miles)?$/i.exec(written) ?? [];
  return Number(miles) || null;
}

/** Answers the vehicle's mileage as a number. The backend has some mileages as people wrote them. */
export const mileageOf = ({ mileage }: Vehicle): number | null => mileageFrom(String(mileage ?? ''));

/** Whether the vehicle has a text as its mileage that can't be read as a number. */
export const isNoMileage = (vehicle: Vehicle): boolean => !!vehicle.mileage && mileageOf(vehicle) === null;

/** Writes the mileage as "48,200". A text that is not a number stays as it is. */
export const mileageText = (vehicle: Vehicle): string =>
  mileageOf(vehicle)?.toLocaleString('en-US') ?? String(vehicle.mileage ?? '');
