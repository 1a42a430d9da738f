import { Component, inject, viewChild } from '@angular/core';
import { NewLocationComponent } from '../../../shared/location/new-location.component';
import { BookingStep, StepOutcome } from '../booking-step';
import { copyIntoPick } from '../form-pick';
import { BookingAnswers } from '../../stored/booking-answers';
import { JobRequestService } from '../../cart/job-request.service';
import { ChosenTime } from '../schedule/chosen-time';
import { NewLocationService } from './new-location.service';

/** The step that asks for the car's location. It is for visitors, and for customers without saved locations. */
@Component({
  selector: 'app-new-location-step',
  imports: [NewLocationComponent],
  template: `<app-new-location [data]="booked" [begun]="begun" />`,
})
export class NewLocationStepComponent extends BookingStep {
  private readonly newLocationService = inject(NewLocationService);
  private readonly chosenTime = inject(ChosenTime);
  private readonly answers = inject(BookingAnswers);
  private readonly newLocation = viewChild.required(NewLocationComponent);

  // The form keeps its own state: a location that the cart takes must not replace what is being typed.
  protected readonly booked = inject(JobRequestService).jobRequest().location;
  protected readonly begun = this.answers.picked('location')();

  constructor() {
    super();
    copyIntoPick('location', () => this.newLocation().change());
  }

  async complete(): Promise<StepOutcome> {
    const outcome = await this.newLocation().complete();
    if (!outcome?.location) return outcome?.error ?? false;
    this.newLocationService.choose(outcome.location);
    this.answers.settle('location');
    return this.chosenTime.verify();
  }
}
