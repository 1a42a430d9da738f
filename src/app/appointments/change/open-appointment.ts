import { computed, inject, linkedSignal, signal } from '@angular/core';
import { JobService } from '../../core/jobs/job.service';
import { idOf, VisitChange, Visits } from '../../core/jobs/visits';
import { isJob, Job, JobRequest, placedAt, Visit } from '../../core/records/job';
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
import { slotAt } from '../../shared/schedule/offered-days';
import { Change, changesIn, offeredLocations, WantedAppointment } from './wanted-changes';

/** The `authType` of an authorization that is an insurer's claim number. */
const CLAIM = 1;

/** One of the requests that save an appointment, and the changes that it sends. */
interface Step {
  readonly makes: readonly Change[];
  /** Sends the request. Answers an error if it was not sent because there is no valid time. */
  readonly save: (what: string) => Promise<Outcome<ErrorRecord | null>>;
}

/** The names of the changes in messages. */
const NAMES: Readonly<Record<Change, string>> = {
  payment: 'payment method',
  location: 'location',
  parking: 'parking',
  details: 'location details',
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
  private readonly offered = signal<readonly Location[]>([]);
  private savedLocationIds: readonly (number | undefined)[] = [];
  private readonly hoursQuestion = new LatestQuestion();
  /**
   * True until the first request of a save. Only that request checks whether somebody else has changed the appointment.
   */
  private isFirst = true;
  /** True after a save has stopped half way, until the appointment has been loaded again. */
  private isInDoubt = false;

  readonly visit = this.current.asReadonly();
  readonly locations = this.offered.asReadonly();
  /** How long the appointment takes at the chosen place. */
  readonly bookingHours = linkedSignal(() => this.current()?.bookingHours);
  /** True while the client asks how long the appointment takes at a newly chosen place. */
  readonly measuring = signal(false);
  /** True while the appointment is being loaded again. */
  readonly refreshing = signal(false);
  /** What has been saved and what hasn't, if a save has stopped half way. */
  readonly progress = signal('');
  readonly serviceCodes = computed(() => {
    const { services = [], addOnServices = [] } = this.current() ?? {};
    return [...services, ...addOnServices].flatMap(({ serviceCode }) => serviceCode ?? []);
  });

  constructor(
    /** The page's name in the log. */
    private readonly component: string,
  ) {}

  open(visit: Visit, savedLocations: readonly Location[]): void {
    this.offerSaved(visit, savedLocations);
    this.current.set(visit);
    this.isInDoubt = false;
  }

  /** Offers the customer's saved places, which may arrive after the appointment. Places that were added since stay. */
  offer(savedLocations: readonly Location[]): void {
    const visit = this.current();
    if (!visit) return;
    const added = this.offered().filter(({ id }) => this.savedLocationIds.includes(id));
    this.offerSaved(
      visit,
      added.reduce((all, one) => withRecord(all, one), savedLocations),
    );
  }

  /** Offers a place that the customer has just saved. */
  addLocation(location: Location): void {
    this.savedLocationIds = [...this.savedLocationIds, location.id];
    this.offered.update((all) => withRecord(all, location));
  }

  /**
   * Loads the appointment as it is now, wherever it was changed. Its length at the chosen place stays as it is on the
   * page. Answers whether the appointment could be loaded.
   */
  async refresh(patience?: number): Promise<boolean> {
    const shown = this.current();
    if (!shown) return false;
    this.refreshing.set(true);
    const visit = await withPatience(this.visits.find(idOf(shown), this.component), patience);
    this.refreshing.set(false);
    if (!visit) return false;
    const bookingHours = this.bookingHours();
    this.current.set(visit);
    this.bookingHours.set(bookingHours);
    this.isInDoubt = false;
    return true;
  }

  close(): void {
    // Ignores an answer that is still on its way.
    this.hoursQuestion.ask();
    this.progress.set('');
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

  /** Sends the changes, up to the first request that fails. Answers an error if there was no valid time to save. */
  async save(wanted: WantedAppointment): Promise<Outcome<ErrorRecord | null>> {
    this.progress.set('');
    // Loads the result of a save that has stopped half way, which would otherwise look like somebody else's change.
    if (this.isInDoubt) await this.refresh(ANSWER_WITHIN);
    const visit = this.current();
    if (!visit || this.isInDoubt) return failed();

    const changes = changesIn(visit, wanted);
    const wished = (Object.keys(changes) as Change[]).filter((change) => changes[change]);
    let saved: readonly Change[] = [];
    let problem: ErrorRecord | null = null;
    this.isFirst = true;
    for (const { makes, save } of this.steps(visit, wanted)) {
      const made = makes.filter((change) => changes[change]);
      if (made.length === 0) continue;
      const outcome = await save(`your change of ${nameAll(made)}`);
      if (outcome.is !== 'done') {
        this.isInDoubt = true;
        // If it is not known whether these changes were saved, the outcome's own message names them.
        const uncertain = outcome.is === 'unknown' ? made : [];
        this.progress.set(progressOf(wished, saved, uncertain));
        return outcome;
      }
      problem ??= outcome.answer;
      if (!outcome.answer) saved = [...saved, ...made];
    }
    if (problem) this.progress.set(progressOf(wished, saved));
    return done(problem);
  }

  private steps(visit: Visit, wanted: WantedAppointment): readonly Step[] {
    const details: Step = { makes: ['details'], save: (what) => this.updateDetails(wanted, what) };
    const notes: Step = {
      makes: ['externalId', 'authorization'],
      save: (what) => this.updateJobNotes(wanted, what),
    };
    const record: readonly Change[] = ['payment', 'location', 'parking'];
    if (!isJob(visit)) {
      const makes: readonly Change[] = [...record, 'schedule'];
      return [{ makes, save: (what) => this.updateJobRequest(visit, wanted, what) }, details, notes];
    }
    return [
      { makes: record, save: (what) => this.updateJob(visit, wanted, what) },
      details,
      { makes: ['schedule'], save: (what) => this.rescheduleJob(wanted, what) },
      notes,
    ];
  }

  private updateJob(job: Job, wanted: WantedAppointment, what: string) {
    const body = { ...job, ...placeAndPayment(job, wanted), bookingHours: this.bookingHours() };
    return this.change(body, {
      what,
      send: () => this.jobService.updateJob(body, this.component),
      isSaved: isMade(wanted, 'payment', 'location', 'parking'),
    });
  }

  private async updateJobRequest(request: JobRequest, wanted: WantedAppointment, what: string) {
    const bookingHours = Number(this.bookingHours());
    if (!wanted.schedule || !bookingHours) return done({ message: 'Invalid start time or booking hours' });
    const { startTime } = wanted.schedule;
    const jobRequest = {
      ...request,
      ...placeAndPayment(request, wanted),
      ...wanted.schedule,
      bookingHours,
      times: [slotAt(startTime, bookingHours, wanted.location.id)],
    };
    const body = { jobRequest, preserveStatus: true };
    return this.change(jobRequest, {
      what,
      send: () => this.jobService.updateJobRequest(body, this.component),
      isSaved: isMade(wanted, 'payment', 'location', 'parking', 'schedule'),
    });
  }

  /** Saves the description of the place for this appointment, and for later ones. */
  private async updateDetails({ location: { id }, details }: WantedAppointment, what: string) {
    const { notes, keyDetails } = details;
    const body = { jobRequestId: this.jobRequestId, notes, keyDetails };
    const outcome = await this.change(
      { locationNotes: notes, locationKeyDetails: keyDetails },
      {
        what,
        send: () => this.jobService.updateJobRequestLocation(body, this.component),
        isSaved: (now) => now.locationNotes === notes && now.locationKeyDetails === keyDetails,
      },
    );
    if (outcome.is !== 'done') return outcome;
    if (this.savedLocationIds.includes(id)) {
      const described = await this.savedPlaces.describe({ id, ...details }, this.component);
      if (described.is !== 'done') return described;
      this.userService.showLocation(described.answer.record);
    }
    this.offered.update((all) => all.map((one) => (one.id === id ? { ...one, ...details } : one)));
    return outcome;
  }

  private async rescheduleJob(wanted: WantedAppointment, what: string) {
    const { id: jobId, updateDate: refreshDate, paymentMethodId } = this.current() as Job;
    const bookingHours = Number(this.bookingHours());
    if (!wanted.schedule || !bookingHours) return done({ header: '', message: 'Invalid start time.' });
    const { startDate, endDate } = slotAt(wanted.schedule.startTime, bookingHours);
    const body = {
      jobId,
      locationId: wanted.location.id,
      startDate,
      endDate,
      refreshDate,
      paymentMethodId: paymentMethodId ?? null,
    };
    return this.change(
      { startDate, endDate },
      {
        what,
        send: () => this.jobService.rescheduleJob(body, this.component),
        isSaved: isMade(wanted, 'schedule'),
      },
    );
  }

  private updateJobNotes(wanted: WantedAppointment, what: string) {
    const { externalId, authorization } = wanted;
    const { fleet } = this.userService.user();
    const body = {
      jobRequestId: this.jobRequestId,
      externalId: fleet ? externalId : null,
      authorization,
      authType: CLAIM,
    };
    return this.change(
      { externalId, authorization, authType: CLAIM },
      {
        what,
        send: () => this.jobService.updateJobNotes(body, this.component),
        isSaved: isMade(wanted, 'externalId', 'authorization'),
      },
    );
  }

  private offerSaved(visit: Visit, savedLocations: readonly Location[]): void {
    this.savedLocationIds = savedLocations.map(({ id }) => id);
    this.offered.set(offeredLocations(visit, savedLocations));
  }

  private get jobRequestId(): number {
    const visit = this.current() as Visit;
    return isJob(visit) ? visit.jobRequestId : visit.id;
  }

  /** Sends a change, and updates the open record with the backend's reply. */
  private async change(
    fields: Partial<Job>,
    step: Pick<VisitChange, 'what' | 'send' | 'isSaved'>,
  ): Promise<Outcome<null>> {
    const visit = this.current() as Visit;
    const { component, isFirst } = this;
    this.isFirst = false;
    const outcome = await this.visits.change({ visit, component, isFirst, ...step });
    if (outcome.is !== 'done') return outcome;
    const { job, jobRequest, fetchDate } = outcome.answer;
    const updateDate = fetchDate ?? visit.updateDate;
    this.current.set({ ...visit, ...fields, updateDate, ...job, ...jobRequest });
    return done(null);
  }
}

/** Answers the fields for the place and the payment. A new place comes with its description. */
function placeAndPayment(visit: Visit, wanted: WantedAppointment): Partial<Job> {
  const { location, details, paymentMethodId } = wanted;
  const changes = changesIn(visit, wanted);
  return {
    ...((changes.location || changes.parking) && placedAt({ ...location, ...details })),
    ...(paymentMethodId && { paymentMethodId }),
  };
}

/** Answers the text for `progress`. It is empty if the customer has made only one change. */
function progressOf(
  wished: readonly Change[],
  saved: readonly Change[],
  uncertain: readonly Change[] = [],
): string {
  if (wished.length === 1) return '';
  const notSaved = wished.filter((change) => !saved.includes(change) && !uncertain.includes(change));
  const parts = [
    saved.length > 0 && `Already saved: ${nameAll(saved)}.`,
    notSaved.length > 0 && `Not saved: ${nameAll(notSaved)}.`,
  ];
  return parts.filter(Boolean).join(' ');
}

/** Answers a function that checks whether a record contains these changes. */
const isMade =
  (wanted: WantedAppointment, ...changes: readonly Change[]) =>
  (now: Visit): boolean => {
    const missing = changesIn(now, wanted);
    return !changes.some((change) => missing[change]);
  };
