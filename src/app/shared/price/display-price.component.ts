import { booleanAttribute, Component, computed, inject, input } from '@angular/core';
import { CurrencyService } from '../../core/currency.service';
import { cents } from '../../core/utilities/money';

/** An amount of money, as in $1,234.50. */
@Component({
  selector: 'app-display-price',
  template: `{{ whole() }}<span class="point">.</span><span class="cents">{{ cents() }}</span>`,
  styles: `
    :host {
      white-space: nowrap;
    }

    // The price keeps to the line of the text beside it.
    :host(.offset) :is(.point, .cents) {
      line-height: 0;
    }

    :host(.offset) .point {
      font-size: 0;
    }

    :host(.offset) .cents {
      font-size: max(0.5em, 0.75rem);
      // Thicker than the underline of a link, like on a price tag.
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
  /** Sets the cents small and raised, in place of a decimal point. */
  readonly offsetCents = input(false, { transform: booleanAttribute });

  private readonly totalCents = computed(() => cents(Number(this.price()) || 0));
  protected readonly whole = computed(() => {
    // The decimal point is fixed, so the thousands separator has to match it.
    const units = Math.trunc(Math.abs(this.totalCents()) / 100).toLocaleString('en-US');
    return (this.totalCents() < 0 ? '-' : '') + this.currency() + units;
  });
  protected readonly cents = computed(() => String(Math.abs(this.totalCents()) % 100).padStart(2, '0'));
}
