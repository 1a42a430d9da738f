/*
 * Explains the report on an uploaded CSV file to the user. The template chooses its messages from
 * the report alone: no report means that the file held no data, and a missing VIN column gets its
 * own message. Only a report with a VIN column and at least one recognized header invites the user
 * to continue. Unrecognized headers are listed with or without a VIN column.
 */
import { Component, model } from '@angular/core';
import type { CsvHeaderReport } from './csv-format';

/**
 * Serves only as a hint when no column was recognized, so adding a name here doesn't make that
 * column readable. The VIN has a separate message.
 */
const recognizedColumns = [
  'year',
  'make',
  'model',
  'trim',
  'engine',
  'license',
  'plate',
  'state',
  'label',
  'mileage',
];

/** Tells what is wrong with a file, or which of its columns will be used. */
@Component({
  selector: 'app-vehicle-input-error',
  template: `
    @let report = this.report();
    @if (!report) {
      <p>No data detected within the file. Please upload a CSV (Comma Separated Value) file.</p>
    } @else {
      @if (!report.hasVin) {
        <p>The uploaded CSV must contain at least one column titled "VIN"</p>
      }
      @if (report.unrecognizedHeaders.length > 0) {
        <p>
          {{
            report.hasVin
              ? "We couldn't recognize these columns, they will be ignored:"
              : 'The following columns were not recognized'
          }}
        </p>
        <ul>
          @for (header of report.unrecognizedHeaders; track $index) {
            <li>{{ header }}</li>
          }
        </ul>
      }
      @if (report.documentHeaders.length === 0) {
        <p>No columns were recognized. Recognized columns are:</p>
        <ul>
          @for (column of recognizedColumns; track column) {
            <li>{{ column }}</li>
          }
        </ul>
      } @else if (report.hasVin) {
        <p>Click <strong>continue</strong> to proceed with these recognized columns:</p>
        <ul>
          @for (header of report.documentHeaders; track $index) {
            <li>{{ header.csvHeaderValue }}</li>
          }
        </ul>
      }
    }
  `,
})
export class VehicleInputErrorComponent {
  readonly report = model<CsvHeaderReport | null>(null);
  /**
   * Templates can read members of the class, but not constants of the module.
   */
  protected readonly recognizedColumns = recognizedColumns;
}
