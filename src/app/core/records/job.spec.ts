/*
 * Checks how city names are capitalised and how status numbers sort into upcoming, active and
 * past.
 */
import { getFriendlyCityName, isActive, isPast, isUpcoming } from './job';

// Only a letter at the start or after a space is raised, so "salem" stays small after its hyphen
// and double spaces survive.
it.each([
  ['SAN JOSE', 'San Jose'],
  ['st. louis', 'St. Louis'],
  ['WINSTON-SALEM  NORTH', 'Winston-salem  North'],
  ['null', ''],
  [undefined, ''],
])('writes the city %j as %j', (city, expected) => {
  expect(getFriendlyCityName({ city })).toBe(expected);
});

it.each([
  [3, { upcoming: true, active: false, past: false }],
  [4, { upcoming: false, active: true, past: false }],
  [15, { upcoming: false, active: true, past: false }],
  [6, { upcoming: false, active: false, past: true }],
  [7, { upcoming: false, active: false, past: false }],
])('knows whether a job of status %i is upcoming, active or past', (status, expected) => {
  const job = { status };
  // Comparing all three together also catches overlaps; status 7 belongs to none.
  expect({ upcoming: isUpcoming(job), active: isActive(job), past: isPast(job) }).toEqual(expected);
});
