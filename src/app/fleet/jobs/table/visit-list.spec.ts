/*
 * Checks the search and the price of visits on three requests that the tests share.
 */
import type { JobRequest } from '../../../core/records/job';
import { isFound, priceOf } from './visit-list';

const quotes: readonly JobRequest[] = [
  { id: 9, status: 2, vehicleYear: 2019, vehicleMake: 'Ford', vehicleModel: 'Transit', total: 90 },
  { id: 10, status: 2, vehicleLabel: 'Van 7', userFirstName: 'Ana', userLastName: 'Ruiz', total: 100 },
  { id: 11, status: 5, createDate: '2027-01-04 09:00:00', total: 500 },
];

describe('lists of visits', () => {
  // The filter is trimmed and put in lower case first, so "  FORD T" finds "2019 Ford Transit".
  // "10" finds only the id 10, since prices are not searched.
  it.each([
    ['  FORD T', [9]],
    ['ana ruiz', [10]],
    ['January 4', [11]],
    ['10', [10]],
    ['', [9, 10, 11]],
  ])('finds the visits whose texts contain "%s"', (filter, ids) => {
    const found = quotes.filter((quote) => isFound(quote, filter)).map(({ id }) => id);
    expect(found).toEqual(ids);
  });

  // The last request has a total of 500 but counts as 0, because of its status.
  it('answers no price while staff are working on a quote', () => {
    expect(quotes.map(priceOf)).toEqual([90, 100, 0]);
  });

  it('reads a price that comes as a text', () => {
    expect(priceOf({ id: 12, status: 2, total: '1,250.50' as unknown as number })).toBe(1250.5);
  });
});
