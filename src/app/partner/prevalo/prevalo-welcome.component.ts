/*
 * Opens a broker's page of the Prevalo programme and starts the loading of its offers. The route
 * supplies the broker and the memberships, and the link's query may name a sales agent. ngOnInit
 * hands all of this to PartnerSignup, whose signals then drive the computed values here as the
 * offers arrive.
 */
import { Component, computed, inject, input, OnInit } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { amountText } from '../../core/utilities/money';
import { ErrorComponent } from '../../shared/errors/error.component';
import { TryAgainComponent } from '../../shared/errors/try-again.component';
import { describePage } from '../../shared/page-description';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { BenefitListComponent } from '../membership/benefit-list.component';
import type { BrokerRouteData } from '../membership/membership';
import { BrokerHeroComponent } from '../signup/broker-hero.component';
import { ContactLineComponent } from '../signup/contact-line.component';
import { PartnerSignup } from '../signup/partner-signup';
import { ServiceAreaComponent } from '../signup/service-area.component';

/** The page that tells the customers of a broker what the Prevalo programme does for them. */
@Component({
  selector: 'app-prevalo-welcome',
  imports: [
    BenefitListComponent,
    BrokerHeroComponent,
    ContactLineComponent,
    ErrorComponent,
    MatButton,
    RouterLink,
    ServiceAreaComponent,
    TryAgainComponent,
    VidadiSpinnerComponent,
  ],
  templateUrl: './prevalo-welcome.component.html',
  styleUrl: './prevalo-welcome.component.scss',
})
export class PrevaloWelcomeComponent implements OnInit {
  /**
   * Read once, when the component is created; a later change of the query doesn't reach it.
   */
  private readonly query = inject(ActivatedRoute).snapshot.queryParamMap;
  protected readonly signup = inject(PartnerSignup);

  readonly brokerId = input.required<BrokerRouteData['brokerId']>();
  readonly memberships = input.required<BrokerRouteData['memberships']>();

  /** The most expensive membership represents the programme. */
  protected readonly featured = computed(() => {
    // Retail prices of 99 and 150 put 150 first. While no offer is loaded, the result is
    // undefined. toSorted leaves the signal's own array in its order.
    const { allMemberships } = this.signup.choice();
    return allMemberships.toSorted((one, other) => other.retailPrice - one.retailPrice).at(0);
  });
  protected readonly hasOnePrice = computed(() => this.signup.choice().allMemberships.length === 1);

  protected readonly causes = [
    { name: 'Dead Battery', life: 'Average life: 4 years' },
    { name: 'Bad Alternator', life: 'Average life: 8 years' },
    { name: 'Bad Starter', life: 'Average life: 10 years' },
  ];
  protected readonly amountText = amountText;

  constructor() {
    describePage('Vidadi - Vidadi Prevalo Program', 'Vidadi Prevalo Program', 'noindex, nofollow');
  }

  ngOnInit(): void {
    // Required inputs have no value yet in the constructor, so they are read here.
    const brokerId = this.brokerId();
    // enter comes before load, since it makes earlier questions stale and would otherwise discard
    // the answer to this one.
    this.signup.enter(brokerId, this.query.get('agentId'));
    const offers = this.memberships().map(({ code, pricingPlanId }) => ({
      membershipCode: code,
      brokerId,
      ...(pricingPlanId && { pricingPlanId }),
    }));
    void this.signup.load(offers);
  }
}
