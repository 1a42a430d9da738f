import { Component, inject } from '@angular/core';
import { describePage } from '../../shared/page-description';
import { PlanSelectionComponent } from '../signup/plan-selection.component';
import { MaintenanceSignupService } from './maintenance-signup.service';

@Component({
  selector: 'app-maintenance-select',
  imports: [PlanSelectionComponent],
  template: `<app-plan-selection [signup]="signup" />`,
})
export class MaintenanceSelectComponent {
  protected readonly signup = inject(MaintenanceSignupService);

  constructor() {
    describePage('Vidadi - Vidadi Maintenance Program', 'Vidadi Maintenance Program', 'noindex, nofollow');
  }
}
