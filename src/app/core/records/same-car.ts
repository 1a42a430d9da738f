import type { Vehicle } from './vehicle';

const plain = (value: unknown) =>
  String(value ?? '')
    .toUpperCase()
    .replace(/\s/g, '');

/** People write VINs, plates and models as they like. */
export const isSameText = (one: unknown, other: unknown): boolean => plain(one) === plain(other);

/** What a car is known by, the surest first: its VIN and its plate. */
export const marksOf = ({ vin, license, state }: Vehicle): readonly string[] =>
  [vin, license && `${state ?? ''}-${license}`].filter((mark) => !!mark).map(plain);

/** By the surest that was told. */
export const isSameCar = (one: Vehicle, told: Vehicle): boolean => marksOf(one).includes(marksOf(told)[0]);

const details = ['vin', 'license', 'state', 'year', 'make', 'model', 'trim', 'engine'] as const;

/**
 * For a car that has just been entered: by hand it may get neither VIN nor plate, and what is corrected makes it another
 * one. So all that was told counts. The backend may know more.
 */
export const isCarAsEntered = (one: Vehicle, entered: Vehicle): boolean =>
  details.every((field) => !entered[field] || isSameText(one[field], entered[field])) &&
  (marksOf(entered).length > 0 || marksOf(one).length === 0);
