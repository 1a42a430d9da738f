/*
 * Takes the vehicles of an upload from a CSV file and keeps them in BulkVehicleService. A picked
 * file goes through browse to uploadFile, which parses it, checks its headers and, if some of them
 * aren't accepted, asks the user whether to go on. The service receives the vehicles first and
 * fileTaken fires afterwards, so a listener can rely on them being there. The selector type also
 * lives in the service, and the placeholder follows it.
 */
import { Component, computed, inject, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { faFileCsv } from '@fortawesome/free-solid-svg-icons/faFileCsv';
import { SELECTOR_TYPES } from '../../core/constants/fleet';
import { saveFile } from '../../core/utilities/pdf';
import { ask } from '../../shared/dialogs/ask';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { IconComponent } from '../../shared/widgets/icon.component';
import type { SelectorType } from './bulk-vehicle-row';
import { BulkVehicleService } from './bulk-vehicle.service';
import {
  CsvHeaderReport,
  exampleCsv,
  exampleFileName,
  isAccepted,
  readCsv,
  reportHeaders,
  vehiclesFromCsv,
} from './csv-format';
import { DragDropDirective } from './drag-drop.directive';
import { VehicleInputErrorComponent } from './vehicle-input-error.component';

const placeholders: Readonly<Record<SelectorType, string>> = {
  VIN: '1HGCM82633A004352, 1FTFW1E50KFA00001',
  'License plate': 'ABC1234-WA, 7XYZ890-CA',
};

/** Lets the user type the VINs or plates of an upload, or choose a file that contains them. */
@Component({
  selector: 'app-vin-entry',
  imports: [DragDropDirective, IconComponent, MatButton, MatFormField, MatInput, MatLabel],
  templateUrl: './vin-entry.component.html',
  styleUrl: './vin-entry.component.scss',
})
export class VinEntryComponent {
  protected readonly bulkVehicles = inject(BulkVehicleService);
  private readonly modal = inject(VidadiModalService);

  /** A file was accepted. `isConfirmed` tells whether the user has agreed to leave out some columns. */
  readonly fileTaken = output<{ readonly isConfirmed: boolean }>();

  protected readonly types = Object.values(SELECTOR_TYPES);
  protected readonly type = this.bulkVehicles.selectorType;
  protected readonly placeholder = computed(() => placeholders[this.type()]);
  protected readonly icons = { file: faFileCsv };

  protected async browse(chooser: HTMLInputElement): Promise<void> {
    const file = chooser.files?.[0];
    if (file) await this.uploadFile(file);
    // Without this, the user could not choose the same file again after correcting it.
    chooser.value = '';
  }

  protected async uploadFile(file: File): Promise<void> {
    const csv = await readCsv(file);
    // A file that can't be read as CSV has no report, so the dialog offers nothing but Cancel and
    // its answer is dropped.
    if (!csv) return void (await this.openInfoModal(null));
    const report = reportHeaders(csv.headers);
    const isClear = isAccepted(report);
    // The dialog opens only if the headers weren't accepted. Passing this line with isClear false
    // therefore means that the user chose Continue, which is what isConfirmed reports below.
    if (!isClear && !(await this.openInfoModal(report))) return;
    this.bulkVehicles.useFile(vehiclesFromCsv(csv, report, file.name));
    this.fileTaken.emit({ isConfirmed: !isClear });
  }

  protected async downloadCSVExample(): Promise<void> {
    saveFile(new Blob([await exampleCsv()], { type: 'text/csv;charset=utf-8;' }), exampleFileName);
  }

  /** Returns whether to go on with the columns that are known. */
  private async openInfoModal(report: CsvHeaderReport | null): Promise<boolean> {
    const fill = (content: VehicleInputErrorComponent) => content.report.set(report);
    const buttons = report?.hasVin ? { primary: 'Continue', secondary: 'Cancel' } : { primary: 'Cancel' };
    const answer = await ask(this.modal, VehicleInputErrorComponent, fill, buttons, { disableClose: true });
    // Without a VIN column the primary button is itself labelled Cancel, so a true answer isn't
    // enough to go on: hasVin must hold as well.
    return answer === true && !!report?.hasVin;
  }
}
