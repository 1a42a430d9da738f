import { availability } from './availability.ts';
import { catalog } from './catalog.ts';
import { constants } from './constants.ts';
import { employees } from './employees.ts';
import { events } from './events.ts';
import { invoices } from './invoices.ts';
import { jobs } from './jobs.ts';
import { locations } from './locations.ts';
import { notifications } from './notifications.ts';
import type { Operations } from './operation.ts';
import { payments } from './payments.ts';
import { prospects } from './prospects.ts';
import { quotes } from './quotes.ts';
import { session } from './session.ts';
import { technicians } from './technicians.ts';
import { user } from './user.ts';
import { vehicleCatalog } from './vehicle-catalog.ts';
import { vehicles } from './vehicles.ts';

/** Everything that the backend answers. */
export const operations: Operations = {
  ...availability,
  ...catalog,
  ...constants,
  ...employees,
  ...events,
  ...invoices,
  ...jobs,
  ...locations,
  ...notifications,
  ...payments,
  ...prospects,
  ...quotes,
  ...session,
  ...technicians,
  ...user,
  ...vehicleCatalog,
  ...vehicles,
};
