import { Component, computed, inject, input, output, viewChildren } from '@angular/core';
import { FieldTree, FormField } from '@angular/forms/signals';
import { ErrorStateMatcher } from '@angular/material/core';
import { MatRadioButton, MatRadioGroup } from '@angular/material/radio';

/**
 * Lets the user choose one of a few options side by side. Projected content appears below them while the choice is
 * invalid.
 */
@Component({
  selector: 'app-radio-field',
  imports: [FormField, MatRadioButton, MatRadioGroup],
  template: `
    <!-- When an answer is missing, the form moves the focus to the group. -->
    <mat-radio-group
      tabindex="-1"
      [attr.aria-label]="label()"
      [formField]="field()"
      (focus)="buttons()[0]?.focus()"
      (change)="optionChosen.emit($event.value)"
    >
      @for (option of options(); track option) {
        <mat-radio-button [value]="option">{{ option }}</mat-radio-button>
      }
    </mat-radio-group>
    @if (showsError()) {
      <p class="field-error" role="alert"><ng-content /></p>
    }
  `,
  styles: `
    :host {
      display: block;
    }

    mat-radio-group {
      display: flex;
      flex-wrap: wrap;
      // Aligns the buttons with the fields. Their touch areas are wider.
      margin-inline-start: -10px;
      column-gap: var(--vidadi-space);
    }
  `,
})
export class RadioFieldComponent {
  private readonly errorStateMatcher = inject(ErrorStateMatcher);

  readonly field = input.required<FieldTree<string>>();
  /** The name of the group for users who don't see the heading above it. */
  readonly label = input.required<string>();
  readonly options = input.required<readonly string[]>();
  readonly optionChosen = output<string>();

  protected readonly buttons = viewChildren(MatRadioButton);
  protected readonly showsError = computed(() => !!this.errorStateMatcher.isSignalErrorState?.(this.field()));
}
