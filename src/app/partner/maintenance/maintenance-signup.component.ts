import { Component, inject } from '@angular/core';
import { describePage } from '../../shared/page-description';
import { EnrolmentComponent } from '../enrolment/enrolment.component';
import { MaintenanceSignupService } from './maintenance-signup.service';

@Component({
  selector: 'app-maintenance-signup',
  imports: [EnrolmentComponent],
  template: `<app-enrolment [signup]="signup" />`,
})
export class MaintenanceSignupComponent {
  protected readonly signup = inject(MaintenanceSignupService);

  constructor() {
    describePage('Vidadi - Vidadi Maintenance Program', undefined, 'noindex, nofollow');
  }
}
