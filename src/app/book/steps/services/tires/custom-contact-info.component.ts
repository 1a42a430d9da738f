/*
 * Asks how a tire specialist should reach the customer, and logs that the question was answered.
 */
import { Component, inject, input } from '@angular/core';
import { FieldTree, FormField } from '@angular/forms/signals';
import { USER_EVENT_TYPE } from '../../../../core/constants/user-event-type';
import { EventTrackingService } from '../../../../core/tracking/event-tracking.service';
import { SingleChoiceComponent } from '../choices/single-choice.component';

@Component({
  selector: 'app-custom-contact-info',
  imports: [FormField, SingleChoiceComponent],
  template: `
    <app-single-choice
      question="A tire specialist will contact you to help you shop for new tires. What is your preferred method of communication?"
      [choices]="methods"
      [formField]="field()"
      (picked)="clickContactInfoOption()"
    />
  `,
})
export class CustomContactInfoComponent {
  private readonly eventTrackingService = inject(EventTrackingService);

  /**
   * A part of the host's form. The choice is bound to it directly, so the host finds the answer in
   * its own form model and needs no output from here.
   */
  readonly field = input.required<FieldTree<string>>();
  protected readonly methods = ['Email', 'Text', 'Phone call'];

  protected clickContactInfoOption(): void {
    const { CLICK_CONTACT_INFO } = USER_EVENT_TYPE;
    // Logs only that an option was picked, not which one.
    this.eventTrackingService.trackClickEvent('custom contact info', 'click', CLICK_CONTACT_INFO);
  }
}
