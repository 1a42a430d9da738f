import type { Vehicle } from '../../core/records/vehicle';
import { CsvTable, readCsvText, textOfCsv, writeCsvText } from '../../core/utilities/csv';
import { isNotEmpty } from '../../core/utilities/emptiness';
import { mileageFrom } from '../../core/utilities/mileage';

type CsvRecord = Readonly<Record<string, string>>;

/**
 * The possible columns of an upload, each with the headers that are accepted besides its key. Clearer headers come
 * first.
 */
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

/** What the first line of a file contains. */
export interface CsvHeaderReport {
  readonly documentHeaders: readonly DocumentHeader[];
  readonly unrecognizedHeaders: readonly string[];
  readonly hasVin: boolean;
}

/** An uploaded file, with the vehicles that its rows describe. */
export interface VehicleFile {
  readonly name: string;
  readonly vehicles: readonly { readonly row: number; readonly vehicle: Vehicle }[];
  readonly unreadable: readonly number[];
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

/** Reads the file's table. Returns null if the file has none. */
export async function readCsv(file: File): Promise<CsvTable<CsvRecord> | null> {
  // Checks the extension, since the browser reports another type if an office program is installed.
  if (!/\.csv$/i.test(file.name)) return null;
  const csv = await readCsvText<CsvRecord>(await textOfCsv(file));
  return csv.lines.length + csv.unreadable.length > 0 ? csv : null;
}

export function reportHeaders(headers: readonly string[]): CsvHeaderReport {
  const known = headers
    .filter((header) => header.trim())
    .map((csvHeaderValue) => ({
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

const namesOf = (attribute: VehicleAttribute): readonly string[] => [
  attribute,
  ...vehicleAttributes[attribute],
];
const nameIn = (header: string) => header.trim().toLowerCase();

const attributeOf = (header: string) =>
  attributes.find((attribute) => namesOf(attribute).includes(nameIn(header)));

/**
 * Whether the client can use the file without asking the user. It needs a VIN column, and either every other column is
 * known or none is.
 */
export const isAccepted = ({ hasVin, documentHeaders, unrecognizedHeaders }: CsvHeaderReport) =>
  hasVin && (documentHeaders.length === 1 || unrecognizedHeaders.length === 0);

/** Reads the vehicles from the table. Those of the example file are left out. */
export function vehiclesFromCsv(
  { lines, unreadable }: CsvTable<CsvRecord>,
  { documentHeaders }: CsvHeaderReport,
  name: string,
): VehicleFile {
  // If two columns mean the same, the one with the clearer name counts: a "Serial" next to a "VIN" is another number.
  const clarity = ({ vehicleClassKey, csvHeaderValue }: DocumentHeader) =>
    -namesOf(vehicleClassKey).indexOf(nameIn(csvHeaderValue));
  const headers = documentHeaders.toSorted((one, other) => clarity(one) - clarity(other));
  const vehicles = lines.map(({ row, record }) => ({ row, vehicle: vehicleFrom(record, headers) }));
  const isExample = ({ vin }: Vehicle) => exampleVehicles.some((example) => example.vin === vin);
  return { name, vehicles: vehicles.filter(({ vehicle }) => !isExample(vehicle)), unreadable };
}

function vehicleFrom(record: CsvRecord, headers: readonly DocumentHeader[]): Vehicle {
  const cells = headers
    .map(({ vehicleClassKey, csvHeaderValue }) => [vehicleClassKey, record[csvHeaderValue]?.trim()] as const)
    .filter(([, cell]) => isNotEmpty(cell));
  const { mileage, ...vehicle } = Object.fromEntries(cells) as Partial<Record<VehicleAttribute, string>>;
  // A mileage that isn't a number, such as "12/2026", is kept as a text, so that the user can correct it.
  const miles = mileage && /[1-9]/.test(mileage) && (mileageFrom(mileage) ?? mileage);
  return { ...vehicle, ...(miles && { mileage: miles }) } as Vehicle;
}
