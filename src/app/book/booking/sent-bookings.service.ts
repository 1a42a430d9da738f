import { inject, Service } from '@angular/core';
import { JOB_REQUEST_STATUS, JOB_STATUS } from '../../core/constants/jobs';
import { isJob, Job, JobRequest, startOf, TimeSlot } from '../../core/records/job';
import type { ServiceItem } from '../../core/records/service-item';
import { answerOf } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';
import { HOUR, timestampFromDate } from '../../core/utilities/dates';
import { DeviceStorage } from '../../core/utilities/device-storage';
import { withPatience } from '../../core/utilities/patience';

/** What was sent. */
export interface Booking {
  readonly id?: number | null;
  readonly userId?: number;
  readonly vehicleId?: number;
  readonly times?: readonly TimeSlot[] | null;
  readonly services: readonly ServiceItem[];
}

/**
 * A booking that was sent, until it is known what became of it. It outlives reloads and the end of a session, so it
 * tells nothing that other people must not read.
 */
export interface SentBooking {
  /** Bookings for several vehicles at once have one in common. */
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

/** Remembers on the device what was sent, and looks up what became of it. */
@Service()
export class SentBookingsService {
  private readonly userService = inject(UserService);
  private readonly deviceStorage = inject(DeviceStorage);
  private readonly underWay = new Set<string>();

  /** Those of the present user. */
  remembered(): readonly SentBooking[] {
    const { id } = this.userService.getCurrentUserData();
    return this.stored().filter(({ userId }) => userId === id);
  }

  /** Notes what is about to be sent, and what is there already. */
  async describe({ id, userId, vehicleId, times, services }: Booking, cartId: string): Promise<SentBooking> {
    const former = await withPatience(this.visitsOf(vehicleId));
    const [slot] = times ?? [];
    return {
      cartId,
      userId,
      sentAt: Date.now(),
      vehicleId,
      start: slot ? timestampFromDate(slot.startDate) : null,
      locationId: slot?.locationId ?? null,
      serviceCodes: services.flatMap(({ serviceCode }) => serviceCode ?? []),
      former: (former ?? []).map(requestIdOf).filter((known) => known !== id),
    };
  }

  /** They take the place of what their cart has sent before. */
  remember(bookings: readonly SentBooking[]): void {
    const isReplaced = (sent: SentBooking) => bookings.some(({ cartId }) => cartId === sent.cartId);
    const others = this.stored().filter((sent) => !isReplaced(sent));
    this.deviceStorage.setRecord(STORED, [...others, ...bookings]);
  }

  forget(cartId: string): void {
    const others = this.stored().filter((sent) => sent.cartId !== cartId);
    if (others.length > 0) this.deviceStorage.setRecord(STORED, others);
    else this.deviceStorage.removeLocal(STORED);
  }

  /** Whether this tab is sending what a cart holds. */
  isUnderWay(cartId: string): boolean {
    return this.underWay.has(cartId);
  }

  /** Other tabs can wait until a booking has been sent. When this one goes, they know that, too. */
  async whileSending<Result>(cartId: string, task: () => Promise<Result>): Promise<Result> {
    this.underWay.add(cartId);
    const result = await withLock(cartId, task);
    this.underWay.delete(cartId);
    return result;
  }

  /** Resolves once no tab is sending what the cart holds. */
  untilSent(cartId: string): Promise<void> {
    return withLock(cartId, () => Promise.resolve());
  }

  /** What a booking has become. Null when it was not taken, or not yet. */
  async find(sent: SentBooking): Promise<Job | JobRequest | 'unknown' | null> {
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

  /** After a day the customer has seen by other ways what became of it. */
  private stored(): readonly SentBooking[] {
    const stored = this.deviceStorage.getRecord<readonly SentBooking[]>(STORED) ?? [];
    return stored.filter(({ sentAt }) => Date.now() - sentAt < 24 * HOUR);
  }
}

export const requestIdOf = (visit: Job | JobRequest): number =>
  isJob(visit) ? visit.jobRequestId : visit.id;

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

function withLock<Result>(cartId: string, task: () => Promise<Result>): Promise<Result> {
  // The browser has locks only on pages that came over a safe connection.
  const locks = navigator.locks as LockManager | undefined;
  return locks ? locks.request(`booking ${cartId}`, task) : task();
}
