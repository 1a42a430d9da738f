import type { Vehicle } from '../../core/records/vehicle';

/** A mileage as people write it, "45,000 miles" and "88k" too. Null when it is none, or 0, which stands for unknown. */
export function mileageFrom(text: string): number | null {
  const withoutGroups = text.trim().replace(/[,.\s](?=\d{3}(\D|$))/g, '');
  const written = withoutGroups.replace(/^(\d{1,3})\s?k\b/i, (_, thousands: string) => `${thousands}000`);
  const [, miles] = /^(\d+)([.,]\d*)?\s*(mi\.?|miles)?$/i.exec(written) ?? [];
  return Number(miles) || null;
}

/** The backend holds some mileages as people wrote them. */
export const mileageOf = ({ mileage }: Vehicle): number | null => mileageFrom(String(mileage ?? ''));

/** Whether the mileage is a text that can't be read as a number. */
export const isNoMileage = (vehicle: Vehicle): boolean => !!vehicle.mileage && mileageOf(vehicle) === null;

/** The mileage as in "48,200". A text that is not a number is shown as it is. */
export const mileageText = (vehicle: Vehicle): string =>
  mileageOf(vehicle)?.toLocaleString('en-US') ?? String(vehicle.mileage ?? '');
