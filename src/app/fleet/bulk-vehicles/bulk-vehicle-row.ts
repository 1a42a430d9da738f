import { SELECTOR_TYPES } from '../../core/constants/fleet';
import { isSameText, marksOf, withPlainMarks } from '../../core/records/same-car';
import type { Vehicle } from '../../core/records/vehicle';
import { isEmpty, isNotEmpty } from '../../core/utilities/emptiness';
import { isDescribed } from '../../shared/vehicle/vehicle-levels';
import { isNoMileage } from '../../shared/vehicle/vehicle-mileage';
import { isVin } from '../../shared/vehicle/vin';

/** How vehicles are looked up: by their VIN, or by their plate and its state. */
export type SelectorType = (typeof SELECTOR_TYPES)[keyof typeof SELECTOR_TYPES];

/** The possible results for a row. Later ones are more certain. */
const verdicts = ['failed', 'new', 'existing', 'existingFleetVehicle'] as const;
export type Verdict = (typeof verdicts)[number];

/** One vehicle of the upload. */
export interface BulkVehicleRow {
  /** Its position in what was entered, counted from 0. */
  readonly id: number;
  readonly submittedVehicle: Vehicle;
  /** The vehicle that the look-up found. */
  readonly retrievedVehicle?: Vehicle;
  /** Missing until the look-up has answered. */
  readonly verdict?: Verdict;
  /**
   * The look-up's reply has come. Only this reply knows which vehicles the account has, so before it a vehicle that
   * counts as new may be an existing one.
   */
  readonly isCompared?: boolean;
  /** The user's corrections, which later results don't overwrite. */
  readonly edits?: Vehicle;
  /** The look-up had failed, and the user has corrected the row. What was entered first no longer counts. */
  readonly repaired?: boolean;
  readonly unticked?: boolean;
  readonly editing?: boolean;
}

/** Makes a row of each entry. Empty entries between commas are ignored. */
export function rowsFromText(text: string, type: SelectorType): readonly BulkVehicleRow[] {
  const entries = text.split(',').filter((entry) => entry.trim());
  return numbered(
    entries.map((entry) => {
      if (type === SELECTOR_TYPES.VIN) return { vin: entry.trim() };
      const [license = '', state = ''] = entry.split('-');
      return { license: license.trim(), state: state.trim() };
    }),
  );
}

export const numbered = (vehicles: readonly Vehicle[]): readonly BulkVehicleRow[] =>
  vehicles.map((vehicle, id) => ({ id, submittedVehicle: withPlainMarks(vehicle) }));

/** Returns what the backend has to look up. Rows without a VIN, or without a plate and its state, are left out. */
export function lookupEntries(rows: readonly BulkVehicleRow[], type: SelectorType): readonly Vehicle[] {
  return rows
    .map(({ submittedVehicle }) => submittedVehicle)
    .filter((vehicle) => isIdentified(vehicle, type))
    .map(({ vin, license, state }) => (type === SELECTOR_TYPES.VIN ? { vin } : { license, state }));
}

/** Whether the look-up has not answered yet, or not everything. */
export const lacksResult = ({ verdict, isCompared }: BulkVehicleRow): boolean =>
  !verdict || (verdict === 'new' && !isCompared);

export const isIdentified = ({ vin, license, state }: Vehicle, type: SelectorType): boolean =>
  type === SELECTOR_TYPES.VIN ? !!vin : !!license && !!state;

/**
 * Adds the results of the look-up, which may arrive in any order. A result is only replaced by a more certain one, and
 * the user's corrections stay.
 */
export function withResults(
  rows: readonly BulkVehicleRow[],
  type: SelectorType,
  results: readonly { readonly vehicle: Vehicle; readonly verdict: Verdict }[],
): readonly BulkVehicleRow[] {
  const keyOf = ({ vin, license }: Vehicle) => markOf({ vin, license }, type);
  const byKey = Map.groupBy(results, ({ vehicle }) => keyOf(vehicle));
  return rows.map((row) =>
    (byKey.get(keyOf(row.submittedVehicle)) ?? [])
      .filter(({ vehicle }) => isOf(row, vehicle))
      .reduce(withResult, row),
  );
}

const markOf = ({ vin, license, state }: Vehicle, type: SelectorType) =>
  marksOf(type === SELECTOR_TYPES.VIN ? { vin } : { license, state }).at(0);

/**
 * Whether a result belongs to the row. Two states may have issued the same plate, and not every result names its state.
 */
const isOf = ({ submittedVehicle }: BulkVehicleRow, { state }: Vehicle) =>
  !state || !submittedVehicle.state || isSameText(state, submittedVehicle.state);

function withResult(
  row: BulkVehicleRow,
  { vehicle, verdict }: { readonly vehicle: Vehicle; readonly verdict: Verdict },
): BulkVehicleRow {
  const isLessCertain = row.verdict && verdicts.indexOf(verdict) < verdicts.indexOf(row.verdict);
  if (row.repaired || isLessCertain) return row;
  return { ...row, verdict, retrievedVehicle: vehicle };
}

/**
 * Returns the vehicle as it is shown and sent: the one that the look-up found, completed with what the user has entered
 * and corrected.
 */
export const vehicleOf = (row: BulkVehicleRow): Vehicle => ({
  ...row.retrievedVehicle,
  ...enteredIn(row, row.retrievedVehicle),
});

/** Returns what the user has entered and corrected, as far as it completes or changes a record of the vehicle. */
export function enteredIn(
  { submittedVehicle, verdict, edits, repaired }: BulkVehicleRow,
  record: Vehicle = {},
): Vehicle {
  const { label, mileage, license, state, vin = '' } = submittedVehicle;
  const isOwnPlate = isEmpty(record.license) || isSameText(license, record.license);
  // If the vehicle wasn't found, the entered details are all there is.
  const identified = { license, state, ...(!repaired && isVin(vin) && { vin }) };
  const entered = verdict === 'failed' ? submittedVehicle : isOwnPlate && identified;
  const unknown = Object.entries(entered).filter(([field]) => isEmpty(record[field as keyof Vehicle]));
  return {
    ...Object.fromEntries(unknown),
    ...(label && { label }),
    ...(mileage && { mileage }),
    ...edits,
  };
}

/** Names a vehicle in messages by its VIN or plate. */
export const identifierOf = ({ vin, license, state }: Vehicle): string =>
  vin ? `VIN: ${vin}` : license ? `License: ${[state, license].filter(Boolean).join('-')}` : 'The vehicle';

const identifiers = ['vin', 'license', 'state'] as const;
/** Details that both the upload and the look-up may contain. */
export const comparedFields = ['year', 'make', 'model', 'trim', 'engine'] as const;

/** Whether the vehicle that was found differs from what was entered. */
export function isMismatch({ submittedVehicle, retrievedVehicle, repaired }: BulkVehicleRow): boolean {
  // A corrected row was found by another VIN or plate than the one entered first.
  return [...(repaired ? [] : identifiers), ...comparedFields].some((field) => {
    const [entered, found] = [submittedVehicle[field], retrievedVehicle?.[field]];
    return isNotEmpty(entered) && isNotEmpty(found) && !isSameText(entered, found);
  });
}

/**
 * Returns the ids of rows whose vehicle is already in another row. The first row with a vehicle is no duplicate, but
 * corrected rows count last.
 */
export function duplicates(rows: readonly BulkVehicleRow[], type: SelectorType): ReadonlySet<number> {
  const seen = new Set<string>();
  const result = new Set<number>();
  for (const row of [
    ...rows.filter(({ repaired }) => !repaired),
    ...rows.filter(({ repaired }) => repaired),
  ]) {
    const mark = markOf({ ...row.submittedVehicle, ...vehicleOf(row) }, type);
    if (!mark) continue;
    if (seen.has(mark)) result.add(row.id);
    seen.add(mark);
  }
  return result;
}

export const isMileageWrong = ({ submittedVehicle, edits }: BulkVehicleRow): boolean =>
  isNoMileage({ ...submittedVehicle, ...edits });

/** Says what is missing before a row can be saved. Returns an empty text if nothing is. */
export function needOf(row: BulkVehicleRow): string {
  if (row.verdict === 'new' && !isDescribed(vehicleOf(row))) return 'a year, a make and a model';
  return isMileageWrong(row) ? 'a mileage in numbers' : '';
}

const withEmptyEdits = ({ edits, ...row }: BulkVehicleRow, empty: null | undefined): BulkVehicleRow =>
  edits
    ? {
        ...row,
        edits: Object.fromEntries(Object.entries(edits).map(([field, value]) => [field, value ?? empty])),
      }
    : row;

/** Replaces undefined with null. A field that the user has emptied is undefined, which would get lost in storage. */
export const withStorableEdits = (row: BulkVehicleRow) => withEmptyEdits(row, null);
export const withStoredEdits = (row: BulkVehicleRow) => withEmptyEdits(row, undefined);

/** Returns the row as it was before its look-up. Corrected rows stay as they are. */
export const withoutResult = (row: BulkVehicleRow): BulkVehicleRow => {
  const { retrievedVehicle: _, verdict: __, isCompared: ___, ...others } = row;
  return row.repaired ? row : others;
};
