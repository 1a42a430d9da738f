import type { Vehicle } from './vehicle';

const identity = ['vin', 'license', 'year', 'make', 'model'] as const;
const plain = (value: unknown) =>
  String(value ?? '')
    .toUpperCase()
    .replaceAll(' ', '');

/** By all that was told of it. The backend may know more. */
export const isSameCar = (one: Vehicle, told: Vehicle): boolean =>
  identity.every((field) => !told[field] || plain(one[field]) === plain(told[field]));
