import { DestroyRef, inject, Injectable } from '@angular/core';
import { AskOnce } from '../../core/requests/ask-once';
import { codeOf, done, failed, reasonFor } from '../../core/requests/outcome';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { openErrorDialog } from '../../shared/dialogs/error-dialog';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { BookingAnswers } from '../stored/booking-answers';
import { JobRequestService } from './job-request.service';

const COMPONENT = 'AddDiscountComponent';

const unanswered = {
  header: 'Uh oh!',
  message: 'We could not check your promo code. Please try again, or leave it out.',
};

/**
 * Applies the promo code that a customer types while booking. The code of a signed-in user belongs to the account, and
 * a visitor's code to the device. The customer applies it with the button beside it, or by going on with the booking.
 */
@Injectable()
export class PromoCodeEntry {
  private readonly cart = inject(JobRequestService);
  private readonly askOnce = inject(AskOnce);
  private readonly userService = inject(UserService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly modal = inject(VidadiModalService);
  private readonly answers = inject(BookingAnswers);
  private readonly destroyRef = inject(DestroyRef);

  /** Which of the two forms is open: the one on the last step, or the one in the cart. */
  readonly openIn = this.answers.answer<'cart' | 'total' | null>('promo form', null);
  readonly typed = this.answers.answer('promo code', { promoCode: '' });
  private applying: Promise<boolean> | null = null;

  /** Whether there is a code that has not been applied yet. */
  isPending(): boolean {
    return !!this.openIn() && !!this.typed().promoCode.trim();
  }

  /**
   * Applies the typed code. Returns true once the customer has the new price, and false once the customer has read that
   * the code was refused.
   */
  apply(): Promise<boolean> {
    this.applying ??= this.savePromoCode().finally(() => (this.applying = null));
    return this.applying;
  }

  trackClick(): void {
    this.eventTrackingService.clickForm('promo code', COMPONENT);
  }

  private async savePromoCode(): Promise<boolean> {
    const { formerTotal, total: former = formerTotal } = this.cart.quote();
    const outcome = await this.askOnce.ask<object>({
      what: 'your promo code',
      // A lower price shows that the code was accepted.
      look: async () => {
        await this.cart.confirmPrice();
        const { total } = this.cart.quote();
        return total && former && total < former ? done({}) : failed();
      },
      send: () => {
        const details = { ...this.userService.user(), userId: null };
        return this.userService.sendPromoCode(this.typed().promoCode, COMPONENT, details);
      },
    });
    if (this.destroyRef.destroyed) return false;
    if (outcome.is !== 'done' && !codeOf(outcome)) {
      await openErrorDialog(this.modal, reasonFor(outcome, unanswered));
      return false;
    }
    // The form closes after every reply.
    this.openIn.set(null);
    this.typed.set({ promoCode: '' });
    if (outcome.is === 'done') await this.cart.refreshPrice();
    else await openErrorDialog(this.modal, { header: 'Promo code invalid', message: 'Please try again' });
    return outcome.is === 'done';
  }
}
