/*
 * Holds the state of one bulk scheduling session: the location, the groups of quotes, the open
 * group, and what the user is waiting for. Quotes are first turned into groups, then the groups
 * are opened one after another, each getting its available times only when opened. Actions that
 * need the server pass through one gate, which lets a single action run at a time and shows the
 * error it returns. Groups are never altered in place: each change puts a new object with the same
 * id into the list. That is why the open group is remembered by its id, and why actions can go on
 * with an older copy of a group after waiting.
 */
import { computed, DestroyRef, inject, Injectable, signal } from '@angular/core';
import { JobService } from '../../../core/jobs/job.service';
import { Visits } from '../../../core/jobs/visits';
import type { JobRequest } from '../../../core/records/job';
import type { Location } from '../../../core/records/location';
import { reasonFor } from '../../../core/requests/outcome';
import { answerOf } from '../../../core/requests/reply-of';
import { timestampFromDate } from '../../../core/utilities/dates';
import { withPatience } from '../../../platform/patience';
import type { ErrorRecord } from '../../../shared/errors/error-record';
import { bookablePeriod } from '../../../shared/schedule/offered-days';
import type { WaitingType } from '../../../shared/waiting-text/waiting-text.component';
import { settledByNow } from '../quotes/settled-by-now';
import {
  AppointmentGroup,
  nextUnconfirmed,
  toAppointmentGroup,
  withAvailability,
} from './appointment-groups';
import { ScheduledGroups } from './scheduled-groups';

const COMPONENT = 'bulk-scheduler';

const oops = (message: string): ErrorRecord => ({ header: 'Oops!', message });
const NO_GROUPS = oops('Something went wrong. Please try again.');
const NO_TIMES = oops(
  'Something went wrong while trying to fetch availability for an appointment group. Please try again.',
);
const NOT_SCHEDULED = oops('Something went wrong while scheduling that appointment group. Please try again.');
const NOT_UNSCHEDULED = oops(
  'Something went wrong while unscheduling that appointment group. Please try again.',
);

/** Groups quotes that can be done in one visit, and schedules or unschedules the open group. */
@Injectable()
export class BulkSchedulerService {
  private readonly jobService = inject(JobService);
  private readonly visits = inject(Visits);
  private readonly groups = inject(ScheduledGroups);
  private readonly destroyRef = inject(DestroyRef);

  /**
   * An empty object stands for no choice yet, so its id has to be checked before it counts as a
   * location.
   */
  readonly location = signal<Location>({});
  /** Empty until the quotes have been grouped. */
  readonly appointmentGroups = signal<readonly AppointmentGroup[]>([]);
  /**
   * An id and not the group itself, because each change replaces the group's object. The computed
   * group below therefore always shows the latest fields.
   */
  private readonly selectedId = signal(0);
  readonly selectedAppointmentGroup = computed(() =>
    this.appointmentGroups().find(({ id }) => id === this.selectedId()),
  );

  /**
   * Does two jobs: it names the text to show while waiting, and it is the lock that keeps a second
   * action from starting.
   */
  readonly waitingFor = signal<WaitingType | null>(null);
  readonly error = signal<ErrorRecord | null>(null);

  /** Groups the quotes, and opens the first group once it has a time to propose. */
  async submitQuotesToGroup(quotes: readonly JobRequest[]): Promise<void> {
    await this.whileWaiting('bulkScheduling', async () => {
      const jobRequestIds = quotes.map(({ id }) => id);
      const reply = await answerOf(this.jobService.getBulkJrGroups({ jobRequestIds }, COMPONENT));
      // Only the first group gets its times now. The others stay without until they are opened.
      const [first, ...others] = (reply?.jobRequestGroups ?? []).map((group) =>
        toAppointmentGroup(group, quotes),
      );
      if (!first) return NO_GROUPS;
      // The groups are stored only after this has succeeded. If no times are found the list stays
      // as it was, and the component doesn't move on to the schedule step.
      const group = await this.withTimes(first);
      if (!group) return NO_TIMES;
      this.appointmentGroups.set([group, ...others]);
      this.selectedId.set(group.id);
      return null;
    });
  }

  async selectAppointmentGroup(id: number): Promise<void> {
    await this.whileWaiting('fetchingAvailability', () => this.open(id));
  }

  /**
   * A time beyond the three earliest is also kept as customStartDate, so that it stays on offer.
   * With times 9, 10, 11 and 13, choosing 10 sets only chosenTime, while choosing 13 sets both.
   * Choosing 10 afterwards leaves 13 in customStartDate. A scheduled group has to be unscheduled
   * before its time can change.
   */
  chooseTime(chosenTime: number): void {
    const group = this.selectedAppointmentGroup();
    if (!group || group.selectedTime) return;
    const isProposed = group.times.slice(0, 3).includes(chosenTime);
    this.change(group, { chosenTime, ...(!isProposed && { customStartDate: chosenTime }) });
  }

  async scheduleAppointmentGroup(): Promise<void> {
    const group = this.selectedAppointmentGroup();
    if (!group?.chosenTime || group.selectedTime) return;
    const { chosenTime } = group;
    await this.whileWaiting('schedulingAppointmentGroups', async () => {
      // An outdated group was not sent: its quotes are appointments already, were denied, or have
      // changed, and the group is brought up to date instead. After an unknown outcome it may or
      // may not be scheduled. It is then marked uncertain, which later actions take into account,
      // and the error is shown all the same.
      const outcome = await this.groups.schedule(group, chosenTime, this.location().id, COMPONENT);
      if (outcome.is === 'outdated')
        return outcome.now === 'appointment' ? this.showBooked(group) : this.showChanged(group);
      if (outcome.is === 'unknown') this.change(group, { isUncertain: true });
      if (outcome.is !== 'done') return reasonFor(outcome, NOT_SCHEDULED);
      this.change(group, { selectedTime: chosenTime, isUncertain: false, doNotSchedule: false });
      // Still part of the same wait. If the next group's times can't be loaded, that error is
      // shown although this group has been scheduled.
      return this.openNextUnconfirmed();
    });
  }

  async unscheduleAppointmentGroup(): Promise<void> {
    const group = this.selectedAppointmentGroup();
    if (!group?.selectedTime) return;
    // An error from unscheduling ends the action. Null means it worked, and the group is then
    // opened again to fetch fresh times. That works only because unschedule has cleared
    // selectedTime by then, as open skips scheduled groups.
    await this.whileWaiting(
      'unschedulingAppointmentGroups',
      async () => (await this.unschedule(group)) ?? this.open(group.id),
    );
  }

  async doNotScheduleAppointmentGroup(): Promise<void> {
    const group = this.selectedAppointmentGroup();
    if (!group) return;
    await this.whileWaiting('unschedulingAppointmentGroups', async () => {
      // An uncertain group may be an appointment after all, so it is unscheduled too. Setting it
      // aside without that could leave an appointment the user believes isn't there.
      const mayBeScheduled = group.selectedTime || group.isUncertain;
      const error = mayBeScheduled ? await this.unschedule(group) : null;
      if (error) return error;
      this.change(group, { doNotSchedule: true });
      return this.openNextUnconfirmed();
    });
  }

  /** Runs one action at a time. The answer of an action is the error to show, if any. */
  private async whileWaiting(
    waitingType: WaitingType,
    action: () => Promise<ErrorRecord | null>,
  ): Promise<void> {
    // A call during another action is dropped, not queued. Nothing is awaited between this check
    // and setting the signal, so two calls can't both get through.
    if (this.waitingFor()) return;
    this.error.set(null);
    this.waitingFor.set(waitingType);
    const error = await action();
    if (this.destroyRef.destroyed) return;
    this.error.set(error);
    this.waitingFor.set(null);
  }

  /**
   * If no unconfirmed group is left, the present one stays open and there is nothing to report.
   */
  private async openNextUnconfirmed(): Promise<ErrorRecord | null> {
    const next = nextUnconfirmed(this.appointmentGroups(), this.selectedId());
    return next ? this.open(next.id) : null;
  }

  /** Loads the available times, unless the group has already been scheduled. */
  private async open(id: number): Promise<ErrorRecord | null> {
    // The group is selected before the checks, so a scheduled or emptied group can still be looked
    // at. It just needs no request.
    this.selectedId.set(id);
    const group = this.selectedAppointmentGroup();
    if (!group || group.selectedTime || group.jobRequestIds.length === 0) return null;
    // An earlier choice may no longer be available. With it cleared, a failed request leaves
    // nothing that could be scheduled by mistake.
    this.change(group, { chosenTime: null });
    // Opening can be the second half of scheduling or unscheduling, so the waiting text is
    // switched here.
    this.waitingFor.set('fetchingAvailability');
    const withTimes = await this.withTimes(group);
    if (!withTimes) return NO_TIMES;
    this.change(group, withTimes);
    return null;
  }

  /** Returns an error if the group may still be scheduled, or null. */
  private async unschedule(group: AppointmentGroup): Promise<ErrorRecord | null> {
    const outcome = await this.groups.unschedule(group, COMPONENT);
    if (outcome.is !== 'done') return reasonFor(outcome, NOT_UNSCHEDULED);
    this.change(group, { selectedTime: null, isUncertain: false, chosenTime: null });
    return null;
  }

  /**
   * Handles a group some of whose quotes have already become appointments. If they were scheduled here and the reply
   * was lost, their time is shown.
   */
  private async showBooked(group: AppointmentGroup): Promise<ErrorRecord> {
    const { jobRequestIds, isUncertain } = group;
    const jobs = (await withPatience(this.visits.appointmentsOf(jobRequestIds))) ?? [];
    const starts = jobs.map(({ startDate }) => timestampFromDate(startDate));
    // The group counts as scheduled only if each of its quotes has an appointment. Its time is the
    // earliest start: appointments at 9:00 and 9:45 give 9:00. Without a lost reply the booking
    // was made elsewhere, so only the message is shown.
    if (isUncertain && jobs.length === jobRequestIds.length)
      this.change(group, { selectedTime: Math.min(...starts), isUncertain: false, doNotSchedule: false });
    // If the appointments couldn't be read, the message names the whole group.
    const booked = jobRequestIds.filter((id) => jobs.some(({ jobRequestId }) => jobRequestId === id));
    return settledByNow(booked.length > 0 ? booked : jobRequestIds, 'appointment');
  }

  /**
   * Handles a group some of whose quotes were denied or changed since they were grouped. Denied ones leave the group,
   * and changed ones are shown as they are now.
   */
  private async showChanged(group: AppointmentGroup): Promise<ErrorRecord> {
    const quotes = (await withPatience(this.visits.presentQuotes(group.jobRequests))) ?? [];
    // Denied quotes go first. If quote 3 was denied and quote 7 changed, only 3 is handled and
    // named now, and 7 comes up when the user schedules again.
    const change = quotes.some((quote) => quote.change === 'deleted') ? 'deleted' : 'changed';
    const affected = quotes.filter((quote) => quote.change === change).map(({ now }) => now);
    if (affected.length === 0) return NOT_SCHEDULED;
    const ids = affected.map(({ id }) => id);
    if (change === 'changed') {
      // Changed quotes are replaced at their old positions, so the order of the list stays the
      // same.
      const present = group.jobRequests.map((quote) => affected.find(({ id }) => id === quote.id) ?? quote);
      this.change(group, { jobRequests: present });
    } else {
      // Both lists lose the same quotes, as one is sent to the server and the other is shown. A
      // group with none left is marked as not to be scheduled, and without a chosenTime it can't
      // be submitted either.
      const jobRequestIds = group.jobRequestIds.filter((id) => !ids.includes(id));
      const jobRequests = group.jobRequests.filter(({ id }) => !ids.includes(id));
      const isEmpty = jobRequestIds.length === 0;
      this.change(group, {
        jobRequestIds,
        jobRequests,
        ...(isEmpty && { doNotSchedule: true, chosenTime: null }),
      });
    }
    return settledByNow(ids, change);
  }

  /**
   * Null covers a failed request as well as a calendar without free times. The callers show the
   * same error for both.
   */
  private async withTimes(group: AppointmentGroup): Promise<AppointmentGroup | null> {
    const { id: locationId, zip, market } = this.location();
    const { jobRequestIds } = group;
    const wanted = { locationId, zip, market, ...bookablePeriod(true), jobRequestIds, optimized: true };
    const reply = await answerOf(this.jobService.getBulkAvailability(wanted, COMPONENT));
    const withTimes = withAvailability(group, reply?.calendar);
    return withTimes.times.length > 0 ? withTimes : null;
  }

  /**
   * Finds the group by its id, so a copy taken before a request will do. Only the given fields are
   * overwritten, and an id that isn't in the list changes nothing.
   */
  private change({ id }: AppointmentGroup, fields: Partial<AppointmentGroup>): void {
    this.appointmentGroups.update((groups) =>
      groups.map((group) => (group.id === id ? { ...group, ...fields } : group)),
    );
  }
}
