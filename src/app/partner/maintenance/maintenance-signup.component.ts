/*
 * Sets the page description and shows the enrolment, for which `PartnerSignup` means the
 * maintenance signup. With `useClass` instead, this component would get a new instance and lose
 * what was chosen before.
 */
import { Component } from '@angular/core';
import { describePage } from '../../shared/page-description';
import { EnrolmentComponent } from '../enrolment/enrolment.component';
import { PartnerSignup } from '../signup/partner-signup';
import { MaintenanceSignupService } from './maintenance-signup.service';

@Component({
  selector: 'app-maintenance-signup',
  imports: [EnrolmentComponent],
  providers: [{ provide: PartnerSignup, useExisting: MaintenanceSignupService }],
  template: `<app-enrolment />`,
})
export class MaintenanceSignupComponent {
  constructor() {
    describePage('Vidadi - Vidadi Maintenance Program', undefined, 'noindex, nofollow');
  }
}
