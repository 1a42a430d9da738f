/*
 * Sends CSV text through the steps of an upload: reading the table, matching its headers, making
 * vehicles and dropping those that the chosen mode can't identify. The last test checks separately
 * which headers are accepted without a question.
 */
import { SELECTOR_TYPES } from '../../core/constants/fleet';
import { isIdentified } from './bulk-vehicle-row';
import {
  exampleCsv,
  exampleFileName,
  isAccepted,
  readCsv,
  reportHeaders,
  vehiclesFromCsv,
} from './csv-format';

const { VIN, LICENSE_PLATE } = SELECTOR_TYPES;

async function submitted(text: string, type: typeof VIN | typeof LICENSE_PLATE = VIN, name = 'fleet.csv') {
  const csv = await readCsv(new File([text], name));
  if (!csv) return null;
  const { vehicles } = vehiclesFromCsv(csv, reportHeaders(csv.headers), name);
  return vehicles.map(({ vehicle }) => vehicle).filter((vehicle) => isIdentified(vehicle, type));
}

// The row with only a mileage of 5 is dropped for want of a VIN. "12/2026" stays as text, while
// "n/a" has no digit from 1 to 9 and is left out.
it('reads a table with other headers, quotes, empty cells and empty rows', async () => {
  const text =
    '\uFEFF Serial Number ,Name,Odometer,MOTOR,Plate\nA1,"Van, old","12,500",null,\n\n,,5,,\nB2,,12/2026,V6,X1\nC3,,n/a,,\n';
  expect(await submitted(text)).toEqual([
    { vin: 'A1', label: 'Van, old', mileage: 12500 },
    { vin: 'B2', mileage: '12/2026', engine: 'V6', license: 'X1' },
    { vin: 'C3' },
  ]);
});

// Both columns mean `vin`. The clearer header is applied last, so A1 overwrites 007.
it('reads a serial number as the VIN only if there is no VIN column', async () => {
  expect(await submitted('VIN,Serial\nA1,007\n')).toEqual([{ vin: 'A1' }]);
  expect(await submitted('Serial,Year\nA1,2015\n')).toEqual([{ vin: 'A1', year: '2015' }]);
});

// The example file does have a table, hence an empty list instead of null.
it('reads no vehicles from the example file, from other kinds of files and from empty ones', async () => {
  expect(await submitted(await exampleCsv(), VIN, exampleFileName)).toEqual([]);
  expect(await submitted('vin\nA1', VIN, 'fleet.xlsx')).toBeNull();
  expect(await submitted('vin,year\n')).toBeNull();
});

it('looks up only vehicles with a plate and a state if the user has chosen plates', async () => {
  const text = 'vin,plate,state\nA1,X1,WA\nB2,X2,\n';
  expect(await submitted(text, LICENSE_PLATE)).toEqual([{ vin: 'A1', license: 'X1', state: 'WA' }]);
});

// Unknown columns are accepted only if the VIN is the sole known one, so "Year" next to "Color"
// needs a question.
it.each([
  [['VIN'], true],
  [['vin', 'Color', 'Owner'], true],
  [['VIN', 'Year', 'Make'], true],
  [['VIN', 'Year', 'Color'], false],
  [['Plate', 'State'], false],
])('decides whether a file with the columns %j needs a question', (headers, accepted) => {
  expect(isAccepted(reportHeaders(headers))).toBe(accepted);
});
