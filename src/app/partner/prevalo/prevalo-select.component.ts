/*
 * Shows the shared plan selection as a Prevalo page. Its own provider answers requests for
 * PartnerSignup with PrevaloSignupService, so app-plan-selection reads and changes the choices
 * held there.
 */
import { Component } from '@angular/core';
import { describePage } from '../../shared/page-description';
import { PlanSelectionComponent } from '../signup/plan-selection.component';
import { PartnerSignup } from '../signup/partner-signup';
import { PrevaloSignupService } from './prevalo-signup.service';

@Component({
  selector: 'app-prevalo-select',
  imports: [PlanSelectionComponent],
  providers: [{ provide: PartnerSignup, useExisting: PrevaloSignupService }],
  template: `<app-plan-selection />`,
})
export class PrevaloSelectComponent {
  constructor() {
    describePage('Vidadi - Vidadi Prevalo Program', 'Vidadi Prevalo Program', 'noindex, nofollow');
  }
}
