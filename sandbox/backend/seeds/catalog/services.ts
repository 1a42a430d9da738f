import { addOns, fleetOilChange } from './add-ons.ts';
import { maintenanceEntries } from './maintenance.ts';
import type { Service } from './offer.ts';
import { packages } from './packages.ts';
import { repairEntries } from './repairs.ts';
import { specialistEntries } from './specialists.ts';

/** The catalog, in the order in which the client shows it. */
export const entries = [...maintenanceEntries, ...repairEntries, ...specialistEntries];

/** Everything that can be booked, by its service code. */
export const services: ReadonlyMap<number, Service> = new Map(
  [...entries.flatMap((entry) => entry.services), ...addOns, fleetOilChange, ...packages].map((service) => [
    service.code,
    service,
  ]),
);
