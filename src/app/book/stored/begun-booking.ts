import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import type { UserData } from '../../core/records/user-data';
import { isPassedThrough } from '../../core/session/return-address';
import { restoreFromTab, storeInTab } from '../../core/utilities/tab-record';
import type { NewCard } from '../../shared/payment/new-card';
import type { CartRecord } from '../cart/job-request.service';
import type { AnswersByName } from './booking-answers';

const STORED = 'begunBooking';

/**
 * All that a booking consists of. A booking page is restored from it after a reload, after the login page, and when a
 * visitor signs in on the page itself.
 */
export interface BookingRecord {
  /** 0 for a visitor. */
  readonly userId: number;
  readonly cart: CartRecord;
  readonly answers: AnswersByName;
  /** What is known of a visitor, such as the zip code. A customer's own record is loaded again. */
  readonly visitor: UserData;
  /** A visitor's card. It must never be stored. */
  readonly card: NewCard | null;
}

/**
 * Holds the booking of a customer who has left its page to sign in, or has reloaded it. The next booking page restores
 * it, whichever that is.
 */
@Service()
export class BegunBooking {
  private readonly router = inject(Router);
  private record = this.beforeReload();

  /** For a customer who leaves to sign in. Phones may reload the login page in the meantime. */
  store(record: BookingRecord): void {
    this.record = record;
    this.storeForReload(record);
  }

  /** Leaves out the card, and the photos if the browser has no room for them. */
  storeForReload(record: BookingRecord): void {
    // The backend has this booking already.
    if (record.cart.jobRequest.id) return this.removeForReload();
    const booking = { ...record, card: null };
    const withoutPhotos = { ...booking, answers: { ...booking.answers, photos: [] } };
    if (!storeInTab(STORED, booking)) storeInTab(STORED, withoutPhotos);
  }

  removeForReload(): void {
    storeInTab(STORED, null);
  }

  /** A visitor's booking belongs to the next customer who signs in. A customer's booking belongs to that customer only. */
  hasRecordFor(userId = 0): boolean {
    return !!this.record && (!this.record.userId || this.record.userId === userId);
  }

  readAndClear(userId?: number): BookingRecord | null {
    const record = this.hasRecordFor(userId) ? this.record : null;
    this.record = null;
    this.removeForReload();
    return record;
  }

  private beforeReload(): BookingRecord | null {
    const record = restoreFromTab<BookingRecord>(STORED);
    // A customer who has seen another page since the reload has given the booking up, unless it was only to sign in.
    const formerPage = this.router.currentNavigation()?.previousNavigation?.finalUrl?.toString();
    return !formerPage || isPassedThrough(formerPage) ? record : null;
  }
}
