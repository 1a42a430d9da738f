import { inject, Service } from '@angular/core';
import { of } from 'rxjs';
import { JOB_STATUS } from '../../../core/constants/jobs';
import { RESPONSE_CODE } from '../../../core/constants/response-code';
import { JobRequestGroup, JobService } from '../../../core/jobs/job.service';
import type { Reply } from '../../../core/requests/api-response';
import { Errands } from '../../../core/requests/errands';
import { isDone, replyOf } from '../../../core/requests/reply-of';
import { UserService } from '../../../core/user/user.service';
import { dateFromTimestamp, timestampFromDate } from '../../../core/utilities/dates';

type Scheduling = Reply<{ start?: number }>;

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
    return this.errands.run<Scheduling, unknown>({
      subject: `schedule requests ${jobRequestIds.join()}`,
      wish: { start, locationId },
      place: APPOINTMENTS,
      send: (earlier) =>
        earlier ? of(earlier as Scheduling) : this.jobService.scheduleJobRequests(body, component),
      find: async () => {
        const starts = await this.startsOf(jobRequestIds);
        if (starts?.length === 0) return null;
        if (starts?.length !== jobRequestIds.length) return {};
        return { responseCode: RESPONSE_CODE.SUCCESS, start: Math.min(...starts) };
      },
    });
  }

  unschedule({ jobRequestIds }: JobRequestGroup, component = '') {
    return this.errands.run({
      subject: `unschedule requests ${jobRequestIds.join()}`,
      wish: null,
      place: APPOINTMENTS,
      send: () => this.jobService.unscheduleJobRequests({ jobRequestIds }, component),
      find: async () => {
        const starts = await this.startsOf(jobRequestIds);
        if (starts?.length === jobRequestIds.length) return null;
        return starts?.length === 0 ? { responseCode: RESPONSE_CODE.SUCCESS } : {};
      },
    });
  }

  /** Whether it is certain that none of the group is an appointment. */
  async isFree({ jobRequestIds }: JobRequestGroup): Promise<boolean> {
    return (await this.startsOf(jobRequestIds))?.length === 0;
  }

  /** The starts of the appointments that the requests have become. */
  private async startsOf(jobRequestIds: readonly number[]): Promise<readonly number[] | null> {
    const { id: userId = 0, master } = this.userService.getCurrentUserData();
    const statuses = [NEW, SCHEDULING, SCHEDULED, ENROUTE, WORKING, HOLD];
    const search = { statuses, userId, masterUserId: master ? userId : 0 };
    const reply = await replyOf(this.userService.getAllJobs(search));
    if (!isDone(reply)) return null;
    return (reply.jobs ?? [])
      .filter(({ jobRequestId }) => jobRequestIds.includes(jobRequestId))
      .map(({ startDate }) => timestampFromDate(startDate));
  }
}
