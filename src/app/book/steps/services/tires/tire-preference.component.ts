/*
 * Asks for the kind of tires the customer prefers and opens a text field when the pick is "Other".
 * Both answers live in the form that the parent passes in, as preference and otherPreference, so
 * this component keeps no copy. Clicks on the choices and on the text field go to event tracking
 * under the same component name.
 */
import { Component, inject, input } from '@angular/core';
import { FieldTree, FormField } from '@angular/forms/signals';
import { MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { USER_EVENT_TYPE } from '../../../../core/constants/user-event-type';
import { EventTrackingService } from '../../../../core/tracking/event-tracking.service';
import { SingleChoiceComponent } from '../choices/single-choice.component';
import { OTHER_PREFERENCE, TireOptions } from './tire-options';

const COMPONENT = 'tire-preference';

@Component({
  selector: 'app-tire-preference',
  imports: [FormField, MatFormField, MatInput, MatLabel, SingleChoiceComponent],
  template: `
    <app-single-choice
      question="What is your tire preference?"
      [choices]="preferences"
      [formField]="tireOptions().preference"
      (picked)="clickPreference()"
    >
      <ng-template>
        @if (tireOptions().preference().value() === other) {
          <div class="stack">
            <mat-form-field subscriptSizing="dynamic">
              <mat-label>Your preference</mat-label>
              <input
                #field
                matInput
                required
                [value]="tireOptions().otherPreference().value()"
                (input)="tireOptions().otherPreference().value.set(field.value)"
                (click)="clickOtherField()"
              />
            </mat-form-field>
          </div>
        }
      </ng-template>
    </app-single-choice>
  `,
})
export class TirePreferenceComponent {
  private readonly eventTrackingService = inject(EventTrackingService);

  /**
   * The whole tree of answers comes in, not a single field, because the choice and the free text
   * are stored side by side.
   */
  readonly tireOptions = input.required<FieldTree<TireOptions>>();
  /**
   * Templates can't see the constants of a module, so the value to compare with has to be a
   * member.
   */
  protected readonly other = OTHER_PREFERENCE;
  /**
   * The last choice must be the same constant that the template compares with, or the text field
   * would not open.
   */
  protected readonly preferences = [
    'Performance',
    'All Season',
    'Low Cost (No Warranty)',
    'Longevity',
    OTHER_PREFERENCE,
  ];

  protected clickPreference(): void {
    this.eventTrackingService.trackClickEvent(COMPONENT, 'click', USER_EVENT_TYPE.CLICK_TIRE_PREFERENCE);
  }

  /**
   * Runs on each click into the text field, so one visit can report several clicks.
   */
  protected clickOtherField(): void {
    this.eventTrackingService.clickForm('preferenceOther', COMPONENT);
  }
}
