/*
 * Serves different partners with one page, as the data of the route name the partner, its people
 * and the promo code. Creating the component is enough to hand the code to PromoCodes; the visitor
 * needn't click anything.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { SETTINGS } from '../../platform/settings';
import { PromoCodes } from '../../core/user/promo-codes';
import { HideInAppDirective } from '../../shared/links/hide-in-app.directive';
import { SiteLinkDirective } from '../../shared/links/site-link.directive';
import { describePage } from '../../shared/page-description';
import type { PartnerOffer } from './partner-offer';

/** Welcomes the drivers or couriers of a partner, and stores the partner's promo code for their next booking. */
@Component({
  selector: 'app-partner-offer',
  imports: [HideInAppDirective, MatButton, RouterLink, SiteLinkDirective],
  templateUrl: './partner-offer.component.html',
  styleUrls: ['../promo-page.scss', './partner-offer.component.scss'],
})
export class PartnerOfferComponent {
  protected readonly settings = inject(SETTINGS);
  /**
   * The cast is unchecked, so the route has to supply partner, people and promoCode.
   */
  protected readonly offer = inject(ActivatedRoute).snapshot.data as PartnerOffer;
  /**
   * Drops the leading scheme to give a short text. Used as a link target, it would be taken for a
   * relative path.
   */
  protected readonly membershipPage = `${this.settings.publicSiteUrl}/membership`.replace(/^https?:\/\//, '');

  constructor() {
    const { partner, people, promoCode } = this.offer;
    describePage(
      `Vidadi - ${partner}`,
      `Car repair that comes to you, with an offer for ${partner} ${people}`,
    );
    inject(PromoCodes).offer(promoCode);
  }
}
