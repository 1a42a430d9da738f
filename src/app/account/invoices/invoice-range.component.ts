/*
 * Two date fields, one for each end of a period, write the picked day into a range that the parent
 * binds. They take no typing, so a date comes from the calendar, which a click on the field opens
 * too. Picking a day loads nothing: the button emits an event without a value, and a listener
 * reads the period from the bound range.
 */
import { Component, model, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatDatepicker, MatDatepickerInput, MatDatepickerToggle } from '@angular/material/datepicker';
import { MatFormField, MatLabel, MatSuffix } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { providePickedDates } from '../../shared/schedule/picked-dates';
import type { DateRange } from './invoice-loader';

/** Lets the customer choose from which day to which the invoices are shown. */
@Component({
  selector: 'app-invoice-range',
  imports: [
    MatButton,
    MatDatepicker,
    MatDatepickerInput,
    MatDatepickerToggle,
    MatFormField,
    MatInput,
    MatLabel,
    MatSuffix,
  ],
  template: `
    @for (end of ends; track end.name) {
      <mat-form-field subscriptSizing="dynamic">
        <mat-label>{{ end.label }}</mat-label>
        <input
          matInput
          readonly
          placeholder="Choose a date"
          [matDatepicker]="picker"
          [value]="range()[end.name]"
          (dateChange)="pick(end.name, $event.value)"
          (click)="picker.open()"
        />
        <mat-datepicker-toggle
          matIconSuffix
          [aria-label]="'Open calendar for the ' + end.label.toLowerCase()"
          [for]="picker"
        />
        <mat-datepicker #picker />
      </mat-form-field>
    }
    <button matButton="filled" type="button" (click)="show.emit()">Show invoices</button>
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: var(--vidadi-space);
    }

    mat-form-field {
      flex: 1 1 12.5rem;
      margin: 0;
    }

    button {
      --mat-button-filled-container-height: 56px;
      flex: 0 1 auto;

      @media (width < 768px) {
        flex-grow: 1;
      }
    }
  `,
  providers: [providePickedDates()],
})
export class InvoiceRangeComponent {
  readonly range = model.required<DateRange>();
  readonly show = output();

  /**
   * The literal types let a name serve both as a key of the range and as an argument of pick.
   */
  protected readonly ends = [
    { name: 'start', label: 'Start Date' },
    { name: 'end', label: 'End Date' },
  ] as const;

  protected pick(end: keyof DateRange, date: Date | null): void {
    // An empty date is ignored, so the range keeps both ends. It is replaced, not changed in
    // place, because a signal that gets the same object back notifies nobody.
    if (date) this.range.update((range) => ({ ...range, [end]: date }));
  }
}
