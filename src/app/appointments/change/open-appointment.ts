import { computed, inject, linkedSignal, signal } from '@angular/core';
import type { Observable } from 'rxjs';
import { JobService } from '../../core/jobs/job.service';
import { VisitErrands } from '../../core/jobs/visit-errands';
import { isJob, Job, JobRequest, placedAt } from '../../core/records/job';
import type { Location } from '../../core/records/location';
import type { Reply } from '../../core/requests/api-response';
import { answerOf, isDone, replyOf } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';
import { LatestQuestion } from '../../core/utilities/latest-question';
import { withRecord } from '../../core/utilities/records';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { slotAt } from '../../shared/schedule/offered-days';
import { changesIn, offeredLocations, WantedAppointment } from './wanted-changes';

/** The authorization is an insurer's claim number. */
const CLAIM = 1;

/** A step of a save was refused or not answered. The message is the backend's, if it gave one. */
export class NotSaved extends Error {}

/**
 * The appointment whose page is open, as the backend knows it. What is saved goes into it step by step: after a
 * failure the rest is still to be done.
 */
export class OpenAppointment {
  private readonly jobService = inject(JobService);
  private readonly visitErrands = inject(VisitErrands);
  private readonly userService = inject(UserService);

  private readonly current = signal<Job | JobRequest | null>(null);
  private readonly offered = signal<readonly Location[]>([]);
  private savedLocationIds: readonly (number | undefined)[] = [];
  private readonly hoursQuestion = new LatestQuestion();

  readonly visit = this.current.asReadonly();
  readonly locations = this.offered.asReadonly();
  /** How long it takes at the place that is chosen. */
  readonly bookingHours = linkedSignal(() => this.current()?.bookingHours);
  /** Its length at a newly chosen place is not known yet. */
  readonly measuring = signal(false);
  readonly serviceCodes = computed(() => {
    const { services = [], addOnServices = [] } = this.current() ?? {};
    return [...services, ...addOnServices].flatMap(({ serviceCode }) => serviceCode ?? []);
  });

  constructor(
    /** The page's name in the log. */
    private readonly component: string,
  ) {}

  open(visit: Job | JobRequest, savedLocations: readonly Location[]): void {
    this.savedLocationIds = savedLocations.map(({ id }) => id);
    this.offered.set(offeredLocations(visit, savedLocations));
    this.current.set(visit);
  }

  /** Offers a place that the customer has just saved. */
  addLocation(location: Location): void {
    this.savedLocationIds = [...this.savedLocationIds, location.id];
    this.offered.update((all) => withRecord(all, location));
  }

  /** Takes it as it is now, wherever it was changed. How long it takes at the place that is chosen stays. */
  refresh(visit: Job | JobRequest): void {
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

  /** Answers what had to be left out for want of a valid time. Fails with `NotSaved` and leaves out what follows. */
  async save(wanted: WantedAppointment): Promise<ErrorRecord | null> {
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
    const reply = await this.done(this.jobService.updateJob(body, this.component));
    this.current.set({ ...body, ...reply.job });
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
    const reply = await this.visitErrands.changeRequest(jobRequest, this.component);
    if (!isDone(reply)) throw new NotSaved(reply.message);
    this.current.set({ ...jobRequest, ...reply.jobRequest });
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
  private async updateLocationDetails({ location, details }: WantedAppointment): Promise<void> {
    const { notes, keyDetails } = details;
    const body = { jobRequestId: this.jobRequestId, notes, keyDetails };
    const { fetchDate } = await this.done(this.jobService.updateJobRequestLocation(body, this.component));
    if (!fetchDate) return;
    this.change({ updateDate: fetchDate });
    this.changeLocation({ ...location, updateDate: fetchDate });
  }

  /** For the appointments to come. */
  private async updateLocation({ location: { id }, details }: WantedAppointment): Promise<void> {
    const location = { ...this.offered().find((one) => one.id === id), ...details };
    if (this.savedLocationIds.includes(id)) {
      await this.done(this.userService.updateLocation(location, this.component));
      this.userService.keepLocation(location);
    }
    this.changeLocation(location);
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
    const reply = await this.visitErrands.reschedule(body, this.component);
    if (!isDone(reply)) throw new NotSaved(reply.message);
    this.change({ startDate, endDate });
    return null;
  }

  private async updateJobNotes({ externalId, authorization }: WantedAppointment): Promise<void> {
    const { fleet } = this.userService.getCurrentUserData();
    const body = {
      jobRequestId: this.jobRequestId,
      externalId: fleet ? externalId : null,
      authorization,
      authType: CLAIM,
    };
    const { fetchDate } = await this.done(this.jobService.updateJobNotes(body, this.component));
    this.change({ externalId, authorization, authType: CLAIM, updateDate: fetchDate });
  }

  private get jobRequestId(): number {
    const visit = this.current() as Job | JobRequest;
    return isJob(visit) ? visit.jobRequestId : visit.id;
  }

  private change(fields: Partial<Job>): void {
    this.current.update((visit) => visit && { ...visit, ...fields });
  }

  private changeLocation(location: Location): void {
    this.offered.update((all) => all.map((one) => (one.id === location.id ? location : one)));
  }

  private async done<Fields>(request: Observable<Reply<Fields>>): Promise<Reply<Fields>> {
    const reply = await replyOf(request);
    if (!isDone(reply)) throw new NotSaved(reply.message);
    return reply as Reply<Fields>;
  }
}
