/*
 * Turns compact rows into full vehicle records. A row names what differs between vehicles, and
 * `savedVehicle` fills in the rest, with the optional last element of the row able to replace a
 * default. The function is exported so that other seeds can make vehicles from rows of their own.
 * Owners are given by user id and must match the seeded users.
 */
import type { Vehicle } from '../../../src/app/core/records/vehicle.ts';
import type { Saved } from '../../table.ts';
import { onDay } from '../dates.ts';
import { tireSizes } from './vehicle-models.ts';

/**
 * The elements are known by position alone, so their order must match the destructuring in
 * `savedVehicle`. Whatever has no place of its own goes into `more`.
 */
export type VehicleRow = readonly [
  id: number,
  userId: number,
  name: readonly [year: number, makeId: number, make: string, model: string, trim: string],
  vin: string,
  license: string,
  mileage: number,
  more?: Partial<Vehicle>,
];

/**
 * The same id as the organization in the seeds of the users. Vehicles without it keep the default
 * of 0.
 */
const harborCouriers = { organizationId: 501 };

const rows: readonly VehicleRow[] = [
  [
    1,
    1001,
    [2018, 57, 'Honda', 'CR-V', 'EX'],
    '7FARW2H53JE000001',
    'BKR4471',
    61240,
    { label: 'Family car' },
  ],
  [
    2,
    1001,
    [2012, 13, 'Subaru', 'Outback', 'Premium'],
    '4S4BRCFC0C3000002',
    'AXT9024',
    128900,
    // The look-up by its plate answers another transmission.
    { transmission: 2 },
  ],
  [
    3,
    1001,
    [2004, 74, 'Toyota', 'Corolla', 'LE'],
    '2T1BR32E04C000003',
    'ABC1203',
    190400,
    { inactive: true },
  ],
  [
    5,
    1007,
    [2016, 74, 'Toyota', 'RAV4', 'XLE'],
    '2T3RFREV3GW000005',
    'CMK7715',
    84310,
    { label: 'Blue', photo: { folder: '2026/0305', identifier: 'sample-car' } },
  ],
  [
    11,
    2001,
    [2020, 52, 'Ford', 'Transit', 'Base'],
    '1FTBR1C85LK000011',
    'C10011A',
    48200,
    { label: 'Van 1' },
  ],
  [
    12,
    2101,
    [2019, 52, 'Ford', 'Transit', 'Base'],
    '1FTBR1C85KK000012',
    'C10012A',
    71350,
    { label: 'Van 2' },
  ],
  [
    13,
    2102,
    [2021, 46, 'Chevrolet', 'Silverado', 'LT'],
    '1GCUYDED0MZ000013',
    'C10013A',
    30120,
    { label: 'Truck' },
  ],
  [
    21,
    2002,
    [2022, 52, 'Ford', 'E-Transit', 'Base'],
    '1FTBW9CK0NK000021',
    'H20021B',
    22100,
    { ...harborCouriers, regionId: 11, hubId: 111 },
  ],
  [
    22,
    2104,
    [2022, 52, 'Ford', 'E-Transit', 'Base'],
    '1FTBW9CK0NK000022',
    'H20022B',
    25480,
    { ...harborCouriers, regionId: 11, hubId: 111 },
  ],
  [
    23,
    2104,
    [2019, 65, 'Nissan', 'NV200', 'S'],
    '3N6CM0KN0KK000023',
    'H20023B',
    88010,
    { ...harborCouriers, regionId: 11, hubId: 112 },
  ],
  [
    24,
    2105,
    [2020, 65, 'Nissan', 'NV200', 'SV'],
    '3N6CM0KN0LK000024',
    'H20024B',
    64770,
    { ...harborCouriers, regionId: 12, hubId: 121, state: 'AZ' },
  ],
  // More than one page of the organisation's list.
  ...Array.from({ length: 20 }, (_, index): VehicleRow => {
    // Two digits keep the length of the VIN at 17 characters. Index 0 gives vehicle 31, an
    // E-Transit with the plate H20101B and 12,000 miles; index 19 gives vehicle 50, a Transit with
    // 40,500.
    const number = String(index + 1).padStart(2, '0');
    return [
      31 + index,
      2104,
      [2021, 52, 'Ford', index % 2 ? 'Transit' : 'E-Transit', 'Base'],
      `1FTBW9CK0MK0001${number}`,
      `H201${number}B`,
      12_000 + index * 1_500,
      { ...harborCouriers, regionId: 11, hubId: 111, label: `Courier ${index + 1}` },
    ];
  }),
];

/**
 * `more` must stay last: it makes vehicle 3 inactive, moves vehicle 24 to Arizona and gives
 * vehicle 2 another transmission. Vehicles share the one array of tire sizes, so it must not be
 * changed in place. `extraInfo` is a string of JSON, not an object, and has to be parsed by
 * whoever reads it.
 */
export const savedVehicle = ([
  id,
  userId,
  [year, makeId, make, model, trim],
  vin,
  license,
  mileage,
  more,
]: VehicleRow): Saved<Vehicle> => ({
  id,
  userId,
  year,
  makeId,
  make,
  model,
  trim,
  transmission: 1,
  drivetrain: 1,
  tireSizeId: 2,
  tireSizeOptions: tireSizes,
  vin,
  license,
  state: 'WA',
  mileage,
  inactive: false,
  organizationId: 0,
  regionId: 0,
  hubId: 0,
  extraInfo: JSON.stringify({
    color: 'Silver',
    oilCapacity: '4.8 qt',
    'Made In': 'UNITED STATES',
    Doors: 4,
    'Standard Seating': 5,
    'Optional Seating': 0,
    'Fuel Type': 'Regular Unleaded',
    'City Mileage': '22 - 26 miles/gallon',
    'Highway Mileage': '29 - 33 miles/gallon',
  }),
  updateDate: onDay(-20, 10),
  ...more,
});

/**
 * Each call makes new records, and their update date is worked out anew.
 */
export const vehicles = (): readonly Saved<Vehicle>[] => rows.map(savedVehicle);
