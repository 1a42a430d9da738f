import { Component, inject, viewChild } from '@angular/core';
import type { Location } from '../../../core/records/location';
import { NewLocationComponent } from '../../../shared/location/new-location.component';
import { BookingStep, StepOutcome } from '../booking-step';
import { BookingAnswers } from '../../stored/booking-answers';
import { JobRequestService } from '../../cart/job-request.service';
import { ChosenTime } from '../schedule/chosen-time';
import { NewLocationService } from './new-location.service';

/** The step that asks for the car's location. It is for visitors, and for customers without saved locations. */
@Component({
  selector: 'app-new-location-step',
  imports: [NewLocationComponent],
  template: `<app-new-location [data]="data" />`,
})
export class NewLocationStepComponent extends BookingStep {
  private readonly newLocationService = inject(NewLocationService);
  private readonly chosenTime = inject(ChosenTime);
  private readonly cart = inject(JobRequestService);
  private readonly newLocation = viewChild.required(NewLocationComponent);

  /** If the customer comes back to this step, it shows what was entered before. */
  protected readonly data =
    inject(BookingAnswers).draftOf<Location>('location') ?? this.cart.jobRequest().location;

  override draft(): Location | undefined {
    const draft = this.newLocation().draft();
    return draft === this.cart.jobRequest().location ? undefined : draft;
  }

  async complete(): Promise<StepOutcome> {
    const outcome = await this.newLocation().complete();
    if (!outcome?.location) return outcome?.error ?? false;
    this.newLocationService.choose(outcome.location);
    return this.chosenTime.verify();
  }
}
