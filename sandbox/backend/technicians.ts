/*
 * Answers calls about technicians: public profiles, contact details, ratings and the trace of a
 * job under way. Profiles and ratings come from the seeds, while jobs and traces are records that
 * these calls can change. Calls for a signed-in user find the job through `seenJob`, and `drive`
 * moves the job along as a side effect of being asked for the trace.
 */
import { JOB_STATUS } from '../../src/app/core/constants/jobs.ts';
import type { Job } from '../../src/app/core/records/job.ts';
import { placeOf } from '../outside/geocode.ts';
import type { Operations, UserCall } from './operation.ts';
import { done, forClient, forUser, refused } from './operation.ts';
import { ratings, technicians as all } from './seeds/technicians.ts';

interface Wanted {
  readonly providerId: number;
}

interface OfJob {
  readonly jobId: number;
}

const noSuchJob = () => refused('INVALID_VALUE', 'There is no such job.');

/**
 * Returns undefined both for a job that does not exist and for one that this user may not see, so
 * callers give the same answer to either. The id may arrive as a string, hence the conversion.
 */
function seenJob({ jobId }: OfJob, { records, user }: UserCall): Job | undefined {
  return records.jobs.find((job) => job.id === Number(jobId) && records.isSeenBy(user, {})(job));
}

/** The number of positions on the way to a job. */
const stops = 10;

/**
 * Moves the technician one position further at each request. After the arrival, the next request finds the work done.
 */
function drive(job: Job, { records }: UserCall) {
  const { ENROUTE, WORKING, COMPLETE } = JOB_STATUS;
  const isUnderWay = job.status === ENROUTE || job.status === WORKING;
  // Counts from 1: requests 1 to 9 report ENROUTE, the tenth WORKING and the eleventh COMPLETE.
  // From then on the job is not under way, so the count stays at 11 and the status no longer
  // changes.
  const stop = (records.traces.get(job.id) ?? 0) + 1;
  const jobStatus = !isUnderWay ? job.status : stop < stops ? ENROUTE : stop === stops ? WORKING : COMPLETE;
  if (isUnderWay) records.traces.set(job.id, stop);
  records.jobs.change(job.id, { status: jobStatus });

  const { latitude, longitude } = placeOf([job.address, job.city, job.state, job.zip].join(' '));
  // The part of the way that is left, held at 0 after the arrival so that the technician does not
  // drive past the address.
  const left = Math.max(0, 1 - stop / stops);
  // Squaring the longitude bends the path. At stop 5 half the way is left, which puts the
  // technician 0.006 degrees north and 0.005 west of the address.
  const position = { latitude: latitude + 0.012 * left, longitude: longitude - 0.02 * left ** 2 };
  return done({ jobTrace: [position], jobStatus });
}

export const technicians: Operations = {
  '/job/viewprofile': forClient(({ jobId, profileUrl }: Partial<OfJob> & { profileUrl?: string }, call) => {
    const providerId = call.records.jobs.get(Number(jobId))?.providerId;
    // Either the address of the page or the job's technician will do. A missing value matches
    // nobody, because both fields are set on each technician.
    const technician = all.find((one) => one.profileUrl === profileUrl || one.providerId === providerId);
    if (!technician) return refused('INVALID_VALUE', 'There is no such technician.');
    // Takes the phone number and the full last name out of the profile. The answer has only the
    // initial, such as 'W' for Whitfield.
    const { firstName, lastName, phone: _, ...profile } = technician;
    return done({
      profile,
      firstName,
      lastInitial: lastName[0],
      ratings: ratings().filter((one) => one.providerId === technician.providerId),
    });
  }),
  '/job/getcontactinfo': forUser((wanted: OfJob, call) => {
    // A job that is not found gives undefined, which matches no technician, so this case ends in
    // the refusal below.
    const technician = all.find(({ providerId }) => providerId === seenJob(wanted, call)?.providerId);
    if (!technician) return noSuchJob();
    const { firstName, lastName, phone } = technician;
    return done({ firstName, lastName, phone });
  }),
  '/job/getjobtrace': forUser((wanted: OfJob, call) => {
    const job = seenJob(wanted, call);
    return job ? drive(job, call) : noSuchJob();
  }),
  '/job/rateprovider': forUser((rated: OfJob & { rating: number }, call) => {
    const job = seenJob(rated, call);
    if (!job) return noSuchJob();
    // The rating is stored on the job alone, and a second one replaces the first. The technician's
    // average and list of ratings stay as they are.
    call.records.jobs.change(job.id, { providerRating: rated.rating });
    return done();
  }),

  '/provider/getprovider': forClient(({ providerId }: Wanted) => {
    const provider = all.find((one) => one.providerId === providerId);
    return provider ? done({ provider }) : refused('INVALID_VALUE', 'There is no such technician.');
  }),
  '/provider/getproviderratings': forClient(({ providerId }: Wanted) =>
    done({ ratings: ratings().filter((one) => one.providerId === providerId) }),
  ),
  '/provider/providerapplication': forClient(() => done()),
};
