import { computed, inject, linkedSignal, signal } from '@angular/core';
import { JobService } from '../../core/jobs/job.service';
import { idOf, VisitChange, Visits } from '../../core/jobs/visits';
import { isJob, Job, JobRequest, placedAt } from '../../core/records/job';
import type { Location } from '../../core/records/location';
import { done, Outcome } from '../../core/requests/outcome';
import { answerOf } from '../../core/requests/reply-of';
import { SavedPlaces } from '../../core/user/saved-places';
import { UserService } from '../../core/user/user.service';
import { LatestQuestion } from '../../core/utilities/latest-question';
import { withPatience } from '../../core/utilities/patience';
import { withRecord } from '../../core/utilities/records';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { slotAt } from '../../shared/schedule/offered-days';
import { changesIn, offeredLocations, WantedAppointment } from './wanted-changes';

/** The authorization is an insurer's claim number. */
const CLAIM = 1;

type Failure = Exclude<Outcome, { readonly is: 'done' }>;

/** Ends a save at the step that failed. */
class NotSaved extends Error {
  constructor(readonly outcome: Failure) {
    super(outcome.is);
  }
}

/**
 * The appointment whose page is open, as the backend knows it. What is saved goes into it step by step: after a
 * failure the rest is still to be done.
 */
export class OpenAppointment {
  private readonly jobService = inject(JobService);
  private readonly visits = inject(Visits);
  private readonly savedPlaces = inject(SavedPlaces);
  private readonly userService = inject(UserService);

  private readonly current = signal<Job | JobRequest | null>(null);
  private readonly offered = signal<readonly Location[]>([]);
  private savedLocationIds: readonly (number | undefined)[] = [];
  private readonly hoursQuestion = new LatestQuestion();
  /** All steps of a save share the time of its press. The first one looks whether the page is old. */
  private press = { pressedAt: 0, isFirst: true };

  readonly visit = this.current.asReadonly();
  readonly locations = this.offered.asReadonly();
  /** How long it takes at the place that is chosen. */
  readonly bookingHours = linkedSignal(() => this.current()?.bookingHours);
  /** Its length at a newly chosen place is not known yet. */
  readonly measuring = signal(false);
  /** It is being read anew. */
  readonly refreshing = signal(false);
  readonly serviceCodes = computed(() => {
    const { services = [], addOnServices = [] } = this.current() ?? {};
    return [...services, ...addOnServices].flatMap(({ serviceCode }) => serviceCode ?? []);
  });

  constructor(
    /** The page's name in the log. */
    private readonly component: string,
  ) {}

  open(visit: Job | JobRequest, savedLocations: readonly Location[]): void {
    this.takeSaved(visit, savedLocations);
    this.current.set(visit);
  }

  /** Offers the saved places when they come later than the appointment, beside those that were added since. */
  offer(savedLocations: readonly Location[]): void {
    const visit = this.current();
    if (!visit) return;
    const added = this.offered().filter(({ id }) => this.savedLocationIds.includes(id));
    this.takeSaved(
      visit,
      added.reduce((all, one) => withRecord(all, one), savedLocations),
    );
  }

  /** Offers a place that the customer has just saved. */
  addLocation(location: Location): void {
    this.savedLocationIds = [...this.savedLocationIds, location.id];
    this.offered.update((all) => withRecord(all, location));
  }

  /** Takes it as it is now, wherever it was changed. How long it takes at the place that is chosen stays. */
  async refresh(): Promise<void> {
    const shown = this.current();
    if (!shown) return;
    this.refreshing.set(true);
    const visit = await withPatience(this.visits.find(idOf(shown), this.component));
    this.refreshing.set(false);
    if (!visit) return;
    const bookingHours = this.bookingHours();
    this.current.set(visit);
    this.bookingHours.set(bookingHours);
  }

  close(): void {
    this.hoursQuestion.ask();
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

  /** Answers what had to be left out for want of a valid time. After a step that fails the others are left out. */
  async save(wanted: WantedAppointment): Promise<Outcome<ErrorRecord | null>> {
    this.press = { pressedAt: performance.now(), isFirst: true };
    try {
      return done(await this.saveAll(wanted));
    } catch (failure) {
      if (failure instanceof NotSaved) return failure.outcome;
      throw failure;
    }
  }

  private async saveAll(wanted: WantedAppointment): Promise<ErrorRecord | null> {
    const visit = this.current();
    if (!visit) return null;
    const changes = changesIn(visit, wanted);
    const isRequest = !isJob(visit);
    let problem: ErrorRecord | null = null;

    if (isRequest && (changes.payment || changes.location || changes.schedule))
      problem = await this.updateJobRequest(visit, wanted);
    if (isJob(visit) && (changes.payment || changes.location)) await this.updateJob(visit, wanted);
    if (changes.details) {
      await this.updateLocationDetails(wanted);
      await this.updateLocation(wanted);
    }
    if (changes.schedule && !isRequest) problem = await this.rescheduleJob(wanted);
    if (changes.externalIds) await this.updateJobNotes(wanted);
    return problem;
  }

  private async updateJob(job: Job, wanted: WantedAppointment): Promise<void> {
    const body = { ...job, ...this.placeAndPayment(wanted), bookingHours: this.bookingHours() };
    await this.change(body, {
      send: () => this.jobService.updateJob(body, this.component),
      isSaved: isMade(wanted, 'payment', 'location'),
    });
  }

  private async updateJobRequest(
    request: JobRequest,
    wanted: WantedAppointment,
  ): Promise<ErrorRecord | null> {
    const bookingHours = Number(this.bookingHours());
    if (!wanted.schedule || !bookingHours) return { message: 'Invalid start time or booking hours' };
    const { startTime } = wanted.schedule;
    const jobRequest = {
      ...request,
      ...this.placeAndPayment(wanted),
      ...wanted.schedule,
      bookingHours,
      times: [slotAt(startTime, bookingHours, wanted.location.id)],
    };
    const body = { jobRequest, preserveStatus: true };
    await this.change(jobRequest, {
      send: () => this.jobService.updateJobRequest(body, this.component),
      isSaved: isMade(wanted, 'payment', 'location', 'schedule'),
    });
    return null;
  }

  /** A newly chosen place brings its own notes along. */
  private placeAndPayment({ location, details, paymentMethodId }: WantedAppointment): Partial<Job> {
    const isNew = location.id !== this.current()?.locationId;
    return {
      ...(isNew && placedAt({ ...location, ...details })),
      ...(paymentMethodId && { paymentMethodId }),
    };
  }

  /** For this appointment only. */
  private async updateLocationDetails({ details }: WantedAppointment): Promise<void> {
    const { notes, keyDetails } = details;
    const body = { jobRequestId: this.jobRequestId, notes, keyDetails };
    await this.change(
      { locationNotes: notes, locationKeyDetails: keyDetails },
      {
        send: () => this.jobService.updateJobRequestLocation(body, this.component),
        isSaved: (now) => now.locationNotes === notes && now.locationKeyDetails === keyDetails,
      },
    );
  }

  /** For the appointments to come. */
  private async updateLocation({ location: { id }, details }: WantedAppointment): Promise<void> {
    if (this.savedLocationIds.includes(id)) {
      const { pressedAt } = this.press;
      const outcome = await this.savedPlaces.describe({ id, ...details }, this.component, pressedAt);
      this.userService.keepLocation(saved(outcome).record);
    }
    this.offered.update((all) => all.map((one) => (one.id === id ? { ...one, ...details } : one)));
  }

  private async rescheduleJob(wanted: WantedAppointment): Promise<ErrorRecord | null> {
    const { id: jobId, updateDate: refreshDate, paymentMethodId } = this.current() as Job;
    const bookingHours = Number(this.bookingHours());
    if (!wanted.schedule || !bookingHours) return { header: '', message: 'Invalid start time.' };
    const { startDate, endDate } = slotAt(wanted.schedule.startTime, bookingHours);
    const body = {
      jobId,
      locationId: wanted.location.id,
      startDate,
      endDate,
      refreshDate,
      paymentMethodId: paymentMethodId ?? null,
    };
    await this.change(
      { startDate, endDate },
      {
        send: () => this.jobService.rescheduleJob(body, this.component),
        isSaved: isMade(wanted, 'schedule'),
      },
    );
    return null;
  }

  private async updateJobNotes(wanted: WantedAppointment): Promise<void> {
    const { externalId, authorization } = wanted;
    const { fleet } = this.userService.user();
    const body = {
      jobRequestId: this.jobRequestId,
      externalId: fleet ? externalId : null,
      authorization,
      authType: CLAIM,
    };
    await this.change(
      { externalId, authorization, authType: CLAIM },
      {
        send: () => this.jobService.updateJobNotes(body, this.component),
        isSaved: isMade(wanted, 'externalIds'),
      },
    );
  }

  private takeSaved(visit: Job | JobRequest, savedLocations: readonly Location[]): void {
    this.savedLocationIds = savedLocations.map(({ id }) => id);
    this.offered.set(offeredLocations(visit, savedLocations));
  }

  private get jobRequestId(): number {
    const visit = this.current() as Job | JobRequest;
    return isJob(visit) ? visit.jobRequestId : visit.id;
  }

  /** Takes what the backend has made of it into the open record. */
  private async change(fields: Partial<Job>, step: Pick<VisitChange, 'send' | 'isSaved'>): Promise<void> {
    const visit = this.current() as Job | JobRequest;
    const outcome = this.visits.change({ visit, component: this.component, ...this.press, ...step });
    this.press = { ...this.press, isFirst: false };
    const { job, jobRequest, fetchDate } = saved(await outcome);
    const updateDate = fetchDate ?? visit.updateDate;
    this.current.set({ ...visit, ...fields, updateDate, ...job, ...jobRequest });
  }
}

function saved<Answer>(outcome: Outcome<Answer>): Answer {
  if (outcome.is !== 'done') throw new NotSaved(outcome);
  return outcome.answer;
}

type Change = keyof ReturnType<typeof changesIn>;

/** Whether a record has these of the wished changes. */
const isMade =
  (wanted: WantedAppointment, ...changes: readonly Change[]) =>
  (now: Job | JobRequest): boolean => {
    const left = changesIn(now, wanted);
    return !changes.some((change) => left[change]);
  };
