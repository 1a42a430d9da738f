/*
 * Asks how many new tires the customer needs and binds the pick to a form field that the parent
 * passes in. Clicks are reported to event tracking separately, so tracking doesn't touch the
 * answer.
 */
import { Component, inject, input } from '@angular/core';
import { FieldTree, FormField } from '@angular/forms/signals';
import { USER_EVENT_TYPE } from '../../../../core/constants/user-event-type';
import { EventTrackingService } from '../../../../core/tracking/event-tracking.service';
import { SingleChoiceComponent } from '../choices/single-choice.component';

@Component({
  selector: 'app-tire-amount',
  imports: [FormField, SingleChoiceComponent],
  template: `
    <app-single-choice
      question="How many tires do you need?"
      [choices]="amounts"
      [formField]="field()"
      (picked)="clickTireAmount()"
    />
  `,
})
export class TireAmountComponent {
  private readonly eventTrackingService = inject(EventTrackingService);

  readonly field = input.required<FieldTree<string>>();
  /**
   * The picked text goes into the staff notes unchanged, as in "Tire Amount: { 4 tires }", so
   * rewording a choice rewords the notes.
   */
  protected readonly amounts = ['2 tires', '4 tires'];

  protected clickTireAmount(): void {
    this.eventTrackingService.trackClickEvent('tire-amount', 'click', USER_EVENT_TYPE.CLICK_TIRE_AMOUNT);
  }
}
