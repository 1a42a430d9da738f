import type { Vehicle } from '../../core/records/vehicle';
import { isNotEmpty } from '../../core/utilities/emptiness';

/** The choices that describe a vehicle, in their order. The options for each depend on the choices before it. */
export const levels = ['year', 'make', 'model', 'trim', 'engine'] as const;
export type Level = (typeof levels)[number];

/** A vehicle is only described if it has all required levels. */
export const isRequired = (level: Level) => level !== 'trim' && level !== 'engine';

export const isDescribed = (vehicle: Vehicle) =>
  levels.every((level) => !isRequired(level) || isNotEmpty(vehicle[level]));

export interface Entry {
  readonly id: number;
  readonly name: string;
}

const ofEngine: Vehicle = { engineId: undefined, engine: undefined };
const ofTrim: Vehicle = { trimId: undefined, trim: undefined, ...ofEngine };
const ofModel: Vehicle = { modelId: undefined, model: undefined, ...ofTrim };
/** The fields to clear when the user chooses another entry of a level. */
const below: Readonly<Record<Level, Vehicle>> = {
  year: ofModel,
  make: ofModel,
  model: ofTrim,
  trim: ofEngine,
  engine: {},
};

/** Returns the vehicle with this entry of the list. */
export const withEntry = (vehicle: Vehicle, level: Level, { id, name }: Entry): Vehicle =>
  level === 'year' ? { ...vehicle, year: id } : { ...vehicle, [`${level}Id`]: id, [level]: name };

/** Returns the vehicle after the user has chosen another entry. Choices that depended on the former one are cleared. */
export function afterChoice(vehicle: Vehicle, level: Level, entry: Entry, forFleets: boolean): Vehicle {
  const remaining = forFleets ? remainingForFleets(vehicle, level) : vehicle;
  return withEntry({ ...remaining, ...below[level] }, level, entry);
}

/**
 * Returns what stays of a fleet's vehicle after a choice. Another model is another vehicle, without the former plate.
 * Another trim may have another transmission or drivetrain.
 */
function remainingForFleets(vehicle: Vehicle, level: Level): Vehicle {
  if (level === 'engine') return vehicle;
  if (level === 'trim') return { ...vehicle, transmission: undefined, drivetrain: undefined };
  const { year, makeId, make, modelId, model } = vehicle;
  return { year, makeId, make, modelId, model };
}

/** Returns what the vehicle's record has for a level: the id, the name or both. */
function known(vehicle: Vehicle, level: Level): Partial<Entry> {
  if (level !== 'year') return { id: vehicle[`${level}Id`], name: vehicle[level] };
  const year = parseInt(String(vehicle.year));
  return year ? { id: year, name: String(year) } : {};
}

/** Returns the list's entry for the vehicle. A vehicle from a link may have only names, and no ids. */
export function entryOf(vehicle: Vehicle, level: Level, list: readonly Entry[]): Entry | undefined {
  const { id, name } = known(vehicle, level);
  const isNamed = (entry: Entry) => entry.name.toLowerCase() === name?.toLowerCase();
  return list.find((entry) => entry.id === id) ?? list.findLast(isNamed);
}

/** Adds the vehicle's own entry if the list doesn't contain it. This can happen after a look-up. */
export function withOwn(vehicle: Vehicle, level: Level, list: readonly Entry[]): readonly Entry[] {
  const { id, name } = known(vehicle, level);
  return id && name && !entryOf(vehicle, level, list) ? [...list, { id, name }] : list;
}
