/*
 * Checks how the rows of a bulk upload are parsed, joined with look-up results and searched for
 * duplicates. Most cases build rows from text or by hand, pass results through `withResults` and
 * read the merged vehicle with `vehicleOf`. The rules under test are that certainty decides and
 * not arrival order, that the user's corrections stay, and that entered details fill gaps in what
 * was found.
 */
import { SELECTOR_TYPES } from '../../core/constants/fleet';
import {
  BulkVehicleRow,
  duplicates,
  isMismatch,
  lookupEntries,
  rowsFromText,
  Verdict,
  vehicleOf,
  withResults,
} from './bulk-vehicle-row';

const { VIN, LICENSE_PLATE } = SELECTOR_TYPES;
const ford = { make: 'Ford', model: 'Transit' };
const result = (verdict: Verdict, vehicle: object) => ({ verdict, vehicle });

// Blank pieces between commas vanish, but the second A1 stays, since repeated vehicles are
// reported by `duplicates` and not dropped here. Letters become capitals and the space inside "X
// 1" goes. "ABC" has no state, so it makes a row but no look-up entry.
it.each([
  ['A1, b2,\n , ,A1,', VIN, [{ vin: 'A1' }, { vin: 'B2' }, { vin: 'A1' }]],
  [
    'ABC-WA, X 1 - ca',
    LICENSE_PLATE,
    [
      { license: 'ABC', state: 'WA' },
      { license: 'X1', state: 'CA' },
    ],
  ],
  ['ABC', LICENSE_PLATE, []],
])('looks up the vehicles in the text %j', (text, type, entries) => {
  expect(lookupEntries(rowsFromText(text, type), type)).toEqual(entries);
});

it('shows the same rows in whatever order the results arrive, and keeps what the user has corrected', () => {
  const rows = rowsFromText('A1, B2, C3', VIN).map((row) =>
    row.id === 0 ? { ...row, edits: { label: 'Van 7', mileage: 100 }, unticked: true } : row,
  );
  // A1 is answered twice with different certainty, and B2 once in capitals and once in small
  // letters. C3 gets no answer.
  const results = [
    result('new', { vin: 'A1', ...ford, label: 'found' }),
    result('existing', { vin: 'A1', ...ford, id: 5, label: 'found' }),
    result('failed', { vin: 'B2' }),
    result('new', { vin: 'b2', ...ford }),
  ];
  // Feeds in one result per call, as separate replies would, so that the order can matter.
  const outcome = (order: typeof results) =>
    order
      .reduce<readonly BulkVehicleRow[]>((all, one) => withResults(all, VIN, [one]), rows)
      .map((row) => ({ vehicle: vehicleOf(row), verdict: row.verdict, unticked: row.unticked }));

  const inOrder = outcome(results);
  expect(inOrder).toEqual([
    {
      vehicle: { vin: 'A1', ...ford, id: 5, label: 'Van 7', mileage: 100 },
      verdict: 'existing',
      unticked: true,
    },
    { vehicle: { vin: 'b2', ...ford }, verdict: 'new' },
    { vehicle: {}, verdict: undefined },
  ]);
  // Reversed, "existing" reaches A1 first, and the later "new" is ranked lower and ignored.
  expect(outcome(results.toReversed())).toEqual(inOrder);
});

it('keeps the vehicle that was found after the user has corrected a wrong VIN', () => {
  // Because the row is `repaired`, even the more certain "existing" must not replace B2.
  const row = { id: 0, submittedVehicle: { vin: 'A1' }, retrievedVehicle: { vin: 'B2' }, repaired: true };
  const rows = [{ ...row, verdict: 'new' as const }];
  expect(withResults(rows, VIN, [result('existing', { vin: 'A1', ...ford })])).toEqual(rows);
});

it('distinguishes cars with the same plate number by their states', () => {
  const rows = rowsFromText('ABC-WA, ABC-OR, abc-wa', LICENSE_PLATE);
  expect([...duplicates(rows, LICENSE_PLATE)]).toEqual([2]);
  // Results are grouped by plate alone, so this one reaches all three rows. The state then rules
  // out both WA rows.
  const answered = withResults(rows, LICENSE_PLATE, [
    result('new', { license: 'ABC', state: 'OR', ...ford }),
  ]);
  expect(answered.map(({ verdict }) => verdict)).toEqual([undefined, 'new', undefined]);
});

it("keeps what the user has entered about a vehicle if the look-up doesn't know it", () => {
  // After a failed look-up the entered details fill each field that the record lacks. The year 0
  // counts as empty, so "2015" stays.
  const submittedVehicle = { vin: 'A1', license: 'X1', state: 'WA', year: '2015', make: 'Kia' };
  const [row] = withResults([{ id: 0, submittedVehicle }], VIN, [
    result('failed', { vin: 'A1', license: undefined, year: 0 }),
  ]);
  expect(vehicleOf(row)).toEqual(submittedVehicle);
  const [found] = withResults([row], VIN, [result('new', { vin: 'A1', year: 2016, ...ford })]);
  expect(vehicleOf(found)).toEqual({ vin: 'A1', year: 2016, ...ford, license: 'X1', state: 'WA' });
  // The found plate Y2 differs from X1, so the entered plate and its state WA belong together and
  // are both dropped.
  const [other] = withResults([row], VIN, [result('new', { vin: 'A1', license: 'Y2', ...ford })]);
  expect(vehicleOf(other)).toEqual({ vin: 'A1', license: 'Y2', ...ford });

  // Unlike "A1", this VIN is well formed, so it survives a look-up by plate that returns none.
  const withVin = { vin: '1HGCM82633A004352', license: 'X1', state: 'WA' };
  const [byPlate] = withResults([{ id: 0, submittedVehicle: withVin }], LICENSE_PLATE, [
    result('new', { license: 'X1', ...ford }),
  ]);
  expect(vehicleOf(byPlate)).toEqual({ ...withVin, ...ford });
});

it.each([
  [{ vin: 'a1', license: 'X1', year: 2015 }, false],
  [{ vin: 'B2', license: 'X1' }, true],
  [{ vin: 'A1', license: 'X1', year: 2016 }, true],
])('says whether %j differs from the entered vehicle', (retrievedVehicle, expected) => {
  // The year is text here and a number in the found vehicle, yet "2015" and 2015 must count as
  // equal.
  const submittedVehicle = { vin: 'A1', license: 'X1', year: '2015' };
  expect(isMismatch({ id: 0, submittedVehicle, retrievedVehicle })).toBe(expected);
});

it('reports a corrected row as the duplicate, and no rows without a VIN', () => {
  // Row 0 was corrected to B2, which row 1 had from the start. Corrected rows are checked last, so
  // row 0 is the duplicate. In rows 2 and 3 the emptied VIN overrides the entered one, which
  // leaves nothing to compare.
  const rows: readonly BulkVehicleRow[] = [
    {
      id: 0,
      submittedVehicle: { vin: 'X' },
      verdict: 'new',
      repaired: true,
      retrievedVehicle: { vin: 'B2' },
    },
    { id: 1, submittedVehicle: { vin: 'B2' }, verdict: 'new' },
    ...[2, 3].map((id) => ({
      id,
      submittedVehicle: { vin: `bad ${id}` },
      verdict: 'new' as const,
      repaired: true,
      edits: { ...ford, vin: undefined },
    })),
  ];
  expect([...duplicates(rows, VIN)]).toEqual([0]);
});
