/*
 * Makes the sample jobs and job requests from short rows of ids, statuses, days and service keys.
 * `visit` looks up the records behind the ids and passes them to `visitOf`, which prices the
 * services and fills the fields that both kinds share; the large fleet's jobs call `visitOf`
 * directly with records of their own. `jobs` and `jobRequests` then add status, times and payment.
 * Both are functions because their dates are relative to the present.
 */
import { JOB_REQUEST_STATUS, JOB_STATUS } from '../../../src/app/core/constants/jobs.ts';
import type { Job, JobRequest } from '../../../src/app/core/records/job.ts';
import type { Location } from '../../../src/app/core/records/location.ts';
import type { Vehicle } from '../../../src/app/core/records/vehicle.ts';
import type { Saved } from '../../table.ts';
import { onDay, onWorkday } from '../dates.ts';
import { priceServices } from '../pricing.ts';
import type { User } from '../record-types.ts';
import { copies, vehicleName } from '../visits.ts';
import { services } from './catalog/services.ts';
import { locations } from './locations.ts';
import { paymentMethods } from './payment-methods.ts';
import { serviceReports } from './service-reports.ts';
import { users } from './users.ts';
import { vehicles } from './vehicles.ts';

/**
 * Each value is spread last into its service line, so a `name` given here replaces the one from
 * the catalog, as in `noise`.
 */
const chosen = {
  oil: { serviceCode: 201 },
  brakes: { serviceCode: 202 },
  battery: { serviceCode: 203 },
  diagnostic: { serviceCode: 140 },
  noise: { serviceCode: 100, name: 'Custom Service', notes: 'Rattles over bumps' },
};

export type ServiceKey = keyof typeof chosen;

/**
 * The rows name no user: the owner is found through the vehicle's `userId`, so changing a row's
 * vehicle can move the visit to another customer.
 */
function visit(
  id: number,
  jobRequestId: number,
  vehicleId: number,
  locationId: number,
  keys: readonly ServiceKey[],
) {
  const vehicle = vehicles().find((one) => one.id === vehicleId);
  const location = locations.find((one) => one.id === locationId);
  const user = users().find((one) => one.id === vehicle?.userId);
  // The ids are set again after the spread, so the row's own values stand even where a lookup
  // found nothing.
  return { ...visitOf({ id, jobRequestId, user, vehicle, location }, keys), vehicleId, locationId };
}

/**
 * The records are optional because lookups can fail. `visitOf` then leaves the fields it takes
 * from them undefined, except `locationId`, which becomes 0.
 */
interface Booked {
  readonly id: number;
  readonly jobRequestId: number;
  readonly user?: User;
  readonly vehicle?: Saved<Vehicle>;
  readonly location?: Saved<Location>;
}

/** Returns the fields that a job and a request for one have in common. */
export function visitOf({ id, jobRequestId, user, vehicle, location }: Booked, keys: readonly ServiceKey[]) {
  const lines = keys.map((key) => chosen[key]);
  // Without a location, the zip code comes from the first location of the same user. The empty
  // object keeps the destructuring from throwing when there is none either, and `zip` is then
  // undefined.
  const { zip } = location ?? locations.find(({ userId }) => userId === user?.id) ?? {};
  const price = priceServices({ lines, vehicle, zip, byStaff: true });
  // Line ids are made from the visit's id: request 605 with three services gets 6050, 6051 and
  // 6052. They stay unique for up to ten services in a visit.
  return {
    id,
    userId: user?.id,
    masterUserId: user?.masterUserId,
    contactId: 0,
    vehicleId: vehicle?.id,
    locationId: location?.id ?? 0,
    services: lines.map((line, index) => ({
      id: id * 10 + index,
      jobRequestId,
      name: services.get(line.serviceCode)?.name,
      productId: services.get(line.serviceCode)?.productId,
      vehicleId: vehicle?.id,
      ...vehicleName(vehicle),
      ...line,
    })),
    total: price?.total,
    serviceHours: price?.serviceHours,
    bookingHours: price?.bookingHours,
    updateDate: onDay(-1, 9),
    ...copies(user, vehicle, location),
  };
}

type JobRow = readonly [
  id: number,
  status: keyof typeof JOB_STATUS,
  day: number,
  hour: number,
  vehicleId: number,
  locationId: number,
  keys: readonly ServiceKey[],
];

/** More than one page of past jobs, so that a list has something to load. */
const pastJobs = Array.from({ length: 12 }, (_, index): JobRow => [
  401 + index,
  'COMPLETE',
  -20 - index * 60,
  10,
  1 + (index % 2),
  1,
  ['oil'],
]);

/** Made anew for each visitor, since two appointments depend on the present hour. */
const jobRows = (): readonly JobRow[] => [
  [301, 'ENROUTE', 0, new Date().getHours(), 1, 1, ['oil']],
  [302, 'SCHEDULED', 3, 9, 2, 2, ['brakes', 'oil']],
  [303, 'SCHEDULED', 9, 13, 1, 1, ['diagnostic']],
  // So soon that cancelling it costs a fee.
  [304, 'SCHEDULED', 0, new Date().getHours() + 5, 1, 2, ['battery']],
  ...pastJobs,
  [421, 'COMPLETE', -6, 9, 5, 5, ['oil']],
  [501, 'SCHEDULED', 2, 8, 12, 11, ['oil']],
  [502, 'COMPLETE', -15, 8, 11, 11, ['brakes']],
  [511, 'SCHEDULED', 4, 10, 21, 21, ['oil']],
  [512, 'COMPLETE', -8, 10, 22, 21, ['battery']],
];

/**
 * The request id is the job's id plus 1000, so job 301 belongs to 1301. Only days after today go
 * through `onWorkday`; today's and past jobs keep their exact day. Odd ids get provider 62,
 * Marcus, and even ones 61, Dana, so number and name must change together. The service report is
 * spread last and overrides any field it shares with the job.
 */
export const jobs = (): readonly Job[] =>
  jobRows().map(([id, status, day, hour, vehicleId, locationId, keys]) => ({
    ...visit(id, id + 1000, vehicleId, locationId, keys),
    jobRequestId: id + 1000,
    status: JOB_STATUS[status],
    startDate: day > 0 ? onWorkday(day, hour) : onDay(day, hour),
    endDate: day > 0 ? onWorkday(day, hour + 2) : onDay(day, hour + 2),
    // Its price has changed since it was booked.
    approved: id !== 303,
    flexTime: false,
    providerId: 61 + (id % 2),
    providerFirstName: id % 2 ? 'Marcus' : 'Dana',
    providerLastName: id % 2 ? 'Odell' : 'Whitfield',
    paymentMethodId: 1,
    ...serviceReports[id],
  }));

/**
 * `wantedIn` counts the days until the wanted appointment. Without it, the request has no times.
 */
type RequestRow = readonly [
  id: number,
  status: keyof typeof JOB_REQUEST_STATUS,
  vehicleId: number,
  locationId: number,
  keys: readonly ServiceKey[],
  wantedIn?: number,
];

const requestRows: readonly RequestRow[] = [
  [601, 'NEW', 2, 1, ['battery'], 5],
  [602, 'PENDING', 1, 0, ['brakes']],
  [603, 'PRICING', 1, 0, ['noise']],
  [605, 'PENDING', 5, 0, ['brakes', 'battery', 'oil']],
  [611, 'PENDING_APPROVAL', 13, 0, ['brakes', 'oil']],
  [612, 'PENDING', 12, 0, ['battery']],
  // The customer has chosen a time before anybody approved the price.
  [613, 'NEW', 11, 11, ['oil'], 8],
  [621, 'PENDING_APPROVAL', 23, 0, ['brakes']],
  [622, 'PENDING', 22, 0, ['oil']],
  [623, 'PENDING', 21, 21, ['battery'], 6],
];

export const jobRequests = (): readonly JobRequest[] =>
  requestRows.map(([id, status, vehicleId, locationId, keys, wantedIn]) => {
    const place = locations.find((one) => one.id === locationId);
    // Both ends are computed even without `wantedIn`, but `times` then stays empty and they go
    // unused.
    const [startDate, endDate] = [9, 11].map((hour) => onWorkday(wantedIn ?? 0, hour));
    // Spread after `place`, so that these fields win over any of the same name in the location.
    const slot = { startDate, endDate, locationId };
    // A request is its own job request, hence the same id twice.
    const request = visit(id, id, vehicleId, locationId, keys);
    return {
      ...request,
      status: JOB_REQUEST_STATUS[status],
      paymentMethodId: paymentMethods().find((one) => one.userId === request.userId && one.preferred)?.id,
      createDate: onDay(-1, 9),
      // Fleets get an exact time. Without this field, customers see an arrival window.
      ...(request.fleet && { flexTime: false }),
      times: wantedIn ? [{ ...place, ...slot }] : [],
    };
  });
