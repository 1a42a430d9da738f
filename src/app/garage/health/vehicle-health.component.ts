/*
 * Loads the latest checklist of a vehicle, groups its rated items and, if an item points to a job
 * request, loads that request and offers its services. The steps depend on each other: the
 * checklist yields the request id, the request yields the selected services, and these yield the
 * quote. Later, each toggle of a service replaces the offered work, stores what was left out and
 * asks for a new quote. State lives in signals, and failures of the requests end up in one shared
 * error signal. As quotes may overlap, only the reply to the newest question may change the price.
 */
import { Component, computed, inject, input, OnInit, signal } from '@angular/core';
import { faCircleCheck } from '@fortawesome/free-solid-svg-icons/faCircleCheck';
import { faCircleExclamation } from '@fortawesome/free-solid-svg-icons/faCircleExclamation';
import { faHeartPulse } from '@fortawesome/free-solid-svg-icons/faHeartPulse';
import { faTriangleExclamation } from '@fortawesome/free-solid-svg-icons/faTriangleExclamation';
import { JOB_REQUEST_STATUS } from '../../core/constants/jobs';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE, UserEventType } from '../../core/constants/user-event-type';
import { JobService } from '../../core/jobs/job.service';
import type { ChecklistItem } from '../../core/records/checklist';
import type { Quote } from '../../core/records/quote';
import type { UserData } from '../../core/records/user-data';
import type { Vehicle } from '../../core/records/vehicle';
import { isDone, replyOf } from '../../core/requests/reply-of';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { isNotEmpty } from '../../core/utilities/emptiness';
import { LatestQuestion } from '../../core/utilities/latest-question';
import { loadedCode } from '../../core/utilities/loaded-code';
import { withPatience } from '../../platform/patience';
import { QuoteChoices } from '../../quotes/quote-choices';
import type { BookingRefusal } from '../../shared/errors/booking-refusals';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { TryAgainComponent } from '../../shared/errors/try-again.component';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { IconComponent } from '../../shared/widgets/icon.component';
import { ConfirmBookingComponent } from './confirm-booking.component';
import { healthGroups } from './health-groups';
import { OfferedService, OfferedWork, offerWork, servicesLeftOut, toggleService } from './offered-work';
import { OfferedWorkComponent } from './offered-work.component';

const COMPONENT = 'vehicle-health';
const { PENDING, PRICING } = JOB_REQUEST_STATUS;

const failure = (message: string): ErrorRecord => ({ header: 'Uh oh!', message });
const noPrice: ErrorRecord = {
  ...failure('Error getting a quote for you job request. Please try again.'),
  appearsByItself: true,
};

/** Shows what the latest inspection found on a vehicle, and lets the customer book the work that it needs now. */
@Component({
  selector: 'app-vehicle-health',
  imports: [
    ConfirmBookingComponent,
    ErrorComponent,
    IconComponent,
    OfferedWorkComponent,
    TryAgainComponent,
    VidadiSpinnerComponent,
  ],
  templateUrl: './vehicle-health.component.html',
  styleUrl: './vehicle-health.component.scss',
  host: { class: 'stack' },
})
export class VehicleHealthComponent implements OnInit {
  private readonly jobService = inject(JobService);
  private readonly choices = inject(QuoteChoices);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly track = this.eventTrackingService.replyTracker(COMPONENT);

  readonly vehicle = input.required<Vehicle>();
  readonly userData = input.required<UserData>();

  protected readonly busy = signal(true);
  protected readonly error = signal<BookingRefusal | null>(null);

  /**
   * Stays true once a checklist reply has arrived, even if a later reload fails.
   */
  protected readonly isLoaded = signal(false);
  private readonly checklistItems = signal<readonly ChecklistItem[]>([]);
  /**
   * Runs from the most to the least urgent group and leaves out groups without items.
   */
  protected readonly groups = computed(() => {
    const { red, yellow, green } = healthGroups(this.checklistItems());
    return [
      { name: 'Action Required', kind: 'red', icon: faTriangleExclamation, items: red },
      { name: 'Action Suggested', kind: 'yellow', icon: faCircleExclamation, items: yellow },
      { name: 'No Issues Found', kind: 'green', icon: faCircleCheck, items: green },
    ].filter(({ items }) => items.length > 0);
  });

  /**
   * Set from the status of the request alone, since a request that is still being priced isn't
   * offered yet.
   */
  protected readonly showPricingMessage = signal(false);
  protected readonly jobRequest = signal<OfferedWork | null>(null);
  /** The last price that was loaded. It may be for an earlier selection. */
  protected readonly quote = signal<Quote | null>(null);
  /** Whether that price is for the present selection. */
  protected readonly isPriced = signal(false);
  protected readonly isPricing = signal(false);
  /**
   * Numbers no replies itself: each call of ask returns a function that tells whether that
   * question is still the newest.
   */
  private readonly pricing = new LatestQuestion();

  protected readonly showConfirmBooking = signal(false);
  /** Loaded separately, so that the vehicle's health is shown sooner. */
  protected readonly confirmBookingLoaded = loadedCode(
    () => true,
    () => import('./confirm-booking.component'),
  );
  /**
   * Falls back to an empty object if the user has no locations, so readers need no check for
   * undefined.
   */
  protected readonly selectedLocation = computed(() => this.userData().locations?.[0] ?? {});

  protected readonly icons = { health: faHeartPulse };

  /**
   * Loading starts here and not in the constructor, because the required vehicle input can't be
   * read before it is set.
   */
  ngOnInit(): void {
    void this.load();
  }

  protected async load(): Promise<void> {
    this.busy.set(true);
    this.error.set(null);
    await this.getLatestChecklist();
    // Only the first item with a job request id counts; the ids of later items are not looked up.
    const jobRequestId = this.checklistItems().find((item) => isNotEmpty(item.jobRequestId))?.jobRequestId;
    if (jobRequestId) await withPatience(this.getJobRequest(jobRequestId));
    this.busy.set(false);
  }

  protected async selectService(service: OfferedService): Promise<void> {
    const work = this.jobRequest();
    if (!work) return;
    const { SELECT_SERVICE, UNSELECT_SERVICE } = USER_EVENT_TYPE;
    // The service still has its old flag here, so a selected one is about to be unselected.
    this.trackClick(service.selected ? UNSELECT_SERVICE : SELECT_SERVICE);
    // The service is matched by identity, so it must be an object from the present work. With
    // services 1, 2 and 3 selected, toggling 2 gives the service ids 1 and 3, and 2 as left out.
    const changed = toggleService(work, service);
    this.jobRequest.set(changed);
    // Stores the services left out instead of the selected ones, so a service that joins the
    // request later starts out selected. getJobRequest reads the choice back.
    this.choices.store(work.id, { leftOut: servicesLeftOut(changed) });
    await this.getQuote();
  }

  protected async showSchedule(): Promise<void> {
    this.trackClick(USER_EVENT_TYPE.SHOW_SCHEDULE);
    // If the code can't be loaded, a message says so, and the offer stays.
    await import('./confirm-booking.component');
    this.showConfirmBooking.set(true);
  }

  /**
   * Closes the booking and drops the request together, so that no offer remains which could be
   * booked again, and keeps the reason as the error.
   */
  protected withdrawOffer(reason: BookingRefusal): void {
    this.showConfirmBooking.set(false);
    this.jobRequest.set(null);
    this.error.set(reason);
  }

  /**
   * Asks for the price of the present selection. The former quote stays in place until the reply
   * arrives, while isPriced is false from the start, so the old price can be shown but not booked.
   */
  protected async getQuote(): Promise<void> {
    // Asked even if nothing is selected, so that a reply still on its way for an earlier selection
    // becomes outdated.
    const isNewest = this.pricing.ask();
    this.isPriced.set(false);
    const { id: jobRequestId, serviceIds } = this.jobRequest() ?? {};
    // Also ends the pricing state when the last service is unselected, because the outdated reply
    // returns before it could do so.
    this.isPricing.set(!!jobRequestId && !!serviceIds?.length);
    if (!jobRequestId || !serviceIds?.length) return this.quote.set(null);

    const body = { serviceIds, jobRequestId };
    const reply = await replyOf(this.jobService.getQuote(body));
    // If the customer unselects one service and then another, the first reply may come last. It
    // stops here, before it can touch the price, the error or the pricing state of the newer
    // question.
    if (!isNewest()) return;
    this.isPricing.set(false);
    // A reply that is done but has no transaction counts as a failure, since the total is read
    // from the first transaction.
    const isPriced = isDone(reply) && !!reply.details?.transactions?.[0];
    this.track(
      isPriced,
      { ...this.jobService.getQuote, eventType: USER_EVENT_TYPE.GET_AUTHED_QUOTE },
      body,
      reply.responseCode,
    );
    this.isPriced.set(isPriced);
    this.quote.set(isPriced ? (reply as Quote) : null);
    // The button to try again stands in the place of the price.
    this.error.set(isPriced ? null : noPrice);
  }

  private async getLatestChecklist(): Promise<void> {
    const { id = 0 } = this.vehicle();
    const body = { vehicleIds: [id] };
    const reply = await replyOf(this.jobService.getLatestChecklist(body, COMPONENT));
    if (!isDone(reply)) {
      this.track(
        false,
        { ...this.jobService.getLatestChecklist, eventType: USER_EVENT_TYPE.GET_LATEST_CHECKLISTS },
        body,
      );
      return this.error.set(failure('Error getting vehicle health status. Please try again.'));
    }
    // Set before the checklist is examined, so a reply without any checklist also counts as
    // loaded.
    this.isLoaded.set(true);
    const [checklist] = reply.checklists ?? [];
    // Takes only the first checklist, and only if it belongs to this vehicle. Otherwise the items
    // stay as they were, which is an empty list at first.
    if (checklist?.vehicleId === id) this.checklistItems.set(checklist.checklistItems ?? []);
  }

  /** Loads the offered work. If staff have taken it back, it is no longer offered. */
  protected async getJobRequest(jobRequestId: number): Promise<void> {
    const body = { jobRequestId };
    const { responseCode, jobRequest } = await replyOf(this.jobService.getJobRequest(body));
    const isFound = responseCode === RESPONSE_CODE.SUCCESS;
    this.track(
      isFound,
      { ...this.jobService.getJobRequest, eventType: USER_EVENT_TYPE.FIND_JOB_REQUESTS },
      body,
      responseCode,
    );
    if (!isFound)
      return this.error.set(failure('There was a problem fetching your job request. Please try again.'));
    this.showPricingMessage.set(jobRequest?.status === PRICING);
    // A successful reply without a job request also ends here, because its status is undefined.
    if (jobRequest?.status !== PENDING) {
      this.showConfirmBooking.set(false);
      return this.jobRequest.set(null);
    }
    // Must be set before getQuote, which reads the request id and the selected service ids from
    // this signal.
    this.jobRequest.set(offerWork(jobRequest, this.choices.of(jobRequestId).leftOut));
    await this.getQuote();
  }

  private trackClick(eventType: UserEventType): void {
    this.eventTrackingService.trackClickEvent(COMPONENT, 'click', eventType);
  }
}
