import { SELECTOR_TYPES } from '../../core/constants/fleet';
import type { Vehicle } from '../../core/records/vehicle';
import { readCsvText, writeCsvText } from '../../core/utilities/csv';
import { isNotEmpty } from '../../core/utilities/emptiness';
import { mileageFrom } from '../vehicles/records/vehicle-mileage';
import { BulkVehicleRow, numbered, SelectorType } from './bulk-vehicle-row';

type CsvRecord = Readonly<Record<string, string>>;

/** The columns that an upload may have, and what their headers may say beside their key. */
const vehicleAttributes = {
  vin: [
    'vehicle identification number',
    'vehicle_identification_number',
    'serial number',
    'serial',
    'serial number/vin',
  ],
  year: [],
  make: [],
  model: [],
  trim: [],
  engine: ['motor'],
  license: ['plate', 'license_plate', 'licenseplate', 'license plate'],
  state: ['license state', 'licensestate', 'license_state'],
  label: ['name'],
  mileage: ['odometer'],
} as const satisfies Readonly<Partial<Record<keyof Vehicle, readonly string[]>>>;

type VehicleAttribute = keyof typeof vehicleAttributes;
const attributes = Object.keys(vehicleAttributes) as readonly VehicleAttribute[];

export interface DocumentHeader {
  readonly vehicleClassKey: VehicleAttribute;
  readonly csvHeaderValue: string;
}

/** What a file's first line says. */
export interface CsvHeaderReport {
  readonly documentHeaders: readonly DocumentHeader[];
  readonly unrecognizedHeaders: readonly string[];
  readonly hasVin: boolean;
}

export interface CsvFile {
  readonly headers: readonly string[];
  readonly records: readonly CsvRecord[];
}

export const exampleFileName = 'vidadi_vehicle_upload_example.csv';

const exampleVehicles: readonly Readonly<Partial<Record<VehicleAttribute, string>>>[] = [
  {
    vin: '1EXAMPLE0000VIN01',
    year: '2019',
    make: 'Ford',
    model: 'Transit',
    trim: 'Base',
    engine: '3.5L V6',
    license: 'ABC1234',
    state: 'WA',
    label: 'Van 12',
    mileage: '45000',
  },
  { vin: '1EXAMPLE0000VIN02' },
  { vin: '1EXAMPLE0000VIN03', year: '2020', make: 'Honda', model: 'Civic', mileage: '30000' },
];

export const exampleCsv = () => writeCsvText(exampleVehicles, attributes);

/** The file's table, or null when it has none. */
export async function readCsv(file: File): Promise<CsvFile | null> {
  // The type that the browser tells is no help: where an office program is installed, it is that program's.
  if (!/\.csv$/i.test(file.name)) return null;
  const csv = await readCsvText<CsvRecord>(await file.text().catch(() => ''));
  return csv.records.length > 0 ? csv : null;
}

export function reportHeaders(headers: readonly string[]): CsvHeaderReport {
  const known = headers.map((csvHeaderValue) => ({
    csvHeaderValue,
    vehicleClassKey: attributeOf(csvHeaderValue),
  }));
  const documentHeaders = known.flatMap(({ vehicleClassKey, csvHeaderValue }) =>
    vehicleClassKey ? { vehicleClassKey, csvHeaderValue } : [],
  );
  return {
    documentHeaders,
    unrecognizedHeaders: known.filter((one) => !one.vehicleClassKey).map((one) => one.csvHeaderValue),
    hasVin: documentHeaders.some(({ vehicleClassKey }) => vehicleClassKey === 'vin'),
  };
}

function attributeOf(header: string): VehicleAttribute | undefined {
  const name = header.trim().toLowerCase();
  return attributes.find(
    (attribute) => attribute === name || (vehicleAttributes[attribute] as readonly string[]).includes(name),
  );
}

/** Nobody has to be asked about a file with a VIN column and nothing unknown, or with nothing else that is known. */
export const isAccepted = ({ hasVin, documentHeaders, unrecognizedHeaders }: CsvHeaderReport) =>
  hasVin && (documentHeaders.length === 1 || unrecognizedHeaders.length === 0);

/** The vehicles of a file, without those of the example. */
export function rowsFromCsv(
  { records }: CsvFile,
  { documentHeaders }: CsvHeaderReport,
  type: SelectorType,
): readonly BulkVehicleRow[] {
  const vehicles = records.map((record) => vehicleFrom(record, documentHeaders));
  const isExample = ({ vin }: Vehicle) => exampleVehicles.some((example) => example.vin === vin);
  const isIdentified = ({ vin, license, state }: Vehicle) =>
    type === SELECTOR_TYPES.VIN ? !!vin : !!license && !!state;
  return numbered(vehicles.filter((vehicle) => isIdentified(vehicle) && !isExample(vehicle)));
}

function vehicleFrom(record: CsvRecord, headers: readonly DocumentHeader[]): Vehicle {
  const cells = headers
    .map(({ vehicleClassKey, csvHeaderValue }) => [vehicleClassKey, record[csvHeaderValue]?.trim()] as const)
    .filter(([, cell]) => isNotEmpty(cell));
  const { mileage, ...vehicle } = Object.fromEntries(cells) as Partial<Record<VehicleAttribute, string>>;
  const miles = mileage && mileageFrom(mileage);
  return { ...vehicle, ...(miles && { mileage: miles }) };
}
