/*
 * Turns a quote into rows of labels and formatted amounts. The services are split by whether they
 * have a fixed price, so each is listed either under labor and parts or under the fixed prices. A
 * section without services is left out, while the totals are there for any quote that is not
 * missing. All rows are computed from the `quote` input and follow when it changes.
 */
import { formatCurrency } from '@angular/common';
import { Component, computed, inject, input, LOCALE_ID } from '@angular/core';
import { withAmounts } from '../core/jobs/quote-amounts';
import type { Quote } from '../core/records/quote';
import { isEmpty } from '../core/utilities/emptiness';
import { ErrorComponent } from '../shared/errors/error.component';
import { VidadiSubheaderComponent } from '../shared/widgets/vidadi-subheader.component';
import { PriceRow, PriceRowsComponent } from './breakdown/price-rows.component';

/** Shows what a quote costs in a few rows: labor and parts, services with a fixed price, totals. */
@Component({
  selector: 'app-basic-price-breakdown',
  imports: [ErrorComponent, PriceRowsComponent, VidadiSubheaderComponent],
  template: `
    @if (isMissing()) {
      <app-error errorMessage="Uh oh! Something went sideways. Please go back and try again!" />
    } @else {
      @if (variablePricedServices().length > 0) {
        <section>
          <app-vidadi-subheader subheader="Labor" />
          <app-price-rows [rows]="laborRows()" />
          @if ((quote().serviceHours ?? 0) < 1) {
            <p class="quiet">(minimum labor charge)</p>
          }
        </section>
        <section>
          <app-vidadi-subheader subheader="Parts" />
          <app-price-rows [rows]="partRows()" />
        </section>
      }
      @if (fixedPriceRows().length > 0) {
        <section>
          <app-vidadi-subheader subheader="Fixed Price Services" />
          <app-price-rows [rows]="fixedPriceRows()" />
        </section>
      }
      <section>
        <app-vidadi-subheader subheader="Totals" />
        <app-price-rows [rows]="totalRows()" />
        @if (quote().total; as total) {
          <dl class="prices">
            <div class="total">
              <dt>Total Fixed Price</dt>
              <dd>{{ money(total) }}</dd>
            </div>
          </dl>
        }
      </section>
    }
  `,
  styles: `
    p {
      margin: 0;
      text-align: end;
    }
  `,
  host: { class: 'stack' },
})
export class BasicPriceBreakdownComponent {
  private readonly locale = inject(LOCALE_ID);

  /**
   * Amounts can arrive as texts such as "1,250.50". They are converted here, once, so that the
   * computed values below can compare and subtract numbers.
   */
  readonly quote = input({}, { transform: (quote: Partial<Quote>) => withAmounts(quote) });

  protected readonly isMissing = computed(() => isEmpty(this.quote()));
  private readonly servicePrices = computed(() => this.quote().servicePrices ?? []);
  /**
   * A fixed price of 0 counts as none, so such a service is listed under labor and parts.
   */
  protected readonly variablePricedServices = computed(() =>
    this.servicePrices().filter(({ fixedPrice }) => !fixedPrice),
  );

  /**
   * The services appear by name only, since the quote has one labor amount for all of them.
   */
  protected readonly laborRows = computed<readonly PriceRow[]>(() => [
    ...this.variablePricedServices().map(({ name = '' }) => ({ label: name })),
    { label: 'Total Labor Cost', value: this.money(this.quote().labor), strong: true },
  ]);
  /**
   * A part's `price` covers its whole quantity and is not multiplied: 3 pads with a price of 40
   * give "Pad (3)" and $40.00. A part without a price gets an empty amount instead of $0.00.
   */
  protected readonly partRows = computed<readonly PriceRow[]>(() => [
    ...this.variablePricedServices()
      .flatMap(({ parts = [] }) => parts)
      .map(({ description = '', quantity = 1, price = 0 }) => ({
        label: quantity > 1 ? `${description} (${quantity})` : description,
        value: price > 0 ? this.money(price) : '',
      })),
    { label: 'Total Parts Cost', value: this.money(this.quote().parts), strong: true },
  ]);
  protected readonly fixedPriceRows = computed<readonly PriceRow[]>(() =>
    this.servicePrices()
      .filter(({ fixedPrice }) => fixedPrice)
      .map(({ name = '', fixedPrice }) => ({ label: name, value: this.money(fixedPrice) })),
  );
  protected readonly totalRows = computed<readonly PriceRow[]>(() => {
    const { total = 0, tax, discount, credit } = this.quote();
    // A subtotal needs a known tax, and 0 is one: a total of 120 with a tax of 0 gives $120.00,
    // whereas an undefined tax gives no subtotal.
    const amounts: readonly (readonly [string, number | undefined])[] = [
      ['Discounts', discount],
      ['Referral Credits', credit],
      ['Subtotal', tax === undefined ? undefined : total - tax],
      ['Tax', tax],
    ];
    // Amounts that are 0 or undefined drop out, but negative ones stay, such as a discount of -15.
    // If there is a total but no tax, a text takes the place of the tax amount.
    return [
      ...amounts.flatMap(([label, amount]) => (amount ? { label, value: this.money(amount) } : [])),
      ...(!tax && total > 0 ? [{ label: 'Tax', value: 'Plus Applicable Tax' }] : []),
    ];
  });

  /**
   * A missing amount is shown as $0.00. The locale decides the separators and the place of the
   * sign, and the currency code the number of decimals.
   */
  protected money(amount = 0): string {
    return formatCurrency(amount, this.locale, '$', 'USD');
  }
}
