import type { Vehicle } from '../../core/records/vehicle';

/** Ids of marked vehicles, in the order in which they were marked. */
export type Marks = readonly number[];

export function withMarks(marks: Marks, vehicles: readonly Vehicle[], isMarked: boolean): Marks {
  const ids = vehicles.flatMap(({ id }) => id ?? []);
  return isMarked ? [...new Set([...marks, ...ids])] : marks.filter((id) => !ids.includes(id));
}
