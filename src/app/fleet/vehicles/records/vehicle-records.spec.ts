import type { ChecklistItem } from '../../../core/records/checklist';
import type { Vehicle } from '../../../core/records/vehicle';
import type { Minion } from '../../fleet.service';
import { rowsInOrder } from '../../list/order';
import { vehicleColumns } from './vehicle-columns';
import { filterVehicles, NO_FILTER, VehicleFilter } from './vehicle-filter';
import { vehiclesInScope } from './vehicle-groups';
import { countHealth, healthOf, KnownHealth } from './vehicle-health';

const item = (value: number, healthText = 'Front brakes'): ChecklistItem => ({
  type: 'goodBadUgly',
  value,
  healthText,
});

it.each([
  [[item(1), item(3), item(2), item(2)], { type: 'red', length: 1 }],
  [[item(2), item(1), item(2)], { type: 'yellow', length: 2 }],
  [[item(1)], { type: 'green', length: 1 }],
  [[item(3, '')], { type: 'none', length: 0 }],
])('takes the health of a vehicle from its worst point that has a health text', (checklistItems, health) => {
  expect(healthOf({ checklistItems })).toEqual(health);
});

const vehicles: readonly Vehicle[] = [
  { id: 1, label: 'Van 10', year: 2012, make: 'Ford', state: 'CA', license: '7ABC', regionId: 1, hubId: 11 },
  {
    id: 2,
    label: 'van 2',
    year: 2019,
    make: 'Nissan',
    state: 'WA',
    license: '8CA 7',
    regionId: 2,
    hubId: 21,
  },
  { id: 3, year: 2021, make: 'Ford', vin: '1FT201', regionId: 1, hubId: 12, mileage: 900 },
];
const known: KnownHealth = new Map([
  [1, { type: 'red', length: 1 }],
  [2, { type: 'yellow', length: 3 }],
]);

it.each<[Partial<VehicleFilter>, number[]]>([
  [{}, [1, 2, 3]],
  [{ query: 'VAN' }, [1, 2]],
  [{ query: '201' }, [1, 2, 3]],
  [{ query: 'ca 7' }, [1, 2]],
  [{ query: '8ca7' }, [2]],
  [{ query: 'action' }, [1, 2]],
  [{ query: 'action r' }, [1]],
  [{ query: 'undefined' }, []],
  [{ health: ['red', 'green'] }, [1]],
  [{ regions: [1] }, [1, 3]],
  [{ regions: [1], hubs: [12] }, [3]],
  [{ regions: [1], hubs: [21] }, []],
])('finds with the filter %o the vehicles %o', (filter, ids) => {
  const left = filterVehicles(vehicles, { ...NO_FILTER, ...filter }, known, vehicleColumns('vehicles'));
  expect(left.map(({ id }) => id)).toEqual(ids);
});

it.each([
  ['vehicles', '90', []],
  ['booking', '90', [3]],
  ['booking', 'tempe', []],
] as const)('a search on the page "%s" for "%s" finds %o', (page, query, ids) => {
  const columns = vehicleColumns(page, { hubs: [{ id: 11, name: 'Tempe', regionId: 1 }] });
  const found = filterVehicles(vehicles, { ...NO_FILTER, query }, new Map(), columns);
  expect(found.map(({ id }) => id)).toEqual(ids);
});

it('counts the vehicles of each colour', () => {
  expect(countHealth(vehicles, known)).toEqual({ red: 1, yellow: 1, green: 0 });
});

it.each([
  ['label', [3, 1, 2]],
  ['plate', [3, 1, 2]],
  ['mileage', [1, 2, 3]],
  ['hub', [2, 1, 3]],
])('sorts the vehicles by what the column "%s" shows', (column, ids) => {
  const hubs = [
    { id: 11, name: 'Tempe', regionId: 1 },
    { id: 21, name: 'Ballard', regionId: 2 },
    { id: 12, name: 'Tukwila', regionId: 1 },
  ];
  const ordered = rowsInOrder(vehicles, vehicleColumns('vehicles', { hubs }), [{ column, direction: 'asc' }]);
  expect(ordered.map(({ id }) => id)).toEqual(ids);
});

it("lists an employee's own vehicles, or those in the role's hub, region or organisation", () => {
  const employee: Minion = {
    id: 7,
    vehicles: [
      { id: 1, userId: 7, organizationId: 5, regionId: 1, hubId: 11 },
      { id: 2, userId: 8, organizationId: 5, regionId: 1, hubId: 12 },
      { id: 3, userId: 7, organizationId: 5, regionId: 2, hubId: 21 },
    ],
  };
  const ids = (regionId: number, hubId: number) =>
    vehiclesInScope(employee, { id: 1, organizationId: 5, regionId, hubId }).map(({ id }) => id);
  expect(vehiclesInScope(employee, undefined).map(({ id }) => id)).toEqual([1, 3]);
  expect([ids(0, 0), ids(1, 0), ids(1, 12)]).toEqual([[1, 2, 3], [1, 2], [2]]);
});
