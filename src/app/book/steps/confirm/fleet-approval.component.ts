import { Component } from '@angular/core';
import { VidadiMessageComponent } from '../../../shared/messages/vidadi-message.component';
import { BookingStep, StepOutcome } from '../booking-step';

/** Replaces the steps for time and payment if the customer's employer has to approve the booking first. */
@Component({
  selector: 'app-fleet-approval',
  imports: [VidadiMessageComponent],
  template: `
    <app-vidadi-message>
      <p>
        One or more of the services you've selected requires approval from your employer. Please submit the
        quote for approval.
      </p>
    </app-vidadi-message>
  `,
  styles: `
    p {
      font-size: 1.25rem;
      text-align: center;
    }
  `,
})
export class FleetApprovalComponent extends BookingStep {
  async complete(): Promise<StepOutcome> {
    return 'book';
  }
}
