import { inject, Service } from '@angular/core';
import { map, Observable } from 'rxjs';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import type { ApiResponse } from '../../core/requests/api-response';
import { AskOnce } from '../../core/requests/ask-once';
import { done, Outcome } from '../../core/requests/outcome';
import type { BulkResult } from '../../core/user/user-requests';
import { UserService } from '../../core/user/user.service';
import { withPatience } from '../../platform/patience';
import type { JobRequestPayload } from '../cart/job-request-payload';
import { BookedRequest, BookingNote, FormerRequests, BookingNotes } from './booking-notes';

export const BOOKINGS = 'your appointments and quotes';

const QUOTES = 'your request for quotes';

const { SUCCESS, PARTIAL_SUCCESS } = RESPONSE_CODE;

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
  readonly former?: FormerRequests;
  readonly send: () => Observable<Answer & ApiResponse>;
  /** Makes a reply from the requests that were found in the backend's records, if the real reply is lost. */
  readonly answer: (requests: readonly BookedRequest[]) => Answer;
}

/**
 * Sends bookings to the backend. Before each one it stores a note, with which the booking can be found if the reply is
 * lost. The caller removes the note once the customer has read the result.
 */
@Service()
export class SentBookings {
  private readonly userService = inject(UserService);
  private readonly askOnce = inject(AskOnce);
  private readonly notes = inject(BookingNotes);
  private readonly underWay = new Set<string>();

  isSending(cartId: string): boolean {
    return this.underWay.has(cartId);
  }

  send(
    booking: JobRequestPayload,
    cartId: string,
    former?: FormerRequests,
  ): Promise<Outcome<Partial<BookedRequest>>> {
    return this.ask<Partial<BookedRequest>>({
      what: 'your booking',
      cartId,
      isBulk: false,
      vehicleIds: idsOf([booking]),
      former,
      send: () =>
        this.userService.createJobRequest(booking).pipe(
          // A reply without the id doesn't help: the booking has to be looked up.
          map((reply) => (reply.jobRequestId ? reply : { ...reply, responseCode: PARTIAL_SUCCESS })),
        ),
      answer: ([request]) => request,
    });
  }

  /** Sends one request for each vehicle, and answers their results. Results that can't be found are left out. */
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
        this.userService.createJobRequests(bookings, false, component).pipe(
          map((reply) => {
            const { responseCode, addJobRequestResults: results = [] } = reply;
            const resultOf = new Map(results.map((one) => [one.vehicleId, one]));
            const addJobRequestResults = bookings.map(
              ({ vehicleId }) => resultOf.get(vehicleId) ?? { vehicleId, responseCode },
            );
            // The reply to a partial success names each vehicle's result. A vehicle without one has to be looked up.
            const isOpen = addJobRequestResults.some((one) => one.responseCode === PARTIAL_SUCCESS);
            return { ...reply, addJobRequestResults, responseCode: isOpen ? PARTIAL_SUCCESS : SUCCESS };
          }),
        ),
      answer: (requests) => ({ addJobRequestResults: requests.map(asTaken) }),
    });
    return outcome.is === 'done' ? done(outcome.answer.addJobRequestResults ?? []) : outcome;
  }

  /** Finds the results of what was sent before a reload; null if nothing was sent. */
  findTogether(cartId: string): Promise<Outcome<readonly BulkResult[]>> | null {
    const note = this.notes.all().find((one) => one.cartId === cartId);
    if (!note) return null;
    const look = async (isOver: boolean) => {
      const found = await this.notes.findBooked(note, isOver);
      return found?.is === 'done' ? done(found.answer.map(asTaken)) : found;
    };
    return this.askOnce.find({ what: QUOTES, place: BOOKINGS, look }, note.sentAt);
  }

  private async ask<Answer>({
    cartId,
    isBulk,
    vehicleIds,
    former = this.notes.idsOf(vehicleIds),
    send,
    answer,
    what,
  }: Outgoing<Answer>): Promise<Outcome<Answer>> {
    let note: BookingNote = { cartId, isBulk, vehicleIds, former: null, sentAt: 0 };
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
        this.notes.add(note);
        return send();
      },
      look: async (isOver) => {
        const found = await this.notes.findBooked(note, isOver);
        return found?.is === 'done' ? done(answer(found.answer)) : found;
      },
      isCostly: true,
    });
    this.underWay.delete(cartId);
    if (outcome.is === 'failed') this.notes.remove(cartId);
    return outcome;
  }
}

const asTaken = (request: BookedRequest): BulkResult => ({ ...request, responseCode: SUCCESS });

const idsOf = (bookings: readonly Booking[]) => bookings.flatMap(({ vehicleId }) => vehicleId ?? []);
