import { JOB_REQUEST_STATUS } from '../../src/app/core/constants/jobs.ts';
import { MARKETS } from '../../src/app/core/constants/markets.ts';
import type { Job, JobRequest, ServiceLine, TimeSlot } from '../../src/app/core/records/job.ts';
import type { OrgScope } from '../../src/app/core/records/org-scope.ts';
import { now } from './dates.ts';
import type { Operations, UserCall } from './operation.ts';
import { done, forUser, refused } from './operation.ts';
import { technicians } from './seeds/technicians.ts';
import { copies } from './visits.ts';

interface Search extends OrgScope {
  readonly jobId?: number;
  readonly statuses?: readonly number[];
  readonly vehicleId?: number;
  readonly start?: number;
  readonly limit?: number;
}

function found<T extends Job | JobRequest>(
  all: readonly T[],
  search: Search,
  { records, user }: UserCall,
): T[] {
  const { statuses, vehicleId, start = 0, limit = Infinity } = search;
  const isSeen = records.isSeenBy(user, search);
  return all
    .filter((one) => isSeen(one) && (!vehicleId || one.vehicleId === vehicleId))
    .filter(({ status }) => !statuses || statuses.includes(status))
    .slice(start, start + limit);
}

/** A booking as the cart sends it. */
interface Booking {
  readonly id?: number | null;
  readonly status?: number;
  readonly vehicleId: number;
  readonly locationId?: number;
  readonly services: readonly (ServiceLine & { readonly price?: number })[];
  readonly times?: readonly TimeSlot[] | null;
}

function book({ id, times, services, ...booking }: Booking, { records, user }: UserCall): JobRequest {
  const slots = times ?? [];
  const locationId = slots[0]?.locationId ?? booking.locationId ?? 0;
  const vehicle = records.vehicles.get(booking.vehicleId);
  const request = {
    ...booking,
    ...copies(user, vehicle, records.locations.get(locationId)),
    userId: user.id,
    contactId: 0,
    status: booking.status ?? JOB_REQUEST_STATUS.NEW,
    locationId,
    services,
    times: slots,
    total: services.reduce((sum, { price = 0 }) => sum + price, 0),
    serviceHours: services.length * 1.5,
    createDate: now(),
    updateDate: now(),
  };
  return records.jobRequests.change(id ?? 0, request) ?? records.jobRequests.add(request);
}

export const jobs: Operations = {
  '/job/getmarket': forUser(({ market: wanted }: { market: string }) => {
    const market = MARKETS.find((one) => one.market === wanted || one.code === wanted);
    return market ? done({ market }) : refused('NOT_IN_SERVICE_AREA', 'There is no such market.');
  }),

  '/job/findjobs': forUser((search: Search, call) => {
    const jobs = call.records.jobs.filter(({ id }) => !search.jobId || id === Number(search.jobId));
    // What comes next stands first, and so does what was done last.
    const distance = ({ startDate }: Job) => Math.abs(Date.parse(startDate) - Date.now());
    jobs.sort((one, other) => distance(one) - distance(other));
    return done({ jobs: found(jobs, search, call), providers: technicians });
  }),

  '/job/findjobrequests': forUser((search: Search, call) =>
    done({ jobRequests: found(call.records.jobRequests.all().reverse(), search, call) }),
  ),

  '/job/addjobrequest': forUser((booking: Booking, call) => done({ jobRequestId: book(booking, call).id })),
  '/job/addjobrequests': forUser(({ jobRequests }: { jobRequests: readonly Booking[] }, call) =>
    done({ jobRequests: jobRequests.map((booking) => book(booking, call)) }),
  ),
  '/job/getjobnotes': forUser(() => done({ notes: [] })),
  '/user/assignjob': forUser(
    ({ jobRequestId, providerId }: { jobRequestId: number; providerId: number }, call) => {
      const isKnown = technicians.some((one) => one.providerId === providerId);
      const assigned = isKnown && call.records.jobRequests.change(jobRequestId, { providerId });
      return assigned ? done() : refused('INVALID_VALUE', 'There is no such technician or request.');
    },
  ),
};
