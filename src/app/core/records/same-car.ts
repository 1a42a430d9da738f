import { ownValue } from '../utilities/records';
import type { Vehicle } from './vehicle';

const plain = (value: unknown) =>
  String(value ?? '')
    .toUpperCase()
    .replace(/\s/g, '');

/** People write VINs, plates and models as they like. */
export const isSameText = (one: unknown, other: unknown): boolean => plain(one) === plain(other);

/**
 * Writes a VIN and a plate as the backend saves them. In small letters, the backend would take them for another car.
 */
export const withPlainMarks = <One extends Vehicle>(vehicle: One): One => {
  const { vin, license, state } = vehicle;
  return {
    ...vehicle,
    ...(vin && { vin: plain(vin) }),
    ...(license && { license: plain(license), ...(state && { state: plain(state) }) }),
  };
};

/** Returns what identifies a car, the most reliable first: its VIN and its plate. */
export const marksOf = ({ vin, license, state }: Vehicle): readonly string[] =>
  [vin, license && `${state ?? ''}-${license}`].filter((mark) => !!mark).map(plain);

/** Compares the most reliable identifier that was entered. */
export const isSameCar = (one: Vehicle, entered: Vehicle): boolean =>
  marksOf(one).includes(marksOf(entered)[0]);

/** What somebody has said about cars, by what identifies them. */
export type SaidAboutCars = Readonly<Record<string, Vehicle>>;

/** A car that was described by hand may have neither VIN nor plate, but it has an id once it is saved. */
const namesOf = (car: Vehicle): readonly string[] => [...marksOf(car), ...(car.id ? [String(car.id)] : [])];

export function saidAbout(cars: SaidAboutCars, car: Vehicle): Vehicle {
  const name = namesOf(car).find((one) => ownValue(cars, one));
  return name ? cars[name] : {};
}

export function withSaid(cars: SaidAboutCars, car: Vehicle, answer: Vehicle): SaidAboutCars {
  const said = { ...saidAbout(cars, car), ...answer };
  return { ...cars, ...Object.fromEntries(namesOf(car).map((name) => [name, said])) };
}

const details = ['vin', 'license', 'state', 'year', 'make', 'model', 'trim', 'engine'] as const;

/**
 * Returns whether a record belongs to a car that has just been entered. Cars that are entered by hand may have neither
 * VIN nor plate, and a corrected car counts as another one, so all entered details are compared. The backend's record
 * may contain more.
 */
export const isCarAsEntered = (one: Vehicle, entered: Vehicle): boolean =>
  details.every((field) => !entered[field] || isSameText(one[field], entered[field])) &&
  (marksOf(entered).length > 0 || marksOf(one).length === 0);
