import { Component } from '@angular/core';
import { describePage } from '../../shared/page-description';
import { PromoHtmlComponent } from '../blocks/promo-html.component';

/** Thanks a visitor for signing up. The promo code stays valid until we serve the visitor's city. */
@Component({
  selector: 'app-coming-soon-thank-you',
  imports: [PromoHtmlComponent],
  template: `
    <section class="page-narrow">
      <h1>Congratulations! You have claimed your promo code.</h1>
      <p>We'll email you when we're in your city, so you can book your discounted service!</p>
    </section>
    <app-promo-html class="page" />
  `,
  // Centred, like the content below.
  styles: '.page-narrow { text-align: center; }',
})
export class ComingSoonThankYouComponent {
  constructor() {
    describePage('Vidadi - Coming Soon');
  }
}
