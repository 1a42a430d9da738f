/*
 * Puts a service's name and its price on one line, which wraps if the space is too narrow. While
 * the price is busy a spinner takes its place, even if an amount is already known. The regular
 * price is struck through and appears only together with an amount.
 */
import { Component, input } from '@angular/core';
import { DisplayPriceComponent } from '../../../shared/price/display-price.component';
import { VidadiSpinnerComponent } from '../../../shared/spinners/vidadi-spinner.component';
import type { ShownPrice } from './service-choice';

/** Shows the name of a service and its price. */
@Component({
  selector: 'app-service-header-price',
  imports: [DisplayPriceComponent, VidadiSpinnerComponent],
  template: `
    @if (name()) {
      <h2>{{ name() }}</h2>
    }
    @if (price()?.busy) {
      <app-vidadi-spinner diameter="25" />
    } @else if (price()?.amount) {
      <p>
        <strong><app-display-price [price]="price()?.amount" /></strong>
        @if (price()?.regular; as regular) {
          <span class="quiet"
            >Regular price: <s><app-display-price [price]="regular" /></s
          ></span>
        }
      </p>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: baseline;
      justify-content: space-between;
      gap: 0 var(--vidadi-space);
      padding-bottom: var(--vidadi-space-s);
      border-bottom: 1px solid var(--mat-sys-outline-variant);
    }

    h2,
    p {
      margin: 0;
      font: var(--mat-sys-title-large);
    }

    p {
      text-align: end;
    }

    // The price stays on the right, even if the name takes the whole line above it.
    h2 + * {
      margin-inline-start: auto;
    }

    span {
      display: block;
    }
  `,
})
export class ServiceHeaderPriceComponent {
  /**
   * Without a name the heading is left out, and the price can stand alone.
   */
  readonly name = input<string>();
  /**
   * Null, undefined and an amount of 0 all show no price, since the template tests whether the
   * amount is truthy.
   */
  readonly price = input<ShownPrice | null>();
}
