/*
 * Breaks a transaction down into sections for services, extras, payments and totals. These four
 * read the transaction through one shared signal that has passed withoutSalesTax, while the payers
 * come from the separate details. A list that turns out empty hides its section, heading included.
 */
import { Component, computed, input } from '@angular/core';
import type { QuoteDetails, QuoteTransaction } from '../../core/records/quote';
import { parseServiceNotes } from '../../core/utilities/service-notes';
import { VidadiSubheaderComponent } from '../../shared/widgets/vidadi-subheader.component';
import {
  extraRows,
  hasFixedPrice,
  Money,
  payerRows,
  paymentRows,
  serviceRows,
  totalRows,
  withoutSalesTax,
} from './breakdown-rows';
import { PriceRowsComponent } from './price-rows.component';

/** Shows one transaction: its services, the extras, the payments and the totals. */
@Component({
  selector: 'app-quote-transaction',
  imports: [PriceRowsComponent, VidadiSubheaderComponent],
  template: `
    <app-vidadi-subheader [subheader]="transaction().txnId ? 'Transaction' : 'Quote'" />
    @for (service of services(); track $index) {
      <section>
        <h3>
          {{ service.description }}
          @if (service.hasFixedPrice) {
            <small>* Fixed Price</small>
          }
        </h3>
        <app-price-rows [rows]="service.rows" />
        @if (service.notes; as notes) {
          @if (notes.diag_notes) {
            <h4>Diagnostic Summary</h4>
            @for (pair of notes.diag_notes; track $index) {
              <p>
                {{ pair.question }}<br />
                <em>{{ pair.answer }}</em>
              </p>
            }
          }
          @if (notes.cust_notes) {
            <h4>Customer Notes</h4>
            <p>{{ notes.cust_notes }}</p>
          }
        }
      </section>
    }
    @if (extras().length > 0) {
      <section>
        @if (hasExtras()) {
          <h3>Extras</h3>
        }
        <app-price-rows [rows]="extras()" />
      </section>
    }
    @if (payments().length > 0) {
      <section>
        <h3>Payment</h3>
        <app-price-rows [rows]="payments()" />
      </section>
    }
    @if (totals().length > 0) {
      <section>
        <h3>Totals</h3>
        <app-price-rows [rows]="totals()" />
        @if (payers().length > 0) {
          <app-price-rows class="payers" [rows]="payers()" />
        }
      </section>
    }
  `,
  styleUrl: './breakdown-section.scss',
  host: { class: 'stack' },
})
export class QuoteTransactionComponent {
  /**
   * The heading reads this input directly: with a txnId it says Transaction, without one Quote.
   */
  readonly transaction = input.required<QuoteTransaction>();
  /**
   * Supplies the payer rows. They sit inside the Totals section, so they stay hidden as long as
   * there are no total rows.
   */
  readonly details = input.required<QuoteDetails>();
  readonly money = input.required<Money>();

  /**
   * Common source for the sections below. A section that read transaction() instead would skip
   * withoutSalesTax and could disagree with the others.
   */
  private readonly shown = computed(() => withoutSalesTax(this.transaction()));
  /**
   * Missing services count as none. Notes are parsed here, when the transaction or money changes,
   * and not on each render. A service without notes gets null, which makes the template skip both
   * the diagnostic summary and the customer notes.
   */
  protected readonly services = computed(() =>
    (this.shown().services ?? []).map((service) => ({
      description: service.description,
      hasFixedPrice: hasFixedPrice(service),
      rows: serviceRows(service, this.money()),
      notes: service.notes ? parseServiceNotes(service.notes) : null,
    })),
  );
  /**
   * Decides on the Extras heading alone. The section itself depends on extras(), so rows that
   * extraRows returns for a transaction without txnDetails appear with no heading above them.
   */
  protected readonly hasExtras = computed(() => !!this.shown().txnDetails?.length);
  protected readonly extras = computed(() => extraRows(this.shown(), this.money()));
  protected readonly payments = computed(() => paymentRows(this.shown(), this.money()));
  protected readonly totals = computed(() => totalRows(this.shown(), this.money()));
  protected readonly payers = computed(() => payerRows(this.details(), this.money()));
}
