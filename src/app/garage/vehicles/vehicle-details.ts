import type { Vehicle } from '../../core/records/vehicle';

export interface VehicleDetail {
  readonly key: string;
  readonly value: string;
}

type ExtraInfo = Readonly<Record<string, unknown>>;

/** The names of the further details in `extraInfo`, in the order in which they are shown. */
const furtherDetails = [
  'Made In',
  'Vehicle Style',
  'Vehicle Type',
  'Vehicle Size',
  'Vehicle Category',
  'Doors',
  'Standard Seating',
  'Optional Seating',
  'MSRP',
  'Engine',
  'Engine Size',
  'Engine Cylinders',
  'Fuel Type',
  'Fuel Capacity',
  'City Mileage',
  'Highway Mileage',
  'Transmission Type',
  'Transmission Gears',
  'Driven Wheels',
  'Anti-Brake System',
  'Steering Type',
  'Curb Weight',
  'Overall Height',
  'Overall Length',
  'Overall Width',
];

/** Labels that differ from the detail's name. The misspelled one has always been shown. */
const labels: Readonly<Record<string, string>> = { 'Standard Seating': 'Sandard Seating' };

export function vehicleDetails({ license, state, vin, extraInfo }: Vehicle): readonly VehicleDetail[] {
  const further = parsed(extraInfo);
  const details: readonly (readonly [string, unknown])[] = [
    ['License', license],
    ['State', state],
    ['VIN', vin],
    ...furtherDetails.map((name) => [labels[name] ?? name, further[name]] as const),
  ];
  return details.filter(([, value]) => value).map(([key, value]) => ({ key, value: String(value) }));
}

/** Returns the further details as a record. Those of employees' vehicles are a JSON text, which may be damaged. */
function parsed(extraInfo: Vehicle['extraInfo']): ExtraInfo {
  if (typeof extraInfo !== 'string') return extraInfo ?? {};
  try {
    return (JSON.parse(extraInfo) as ExtraInfo | null) ?? {};
  } catch {
    return {};
  }
}
