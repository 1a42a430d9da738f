/*
 * Sets the page description and shows the plan selection, with `PartnerSignup` bound to the
 * maintenance signup. `useExisting` passes on the instance that the injector already has, so this
 * page adds no separate signup state.
 */
import { Component } from '@angular/core';
import { describePage } from '../../shared/page-description';
import { PlanSelectionComponent } from '../signup/plan-selection.component';
import { PartnerSignup } from '../signup/partner-signup';
import { MaintenanceSignupService } from './maintenance-signup.service';

@Component({
  selector: 'app-maintenance-select',
  imports: [PlanSelectionComponent],
  providers: [{ provide: PartnerSignup, useExisting: MaintenanceSignupService }],
  template: `<app-plan-selection />`,
})
export class MaintenanceSelectComponent {
  constructor() {
    describePage('Vidadi - Vidadi Maintenance Program', 'Vidadi Maintenance Program', 'noindex, nofollow');
  }
}
