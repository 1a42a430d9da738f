/*
 * Draws two select fields from one list of descriptions and writes the choices into the `vehicle`
 * model. Each choice replaces the vehicle first and then announces the changed detail through
 * `chosen`.
 */
import { Component, model, output } from '@angular/core';
import { MatFormField, MatLabel } from '@angular/material/form-field';
import { MatOption, MatSelect } from '@angular/material/select';
import { SELECT_LISTS } from '../../core/constants/select-lists';
import type { Vehicle } from '../../core/records/vehicle';

/**
 * Both names are keys of `Vehicle`, so one template loop and one method can serve the two fields.
 */
export type DriveDetail = 'transmission' | 'drivetrain';

/** Two fields for a vehicle's transmission and drivetrain. They stand in the form row of their host. */
@Component({
  selector: 'app-drive-fields',
  imports: [MatFormField, MatLabel, MatOption, MatSelect],
  template: `
    @for (field of fields; track field.name) {
      <mat-form-field>
        <mat-label>{{ field.label }}</mat-label>
        <mat-select [value]="vehicle()[field.name]" (selectionChange)="choose(field.name, $event.value)">
          @for (option of field.options; track option.value) {
            <mat-option [value]="option.value">{{ option.label }}</mat-option>
          }
        </mat-select>
      </mat-form-field>
    }
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class DriveFieldsComponent {
  readonly vehicle = model.required<Vehicle>();
  /**
   * Emits only for a choice by the user. A new vehicle set by the host doesn't trigger
   * `selectionChange`.
   */
  readonly chosen = output<DriveDetail>();

  /**
   * `as const` keeps the names as literal types; as plain strings they couldn't index the vehicle
   * in the template or be passed to `choose`.
   */
  protected readonly fields = [
    { name: 'transmission', label: 'Transmission', options: SELECT_LISTS.vehicleTransmission },
    { name: 'drivetrain', label: 'Drivetrain', options: SELECT_LISTS.drivetrainList },
  ] as const;

  protected choose(detail: DriveDetail, value: number): void {
    // A copy is needed because a signal ignores an update that returns the same object. It also
    // leaves the host's vehicle unmodified. The order matters too: a listener of `chosen` can
    // already read the new detail.
    this.vehicle.update((vehicle) => ({ ...vehicle, [detail]: value }));
    this.chosen.emit(detail);
  }
}
