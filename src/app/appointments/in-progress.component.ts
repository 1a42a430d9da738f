/*
 * Keeps a running job up to date while it is shown. Initialization starts three independent
 * requests: contact details, a new quote and the coordinates of the job's address. Once the
 * address has been found, an effect and a timer both ask for the technician's trace, and each
 * answer feeds the marker, the map and the job's status. Quote and status are written into the
 * `job` model, from which the computed signals derive the news, the bill and the map. Code that
 * resumes after a wait checks for destruction before it updates the model.
 */
import {
  booleanAttribute,
  Component,
  computed,
  DestroyRef,
  effect,
  inject,
  input,
  linkedSignal,
  model,
  OnInit,
  output,
  signal,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { filter, interval } from 'rxjs';
import { JOB_STATUS } from '../core/constants/jobs';
import { RESPONSE_CODE } from '../core/constants/response-code';
import { USER_EVENT_TYPE } from '../core/constants/user-event-type';
import { isOver } from '../core/jobs/job-request-state';
import { JobService } from '../core/jobs/job.service';
import { PartnerService } from '../core/jobs/partner.service';
import { getServiceIds, isActive, Job } from '../core/records/job';
import type { JobTrace, ProviderContactInfo } from '../core/records/technician';
import type { UserData } from '../core/records/user-data';
import { replyOf } from '../core/requests/reply-of';
import { SETTINGS } from '../platform/settings';
import { EventTrackingService } from '../core/tracking/event-tracking.service';
import { pageEvent } from '../core/tracking/page-event';
import type { LoggedRequest } from '../core/tracking/user-event';
import { seconds } from '../core/utilities/dates';
import { LatestQuestion } from '../core/utilities/latest-question';
import { refreshPage } from '../core/utilities/missing-code';
import { possessive } from '../core/utilities/possessive';
import type { Position } from '../platform/maps/map-widget';
import { GeocodeService } from '../shared/map/geocode.service';
import { MyMapComponent } from '../shared/map/my-map.component';
import { VidadiMessageMatCardComponent } from '../shared/messages/vidadi-message-mat-card.component';
import { ContactCardComponent } from './visit/contact-card.component';
import { LocationCardComponent } from './visit/location-card.component';
import { ServiceSummaryComponent } from './visit/service-summary.component';
import { TechnicianCardComponent } from './visit/technician-card.component';

/**
 * Only the pace of the timer: a tick asks for the trace just when the job is in view and the
 * technician is en route.
 */
const TRACE_EVERY = seconds(10);

/** Shows a job that is under way: where its technician is, what is done and what it costs. */
@Component({
  selector: 'app-in-progress',
  imports: [
    ContactCardComponent,
    LocationCardComponent,
    MyMapComponent,
    ServiceSummaryComponent,
    TechnicianCardComponent,
    VidadiMessageMatCardComponent,
  ],
  templateUrl: './in-progress.component.html',
  styleUrls: ['./visit/visit-body.scss', './in-progress.component.scss'],
  host: { class: 'stack page-ground' },
})
export class InProgressComponent implements OnInit {
  private readonly jobService = inject(JobService);
  private readonly partnerService = inject(PartnerService);
  private readonly geocodeService = inject(GeocodeService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);

  /** Bind this in both directions: the job's status and price change when the backend reports news. */
  readonly job = model.required<Job>();
  /** Whether the job is in view. Only then the client asks for the technician's position. */
  readonly traceOn = input(false, { transform: booleanAttribute });
  /** The job's position in a list of such jobs. */
  readonly index = input<number>();
  readonly userData = input.required<UserData>();
  readonly hidePriceBreakdown = input(false, { transform: booleanAttribute });
  readonly clickShowPriceBreakdownEvent = output<Job>();

  protected readonly supportPhone = inject(SETTINGS).supportPhone;

  protected readonly isOnHold = computed(() => this.job().status === JOB_STATUS.HOLD);
  /** Stays true when the work is interrupted: the technician is still there. */
  protected readonly hasArrived = linkedSignal<number, boolean>({
    source: () => this.job().status,
    // `former` is undefined at the first computation, so a job first seen on hold gives false.
    // Read after each change, the statuses ENROUTE, WORKING, HOLD give false, true, true.
    computation: (status, former) => status === JOB_STATUS.WORKING || !!former?.value,
  });
  /** Nothing if the job was cancelled. A page that has slept may hear late that the job is over. */
  protected readonly news = computed(() => {
    // Has to come before the test for active jobs, or a finished job that is no longer active
    // would get the empty text of a cancelled one.
    if (isOver(this.job())) return 'has finished';
    if (!isActive(this.job())) return '';
    return this.hasArrived() ? 'has arrived' : 'is on the way';
  });
  /** The full price, even if somebody else pays a part of it. */
  protected readonly bill = computed(() => {
    // Works on a copy, so the job itself keeps its `altPayer`. With a `total` of 40 and a
    // `totalBill` of 100 the bill shows 100; a `totalBill` of 0 counts too, because `??` passes
    // over only null and undefined.
    const job = this.job();
    return { ...job, total: job.totalBill ?? job.total, altPayer: false };
  });
  protected readonly isPartnerSpecial = computed(() => this.partnerService.isPartnerSpecial(this.job()));
  protected readonly markerTitle = computed(() => {
    const name = this.job().providerFirstName;
    return name ? `${possessive(name)} location` : '';
  });

  protected readonly contact = signal<ProviderContactInfo>({});

  /** The search for the address has ended, with or without a result. */
  private readonly isLocated = signal(false);
  /** Null when the place can't be shown on a map. */
  private readonly place = signal<Position | null | undefined>(undefined);
  /** The technician has set out or arrived since the job has been shown here. */
  private readonly isFollowed = signal(false);
  /**
   * The centre is the job's address, not the technician. It stays null until a trace has reported
   * that the technician is en route or working.
   */
  protected readonly mapCenter = computed(() => (this.isFollowed() ? this.place() : null));
  /** True while the map is still loading, too, so that nothing below the map moves. */
  protected readonly hasMap = computed(
    () => this.place() !== null && (this.isFollowed() || this.job().status !== JOB_STATUS.HOLD),
  );
  protected readonly technicianPosition = signal<Position | null>(null);
  protected readonly mechanicMarkerVisible = signal(true);
  private readonly traceQuestion = new LatestQuestion();

  constructor() {
    // Asks at once when the address is found or the job comes into view, instead of waiting for
    // the next tick. Unlike the timer it doesn't look at the status, so a job on hold is asked
    // about as well.
    effect(() => {
      // `updateMechanicLocation` reads the job before its first wait. Without `untracked` the
      // effect would depend on the job, and as each answer stores a new job object, every answer
      // would trigger another question.
      if (this.isLocated() && this.traceOn()) untracked(() => void this.updateMechanicLocation());
    });
  }

  ngOnInit(): void {
    // The required `job` can't be read in the constructor yet, so this test stands here. For a job
    // that isn't active nothing is requested, and as `isLocated` stays false, the effect asks
    // nothing either.
    if (!isActive(this.job())) return void this.router.navigate(['/appointments']);
    void this.getContactInfo();
    void this.getQuote();
    void this.followTechnician();
  }

  private async getContactInfo(): Promise<void> {
    const body = { jobId: this.job().id };
    const reply = await replyOf(this.jobService.getContactInfo(body));
    // After a failure `contact` keeps its empty object, and the failure is only logged.
    if (reply.responseCode === RESPONSE_CODE.SUCCESS) this.contact.set(reply);
    else this.trackFailure('active appointment', this.jobService.getContactInfo, body);
  }

  private async getQuote(): Promise<void> {
    const body = { jobId: this.job().id, serviceIds: getServiceIds(this.job()) };
    const { responseCode, total, serviceHours } = await replyOf(this.jobService.getQuote(body));
    if (responseCode !== RESPONSE_CODE.SUCCESS)
      return this.trackFailure('appointment', this.jobService.getQuote, body);
    // Updating a model also emits its output, which Angular refuses with an error once the
    // component is destroyed. The updater spreads the job as it is now, so a status that a trace
    // brought in the meantime survives. Both totals get the quoted amount, which makes `bill` show
    // it.
    if (!this.destroyRef.destroyed)
      this.job.update((job) => ({ ...job, total, totalBill: total, serviceHours }));
  }

  private async followTechnician(): Promise<void> {
    const { address, city, state, zip } = this.job();
    // `join` turns a missing part into an empty string: 'a', undefined, 'c', 'd' become 'a  c d',
    // without the word "undefined".
    const text = [address, city, state, zip].join(' ');
    try {
      this.place.set(await this.geocodeService.getCoordinates(text));
    } catch (failure) {
      // Null removes the map through `hasMap`. The method then returns with `isLocated` still
      // false, so neither the effect nor the timer ever asks for a trace.
      this.place.set(null);
      // The search may fail after the customer has left; the check keeps the question from
      // appearing over another page.
      if (!this.destroyRef.destroyed && window.confirm(String(failure))) await refreshPage();
      return;
    }
    if (this.destroyRef.destroyed) return;
    // Wakes the effect, which asks the first question if the job is in view. The timer's own first
    // tick comes only after a full period.
    this.isLocated.set(true);
    // Ticks are filtered rather than stopped, so the questions resume by themselves when the job
    // comes back into view or is en route again. `destroyRef` is passed because there is no
    // injection context after an `await`.
    interval(TRACE_EVERY)
      .pipe(
        filter(() => this.traceOn() && this.job().status === JOB_STATUS.ENROUTE),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe(() => void this.updateMechanicLocation());
  }

  private async updateMechanicLocation(): Promise<void> {
    // The effect and the timer can ask while an earlier answer is still under way. The check after
    // the wait drops an outdated answer, which could otherwise put back an older position or
    // status.
    const isLatest = this.traceQuestion.ask();
    const body = { jobId: this.job().id };
    const reply = await replyOf(this.jobService.getJobTrace(body));
    if (this.destroyRef.destroyed) return;
    if (reply.responseCode !== RESPONSE_CODE.SUCCESS)
      return this.trackFailure('active appointment', this.jobService.getJobTrace, body);
    if (isLatest()) this.setMechanicPosition(reply);
  }

  private setMechanicPosition({ jobTrace = [], jobStatus }: JobTrace): void {
    // The first entry counts as the newest. With an empty trace the last known position is kept
    // and just the marker is hidden.
    const [latest] = jobTrace;
    if (latest) this.technicianPosition.set(latest);
    else this.mechanicMarkerVisible.set(false);

    // A trace without a status leaves the job's status alone.
    this.job.update((job) => ({ ...job, status: jobStatus ?? job.status }));
    // Has to follow the update, since `isActive` must judge the status that has just arrived.
    if (jobStatus === JOB_STATUS.WORKING || !isActive(this.job())) this.mechanicMarkerVisible.set(false);
    // Never reset, so a map once shown stays during a later hold. A job first seen on hold has no
    // map until a trace reports ENROUTE or WORKING.
    if (jobStatus === JOB_STATUS.WORKING || jobStatus === JOB_STATUS.ENROUTE) this.isFollowed.set(true);
  }

  /**
   * `request` is the service's method itself, passed without being called, and `body` is what was
   * sent to it.
   */
  private trackFailure(category: string, request: LoggedRequest, body: object): void {
    const event = pageEvent(USER_EVENT_TYPE.PAGE_LOAD, category, 'error', request, body);
    this.eventTrackingService.trackEvent(event);
  }
}
