import { Component, inject } from '@angular/core';
import { describePage } from '../../shared/page-description';
import { EnrolmentComponent } from '../enrolment/enrolment.component';
import { PrevaloSignupService } from './prevalo-signup.service';

@Component({
  selector: 'app-prevalo-signup',
  imports: [EnrolmentComponent],
  template: `<app-enrolment [signup]="signup" />`,
})
export class PrevaloSignupComponent {
  protected readonly signup = inject(PrevaloSignupService);

  constructor() {
    describePage('Vidadi - Vidadi Prevalo Program', undefined, 'noindex, nofollow');
  }
}
