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
import { MatFormField, MatLabel, MatSuffix } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { SchedulingWindowPipe } from '../pipes/scheduling-window.pipe';
import { providePickedDates } from './picked-dates';
import type { OfferedDay } from './offered-days';

/** The facts that decide whether an arrival time is shown as a window around it. */
export interface WindowParams {
  readonly market?: string;
  readonly fleet?: boolean;
  /** False if the technician comes at an exact time. */
  readonly flexTime?: boolean;
}

/** This many days are shown as tiles. The customer can choose the others in the calendar. */
const NEXT_DAYS = 8;
let instances = 0;

/**
 * Lets the customer choose one of the offered days and arrival times. The shown day is always the day of the chosen
 * time.
 */
@Component({
  selector: 'app-date-time-selector',
  imports: [
    DatePipe,
    MatDatepicker,
    MatDatepickerInput,
    MatDatepickerToggle,
    MatFormField,
    MatInput,
    MatLabel,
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
  /** Without these, exact times are shown. */
  readonly windowParams = input<WindowParams>();
  readonly disabled = input(false, { transform: booleanAttribute });
  /** The customer has chosen a day. This also selects the first time of that day. */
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
    // Shows the times of the new day at once, so that a quick second press can't hit a time of the former day.
    this.view.detectChanges();
    this.datePicked.emit();
  }

  protected selectTime(time: number): void {
    this.selectedTime.set(time);
    this.timePicked.emit();
  }
}

const dateOf = (day: OfferedDay | undefined) => (day ? new Date(day.date) : null);
