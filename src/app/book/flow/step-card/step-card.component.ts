/*
 * Frames one step of a booking. The step's name selects its entry in the step table, decides which
 * error belongs here and becomes the host element's id. The flow supplies the error and the cart
 * influences a button's caption, so the card keeps no state of its own.
 */
import { Component, computed, inject, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { FaIconComponent } from '@fortawesome/angular-fontawesome';
import { faAngleLeft, faAngleRight } from '@fortawesome/free-solid-svg-icons';
import { ErrorMatCardComponent } from '../../../shared/errors/error-mat-card.component';
import { JobRequestService } from '../../job-request.service';
import { BookingFlow } from '../booking-flow';
import type { StepName } from '../step-names';
import { StepButton, stepTable } from '../step-table';
import { OpenStepComponent } from './open-step.component';

/** The open step with its title, its errors and its buttons. */
@Component({
  selector: 'app-step-card',
  imports: [ErrorMatCardComponent, FaIconComponent, MatButton, OpenStepComponent],
  templateUrl: './step-card.component.html',
  styleUrl: './step-card.component.scss',
  host: { '[id]': 'step()' },
})
export class StepCardComponent {
  private readonly cart = inject(JobRequestService);
  protected readonly flow = inject(BookingFlow);

  readonly step = input.required<StepName>();

  protected readonly config = computed(() => stepTable[this.step()]);
  /**
   * An error that names another step, or none, gives null here, so it can't appear on the wrong
   * card.
   */
  protected readonly error = computed(() => {
    const error = this.flow.error();
    return error?.step === this.step() ? error : null;
  });
  protected readonly icons = { back: faAngleLeft, next: faAngleRight };

  protected caption(button: StepButton): string {
    // Only 'Next' is ever renamed, and only on the last step of a custom quote.
    const asksForQuote = button === 'Next' && this.cart.isCustomQuote() && this.flow.isLastStep();
    return asksForQuote ? 'Get custom quote' : button;
  }
}
