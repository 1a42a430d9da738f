import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { JOB_REQUEST_STATUS } from '../../core/constants/jobs';
import { AskOnce, unknown } from '../../core/requests/ask-once';
import { AuthService } from '../../core/session/auth.service';
import type { BulkResult } from '../../core/user/user-requests';
import { openConfirmDialog, WarningData } from '../../shared/dialogs/confirm-dialog-content.component';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { BookingNote, BOOKINGS, SentBookings } from './sent-bookings';

/** What became of a booking, for a customer who has not read it yet. */
export interface BookingOutcome {
  readonly cartId: string;
  readonly is: 'appointment' | 'quote' | 'missing' | 'unknown';
  /** What was sent, in the words of the messages: "booking" or "request for quotes". */
  readonly what: string;
  /** The page on which the customer can see the booking. */
  readonly address: string;
  /** Only if the booking was made. */
  readonly jobRequestId?: number;
  /** Another tab has reported it while this one was looking for it. */
  readonly isReported: boolean;
}

const texts: Readonly<Record<BookingOutcome['is'], (what: string) => WarningData>> = {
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

/** The button that empties the cart. */
const START_OVER = 'Start a new booking';

/**
 * Reports what became of a booking whose reply the customer has not seen, for instance because the page was reloaded in
 * the meantime.
 */
@Service()
export class LastBooking {
  private readonly askOnce = inject(AskOnce);
  private readonly authService = inject(AuthService);
  private readonly sentBookings = inject(SentBookings);
  private readonly router = inject(Router);
  private readonly modal = inject(VidadiModalService);

  /** Skips a booking that this tab is still sending: its own page reports the result. */
  async find(): Promise<BookingOutcome | null> {
    const last = await this.look(({ cartId }) => !this.sentBookings.isSending(cartId));
    return last?.isReported ? null : last;
  }

  /** Shows the result in a dialog, once. */
  async report(last: BookingOutcome | null): Promise<void> {
    if (!last) return;
    if (last.is === 'missing')
      await openConfirmDialog(this.modal, texts.missing(last.what), { primary: 'OK' });
    else await this.ask(last, wasMade(last) ? START_OVER : 'Continue booking');
    this.sentBookings.settle(last.cartId);
  }

  /**
   * Has to be called before each booking. Another tab may have booked for the same vehicles, or an earlier press whose
   * reply was lost; then it asks the customer whether to book again. If the present cart turns out to be booked, it
   * calls `follow`, and returns `start over` when the customer wants to begin another booking.
   */
  async mayBook(
    cartId: string,
    vehicleIds: readonly number[],
    follow: (jobRequestId: number) => void = () => undefined,
  ): Promise<boolean | 'start over'> {
    const last = await this.look((note) => note.vehicleIds.some((id) => vehicleIds.includes(id)));
    if (!last) return true;
    if (last.is === 'missing') {
      // The customer is sending it again.
      this.sentBookings.settle(last.cartId);
      return true;
    }
    const isBooked = wasMade(last) && last.cartId === cartId;
    if (isBooked && last.jobRequestId && !last.isReported) follow(last.jobRequestId);
    const goesOn = await this.ask(last, isBooked ? START_OVER : 'Book anyway');
    // The customer has closed the question without an answer, and is asked again at the next press.
    if (goesOn === undefined) return false;
    this.sentBookings.settle(last.cartId);
    return isBooked && goesOn ? 'start over' : goesOn;
  }

  private async look(isMeant: (note: BookingNote) => boolean): Promise<BookingOutcome | null> {
    const note = this.authService.loggedIn() && this.sentBookings.notes().find(isMeant);
    if (!note) return null;
    const stillOpen = this.authService.watchSession();
    const { cartId, isBulk } = note;
    const what = isBulk ? 'request for quotes' : 'booking';
    const traces = {
      what: `your last ${what}`,
      place: BOOKINGS,
      look: (isOver: boolean) => this.sentBookings.find(note, isOver),
    };
    // Without the former requests or a start, nobody can tell which one is new, so there is nothing to wait for.
    const outcome =
      note.former || note.start ? await this.askOnce.find(traces, note.sentAt) : unknown(traces);
    if (!stillOpen()) return null;
    const isReported = !this.sentBookings.notes().some((one) => one.cartId === cartId);
    const last = { cartId, what, isReported, address: isBulk ? '/quotes' : '/appointments' };
    if (outcome.is !== 'done')
      return isReported ? null : { ...last, is: outcome.is === 'failed' ? 'missing' : 'unknown' };
    const [{ jobRequestId }] = outcome.answer;
    if (outcome.answer.some(({ isAppointment }) => isAppointment))
      return { ...last, is: 'appointment', jobRequestId };
    const address = isBulk ? quotesOf(outcome.answer) : '/quotes';
    return { ...last, is: 'quote', address, jobRequestId };
  }

  /** Returns whether the customer stays on this page; undefined if the question was closed without an answer. */
  private async ask(last: BookingOutcome, secondary: string): Promise<boolean | undefined> {
    const primary = last.address === '/appointments' ? 'See appointments' : 'See quotes';
    const buttons = { primary, secondary };
    // An impatient customer may still be pressing Enter. That must not book a second time.
    const config = { autoFocus: '.button-row .accent' };
    const goesThere = await openConfirmDialog(this.modal, texts[last.is](last.what), buttons, config);
    if (goesThere) await this.router.navigateByUrl(last.address);
    return goesThere === undefined ? undefined : !goesThere;
  }
}

/** Returns the fleet's page that shows these requests: the page for priced quotes if there are any. */
export function quotesOf(requests: readonly Pick<BulkResult, 'jobRequestStatus'>[]): string {
  const { NEW, PENDING } = JOB_REQUEST_STATUS;
  const isPriced = requests.some(({ jobRequestStatus }) =>
    [NEW, PENDING].some((status) => status === jobRequestStatus),
  );
  return `/fleet/quotes/${isPriced ? 'schedule' : 'approve'}`;
}

export const wasMade = ({ is }: BookingOutcome) => is === 'appointment' || is === 'quote';
