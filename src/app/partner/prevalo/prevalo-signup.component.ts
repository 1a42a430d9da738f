/*
 * Wraps the shared enrolment for Prevalo. What is injected below it as PartnerSignup is the
 * existing PrevaloSignupService, not a second instance, so both names lead to the same choices.
 */
import { Component } from '@angular/core';
import { describePage } from '../../shared/page-description';
import { EnrolmentComponent } from '../enrolment/enrolment.component';
import { PartnerSignup } from '../signup/partner-signup';
import { PrevaloSignupService } from './prevalo-signup.service';

@Component({
  selector: 'app-prevalo-signup',
  imports: [EnrolmentComponent],
  providers: [{ provide: PartnerSignup, useExisting: PrevaloSignupService }],
  template: `<app-enrolment />`,
})
export class PrevaloSignupComponent {
  constructor() {
    describePage('Vidadi - Vidadi Prevalo Program', undefined, 'noindex, nofollow');
  }
}
