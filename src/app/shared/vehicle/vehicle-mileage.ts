import type { Vehicle } from '../../core/records/vehicle';

/** A mileage as people write it, "45,000 miles" too. Null when it is none, or 0, which stands for an unknown one. */
export function mileageFrom(text: string): number | null {
  const withoutGroups = text.trim().replace(/[,.\s](?=\d{3}(\D|$))/g, '');
  const [, miles] = /^(\d+)([.,]\d*)?\s*(mi\.?|miles)?$/i.exec(withoutGroups) ?? [];
  return Number(miles) || null;
}

/** The backend holds some mileages as people wrote them. */
export const mileageOf = ({ mileage }: Vehicle): number | null => mileageFrom(String(mileage ?? ''));

/** "48,200". What is no number stands there as it is. */
export const mileageText = (vehicle: Vehicle): string =>
  mileageOf(vehicle)?.toLocaleString('en-US') ?? String(vehicle.mileage ?? '');
