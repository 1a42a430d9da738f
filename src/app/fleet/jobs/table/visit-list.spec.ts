import type { JobRequest } from '../../../core/records/job';
import { isFound, pressColumn, sortVisits } from './visit-list';

const quotes: readonly JobRequest[] = [
  { id: 9, status: 2, vehicleYear: 2019, vehicleMake: 'Ford', vehicleModel: 'Transit', total: 90 },
  { id: 10, status: 2, vehicleLabel: 'Van 7', userFirstName: 'Ana', userLastName: 'Ruiz', total: 100 },
  { id: 11, status: 5, createDate: '2027-01-04 09:00:00', total: 500 },
];

describe('lists of visits', () => {
  it.each([
    ['  FORD T', [9]],
    ['ana ruiz', [10]],
    ['January 4', [11]],
    ['10', [10]],
    ['', [9, 10, 11]],
  ])('finds "%s" in what can be read', (filter, ids) => {
    const found = quotes.filter((quote) => isFound(quote, filter)).map(({ id }) => id);
    expect(found).toEqual(ids);
  });

  it('orders numbers as numbers, and hides the price that is still being found', () => {
    const idsBy = (column: 'id' | 'total', direction: 'asc' | 'desc') =>
      sortVisits(quotes, { column, direction }).map(({ id }) => id);
    expect(idsBy('id', 'desc')).toEqual([11, 10, 9]);
    expect(idsBy('total', 'asc')).toEqual([11, 9, 10]);
  });

  it('orders upwards, downwards, and no more', () => {
    const up = pressColumn(null, 'id');
    const down = pressColumn(up, 'id');
    expect([up?.direction, down?.direction, pressColumn(down, 'id')]).toEqual(['asc', 'desc', null]);
  });
});
