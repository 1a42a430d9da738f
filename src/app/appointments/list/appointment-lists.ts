import { inject, Injectable } from '@angular/core';
import { JOB_REQUEST_STATUS, JOB_STATUS } from '../../core/constants/jobs';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { Job, JobRequest, withProviders } from '../../core/records/job';
import { answerOf, isDone, replyOf } from '../../core/requests/reply-of';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { PagedList } from './paged-list';

const { SCHEDULED, ENROUTE, WORKING, HOLD, COMPLETE } = JOB_STATUS;
const { NEW, PENDING } = JOB_REQUEST_STATUS;

/**
 * Returns whether the browser is Internet Explorer or the Edge that was built on it. These get a simpler page, and
 * fewer entries of a list at a time.
 */
export const hasReducedLayout = () => /Edge\/|MSIE|Trident/.test(navigator.userAgent);

/** The signed-in customer's jobs and requests, as far as the page has loaded them. */
@Injectable()
export class AppointmentLists {
  private readonly userService = inject(UserService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly pageSize = hasReducedLayout() ? 1 : 10;

  readonly pending = new PagedList<JobRequest>(
    this.pageSize,
    (start, limit) => this.findJobRequests(start, limit),
    // A request that only waits for the customer to choose a time is listed as a quote.
    ({ status, times }) => status !== PENDING || !!times?.length,
  );
  readonly active = this.listOfJobs(ENROUTE, WORKING, HOLD);
  readonly past = this.listOfJobs(COMPLETE);
  readonly scheduled = this.listOfJobs(SCHEDULED);

  private listOfJobs(...statuses: readonly number[]): PagedList<Job> {
    return new PagedList(this.pageSize, (start, limit) => this.findJobs({ start, limit, statuses }));
  }

  private async findJobs(search: object): Promise<readonly Job[] | null> {
    const reply = await replyOf(this.userService.getAllJobs(search));
    if (isDone(reply)) return withProviders(reply.jobs, reply.providers);
    this.eventTrackingService.trackErrorEvent(
      'AppointmentsComponent',
      'error',
      { ...this.userService.getAllJobs, eventType: USER_EVENT_TYPE.FIND_JOBS },
      search,
      reply.responseCode,
    );
    return null;
  }

  private async findJobRequests(start: number, limit: number): Promise<readonly JobRequest[] | null> {
    const search = { statuses: [NEW, PENDING], start, limit };
    const reply = await answerOf(this.userService.findJobRequests(search, 'appointments'));
    return reply && (reply.jobRequests ?? []);
  }
}
