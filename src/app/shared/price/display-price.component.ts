/*
 * Splits an amount into a whole part and two digits of cents, which the template styles
 * separately. Both parts derive from one rounded number of cents, so they can't disagree, and they
 * follow changes of the price and the currency symbol.
 */
import { booleanAttribute, Component, computed, inject, input } from '@angular/core';
import { CurrencyService } from '../../core/currency.service';
import { amountFrom, cents } from '../../core/utilities/money';

/** Shows an amount of money: $1,234.50. */
@Component({
  selector: 'app-display-price',
  template: `{{ whole() }}<span class="point">.</span><span class="cents">{{ cents() }}</span>`,
  styles: `
    :host {
      white-space: nowrap;
    }

    // The raised cents must not make the line higher than the text beside it.
    :host(.offset) :is(.point, .cents) {
      line-height: 0;
    }

    :host(.offset) .point {
      font-size: 0;
    }

    :host(.offset) .cents {
      font-size: max(0.5em, 0.75rem);
      // The line under the cents is thicker than that of a link, as on a price tag.
      text-decoration: underline 0.14em;
      text-underline-offset: 0.16em;
      vertical-align: super;
    }
  `,
  host: { '[class.offset]': 'offsetCents()' },
})
export class DisplayPriceComponent {
  private readonly currency = inject(CurrencyService).symbol;

  readonly price = input<number | string | null>();
  /** Shows the cents small and raised, without a decimal point. */
  readonly offsetCents = input(false, { transform: booleanAttribute });

  /**
   * Rounding comes before the split, so that it carries over: 10.999 becomes 1100 cents, shown as
   * 11 and 00. A text that isn't a number counts as zero.
   */
  private readonly totalCents = computed(() => cents(amountFrom(this.price()) || 0));
  protected readonly whole = computed(() => {
    // The decimal point is always a dot, so the thousands need a comma.
    const units = Math.trunc(Math.abs(this.totalCents()) / 100).toLocaleString('en-US');
    // The sign comes from the total, since the units of -0.5 are 0 and would lose it.
    return (this.totalCents() < 0 ? '-' : '') + this.currency() + units;
  });
  protected readonly cents = computed(() => String(Math.abs(this.totalCents()) % 100).padStart(2, '0'));
}
