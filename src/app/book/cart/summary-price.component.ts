/*
 * Renders the cart's quote in one of two states: a spinner while the quote is updating, otherwise
 * the total, with the undiscounted price struck through before it if there is one. It keeps no
 * state of its own and follows the cart's quote.
 */
import { Component, computed, inject } from '@angular/core';
import { CurrencyService } from '../../core/currency.service';
import { amountText } from '../../core/utilities/money';
import { JobRequestService } from './job-request.service';
import { DisplayPriceComponent } from '../../shared/price/display-price.component';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';

/** Shows what the cart costs and, if there are discounts, what it would cost without them. */
@Component({
  selector: 'app-summary-price',
  imports: [DisplayPriceComponent, VidadiSpinnerComponent],
  template: `
    @if (quote().updating) {
      <app-vidadi-spinner diameter="40" />
    } @else {
      @if (fullPrice(); as price) {
        <s>{{ currency() }}{{ amountText(price) }}</s>
      }
      <app-display-price offsetCents [price]="quote().total" />
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: center;
      gap: var(--vidadi-space-s) 12px;
      min-height: 48px;
    }

    s {
      font: var(--mat-sys-title-large);
    }

    app-display-price {
      font-size: 2.5rem;
      font-weight: 700;
      line-height: 1;
    }
  `,
})
export class SummaryPriceComponent {
  protected readonly currency = inject(CurrencyService).symbol;
  protected readonly quote = inject(JobRequestService).quote;
  protected readonly amountText = amountText;
  /**
   * Adds the discount back to the total, whichever sign it comes with: a total of 80 with a
   * discount of 20 or -20 gives 100. A missing or zero discount gives null, which leaves out the
   * struck-through price.
   */
  protected readonly fullPrice = computed(() => {
    const { total = 0, discount } = this.quote();
    return discount ? total + Math.abs(discount) : null;
  });
}
