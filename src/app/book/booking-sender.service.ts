import { inject, Service } from '@angular/core';
import { JOB_REQUEST_STATUS } from '../core/constants/jobs';
import { RESPONSE_CODE } from '../core/constants/response-code';
import { isJob } from '../core/records/job';
import type { Reply } from '../core/requests/api-response';
import { LONGEST_WAIT } from '../core/requests/base-request.service';
import { whatBecameOf } from '../core/requests/errands';
import { replyOf } from '../core/requests/reply-of';
import { AuthService } from '../core/session/auth.service';
import { UserService } from '../core/user/user.service';
import type { JobRequestPayload } from './cart/job-request-payload';
import { requestIdOf, SentBooking, SentBookingsService } from './booking/sent-bookings.service';

export type BookingReply = Partial<Reply<{ jobRequestId: number }>>;

/** What a booking has become that nobody had heard of any more, or that this can't be found out. */
export type Rediscovery = 'appointment' | 'quote' | 'unknown';

/**
 * Sends bookings, each only once. One that got no answer may have been taken all the same: it is remembered on the
 * device, and looked for before anything else is sent from its cart or for its vehicle.
 */
@Service()
export class BookingSenderService {
  private readonly userService = inject(UserService);
  private readonly authService = inject(AuthService);
  private readonly sentBookings = inject(SentBookingsService);
  /** What each cart has sent last, by its id. */
  private readonly contents = new Map<string, string>();

  /** Whether it is still open what became of what the cart has sent. */
  wasSent(cartId: string): boolean {
    return this.sentBookings.remembered().some((sent) => sent.cartId === cartId);
  }

  /** Without a response code it is not known whether it is booked. */
  async send(booking: JobRequestPayload, cartId: string): Promise<BookingReply> {
    const earlier = this.sentBookings.remembered().find((sent) => sent.cartId === cartId);
    const outcome = earlier && (await this.find(earlier));
    if (!outcome) return this.sendAnew(booking, cartId);
    if (!outcome.responseCode) return outcome;
    this.sentBookings.forget(cartId);
    if (this.contents.get(cartId) === contentOf(booking)) return outcome;
    // The customer has changed it since, so it takes the place of what was booked.
    return this.sendAnew({ ...booking, id: outcome.jobRequestId ?? null }, cartId);
  }

  /**
   * What has become of a booking that was sent from another cart, in another tab or before a reload, and that nobody has
   * heard of since. With a vehicle only its bookings count, and one that another tab is still sending is waited for.
   */
  async rediscover(cartId: string, vehicleId?: number): Promise<Rediscovery | null> {
    const isMeant = (sent: SentBooking) =>
      sent.cartId !== cartId &&
      (vehicleId ? sent.vehicleId === vehicleId : !this.sentBookings.isUnderWay(sent.cartId));
    for (const sent of this.sentBookings.remembered().filter(isMeant)) {
      let visit = await this.sentBookings.find(sent);
      if (visit === null && vehicleId) {
        await this.sentBookings.untilSent(sent.cartId);
        visit = await this.sentBookings.find(sent);
      }
      if (visit === 'unknown') return visit;
      const mayStillArrive = !visit && Date.now() - sent.sentAt < LONGEST_WAIT;
      if (!mayStillArrive) this.sentBookings.forget(sent.cartId);
      if (visit) return isJob(visit) || visit.status === JOB_REQUEST_STATUS.NEW ? 'appointment' : 'quote';
    }
    return null;
  }

  private async sendAnew(booking: JobRequestPayload, cartId: string): Promise<BookingReply> {
    const stillOpen = this.authService.watchSession();
    const sent = await this.sentBookings.describe(booking, cartId);
    if (!stillOpen()) return {};
    this.sentBookings.remember([sent]);
    this.contents.set(cartId, contentOf(booking));
    const reply = await this.sentBookings.whileSending(cartId, () =>
      replyOf(this.userService.createJobRequest(booking)),
    );
    if (!reply.responseCode && !stillOpen()) return reply;
    const outcome = reply.responseCode ? reply : await whatBecameOf(() => this.find(sent));
    if (outcome?.responseCode) this.sentBookings.forget(cartId);
    return outcome ?? reply;
  }

  /** Null when the booking was not taken, or not yet. */
  private async find(sent: SentBooking): Promise<BookingReply | null> {
    const visit = await this.sentBookings.find(sent);
    if (visit === 'unknown') return {};
    return visit && { responseCode: RESPONSE_CODE.SUCCESS, jobRequestId: requestIdOf(visit) };
  }
}

/** All that the customer has chosen. Prices may change by themselves. */
function contentOf({ id: _, services, ...booking }: JobRequestPayload): string {
  return JSON.stringify([booking, services.map(({ serviceCode, notes }) => [serviceCode, notes])]);
}
