import type { Vehicle } from '../../core/records/vehicle';
import { isNotEmpty } from '../../core/utilities/emptiness';

/** The choices that describe a vehicle. The options for each depend on the choices before it. */
export const levels = ['year', 'make', 'model', 'trim', 'engine'] as const;
export type Level = (typeof levels)[number];

/** Without these, a vehicle is not described. */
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
/** The fields that are cleared when another entry is chosen. */
const below: Readonly<Record<Level, Vehicle>> = {
  year: ofModel,
  make: ofModel,
  model: ofTrim,
  trim: ofEngine,
  engine: {},
};

/** The vehicle with this entry of the list chosen. */
export const withEntry = (vehicle: Vehicle, level: Level, { id, name }: Entry): Vehicle =>
  level === 'year' ? { ...vehicle, year: id } : { ...vehicle, [`${level}Id`]: id, [level]: name };

/** The vehicle after another entry was chosen. */
export function afterChoice(vehicle: Vehicle, level: Level, entry: Entry, forFleets: boolean): Vehicle {
  const kept = forFleets ? keptForFleets(vehicle, level) : vehicle;
  return withEntry({ ...kept, ...below[level] }, level, entry);
}

/** For fleets, another model is another vehicle, without the old plate. Another trim may have another drivetrain. */
function keptForFleets(vehicle: Vehicle, level: Level): Vehicle {
  if (level === 'engine') return vehicle;
  if (level === 'trim') return { ...vehicle, transmission: undefined, drivetrain: undefined };
  const { year, makeId, make, modelId, model } = vehicle;
  return { year, makeId, make, modelId, model };
}

/** What the vehicle has in a level: the id, the name or both. */
function known(vehicle: Vehicle, level: Level): Partial<Entry> {
  if (level !== 'year') return { id: vehicle[`${level}Id`], name: vehicle[level] };
  const year = parseInt(String(vehicle.year));
  return year ? { id: year, name: String(year) } : {};
}

/** The list's entry for the vehicle. Links may only know its name. */
export function entryOf(vehicle: Vehicle, level: Level, list: readonly Entry[]): Entry | undefined {
  const { id, name } = known(vehicle, level);
  const isNamed = (entry: Entry) => entry.name.toLowerCase() === name?.toLowerCase();
  return list.find((entry) => entry.id === id) ?? list.findLast(isNamed);
}

/** Adds the vehicle's own entry if the list lacks it, as may happen after a look-up. */
export function withOwn(vehicle: Vehicle, level: Level, list: readonly Entry[]): readonly Entry[] {
  const { id, name } = known(vehicle, level);
  return id && name && !entryOf(vehicle, level, list) ? [...list, { id, name }] : list;
}
