import { DestroyRef, inject, Injectable } from '@angular/core';
import { moneyText } from '../../core/utilities/money';
import { withPatience } from '../../platform/patience';
import { openConfirmDialog, WarningData } from '../../shared/dialogs/confirm-dialog-content.component';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { JobRequestService } from '../cart/job-request.service';
import { PromoCodeEntry } from '../cart/promo-code-entry';

/**
 * Makes sure that nothing is booked at a price that the customer hasn't seen. With a press on a step's main button,
 * customers agree to the price on the page, or to a lower one with their promo code. If the price has changed, they see
 * the new one before anything is booked.
 */
@Injectable()
export class AgreedPrice {
  private readonly cart = inject(JobRequestService);
  private readonly promoCode = inject(PromoCodeEntry);
  private readonly modal = inject(VidadiModalService);
  private readonly destroyRef = inject(DestroyRef);

  /** The total that the page showed at the last press. */
  private total: number | undefined;
  /** Whether the price has been loaded since then. */
  private isFresh = false;

  /**
   * To be called right after the press. Waits for a price that is being loaded. Returns false if a typed promo code was
   * refused.
   */
  async settle(): Promise<boolean> {
    const { updating, formerTotal, total: shown = formerTotal } = this.cart.quote();
    this.total = shown;
    this.isFresh = !!updating;
    if (this.promoCode.isPending()) {
      if (!(await this.promoCode.apply())) return false;
      this.isFresh = true;
      const { total } = this.cart.quote();
      if (total && shown && total < shown) this.total = total;
    }
    await this.cart.priceSettled();
    return true;
  }

  /**
   * To be called before the booking. Returns whether the price is still the one that the customer agreed to. If it has
   * changed, a dialog shows the new one. If the backend doesn't answer, the shown price counts.
   */
  async holds(): Promise<boolean> {
    // Staff will work out the price.
    if (this.cart.isCustomQuote()) return true;
    if (!this.isFresh) await withPatience(this.cart.confirmPrice());
    if (this.cart.quote().total === this.total) return true;
    if (!this.destroyRef.destroyed)
      await openConfirmDialog(this.modal, this.explanation(), { primary: 'OK' });
    return false;
  }

  private explanation(): WarningData {
    if (this.cart.isCustomQuote())
      return { message1: 'There is no longer an instant price for this. Our staff can send you a quote.' };
    const { total, currency } = this.cart.quote();
    if (!total) return { message1: 'We could not get your price. Please try again before you book.' };
    const former = this.total ? `, not ${moneyText(this.total, currency?.code)}` : '';
    return {
      message1: `Your total is now ${moneyText(total, currency?.code)}${former}.`,
      message2: 'Nothing has been booked yet. If you agree, please press the button again.',
    };
  }
}
