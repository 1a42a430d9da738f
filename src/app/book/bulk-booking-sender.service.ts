/*
 * Sends a cart's bookings for several vehicles together, after first finding out what became of
 * those sent earlier. Records that the device has kept for the cart are looked up by vehicle; a
 * booking already taken with the same content is skipped, and a changed one goes out again under
 * its existing id. What goes out is stored before the request starts and dropped once the outcome
 * is settled, so a later call can pick up where this one lost track. An empty list therefore means
 * that nothing can be said yet, or that the request was turned down.
 */
import { inject, Service } from '@angular/core';
import { JOB_REQUEST_STATUS } from '../core/constants/jobs';
import { RESPONSE_CODE } from '../core/constants/response-code';
import { isJob } from '../core/records/job';
import { whatBecameOf } from '../core/requests/errands';
import { isDone, replyOf } from '../core/requests/reply-of';
import { AuthService } from '../core/session/auth.service';
import type { BulkResult } from '../core/user/user-requests';
import { UserService } from '../core/user/user.service';
import { Booking, requestIdOf, SentBooking, SentBookingsService } from './booking/sent-bookings.service';

/**
 * The id lets a changed booking replace the request that was already taken.
 */
type Found = BulkResult & { readonly id: number };

/** Sends the bookings of several vehicles in one request, each only once, as `BookingSenderService` does with one. */
@Service()
export class BulkBookingSenderService {
  private readonly userService = inject(UserService);
  private readonly authService = inject(AuthService);
  private readonly sentBookings = inject(SentBookingsService);
  /** What was sent last for each vehicle of a cart. */
  private readonly contents = new Map<string, string>();

  /** Answers what became of each. Those of which nothing is known are left out. */
  async send(
    bookings: readonly Booking[],
    cartId: string,
    component: string,
  ): Promise<readonly BulkResult[]> {
    const earlier = this.sentBookings.remembered().filter((sent) => sent.cartId === cartId);
    const outcomes = await Promise.all(earlier.map((sent) => this.find(sent)));
    // If even one lookup fails, nothing is sent, because a booking that was taken might otherwise
    // go out twice.
    if (outcomes.includes('unknown')) return [];
    const found = outcomes.filter((outcome) => outcome !== null && outcome !== 'unknown');
    const open = bookings.flatMap((booking) => {
      const taken = found.find(({ vehicleId }) => vehicleId === booking.vehicleId);
      // The map lives only in memory. After a reload it has no entry, so a booking that was taken
      // counts as changed and is sent again with its id.
      if (!taken) return booking;
      // What has been changed since takes the place of what was taken.
      const isSame = this.contents.get(`${cartId} ${booking.vehicleId}`) === contentOf(booking);
      return isSame ? [] : { ...booking, id: taken.id };
    });
    const done = found.filter(({ vehicleId }) => !open.some((booking) => booking.vehicleId === vehicleId));
    if (open.length > 0) return [...done, ...(await this.sendAnew(open, cartId, component))];
    this.sentBookings.forget(cartId);
    return done;
  }

  private async sendAnew(
    bookings: readonly Booking[],
    cartId: string,
    component: string,
  ): Promise<readonly BulkResult[]> {
    const stillOpen = this.authService.watchSession();
    // This has to finish before sending: it lists the requests already there, by which a later
    // lookup tells a new one from an old one.
    const sent = await Promise.all(bookings.map((booking) => this.sentBookings.describe(booking, cartId)));
    if (!stillOpen()) return [];
    this.sentBookings.remember(sent);
    for (const booking of bookings) this.contents.set(`${cartId} ${booking.vehicleId}`, contentOf(booking));
    const reply = await this.sentBookings.whileSending(cartId, () =>
      replyOf(this.userService.createJobRequests(bookings, false, component)),
    );
    const { responseCode, addJobRequestResults: results = [] } = reply;
    // Without an answer in an ended session nothing can be looked up; the stored records stay for
    // the next call.
    if (!responseCode && !stillOpen()) return [];

    const isHeard = ({ vehicleId }: SentBooking) => results.some((result) => result.vehicleId === vehicleId);
    const unheard = sent.filter((one) => !isHeard(one));
    // Vehicles without a result of their own get the code of the whole reply: with three sent and
    // two results, the third is added here.
    if (responseCode === RESPONSE_CODE.SUCCESS) {
      this.sentBookings.forget(cartId);
      return [...results, ...unheard.map(({ vehicleId }) => ({ vehicleId, responseCode }))];
    }
    if (responseCode && !isDone(reply)) {
      this.sentBookings.forget(cartId);
      return [];
    }
    const outcomes = await Promise.all(unheard.map((one) => whatBecameOf(() => this.find(one))));
    const found = outcomes.filter((outcome) => outcome !== null && outcome !== 'unknown');
    // If one of them is still missing, the records of all stay, so that the next call looks them
    // up first.
    if (found.length === unheard.length) this.sentBookings.forget(cartId);
    return [...results, ...found];
  }

  private async find(sent: SentBooking): Promise<Found | 'unknown' | null> {
    const visit = await this.sentBookings.find(sent);
    if (!visit || visit === 'unknown') return visit;
    const { SUCCESS: responseCode } = RESPONSE_CODE;
    return {
      id: requestIdOf(visit),
      vehicleId: sent.vehicleId,
      responseCode,
      jobRequestStatus: isJob(visit) ? JOB_REQUEST_STATUS.NEW : visit.status,
    };
  }
}

/**
 * Order counts, so the same services in another sequence are a change.
 */
const contentOf = ({ services }: Booking) =>
  JSON.stringify(services.map(({ serviceCode, notes }) => [serviceCode, notes]));
