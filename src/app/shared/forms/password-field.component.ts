import { Component, computed, inject, input, signal } from '@angular/core';
import { FieldTree, FormField } from '@angular/forms/signals';
import { MatIconButton } from '@angular/material/button';
import { ErrorStateMatcher } from '@angular/material/core';
import { MatError, MatFormField, MatLabel, MatSuffix } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { faEye } from '@fortawesome/free-solid-svg-icons/faEye';
import { faEyeSlash } from '@fortawesome/free-solid-svg-icons/faEyeSlash';
import { IconComponent } from '../widgets/icon.component';

/**
 * A field for a password. Its button shows what was typed. Projected content appears below the field while it is
 * invalid.
 */
@Component({
  selector: 'app-password-field',
  imports: [IconComponent, FormField, MatError, MatFormField, MatIconButton, MatInput, MatLabel, MatSuffix],
  template: `
    <mat-form-field>
      <mat-label>{{ label() }}</mat-label>
      <input
        matInput
        [type]="shown() ? 'text' : 'password'"
        [formField]="field()"
        [autocomplete]="autocomplete()"
      />
      <button
        matSuffix
        matIconButton
        type="button"
        aria-label="Show password"
        [attr.aria-pressed]="shown()"
        (click)="shown.set(!shown())"
      >
        <app-icon [icon]="icon()" />
      </button>
      @if (showsError()) {
        <mat-error><ng-content /></mat-error>
      }
    </mat-form-field>
  `,
})
export class PasswordFieldComponent {
  readonly field = input.required<FieldTree<string>>();
  readonly label = input.required<string>();
  readonly autocomplete = input<'current-password' | 'new-password'>('new-password');

  private readonly errorStateMatcher = inject(ErrorStateMatcher);
  // Angular doesn't check this view when the user submits the form, so the error has to come from a signal.
  protected readonly showsError = computed(() => !!this.errorStateMatcher.isSignalErrorState?.(this.field()));

  protected readonly shown = signal(false);
  protected readonly icon = computed(() => (this.shown() ? faEye : faEyeSlash));
}
