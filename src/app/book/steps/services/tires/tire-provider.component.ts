/*
 * Shows one follow-up question at a time, depending on the stored provider: the brand field for
 * the customer's own tires, the contact question for tires to buy. Until a provider is picked,
 * neither is shown. All answers go straight into the form of the parent. isAnswered and tireNotes
 * compare the provider with the same constants, so the screen, the check and the notes agree.
 */
import { Component, inject, input } from '@angular/core';
import { FieldTree, FormField } from '@angular/forms/signals';
import { MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { USER_EVENT_TYPE } from '../../../../core/constants/user-event-type';
import { EventTrackingService } from '../../../../core/tracking/event-tracking.service';
import { SingleChoiceComponent } from '../choices/single-choice.component';
import { CustomContactInfoComponent } from './custom-contact-info.component';
import { BOUGHT_TIRES, OWN_TIRES, TireOptions } from './tire-options';

/** Asks who provides the tires, and then for their brand or for a way to reach the customer. */
@Component({
  selector: 'app-tire-provider',
  imports: [CustomContactInfoComponent, FormField, MatFormField, MatInput, MatLabel, SingleChoiceComponent],
  template: `
    <app-single-choice
      question="What tires are we putting on?"
      [choices]="providers"
      [formField]="tireOptions().provider"
      (picked)="clickTireProvider()"
    >
      <ng-template>
        @if (tireOptions().provider().value() === ownTires) {
          <div class="stack">
            <p>Please enter the brand and model of your tires</p>
            <mat-form-field subscriptSizing="dynamic">
              <mat-label>Brand And Model</mat-label>
              <input matInput [formField]="tireOptions().brand" />
            </mat-form-field>
          </div>
        }
      </ng-template>
    </app-single-choice>
    @if (tireOptions().provider().value() === boughtTires) {
      <app-custom-contact-info [field]="tireOptions().contactInfo" />
    }
  `,
  host: { class: 'stack' },
})
export class TireProviderComponent {
  private readonly eventTrackingService = inject(EventTrackingService);

  /**
   * Switching the provider hides a follow-up but doesn't clear it here. That does no harm to the
   * check, since isAnswered reads the brand for own tires and the contact otherwise.
   */
  readonly tireOptions = input.required<FieldTree<TireOptions>>();
  protected readonly ownTires = OWN_TIRES;
  protected readonly boughtTires = BOUGHT_TIRES;
  /**
   * These texts are both the captions and the stored values. They have to come from the constants,
   * or the conditions in the template would not match a pick.
   */
  protected readonly providers = [OWN_TIRES, BOUGHT_TIRES];

  protected clickTireProvider(): void {
    this.eventTrackingService.trackClickEvent('tire-provider', 'click', USER_EVENT_TYPE.CLICK_TIRE_PROVIDER);
  }
}
