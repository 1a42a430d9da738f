import {
  booleanAttribute,
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
} from '@angular/core';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import type { AvailabilityRequest, CalendarDay } from '../../core/records/availability';
import type { Job, TimeSlot } from '../../core/records/job';
import type { Location } from '../../core/records/location';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { HOUR, timestampFromDate } from '../../core/utilities/dates';
import { ErrorComponent } from '../errors/error.component';
import { TryAgainComponent } from '../errors/try-again.component';
import { VidadiSpinnerComponent } from '../spinners/vidadi-spinner.component';
import { DateTimeSelectorComponent, WindowParams } from './date-time-selector.component';
import { FreeTimes, timeIsGone } from './free-times';
import { bookablePeriod, closestTime, isFreeAt, slotAt, withBookedTime, withoutTime } from './offered-days';

const COMPONENT = 'ServiceSchedulerComponent';

/** Everything that the scheduler needs to know about a saved job or request. */
export interface SavedVisit extends Partial<
  Pick<Job, 'id' | 'services' | 'startDate' | 'bookingHours' | 'locationId'>
> {
  readonly times?: readonly TimeSlot[];
  readonly leadTime?: number;
  readonly serviceCodes?: readonly number[];
}

/** The customer's choice, in the form in which job requests contain it. */
export interface ChosenSchedule {
  readonly startTime: number;
  readonly times: readonly [TimeSlot];
  readonly dateTimeConfirmed: true;
}

/**
 * Lets a customer choose or change the time of a saved job or job request. Its host gets the choice from
 * `selectDateAndTime()` and saves it. If the place, the services or the length change, the scheduler loads the free
 * times again.
 */
@Component({
  selector: 'app-service-scheduler',
  imports: [DateTimeSelectorComponent, ErrorComponent, TryAgainComponent, VidadiSpinnerComponent],
  template: `
    @if (error(); as error) {
      <app-error [error]="error">
        @if (!hasTimes()) {
          <app-try-again (pressed)="updateAvailability()" />
        }
      </app-error>
    }
    @if (busy() && !hasTimes()) {
      <app-vidadi-spinner diameter="90" />
    } @else {
      @if (busy()) {
        <app-vidadi-spinner class="above" />
      }
      <app-date-time-selector
        [days]="days()"
        [windowParams]="windowParams()"
        [disabled]="disabled() || busy()"
        [(selectedTime)]="selectedTime"
        (datePicked)="pick('date')"
        (timePicked)="pick('time')"
      />
    }
  `,
  styles: `
    :host {
      position: relative;
    }

    .above {
      position: absolute;
      inset: 0;
      align-items: center;
    }
  `,
  host: { class: 'stack' },
})
export class ServiceSchedulerComponent {
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly user = inject(UserService).user;
  private readonly freeTimes = new FreeTimes('schedule');

  readonly jobRequest = input.required<SavedVisit>();
  readonly selectedLocation = input<Location | null>();
  readonly windowParams = input<WindowParams>();
  readonly disabled = input(false, { transform: booleanAttribute });

  /**
   * True for an appointment. At its place it stays at its time until the customer chooses another one, even if that time
   * is not free or has passed.
   */
  readonly booked = input(false, { transform: booleanAttribute });
  /** The time that the customer has chosen before. It is selected if it is still free. */
  readonly wish = input<number>();
  /** A time that the backend has refused. It is not offered again, even if the backend lists it as free. */
  readonly takenTime = input<number>();
  /** The customer has chosen another day or time, and can still change it. */
  readonly picked = output<ChosenSchedule>();

  /** True while the free times are being loaded. */
  readonly busy = this.freeTimes.busy.asReadonly();

  /** The present time of the job or request. */
  private readonly formerTime = computed(() => {
    const { times, startDate } = this.jobRequest();
    const start = times?.[0]?.startDate ?? startDate;
    return start ? timestampFromDate(start) : null;
  });
  protected readonly selectedTime = linkedSignal(() => this.wish() ?? this.formerTime());
  protected readonly days = computed(() => {
    const taken = this.takenTime();
    const free = taken ? withoutTime(this.freeTimes.days(), taken) : this.freeTimes.days();
    const bookedTime = this.booked() && this.mayStay() ? this.formerTime() : null;
    return bookedTime ? withBookedTime(free, bookedTime) : free;
  });

  /** The periods in which technicians are free, of which only some times are offered. */
  private readonly calendar = signal<readonly CalendarDay[]>([]);
  /** Whether the appointment can keep its time. At another place, a technician has to be free then. */
  private readonly mayStay = computed(() => {
    const { locationId } = this.jobRequest();
    if (!locationId || locationId === this.selectedLocation()?.id) return true;
    const time = this.formerTime();
    if (!time || this.freeTimes.error()) return false;
    // Nobody knows yet who will be free after the period for which the times are loaded.
    const { end } = bookablePeriod(this.user().fleet);
    return time > timestampFromDate(end) || isFreeAt(time, this.bookingHours(), this.calendar());
  });

  /** The former times stay while new ones are being loaded, so that the page below them doesn't move twice. */
  protected readonly hasTimes = computed(() => this.freeTimes.days().length > 0);

  private readonly isTimeGone = signal(false);
  protected readonly error = computed(
    () => this.freeTimes.error() ?? (this.isTimeGone() ? timeIsGone : null),
  );

  private readonly bookingHours = computed(() => Number(this.jobRequest().bookingHours) || 0);
  private readonly question = computed<AvailabilityRequest>(
    () => {
      const { id, services, leadTime, serviceCodes } = this.jobRequest();
      const location = this.selectedLocation();
      const isRequest = id === services?.[0]?.jobRequestId;
      return {
        leadTime,
        bookingHours: this.bookingHours(),
        services: serviceCodes,
        locationId: location?.id,
        optimized: !location?.isDiagDay,
        ...(id && (isRequest ? { jobRequestId: id } : { jobId: id })),
      };
    },
    { equal: (one, other) => JSON.stringify(one) === JSON.stringify(other) },
  );

  constructor() {
    effect(() => {
      this.question();
      untracked(() => void this.askAnew());
    });
  }

  private async askAnew(): Promise<void> {
    await this.updateAvailability();
    // The former times were for another place or another length of the job, so they must not stay after an error.
    if (this.freeTimes.error()) this.freeTimes.days.set([]);
  }

  /** Loads the free times again, for instance if the chosen time is no longer free. */
  async updateAvailability(): Promise<void> {
    this.isTimeGone.set(false);
    const fineTimes = { optimized: false, increment: HOUR / 2 };
    const rules = {
      bookingHours: this.bookingHours(),
      ...(this.selectedLocation()?.isDiagDay && fineTimes),
    };
    const request = { ...bookablePeriod(this.user().fleet), ...this.question() };
    const reply = await this.freeTimes.ask(request, rules, 'client');
    if (!reply) return;
    this.calendar.set(reply.calendar ?? []);
    const wish = this.selectedTime();
    // An appointment never moves to a time that the customer hasn't chosen.
    if (!wish || !this.booked()) this.selectedTime.set(closestTime(this.days(), wish));
    this.isTimeGone.set(!!wish && wish !== this.takenTime() && !this.isOffered(wish));
  }

  /** Returns the customer's choice, or null if no free time is chosen. */
  selectDateAndTime(): ChosenSchedule | null {
    const startTime = this.selectedTime();
    if (!startTime || !this.isOffered(startTime) || this.busy()) return null;
    const slot = slotAt(startTime, this.bookingHours(), this.selectedLocation()?.id);
    return { startTime, times: [slot], dateTimeConfirmed: true };
  }

  protected pick(field: 'date' | 'time'): void {
    this.isTimeGone.set(false);
    const schedule = this.selectDateAndTime();
    if (schedule) this.picked.emit(schedule);
    const event = this.eventTrackingService.custom(USER_EVENT_TYPE.SERVICE_SCHEDULER, field);
    this.eventTrackingService.trackClickEvent(COMPONENT, 'click', event);
  }

  private isOffered(time: number): boolean {
    return this.days().some(({ times }) => times.includes(time));
  }
}
