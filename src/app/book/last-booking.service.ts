import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { JOB_REQUEST_STATUS } from '../core/constants/jobs';
import { AskOnce } from '../core/requests/ask-once';
import { AuthService } from '../core/session/auth.service';
import type { BulkResult } from '../core/user/user-requests';
import { openConfirmDialog, WarningData } from '../shared/dialogs/confirm-dialog-content.component';
import { VidadiModalService } from '../shared/modal/vidadi-modal.service';
import { BOOKINGS, BookingSenderService } from './booking-sender.service';
import { BookingNote, SentBookings } from './sent-bookings';

/** A booking of which its customer has not heard yet, and what became of it. */
export interface LastBooking {
  readonly cartId: string;
  readonly is: 'appointment' | 'quote' | 'missing' | 'unknown';
  /** Where its customer can see it. */
  readonly address: string;
}

const texts: Readonly<Record<LastBooking['is'], WarningData>> = {
  appointment: {
    header: 'Your last booking was made.',
    message1: 'You can see and change it among your appointments.',
  },
  quote: { header: 'Your last request has reached us.', message1: 'You can see it among your quotes.' },
  missing: { header: 'Your last booking has not reached us.', message1: 'Please book it again.' },
  unknown: {
    header: "We don't know yet whether your last booking has reached us.",
    message1: `Please look at ${BOOKINGS} before you book it again.`,
  },
};

/** Tells customers what became of a booking that they have not heard of, as after a reload in the middle of it. */
@Service()
export class LastBookingService {
  private readonly askOnce = inject(AskOnce);
  private readonly authService = inject(AuthService);
  private readonly sender = inject(BookingSenderService);
  private readonly sentBookings = inject(SentBookings);
  private readonly router = inject(Router);
  private readonly modal = inject(VidadiModalService);

  /** Of one that this tab is still sending its customer hears by itself. */
  find(): Promise<LastBooking | null> {
    return this.look(({ cartId }) => !this.sender.isSending(cartId));
  }

  /** Answers whether the customer goes on here. */
  async tell(last: LastBooking | null): Promise<boolean> {
    if (!last) return true;
    if (last.is === 'missing') return this.ask(last, 'Book again');
    return this.ask(last, wasMade(last) ? 'Book another service' : 'Book anyway');
  }

  /**
   * To be asked before something is booked for the vehicles: another tab may have done so since the page opened, or an
   * earlier press whose reply was lost. `start over` when the cart is booked already, and the customer wants another one.
   */
  async mayBook(cartId: string, vehicleIds: readonly number[]): Promise<boolean | 'start over'> {
    const last = await this.look((note) => note.vehicleIds.some((id) => vehicleIds.includes(id)));
    if (!last) return true;
    if (last.is === 'missing') {
      // It is just being booked again.
      this.sentBookings.forget(last.cartId);
      return true;
    }
    const isBooked = wasMade(last) && last.cartId === cartId;
    const goesOn = await this.ask(last, isBooked ? 'Book another service' : 'Book anyway');
    return isBooked && goesOn ? 'start over' : goesOn;
  }

  private async look(isMeant: (note: BookingNote) => boolean): Promise<LastBooking | null> {
    const note = this.authService.loggedIn() && this.sentBookings.notes().find(isMeant);
    if (!note) return null;
    const stillOpen = this.authService.watchSession();
    const outcome = await this.askOnce.find(
      { what: 'your last booking', place: BOOKINGS, look: () => this.sentBookings.look(note) },
      note.sentAt,
    );
    // Another tab may have told it meanwhile.
    if (!stillOpen() || !this.sentBookings.notes().some(({ cartId }) => cartId === note.cartId)) return null;
    const { cartId, isBulk } = note;
    const address = '/appointments';
    if (outcome.is !== 'done')
      return { cartId, is: outcome.is === 'failed' ? 'missing' : 'unknown', address };
    if (outcome.answer.some(({ isAppointment }) => isAppointment))
      return { cartId, is: 'appointment', address };
    return { cartId, is: 'quote', address: isBulk ? quotesOf(outcome.answer) : '/quotes' };
  }

  private async ask(last: LastBooking, secondary: string): Promise<boolean> {
    const primary = last.is === 'quote' ? 'See quotes' : 'See appointments';
    const goesThere = await openConfirmDialog(this.modal, texts[last.is], { primary, secondary });
    if (goesThere === undefined) return false;
    this.sentBookings.forget(last.cartId);
    if (goesThere) await this.router.navigateByUrl(last.address);
    return !goesThere;
  }
}

/** The fleet's page for quotes that were asked for together. Some of them have a price at once. */
export function quotesOf(requests: readonly Pick<BulkResult, 'jobRequestStatus'>[]): string {
  const { NEW, PENDING } = JOB_REQUEST_STATUS;
  const isPriced = requests.some(({ jobRequestStatus }) =>
    [NEW, PENDING].some((status) => status === jobRequestStatus),
  );
  return `/fleet/quotes/${isPriced ? 'schedule' : 'approve'}`;
}

export const wasMade = ({ is }: LastBooking) => is === 'appointment' || is === 'quote';
