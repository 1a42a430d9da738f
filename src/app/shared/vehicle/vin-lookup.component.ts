/*
 * Wraps the VIN field in a form and hands a valid VIN to the inherited `lookUp` on submit. The
 * `vin` model is the form's own data, so typing, scanning and a parent's binding all change the
 * same value. Errors and the button's options come from the base class.
 */
import { Component, inject, model } from '@angular/core';
import { form, FormRoot, maxLength, required } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import type { Vehicle } from '../../core/records/vehicle';
import { UtilitiesService } from '../../core/utilities/utilities.service';
import { ErrorComponent } from '../errors/error.component';
import { ErrorsAfterSubmitDirective } from '../forms/errors-after-submit.directive';
import { IdentifierLookup } from './identifier-lookup';
import { VinFieldComponent } from './vin-field.component';

const COMPONENT = 'VinLookupComponent';

/** A form that finds a vehicle by its VIN. It begins with the VIN of a link, if there is one. */
@Component({
  selector: 'app-vin-lookup',
  imports: [ErrorComponent, ErrorsAfterSubmitDirective, FormRoot, MatButton, VinFieldComponent],
  template: `
    @if (error(); as error) {
      <app-error [error]="error" [showContactInfo]="!showPhoneOnError()" />
    }
    <form [formRoot]="vinForm">
      <app-vin-field
        label="VIN"
        [field]="vinForm"
        (fieldClick)="eventTrackingService.clickForm('vin', component)"
      >
        VIN is required
      </app-vin-field>
      <button matButton="outlined" [disabled]="(!alwaysEnabled() && !vin()) || vinForm().submitting()">
        {{ buttonText() || 'VIN lookup' }}
      </button>
    </form>
  `,
  host: { class: 'stack' },
})
export class VinLookupComponent extends IdentifierLookup {
  /**
   * The stored record is read once, on creation. Without a record or a VIN in it, the field starts
   * empty.
   */
  readonly vin = model(inject(UtilitiesService).getRecord<Vehicle>('urlVehicle')?.vin ?? '');
  protected readonly vinForm = form(
    this.vin,
    (path) => {
      required(path);
      // A text of 18 characters makes the form invalid, and then the action below does not run.
      maxLength(path, 17);
    },
    { submission: { action: () => this.lookUp('vin', { vin: this.vin() }, COMPONENT) } },
  );
  /**
   * The template can reach only members of the class, not the constant of the module.
   */
  protected readonly component = COMPONENT;
}
