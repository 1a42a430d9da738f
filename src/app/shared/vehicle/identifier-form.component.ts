/*
 * Edits a plate and a VIN in one form that is built on the host's `entered` model, so what the
 * user types is at once in the host's value. Both are kept when the user changes between them, and
 * `complete` checks and returns only the one that `lookupType` selects.
 */
import { Component, input, model, output, signal } from '@angular/core';
import { form, FormField, validate } from '@angular/forms/signals';
import { MatCheckbox } from '@angular/material/checkbox';
import { faCaretDown } from '@fortawesome/free-solid-svg-icons/faCaretDown';
import { faCaretUp } from '@fortawesome/free-solid-svg-icons/faCaretUp';
import type { UserData } from '../../core/records/user-data';
import { showErrors } from '../forms/show-errors';
import { IconComponent } from '../widgets/icon.component';
import type { LookupType } from './lookup-type';
import { emptyPlate, Plate, PlateFieldsComponent, plateRules } from './plate-fields.component';
import type { VehicleIdentifier } from './vehicle-lookup.service';
import { isVin } from './vin';
import { VinFieldComponent } from './vin-field.component';

export interface EnteredIdentifier {
  readonly plate: Plate;
  readonly vin: string;
  /**
   * Affects only the check of the VIN. `complete` doesn't return it.
   */
  readonly isOld: boolean;
}

export const emptyIdentifier = (user: UserData): EnteredIdentifier => ({
  plate: emptyPlate(user),
  vin: '',
  isOld: false,
});

/** The form for the plate or the VIN of a vehicle. Its host has the button, and looks the vehicle up. */
@Component({
  selector: 'app-identifier-form',
  imports: [FormField, IconComponent, MatCheckbox, PlateFieldsComponent, VinFieldComponent],
  templateUrl: './identifier-form.component.html',
  styles: `
    :host {
      display: block;
    }

    img {
      width: 100%;
    }
  `,
})
export class IdentifierFormComponent {
  readonly lookupType = input.required<LookupType>();
  readonly entered = model.required<EnteredIdentifier>();
  /** The user has pressed Enter. */
  readonly submitted = output();

  /**
   * `valueOf` makes the VIN's check depend on `isOld` as well, so a change of either one runs it
   * again.
   */
  protected readonly fields = form(this.entered, (path) => {
    plateRules(path.plate);
    validate(path.vin, ({ value, valueOf }) =>
      isVin(value(), valueOf(path.isOld)) ? undefined : { kind: 'vin' },
    );
  });
  protected readonly showFindVin = signal(false);

  protected readonly icons = { open: faCaretDown, close: faCaretUp };

  /** Returns what was entered. If something is missing, the fields show errors, and it returns null. */
  complete(): VehicleIdentifier | null {
    const { plate, vin } = this.entered();
    const isByPlate = this.lookupType().current() === 'license';
    // Asking the whole form instead would let an invalid VIN block a look-up by plate, and the
    // other way round.
    const asked = isByPlate ? this.fields.plate : this.fields.vin;
    // A plate is already an object of the right shape, but the VIN is a plain string and has to be
    // wrapped.
    if (asked().valid()) return isByPlate ? plate : { vin };
    showErrors(asked);
    return null;
  }
}
