import { Component, computed, input } from '@angular/core';
import type { FieldTree } from '@angular/forms/signals';
import { missingInPassword } from './new-password-rules';
import { PasswordFieldComponent } from './password-field.component';

/** Two fields, for a new password and its confirmation, with hints about what the password still needs. */
@Component({
  selector: 'app-new-password-fields',
  imports: [PasswordFieldComponent],
  template: `
    @if (username()) {
      <input type="email" autocomplete="username" hidden readonly [value]="username()" />
    }
    <app-password-field [field]="password()" [label]="label()">
      @if (password()().value()) {
        Password must contain atleast
        <ul>
          @for (hint of hints(); track hint) {
            <li>{{ hint }}</li>
          }
        </ul>
      } @else {
        Password is required
      }
    </app-password-field>
    <app-password-field [field]="confirmation()" [label]="confirmationLabel()">
      {{ mismatch() }}
    </app-password-field>
  `,
  host: { class: 'form-row' },
  styles: `
    ul {
      margin: 0;
      padding-left: var(--vidadi-space);
    }
  `,
})
export class NewPasswordFieldsComponent {
  readonly password = input.required<FieldTree<string>>();
  readonly confirmation = input.required<FieldTree<string>>();
  /** The user name for password managers, if the form has no field for it. */
  readonly username = input('');
  readonly label = input('Enter New Password');
  readonly confirmationLabel = input('Confirm New Password');
  readonly mismatch = input('Password must match');

  protected readonly hints = computed(() => missingInPassword(this.password()().value()));
}
