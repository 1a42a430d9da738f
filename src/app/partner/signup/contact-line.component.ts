import { Component, inject } from '@angular/core';
import { SETTINGS } from '../../platform/settings';
import { SiteLinkDirective } from '../../shared/links/site-link.directive';

/** Links to our website and our telephone number, for visitors who come from a partner. */
@Component({
  selector: 'app-contact-line',
  imports: [SiteLinkDirective],
  template: `
    <a appSiteLink class="link" href="/">{{ site }}</a>
    |
    <a class="link" [href]="'tel:+1' + phone.replaceAll('-', '')">{{ phone }}</a>
  `,
})
export class ContactLineComponent {
  private readonly settings = inject(SETTINGS);

  protected readonly site = new URL(this.settings.publicSiteUrl).host;
  protected readonly phone = this.settings.supportPhone;
}
