import { DatePipe } from '@angular/common';
import {
  booleanAttribute,
  ChangeDetectorRef,
  Component,
  computed,
  inject,
  input,
  model,
  output,
} from '@angular/core';
import { MatDatepicker, MatDatepickerInput, MatDatepickerToggle } from '@angular/material/datepicker';
import { MatFormField, MatSuffix } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { SchedulingWindowPipe } from '../pipes/scheduling-window.pipe';
import { providePickedDates } from './picked-dates';
import type { OfferedDay } from './offered-days';

/** Decides whether an arrival time reads as a window around it. */
export interface WindowParams {
  readonly market?: string;
  readonly fleet?: boolean;
  /** False when the technician comes on the minute. */
  readonly flexTime?: boolean;
}

/** So many days have a tile of their own; the calendar has the others. */
const NEXT_DAYS = 8;
let instances = 0;

/** A day and an arrival time, of those that are offered. The day that is shown is always that of the chosen time. */
@Component({
  selector: 'app-date-time-selector',
  imports: [
    DatePipe,
    MatDatepicker,
    MatDatepickerInput,
    MatDatepickerToggle,
    MatFormField,
    MatInput,
    MatSuffix,
    SchedulingWindowPipe,
  ],
  templateUrl: './date-time-selector.component.html',
  styleUrl: './date-time-selector.component.scss',
  providers: [providePickedDates()],
})
export class DateTimeSelectorComponent {
  private readonly view = inject(ChangeDetectorRef);

  readonly days = input.required<readonly OfferedDay[]>();
  readonly selectedTime = model<number | null>(null);
  /** Without them the times read as they are. */
  readonly windowParams = input<WindowParams>();
  readonly disabled = input(false, { transform: booleanAttribute });
  /** The customer has picked a day, whose first time is now the chosen one, or a time. */
  readonly datePicked = output();
  readonly timePicked = output();

  protected readonly name = `date-time-${++instances}`;
  protected readonly nextDays = computed(() => this.days().slice(0, NEXT_DAYS));
  protected readonly minDate = computed(() => dateOf(this.days()[0]));
  protected readonly maxDate = computed(() => dateOf(this.days().at(-1)));
  protected readonly selectedDay = computed(() => {
    const time = this.selectedTime();
    return this.days().find(({ times }) => time && times.includes(time));
  });
  protected readonly selectedDate = computed(() => dateOf(this.selectedDay()));
  protected readonly usesWindow = computed(() => {
    const params = this.windowParams();
    return !!params && (params.flexTime ?? true);
  });

  protected readonly isOffered = (date: Date | null) => !!this.dayOf(date);

  protected dayOf(date: Date | null): OfferedDay | undefined {
    return this.days().find((day) => day.date === date?.getTime());
  }

  protected selectDate(day: OfferedDay | undefined): void {
    if (!day) return;
    this.selectedTime.set(day.times[0]);
    // Whoever presses a time at once means one of this day, not of the former one.
    this.view.detectChanges();
    this.datePicked.emit();
  }

  protected selectTime(time: number): void {
    this.selectedTime.set(time);
    this.timePicked.emit();
  }
}

const dateOf = (day: OfferedDay | undefined) => (day ? new Date(day.date) : null);
