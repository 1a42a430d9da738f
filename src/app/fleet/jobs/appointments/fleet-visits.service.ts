import { computed, inject, Injectable } from '@angular/core';
import { JOB_REQUEST_STATUS, JOB_STATUS } from '../../../core/constants/jobs';
import {
  isActive,
  isJob,
  isPast,
  isUpcoming,
  Job,
  JobRequest,
  startOf,
  withProviders,
  Visit,
} from '../../../core/records/job';
import { Visits } from '../../../core/jobs/visits';
import { answerOf, isDone, replyOf } from '../../../core/requests/reply-of';
import { UserService } from '../../../core/user/user.service';
import { LoadedList } from '../../../core/utilities/loaded-list';

const { ENROUTE, WORKING, SCHEDULED, COMPLETE, HOLD } = JOB_STATUS;
const { NEW, PENDING } = JOB_REQUEST_STATUS;

/**
 * Loads the fleet's appointments, including requests that have a time but no technician yet. Each page has its own
 * instance.
 */
@Injectable()
export class FleetVisitsService {
  private readonly userService = inject(UserService);
  private readonly visits = inject(Visits);
  private readonly jobList = new LoadedList<Job>();
  private readonly requestList = new LoadedList<JobRequest>();
  private readonly jobs = this.jobList.records;
  private readonly requests = this.requestList.records;

  /** Null if the appointments have not been loaded. */
  readonly active = computed(() => latestFirst(this.jobs()?.filter(isActive)));
  readonly past = computed(() => latestFirst(this.jobs()?.filter(isPast)));
  readonly upcoming = computed(() => {
    const [jobs, requests] = [this.jobs(), this.requests()];
    const known: readonly Visit[] = [...(jobs ?? []).filter(isUpcoming), ...(requests ?? [])];
    return known.length > 0 || (jobs && requests) ? latestFirst(known) : null;
  });

  /**
   * Loads the appointments. Each list can be read as soon as it has arrived. Returns false if a list could not be
   * loaded: its former content then stays.
   */
  async load(): Promise<boolean> {
    // The page doesn't wait for the user's record, which takes long for a large fleet.
    void answerOf(this.userService.getUser());
    await this.userService.settled();
    const { id: userId = 0, master } = this.userService.user();
    const owner = { userId, masterUserId: master ? userId : 0 };
    const statuses = [ENROUTE, WORKING, SCHEDULED, COMPLETE, HOLD];
    const loaded = await Promise.all([
      this.jobList.load(() => this.findJobs({ statuses, ...owner })),
      this.requestList.load(() => this.findRequests({ statuses: [NEW, PENDING], ...owner })),
    ]);
    return !loaded.includes(false);
  }

  private async findJobs(search: object): Promise<readonly Job[] | null> {
    const reply = await replyOf(this.userService.getAllJobs(search));
    return isDone(reply) ? withProviders(reply.jobs ?? [], reply.providers ?? []) : null;
  }

  private async findRequests(search: object): Promise<readonly JobRequest[] | null> {
    const reply = await answerOf(this.userService.findJobRequestsByUserId(search));
    // A request without a time is listed as a quote.
    const booked = reply?.jobRequests?.filter(({ times }) => times?.length) ?? [];
    return reply && booked.map(withCity);
  }

  job(id: number): Job | undefined {
    return this.jobs()?.find((job) => job.id === id);
  }

  replace(changed: Visit): void {
    this.change(changed, changed);
  }

  /** Shows a visit whose price the user has just approved. That price may be newer than the list. */
  async showApproved(visit: Visit): Promise<void> {
    this.change(visit, { approved: true });
    this.change(visit, await this.visits.presentPrice(visit));
  }

  remove(visit: Visit): void {
    const isOther = ({ id }: Visit) => id !== visit.id;
    if (isJob(visit)) this.jobList.change((all) => all.filter(isOther));
    else this.requestList.change((all) => all.filter(isOther));
  }

  private change(visit: Visit, fields: Partial<Visit>): void {
    const changed = <V extends Visit>(one: V) => (one.id === visit.id ? { ...one, ...fields } : one);
    if (isJob(visit)) this.jobList.change((all) => all.map(changed));
    else this.requestList.change((all) => all.map(changed));
  }
}

/** Adds the city to a request. The backend stores it with the request's time. */
const withCity = (request: JobRequest): JobRequest => ({
  ...request,
  city: request.times?.[0]?.city ?? request.city,
});

const latestFirst = <V extends Visit>(visits: readonly V[] | null = null): readonly V[] | null =>
  visits && visits.toSorted((one, other) => (startOf(other) ?? 0) - (startOf(one) ?? 0));
