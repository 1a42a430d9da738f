import { JOB_REQUEST_STATUS, JOB_STATUS } from '../../../src/app/core/constants/jobs.ts';
import type { Job, JobRequest } from '../../../src/app/core/records/job.ts';
import { accounts } from '../../accounts.ts';
import { onDay } from '../dates.ts';
import type { ServiceKey } from './jobs.ts';
import { visitOf } from './jobs.ts';
import { largeFleetEmployees, largeFleetVehicles } from './large-fleet.ts';
import { userOf } from './users.ts';
import { locations } from './locations.ts';

const { userId: masterId } = accounts.largeFleet;
const master = userOf('largeFleet');
const location = locations.find(({ userId }) => userId === masterId);
const work: readonly ServiceKey[][] = [['oil'], ['brakes', 'oil'], ['battery'], ['brakes', 'battery', 'oil']];

/** Returns the fields that jobs and requests share. `isOwn` means the master's own, not an employee's. */
function visit(id: number, jobRequestId: number, index: number, isOwn: boolean) {
  const vehicle = largeFleetVehicles[index];
  const user = isOwn ? master : largeFleetEmployees.find((one) => one.id === vehicle.userId);
  const masterUserId = isOwn ? 0 : masterId;
  const place = { id, jobRequestId, user, vehicle, location };
  return { ...visitOf(place, work[index % work.length]), masterUserId, paymentMethodId: 31 };
}

const { NEW, PENDING_APPROVAL, PENDING, PRICING, SAVED, CANCELLED } = JOB_REQUEST_STATUS;
/** The statuses of ten quotes, which repeat for all others. */
const statuses = [
  PENDING_APPROVAL,
  PENDING_APPROVAL,
  PENDING,
  PENDING_APPROVAL,
  PENDING,
  PENDING_APPROVAL,
  PRICING,
  PENDING_APPROVAL,
  SAVED,
  CANCELLED,
];

/** Some of the master's own quotes have a time before anybody has approved them. */
const timed = [10_013, 10_023, 10_033];

function slotIn(days: number) {
  const [startDate, endDate] = [8, 10].map((hour) => onDay(days, hour));
  return { ...location, locationId: location?.id, startDate, endDate };
}

/** Made only once, because records are never changed in place. The third of every ten quotes is the master's own. */
export const largeFleetRequests = Array.from({ length: 500 }, (_, index): JobRequest => {
  const id = 10_001 + index;
  const isTimed = timed.includes(id);
  const status = isTimed ? NEW : statuses[index % statuses.length];
  return {
    ...visit(id, id, index, index % statuses.length === 2),
    status,
    createDate: onDay(-1 - Math.floor(index / 25), 9),
    times: isTimed ? [slotIn(60 + index)] : [],
    ...(status === PENDING && { approved: true, approvalName: `${master.firstName} ${master.lastName}` }),
    ...(index % 5 === 0 && { color: '#8a3ffc' }),
    // Approving these two shows what can go wrong: a time that has passed, and a missing payment method.
    ...(index === 1 && { startDate: onDay(-1, 9) }),
    ...(index === 3 && { paymentMethodId: 0 }),
  };
});

const { ENROUTE, SCHEDULED, COMPLETE } = JOB_STATUS;

/** The planned appointments are so far ahead that they take no technician's time from other customers. */
export const largeFleetJobs = Array.from({ length: 60 }, (_, index): Job => {
  const [status, day] =
    index === 0 ? [ENROUTE, 0] : index < 30 ? [SCHEDULED, 15 + index] : [COMPLETE, -index];
  const hour = index === 0 ? new Date().getHours() : 8 + (index % 8);
  return {
    ...visit(20_001 + index, 30_001 + index, index, index % 3 === 0),
    jobRequestId: 30_001 + index,
    status,
    startDate: onDay(day, hour),
    endDate: onDay(day, hour + 2),
    // Its price has changed since it was booked.
    approved: index !== 3,
    approvalName: `${master.firstName} ${master.lastName}`,
    flexTime: false,
    providerId: 61,
    providerFirstName: 'Dana',
    providerLastName: 'Whitfield',
  };
});
