/*
 * Builds one fleet at scale: 300 employees who belong to the master account `largeFleet`, and
 * 2,000 vans shared out among them. Names and van models are picked by index with a remainder, so
 * each load gives the same people and vans. Both arrays use the constants for the first employee
 * and the number of employees, which keeps the owner of each van within the generated user ids,
 * 2501 to 2800.
 */
import { accounts } from '../../accounts.ts';
import type { User } from '../record-types.ts';
import { fleet, person } from './users.ts';
import { savedVehicle } from './vehicles.ts';

const { largeFleet } = accounts;
const firstEmployee = 2501;
const employeeCount = 300;

const firstNames = [
  'Amir',
  'Bianca',
  'Cole',
  'Dina',
  'Erik',
  'Fay',
  'Gus',
  'Hana',
  'Ivo',
  'June',
  'Kofi',
  'Lia',
];
const lastNames = [
  'Abbott',
  'Barros',
  'Chen',
  'Dumas',
  'Engel',
  'Farah',
  'Grant',
  'Holm',
  'Ito',
  'Jansen',
  'Katz',
];

const vans = [
  [52, 'Ford', 'Transit'],
  [52, 'Ford', 'E-Transit'],
  [65, 'Nissan', 'NV200'],
  [46, 'Chevrolet', 'Silverado'],
] as const;

/** Shows whether the pages for fleets are fast. Made only once, because records are never changed in place. */
export const largeFleetEmployees = Array.from({ length: employeeCount }, (_, index): User => {
  const firstName = firstNames[index % firstNames.length];
  const lastName = lastNames[index % lastNames.length];
  // The names repeat after 132 employees (12 first names by 11 last names), so the number is what
  // keeps each address unique.
  const email = `${firstName}.${lastName}.${index + 1}@example.com`.toLowerCase();
  const masterUserId = largeFleet.userId;
  return { ...person({ userId: firstEmployee + index, firstName, lastName, email }), ...fleet, masterUserId };
});

export const largeFleetVehicles = Array.from({ length: 2000 }, (_, index) => {
  const number = String(index + 1).padStart(4, '0');
  const [makeId, make, model] = vans[index % vans.length];
  // Van 301 (index 300) goes to employee 2501 again; the first 200 employees get seven vans, the
  // others six. The mileage stays from 10,000 to 189,999: index 23 gives 182,137, which wraps to
  // 2,137 and becomes 12,137.
  return savedVehicle([
    1001 + index,
    firstEmployee + (index % employeeCount),
    [2015 + (index % 10), makeId, make, model, 'Base'],
    `1FTBR1C85LK10${number}`,
    `D1${number}A`,
    10_000 + ((index * 7919) % 180_000),
    { label: `Van ${index + 1}` },
  ]);
});
