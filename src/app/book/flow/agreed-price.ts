import { DestroyRef, inject, Injectable } from '@angular/core';
import { amountText, getCurrencySymbol } from '../../core/utilities/money';
import { openConfirmDialog, WarningData } from '../../shared/dialogs/confirm-dialog-content.component';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { JobRequestService } from '../job-request.service';
import { PromoCodeEntry } from '../promo-code-entry.service';

/**
 * What customers agree to when they press the main button of a step: the price on the page, less what their promo code
 * takes off. Nothing is booked at another price before that has been shown.
 */
@Injectable()
export class AgreedPrice {
  private readonly cart = inject(JobRequestService);
  private readonly promoCode = inject(PromoCodeEntry);
  private readonly modal = inject(VidadiModalService);
  private readonly destroyRef = inject(DestroyRef);

  /** The total that the page showed at the last press. */
  private total: number | undefined;
  /** The backend has been asked since then. */
  private isFresh = false;

  /** Begins with a press: waits for a price that is on its way. False when a code that was typed is refused. */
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
    await this.cart.priceStands();
    return true;
  }

  /** Has the price confirmed before anything is booked. When it is another one, the customer is told. */
  async holds(): Promise<boolean> {
    // Staff will price it.
    if (this.cart.isCustomQuote()) return true;
    if (!this.isFresh) await this.cart.confirmPrice();
    if (this.cart.quote().total === this.total) return true;
    if (!this.destroyRef.destroyed)
      await openConfirmDialog(this.modal, this.explanation(), { primary: 'OK' });
    return false;
  }

  private explanation(): WarningData {
    if (this.cart.isCustomQuote())
      return { message1: 'There is no instant price for this any more. Our staff can send you a quote.' };
    const { total, currency } = this.cart.quote();
    if (!total) return { message1: 'We could not get your price. Please try again before you book.' };
    const money = (amount: number) => getCurrencySymbol(currency?.code) + amountText(amount);
    const former = this.total ? `, not ${money(this.total)}` : '';
    return {
      message1: `Your total is ${money(total)} now${former}.`,
      message2: 'Nothing has been booked yet. If you agree, please press the button again.',
    };
  }
}
