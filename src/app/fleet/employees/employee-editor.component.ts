/*
 * Edits a copy of an employee's details in a row of inputs and leaves the saving to the parent.
 * The inputs write straight into the `details` model, so the parent already has the values when
 * `saved` fires without any. While the parent saves, it sets `isBusy`, which locks the fields and
 * the save button.
 */
import { afterNextRender, Component, ElementRef, input, model, output, viewChild } from '@angular/core';
import { form, FormField, FormRoot, readonly } from '@angular/forms/signals';
import { faCheck, faXmark } from '@fortawesome/free-solid-svg-icons';
import { ErrorsAfterSubmitDirective } from '../../shared/forms/errors-after-submit.directive';
import { CellPhoneComponent } from '../../shared/phone-number/cell-phone.component';
import { phoneNumberRule } from '../../shared/phone-number/phone-number-rule';
import { IconComponent } from '../../shared/widgets/icon.component';
import type { EmployeeDetails } from './employee-details';

/** Changes an employee's details within the list. Enter saves them, Escape gives up. */
@Component({
  selector: 'app-employee-editor',
  imports: [CellPhoneComponent, ErrorsAfterSubmitDirective, IconComponent, FormField, FormRoot],
  template: `
    <form class="form-row" [formRoot]="detailsForm" (keydown.escape)="cancelled.emit()">
      <input #name aria-label="Name" autocomplete="off" class="wide" [formField]="detailsForm.fullName" />
      @if (hasZip()) {
        <input aria-label="Zip" autocomplete="off" [formField]="detailsForm.zip" />
      }
      <app-cell-phone class="wide" [formField]="detailsForm.phone">Enter a Valid Phone Number</app-cell-phone>
      <input aria-label="Email" autocomplete="off" class="wide" [formField]="detailsForm.email" />
      <button aria-label="Save" [disabled]="isBusy()"><app-icon [icon]="icons.save" /></button>
      <button type="button" aria-label="Cancel" (click)="cancelled.emit()">
        <app-icon [icon]="icons.cancel" />
      </button>
    </form>
  `,
  styleUrl: './employee-editor.component.scss',
})
export class EmployeeEditorComponent {
  private readonly name = viewChild.required<ElementRef<HTMLInputElement>>('name');

  readonly details = model.required<EmployeeDetails>();
  readonly hasZip = input(false);
  readonly isBusy = input(false);
  readonly saved = output();
  readonly cancelled = output();

  /**
   * Submitting runs the action only if the fields are valid. The action ends as soon as it has
   * emitted, so the form's own submitting state doesn't last until the parent has saved.
   */
  protected readonly detailsForm = form(
    this.details,
    (path) => {
      phoneNumberRule(path.phone);
      // Reading the signal inside the function lets the lock follow `isBusy` both ways.
      readonly(path, { when: () => this.isBusy() });
    },
    {
      submission: { action: async () => this.saved.emit() },
    },
  );
  protected readonly icons = { save: faCheck, cancel: faXmark };

  constructor() {
    // The input doesn't exist yet in the constructor, and reading the required `name` query there
    // would throw.
    afterNextRender(() => this.name().nativeElement.select());
  }
}
