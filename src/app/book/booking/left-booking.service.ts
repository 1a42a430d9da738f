import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { keepInTab, takeFromTab } from '../../core/utilities/tab-record';
import type { BookingRecord } from './kept-booking.service';

const STORED = 'begunBooking';

/**
 * A booking whose page was left by a reload, or to sign in. It waits for the next booking page: there it goes on, or is
 * gone.
 */
@Service()
export class LeftBooking {
  private readonly router = inject(Router);
  private left = this.beforeReload();

  keep(booking: BookingRecord): void {
    this.left = booking;
  }

  /** Without the card, and without its photos where there is no room for them. */
  keepForReload(left: BookingRecord): void {
    // It has been booked.
    if (left.cart.jobRequest.id) return this.forgetForReload();
    const booking = { ...left, card: null };
    const withoutPhotos = { ...booking, told: { ...booking.told, photos: [] } };
    if (!keepInTab(STORED, booking)) keepInTab(STORED, withoutPhotos);
  }

  forgetForReload(): void {
    keepInTab(STORED, null);
  }

  /** What somebody began as a visitor is theirs once they have signed in, but a customer's booking is nobody else's. */
  isKeptFor(userId = 0): boolean {
    return !!this.left && (!this.left.userId || this.left.userId === userId);
  }

  take(userId?: number): BookingRecord | null {
    const left = this.isKeptFor(userId) ? this.left : null;
    this.left = null;
    return left;
  }

  private beforeReload(): BookingRecord | null {
    const left = takeFromTab<BookingRecord>(STORED);
    // Whoever has seen another page since has left the booking.
    return this.router.currentNavigation()?.previousNavigation ? null : left;
  }
}
