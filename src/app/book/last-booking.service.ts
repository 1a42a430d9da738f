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
  /** As in "booking". */
  readonly what: string;
  /** Where its customer can see it. */
  readonly address: string;
  /** Of one that was made. */
  readonly jobRequestId?: number;
  /** Another tab has told it while this one was looking for it. */
  readonly isTold: boolean;
}

const texts: Readonly<Record<LastBooking['is'], (what: string) => WarningData>> = {
  appointment: () => ({
    header: 'Your last booking was made.',
    message1: 'You can see and change it among your appointments.',
  }),
  quote: () => ({
    header: 'Your last request has reached us.',
    message1: 'You can see it among your quotes.',
  }),
  missing: (what) => ({ header: `Your last ${what} has not reached us.`, message1: 'Please try again.' }),
  unknown: (what) => ({
    header: `We don't know yet whether your last ${what} has reached us.`,
    message1: `Please look at ${BOOKINGS} before you try again.`,
  }),
};

/** Empties the cart. */
const START_OVER = 'Start a new booking';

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
  async find(): Promise<LastBooking | null> {
    const last = await this.look(({ cartId }) => !this.sender.isSending(cartId));
    return last?.isTold ? null : last;
  }

  /** To be told once, when a page opens. */
  async tell(last: LastBooking | null): Promise<void> {
    if (!last) return;
    if (last.is === 'missing')
      await openConfirmDialog(this.modal, texts.missing(last.what), { primary: 'OK' });
    else await this.ask(last, wasMade(last) ? START_OVER : 'Continue booking');
    this.sentBookings.forget(last.cartId);
  }

  /**
   * To be asked before something is booked for the vehicles: another tab may have done so since the page opened, or an
   * earlier press whose reply was lost: then `follow` does what else the booking needs. `start over` when the cart is
   * booked already, and the customer wants another one.
   */
  async mayBook(
    cartId: string,
    vehicleIds: readonly number[],
    follow: (jobRequestId: number) => void = () => undefined,
  ): Promise<boolean | 'start over'> {
    const last = await this.look((note) => note.vehicleIds.some((id) => vehicleIds.includes(id)));
    if (!last) return true;
    if (last.is === 'missing') {
      // It is just being booked again.
      this.sentBookings.forget(last.cartId);
      return true;
    }
    const isBooked = wasMade(last) && last.cartId === cartId;
    if (isBooked && last.jobRequestId && !last.isTold) follow(last.jobRequestId);
    const goesOn = await this.ask(last, isBooked ? START_OVER : 'Book anyway');
    // Whoever has only closed the question is asked again.
    if (goesOn === undefined) return false;
    this.sentBookings.forget(last.cartId);
    return isBooked && goesOn ? 'start over' : goesOn;
  }

  private async look(isMeant: (note: BookingNote) => boolean): Promise<LastBooking | null> {
    const note = this.authService.loggedIn() && this.sentBookings.notes().find(isMeant);
    if (!note) return null;
    const stillOpen = this.authService.watchSession();
    const { cartId, isBulk } = note;
    const what = isBulk ? 'request for quotes' : 'booking';
    const outcome = await this.askOnce.find(
      { what: `your last ${what}`, place: BOOKINGS, look: (isOver) => this.sentBookings.look(note, isOver) },
      note.sentAt,
    );
    if (!stillOpen()) return null;
    const isTold = !this.sentBookings.notes().some((one) => one.cartId === cartId);
    const last = { cartId, what, isTold, address: isBulk ? '/quotes' : '/appointments' };
    if (outcome.is !== 'done')
      return isTold ? null : { ...last, is: outcome.is === 'failed' ? 'missing' : 'unknown' };
    const [{ jobRequestId }] = outcome.answer;
    if (outcome.answer.some(({ isAppointment }) => isAppointment))
      return { ...last, is: 'appointment', jobRequestId };
    const address = isBulk ? quotesOf(outcome.answer) : '/quotes';
    return { ...last, is: 'quote', address, jobRequestId };
  }

  /** Answers whether the customer goes on here; nothing when the question was closed. */
  private async ask(last: LastBooking, secondary: string): Promise<boolean | undefined> {
    const primary = last.address === '/appointments' ? 'See appointments' : 'See quotes';
    const buttons = { primary, secondary };
    // Whoever still presses Enter because the page has been busy for long books nothing a second time.
    const config = { autoFocus: '.button-row .accent' };
    const goesThere = await openConfirmDialog(this.modal, texts[last.is](last.what), buttons, config);
    if (goesThere) await this.router.navigateByUrl(last.address);
    return goesThere === undefined ? undefined : !goesThere;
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
