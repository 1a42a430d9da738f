/*
 * Answers the calls that read, change, cancel and assign job requests. Each handler that is given
 * a request's id checks that the user may see it before it changes anything. Updating is the
 * longest path: it checks the slot, fills in the place and the price, stores the result and, if
 * nothing needed is missing, has an appointment made. Cancelling a request or assigning a
 * technician also changes the job that belongs to it, so that the two records agree.
 */
import { JOB_REQUEST_STATUS, JOB_STATUS } from '../../src/app/core/constants/jobs.ts';
import type { JobRequest } from '../../src/app/core/records/job.ts';
import { now } from './dates.ts';
import { discountsOf } from './discounts.ts';
import type { Operations, UserCall } from './operation.ts';
import { done, forUser, refused } from './operation.ts';
import { totalsOf } from './quotes.ts';
import { isTaken, makeAppointment, noLongerFree } from './scheduling.ts';
import { technicians } from './seeds/technicians.ts';

const { CANCELLED, NEW, PENDING_PARTNER } = JOB_REQUEST_STATUS;

/**
 * Gives undefined both for an unknown id and for a request that the user may not see, so callers
 * refuse the two cases alike.
 */
function seen(id: number, { records, user }: UserCall): JobRequest | undefined {
  const request = records.jobRequests.get(id);
  return request && records.isSeenBy(user, {})(request) ? request : undefined;
}

const unknown = () => refused('INVALID_VALUE', 'There is no such request.');

interface Update {
  /**
   * The place and the price are worked out from this object and not from the stored request, so a
   * field that the client leaves out counts as absent there.
   */
  readonly jobRequest: JobRequest;
  /** Only details change, and the request's status stays. */
  readonly preserveStatus?: boolean;
  /** Who has approved the price. */
  readonly approval?: object;
}

/** Changes a request. With a time, a place and a payment method, it becomes an appointment. */
function update({ jobRequest: changed, preserveStatus, approval }: Update, call: UserCall) {
  const { records, user } = call;
  const current = seen(changed.id, call);
  if (!current) return unknown();
  // This comes before anything is stored, so a refused slot leaves the request as it was.
  if (isTaken(changed, call)) return noLongerFree();

  // Only the first slot's place counts: with slots at locations 7 and 9 and a request at 5,
  // location 7 is used. The request's own location is the fallback.
  const place = records.locations.get(changed.times?.[0]?.locationId ?? changed.locationId ?? 0);
  // What the client says about the place goes before what the stored location says. An empty text
  // counts as said, because ?? only skips null and undefined.
  const details = {
    type: changed.locationType ?? place?.type,
    notes: changed.locationNotes ?? place?.notes,
    keyDetails: changed.locationKeyDetails ?? place?.keyDetails,
  };
  // These flags go back to the client as well, so it can see what still has to be asked for. A
  // flag that is true prevents the booking, but the request is saved all the same.
  const missing = {
    missingLocation: !place,
    missingPayment: !changed.paymentMethodId,
    missingPhone: !user.phone,
  };
  // One slot, a known place and a payment method are not enough if the user has no phone:
  // missingPhone is then true, no appointment is made, and the request keeps the status that the
  // client sent.
  const isBooked = !preserveStatus && !!changed.times?.length && !Object.values(missing).includes(true);
  const status = preserveStatus ? current.status : isBooked ? NEW : changed.status;
  // Later spreads win, so their order matters. The computed totals replace amounts sent by the
  // client, the stored place replaces the address, and the status chosen above replaces the one in
  // the changes. Within a slot it is the other way round: the slot's own fields win over the
  // place's.
  const jobRequest = {
    ...changed,
    ...totalsOf({ ...changed, zip: place?.zip ?? changed.zip }, discountsOf(changed.id, call), call),
    ...(place && {
      locationId: place.id,
      address: place.address,
      city: place.city,
      state: place.state,
      zip: place.zip,
      locationType: details.type,
      locationNotes: details.notes,
      locationKeyDetails: details.keyDetails,
      times: changed.times?.map((slot) => ({ ...place, ...details, ...slot })),
    }),
    status,
    ...(approval && { approved: true }),
    updateDate: now(),
  };
  records.jobRequests.change(changed.id, jobRequest);
  // The appointment is made from the merged request, so it gets the completed slots and address
  // and not just what the client sent.
  if (isBooked) makeAppointment(jobRequest, call);
  // Two fields sound alike here: jobRequestStatus is the number of the status, while status holds
  // the flags for what is missing.
  return done({ jobRequest, jobRequestId: changed.id, jobRequestStatus: status, status: missing });
}

export const jobRequests: Operations = {
  '/job/getjobrequest': forUser(({ jobRequestId }: { jobRequestId: number | string }, call) => {
    // The id may arrive as text, so "12" is turned into 12 before the lookup.
    const jobRequest = seen(Number(jobRequestId), call);
    return jobRequest ? done({ jobRequest }) : unknown();
  }),

  '/job/updatejobrequest': forUser(update),

  '/job/canceljobrequest': forUser(({ jobRequestId }: { jobRequestId: number }, call) => {
    if (!seen(jobRequestId, call)) return unknown();
    const { jobs, jobRequests: requests } = call.records;
    requests.change(jobRequestId, { status: CANCELLED });
    const job = jobs.find((one) => one.jobRequestId === jobRequestId);
    // A request that has not been booked has no job, and then only the request is cancelled.
    if (job) jobs.change(job.id, { status: JOB_STATUS.CANCELLED });
    return done();
  }),

  '/job/assignpartnerjob': forUser(({ id }: { id: number }, call) => {
    if (!seen(id, call)) return unknown();
    call.records.jobRequests.change(id, { status: PENDING_PARTNER });
    return done();
  }),

  '/user/assignjob': forUser((wanted: { jobRequestId: number; providerId: number }, call) => {
    const { jobRequestId, providerId } = wanted;
    const technician = technicians.find((one) => one.providerId === providerId);
    // Both are checked before the first change, so a wrong technician cannot leave the request and
    // its job with different providers.
    if (!technician || !seen(jobRequestId, call)) {
      return refused('INVALID_VALUE', 'There is no such technician or request.');
    }
    const { jobs, jobRequests: requests } = call.records;
    requests.change(jobRequestId, { providerId });
    const { firstName: providerFirstName, lastName: providerLastName } = technician;
    const job = jobs.find((one) => one.jobRequestId === jobRequestId);
    // The job holds a copy of the technician's name next to the id, so all three fields have to
    // change together.
    if (job) jobs.change(job.id, { providerId, providerFirstName, providerLastName });
    return done();
  }),

  '/job/getbookinghours': forUser(({ serviceHours = 1 }: { serviceHours?: number }) =>
    done({ bookingHours: Math.max(1, Math.ceil(serviceHours)) }),
  ),
};
