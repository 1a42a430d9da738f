/*
 * Binds one text input to a signal form field that its parent owns, so typing changes the parent's
 * form directly. An error appears only once the field has been touched: an empty value is reported
 * as mandatory, any other invalid one by name, so "Email" gives "Email is invalid."
 */
import { Component, input } from '@angular/core';
import { FieldTree, FormField } from '@angular/forms/signals';

/** A field in a cell of the list that changes one detail of an employee. */
@Component({
  selector: 'app-detail-field',
  imports: [FormField],
  template: `
    @let state = field()();
    @let isWrong = state.touched() && state.invalid();
    <input
      autocomplete="off"
      [attr.aria-label]="name()"
      [attr.aria-invalid]="isWrong"
      [formField]="field()"
    />
    @if (isWrong) {
      <p class="field-error">{{ state.value() ? name() + ' is invalid.' : 'This field is mandatory.' }}</p>
    }
  `,
  styles: `
    input {
      width: 100%;
      height: 36px;
      padding: 0 var(--vidadi-space-s);
      border: 1px solid var(--mat-sys-outline);
      border-radius: var(--mat-sys-corner-small);
      background: var(--mat-sys-surface);
      color: inherit;
      font: inherit;

      &[aria-invalid='true'] {
        border-color: var(--mat-sys-error);
      }
    }
  `,
})
export class DetailFieldComponent {
  /**
   * Serves both as the input's accessible label and as the start of the error message.
   */
  readonly name = input.required<string>();
  readonly field = input.required<FieldTree<string>>();
}
