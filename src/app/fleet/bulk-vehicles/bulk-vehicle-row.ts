import { SELECTOR_TYPES } from '../../core/constants/fleet';
import { isSameText, marksOf } from '../../core/records/same-car';
import { Vehicle, withPlainPlate } from '../../core/records/vehicle';
import { isEmpty, isNotEmpty } from '../../core/utilities/emptiness';
import { isDescribed } from '../../shared/vehicle/vehicle-levels';
import { isNoMileage } from '../../shared/vehicle/vehicle-mileage';
import { isVin } from '../../shared/vehicle/vin';

/** Vehicles are found by their VIN, or by their plate and its state. */
export type SelectorType = (typeof SELECTOR_TYPES)[keyof typeof SELECTOR_TYPES];

/** What is known of a row, the more certain the later. */
const verdicts = ['failed', 'new', 'existing', 'existingFleetVehicle'] as const;
export type Verdict = (typeof verdicts)[number];

/** One vehicle of the upload. */
export interface BulkVehicleRow {
  /** Its place in what was entered, from 0. */
  readonly id: number;
  readonly submittedVehicle: Vehicle;
  /** As the look-up found it. */
  readonly retrievedVehicle?: Vehicle;
  /** None as long as the look-up owes its answer. */
  readonly verdict?: Verdict;
  /** What was corrected since; no further result takes it back. */
  readonly edits?: Vehicle;
  /** It failed and was mended: what was entered first doesn't count any more. */
  readonly repaired?: boolean;
  readonly unticked?: boolean;
  readonly editing?: boolean;
}

/** One row for each entry, or none for what is only a comma. */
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
  vehicles.map((vehicle, id) => ({ id, submittedVehicle: withPlainPlate(vehicle) }));

/** What the backend is asked to find. A row without the identifier of its kind can't be looked up. */
export function lookupEntries(rows: readonly BulkVehicleRow[], type: SelectorType): readonly Vehicle[] {
  return rows
    .map(({ submittedVehicle }) => submittedVehicle)
    .filter((vehicle) => isIdentified(vehicle, type))
    .map(({ vin, license, state }) => (type === SELECTOR_TYPES.VIN ? { vin } : { license, state }));
}

export const isIdentified = ({ vin, license, state }: Vehicle, type: SelectorType): boolean =>
  type === SELECTOR_TYPES.VIN ? !!vin : !!license && !!state;

/**
 * The rows with results that have come for them, in whatever order they come: a verdict gives way to a more certain
 * one only, and what was corrected stays.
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

/** Two states may have issued the same plate. Not every result names its state. */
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

/** The vehicle as it is shown and sent: as found, with what the look-up doesn't know of it, and as corrected. */
export function vehicleOf({
  submittedVehicle,
  retrievedVehicle = {},
  verdict,
  edits,
  repaired,
}: BulkVehicleRow): Vehicle {
  const { label, mileage, license, state, vin = '' } = submittedVehicle;
  const isOwnPlate = isEmpty(retrievedVehicle.license) || isSameText(license, retrievedVehicle.license);
  // Of a vehicle that wasn't found, what was entered is all there is.
  const identified = { license, state, ...(!repaired && isVin(vin) && { vin }) };
  const entered = verdict === 'failed' ? submittedVehicle : isOwnPlate && identified;
  const unknown = Object.entries(entered).filter(([field]) =>
    isEmpty(retrievedVehicle[field as keyof Vehicle]),
  );
  return {
    ...retrievedVehicle,
    ...Object.fromEntries(unknown),
    ...(label && { label }),
    ...(mileage && { mileage }),
    ...edits,
  };
}

/** How messages call a vehicle. */
export const nameOf = ({ vin, license, state }: Vehicle): string =>
  vin ? `VIN: ${vin}` : license ? `License: ${[state, license].filter(Boolean).join('-')}` : 'The vehicle';

const identifiers = ['vin', 'license', 'state'] as const;
/** What an upload says of a vehicle, and the look-up too. */
export const comparedFields = ['year', 'make', 'model', 'trim', 'engine'] as const;

/** What was entered and what was found say different things. */
export function isMismatch({ submittedVehicle, retrievedVehicle, repaired }: BulkVehicleRow): boolean {
  // It was found by another VIN or plate than was entered first.
  return [...(repaired ? [] : identifiers), ...comparedFields].some((field) => {
    const [entered, found] = [submittedVehicle[field], retrievedVehicle?.[field]];
    return isNotEmpty(entered) && isNotEmpty(found) && !isSameText(entered, found);
  });
}

/** The rows whose vehicle another one brings already: the first keeps it, and a mended row gives way. */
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

/** What a row needs before it can be saved, or nothing. */
export function needOf(row: BulkVehicleRow): string {
  if (row.verdict === 'new' && !isDescribed(vehicleOf(row))) return 'a year, a make and a model';
  return isMileageWrong(row) ? 'a mileage in numbers' : '';
}
