/*
 * Answers the calls that change an existing appointment: its details, time, notes and place, or
 * its cancellation. An appointment can exist as a job, as the request it came from, or as both,
 * linked by `jobRequestId`. Handlers that get a job's id check it with `seen`, and those that get
 * a request's id go through `changeVisit`, which keeps both records alike. Nothing is changed
 * before the checks have passed.
 */
import { JOB_REQUEST_STATUS, JOB_STATUS } from '../../src/app/core/constants/jobs.ts';
import type { Job } from '../../src/app/core/records/job.ts';
import type { Location } from '../../src/app/core/records/location.ts';
import { isFree } from './availability.ts';
import { now } from './dates.ts';
import type { Operations, UserCall } from './operation.ts';
import { done, forUser, refused } from './operation.ts';
import { noLongerFree } from './scheduling.ts';

/**
 * The same answer for an id that doesn't exist and for an appointment that the user may not see,
 * so the two can't be told apart.
 */
const unknown = () => refused('INVALID_VALUE', 'There is no such appointment.');

function seen(id: number, { records, user }: UserCall): Job | undefined {
  return records.jobs.find((job) => job.id === id && records.isSeenBy(user, {})(job));
}

/**
 * What remains after `jobId` and `refreshDate` are taken out is written to the job as it is, so a
 * field added here is saved too.
 */
interface NewTime extends Pick<Job, 'startDate' | 'endDate' | 'locationId' | 'paymentMethodId'> {
  readonly jobId: number;
  readonly refreshDate?: string;
}

/** Changes the fields that a request shares with its appointment. */
function changeVisit(
  jobRequestId: number,
  fields: Partial<Job>,
  { records, user }: UserCall,
  place: Pick<Location, 'notes' | 'keyDetails'> = {},
) {
  const isSeen = records.isSeenBy(user, {});
  const request = records.jobRequests.find(({ id }) => id === jobRequestId);
  const job = records.jobs.find((one) => one.jobRequestId === jobRequestId);
  // One visible record is enough, since a request may have no job yet.
  if (![request, job].some((one) => one && isSeen(one))) return unknown();
  // Read once, so that both records and the answer carry the same time.
  const updateDate = now();
  const times = request?.times?.map((slot) => ({ ...slot, ...place }));
  if (request) records.jobRequests.change(request.id, { ...fields, times, updateDate });
  if (job) records.jobs.change(job.id, { ...fields, updateDate });
  return done({ fetchDate: updateDate });
}

export const appointments: Operations = {
  '/job/updatejob': forUser((changed: Job, call) => {
    if (!seen(changed.id, call)) return unknown();
    // A saved location decides the address, whatever the call says. Without one, the address in
    // the call is kept.
    const { address, city, state, zip, market } =
      call.records.locations.get(changed.locationId ?? 0) ?? changed;
    const place = { address, city, state, zip, market };
    return done({ job: call.records.jobs.change(changed.id, { ...changed, ...place, updateDate: now() }) });
  }),

  '/job/reschedulejob': forUser(({ jobId, refreshDate, ...time }: NewTime, call) => {
    const job = seen(jobId, call);
    if (!job) return unknown();
    // The caller sends the `updateDate` it last saw. If the job has changed since, the new time
    // rests on old details and is refused.
    if (refreshDate !== job.updateDate) {
      return refused('STALE_DATA', 'This appointment has been changed meanwhile.');
    }
    // The job itself is left out of the search. Otherwise moving it from 9–11 to 10–12 would clash
    // with its own old time.
    if (!isFree(time, call.records, ({ id }) => id === jobId)) return noLongerFree();
    call.records.jobs.change(jobId, { ...time, updateDate: now() });
    return done();
  }),

  '/job/canceljob': forUser(({ jobId }: { jobId: number }, call) => {
    const job = seen(jobId, call);
    if (!job) return unknown();
    const { jobs, jobRequests } = call.records;
    // A cancelled job is not among the open ones in `availability.ts`, so its time is free again.
    jobs.change(jobId, { status: JOB_STATUS.CANCELLED });
    if (jobRequests.get(job.jobRequestId))
      jobRequests.change(job.jobRequestId, { status: JOB_REQUEST_STATUS.CANCELLED });
    return done();
  }),

  '/job/updatejobnotes': forUser(
    (
      { jobRequestId, ...notes }: { jobRequestId: number } & Pick<Job, 'externalId' | 'authorization'>,
      call,
    ) => changeVisit(jobRequestId, notes, call),
  ),

  '/job/updatejobrequestlocation': forUser(
    ({ jobRequestId, notes, keyDetails }: { jobRequestId: number } & Location, call) =>
      changeVisit(jobRequestId, { locationNotes: notes, locationKeyDetails: keyDetails }, call, {
        notes,
        keyDetails,
      }),
  ),
};
