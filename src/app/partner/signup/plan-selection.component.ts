/*
 * Lists the offers that PartnerSignup holds and passes the visitor's choice on to the enrolment.
 * It loads nothing when it opens: offers, company and programme come from the shared sign-up, so
 * the same page serves Prevalo and Maintenance.
 */
import { Component, computed, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { Router } from '@angular/router';
import { ErrorComponent } from '../../shared/errors/error.component';
import { TryAgainComponent } from '../../shared/errors/try-again.component';
import { describePage } from '../../shared/page-description';
import { MoneyPipe } from '../../shared/pipes/money.pipe';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { BenefitListComponent } from '../membership/benefit-list.component';
import { PartnerSignup } from './partner-signup';

/** Shows a broker's offers side by side, and lets the visitor choose one. */
@Component({
  selector: 'app-plan-selection',
  imports: [
    BenefitListComponent,
    ErrorComponent,
    MatButton,
    MoneyPipe,
    TryAgainComponent,
    VidadiSpinnerComponent,
  ],
  templateUrl: './plan-selection.component.html',
  styleUrl: './plan-selection.component.scss',
})
export class PlanSelectionComponent {
  private readonly router = inject(Router);

  protected readonly signup = inject(PartnerSignup);

  protected readonly programme = this.signup.programme;
  protected readonly company = computed(() => this.signup.choice().companyDetails);
  /**
   * The cheapest comes first. toSorted makes a copy, because the array belongs to the sign-up's
   * state and must not be reordered.
   */
  protected readonly offers = computed(() =>
    this.signup.choice().allMemberships.toSorted((one, other) => one.retailPrice - other.retailPrice),
  );

  constructor() {
    const name = `Vidadi ${this.programme.name} Program`;
    describePage(`Vidadi - ${name}`, name, 'noindex, nofollow');
  }

  protected selectMembership(membershipCode: number): void {
    // The choice is stored before the navigation, because the guard of `signup` looks for it. For
    // Prevalo, the address is then /prevalo/partner/signup.
    this.signup.select(membershipCode);
    void this.router.navigate([this.programme.address, 'signup']);
  }
}
