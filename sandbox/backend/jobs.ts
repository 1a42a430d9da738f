/*
 * Answers searches for jobs, job requests, quotes that wait for approval, checklists and markets.
 * The larger searches share one function, which keeps what the user may see, applies the filters
 * and cuts out a page. It leaves the order alone, so a handler that wants a certain order has to
 * arrange the records before it calls.
 */
import { JOB_REQUEST_STATUS, JOB_STATUS } from '../../src/app/core/constants/jobs.ts';
import { MARKETS } from '../../src/app/core/constants/markets.ts';
import type { Job, JobRequest } from '../../src/app/core/records/job.ts';
import type { OrgScope } from '../../src/app/core/records/org-scope.ts';
import type { Operations, UserCall } from './operation.ts';
import { done, forUser, refused } from './operation.ts';
import { fleetInspection } from './seeds/fleet-inspections.ts';
import { technicians } from './seeds/technicians.ts';

interface Search extends OrgScope {
  readonly jobId?: number;
  readonly statuses?: readonly number[];
  readonly vehicleId?: number;
  /**
   * Counts matching records and not stored ones, because the page is cut after filtering.
   */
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
  // With start 10 and limit 5, this returns the eleventh to the fifteenth match. An absent list of
  // statuses lets every status through, but an empty list lets none through. A vehicleId of 0
  // counts as no filter.
  return all
    .filter((one) => isSeen(one) && (!vehicleId || one.vehicleId === vehicleId))
    .filter(({ status }) => !statuses || statuses.includes(status))
    .slice(start, start + limit);
}

export const jobs: Operations = {
  '/job/getmarket': forUser(({ market: wanted }: { market: string }) => {
    // The client may send either the market's name or its code.
    const market = MARKETS.find((one) => one.market === wanted || one.code === wanted);
    return market ? done({ market }) : refused('NOT_IN_SERVICE_AREA', 'There is no such market.');
  }),

  '/job/findjobs': forUser((search: Search, call) => {
    // Without a jobId, or with 0, all jobs stay in the search. Number lets the id arrive as text.
    const jobs = call.records.jobs.filter(({ id }) => !search.jobId || id === Number(search.jobId));
    // The nearest jobs come first, whether they are planned or done.
    const distance = ({ startDate }: Job) => Math.abs(Date.parse(startDate) - Date.now());
    // Sorting has to come before the page is cut, or a limit of 1 would give the first stored job
    // instead of the nearest. A job from two days ago comes before one that is three days ahead.
    jobs.sort((one, other) => distance(one) - distance(other));
    return done({ jobs: found(jobs, search, call), providers: technicians });
  }),

  '/job/getjobs': forUser(({ jobId }: Search, { records, user }) => {
    const isSeen = records.isSeenBy(user, user);
    // The comparison is strict and nothing is converted, so the id has to be a number here, unlike
    // in the search above.
    const jobs = records.jobs.filter((job) => job.id === jobId && isSeen(job));
    // If no job was found, the id to compare with is undefined, which matches no technician who
    // has an id.
    const providers = technicians.filter(({ providerId }) => providerId === jobs[0]?.providerId);
    return done({ jobs, providers });
  }),

  '/job/getlatestchecklist': forUser(
    ({ vehicleIds }: { vehicleIds: readonly number[] }, { records, user }) => {
      const isSeen = records.isSeenBy(user, {});
      const past = records.jobs.filter((job) => job.status === JOB_STATUS.COMPLETE && isSeen(job));
      // The dates are compared as text. This gives the order of time only as long as they share
      // one format that starts with the year.
      const newestFirst = past.sort((one, other) => other.startDate.localeCompare(one.startDate));
      const checklists = newestFirst.flatMap((job) => job.checklists ?? []);
      // The checklists follow the order of their jobs, newest first, so the first match is the
      // vehicle's latest. The fleet inspection is the fallback, and a vehicle that has neither
      // adds nothing, because flatMap drops the empty array.
      const latestOf = (id: number) =>
        checklists.find(({ vehicleId }) => vehicleId === id) ?? fleetInspection(id) ?? [];
      return done({ checklists: vehicleIds.flatMap(latestOf) });
    },
  ),

  '/job/findjobrequests': forUser((search: Search, call) =>
    done({ jobRequests: found(call.records.jobRequests.all().reverse(), search, call) }),
  ),

  '/job/getquotestoapprove': forUser((search: Search, call) => {
    const statuses = [JOB_REQUEST_STATUS.PENDING_APPROVAL];
    // The statuses are spread last, so a list that the client sends cannot widen this search
    // beyond pending approvals.
    return done({ quotes: found(call.records.jobRequests.all(), { ...search, statuses }, call) });
  }),

  '/job/getjobnotes': forUser(() => done({ notes: [] })),
};
