/*
 * Gives the price breakdown a page of its own, with a heading above a card. The page holds no
 * price data and passes no inputs, so the breakdown has to find its quote by itself.
 */
import { Component } from '@angular/core';
import { faReceipt } from '@fortawesome/free-solid-svg-icons/faReceipt';
import { leaveWithUser } from '../../core/session/leave-with-user';
import { stepBackOr } from '../../shared/links/step-back';
import { describePage } from '../../shared/page-description';
import { IconComponent } from '../../shared/widgets/icon.component';
import { PriceBreakdownComponent } from './price-breakdown.component';

/** The page that shows the price breakdown. */
@Component({
  selector: 'app-price-breakdown-page',
  imports: [IconComponent, PriceBreakdownComponent],
  template: `
    <header class="page-heading">
      <app-icon [icon]="icons.price" />
      <h1>Price Breakdown</h1>
    </header>
    <app-price-breakdown class="card" (closed)="leave()" />
  `,
  host: { class: 'page-narrow' },
})
export class PriceBreakdownPageComponent {
  protected readonly icons = { price: faReceipt };
  /**
   * Runs when the breakdown emits closed, which can happen without a click: it also does so after
   * saving a receipt.
   */
  protected readonly leave = stepBackOr('/');

  constructor() {
    describePage('Vidadi - Price Breakdown');
    leaveWithUser();
  }
}
