/*
 * Binds a text input for digits to a string field of the host's form, and shows a hint when the
 * mileage is unusually high. The hint doesn't make the field invalid, so a host that wants a
 * confirmation has to compare with `UNUSUAL_MILEAGE` itself.
 */
import { Component, computed, input } from '@angular/core';
import { FieldTree, FormField } from '@angular/forms/signals';
import { MatError, MatFormField, MatHint, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { faCircleInfo } from '@fortawesome/free-solid-svg-icons/faCircleInfo';
import { DigitsOnlyDirective } from '../forms/digits-only.directive';
import { IconComponent } from '../widgets/icon.component';

/** Only a few vehicles have a higher mileage, so the user has probably made a typing error. */
export const UNUSUAL_MILEAGE = 300_000;
/**
 * The fleet form also uses this as the header of its question. The number is written out, so it
 * has to change together with `UNUSUAL_MILEAGE`.
 */
export const unusualMileageText = 'The mileage added is over 300,000 miles.';

/** A field for a mileage. It accepts only digits. */
@Component({
  selector: 'app-mileage-field',
  imports: [
    DigitsOnlyDirective,
    FormField,
    IconComponent,
    MatError,
    MatFormField,
    MatHint,
    MatInput,
    MatLabel,
  ],
  template: `
    <mat-form-field>
      <mat-label>{{ label() }}</mat-label>
      <input
        matInput
        appDigitsOnly
        inputmode="numeric"
        autocomplete="off"
        placeholder="110500"
        [formField]="field()"
      />
      @if (isUnusual()) {
        <mat-hint>
          <app-icon [icon]="icons.info" />
          {{ unusualMileageText }}
        </mat-hint>
      }
      <mat-error>You must enter mileage</mat-error>
    </mat-form-field>
  `,
  styles: `
    mat-form-field {
      margin-bottom: 0;
    }
  `,
})
export class MileageFieldComponent {
  readonly label = input.required<string>();
  readonly field = input.required<FieldTree<string>>();

  /**
   * The text is compared as a number: '450000' shows the hint, '110500' doesn't, and an empty
   * field counts as 0.
   */
  protected readonly isUnusual = computed(() => Number(this.field()().value()) > UNUSUAL_MILEAGE);
  protected readonly unusualMileageText = unusualMileageText;
  protected readonly icons = { info: faCircleInfo };
}
