import { inject, Service } from '@angular/core';
import { JOB_REQUEST_STATUS, JOB_STATUS } from '../constants/jobs';
import { RESPONSE_CODE } from '../constants/response-code';
import { isJob, Job, JobRequest, Visit } from '../records/job';
import type { Quote } from '../records/quote';
import type { ApiResponse, Reply } from '../requests/api-response';
import { AskOnce, Wish } from '../requests/ask-once';
import { done, failed, OutdatedBy, Outcome } from '../requests/outcome';
import { answerOf, countedAsDone, isDone, replyOf } from '../requests/reply-of';
import { UserService } from '../user/user.service';
import {
  bookedChangeSince,
  changeSince,
  isAppointment,
  isCancelled,
  isDenied,
  startIn,
} from './job-request-state';
import { JobService, QuoteOf, UpdatedJobRequest } from './job.service';
import { hasSamePrice, pricesOf, VisitTerms } from './terms';

/** Identifies the appointment, or the request for one, that `Visits` books, changes or cancels. */
type VisitId = { readonly jobId: number } | { readonly jobRequestId: number };

export const idOf = (visit: Visit): VisitId =>
  isJob(visit) ? { jobId: visit.id } : { jobRequestId: visit.id };

/** The backend's present record: null if it could not be loaded, undefined if the backend has none for this user. */
type Found<Now> = Now | null | undefined;

/** A price that a page has got from the backend, and what it asked for. Other pages show the price of the record. */
export interface SeenPrice {
  readonly of: QuoteOf;
  readonly quote: Pick<Quote, 'total' | 'details'>;
}

/** If people would see something else now, the present record and its price come with the outcome. */
export type VisitOutcome<Answer = object, Now = Visit> =
  | Exclude<Outcome<Answer>, { is: 'outdated' }>
  | { readonly is: 'outdated'; readonly now: 'appointment' | 'deleted' }
  | { readonly is: 'outdated'; readonly now: 'changed'; readonly visit: Now; readonly quote?: Quote };

/** Something that a person has decided about a visit. */
interface VisitWish<Answer, Now extends Visit> extends Pick<Wish<Answer>, 'what' | 'place' | 'isCostly'> {
  /** The record as the person sees it. */
  readonly shown: Now;
  readonly price?: SeenPrice;
  readonly find: () => Promise<Found<Now>>;
  /** Compares the record that the person sees with the present one. */
  readonly compare: (shown: Now & VisitTerms, now: Now & VisitTerms) => OutdatedBy | null;
  /** Returns what became of the request. */
  readonly look: (now: Now, former: Now) => Outcome<Answer>;
  /** It does no harm if somebody has done the same before. */
  readonly mayBeDone?: boolean;
  /** An earlier request of the same press has already compared the record, and then changed it. */
  readonly isFollowUp?: boolean;
  /** Gets the present record. */
  readonly send: (now: Now) => ReturnType<Wish<Answer>['send']>;
}

/** The backend's reply to a change. It contains the whole record, or only the time of the change. */
interface ChangedVisit {
  readonly job?: Job;
  readonly jobRequest?: JobRequest;
  readonly fetchDate?: string;
}

/** A change that a customer makes with one press. */
export interface VisitChange extends Pick<VisitWish<ChangedVisit, Visit>, 'what' | 'shown' | 'send'> {
  readonly component: string;
  /**
   * True for the first request of a press. Only then the record is compared with the page's: later on, the press itself
   * has changed the record.
   */
  readonly isFirst: boolean;
  readonly isSaved: (now: Visit) => boolean;
}

/** Why a customer cancels an appointment. */
export interface Cancellation {
  readonly reasonCode: number | null;
  readonly reason?: string;
  readonly notes: string | null;
}

const { NEW, PENDING, CLAIMED, CANCELLED } = JOB_REQUEST_STATUS;

/** What a fleet's manager decides about a quote. */
export type Decision = typeof CANCELLED | typeof PENDING | typeof JOB_REQUEST_STATUS.SAVED;

const APPOINTMENTS = 'your appointments';
const REQUESTS = 'your appointments and quotes';

/**
 * Books, changes, approves and cancels appointments, and requests for one. Pages may be old, so the record is loaded
 * first. Nothing is sent if the person would see another status, time, place or price now.
 */
@Service()
export class Visits {
  private readonly jobService = inject(JobService);
  private readonly userService = inject(UserService);
  private readonly askOnce = inject(AskOnce);

  /**
   * Approves the price of an appointment, or of a request for one. With a time, such a request becomes an appointment.
   */
  approvePrice(shown: Visit, approval: object, price?: SeenPrice) {
    return this.ask<object, Visit>({
      what: 'your approval',
      place: APPOINTMENTS,
      isCostly: true,
      shown,
      price,
      find: () => this.find(idOf(shown), ''),
      compare: bookedChangeSince,
      look: (now) => (now.approved ? done({}) : failed()),
      mayBeDone: true,
      send: (now) =>
        isJob(now)
          ? this.jobService.approvePrice({ approval, jobId: now.id })
          : this.jobService.updateJobRequest({ approval, jobRequest: { ...now, status: NEW } }),
    });
  }

  /**
   * Turns a quote, as it is now, into an appointment. Only the services that its page shows are booked. What is in the
   * `choice` is the customer's own, so it may differ from the record.
   */
  book(quote: JobRequest, choice: Partial<JobRequest> = {}, price?: SeenPrice) {
    // A quote that already had a time has become an appointment once it has the chosen time.
    const hasChosenTime = (now: JobRequest, former: JobRequest) =>
      isAppointment(now) && startIn(now) !== startIn(former) && startIn(now) === startIn(choice);
    return this.ask<UpdatedJobRequest, JobRequest>({
      what: 'your booking',
      place: REQUESTS,
      isCostly: true,
      shown: quote,
      price,
      find: () => this.request(quote.id),
      compare: (shown, now) => changeSince(shown, now, choice),
      look: (now, former) =>
        changeSince(quote, now) === 'appointment' || hasChosenTime(now, former)
          ? done({
              jobRequestId: quote.id,
              jobRequestStatus: NEW,
              // Lists and single records may each tell a price in their own way, so only a new one counts.
              ...(!hasSamePrice(former, now) && { jobRequest: now }),
            })
          : failed(),
      send: (now) => {
        const services = quote.services ?? now.services;
        return this.jobService
          .updateJobRequest({ jobRequest: { ...quote, ...now, services, ...choice } })
          .map(withItsResult);
      },
    });
  }

  /** Deletes a quote. If it is an appointment by now, nothing is sent: to cancel that can cost a fee. */
  deleteQuote(quote: JobRequest, wording = { what: 'your request to delete the quote', place: REQUESTS }) {
    return this.ask<object, JobRequest>({
      ...wording,
      shown: quote,
      find: () => this.request(quote.id),
      compare: changeSince,
      look: (now) => (isDenied(now) ? done({}) : failed()),
      mayBeDone: true,
      send: () => this.jobService.cancelJobRequest({ jobRequestId: quote.id }),
    });
  }

  /** Denies a quote, saves it for later, or approves it. An approved quote that has a time becomes an appointment. */
  decide(quote: JobRequest, status: Decision) {
    const wording = { what: 'your decision', place: "your fleet's quotes" };
    if (status === CANCELLED) return this.deleteQuote(quote, wording);
    const isDecided = (now: JobRequest) =>
      now.status === status || (status === PENDING && changeSince(quote, now) === 'appointment');
    return this.ask<object, JobRequest>({
      ...wording,
      isCostly: status === PENDING,
      shown: quote,
      find: () => this.request(quote.id),
      compare: changeSince,
      look: (now) => (isDecided(now) ? done({}) : failed()),
      mayBeDone: true,
      send: () => this.jobService.updateJobRequestStatus({ jobRequestId: quote.id, status }),
    });
  }

  /**
   * Cancels an appointment, or a request for one. Nothing is sent if `isAgreed` says that the customer has not agreed to
   * the present record: the cancellation may cost a fee that the page doesn't show yet.
   */
  cancel(shown: Visit, reason: Cancellation, component: string, isAgreed: (now: Visit) => boolean) {
    const findJob = async (jobId: number) => {
      const reply = await replyOf(this.jobService.getJob({ jobId }));
      return found(reply, reply.jobs?.[0]);
    };
    return this.ask<object, Visit>({
      what: 'your cancellation',
      place: APPOINTMENTS,
      isCostly: true,
      shown,
      find: () => (isJob(shown) ? findJob(shown.id) : this.find(idOf(shown), component)),
      compare: (one, other) => bookedChangeSince(one, other) ?? (isAgreed(other) ? null : 'changed'),
      // A second cancellation could cost a second fee, so one that somebody else has made doesn't count as done before.
      look: (now) => (isCancelled(now) ? done({}) : failed()),
      send: (now) =>
        (isJob(now)
          ? this.jobService.cancelJob({ jobId: now.id, ...reason }, component)
          : this.jobService.cancelJobRequest({ jobRequestId: now.id, ...reason }, component)
        ).map(countedAsDone),
    });
  }

  /**
   * Changes an appointment, or a request for one. The change goes on the present record, so what others have changed
   * about it otherwise stays.
   */
  change({ shown, component, isFirst, isSaved, ...wish }: VisitChange) {
    return this.ask<ChangedVisit, Visit>({
      ...wish,
      place: APPOINTMENTS,
      isCostly: true,
      isFollowUp: !isFirst,
      shown,
      find: () => this.find(idOf(shown), component),
      // A request and the appointment that it becomes are changed in different ways.
      compare: (one, other) =>
        bookedChangeSince(one, other) ?? (isJob(one) === isJob(other) ? null : 'appointment'),
      // The change of an earlier press may have arrived late.
      look: (now) => (isSaved(now) ? done(isJob(now) ? { job: now } : { jobRequest: now }) : failed()),
      mayBeDone: true,
    });
  }

  /**
   * Returns the record as it is now. For a request that a technician has taken, it returns the appointment, unless that
   * is over.
   */
  async find(id: VisitId, component: string): Promise<Found<Visit>> {
    if ('jobId' in id) {
      const reply = await replyOf(this.userService.getAllJobs(id, component));
      return found(reply, reply.jobs?.[0]);
    }
    const request = await this.request(id.jobRequestId);
    if (request?.status !== CLAIMED) return request;
    const jobs = await this.appointmentsOf([request.id]);
    return jobs && (jobs[0] ?? request);
  }

  /** Returns the open appointments that these requests have become, or null if they could not be loaded. */
  async appointmentsOf(jobRequestIds: readonly number[]): Promise<readonly Job[] | null> {
    const { NEW, SCHEDULING, SCHEDULED, ENROUTE, WORKING, HOLD } = JOB_STATUS;
    const statuses = [NEW, SCHEDULING, SCHEDULED, ENROUTE, WORKING, HOLD];
    const reply = await replyOf(this.userService.getAllJobs({ statuses, ...this.owner() }));
    if (!isDone(reply)) return null;
    return (reply.jobs ?? []).filter(({ jobRequestId }) => jobRequestIds.includes(jobRequestId));
  }

  /**
   * Returns quotes as they are now, with what has become of each since the page showed it, or null if they could not be
   * loaded. Their time and place are being chosen, so these don't count.
   */
  async presentQuotes(quotes: readonly JobRequest[]) {
    const chosen = { times: [], locationId: 0, address: undefined };
    const present = await Promise.all(
      quotes.map(async (shown) => {
        const found = await this.request(shown.id);
        if (found === null) return null;
        const now = { ...shown, ...found };
        const compare = (one: JobRequest, other: JobRequest) => changeSince(one, other, chosen);
        return { now, change: await this.changeOf({ shown, compare }, now) };
      }),
    );
    return present.includes(null) ? null : present.flatMap((one) => one ?? []);
  }

  /** Returns the present price of a visit, as lists contain it. Without an answer it is the given one. */
  async presentPrice(visit: Visit): Promise<Pick<Visit, 'total' | 'customerTotal'>> {
    const { total, customerTotal } = (await this.listed(visit)) ?? visit;
    return { total, customerTotal };
  }

  /** Sends a request about a visit, unless the person would see something else now than on the page. */
  private async ask<Answer, Now extends Visit>(
    wish: VisitWish<Answer, Now>,
  ): Promise<VisitOutcome<Answer, Now>> {
    const { shown, price, find, look, mayBeDone, isFollowUp, send, compare: _, ...others } = wish;
    let current = shown;
    let quote: Quote | null | undefined;
    const before = async (): Promise<Outcome<Answer> | null> => {
      const [now, present] = await Promise.all([
        find(),
        price && answerOf(this.jobService.getQuote(price.of)),
      ]);
      if (now === null || present === null) return failed();
      // If the user may not see the record, only the backend can say whether the request is right.
      current = now ?? shown;
      quote = present;
      const earlier = mayBeDone && look(current, shown);
      if (earlier && earlier.is === 'done') return earlier;
      const change = await this.changeOf(wish, current, quote);
      return change && { is: 'outdated', now: change };
    };
    const outcome = await this.askOnce.ask<Answer>({
      ...others,
      record: isJob(shown) ? `job ${shown.id}` : `request ${shown.id}`,
      ...(!isFollowUp && { before }),
      look: async () => {
        const now = await find();
        return now ? look(now, current) : null;
      },
      send: () => send(current),
    });
    if (outcome.is !== 'outdated') return outcome;
    const { is, now } = outcome;
    return now === 'changed' ? { is, now, visit: current, quote: quote ?? undefined } : { is, now };
  }

  private async changeOf<Now extends Visit>(
    { shown, price, compare }: Pick<VisitWish<unknown, Now>, 'shown' | 'price' | 'compare'>,
    now: Now,
    quote?: Quote,
  ): Promise<OutdatedBy | null> {
    if (price && quote)
      return compare({ ...shown, ...pricesOf(price.quote) }, { ...now, ...pricesOf(quote) });
    const change = compare(shown, now);
    if (change !== 'changed' || hasSamePrice(shown, now)) return change;
    // Lists, single records and the job that a request has become may each tell a price in their own way: rounded, or
    // without a tax. So it has changed only if it has where the person has seen it.
    const listed = isJob(shown) === isJob(now) ? await this.listed(shown) : shown;
    return listed
      ? compare(shown, { ...now, total: listed.total, customerTotal: listed.customerTotal })
      : change;
  }

  /** Returns the present record as lists contain it. */
  private async listed(visit: Visit): Promise<Visit | undefined> {
    if (isJob(visit)) return (await answerOf(this.userService.getAllJobs({ jobId: visit.id })))?.jobs?.[0];
    const search = { statuses: [visit.status], ...this.owner() };
    const reply = await answerOf(this.userService.findJobRequestsByUserId(search));
    return reply?.jobRequests?.find(({ id }) => id === visit.id);
  }

  private owner() {
    const { id: userId = 0, master } = this.userService.getCurrentUserData();
    return { userId, masterUserId: master ? userId : 0 };
  }

  private async request(jobRequestId: number): Promise<Found<JobRequest>> {
    const reply = await replyOf(this.jobService.getJobRequest({ jobRequestId }));
    return found(reply, reply.jobRequest);
  }
}

/** Only a reply that says so means that there is no such record. Otherwise nothing is known. */
function found<Now>(reply: Partial<ApiResponse>, now: Now | undefined): Found<Now> {
  if (isDone(reply) && now) return now;
  const { SUCCESS, INVALID_VALUE, ACCESS_DENIED } = RESPONSE_CODE;
  const saysSo = [SUCCESS, INVALID_VALUE, ACCESS_DENIED].some((code) => code === reply.responseCode);
  return saysSo ? undefined : null;
}

interface Reading<Now, Answer> {
  /** Returns the outcome if there is nothing to send any more, or else null. */
  readonly before: (now: Now) => Outcome<Answer> | null;
  /** Returns what became of the request. */
  readonly look: (now: Now) => Outcome<Answer>;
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

/** A partial success counts as a success if the reply says what became of the request, or which details are missing. */
function withItsResult(reply: Reply<UpdatedJobRequest>): Reply<UpdatedJobRequest> {
  const { jobRequestStatus, status = {} } = reply;
  const saysResult = jobRequestStatus === NEW || Object.values(status).includes(true);
  return saysResult ? countedAsDone(reply) : reply;
}
