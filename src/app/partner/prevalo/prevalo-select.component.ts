import { Component, inject } from '@angular/core';
import { describePage } from '../../shared/page-description';
import { PlanSelectionComponent } from '../signup/plan-selection.component';
import { PrevaloSignupService } from './prevalo-signup.service';

@Component({
  selector: 'app-prevalo-select',
  imports: [PlanSelectionComponent],
  template: `<app-plan-selection [signup]="signup" />`,
})
export class PrevaloSelectComponent {
  protected readonly signup = inject(PrevaloSignupService);

  constructor() {
    describePage('Vidadi - Vidadi Prevalo Program', 'Vidadi Prevalo Program', 'noindex, nofollow');
  }
}
