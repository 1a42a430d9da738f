import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { MatTab, MatTabContent, MatTabGroup } from '@angular/material/tabs';
import { ActivatedRoute, ParamMap, RouterLink } from '@angular/router';
import { faCalendarDays } from '@fortawesome/free-solid-svg-icons/faCalendarDays';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { PartnerService } from '../../core/jobs/partner.service';
import { Visits } from '../../core/jobs/visits';
import type { Job, Visit } from '../../core/records/job';
import type { LandingPageDetail } from '../../core/records/landing-page-detail';
import type { Contact } from '../../core/records/user-data';
import type { Vehicle } from '../../core/records/vehicle';
import { AskOnce } from '../../core/requests/ask-once';
import { answerOf, replyOf } from '../../core/requests/reply-of';
import { SETTINGS } from '../../platform/settings';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { pageEvent } from '../../core/tracking/page-event';
import type { LoggedRequest } from '../../core/tracking/user-event';
import { UserService } from '../../core/user/user.service';
import { isNotEmpty } from '../../core/utilities/emptiness';
import { withPatience } from '../../platform/patience';
import { openServiceReportDialog } from '../service-report-dialog';
import { openPriceBreakdown } from '../../price/price-breakdown-dialog';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { TryAgainComponent } from '../../shared/errors/try-again.component';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { describePage } from '../../shared/page-description';
import { ContactSearchSource } from '../../shared/search-selectors/contact-search-source';
import { VehicleSearchSource } from '../../shared/search-selectors/vehicle-search-source';
import { VidadiContactSearchSelectorComponent } from '../../shared/search-selectors/vidadi-contact-search-selector.component';
import { VidadiVehicleSearchSelectorComponent } from '../../shared/search-selectors/vidadi-vehicle-search-selector.component';
import { visitsOf } from '../../shared/search-selectors/visits-of';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { TakesFocusDirective } from '../../shared/widgets/takes-focus.directive';
import { IconComponent } from '../../shared/widgets/icon.component';
import { openCancelJobDialog } from '../cancel-job-dialog';
import { JobComponent } from '../job.component';
import { InProgressComponent } from '../in-progress.component';
import { VisitPanelComponent } from '../visit/visit-panel.component';
import { AppointmentLists, hasReducedLayout } from './appointment-lists';
import { LoadMoreComponent } from './load-more.component';
import { NoAppointmentsComponent } from './no-appointments.component';
import type { AnyPagedList, PagedList } from './paged-list';
import { PendingRequestComponent } from './pending-request.component';
import { ScheduledJobComponent } from './scheduled-job.component';

/** A part of the page that could not be loaded, and how to load it again. */
interface Missing extends ErrorRecord {
  readonly part: unknown;
  readonly load: () => Promise<void>;
}

const COMPONENT = 'appointments';
const TABS = { active: 0, upcoming: 1, past: 2 };

/** Shows what a customer has booked: jobs under way, those to come, and those that were done. */
@Component({
  selector: 'app-appointments',
  imports: [
    ErrorComponent,
    IconComponent,
    InProgressComponent,
    JobComponent,
    LoadMoreComponent,
    MatButton,
    MatTab,
    MatTabContent,
    MatTabGroup,
    NgTemplateOutlet,
    NoAppointmentsComponent,
    PendingRequestComponent,
    RouterLink,
    ScheduledJobComponent,
    TakesFocusDirective,
    TryAgainComponent,
    VidadiContactSearchSelectorComponent,
    VidadiSpinnerComponent,
    VidadiVehicleSearchSelectorComponent,
    VisitPanelComponent,
  ],
  providers: [AppointmentLists],
  templateUrl: './appointments.component.html',
  styleUrl: './appointments.component.scss',
})
export class AppointmentsComponent {
  private readonly userService = inject(UserService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly partnerService = inject(PartnerService);
  private readonly modal = inject(VidadiModalService);
  private readonly askOnce = inject(AskOnce);
  private readonly visits = inject(Visits);
  private readonly sharedLocations = inject(SETTINGS).sharedLocations;

  protected readonly icons = { appointments: faCalendarDays };
  protected readonly tabs = TABS;
  protected readonly reduced = hasReducedLayout();
  protected readonly lists = inject(AppointmentLists);
  protected readonly vehicleSource = inject(VehicleSearchSource);
  protected readonly contactSource = inject(ContactSearchSource);

  protected readonly userData = this.userService.user;
  protected readonly hasContacts = computed(() => {
    const { sharedAccount, contacts } = this.userData();
    return !!sharedAccount && !!contacts?.length;
  });
  /** For employees, the account's master approves prices. */
  protected readonly approvesPrices = computed(() => !this.userData().masterUserId);

  protected readonly nothingToCome = computed(() =>
    [this.lists.scheduled, this.lists.pending].every((list) => list.endReached() && !list.entries().length),
  );

  /** What the last press changed. The pressed button may have disappeared with it, so the heading takes the focus. */
  protected readonly lastChanged = signal<unknown>(null);
  protected readonly initialLoad = signal(true);
  /** The customer has used the tabs, or something in them, with the mouse or the keyboard. */
  private keepsTab = false;
  /** The customer has typed something to search the appointments. */
  private hasSearched = false;
  protected readonly selectedTabIndex = signal(TABS.active);
  protected readonly selectedVehicle = signal<Vehicle | null>(null);
  protected readonly selectedContact = signal<Contact | null>(null);
  protected readonly landingPageDetail = signal<LandingPageDetail>({});
  protected readonly error = signal<ErrorRecord | null>(null);
  protected readonly missing = signal<readonly Missing[]>([]);

  constructor() {
    describePage('Vidadi - Appointments');
    inject(ActivatedRoute)
      .queryParamMap.pipe(takeUntilDestroyed())
      .subscribe((query) => this.openLinkedReport(query));
    void this.loadVehicles();
    void this.loadLists();
    void this.loadTransactions();
    void this.loadLandingPageDetail();
  }

  protected tabChanged(index: number): void {
    if (index === this.selectedTabIndex()) return;
    this.selectedTabIndex.set(index);
    if (!this.reduced) this.selectedVehicle.set(null);
  }

  protected keepTab(): void {
    this.keepsTab = true;
  }

  protected keepSearch(): void {
    this.hasSearched = true;
  }

  /** Returns the entries for the chosen vehicle and contact. */
  protected shown<Entry extends Visit>({ entries }: PagedList<Entry>): readonly Entry[] {
    return visitsOf(this.selectedVehicle(), this.selectedContact(), entries());
  }

  /** Returns whether a job is the inspection of a used car. A partner arranges its time with the seller. */
  protected isInspection(job: Job): boolean {
    return this.partnerService.isRavevav(job);
  }

  protected async tryAgain(): Promise<void> {
    const missing = this.missing();
    this.missing.set([]);
    this.initialLoad.set(true);
    await withPatience(Promise.all(missing.map(({ load }) => load())));
    this.initialLoad.set(false);
    this.lastChanged.set(missing);
  }

  protected async loadMore(list: AnyPagedList): Promise<void> {
    this.error.set(null);
    await this.load(list, true);
  }

  protected async clickShowPriceBreakdown<Entry extends Visit>(
    job: Entry,
    list: PagedList<Entry>,
  ): Promise<void> {
    const isApproved = await openPriceBreakdown(this.modal, { job });
    if (!isApproved) return;
    list.update(job.id, (current) => ({ ...current, approved: true }));
    // The approved price may be newer than the list.
    const price = await this.visits.presentPrice(job);
    list.update(job.id, (current) => ({ ...current, ...price }));
  }

  protected async openCancelJobModal<Entry extends Visit>(job: Entry, list: PagedList<Entry>): Promise<void> {
    const { cancelSelected, error } = await openCancelJobDialog(this.modal, job, (now) => list.replace(now));
    if (!cancelSelected) return;
    if (error) return this.error.set({ message: 'There was a problem cancelling your appointment.' });
    this.error.set(null);
    list.remove(job.id);
    this.lastChanged.set(job);
    if (list.entries().length === 0) await this.load(list);
  }

  private async loadLists(): Promise<void> {
    // If an appointment is still being changed or booked, the lists wait for the result.
    await this.askOnce.settled();
    const { pending, active, past, scheduled } = this.lists;
    const loading = [pending, active, past, scheduled].map(async (list) => {
      await this.load(list);
      // A list that comes late may say that a technician is on the way.
      if (!this.reduced && !this.keepsTab) this.tabChanged(this.startingTab());
    });
    await withPatience(Promise.all(loading));
    this.initialLoad.set(false);
  }

  private async loadTransactions(): Promise<void> {
    if (await answerOf(this.userService.getAllTransactions())) return;
    this.failToLoad(
      'Error getting cost details for past appointments. Please try again to see cost details for past appointment.',
      this.userService.getAllTransactions,
      () => this.loadTransactions(),
    );
  }

  private async load(list: AnyPagedList, isAskedFor = false): Promise<void> {
    this.missing.update((all) => all.filter(({ part }) => part !== list));
    if (await list.loadMore()) return;
    this.report({
      part: list,
      message: 'Error getting jobs, please try again.',
      appearsByItself: !isAskedFor,
      load: () => this.load(list),
    });
  }

  private startingTab(): number {
    const { active, scheduled, pending, past } = this.lists;
    if (active.entries().length > 0) return TABS.active;
    const isAnyToCome = scheduled.entries().length + pending.entries().length > 0;
    return isAnyToCome || past.entries().length === 0 ? TABS.upcoming : TABS.past;
  }

  /** If there is only one vehicle, its appointments are chosen from the start. */
  private async loadVehicles(): Promise<void> {
    const { responseCode, vehicles = [] } = await replyOf(this.userService.getVehicles(COMPONENT));
    if (responseCode !== RESPONSE_CODE.SUCCESS) {
      const message = 'Uh oh! We had trouble getting the appointment details. Please try again.';
      return this.failToLoad(message, this.userService.getVehicles, () => this.loadVehicles());
    }
    if (vehicles.length === 1 && !this.hasSearched) this.selectedVehicle.set(vehicles[0]);
  }

  /** Customers whose vehicle is serviced at a partner's site see that partner's picture. */
  private async loadLandingPageDetail(): Promise<void> {
    for (const { id: locationId = 0 } of this.userData().locations ?? []) {
      if (!this.sharedLocations.includes(locationId)) continue;
      const search = { locationId, type: 'sharedLocation' } as const;
      const reply = await answerOf(this.userService.getLandingPageDetail(search, COMPONENT));
      if (isNotEmpty(reply?.landingPageDetail)) this.landingPageDetail.set(reply.landingPageDetail);
    }
  }

  private openLinkedReport(query: ParamMap): void {
    const jobId = Number(query.get('jobId'));
    if (!jobId || !query.get('serviceReport')) return;
    const wholeWindow = { width: '100%', height: '100%', maxWidth: 'none', maxHeight: '100dvh' };
    void openServiceReportDialog(this.modal, jobId, {
      ...wholeWindow,
      panelClass: 'vidadi-modal-full',
      autoFocus: false,
    });
  }

  private report(missing: Missing): void {
    this.missing.update((all) => [...all, missing]);
  }

  private failToLoad(message: string, request: LoggedRequest, load: () => Promise<void>): void {
    this.report({ part: request, message, load });
    this.eventTrackingService.trackEvent(
      pageEvent(USER_EVENT_TYPE.PAGE_LOAD, COMPONENT, 'error', request, ''),
    );
  }
}
