import { appointments } from './appointments.ts';
import { approvals } from './approvals.ts';
import { availability } from './availability.ts';
import { bookings } from './bookings.ts';
import { catalog } from './catalog.ts';
import { constants } from './constants.ts';
import { diagnosis } from './diagnosis.ts';
import { discounts } from './discounts.ts';
import { employees } from './employees.ts';
import { events } from './events.ts';
import { fleetJobs } from './fleet-jobs.ts';
import { invoices } from './invoices.ts';
import { jobRequests } from './job-requests.ts';
import { jobs } from './jobs.ts';
import { locations } from './locations.ts';
import { memberships } from './memberships.ts';
import { notifications } from './notifications.ts';
import type { Operations } from './operation.ts';
import { payments } from './payments.ts';
import { photos } from './photos.ts';
import { prospects } from './prospects.ts';
import { quotes } from './quotes.ts';
import { session } from './session.ts';
import { technicians } from './technicians.ts';
import { user } from './user.ts';
import { vehicleCatalog } from './vehicle-catalog.ts';
import { vehicles } from './vehicles.ts';

/** Everything that the backend answers. */
export const operations: Operations = {
  ...appointments,
  ...approvals,
  ...availability,
  ...bookings,
  ...catalog,
  ...constants,
  ...diagnosis,
  ...discounts,
  ...employees,
  ...events,
  ...fleetJobs,
  ...invoices,
  ...jobRequests,
  ...jobs,
  ...locations,
  ...memberships,
  ...notifications,
  ...payments,
  ...photos,
  ...prospects,
  ...quotes,
  ...session,
  ...technicians,
  ...user,
  ...vehicleCatalog,
  ...vehicles,
};
