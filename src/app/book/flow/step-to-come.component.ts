import { Component } from '@angular/core';
import { BookingStep } from './booking-step';

/** Stands where a step is still to be built. It is never done. */
@Component({ selector: 'app-step-to-come', template: `<p class="notice">This step is not there yet.</p>` })
export class StepToComeComponent extends BookingStep {
  complete(): Promise<boolean> {
    return Promise.resolve(false);
  }
}
