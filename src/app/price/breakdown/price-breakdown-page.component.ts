import { Component } from '@angular/core';
import { FaIconComponent } from '@fortawesome/angular-fontawesome';
import { faReceipt } from '@fortawesome/free-solid-svg-icons';
import { stepBackOr } from '../../shared/links/step-back';
import { describePage } from '../../shared/page-description';
import { PriceBreakdownComponent } from './price-breakdown.component';

/** The price breakdown at an address of its own. */
@Component({
  selector: 'app-price-breakdown-page',
  imports: [FaIconComponent, PriceBreakdownComponent],
  template: `
    <header class="page-heading">
      <fa-icon [icon]="icons.price" />
      <h1>Price Breakdown</h1>
    </header>
    <app-price-breakdown class="card" (closed)="leave()" />
  `,
  host: { class: 'page-narrow' },
})
export class PriceBreakdownPageComponent {
  protected readonly icons = { price: faReceipt };
  protected readonly leave = stepBackOr('/');

  constructor() {
    describePage('Vidadi - Price Breakdown');
  }
}
