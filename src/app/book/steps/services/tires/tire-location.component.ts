/*
 * Asks which tires are flat and binds the picks to a list field that the parent passes in. Several
 * positions can be picked, and isAnswered accepts a flat tire only once this list has an entry.
 */
import { Component, inject, input } from '@angular/core';
import { FieldTree, FormField } from '@angular/forms/signals';
import { USER_EVENT_TYPE } from '../../../../core/constants/user-event-type';
import { EventTrackingService } from '../../../../core/tracking/event-tracking.service';
import { MultipleChoiceComponent } from '../choices/multiple-choice.component';

@Component({
  selector: 'app-tire-location',
  imports: [FormField, MultipleChoiceComponent],
  template: `
    <app-multiple-choice
      question="Which tire is flat?"
      [choices]="locations"
      [formField]="field()"
      (picked)="clickTireLocation()"
    />
  `,
})
export class TireLocationComponent {
  private readonly eventTrackingService = inject(EventTrackingService);

  readonly field = input.required<FieldTree<readonly string[]>>();
  /**
   * tireNotes joins the picked texts with commas, so two picks read "Tire Locations: { Driver
   * Front, Driver Rear }".
   */
  protected readonly locations = ['Driver Front', 'Passenger Front', 'Driver Rear', 'Passenger Rear'];

  protected clickTireLocation(): void {
    // These clicks have always had this name in the event log.
    this.eventTrackingService.trackClickEvent('tire-size', 'click', USER_EVENT_TYPE.CLICK_TIRE_LOCATION);
  }
}
