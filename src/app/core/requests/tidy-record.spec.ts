/*
 * Gives `tidied` one record per case and compares the whole result.
 */
import { tidied } from './tidy-record';

it.each([
  [{ vinRequired: null, zipLength: 5 }, { zipLength: 5 }],
  [{ jobs: [null, { id: 7, startDate: '0000-00-00 00:00:00' }] }, { jobs: [{ id: 7 }] }],
  [{ catalog: [{ id: 1 }, { id: 2, name: 'Brakes' }] }, { catalog: [{ id: 2, name: 'Brakes' }] }],
  [{ options: ['All', 'None'] }, { options: ['All', 'None'] }],
  [{ mileage: '61,000' }, { mileage: 61000 }],
  [{ mileage: 'unknown' }, { mileage: 'unknown' }],
  [null, null],
])('turns %j into %j', (record, expected) => {
  // `toStrictEqual` also fails if a field that should be gone is still there as undefined.
  expect(tidied<unknown>(record)).toStrictEqual(expected);
});
