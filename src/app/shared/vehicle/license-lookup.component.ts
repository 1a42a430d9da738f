/*
 * Connects the plate fields to the inherited `lookUp`, which sends the request and then either
 * emits `found` or sets `error`. The form's own submission starts it, so the button has no click
 * handler.
 */
import { Component, model } from '@angular/core';
import { form, FormRoot } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { ErrorComponent } from '../errors/error.component';
import { ErrorsAfterSubmitDirective } from '../forms/errors-after-submit.directive';
import { IdentifierLookup } from './identifier-lookup';
import { emptyPlate, PlateFieldsComponent, plateRules } from './plate-fields.component';

/**
 * Clicks are logged under this name. A failed look-up is too, unless the host sets `logNames`.
 */
const COMPONENT = 'LicenseLookupComponent';

/** A form that finds a vehicle by its plate. */
@Component({
  selector: 'app-license-lookup',
  imports: [ErrorComponent, ErrorsAfterSubmitDirective, FormRoot, MatButton, PlateFieldsComponent],
  template: `
    @if (error(); as error) {
      <app-error [error]="error" [showContactInfo]="!showPhoneOnError()" />
    }
    <form [formRoot]="plateForm">
      <app-plate-fields
        [fields]="plateForm"
        [labels]="{ license: 'License Plate', state: 'State' }"
        [missing]="{ license: 'License plate is required', state: 'State is required' }"
        (licenseClick)="eventTrackingService.clickForm('license plate', component)"
        (stateChange)="trackState()"
      />
      <button
        matButton="outlined"
        [disabled]="(!alwaysEnabled() && plateForm().invalid()) || plateForm().submitting()"
      >
        {{ buttonText() || 'License lookup' }}
      </button>
    </form>
  `,
  host: { class: 'stack' },
})
export class LicenseLookupComponent extends IdentifierLookup {
  /**
   * Has to stand before `plateForm`, which is built on it. The inherited `userService` is ready
   * here, because the fields of a base class are initialised first.
   */
  readonly plate = model(emptyPlate(this.userService.getCurrentUserData()));
  /**
   * The action returns the promise of the look-up, so `submitting()` stays true and the button
   * disabled until the reply is there.
   */
  protected readonly plateForm = form(this.plate, plateRules, {
    submission: { action: () => this.lookUp('license', this.plate(), COMPONENT) },
  });
  protected readonly component = COMPONENT;

  protected trackState(): void {
    this.eventTrackingService.trackClickEvent(COMPONENT, 'click', USER_EVENT_TYPE.SELECT_LICENSE_STATE);
  }
}
