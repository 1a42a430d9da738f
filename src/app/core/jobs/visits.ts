import { inject, Service } from '@angular/core';
import { JOB_REQUEST_STATUS, JOB_STATUS } from '../constants/jobs';
import { isJob, Job, JobRequest, Visit } from '../records/job';
import type { Reply } from '../requests/api-response';
import { AskOnce, Wish } from '../requests/ask-once';
import { done, failed, Outcome } from '../requests/outcome';
import { countedAsDone, isDone, replyOf } from '../requests/reply-of';
import { UserService } from '../user/user.service';
import { changeSince, isAppointment, isDenied, startIn } from './job-request-state';
import { JobService, UpdatedJobRequest } from './job.service';

/** Identifies the appointment, or the request for one, that `Visits` books, changes or cancels. */
type VisitId = { readonly jobId: number } | { readonly jobRequestId: number };

export const idOf = (visit: Visit): VisitId =>
  isJob(visit) ? { jobId: visit.id } : { jobRequestId: visit.id };

/** The backend's present record: null if the backend did not answer, undefined if it knows no such record. */
type Found<Now> = Now | null | undefined;

interface Reading<Now, Answer> {
  /** Answers the outcome if there is nothing to send any more, or else null. */
  readonly before: (now: Now) => Outcome<Answer> | null;
  /** Answers what became of the request. */
  readonly look: (now: Now) => Outcome<Answer>;
}

/** The backend's reply to a change. It contains the whole record, or only the time of the change. */
interface ChangedVisit {
  readonly job?: Job;
  readonly jobRequest?: JobRequest;
  readonly fetchDate?: string;
}

/** A change that a customer makes with one press. */
export interface VisitChange extends Pick<Wish<ChangedVisit>, 'what' | 'send'> {
  /** The appointment or request as the page shows it. */
  readonly visit: Visit;
  readonly component: string;
  /**
   * True for the first request of a press. Only then the record is compared with the page's, so that nobody else's
   * change is overwritten: later on, the press itself has changed the record.
   */
  readonly isFirst: boolean;
  readonly isSaved: (now: Visit) => boolean;
}

const { NEW, PENDING, CLAIMED, CANCELLED } = JOB_REQUEST_STATUS;

/** What a fleet's manager decides about a quote. */
export type Decision = typeof CANCELLED | typeof PENDING | typeof JOB_REQUEST_STATUS.SAVED;

const APPOINTMENTS = 'your appointments';
const REQUESTS = 'your appointments and quotes';

/**
 * Books, changes and cancels appointments, and requests for one. A page may be old, so the record is loaded first. If
 * it has become something else, nothing is sent.
 */
@Service()
export class Visits {
  private readonly jobService = inject(JobService);
  private readonly userService = inject(UserService);
  private readonly askOnce = inject(AskOnce);

  /** Approves the price of an appointment. */
  approvePrice(body: { readonly jobId: number; readonly approval: object }) {
    const { jobId } = body;
    return this.askOnce.ask<object>({
      ...approving,
      record: `job ${jobId}`,
      look: async () => {
        const now = await this.find({ jobId }, '');
        return now ? wasApproved(now) : null;
      },
      send: () => this.jobService.approvePrice(body),
    });
  }

  /**
   * Approves the price of a request. If the request has a time, it becomes an appointment. If a technician has taken it
   * since the page was loaded, the price of that appointment is approved.
   */
  async approveRequest(jobRequest: JobRequest, approval: object) {
    let current = jobRequest;
    const outcome = await this.askOnce.ask<object>({
      ...approving,
      isCostly: true,
      ...this.requestReading(jobRequest.id, {
        before: (now) => {
          current = now;
          const change = changeSince(jobRequest, now);
          return change && { is: 'outdated', now: change };
        },
        look: (now) => (changeSince(jobRequest, now) === 'appointment' ? done({}) : wasApproved(now)),
      }),
      send: () => this.jobService.updateJobRequest({ approval, jobRequest: { ...current, status: NEW } }),
    });
    if (outcome.is !== 'outdated' || outcome.now !== 'appointment') return outcome;
    const [job] = (await this.appointmentsOf([jobRequest.id])) ?? [];
    return job ? this.approvePrice({ jobId: job.id, approval }) : outcome;
  }

  /**
   * Turns a quote, as it is now, into an appointment. Only the services that its list shows are booked. Without a
   * `choice`, the time also has to be the one that the list shows.
   */
  book(quote: JobRequest, choice?: Partial<JobRequest>) {
    let current = quote;
    // A quote that already had a time has become an appointment once it has the chosen time.
    const hasChosenTime = (now: JobRequest) =>
      isAppointment(now) && startIn(now) !== startIn(current) && startIn(now) === startIn(choice ?? {});
    return this.askOnce.ask<UpdatedJobRequest>({
      what: 'your booking',
      place: REQUESTS,
      isCostly: true,
      ...this.requestReading(quote.id, {
        before: (now) => {
          current = { ...quote, ...now, services: quote.services ?? now.services };
          const change = changeSince(quote, now);
          return change && !(choice && change === 'changed') ? { is: 'outdated', now: change } : null;
        },
        look: (now) =>
          changeSince(quote, now) === 'appointment' || hasChosenTime(now)
            ? done({ jobRequestId: quote.id, jobRequestStatus: NEW })
            : failed(),
      }),
      send: () =>
        this.jobService.updateJobRequest({ jobRequest: { ...current, ...choice } }).map(withItsResult),
    });
  }

  /** Deletes a quote. If it is an appointment by now, nothing is sent: to cancel that can cost a fee. */
  deleteQuote(quote: JobRequest, wording = { what: 'your request to delete the quote', place: REQUESTS }) {
    const jobRequestId = quote.id;
    return this.askOnce.ask<object>({
      ...wording,
      ...this.requestReading(jobRequestId, {
        before: (now) => {
          if (isDenied(now)) return done({});
          const change = changeSince(quote, now);
          return change === 'appointment' ? { is: 'outdated', now: change } : null;
        },
        look: (now) => (isDenied(now) ? done({}) : failed()),
      }),
      send: () => this.jobService.cancelJobRequest({ jobRequestId }),
    });
  }

  /** Denies a quote, saves it for later, or approves it. An approved quote that has a time becomes an appointment. */
  decide(quote: JobRequest, status: Decision) {
    const wording = { what: 'your decision', place: "your fleet's quotes" };
    if (status === CANCELLED) return this.deleteQuote(quote, wording);
    const jobRequestId = quote.id;
    const isDecided = (now: JobRequest) =>
      now.status === status || (status === PENDING && changeSince(quote, now) === 'appointment');
    return this.askOnce.ask<object>({
      ...wording,
      isCostly: status === PENDING,
      ...this.requestReading(jobRequestId, {
        before: (now) => {
          if (isDecided(now)) return done({});
          const change = changeSince(quote, now);
          return change && { is: 'outdated', now: change };
        },
        look: (now) => (isDecided(now) ? done({}) : failed()),
      }),
      send: () => this.jobService.updateJobRequestStatus({ jobRequestId, status }),
    });
  }

  /**
   * Cancels an appointment, but only if `isAgreed` says that the customer agrees to its present state: the cancellation
   * may cost a fee that an old list doesn't show.
   */
  cancelJob(body: { readonly jobId: number }, component: string, isAgreed: (job: Visit) => boolean) {
    const { jobId } = body;
    const find = async () => {
      const reply = await replyOf(this.jobService.getJob({ jobId }));
      return reply.responseCode ? reply.jobs?.[0] : null;
    };
    return this.askOnce.ask<object>({
      ...cancellation,
      record: `job ${jobId}`,
      ...reading(find, cancelling(JOB_STATUS.CANCELLED, isAgreed)),
      send: () => this.jobService.cancelJob(body, component).map(countedAsDone),
    });
  }

  cancelRequest(
    body: { readonly jobRequestId: number },
    component: string,
    isAgreed: (request: Visit) => boolean,
  ) {
    return this.askOnce.ask<object>({
      ...cancellation,
      ...this.requestReading(body.jobRequestId, cancelling(CANCELLED, isAgreed)),
      send: () => this.jobService.cancelJobRequest(body, component).map(countedAsDone),
    });
  }

  change({ visit, component, isFirst, isSaved, ...wish }: VisitChange) {
    const asSaved = (now: Visit) => done(isJob(now) ? { job: now } : { jobRequest: now });
    const { before, look } = reading<Visit, ChangedVisit>(() => this.find(idOf(visit), component), {
      before: (now) => {
        const { CANCELLED: cancelled } = isJob(now) ? JOB_STATUS : JOB_REQUEST_STATUS;
        if (now.status === cancelled) return { is: 'outdated', now: 'deleted' };
        if (isJob(now) !== isJob(visit)) return { is: 'outdated', now: 'appointment' };
        if (now.updateDate === visit.updateDate) return null;
        // The change of an earlier press may have arrived late.
        return isSaved(now) ? asSaved(now) : { is: 'outdated', now: 'changed' };
      },
      look: (now) => (isSaved(now) ? asSaved(now) : failed()),
    });
    return this.askOnce.ask<ChangedVisit>({
      place: APPOINTMENTS,
      record: isJob(visit) ? `job ${visit.id}` : `request ${visit.id}`,
      isCostly: true,
      ...(isFirst && { before }),
      look,
      ...wish,
    });
  }

  /** Answers the record as it is now. For a request that a technician has taken, it answers the appointment. */
  async find(id: VisitId, component: string): Promise<Found<Visit>> {
    if ('jobId' in id) {
      const reply = await replyOf(this.userService.getAllJobs(id, component));
      return isDone(reply) ? reply.jobs?.[0] : null;
    }
    const request = await this.request(id.jobRequestId);
    if (request?.status !== CLAIMED) return request;
    const jobs = await this.appointmentsOf([request.id]);
    return jobs && jobs[0];
  }

  /** Answers the open appointments that these requests have become, or null if they could not be loaded. */
  async appointmentsOf(jobRequestIds: readonly number[]): Promise<readonly Job[] | null> {
    const { id: userId = 0, master } = this.userService.getCurrentUserData();
    const { NEW, SCHEDULING, SCHEDULED, ENROUTE, WORKING, HOLD } = JOB_STATUS;
    const statuses = [NEW, SCHEDULING, SCHEDULED, ENROUTE, WORKING, HOLD];
    const search = { statuses, userId, masterUserId: master ? userId : 0 };
    const reply = await replyOf(this.userService.getAllJobs(search));
    if (!isDone(reply)) return null;
    return (reply.jobs ?? []).filter(({ jobRequestId }) => jobRequestIds.includes(jobRequestId));
  }

  private async request(jobRequestId: number): Promise<Found<JobRequest>> {
    const reply = await replyOf(this.jobService.getJobRequest({ jobRequestId }));
    return reply.responseCode ? reply.jobRequest : null;
  }

  private requestReading<Answer>(id: number, judge: Reading<JobRequest, Answer>) {
    return { record: `request ${id}`, ...reading(() => this.request(id), judge) };
  }
}

/**
 * Loads the record before a request, and again if the reply is lost. If the user may not see the record, the request is
 * sent all the same. If the backend doesn't answer, nothing is sent.
 */
export function reading<Now, Answer>(
  find: () => Promise<Found<Now>>,
  { before, look }: Reading<Now, Answer>,
): Pick<Wish<Answer>, 'before' | 'look'> {
  return {
    before: async () => {
      const now = await find();
      if (now === null) return failed();
      return now ? before(now) : null;
    },
    look: async () => {
      const now = await find();
      return now ? look(now) : null;
    },
  };
}

const approving = { what: 'your approval', place: APPOINTMENTS };
const wasApproved = ({ approved }: Visit) => (approved ? done({}) : failed());

const cancellation = { what: 'your cancellation', place: APPOINTMENTS, isCostly: true } as const;

/** Nothing is sent for what is cancelled already: a second cancellation could cost a second fee. */
const cancelling = <Now extends Visit>(
  status: number,
  isAgreed: (now: Now) => boolean,
): Reading<Now, object> => ({
  before: (now) => {
    if (now.status === status) return { is: 'outdated', now: 'deleted' };
    return isAgreed(now) ? null : { is: 'outdated', now: 'changed' };
  },
  look: (now) => (now.status === status ? done({}) : failed()),
});

/** A partial success counts as a success if the reply says what became of the request, or which details are missing. */
function withItsResult(reply: Reply<UpdatedJobRequest>): Reply<UpdatedJobRequest> {
  const { jobRequestStatus, status = {} } = reply;
  const saysResult = jobRequestStatus === NEW || Object.values(status).includes(true);
  return saysResult ? countedAsDone(reply) : reply;
}
