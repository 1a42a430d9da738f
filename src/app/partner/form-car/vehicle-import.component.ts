/*
 * Turns a table into vehicle records, sends them in one request and emits the vehicles of the
 * reply. Text and file take different ways in but meet in `importVehicles`, which owns the busy,
 * failure and unread-row signals that the template shows. Its boolean result tells the caller
 * whether to clear its source: the text field or the file name. Only one import runs at a time.
 */
import { Component, DestroyRef, inject, input, output, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import type { Vehicle } from '../../core/records/vehicle';
import { replyOf } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';
import { namesOfRows, readCsvText, textOfCsv } from '../../core/utilities/csv';
import { ErrorComponent } from '../../shared/errors/error.component';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';

/**
 * Two alternative tables, shown as the placeholder. They are examples of the column names, and a
 * table needs only one of the two headings.
 */
const sample = `label,make,model,year,vin
my honda,Honda,Civic,2017,XXXXXXXXXXXXXXXXX
my acura,Acura,ILX,2017,YYYYYYYYYYYYYYYYY

or

label,vin
my honda,XXXXXXXXXXXXXXXXX
my acura,YYYYYYYYYYYYYYYYY
`;

/** Adds many vehicles at once, from a table as text or as a file. */
@Component({
  selector: 'app-vehicle-import',
  imports: [ErrorComponent, MatButton, MatFormField, MatInput, MatLabel, VidadiSpinnerComponent],
  template: `
    @if (hasFailed()) {
      <app-error errorMessage="Error importing vehicles." />
    }
    @if (unreadRows().length > 0) {
      <p class="notice notice-warning" role="status">
        {{ namesOfRows(unreadRows()) }} could not be read: there are more cells than in the first row, or a
        quotation mark is not closed.
      </p>
    }
    <mat-form-field floatLabel="always">
      <mat-label>Vehicles</mat-label>
      <textarea #csv matInput rows="10" [placeholder]="sample" [disabled]="busy()"></textarea>
    </mat-form-field>
    <button matButton="outlined" type="button" [disabled]="busy()" (click)="importText(csv)">
      Import Vehicles
    </button>
    <p>or</p>
    <input #file hidden type="file" accept=".csv,.CSV" aria-label="CSV file" (change)="importFile(file)" />
    <button matButton="outlined" type="button" [disabled]="busy()" (click)="file.click()">Upload CSV</button>
    <p class="quiet" role="status">{{ selectedFileName() || 'No File Selected' }}</p>
    @if (busy()) {
      <app-vidadi-spinner />
    }
  `,
  host: { class: 'stack' },
})
export class VehicleImportComponent {
  private readonly userService = inject(UserService);
  private readonly destroyRef = inject(DestroyRef);

  /** The future owner of the vehicles. */
  readonly userId = input<number>();
  /**
   * Carries the vehicles as the reply returned them, not the rows that were sent. Nothing is
   * emitted for an empty reply.
   */
  readonly imported = output<readonly Vehicle[]>();

  protected readonly busy = signal(false);
  protected readonly hasFailed = signal(false);
  /**
   * Rows that could not be read. They don't stop the readable ones from being sent.
   */
  protected readonly unreadRows = signal<readonly number[]>([]);
  protected readonly selectedFileName = signal('');
  protected readonly sample = sample;
  /**
   * The template can only call members of the class, so the imported function is held here.
   */
  protected readonly namesOfRows = namesOfRows;

  /** The typed text stays until it has been imported. */
  protected async importText(field: HTMLTextAreaElement): Promise<void> {
    if (await this.importVehicles(field.value)) field.value = '';
  }

  protected async importFile(field: HTMLInputElement): Promise<void> {
    // Without a chosen file, the name and messages of the last import stay as they are.
    const file = field.files?.[0];
    if (!file) return;
    this.selectedFileName.set(file.name);
    // The content is read before the field is emptied below.
    const text = await textOfCsv(file);
    // Without this, the user could not choose the same file again after correcting it.
    field.value = '';
    if (await this.importVehicles(text)) this.selectedFileName.set('');
  }

  private async importVehicles(csv: string): Promise<boolean> {
    // False makes the caller keep its text or file name, as after a failure.
    if (this.busy()) return false;
    this.hasFailed.set(false);
    this.busy.set(true);
    const { lines, unreadable } = await readCsvText<Vehicle>(csv);
    this.unreadRows.set(unreadable);
    const request = { userId: this.userId(), vehicles: lines.map(({ record }) => record) };
    // A table with only a heading gives no lines. Then no request is sent and `vehicles` is empty.
    const { vehicles = [] } = lines.length ? await replyOf(this.userService.importVehicles(request)) : {};
    // The component may have been removed during the request, and emitting from a destroyed output
    // throws.
    if (this.destroyRef.destroyed) return false;
    this.busy.set(false);
    // No vehicles in return is a failure only if some were sent: two lines and an empty reply give
    // true, no lines give false.
    this.hasFailed.set(lines.length > 0 && vehicles.length === 0);
    if (vehicles.length) this.imported.emit(vehicles);
    return vehicles.length > 0;
  }
}
