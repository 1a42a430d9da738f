import { inject, Service } from '@angular/core';
import { JOB_REQUEST_STATUS, JOB_STATUS } from '../core/constants/jobs';
import { RESPONSE_CODE } from '../core/constants/response-code';
import { isJob, Job, JobRequest, startOf } from '../core/records/job';
import type { Reply } from '../core/requests/api-response';
import { LONGEST_WAIT } from '../core/requests/base-request.service';
import { whatBecameOf } from '../core/requests/errands';
import { answerOf, replyOf } from '../core/requests/reply-of';
import { AuthService } from '../core/session/auth.service';
import { UserService } from '../core/user/user.service';
import { HOUR, timestampFromDate } from '../core/utilities/dates';
import { withPatience } from '../core/utilities/patience';
import { UtilitiesService } from '../core/utilities/utilities.service';
import type { JobRequestPayload } from './cart/job-request-payload';

export type BookingReply = Partial<Reply<{ jobRequestId: number }>>;

/** What a booking has become that nobody had heard of any more, or that this can't be found out. */
export type Rediscovery = 'appointment' | 'quote' | 'unknown';

/**
 * A booking that was sent, until it is known what became of it. It outlives reloads and the end of a session, so it
 * tells nothing that other people must not read.
 */
interface SentBooking {
  readonly cartId: string;
  readonly userId: number | undefined;
  readonly sentAt: number;
  readonly vehicleId: number | undefined;
  /** In milliseconds; null when none was chosen. */
  readonly start: number | null;
  readonly locationId: number | null;
  readonly serviceCodes: readonly number[];
  /** The vehicle's other requests that were there before. */
  readonly former: readonly number[];
}

const STORED = 'sentBookings';

const { SCHEDULED, ENROUTE } = JOB_STATUS;
const { NEW, PENDING, PRICING, PENDING_APPROVAL } = JOB_REQUEST_STATUS;

/**
 * Sends bookings, each only once. One that got no answer may have been taken all the same: it is remembered on the
 * device, and looked for before anything else is sent from its cart or for its vehicle.
 */
@Service()
export class BookingSenderService {
  private readonly userService = inject(UserService);
  private readonly authService = inject(AuthService);
  private readonly utilitiesService = inject(UtilitiesService);
  /** What each cart has sent last, by its id. */
  private readonly contents = new Map<string, string>();
  private readonly underWay = new Set<string>();

  /** Without a response code it is not known whether it is booked. */
  async send(booking: JobRequestPayload, cartId: string): Promise<BookingReply> {
    const earlier = this.remembered().find((sent) => sent.cartId === cartId);
    const outcome = earlier && (await this.find(earlier));
    if (!outcome) return this.sendAnew(booking, cartId);
    if (!outcome.responseCode) return outcome;
    this.forget(cartId);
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
      sent.cartId !== cartId && (vehicleId ? sent.vehicleId === vehicleId : !this.underWay.has(sent.cartId));
    for (const sent of this.remembered().filter(isMeant)) {
      let visit = await this.findVisit(sent);
      if (visit === null && vehicleId) {
        await whileSending(sent.cartId, () => Promise.resolve());
        visit = await this.findVisit(sent);
      }
      if (visit === 'unknown') return visit;
      const mayStillArrive = !visit && Date.now() - sent.sentAt < LONGEST_WAIT;
      if (!mayStillArrive) this.forget(sent.cartId);
      if (visit) return isJob(visit) || visit.status === NEW ? 'appointment' : 'quote';
    }
    return null;
  }

  private async sendAnew(booking: JobRequestPayload, cartId: string): Promise<BookingReply> {
    const { userId, vehicleId, times, services } = booking;
    const stillOpen = this.authService.watchSession();
    const former = await withPatience(this.visitsOf(vehicleId));
    if (!stillOpen()) return {};
    const [slot] = times ?? [];
    const sent: SentBooking = {
      cartId,
      userId,
      sentAt: Date.now(),
      vehicleId,
      start: slot ? timestampFromDate(slot.startDate) : null,
      locationId: slot?.locationId ?? null,
      serviceCodes: services.flatMap(({ serviceCode }) => serviceCode ?? []),
      former: (former ?? []).map(requestIdOf).filter((id) => id !== booking.id),
    };
    this.remember(sent);
    this.contents.set(cartId, contentOf(booking));
    this.underWay.add(cartId);
    const reply = await whileSending(cartId, () => replyOf(this.userService.createJobRequest(booking)));
    this.underWay.delete(cartId);
    if (!reply.responseCode && !stillOpen()) return reply;
    const outcome = reply.responseCode ? reply : await whatBecameOf(() => this.find(sent));
    if (outcome?.responseCode) this.forget(cartId);
    return outcome ?? reply;
  }

  /** Null when the booking was not taken, or not yet. */
  private async find(sent: SentBooking): Promise<BookingReply | null> {
    const visit = await this.findVisit(sent);
    if (visit === 'unknown') return {};
    return visit && { responseCode: RESPONSE_CODE.SUCCESS, jobRequestId: requestIdOf(visit) };
  }

  private async findVisit(sent: SentBooking): Promise<Job | JobRequest | 'unknown' | null> {
    const visits = await this.visitsOf(sent.vehicleId);
    return visits ? (visits.find((visit) => isOf(sent, visit)) ?? null) : 'unknown';
  }

  /** Null when they can't be had. */
  private async visitsOf(vehicleId: number | undefined): Promise<readonly (Job | JobRequest)[] | null> {
    const [requests, jobs] = await Promise.all([
      answerOf(
        this.userService.findJobRequests({ vehicleId, statuses: [NEW, PENDING, PRICING, PENDING_APPROVAL] }),
      ),
      answerOf(this.userService.getAllJobs({ vehicleId, statuses: [SCHEDULED, ENROUTE] })),
    ]);
    return requests && jobs && [...(jobs.jobs ?? []), ...(requests.jobRequests ?? [])];
  }

  // What is remembered on the device

  private remembered(): readonly SentBooking[] {
    const { id } = this.userService.getCurrentUserData();
    return this.stored().filter(({ userId }) => userId === id);
  }

  /** After a day the customer has seen by other ways what became of it. */
  private stored(): readonly SentBooking[] {
    const stored = this.utilitiesService.getRecord<readonly SentBooking[]>(STORED) ?? [];
    return stored.filter(({ sentAt }) => Date.now() - sentAt < 24 * HOUR);
  }

  private remember(sent: SentBooking): void {
    const others = this.stored().filter(({ cartId }) => cartId !== sent.cartId);
    this.utilitiesService.setRecord(STORED, [...others, sent]);
  }

  private forget(cartId: string): void {
    const others = this.stored().filter((sent) => sent.cartId !== cartId);
    if (others.length > 0) this.utilitiesService.setRecord(STORED, others);
    else this.utilitiesService.removeLocal(STORED);
  }
}

const requestIdOf = (visit: Job | JobRequest): number => (isJob(visit) ? visit.jobRequestId : visit.id);

/** The backend may word notes in its own way, so it is known by its vehicle, time, place and services, and as new. */
function isOf(sent: SentBooking, visit: Job | JobRequest): boolean {
  const codes = (visit.services ?? []).map(({ serviceCode }) => serviceCode);
  return (
    !sent.former.includes(requestIdOf(visit)) &&
    visit.vehicleId === sent.vehicleId &&
    (startOf(visit) ?? null) === sent.start &&
    (!sent.locationId || visit.locationId === sent.locationId) &&
    sent.serviceCodes.every((code) => codes.includes(code))
  );
}

/** All that the customer has chosen. Prices may change by themselves. */
function contentOf({ id: _, services, ...booking }: JobRequestPayload): string {
  return JSON.stringify([booking, services.map(({ serviceCode, notes }) => [serviceCode, notes])]);
}

/** Other tabs can wait until a booking has been sent. When this one goes, they know that, too. */
function whileSending<Result>(cartId: string, task: () => Promise<Result>): Promise<Result> {
  // The browser has locks only on pages that came over a safe connection.
  const locks = navigator.locks as LockManager | undefined;
  return locks ? locks.request(`booking ${cartId}`, task) : task();
}
