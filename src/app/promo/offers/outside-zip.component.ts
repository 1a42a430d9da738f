/*
 * Confirms a sign-up from a zip code that isn't served yet, with fixed text above the shared promo
 * block.
 */
import { Component } from '@angular/core';
import { describePage } from '../../shared/page-description';
import { PromoHtmlComponent } from '../blocks/promo-html.component';

/** Thanks a visitor who lives outside our service area. */
@Component({
  selector: 'app-outside-zip',
  imports: [PromoHtmlComponent],
  template: `
    <section class="page-narrow">
      <h1>Thanks for signing up with Vidadi!</h1>
      <p>We don't service your zip code yet, but we'll send you an email when we're near you.</p>
    </section>
    <app-promo-html class="page" />
  `,
  // Centred, like the content below.
  styles: `
    .page-narrow {
      text-align: center;

      p {
        text-wrap: balance;
      }
    }
  `,
})
export class OutsideZipComponent {
  constructor() {
    // The last argument asks search engines neither to list this page nor to follow its links, as
    // it makes sense just after a sign-up.
    describePage('Vidadi - Coming Soon', 'Special offer for new users on Vidadi', 'noindex, nofollow');
  }
}
