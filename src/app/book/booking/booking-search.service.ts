import { inject, Service } from '@angular/core';
import { JOB_REQUEST_STATUS, JOB_STATUS } from '../../core/constants/jobs';
import { isJob, Job, JobRequest, startOf, TimeSlot } from '../../core/records/job';
import type { ServiceItem } from '../../core/records/service-item';
import { answerOf } from '../../core/requests/reply-of';
import { fingerprint, SentErrand } from '../../core/requests/sent-errands';
import { UserService } from '../../core/user/user.service';
import { timestampFromDate } from '../../core/utilities/dates';

export type Visit = Job | JobRequest;

/** What is sent. */
export interface Booking {
  readonly id?: number | null;
  readonly userId?: number;
  readonly vehicleId?: number;
  readonly times?: readonly TimeSlot[] | null;
  readonly services: readonly ServiceItem[];
}

/** What a booking is recognised by. */
export interface BookingWish {
  readonly cartId: string;
  readonly vehicleId: number | undefined;
  /** In milliseconds; null when no time was chosen. */
  readonly start: number | null;
  readonly locationId: number | null;
  readonly serviceCodes: readonly number[];
  /** All that the customer has chosen. */
  readonly content: string;
}

const { SCHEDULED, ENROUTE } = JOB_STATUS;
const { NEW, PENDING, PRICING, PENDING_APPROVAL } = JOB_REQUEST_STATUS;

/** Finds what bookings have become among the customer's appointments and quotes. */
@Service()
export class BookingSearchService {
  private readonly userService = inject(UserService);
  private wholeAccount: Promise<readonly Visit[] | null> | null = null;

  /** Those of a vehicle; null when they can't be had. Of many vehicles the whole account's are asked for, once. */
  async visitsOf(vehicleId: number | undefined, isOneOfMany: boolean): Promise<readonly Visit[] | null> {
    if (!isOneOfMany) return this.search({ vehicleId });
    const { id: userId = 0, master } = this.userService.getCurrentUserData();
    this.wholeAccount ??= this.search({ userId, masterUserId: master ? userId : 0 }).finally(
      () => (this.wholeAccount = null),
    );
    return (await this.wholeAccount)?.filter((visit) => visit.vehicleId === vehicleId) ?? null;
  }

  async find(
    { wish, former }: Pick<SentErrand<BookingWish>, 'wish' | 'former'>,
    isOneOfMany: boolean,
  ): Promise<Visit | 'unknown' | 'unclear' | null> {
    const visits = await this.visitsOf(wish.vehicleId, isOneOfMany);
    if (!visits) return 'unknown';
    const visit = visits.find((one) => isOf(wish, one) && !former?.includes(requestIdOf(one)));
    return visit && !former ? 'unclear' : (visit ?? null);
  }

  private async search(whose: object): Promise<readonly Visit[] | null> {
    const [requests, jobs] = await Promise.all([
      answerOf(
        this.userService.findJobRequests({ ...whose, statuses: [NEW, PENDING, PRICING, PENDING_APPROVAL] }),
      ),
      answerOf(this.userService.getAllJobs({ ...whose, statuses: [SCHEDULED, ENROUTE] })),
    ]);
    return requests && jobs && [...(jobs.jobs ?? []), ...(requests.jobRequests ?? [])];
  }
}

export const requestIdOf = (visit: Visit): number => (isJob(visit) ? visit.jobRequestId : visit.id);

export function wishOf(booking: Booking, cartId: string): BookingWish {
  const { id: _, vehicleId, times, services, ...others } = booking;
  const [slot] = times ?? [];
  // Prices may change by themselves.
  const chosen = services.map(({ serviceCode, notes }) => [serviceCode, notes]);
  return {
    cartId,
    vehicleId,
    start: slot ? timestampFromDate(slot.startDate) : null,
    locationId: slot?.locationId ?? null,
    serviceCodes: services.flatMap(({ serviceCode }) => serviceCode ?? []),
    content: fingerprint(JSON.stringify([others, times, chosen])),
  };
}

/** The backend may word notes in its own way, so it is known by its vehicle, time, place and services, and as new. */
function isOf(wish: BookingWish, visit: Visit): boolean {
  const codes = (visit.services ?? []).map(({ serviceCode }) => serviceCode);
  return (
    visit.vehicleId === wish.vehicleId &&
    (startOf(visit) ?? null) === wish.start &&
    (!wish.locationId || visit.locationId === wish.locationId) &&
    wish.serviceCodes.every((code) => codes.includes(code))
  );
}
