/*
 * Shows a list of employees as a Material select that is bound straight to a field of the host's
 * form, so a choice writes the employee's `id`, not the whole record, into that form.
 */
import { Component, input } from '@angular/core';
import { FieldTree, FormField } from '@angular/forms/signals';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatOption, MatSelect } from '@angular/material/select';
import type { UserData } from '../../core/records/user-data';
import { contactDisplayName } from '../pipes/contact-display-name.pipe';

/** Lets a fleet's user choose who gets a vehicle. */
@Component({
  selector: 'app-employee-field',
  imports: [FormField, MatError, MatFormField, MatLabel, MatOption, MatSelect],
  template: `
    <mat-form-field>
      <mat-label>{{ label() }}</mat-label>
      <mat-select [formField]="field()">
        @for (employee of employees(); track employee.id) {
          <mat-option [value]="employee.id">{{ nameOf(employee) }}</mat-option>
        }
      </mat-select>
      <mat-error>You must select an employee</mat-error>
    </mat-form-field>
  `,
  styles: `
    mat-form-field {
      margin-bottom: 0;
    }
  `,
})
export class EmployeeFieldComponent {
  readonly label = input.required<string>();
  readonly field = input.required<FieldTree<number | null>>();
  /**
   * The `id` is both the option's value and the key for `track`, so it has to be present and
   * different for each employee.
   */
  readonly employees = input.required<readonly UserData[]>();

  /**
   * The template can call only members of the class, so the imported function becomes one.
   */
  protected readonly nameOf = contactDisplayName;
}
