/*
 * Turns one approval into rows of prices: a section for each item in its detail, then rows for the
 * approval as a whole. Both lists derive from the two required inputs, so a new approval or money
 * value recomputes them, and app-price-rows draws the result.
 */
import { Component, computed, input } from '@angular/core';
import type { QuoteApproval } from '../../core/records/quote';
import { VidadiSubheaderComponent } from '../../shared/widgets/vidadi-subheader.component';
import { approvalRows, approvedItemRows, Money } from './breakdown-rows';
import { PriceRowsComponent } from './price-rows.component';

/** Shows which prices have been approved so far, by whom and when. */
@Component({
  selector: 'app-quote-approval-history',
  imports: [PriceRowsComponent, VidadiSubheaderComponent],
  template: `
    <app-vidadi-subheader subheader="Quote Approval History" />
    @for (item of items(); track $index) {
      <section>
        <h3>
          {{ item.name }}
          @if (item.description) {
            <small>*{{ item.description }}</small>
          }
        </h3>
        <app-price-rows [rows]="item.rows" />
      </section>
    }
    <app-price-rows [rows]="rows()" />
  `,
  styleUrl: './breakdown-section.scss',
  host: { class: 'stack' },
})
export class QuoteApprovalHistoryComponent {
  readonly approval = input.required<QuoteApproval>();
  readonly money = input.required<Money>();

  /**
   * An approval without a detail gives an empty list, which leaves just the rows for the whole.
   * The spread keeps name and description for the template beside the added rows.
   */
  protected readonly items = computed(() =>
    (this.approval().detail ?? []).map((item) => ({ ...item, rows: approvedItemRows(item, this.money()) })),
  );
  protected readonly rows = computed(() => approvalRows(this.approval(), this.money()));
}
