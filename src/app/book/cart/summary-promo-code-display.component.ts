/*
 * Lists the discounts found in the cart's quote as chips, with the amount saved below them. The
 * list of discounts decides whether the component is visible at all, while the saving is read
 * separately from the same quote.
 */
import { Component, computed, inject } from '@angular/core';
import { JobRequestService } from './job-request.service';
import { discountName } from '../../core/records/discount';
import { MoneyPipe } from '../../shared/pipes/money.pipe';
import { VidadiSubheaderComponent } from '../../shared/widgets/vidadi-subheader.component';

/** Shows the promo codes that the backend has applied, and how much they save. */
@Component({
  selector: 'app-summary-promo-code-display',
  imports: [MoneyPipe, VidadiSubheaderComponent],
  template: `
    @if (discounts(); as discounts) {
      <app-vidadi-subheader [subheader]="discounts.length === 1 ? 'Promo Code' : 'Promo Codes'" />
      <ul>
        @for (discount of discounts; track $index) {
          <li class="chip chip-success">
            <strong>{{ discountName(discount) }}</strong>
          </li>
        }
      </ul>
      <p>You save: {{ saved() | money: quote().currency?.code }}</p>
    }
  `,
  styles: `
    ul {
      display: flex;
      flex-wrap: wrap;
      gap: var(--vidadi-space-s);
      margin: 0 0 var(--vidadi-space-s);
      padding: 0;
    }

    p {
      margin: 0;
    }
  `,
  host: { '[hidden]': '!discounts()' },
})
export class SummaryPromoCodeDisplayComponent {
  private readonly cart = inject(JobRequestService);

  protected readonly quote = this.cart.quote;
  /**
   * Gives null rather than an empty list, since an empty array is truthy and would leave the
   * heading and the host visible. Discounts also stay hidden while the cart has no services.
   */
  protected readonly discounts = computed(() => {
    const { discounts } = this.quote();
    return discounts?.length && this.cart.jobRequest().services.length > 0 ? discounts : null;
  });
  /**
   * This is the quote's overall discount, not a sum over the chips: -15 and 15 both show as 15,
   * and a missing one as 0.
   */
  protected readonly saved = computed(() => Math.abs(this.quote().discount ?? 0));
  protected readonly discountName = discountName;
}
