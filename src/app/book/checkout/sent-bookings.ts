import { inject, Service } from '@angular/core';
import { JOB_REQUEST_STATUS, JOB_STATUS } from '../../core/constants/jobs';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { isAppointment } from '../../core/jobs/job-request-state';
import { isJob, startOf, Visit } from '../../core/records/job';
import type { ApiResponse } from '../../core/requests/api-response';
import { AskOnce } from '../../core/requests/ask-once';
import type { Call } from '../../core/requests/call';
import { lookForAll } from '../../core/requests/look-for-all';
import { done, Outcome } from '../../core/requests/outcome';
import { answerOf } from '../../core/requests/reply-of';
import type { BulkResult } from '../../core/user/user-requests';
import { UserService } from '../../core/user/user.service';
import { HOUR, timestampFromDate } from '../../core/utilities/dates';
import { UtilitiesService } from '../../core/utilities/utilities.service';
import { withPatience } from '../../platform/patience';
import type { JobRequestPayload } from '../cart/job-request-payload';

export const BOOKINGS = 'your appointments and quotes';

const QUOTES = 'your request for quotes';

const NOTES = 'sentBookings';

const { SUCCESS, PARTIAL_SUCCESS } = RESPONSE_CODE;

const { SCHEDULED, ENROUTE } = JOB_STATUS;
const { NEW, PENDING, PRICING, PENDING_APPROVAL } = JOB_REQUEST_STATUS;

/**
 * A booking that was sent. It has no id before the backend answers, so this note helps to find it if the reply is lost.
 * The note is removed once the customer has read what became of the booking.
 */
export interface BookingNote {
  readonly cartId: string;
  /** A fleet has asked for several quotes at once. They are shown on the fleet's own page. */
  readonly isBulk: boolean;
  readonly vehicleIds: readonly number[];
  /** The ids of the requests that the vehicles had before; null if these could not be loaded. */
  readonly former: FormerRequests;
  /** When the appointment starts, in milliseconds. Missing if the customer chooses a time later. */
  readonly start?: number;
  readonly sentAt: number;
}

/** What the backend has made of a vehicle's booking. */
export interface BookedRequest {
  readonly vehicleId?: number;
  readonly jobRequestId: number;
  readonly jobRequestStatus: number;
  readonly isAppointment: boolean;
  readonly start?: number;
}

/** The ids of the requests that vehicles have; null if they could not be loaded. */
export type FormerRequests = readonly number[] | null;

/** What `SentBookings` sends to the backend for one vehicle. */
interface Booking {
  readonly vehicleId?: number;
}

/** Bookings that are about to be sent. */
interface Outgoing<Answer> {
  readonly what: string;
  readonly cartId: string;
  readonly isBulk: boolean;
  readonly vehicleIds: readonly number[];
  readonly former?: Promise<FormerRequests>;
  readonly start?: number;
  readonly send: () => Call<Answer & ApiResponse>;
  /** Makes a reply from the requests that were found in the backend's records, if the real reply is lost. */
  readonly answer: (requests: readonly BookedRequest[]) => Answer;
}

/**
 * Sends bookings to the backend, and finds them among the customer's appointments and quotes when the reply is lost.
 * For that it stores a note before each booking, until the customer has read what became of it.
 */
@Service()
export class SentBookings {
  private readonly userService = inject(UserService);
  private readonly askOnce = inject(AskOnce);
  private readonly utilitiesService = inject(UtilitiesService);
  private readonly underWay = new Set<string>();

  isSending(cartId: string): boolean {
    return this.underWay.has(cartId);
  }

  send(
    booking: JobRequestPayload,
    cartId: string,
    former?: Promise<FormerRequests>,
  ): Promise<Outcome<Partial<BookedRequest>>> {
    return this.ask<Partial<BookedRequest>>({
      what: 'your booking',
      cartId,
      isBulk: false,
      vehicleIds: idsOf([booking]),
      former,
      start: booking.times?.[0] && timestampFromDate(booking.times[0].startDate),
      send: () =>
        this.userService
          .createJobRequest(booking)
          // A reply without the id doesn't help: the booking has to be looked up.
          .map((reply) => (reply.jobRequestId ? reply : { ...reply, responseCode: PARTIAL_SUCCESS })),
      answer: ([request]) => request,
    });
  }

  /** Sends one request for each vehicle, and returns their results. Results that can't be found are left out. */
  async sendTogether(
    bookings: readonly Booking[],
    cartId: string,
    component: string,
  ): Promise<Outcome<readonly BulkResult[]>> {
    const outcome = await this.ask<{ readonly addJobRequestResults?: readonly BulkResult[] }>({
      what: QUOTES,
      cartId,
      isBulk: true,
      vehicleIds: idsOf(bookings),
      send: () =>
        this.userService.createJobRequests(bookings, false, component).map((reply) => {
          const { responseCode, addJobRequestResults: results = [] } = reply;
          const resultOf = new Map(results.map((one) => [one.vehicleId, one]));
          const addJobRequestResults = bookings.map(
            ({ vehicleId }) => resultOf.get(vehicleId) ?? { vehicleId, responseCode },
          );
          // The reply to a partial success names each vehicle's result. A vehicle without one has to be looked up.
          const isOpen = addJobRequestResults.some((one) => one.responseCode === PARTIAL_SUCCESS);
          return { ...reply, addJobRequestResults, responseCode: isOpen ? PARTIAL_SUCCESS : SUCCESS };
        }),
      answer: (requests) => ({ addJobRequestResults: requests.map(asTaken) }),
    });
    return outcome.is === 'done' ? done(outcome.answer.addJobRequestResults ?? []) : outcome;
  }

  /** Finds the results of what was sent before a reload; null if nothing was sent. */
  findTogether(cartId: string): Promise<Outcome<readonly BulkResult[]>> | null {
    const note = this.notes().find((one) => one.cartId === cartId);
    if (!note) return null;
    const look = async (isOver: boolean) => {
      const found = await this.find(note, isOver);
      return found?.is === 'done' ? done(found.answer.map(asTaken)) : found;
    };
    return this.askOnce.find({ what: QUOTES, place: BOOKINGS, look }, note.sentAt);
  }

  private async ask<Answer>({
    cartId,
    isBulk,
    vehicleIds,
    former = this.requestIdsOf(vehicleIds),
    start,
    send,
    answer,
    what,
  }: Outgoing<Answer>): Promise<Outcome<Answer>> {
    let note: BookingNote = { cartId, isBulk, vehicleIds, former: null, start, sentAt: 0 };
    this.underWay.add(cartId);
    const outcome = await this.askOnce.ask<Answer>({
      what,
      place: BOOKINGS,
      before: async () => {
        note = { ...note, former: await withPatience(former) };
        return null;
      },
      send: () => {
        note = { ...note, sentAt: Date.now() };
        this.add(note);
        return send();
      },
      look: async (isOver) => {
        const found = await this.find(note, isOver);
        return found?.is === 'done' ? done(answer(found.answer)) : found;
      },
      isCostly: true,
    });
    this.underWay.delete(cartId);
    if (outcome.is === 'failed') this.settle(cartId);
    return outcome;
  }

  /** Leaves out notes that are older than a day: by then the customer has seen the appointment or the quote. */
  notes(): readonly BookingNote[] {
    const notes = this.utilitiesService.getRecord<readonly BookingNote[]>(NOTES) ?? [];
    return notes.filter(({ sentAt }) => Date.now() - sentAt < 24 * HOUR);
  }

  private add(note: BookingNote): void {
    this.settle(note.cartId);
    this.utilitiesService.setRecord(NOTES, [...this.notes(), note]);
  }

  /** To be called when the customer has read what became of the booking. */
  settle(id: string): void {
    const others = this.notes().filter(({ cartId }) => cartId !== id);
    if (others.length > 0) this.utilitiesService.setRecord(NOTES, others);
    else this.utilitiesService.removeLocal(NOTES);
  }

  /** Returns the ids of all requests for the vehicles, including those that have become appointments. */
  async requestIdsOf(vehicleIds: readonly number[]): Promise<FormerRequests> {
    return (await this.requestsFor(vehicleIds))?.map(({ jobRequestId }) => jobRequestId) ?? null;
  }

  /** Returns the requests that the backend has added for this booking. Before `isOver`, more of them may follow. */
  async find(
    { vehicleIds, former, start }: BookingNote,
    isOver: boolean,
  ): Promise<Outcome<readonly BookedRequest[]> | null> {
    let added: readonly BookedRequest[] = [];
    const findMissing = async () => {
      const requests = await this.requestsFor(vehicleIds);
      if (!requests) return null;
      // A car has only one appointment at a time. So the start names the booking even if the former requests are unknown.
      added = requests.filter((one) =>
        former ? !former.includes(one.jobRequestId) : !!start && one.start === start,
      );
      const missing = vehicleIds.filter((id) => !added.some(({ vehicleId }) => vehicleId === id));
      return former || missing.length === 0 ? missing : null;
    };
    const outcome = await lookForAll(vehicleIds, findMissing, isOver);
    return outcome?.is === 'done' ? done(added) : outcome;
  }

  /** For several vehicles it loads the requests of the whole account. */
  private async requestsFor(vehicleIds: readonly number[]): Promise<readonly BookedRequest[] | null> {
    const { id: userId = 0, master } = this.userService.user();
    const [vehicleId, ...others] = vehicleIds;
    const whose = others.length > 0 ? { userId, masterUserId: master ? userId : 0 } : { vehicleId };
    const [requests, jobs] = await Promise.all([
      answerOf(
        this.userService.findJobRequests({ ...whose, statuses: [NEW, PENDING, PRICING, PENDING_APPROVAL] }),
      ),
      answerOf(this.userService.getAllJobs({ ...whose, statuses: [SCHEDULED, ENROUTE] })),
    ]);
    if (!requests || !jobs) return null;
    return [...(jobs.jobs ?? []), ...(requests.jobRequests ?? [])]
      .map(toBookedRequest)
      .filter((request) => vehicleIds.includes(request.vehicleId ?? 0));
  }
}

const asTaken = (request: BookedRequest): BulkResult => ({ ...request, responseCode: SUCCESS });

const idsOf = (bookings: readonly Booking[]) => bookings.flatMap(({ vehicleId }) => vehicleId ?? []);

const toBookedRequest = (visit: Visit): BookedRequest => ({
  vehicleId: visit.vehicleId,
  start: startOf(visit),
  ...(isJob(visit)
    ? { jobRequestId: visit.jobRequestId, jobRequestStatus: NEW, isAppointment: true }
    : { jobRequestId: visit.id, jobRequestStatus: visit.status, isAppointment: isAppointment(visit) }),
});
