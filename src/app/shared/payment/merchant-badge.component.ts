import { Component, inject } from '@angular/core';
import { SETTINGS } from '../../platform/settings';
import { SiteLinkDirective } from '../links/site-link.directive';

/** Shows the payment gateway's proof that the merchant is genuine. Not every merchant has one. */
@Component({
  selector: 'app-merchant-badge',
  imports: [SiteLinkDirective],
  template: `
    @if (badge) {
      <a appSiteLink target="_blank" [href]="badge.linkUrl">
        <img width="210" height="33" alt="Verified merchant" [src]="badge.imageUrl" />
      </a>
    }
  `,
  styles: `
    :host,
    img {
      display: block;
    }
  `,
})
export class MerchantBadgeComponent {
  protected readonly badge = inject(SETTINGS).merchantBadge;
}
