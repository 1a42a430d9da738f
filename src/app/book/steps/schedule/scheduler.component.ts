import {
  afterNextRender,
  Component,
  computed,
  effect,
  inject,
  Injector,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatFormField, MatLabel } from '@angular/material/form-field';
import { MatOption, MatSelect } from '@angular/material/select';
import { USER_EVENT_TYPE } from '../../../core/constants/user-event-type';
import { ConstantsService } from '../../../core/constants.service';
import type { Availability, AvailabilityRequest } from '../../../core/records/availability';
import { AuthService } from '../../../core/session/auth.service';
import { CampaignEventsService } from '../../../core/tracking/campaign-events.service';
import { EventTrackingService } from '../../../core/tracking/event-tracking.service';
import { UserService } from '../../../core/user/user.service';
import { dateFromTimestamp, startOfDay, timestampFromDate } from '../../../core/utilities/dates';
import { UtilitiesService } from '../../../core/utilities/utilities.service';
import { ErrorComponent } from '../../../shared/errors/error.component';
import { TryAgainComponent } from '../../../shared/errors/try-again.component';
import { FullNamePipe, fullName } from '../../../shared/pipes/full-name.pipe';
import { DateTimeSelectorComponent } from '../../../shared/schedule/date-time-selector.component';
import { FreeTimes, timeIsGone } from '../../../shared/schedule/free-times';
import { bookablePeriod, closestTime, slotAt } from '../../../shared/schedule/offered-days';
import { VidadiSpinnerComponent } from '../../../shared/spinners/vidadi-spinner.component';
import { WaitingTextComponent } from '../../../shared/waiting-text/waiting-text.component';
import { MarketingBlurbComponent } from '../../../shared/widgets/marketing-blurb.component';
import { BookingFlow } from '../../pages/booking-flow';
import { BookingStep } from '../booking-step';
import { BookingAnswers, PickedTime } from '../../stored/booking-answers';
import { JobRequestService } from '../../cart/job-request.service';
import { MarketingSecondaryBlurbComponent } from '../services/marketing-secondary-blurb.component';
import { readScheduleHint } from './schedule-hint';

type Technician = NonNullable<Availability['providerDetails']>[number];

const COMPONENT = 'SchedulerComponent';

const isUnavailable = (technician: string) =>
  `${technician} isn't available for this appointment. Please choose another technician or one of the times below.`;

/**
 * Lets the customer choose a time and a technician. The cart only changes when `complete()` returns true, so this
 * component can also edit an existing choice.
 */
@Component({
  selector: 'app-scheduler',
  imports: [
    DateTimeSelectorComponent,
    ErrorComponent,
    FullNamePipe,
    MarketingBlurbComponent,
    MarketingSecondaryBlurbComponent,
    MatCheckbox,
    MatFormField,
    MatLabel,
    MatOption,
    MatSelect,
    TryAgainComponent,
    VidadiSpinnerComponent,
    WaitingTextComponent,
  ],
  templateUrl: './scheduler.component.html',
  styleUrl: '../services/waiting.scss',
  host: { class: 'stack' },
})
export class SchedulerComponent extends BookingStep {
  private readonly cart = inject(JobRequestService);
  private readonly answers = inject(BookingAnswers);
  private readonly flow = inject(BookingFlow);
  private readonly authService = inject(AuthService);
  private readonly constantsService = inject(ConstantsService);
  private readonly utilitiesService = inject(UtilitiesService);
  private readonly campaignEventsService = inject(CampaignEventsService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly user = inject(UserService).user;
  private readonly injector = inject(Injector);
  private readonly technicianList = viewChild(MatSelect);
  protected readonly freeTimes = new FreeTimes(COMPONENT, 'Uh oh!');

  private readonly picked = this.answers.picked('schedule');
  private readonly booked = computed(() => {
    const { times, flexible, customerSelectedProviderId } = this.cart.jobRequest();
    const time = times.length > 0 ? timestampFromDate(times[0].startDate) : null;
    return { time, flexible, technicianId: customerSelectedProviderId ?? 0 };
  });
  /** What the customer wants. The backend may have no such time or technician any more. */
  private readonly wished = computed(() => ({ ...this.booked(), ...this.picked() }));
  protected readonly flexible = computed(() => this.wished().flexible);
  /** The wished time or, if it isn't free, the closest one. */
  protected readonly selectedTime = computed(() => closestTime(this.freeTimes.days(), this.wished().time));
  /** The technician whose times are shown; 0 for all technicians. */
  protected readonly technicianId = signal(0);
  protected readonly technicians = signal<readonly Technician[]>([]);
  private optimized = true;
  /** Resolves once the free times have loaded. */
  private loading = Promise.resolve();

  /**
   * The facts on which the free times depend. Null while the price is being loaded, since the price includes the length
   * of the job.
   */
  private readonly question = computed<AvailabilityRequest | null>(
    () => {
      const { updating, bookingHours } = this.cart.quote();
      const { id, vehicle, location } = this.cart.jobRequest();
      if (updating) return null;
      return {
        bookingHours,
        leadTime: 0,
        services: this.cart.checkedServiceCodes().toSorted(),
        jobRequestId: id,
        vehicleId: vehicle.id,
        locationId: location.id ?? 0,
        userPartnerId: this.user().partnerId || null,
        includeProviderDetails: this.constantsService.getAppConstants().allowProviderSelection,
      };
    },
    { equal: (one, other) => JSON.stringify(one) === JSON.stringify(other) },
  );

  protected readonly windowParams = computed(() => ({
    market: this.cart.market(),
    fleet: this.user().fleet,
  }));
  private readonly isTimeGone = computed(() => {
    const { time } = this.wished();
    return (
      !!time && this.freeTimes.days().length > 0 && !this.freeTimes.busy() && time !== this.selectedTime()
    );
  });
  protected readonly error = computed(() => {
    // If the booking was refused for this reason, the card of this step already shows the error.
    const isShown = !!this.flow.error();
    return this.freeTimes.error() ?? (this.isTimeGone() && !isShown ? timeIsGone : null);
  });
  protected readonly isBusy = computed(() => this.freeTimes.busy() || !this.question());
  override readonly ready = computed(() => !!this.selectedTime() && !this.isBusy());

  constructor() {
    super();
    effect(() => {
      if (this.question()) untracked(() => this.load());
    });
  }

  override accept(): void {
    if (this.ready())
      this.picked.set({
        time: this.selectedTime(),
        technicianId: this.technicianId(),
        flexible: this.flexible(),
      });
  }

  override async saveChange(): Promise<boolean> {
    await this.loading;
    return this.complete();
  }

  complete(): Promise<boolean> {
    const time = this.selectedTime();
    if (!time || !this.ready()) return Promise.resolve(false);
    const { bookingHours = 0, locationId } = this.question() ?? {};
    const technician = this.technicians().find(({ id }) => id === this.technicianId());
    this.cart.setTime([slotAt(time, Number(bookingHours), locationId)]);
    this.cart.setFlexible(this.flexible());
    this.cart.setPreferredTechnician(technician?.id);
    this.answers.technicianName.set(fullName(technician));
    this.answers.settle('schedule');
    return Promise.resolve(true);
  }

  protected load(): void {
    this.loading = this.loadTimes();
  }

  private async loadTimes(): Promise<void> {
    if (this.question()?.includeProviderDetails) this.applyHint();
    // The list of technicians comes with the first reply, and only technicians on the list can be chosen. The first
    // reply also contains the times to offer if the wished technician has none.
    if (!(await this.ask(0))) return;
    // The chosen time is gone, so the customer has to agree to another one.
    if (this.isTimeGone() && this.flow.current() === 'schedule') this.flow.refuse('schedule');
    const { technicianId } = this.wished();
    if (!technicianId || this.technicians().length === 0) return;
    if (this.technicians().some(({ id }) => id === technicianId)) return void (await this.ask(technicianId));
    const name = this.answers.technicianName() || 'The technician you asked for';
    this.freeTimes.error.set({ header: 'Bummer!', message: isUnavailable(name) });
  }

  protected async selectTechnician(technicianId: number): Promise<void> {
    this.pick({ technicianId, ...(!technicianId && { time: null }) });
    this.loading = this.ask(technicianId).then(() => undefined);
    await this.loading;
    // The list was hidden while the times were loading, and has lost the focus.
    afterNextRender(() => this.technicianList()?.focus(), { injector: this.injector });
  }

  protected pick(picked: PickedTime): void {
    this.picked.update((others) => ({ ...others, ...picked }));
  }

  protected dateWasPicked(): void {
    const { SELECT_DAY } = USER_EVENT_TYPE;
    this.eventTrackingService.trackClickEvent('DateTimeSelectorComponent', 'click', SELECT_DAY);
  }

  protected setFlexible(flexible: boolean): void {
    this.pick({ flexible });
    const { SELECT_FLEXIBLE_SCHEDULING, UNSELECT_FLEXIBLE_SCHEDULING } = USER_EVENT_TYPE;
    const event = flexible ? SELECT_FLEXIBLE_SCHEDULING : UNSELECT_FLEXIBLE_SCHEDULING;
    this.eventTrackingService.trackClickEvent(COMPONENT, 'click', event);
  }

  /**
   * Loads the free times of a technician. If there are none, the former technician and times stay, and it returns
   * false.
   */
  private async ask(technicianId: number): Promise<boolean> {
    const question = this.question();
    if (!question) return false;
    const technician = this.technicians().find(({ id }) => id === technicianId);
    const reply = await this.freeTimes.ask(
      {
        ...bookablePeriod(this.user().fleet),
        ...question,
        optimized: this.optimized,
        ...(technicianId && { providerId: technicianId }),
      },
      { bookingHours: Number(question.bookingHours) || 0 },
      this.authService.loggedIn() ? 'user' : 'client',
      technician && isUnavailable(fullName(technician)),
    );
    if (!reply) return false;
    this.optimized = !!reply.optimized;
    this.technicianId.set(technicianId);
    if (question.includeProviderDetails && this.technicians().length === 0)
      this.technicians.set(reply.providerDetails ?? []);
    this.recordFirstDay();
    return true;
  }

  private recordFirstDay(): void {
    const time = this.selectedTime();
    const { time: wish } = this.wished();
    if (time && (!wish || startOfDay(time) !== startOfDay(wish)))
      this.campaignEventsService.logFirstAvailability(dateFromTimestamp(time));
  }

  /** Picks the time and the technician that a link has named. What was chosen already stays. */
  private applyHint(): void {
    const hint = readScheduleHint(this.utilitiesService);
    if (!hint) return;
    const time = this.wished().time ?? (hint.time || null);
    this.pick({ technicianId: hint.technicianId, time });
  }
}
