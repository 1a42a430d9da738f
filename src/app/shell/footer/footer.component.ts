/*
 * Gathers what the footer's template shows: the office address for the user's market, the year and
 * the links to the social networks. The address follows the market as a computed signal, while the
 * year and the links are fixed when the component is created.
 */
import { Component, computed, inject, input } from '@angular/core';
import { faInstagram } from '@fortawesome/free-brands-svg-icons/faInstagram';
import { faSquareFacebook } from '@fortawesome/free-brands-svg-icons/faSquareFacebook';
import { faSquareTwitter } from '@fortawesome/free-brands-svg-icons/faSquareTwitter';
import { SETTINGS } from '../../platform/settings';
import { marketKey } from '../../core/utilities/markets';
import { ownValue } from '../../core/utilities/records';
import { HideInAppDirective } from '../../shared/links/hide-in-app.directive';
import { SiteLinkDirective } from '../../shared/links/site-link.directive';
import { IconComponent } from '../../shared/widgets/icon.component';
import { PresentUser } from '../present-user';

@Component({
  selector: 'app-footer',
  imports: [IconComponent, HideInAppDirective, SiteLinkDirective],
  templateUrl: './footer.component.html',
  styleUrl: './footer.component.scss',
})
export class FooterComponent {
  protected readonly settings = inject(SETTINGS);
  protected readonly presentUser = inject(PresentUser);

  readonly shown = input(true);

  /**
   * Computed again when the market signal changes, so the address follows a user whose market
   * becomes known or changes later.
   */
  protected readonly officeAddress = computed(() =>
    ownValue(this.settings.officeAddresses, marketKey(this.presentUser.market())),
  );
  protected readonly currentYear = new Date().getFullYear();
  /**
   * Reads the settings while the fields are being initialised, so it has to stay below the field
   * that injects them.
   */
  protected readonly profiles = [
    { name: 'Facebook', icon: faSquareFacebook, address: this.settings.socialLinks.facebook },
    { name: 'Instagram', icon: faInstagram, address: this.settings.socialLinks.instagram },
    { name: 'Twitter', icon: faSquareTwitter, address: this.settings.socialLinks.twitter },
  ];
}
