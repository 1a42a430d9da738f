import { inject, Service } from '@angular/core';
import { JOB_REQUEST_STATUS } from '../core/constants/jobs';
import { RESPONSE_CODE } from '../core/constants/response-code';
import { isJob } from '../core/records/job';
import type { ApiResponse, Reply } from '../core/requests/api-response';
import { Errands, Found, Trace, unknownOutcome } from '../core/requests/errands';
import { replyOf } from '../core/requests/reply-of';
import { SentErrand, SentErrands } from '../core/requests/sent-errands';
import { AuthService } from '../core/session/auth.service';
import type { BulkResult } from '../core/user/user-requests';
import { UserService } from '../core/user/user.service';
import { withPatience } from '../core/utilities/patience';
import {
  Booking,
  BookingSearchService,
  BookingWish,
  requestIdOf,
  wishOf,
} from './booking/booking-search.service';
import type { JobRequestPayload } from './cart/job-request-payload';

export type BookingReply = Partial<Reply<{ jobRequestId: number; jobRequestStatus: number }>>;

/** What a booking has become that nobody had heard of any more, or that this can't be found out. */
export type Rediscovery = 'appointment' | 'quote' | 'unknown';

type BookingTrace = Trace<ApiResponse & BookingReply, BookingWish>;

/** A booking that is about to be sent. */
interface Outgoing<B extends Booking> {
  readonly booking: B;
  readonly trace: BookingTrace;
}

const PREFIX = 'book vehicle ';
const PLACE = 'your appointments and quotes';
export const NOT_KNOWN = unknownOutcome(PLACE);

/**
 * Sends bookings, each only once; one vehicle's is a batch of one. What was changed since takes the place of what the
 * same cart has booked before.
 */
@Service()
export class BookingSenderService {
  private readonly userService = inject(UserService);
  private readonly authService = inject(AuthService);
  private readonly errands = inject(Errands);
  private readonly sentErrands = inject(SentErrands);
  private readonly search = inject(BookingSearchService);
  /** The carts that this tab is sending. */
  private readonly underWay = new Set<string>();

  /** Whether it is still open what became of what the cart has sent. */
  wasSent(cartId: string): boolean {
    return this.open().some(({ wish }) => wish.cartId === cartId);
  }

  /** Without a response code it is not known whether it is booked. */
  async send(booking: JobRequestPayload, cartId: string): Promise<BookingReply> {
    const [outcome = {}] = await this.sendAll([booking], cartId, async ([current]) => [
      await replyOf(this.userService.createJobRequest(current)),
    ]);
    return outcome;
  }

  /** Answers what became of each vehicle's. Those of which nothing is known are left out. */
  async sendTogether(
    bookings: readonly Booking[],
    cartId: string,
    component: string,
  ): Promise<readonly BulkResult[]> {
    const outcomes = await this.sendAll(bookings, cartId, async (current) => {
      const reply = await replyOf(this.userService.createJobRequests(current, false, component));
      const { addJobRequestResults: results = [], ...rest } = reply;
      // After a partial success only those that are named are settled.
      const others = reply.responseCode === RESPONSE_CODE.PARTIAL_SUCCESS ? {} : rest;
      return current.map((booking) => results.find((one) => one.vehicleId === booking.vehicleId) ?? others);
    });
    return outcomes.flatMap(({ responseCode, jobRequestStatus }, position) =>
      responseCode ? { vehicleId: bookings[position].vehicleId, responseCode, jobRequestStatus } : [],
    );
  }

  /**
   * What has become of a booking that was sent from another cart, in another tab or before a reload, and that nobody has
   * heard of since. With a vehicle only its bookings count, and one that may still arrive is waited for.
   */
  async rediscover(cartId: string, vehicleId?: number): Promise<Rediscovery | null> {
    const isMeant = ({ wish }: SentErrand<BookingWish>) =>
      wish.cartId !== cartId && (vehicleId ? wish.vehicleId === vehicleId : !this.underWay.has(wish.cartId));
    for (const { wish } of this.open().filter(isMeant)) {
      const earlier = await this.errands.settleEarlier(this.traceOf(wish), !!vehicleId);
      const { responseCode, jobRequestStatus } = earlier?.outcome ?? {};
      if (responseCode) return jobRequestStatus === JOB_REQUEST_STATUS.NEW ? 'appointment' : 'quote';
      if (earlier?.outcome) return 'unknown';
    }
    return null;
  }

  private async sendAll<B extends Booking>(
    bookings: readonly B[],
    cartId: string,
    post: (bookings: readonly B[]) => Promise<readonly BookingReply[]>,
  ): Promise<readonly BookingReply[]> {
    const stillOpen = this.authService.watchSession();
    const isOneOfMany = bookings.length > 1;
    const outcomes = new Map<number | undefined, BookingReply>();
    const outgoing: Outgoing<B>[] = [];
    await Promise.all(
      bookings.map(async (booking) => {
        const wish = wishOf(booking, cartId);
        const earlier = await this.errands.settleEarlier(this.traceOf(wish, isOneOfMany));
        if (earlier?.isSame && earlier.outcome) outcomes.set(booking.vehicleId, earlier.outcome);
        else {
          const isReplaced = earlier?.wish.cartId === cartId;
          const id = (isReplaced && earlier.outcome?.jobRequestId) || booking.id;
          outgoing.push({ booking: { ...booking, id }, trace: this.traceOf(wish, isOneOfMany, id) });
        }
      }),
    );
    if (outgoing.length > 0 && stillOpen()) {
      this.underWay.add(cartId);
      const sent = await Promise.all(outgoing.map(({ trace }) => this.errands.note(trace)));
      if (stillOpen()) {
        const replies = await post(outgoing.map(({ booking }) => booking));
        const settled = sent.map((one, at) => this.errands.settle(outgoing[at].trace, one, replies[at]));
        const found = await Promise.all(settled);
        for (const [at, { booking }] of outgoing.entries()) outcomes.set(booking.vehicleId, found[at]);
      } else for (const one of sent) this.sentErrands.forget(one);
      this.underWay.delete(cartId);
    }
    return bookings.map(({ vehicleId }) => outcomes.get(vehicleId) ?? {});
  }

  /** `replaced` is the request whose place it takes: it may keep its id. */
  private traceOf(wish: BookingWish, isOneOfMany = false, replaced?: number | null): BookingTrace {
    const { vehicleId } = wish;
    return {
      subject: `${PREFIX}${vehicleId}`,
      wish,
      place: PLACE,
      former: async () => {
        const visits = await withPatience(this.search.visitsOf(vehicleId, isOneOfMany));
        return visits?.map(requestIdOf).filter((id) => id !== replaced) ?? null;
      },
      find: async (sent): Promise<Found<ApiResponse & BookingReply>> => {
        const visit = await this.search.find(sent, isOneOfMany);
        if (visit === null || visit === 'unclear') return visit;
        if (visit === 'unknown') return {};
        return {
          responseCode: RESPONSE_CODE.SUCCESS,
          jobRequestId: requestIdOf(visit),
          jobRequestStatus: isJob(visit) ? JOB_REQUEST_STATUS.NEW : visit.status,
        };
      },
    };
  }

  private open(): readonly SentErrand<BookingWish>[] {
    return this.sentErrands
      .own()
      .filter(({ subject }) => subject.startsWith(PREFIX)) as SentErrand<BookingWish>[];
  }
}
