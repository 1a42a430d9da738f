import { DecimalPipe } from '@angular/common';
import { Component, computed, inject, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { Router } from '@angular/router';
import { ErrorComponent } from '../../shared/errors/error.component';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { BenefitListComponent } from '../membership/benefit-list.component';
import type { PartnerSignup } from './partner-signup';

/** What a broker offers, side by side. */
@Component({
  selector: 'app-plan-selection',
  imports: [BenefitListComponent, DecimalPipe, ErrorComponent, MatButton, VidadiSpinnerComponent],
  templateUrl: './plan-selection.component.html',
  styleUrl: './plan-selection.component.scss',
})
export class PlanSelectionComponent {
  private readonly router = inject(Router);

  readonly signup = input.required<PartnerSignup>();

  protected readonly programme = computed(() => this.signup().programme);
  protected readonly company = computed(() => this.signup().choice().companyDetails);
  protected readonly offers = computed(() =>
    this.signup()
      .choice()
      .allMemberships.toSorted((one, other) => one.retailPrice - other.retailPrice),
  );

  protected selectMembership(membershipCode: number): void {
    this.signup().select(membershipCode);
    void this.router.navigate([this.programme().address, 'signup']);
  }
}
