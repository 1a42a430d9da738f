import { computed, inject, linkedSignal, signal } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { bookedChangeSince } from '../../core/jobs/job-request-state';
import { JobService } from '../../core/jobs/job.service';
import { idOf, VisitChange, Visits } from '../../core/jobs/visits';
import { isJob, Job, JobRequest, placedAt, startOf, Visit } from '../../core/records/job';
import type { Location } from '../../core/records/location';
import { ANSWER_WITHIN } from '../../core/requests/ask-once';
import { done, failed, Outcome } from '../../core/requests/outcome';
import { answerOf } from '../../core/requests/reply-of';
import { SavedPlaces } from '../../core/user/saved-places';
import { UserService } from '../../core/user/user.service';
import { LatestQuestion } from '../../core/utilities/latest-question';
import { withPatience } from '../../platform/patience';
import { withRecord } from '../../core/utilities/records';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { locationDetailsOf } from '../../shared/location/location-details';
import { slotAt } from '../../shared/schedule/offered-days';
import { Change, changesIn, offeredLocations, WantedChanges } from './wanted-changes';

/** The `authType` of an authorization that is an insurer's claim number. */
const CLAIM = 1;

/** One of the requests that save an appointment, and the changes that it sends. */
interface Step {
  readonly makes: readonly Change[];
  /** Sends the request. Returns an error if it was not sent because there is no valid time. */
  readonly save: (what: string) => Promise<Outcome<ErrorRecord | null>>;
}

/** One change of the appointment's record. */
interface ChangeStep extends Pick<VisitChange, 'what' | 'isSaved' | 'send'> {
  /** Returns the changed fields. */
  readonly fields: (now: Visit) => Partial<Job & JobRequest>;
}

/** What the customer has asked for last, and the changes of which it is not known whether they were saved. */
interface Attempt {
  readonly wanted: WantedChanges;
  readonly wished: readonly Change[];
  readonly uncertain: readonly Change[];
}

/** The names of the changes in messages. */
const NAMES: Readonly<Record<Change, string>> = {
  payment: 'payment method',
  location: 'location',
  parking: 'parking',
  details: 'location details',
  savedPlace: 'location details for later appointments',
  schedule: 'time',
  externalId: 'PO number',
  authorization: 'claim number',
};
const nameAll = (changes: readonly Change[]) =>
  new Intl.ListFormat('en').format(changes.map((change) => NAMES[change]));

/**
 * The appointment on the open page, as the backend knows it. Each change that is saved updates this record, so after a
 * failure only the remaining changes are sent again.
 */
export class OpenAppointment {
  private readonly jobService = inject(JobService);
  private readonly visits = inject(Visits);
  private readonly savedPlaces = inject(SavedPlaces);
  private readonly userService = inject(UserService);

  private readonly current = signal<Visit | null>(null);
  /** The customer's places, without what is special about them for this appointment. */
  private readonly saved = signal<readonly Location[]>([]);
  private readonly hoursQuestion = new LatestQuestion();
  /**
   * True until the first request of a save. Only that request checks whether somebody else has changed the appointment.
   */
  private isFirst = true;
  /** True after a save has stopped half way, until the appointment has been loaded again. */
  private isInDoubt = false;
  private readonly attempt = signal<Attempt | null>(null);

  readonly visit = this.current.asReadonly();
  readonly locations = computed(() => {
    const visit = this.current();
    return visit ? offeredLocations(visit, this.saved()) : [];
  });
  /** How long the appointment takes at the chosen place. Some records don't say it. */
  readonly bookingHours = linkedSignal<Visit | null, Visit['bookingHours']>({
    source: this.current,
    computation: (visit, former) =>
      visit?.bookingHours ?? (visit && visit.id === former?.source?.id ? former.value : undefined),
  });
  /** True while the client asks how long the appointment takes at a newly chosen place. */
  readonly measuring = signal(false);
  /** True while the appointment is being loaded again. */
  readonly refreshing = signal(false);
  readonly serviceCodes = computed(() => {
    const { services = [], addOnServices = [] } = this.current() ?? {};
    return [...services, ...addOnServices].flatMap(({ serviceCode }) => serviceCode ?? []);
  });
  /** What the appointment contains and what it doesn't, if a save has stopped half way. */
  readonly progress = computed(() => {
    const { wanted, wished, uncertain } = this.attempt() ?? {};
    if (!wanted || !wished || wished.length < 2) return '';
    const visit = this.current();
    if (!visit) return '';
    const missing = this.changesFor(wanted, visit);
    const unsaved = wished.filter((change) => missing[change] && !uncertain?.includes(change));
    const made = wished.filter((change) => !missing[change]);
    const parts = [
      made.length > 0 && `Already saved: ${nameAll(made)}.`,
      unsaved.length > 0 && `Not saved: ${nameAll(unsaved)}.`,
    ];
    return parts.filter(Boolean).join(' ');
  });

  /** The description of the place that the last save could not store for later appointments. */
  readonly unsavedDetails = computed(() => {
    const { wanted } = this.attempt() ?? {};
    const visit = this.current();
    return wanted && visit && this.changesFor(wanted, visit).savedPlace ? wanted.details : undefined;
  });

  constructor(
    /** The page's name in the log. */
    private readonly component: string,
  ) {}

  open(visit: Visit, savedLocations: readonly Location[]): void {
    this.saved.set(savedLocations);
    this.current.set(visit);
    this.isInDoubt = false;
  }

  /** Offers the customer's saved places, which may arrive after the appointment. Places that were added since stay. */
  offer(savedLocations: readonly Location[]): void {
    this.saved.update((added) => added.reduce((all, one) => withRecord(all, one), savedLocations));
  }

  /** Offers a place that the customer has just saved. */
  addLocation(location: Location): void {
    this.saved.update((all) => withRecord(all, location));
  }

  /**
   * Loads the appointment as it is now, wherever it was changed. Its length at the chosen place stays as it is on the
   * page. Returns whether the appointment could be loaded.
   */
  async refresh(patience?: number): Promise<boolean> {
    const shown = this.current();
    if (!shown) return false;
    this.refreshing.set(true);
    const visit = await withPatience(this.visits.find(idOf(shown), this.component), patience);
    this.refreshing.set(false);
    if (!visit) return false;
    this.adopt(visit);
    return true;
  }

  /**
   * Returns whether somebody else has changed the time, the place or the price since the page showed the appointment
   * like this. What the customer has changed here doesn't count.
   */
  isChangedSince(shown: Visit, wanted: WantedChanges): boolean {
    const now = this.current();
    if (!now) return false;
    const missing = this.changesFor(wanted, now);
    const { startDate, locationId, address, zip, total, customerTotal } = now;
    const times = 'times' in now ? now.times : undefined;
    const own = {
      ...(wanted.schedule && !missing.schedule && { startDate, times }),
      ...(wanted.location && !missing.location && { locationId, address, zip, total, customerTotal, times }),
    };
    return !!bookedChangeSince({ ...shown, ...own } as Visit, now);
  }

  close(): void {
    // Ignores an answer that is still on its way.
    this.hoursQuestion.ask();
    this.attempt.set(null);
    this.measuring.set(false);
    this.current.set(null);
  }

  async calculateBookingHours(locationId: number): Promise<void> {
    const isLatest = this.hoursQuestion.ask();
    const { serviceHours, services = [] } = this.current() ?? {};
    const serviceCodes = services.map(({ serviceCode }) => serviceCode);
    this.measuring.set(true);
    const question = this.jobService.getBookingHours(
      { serviceHours, locationId, serviceCodes },
      this.component,
    );
    const reply = await answerOf(question);
    if (!isLatest()) return;
    if (reply?.bookingHours) this.bookingHours.set(reply.bookingHours);
    this.measuring.set(false);
  }

  /** Returns whether the appointment doesn't contain all of these changes yet. */
  needsSaving(wanted: WantedChanges): boolean {
    const visit = this.current();
    return !!visit && Object.values(this.changesFor(wanted, visit)).includes(true);
  }

  /** Sends the changes, up to the first request that fails. Returns an error if there was no valid time to save. */
  async save(wanted: WantedChanges): Promise<Outcome<ErrorRecord | null>> {
    this.attempt.set(null);
    const shown = this.current();
    // Loads the result of a save that has stopped half way, which would otherwise look like somebody else's change.
    if (this.isInDoubt) await this.refresh(ANSWER_WITHIN);
    const visit = this.current();
    if (!shown || !visit || this.isInDoubt) return failed();
    if (this.isChangedSince(shown, wanted)) return { is: 'outdated', now: 'changed' };

    const changes = this.changesFor(wanted, visit);
    const wished = (Object.keys(changes) as Change[]).filter((change) => changes[change]);
    let problem: ErrorRecord | null = null;
    let refusal: Outcome<never> | null = null;
    this.isFirst = true;
    for (const { makes, save } of this.steps(visit, wanted)) {
      const made = makes.filter((change) => changes[change]);
      if (made.length === 0) continue;
      const outcome = await save(`your change of ${nameAll(made)}`);
      if (outcome.is === 'done') {
        problem ??= outcome.answer;
        continue;
      }
      // A technician has taken the request since, and it is now changed in another way.
      if (outcome.is === 'outdated' && outcome.now === 'appointment' && (await this.refresh(ANSWER_WITHIN)))
        return this.save(wanted);
      refusal ??= outcome;
      this.isInDoubt = true;
      // If it is not known whether these changes were saved, the outcome's own message names them.
      const uncertain = outcome.is === 'unknown' ? made : [];
      this.attempt.set({ wanted, wished, uncertain });
      const isPartial = outcome.is === 'failed' && outcome.code === RESPONSE_CODE.PARTIAL_SUCCESS;
      const isForLater = outcome.is === 'failed' && outcome.code > 0 && made.includes('savedPlace');
      // The other changes don't depend on these. They are sent for the record as it is now.
      if (!(isPartial || isForLater) || !(await this.refresh(ANSWER_WITHIN))) return refusal;
    }
    if (refusal) return refusal;
    if (problem) this.attempt.set({ wanted, wished, uncertain: [] });
    return done(problem);
  }

  private steps(visit: Visit, wanted: WantedChanges): readonly Step[] {
    const details: readonly Step[] = [
      { makes: ['details'], save: (what) => this.updateDetails(wanted, what) },
      { makes: ['savedPlace'], save: () => this.updateSavedPlace(wanted) },
    ];
    const notes: Step = {
      makes: ['externalId', 'authorization'],
      save: (what) => this.updateJobNotes(wanted, what),
    };
    const record: readonly Change[] = ['payment', 'location', 'parking'];
    if (!isJob(visit)) {
      const makes: readonly Change[] = [...record, 'schedule'];
      return [{ makes, save: (what) => this.updateJobRequest(wanted, what) }, ...details, notes];
    }
    return [
      { makes: record, save: (what) => this.updateJob(wanted, what) },
      ...details,
      { makes: ['schedule'], save: (what) => this.rescheduleJob(wanted, what) },
      notes,
    ];
  }

  private updateJob(wanted: WantedChanges, what: string) {
    return this.change({
      what,
      isSaved: this.isMade(wanted, 'payment', 'location', 'parking'),
      fields: (now) => ({ ...this.placeAndPayment(now, wanted), bookingHours: this.bookingHours() }),
      send: (job) => this.jobService.updateJob(job as Job, this.component),
    });
  }

  private async updateJobRequest(wanted: WantedChanges, what: string) {
    const bookingHours = await this.hoursFor(wanted);
    const startTime = wanted.schedule?.startTime ?? startOf(this.current() as Visit);
    if (!startTime || !bookingHours) return done({ message: 'Invalid start time or booking hours' });
    return this.change({
      what,
      isSaved: this.isMade(wanted, 'payment', 'location', 'parking', 'schedule'),
      fields: (now) => ({
        ...this.placeAndPayment(now, wanted),
        ...wanted.schedule,
        bookingHours,
        times: [slotAt(startTime, bookingHours, wanted.location?.id ?? now.locationId)],
      }),
      send: (jobRequest) =>
        this.jobService.updateJobRequest({ jobRequest, preserveStatus: true }, this.component),
    });
  }

  /** Returns how long the appointment takes, or 0. Asks again if the page could not find it out. */
  private async hoursFor(wanted: WantedChanges): Promise<number> {
    const locationId = wanted.location?.id ?? this.current()?.locationId;
    if (!this.bookingHours() && locationId) await withPatience(this.calculateBookingHours(locationId));
    return Number(this.bookingHours() ?? 0);
  }

  /** Saves the description of the place for this appointment. */
  private updateDetails(wanted: WantedChanges, what: string) {
    const { notes, keyDetails } = this.describedPlace(wanted);
    return this.change({
      what,
      isSaved: (now) => now.locationNotes === notes && now.locationKeyDetails === keyDetails,
      fields: () => ({ locationNotes: notes, locationKeyDetails: keyDetails }),
      send: (now) => {
        const body = { jobRequestId: requestIdOf(now), notes, keyDetails };
        return this.jobService.updateJobRequestLocation(body, this.component);
      },
    });
  }

  /** Saves the same description for later appointments. */
  private async updateSavedPlace(wanted: WantedChanges) {
    const outcome = await this.savedPlaces.describe(this.describedPlace(wanted), this.component);
    if (outcome.is !== 'done') return outcome;
    this.addLocation(outcome.answer.record);
    this.userService.showLocation(outcome.answer.record);
    return done(null);
  }

  private async rescheduleJob(wanted: WantedChanges, what: string) {
    const bookingHours = await this.hoursFor(wanted);
    if (!wanted.schedule || !bookingHours) return done({ header: '', message: 'Invalid start time.' });
    const { startDate, endDate } = slotAt(wanted.schedule.startTime, bookingHours);
    return this.change({
      what,
      isSaved: this.isMade(wanted, 'schedule'),
      fields: () => ({ startDate, endDate }),
      send: ({ id: jobId, locationId, updateDate: refreshDate, paymentMethodId }) => {
        const place = { locationId: wanted.location?.id ?? locationId };
        const body = {
          jobId,
          ...place,
          startDate,
          endDate,
          refreshDate,
          paymentMethodId: paymentMethodId ?? null,
        };
        return this.jobService.rescheduleJob(body, this.component);
      },
    });
  }

  private updateJobNotes(wanted: WantedChanges, what: string) {
    const { fleet } = this.userService.user();
    const notesOf = (now: Visit) => ({
      externalId: wanted.externalId ?? now.externalId ?? '',
      authorization: wanted.authorization ?? now.authorization ?? '',
      authType: CLAIM,
    });
    return this.change({
      what,
      isSaved: this.isMade(wanted, 'externalId', 'authorization'),
      fields: notesOf,
      send: (now) => {
        const notes = notesOf(now);
        const body = {
          jobRequestId: requestIdOf(now),
          ...notes,
          externalId: fleet ? notes.externalId : null,
        };
        return this.jobService.updateJobNotes(body, this.component);
      },
    });
  }

  /** Returns the fields for the place and the payment. A new place comes with its description. */
  private placeAndPayment(now: Visit, wanted: WantedChanges): Partial<Job> {
    const { paymentMethodId } = wanted;
    const { location, parking } = this.changesFor(wanted, now);
    return {
      ...((location || parking) && placedAt(this.describedPlace(wanted, now))),
      ...(paymentMethodId && { paymentMethodId }),
    };
  }

  /** Returns the place of the appointment, described as the customer wants it. */
  private describedPlace(wanted: WantedChanges, now = this.current()) {
    const id = wanted.location?.id ?? now?.locationId;
    const place = now && offeredLocations(now, this.saved()).find((one) => one.id === id);
    return { ...place, ...locationDetailsOf(place ?? {}), ...wanted.details, id };
  }

  private changesFor(wanted: WantedChanges, visit: Visit) {
    const id = wanted.location?.id ?? visit.locationId;
    const isMeant = (one: Location) => one.id === id;
    const place = offeredLocations(visit, this.saved()).find(isMeant);
    return changesIn(visit, wanted, place, this.saved().find(isMeant));
  }

  /** Returns a function that checks whether a record contains these changes. */
  private isMade(wanted: WantedChanges, ...changes: readonly Change[]) {
    return (now: Visit): boolean => {
      const missing = this.changesFor(wanted, now);
      return !changes.some((change) => missing[change]);
    };
  }

  /** Sends a change of the present record, and updates the open one with the backend's reply. */
  private async change({ fields, send, ...step }: ChangeStep): Promise<Outcome<null>> {
    const shown = this.current() as Visit;
    const { component, isFirst } = this;
    this.isFirst = false;
    let changed = shown;
    const outcome = await this.visits.change({
      ...step,
      shown,
      component,
      isFirst,
      send: (now) => {
        changed = { ...now, ...fields(now) };
        return send(changed);
      },
    });
    if (outcome.is !== 'done') return outcome;
    const { job, jobRequest, fetchDate } = outcome.answer;
    const updateDate = fetchDate ?? changed.updateDate;
    this.current.set({ ...changed, updateDate, ...job, ...jobRequest });
    return done(null);
  }

  private adopt(visit: Visit): void {
    const bookingHours = this.bookingHours();
    this.current.set(visit);
    this.bookingHours.set(bookingHours);
    this.isInDoubt = false;
  }
}

/** Both kinds of appointment are described under the id of the request. */
const requestIdOf = (visit: Visit): number => (isJob(visit) ? visit.jobRequestId : visit.id);
