/*
 * Opens a dialog in which a start time is picked, either from a group's three earliest times or
 * from a calendar of its days. Radio buttons and calendar write to the same selectedTime, so each
 * always shows the other's choice. That model is bound to a signal owned by the opening function,
 * which reads it once the dialog has closed. The group itself isn't changed here: applying the
 * time is left to the caller.
 */
import { DatePipe } from '@angular/common';
import { Component, computed, input, model, output, signal, twoWayBinding } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { faCalendarDays } from '@fortawesome/free-solid-svg-icons/faCalendarDays';
import { openComponentDialog } from '../../../shared/dialogs/component-dialog';
import type { VidadiModalService } from '../../../shared/modal/vidadi-modal.service';
import { DateTimeSelectorComponent } from '../../../shared/schedule/date-time-selector.component';
import type { AppointmentGroup } from './appointment-groups';

/** Lets the user choose any available time for a group. The last choice counts, however the dialog is closed. */
export async function openCustomDateTime(
  modal: VidadiModalService,
  appointmentGroup: AppointmentGroup,
): Promise<number | null> {
  // Starts with the group's present choice. Closing the dialog untouched therefore returns that
  // time, or null if there was none.
  const selectedTime = signal(appointmentGroup.chosenTime);
  await openComponentDialog(modal, CustomDateTimeSelectorComponent, {
    title: `Date & Time | Appointment Group ${appointmentGroup.id}`,
    icon: faCalendarDays,
    inputs: { appointmentGroup },
    bindings: [twoWayBinding('selectedTime', selectedTime)],
    // Saving only closes the dialog. The time has already reached the signal through the binding,
    // so the event carries no value.
    closeOn: ({ saved }) => [saved],
  });
  return selectedTime();
}

/** Offers the earliest times for a group of quotes, and all others by day. */
@Component({
  selector: 'app-custom-date-time-selector',
  imports: [DatePipe, DateTimeSelectorComponent, MatButton],
  template: `
    <p>
      Select an available date &amp; time from the calendar or one of the three earliest available provided.
    </p>
    <p>Total time: {{ appointmentGroup().serviceHrs }}</p>
    <fieldset>
      <legend>Start at:</legend>
      <div class="choices slots">
        @for (time of earliestStartDates(); track time) {
          <label class="choice">
            <input
              type="radio"
              name="earliest-start"
              [checked]="time === selectedTime()"
              (change)="selectedTime.set(time)"
            />
            <span>{{ time | date: 'M/d/yy  hh:mm a' }}</span>
          </label>
        }
      </div>
    </fieldset>
    <app-date-time-selector [days]="appointmentGroup().days" [(selectedTime)]="selectedTime" />
    <div class="button-row">
      <button matButton="filled" type="button" class="accent" (click)="saved.emit()">Save</button>
    </div>
  `,
  styles: `
    .slots {
      grid-template-columns: repeat(auto-fill, minmax(10rem, 1fr));
    }
  `,
  host: { class: 'stack' },
})
export class CustomDateTimeSelectorComponent {
  readonly appointmentGroup = input.required<AppointmentGroup>();
  /**
   * Null means that nothing has been chosen yet, and then no radio button is checked.
   */
  readonly selectedTime = model.required<number | null>();
  readonly saved = output();

  /**
   * A group with fewer than three times simply offers those it has.
   */
  protected readonly earliestStartDates = computed(() => this.appointmentGroup().times.slice(0, 3));
}
