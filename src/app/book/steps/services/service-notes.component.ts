/*
 * Wraps a text area as a control for signal forms. What the customer types goes into the `value`
 * model with each input event, and a value set from outside flows back into the field. Clicks in
 * the field are logged apart from that.
 */
import { Component, inject, input, model } from '@angular/core';
import type { FormValueControl } from '@angular/forms/signals';
import { MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { EventTrackingService } from '../../../core/tracking/event-tracking.service';

/** The field for what the customer wants to add about a special service. */
@Component({
  selector: 'app-service-notes',
  imports: [MatFormField, MatInput, MatLabel],
  template: `
    <mat-form-field floatLabel="always" subscriptSizing="dynamic">
      <mat-label>Notes</mat-label>
      <textarea
        #field
        matInput
        name="notes"
        rows="2"
        [placeholder]="placeholder()"
        [value]="value()"
        (input)="value.set(field.value)"
        (click)="clickNotesForm()"
      ></textarea>
    </mat-form-field>
  `,
})
export class ServiceNotesComponent implements FormValueControl<string> {
  private readonly eventTrackingService = inject(EventTrackingService);

  /**
   * FormValueControl requires a model of this name; through it a `[formField]` binding reads and
   * writes the notes.
   */
  readonly value = model('');
  readonly placeholder = input('');
  /** The name of the panel in the event log. */
  readonly component = input.required<string>();
  readonly entryName = input.required<string>();

  /**
   * Runs on each click in the field, not only the first, and not when the field is reached by
   * keyboard.
   */
  protected clickNotesForm(): void {
    this.eventTrackingService.clickForm(this.entryName(), this.component());
  }
}
