/*
 * Shows a text field for a VIN with a button that fills it from a camera scan. The parent owns the
 * form field and passes it in, so typed and scanned text both end up directly in the parent's
 * form. Validation rules also belong to the parent, as does the projected error text.
 */
import { Component, inject, input, output } from '@angular/core';
import { FieldTree, FormField } from '@angular/forms/signals';
import { MatIconButton } from '@angular/material/button';
import { MatError, MatFormField, MatLabel, MatSuffix } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { faBarcode } from '@fortawesome/free-solid-svg-icons/faBarcode';
import { PhoneShell } from '../../platform/phone-shell/phone-shell';
import { NoSpacesDirective } from '../forms/no-spaces.directive';
import { VidadiHideInWebDirective } from '../links/hide-in-web.directive';
import { IconComponent } from '../widgets/icon.component';
import { scanVin } from './scan-vin';

/**
 * A field for a VIN. The user can type it, or scan it with the phone's camera. Projected content appears below the
 * field while it is invalid.
 */
@Component({
  selector: 'app-vin-field',
  imports: [
    IconComponent,
    FormField,
    MatError,
    MatFormField,
    MatIconButton,
    MatInput,
    MatLabel,
    MatSuffix,
    NoSpacesDirective,
    VidadiHideInWebDirective,
  ],
  template: `
    <mat-form-field>
      <mat-label>{{ label() }}</mat-label>
      <input
        matInput
        appNoSpaces
        class="capitals"
        autocomplete="off"
        placeholder="1M8GDM9AXKP042788"
        [formField]="field()"
        (click)="fieldClick.emit()"
      />
      <button
        vidadiHideInWeb
        matSuffix
        matIconButton
        type="button"
        aria-label="Scan VIN with Camera"
        (click)="scan()"
      >
        <app-icon [icon]="icons.scan" />
      </button>
      <mat-error><ng-content /></mat-error>
    </mat-form-field>
  `,
  styleUrl: './capitals.scss',
})
export class VinFieldComponent {
  private readonly phoneShell = inject(PhoneShell);

  readonly field = input.required<FieldTree<string>>();
  readonly label = input.required<string>();
  /**
   * Reports clicks on the input itself, but not on the scan button, so that a parent can track
   * them.
   */
  readonly fieldClick = output();

  protected readonly icons = { scan: faBarcode };

  protected async scan(): Promise<void> {
    // The first call reads the input and the second gets the state of the form field. Its `value`
    // is a writable signal. It is taken before the scan, so the result goes to the field that was
    // bound when the scan began.
    const { value } = this.field()();
    const vin = await scanVin(this.phoneShell, value());
    // Without a result, the text that was there before the scan is kept.
    if (vin) value.set(vin);
  }
}
