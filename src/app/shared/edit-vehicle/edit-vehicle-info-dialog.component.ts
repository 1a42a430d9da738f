/*
 * Edits a copy of a vehicle's label and mileage in a dialog and hands the texts back, without
 * saving anything itself. The data comes in through the dialog, fills a signal, and the form
 * writes what is typed into that signal. Submitting the form reads the signal and closes the
 * dialog with the result.
 */
import { Component, inject, signal } from '@angular/core';
import { form, FormField, FormRoot, maxLength } from '@angular/forms/signals';
import { MatButton, MatIconButton } from '@angular/material/button';
import {
  MAT_DIALOG_DATA,
  MatDialogClose,
  MatDialogContent,
  MatDialogRef,
  MatDialogTitle,
} from '@angular/material/dialog';
import { MatFormField, MatLabel, MatSuffix } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { faXmark } from '@fortawesome/free-solid-svg-icons/faXmark';
import { firstValueFrom } from 'rxjs';
import { DIALOG_SIZE } from '../../core/constants/display';
import type { Vehicle } from '../../core/records/vehicle';
import type { VidadiModalService } from '../modal/vidadi-modal.service';
import { IconComponent } from '../widgets/icon.component';

export interface EditVehicleInfoData extends Pick<Vehicle, 'label' | 'mileage'> {
  /** Fleets can correct the mileage as well. */
  readonly isFleet: boolean;
}

/** The entered texts without spaces around them. If the user emptied a field, its text is empty. */
export interface EditedVehicleInfo {
  readonly label: string;
  readonly mileage: string;
}

/** Lets a user rename a vehicle. Returns undefined if the user cancels. */
export function openEditVehicleInfoDialog(
  modal: VidadiModalService,
  data: EditVehicleInfoData,
): Promise<EditedVehicleInfo | undefined> {
  const reference = modal.openWhole<EditVehicleInfoDialogComponent, EditVehicleInfoData, EditedVehicleInfo>(
    EditVehicleInfoDialogComponent,
    { data, width: DIALOG_SIZE.WIDTH.SMALL },
  );
  return firstValueFrom(reference.afterClosed());
}

@Component({
  selector: 'app-edit-vehicle-info-dialog',
  imports: [
    IconComponent,
    FormField,
    FormRoot,
    MatButton,
    MatDialogClose,
    MatDialogContent,
    MatDialogTitle,
    MatFormField,
    MatIconButton,
    MatInput,
    MatLabel,
    MatSuffix,
  ],
  templateUrl: './edit-vehicle-info-dialog.component.html',
  styleUrl: './edit-vehicle-info-dialog.component.scss',
})
export class EditVehicleInfoDialogComponent {
  private readonly dialogRef =
    inject<MatDialogRef<EditVehicleInfoDialogComponent, EditedVehicleInfo>>(MatDialogRef);
  private readonly data = inject<EditVehicleInfoData>(MAT_DIALOG_DATA);

  /**
   * The form works on texts, so a mileage of 45000 becomes "45000". A missing mileage, and also 0,
   * gives an empty field. The fields below depend on each other in this order: data, info,
   * infoForm, fields.
   */
  private readonly info = signal({
    label: this.data.label ?? '',
    mileage: this.data.mileage ? String(this.data.mileage) : '',
  });
  /**
   * Submitting runs the action even if a validator fails, so a stored label longer than 50
   * characters doesn't keep the user from saving.
   */
  protected readonly infoForm = form(this.info, (path) => maxLength(path.label, 50), {
    submission: { ignoreValidators: 'all', action: async () => this.close() },
  });
  /**
   * Outside fleets the list has only the label, so the mileage can't be edited there.
   */
  protected readonly fields = [
    { name: 'Label', field: this.infoForm.label, inputMode: 'text' },
    ...(this.data.isFleet ? [{ name: 'Mileage', field: this.infoForm.mileage, inputMode: 'tel' }] : []),
  ];

  protected readonly icons = { close: faXmark };

  /**
   * Returns both texts in either case. Outside fleets the mileage is the one that came in, as
   * text. The mileage is not parsed, so "45,000" keeps its comma and the caller has to interpret
   * it.
   */
  private close(): void {
    const { label, mileage } = this.info();
    this.dialogRef.close({ label: label.trim(), mileage: mileage.trim() });
  }
}
