/*
 * Schedules and unschedules groups of quotes as errands that can be checked afterwards. Each
 * errand has a way to send the request and a way to find out, from the fleet's present jobs,
 * whether it has taken effect. Both rest on the same search, which looks for jobs that came from
 * the group's requests. The search tells "none" apart from "couldn't be read", and the answers
 * depend on that difference.
 */
import { inject, Service } from '@angular/core';
import { from, of, switchMap } from 'rxjs';
import { JOB_STATUS } from '../../../core/constants/jobs';
import { RESPONSE_CODE } from '../../../core/constants/response-code';
import { JobRequestGroup, JobService } from '../../../core/jobs/job.service';
import type { Job } from '../../../core/records/job';
import type { Reply } from '../../../core/requests/api-response';
import { Errands } from '../../../core/requests/errands';
import { isDone, replyOf } from '../../../core/requests/reply-of';
import { UserService } from '../../../core/user/user.service';
import { dateFromTimestamp, timestampFromDate } from '../../../core/utilities/dates';

/**
 * With booked, nothing was sent because those requests had become appointments before. With start,
 * the outcome was read from the appointments and not from a reply.
 */
type Scheduling = Reply<{
  start?: number;
  /** These are appointments already: nothing was sent. */
  booked?: readonly number[];
}>;

const { SUCCESS } = RESPONSE_CODE;
const { NEW, SCHEDULING, SCHEDULED, ENROUTE, WORKING, HOLD } = JOB_STATUS;

const APPOINTMENTS = "your fleet's appointments";

/** Schedules groups of quotes and takes that back: each only once, also when the reply gets lost. */
@Service()
export class GroupErrands {
  private readonly jobService = inject(JobService);
  private readonly userService = inject(UserService);
  private readonly errands = inject(Errands);

  /** The answer names the start when the group was scheduled by a request whose reply was lost. */
  schedule({ jobRequestIds }: JobRequestGroup, start: number, locationId?: number, component = '') {
    const body = { jobRequestIds, start: dateFromTimestamp(start), locationId };
    // The subject is built from the ids in their order: 3 and 7 give "schedule requests 3,7". If
    // an earlier answer is passed to send, it is returned as it is and no request goes out.
    return this.errands.run<Scheduling, unknown>({
      subject: `schedule requests ${jobRequestIds.join()}`,
      wish: { start, locationId },
      place: APPOINTMENTS,
      // The list of quotes may be old.
      send: (earlier) =>
        earlier
          ? of(earlier as Scheduling)
          : from(this.appointmentsOf(jobRequestIds)).pipe(
              switchMap((jobs) => {
                // One booked request stops the whole group. If 7 of the group 3 and 7 has a job,
                // the answer is booked with 7 alone, and 3 isn't scheduled either.
                const booked = jobRequestIds.filter((id) => jobs?.some((job) => job.jobRequestId === id));
                return booked.length > 0
                  ? of({ responseCode: SUCCESS, booked })
                  : this.jobService.scheduleJobRequests(body, component);
              }),
            ),
      // For a group of three, no jobs gives null and three jobs give success with the earliest
      // start. One or two jobs, or a search that failed, give an empty answer, which claims
      // neither.
      find: async () => {
        const jobs = await this.appointmentsOf(jobRequestIds);
        if (jobs?.length === 0) return null;
        if (jobs?.length !== jobRequestIds.length) return {};
        const starts = jobs.map(({ startDate }) => timestampFromDate(startDate));
        return { responseCode: SUCCESS, start: Math.min(...starts) };
      },
    });
  }

  unschedule({ jobRequestIds }: JobRequestGroup, component = '') {
    return this.errands.run({
      subject: `unschedule requests ${jobRequestIds.join()}`,
      wish: null,
      place: APPOINTMENTS,
      send: () => this.jobService.unscheduleJobRequests({ jobRequestIds }, component),
      // The reverse of the search after scheduling: if all jobs are still there the answer is
      // null, and if none is left it is success. Anything between, or a failed search, stays
      // undecided.
      find: async () => {
        const jobs = await this.appointmentsOf(jobRequestIds);
        if (jobs?.length === jobRequestIds.length) return null;
        return jobs?.length === 0 ? { responseCode: SUCCESS } : {};
      },
    });
  }

  /** Whether it is certain that none of the group is an appointment. */
  async isFree({ jobRequestIds }: JobRequestGroup): Promise<boolean> {
    // A failed search gives undefined here, which isn't 0, so the answer is then false.
    return (await this.appointmentsOf(jobRequestIds))?.length === 0;
  }

  /** What the requests have become. */
  private async appointmentsOf(jobRequestIds: readonly number[]): Promise<readonly Job[] | null> {
    const { id: userId = 0, master } = this.userService.getCurrentUserData();
    const statuses = [NEW, SCHEDULING, SCHEDULED, ENROUTE, WORKING, HOLD];
    const search = { statuses, userId, masterUserId: master ? userId : 0 };
    const reply = await replyOf(this.userService.getAllJobs(search));
    // Null must stay distinct from an empty list. An empty list would claim that none of the
    // requests is an appointment.
    if (!isDone(reply)) return null;
    return (reply.jobs ?? []).filter(({ jobRequestId }) => jobRequestIds.includes(jobRequestId));
  }
}
