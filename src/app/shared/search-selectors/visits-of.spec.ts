/*
 * Checks with three jobs that the vehicle and contact conditions apply together, and that null for
 * either one leaves its condition out.
 */
import { visitsOf } from './visits-of';

it('filters jobs by the chosen vehicle and the chosen contact, if there are any', () => {
  const jobs = [
    { vehicleId: 1, contactId: 7 },
    { vehicleId: 1, contactId: 8 },
    { vehicleId: 2, contactId: 7 },
  ];
  const contact = { id: 7, displayName: 'Jo Park' };
  expect(visitsOf({ id: 1 }, contact, jobs)).toEqual([jobs[0]]);
  expect(visitsOf(null, contact, jobs)).toEqual([jobs[0], jobs[2]]);
  expect(visitsOf(null, null, jobs)).toEqual(jobs);
});
