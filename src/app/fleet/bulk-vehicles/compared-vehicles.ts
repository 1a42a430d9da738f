import { marksOf } from '../../core/records/same-car';
import type { Vehicle } from '../../core/records/vehicle';

// Compares lists of vehicles, of which some may have neither a VIN nor a plate

export const descriptionOf = (...fields: readonly unknown[]) => fields.map((field) => field || '').join();

/** Returns what identifies a vehicle. One that was described by hand may only have its description. */
function traitsOf({ vin, license, state, year, make, model, label, mileage }: Vehicle) {
  const description = descriptionOf(year, make, model, label, mileage).toUpperCase();
  const [byVin] = marksOf({ vin });
  const [byPlate] = marksOf({ license, state });
  return { byVin, byPlate, description: !byVin && !byPlate && description };
}

type Traits = ReturnType<typeof traitsOf>;

/** Compares the VINs if both vehicles have one, or else the plates. */
function areSame(one: Traits, other: Traits): boolean {
  if (one.byVin && other.byVin) return one.byVin === other.byVin;
  if (one.byPlate && other.byPlate) return one.byPlate === other.byPlate;
  return !!one.description && one.description === other.description;
}

/** Returns for each vehicle its record among the others, if there is one. Each of the others is counted only once. */
export function recordsOf(
  vehicles: readonly Vehicle[],
  others: readonly Vehicle[],
): readonly (Vehicle | undefined)[] {
  const remaining = others.map((record) => ({ record, traits: traitsOf(record) }));
  return vehicles.map((vehicle) => {
    const wanted = traitsOf(vehicle);
    const position = remaining.findIndex(({ traits }) => areSame(traits, wanted));
    return position >= 0 ? remaining.splice(position, 1)[0].record : undefined;
  });
}

/** Returns for each vehicle whether it is also among the others. */
export const areAmong = (vehicles: readonly Vehicle[], others: readonly Vehicle[]): readonly boolean[] =>
  recordsOf(vehicles, others).map((record) => !!record);

export function missingAmong(vehicles: readonly Vehicle[], others: readonly Vehicle[]): readonly Vehicle[] {
  const isThere = areAmong(vehicles, others);
  return vehicles.filter((_, position) => !isThere[position]);
}

export const addedSince = (former: readonly number[], account: readonly Vehicle[]): readonly Vehicle[] =>
  account.filter(({ id = 0 }) => !former.includes(id));
