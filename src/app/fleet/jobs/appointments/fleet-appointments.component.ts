/*
 * Shows a fleet's appointments in three tabs and opens the dialogs for single appointments. The
 * constructor starts the load, which fills the signals of the visits service; the tabs, the search
 * text and a map asked for by the link are all derived from signals and follow by themselves.
 * Dialogs hand their results back to the same service, so a row changes without loading the lists
 * again. The open tab is noted with the page as well as held in a signal, so that it can be
 * restored.
 */
import { Component, computed, effect, inject, input, linkedSignal, signal, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatTab, MatTabGroup } from '@angular/material/tabs';
import { ActivatedRoute } from '@angular/router';
import { faCalendarDays } from '@fortawesome/free-solid-svg-icons/faCalendarDays';
import { openCancelJobDialog } from '../../../appointments/cancel-job-dialog';
import { FLEET_APPOINTMENTS_TAB } from '../../../core/constants/fleet';
import { Job, startOf, Visit } from '../../../core/records/job';
import { UserService } from '../../../core/user/user.service';
import { withPatience } from '../../../platform/patience';
import { ownValue } from '../../../core/utilities/records';
import { openServiceReportDialog } from '../../../appointments/service-report-dialog';
import { openPriceBreakdown } from '../../../price/price-breakdown-dialog';
import { openErrorDialog } from '../../../shared/dialogs/error-dialog';
import { ErrorComponent } from '../../../shared/errors/error.component';
import { TryAgainComponent } from '../../../shared/errors/try-again.component';
import { VidadiModalService } from '../../../shared/modal/vidadi-modal.service';
import { describePage } from '../../../shared/page-description';
import { openJobPhotosDialog } from '../../../shared/photos/photos-dialog';
import { FullPageSpinnerComponent } from '../../../shared/spinners/full-page-spinner.component';
import { VidadiSpinnerComponent } from '../../../shared/spinners/vidadi-spinner.component';
import { IconComponent } from '../../../shared/widgets/icon.component';
import { TakesFocusDirective } from '../../../shared/widgets/takes-focus.directive';
import { noteOpenTab, tabLeftOpen } from '../open-tab';
import { VISIT_COLUMNS, VisitColumn } from '../table/visit-list';
import { FleetVisitsService } from './fleet-visits.service';
import { JobTableComponent } from './job-table.component';
import { openMechanicMapModal } from './mechanic-map-modal';
import { openProviderDialog } from './provider.component';

const { ACTIVE, UPCOMING, COMPLETE } = FLEET_APPOINTMENTS_TAB;

const tabNames: Readonly<Record<string, number>> = { active: ACTIVE, upcoming: UPCOMING, complete: COMPLETE };

const COLUMNS: readonly VisitColumn[] = [
  { key: 'id', name: 'Appointment Id', value: ({ id }) => id, breaks: 'nowhere' },
  { key: 'startDate', name: 'Arrival Time', value: startOf, breaks: 'nowhere' },
  ...VISIT_COLUMNS,
  { key: 'actions', name: 'Actions' },
];

/** Shows the active, upcoming and completed appointments of a fleet. */
@Component({
  selector: 'app-fleet-appointments',
  imports: [
    ErrorComponent,
    IconComponent,
    FullPageSpinnerComponent,
    JobTableComponent,
    MatTab,
    MatTabGroup,
    TakesFocusDirective,
    TryAgainComponent,
    VidadiSpinnerComponent,
  ],
  providers: [FleetVisitsService],
  templateUrl: './fleet-appointments.component.html',
  styles: `
    .panel {
      padding-top: var(--vidadi-space);
    }
  `,
})
export class FleetAppointmentsComponent {
  private readonly modal = inject(VidadiModalService);
  private readonly visits = inject(FleetVisitsService);

  /** The tab that the link names. */
  readonly action = input('');
  /**
   * The route's parameter map is there on subscription, so requireSync holds and the signal has a
   * value from the start.
   */
  private readonly query = toSignal(inject(ActivatedRoute).queryParamMap, { requireSync: true });

  protected readonly user = inject(UserService).user;
  /**
   * Prefers the tab noted with the page, then the one in the link, then the upcoming one. The ??
   * operator matters here: an index of 0 is a valid tab, which || would pass over.
   */
  protected readonly selectedTabIndex = linkedSignal(
    () => tabLeftOpen() ?? ownValue(tabNames, this.action()) ?? UPCOMING,
  );
  /** The text in the search box. It stays when the appointments load again. */
  protected readonly filter = linkedSignal({ source: this.selectedTabIndex, computation: () => '' });
  /**
   * Computed again whenever one of the lists changes. A list that has not been loaded is passed on
   * as null, which differs from an empty list and its "nothing" text. Completed appointments leave
   * out the approvalName column.
   */
  protected readonly tabs = computed(() => [
    {
      label: 'Active',
      visits: this.visits.active(),
      columns: COLUMNS,
      nothing: 'No active appointments found',
    },
    {
      label: 'Upcoming',
      visits: this.visits.upcoming(),
      columns: COLUMNS,
      nothing: 'No upcoming appointments found',
    },
    {
      label: 'Complete',
      visits: this.visits.past(),
      columns: COLUMNS.filter(({ key }) => key !== 'approvalName'),
      nothing: 'No completed appointments found',
    },
  ]);

  /**
   * Starts as true, which also holds back the map of a linked job until the first load has
   * something to show.
   */
  protected readonly loading = signal(true);
  /** True while some appointments are still loading. */
  protected readonly isIncomplete = signal(false);
  protected readonly hasFailed = signal(false);
  protected readonly notLoaded = {
    header: 'Uh oh!',
    message: 'We had a problem loading your appointments. Please try again',
  };
  protected readonly icons = { appointments: faCalendarDays };

  constructor() {
    describePage('Vidadi - Appointments');
    // Inputs still have their defaults while the constructor runs. That does no harm here, because
    // loadPage reads action only after its first await.
    void this.loadPage();
    /** The id of the job that the link names, once it is listed. */
    const linkedJobId = computed(() => {
      // Without a jobId in the address this is Number(null), which is 0; text that is no number
      // gives NaN, which equals no id. In both cases no map opens, as 0 is also the value for "no
      // linked job" below.
      const jobId = Number(this.query().get('jobId'));
      const isListed = !this.loading() && !!this.visits.active()?.some(({ id }) => id === jobId);
      return isListed && this.action() === 'active' ? jobId : 0;
    });
    // Depends on the computed id alone, so it runs again when that number changes and not whenever
    // a list does. With jobId=501 on the active tab, the id goes from 0 to 501 once the job is
    // listed, and the map opens.
    effect(() => {
      const id = linkedJobId();
      // The map writes changed jobs back to the list. If this lookup were tracked, each such
      // change would run the effect again and open another map.
      untracked(() => {
        const job = this.visits.job(id);
        if (job) void this.openMechanicMapModal(job);
      });
    });
  }

  protected openTab(index: number): void {
    this.selectedTabIndex.set(index);
    noteOpenTab(index);
  }

  /**
   * Ends the full wait as soon as the lists are complete or the patience has run out. In the
   * second case the page shows what has arrived, marked as incomplete, until the load has
   * finished. Success or failure is known only then.
   */
  protected async loadPage(): Promise<void> {
    this.loading.set(true);
    this.hasFailed.set(false);
    const loaded = this.visits.load();
    // A null means that the load is still running. It isn't broken off: the same promise is
    // awaited again below.
    const isIncomplete = (await withPatience(loaded)) === null;
    // If there are no upcoming appointments, the active ones are shown first.
    const isOnlyActive = !!this.visits.active()?.length && !this.visits.upcoming()?.length;
    // Only whether there is a choice counts here, not which. A tab from the link or the notes must
    // not be replaced by the active one.
    const chosen = ownValue(tabNames, this.action()) ?? tabLeftOpen();
    if (chosen === undefined && isOnlyActive) this.selectedTabIndex.set(ACTIVE);
    this.loading.set(false);
    this.isIncomplete.set(isIncomplete);
    this.hasFailed.set(!(await loaded));
    this.isIncomplete.set(false);
  }

  protected async openPriceBreakdownModal(job: Visit): Promise<void> {
    // The dialog's answer tells whether the price was approved; closing it without approval leaves
    // the row as it is.
    if (await openPriceBreakdown(this.modal, { job })) await this.visits.showApproved(job);
  }

  protected async openServiceReportModal({ id }: Visit): Promise<void> {
    await openServiceReportDialog(this.modal, id, { autoFocus: false });
  }

  protected async openPhotosModal(visit: Visit): Promise<void> {
    await openJobPhotosDialog(this.modal, visit);
  }

  protected async openProviderModal({ id }: Visit): Promise<void> {
    await openProviderDialog(this.modal, id);
  }

  protected async openMechanicMapModal(job: Job): Promise<void> {
    await openMechanicMapModal(this.modal, {
      // Passed as a function, so the map reads the job that changed has just put into the list. If
      // the job is no longer listed, the record from the opening is used.
      job: () => this.visits.job(job.id) ?? job,
      userData: this.user(),
      changed: (changed) => this.visits.replace(changed),
    });
  }

  protected async openCancelJobModal(visit: Visit): Promise<void> {
    const { cancelSelected, error } = await openCancelJobDialog(
      this.modal,
      visit,
      (now) => this.visits.replace(now),
      false,
    );
    const notCancelled = { message: 'Job could not be cancelled. Please try again.' };
    // An error goes first and leaves the appointment in the list. Without one, a confirmed
    // cancellation takes the row out at once, with no new load.
    if (error) await openErrorDialog(this.modal, notCancelled, { primary: 'Back' });
    else if (cancelSelected) this.visits.remove(visit);
  }
}
