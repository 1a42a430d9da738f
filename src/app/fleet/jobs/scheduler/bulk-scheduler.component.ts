/*
 * Ties the steps of bulk scheduling together and keeps the address and the open step in agreement.
 * The step is never set directly: it is computed from the address's fragment and from what the
 * scheduler service already holds. When the two differ, an effect either puts the address back or
 * passes the matter to leave, which asks the user. Grouping the quotes fills the service's list of
 * groups and starts the page's timer, and leaving empties that list again. The isLeaving flag
 * spans each of these changes, so that the effect doesn't react to an address that is only halfway
 * there.
 */
import {
  afterRenderEffect,
  Component,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  output,
  untracked,
  viewChild,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatDialog } from '@angular/material/dialog';
import { MatTooltip } from '@angular/material/tooltip';
import { ActivatedRoute, Router } from '@angular/router';
import { faAngleLeft } from '@fortawesome/free-solid-svg-icons/faAngleLeft';
import { faCar } from '@fortawesome/free-solid-svg-icons/faCar';
import { faCircleInfo } from '@fortawesome/free-solid-svg-icons/faCircleInfo';
import { faCircleQuestion } from '@fortawesome/free-solid-svg-icons/faCircleQuestion';
import { faPlus } from '@fortawesome/free-solid-svg-icons/faPlus';
import { faXmark } from '@fortawesome/free-solid-svg-icons/faXmark';
import type { JobRequest } from '../../../core/records/job';
import { UserService } from '../../../core/user/user.service';
import { HOUR } from '../../../core/utilities/dates';
import { notesOfPage, noteWithPage } from '../../../core/utilities/history-notes';
import { openPriceBreakdown } from '../../../price/price-breakdown-dialog';
import { BreadcrumbBarComponent } from '../../../shared/breadcrumb-bar/breadcrumb-bar.component';
import { openComponentDialog } from '../../../shared/dialogs/component-dialog';
import { openConfirmDialog } from '../../../shared/dialogs/confirm-dialog-content.component';
import { ErrorComponent } from '../../../shared/errors/error.component';
import { LocationSelectorDropdownComponent } from '../../../shared/location/location-selector-dropdown.component';
import { openNewLocationDialog } from '../../../shared/location/new-location-dialog';
import { VidadiModalService } from '../../../shared/modal/vidadi-modal.service';
import { FullPageSpinnerComponent } from '../../../shared/spinners/full-page-spinner.component';
import { WaitingTextComponent } from '../../../shared/waiting-text/waiting-text.component';
import { IconComponent } from '../../../shared/widgets/icon.component';
import { SmallScreenWarningComponent } from '../../../shared/widgets/small-screen-warning.component';
import { ActionBarComponent } from '../../list/action-bar.component';
import { isWideWindow, NARROW_FOR_BULK_WORK } from '../../list/wide-window';
import { StepHistory } from '../../step-history';
import { JobRequestTableComponent } from '../quotes/job-request-table.component';
import { JobRequestTableService } from '../quotes/job-request-table.service';
import { isConfirmed, leavingMessage } from './appointment-groups';
import { BulkSchedulerIntroComponent } from './bulk-scheduler-intro.component';
import { BulkSchedulerService } from './bulk-scheduler.service';
import { ScheduleStepComponent } from './schedule-step.component';
import { CRUMBS, isStep, SchedulerStep, schedulerStepToOpen } from './scheduler-steps';

/** How long the groups and their available times remain valid. */
const PAGE_TIMEOUT = 2 * HOUR;

/**
 * Kept with the page in the browser's history. Only the id is noted, so the location itself has to
 * be found again among the user's locations.
 */
interface Notes {
  readonly locationId: number | undefined;
}

/**
 * Schedules many quotes at once. The user chooses the place, the quotes and the times; the address's fragment names the
 * step. Anyone who wants to leave, even with the browser's buttons, has to confirm it first.
 */
@Component({
  selector: 'app-bulk-scheduler',
  imports: [
    ActionBarComponent,
    BreadcrumbBarComponent,
    BulkSchedulerIntroComponent,
    ErrorComponent,
    IconComponent,
    FullPageSpinnerComponent,
    JobRequestTableComponent,
    LocationSelectorDropdownComponent,
    MatButton,
    MatIconButton,
    MatTooltip,
    ScheduleStepComponent,
    SmallScreenWarningComponent,
    WaitingTextComponent,
  ],
  providers: [BulkSchedulerService],
  templateUrl: './bulk-scheduler.component.html',
  styleUrl: './bulk-scheduler.component.scss',
})
export class BulkSchedulerComponent {
  private readonly userService = inject(UserService);
  private readonly modal = inject(VidadiModalService);
  private readonly dialog = inject(MatDialog);
  private readonly router = inject(Router);
  private readonly steps = inject(StepHistory);
  /**
   * Dialogs and requests can outlive this component, so the methods check it after waiting, before
   * they navigate, emit or start a timer.
   */
  private readonly destroyRef = inject(DestroyRef);
  protected readonly scheduler = inject(BulkSchedulerService);
  protected readonly quotes = inject(JobRequestTableService);

  private readonly heading = viewChild.required<ElementRef<HTMLElement>>('heading');

  /**
   * Emitted when the user leaves with nothing scheduled, or answers "Quotes" after the timeout.
   * The component doesn't close itself: the parent has to act on it.
   */
  readonly closeBulkSchedulerEvent = output();

  protected readonly isWide = isWideWindow(NARROW_FOR_BULK_WORK);
  /**
   * The route gives its present fragment at once on subscribing. With requireSync the signal
   * therefore has a value from the start, and the first computed step already fits the address.
   */
  private readonly fragment = toSignal(inject(ActivatedRoute).fragment, { requireSync: true });
  /**
   * The step that is really open, which can differ from the one in the address. A bookmark of the
   * schedule step, for example, arrives without groups, so an earlier step is opened instead.
   */
  protected readonly step = computed(() =>
    schedulerStepToOpen(this.fragment(), {
      hasLocation: !!this.scheduler.location().id,
      hasGroups: this.scheduler.appointmentGroups().length > 0,
    }),
  );
  /**
   * Crumbs up to the open one count as visited. With the second crumb open, position 0 is visited,
   * position 1 is visited and active, and position 2 is neither.
   */
  protected readonly crumbs = computed(() => {
    const current = CRUMBS.findIndex(({ fragment }) => fragment === this.step());
    return CRUMBS.map((crumb, position) => ({
      ...crumb,
      active: position === current,
      visited: position <= current,
      hidden: false,
      cart: false,
    }));
  });

  protected readonly selectedJobRequests = computed(() =>
    this.quotes.selectedAmong(this.quotes.schedulable()),
  );
  /**
   * This is also true for an empty list, so it says something only once there are groups.
   */
  protected readonly appointmentGroupsConfirmed = computed(() =>
    this.scheduler.appointmentGroups().every(isConfirmed),
  );

  protected readonly columns = [
    'id',
    'dateCreated',
    'vehicleLabel',
    'vehicleDisplayName',
    'userDisplayName',
    'service',
    'total',
  ] as const;
  protected readonly icons = {
    car: faCar,
    introduction: faCircleInfo,
    help: faCircleQuestion,
    close: faXmark,
    back: faAngleLeft,
    add: faPlus,
  };

  /** True while the user is asked whether to leave, and while the scheduler itself changes the address. */
  private isLeaving = false;
  /**
   * Runs from the latest successful grouping, since the groups and times were fetched then.
   */
  private pageTimeout?: ReturnType<typeof setTimeout>;

  constructor() {
    // Restores the chosen location after a reload or a return through the history. A noted id that
    // is no longer among the user's locations is ignored. The check for a truthy id matters:
    // without it, a location that has no id would match a page that has no notes.
    const { locationId } = notesOfPage<Notes>();
    const location = this.quotes.user().locations?.find(({ id }) => id && id === locationId);
    if (location) this.scheduler.location.set(location);
    effect(() => {
      // Each step has its own notes.
      if (isStep(this.fragment())) noteWithPage({ locationId: this.scheduler.location().id } satisfies Notes);
    });
    effect(() => {
      // Both signals are read before the early return, so the effect runs again when either
      // changes. The isLeaving flag is a plain field: changing it doesn't start the effect.
      const [fragment, step] = [this.fragment(), this.step()];
      if (fragment === step || this.isLeaving) return;
      const hasGroups = this.scheduler.appointmentGroups().length > 0;
      // What happens from here reads more signals, such as waitingFor in leave. Tracking those
      // would run the effect again, and ask the user again, whenever a request starts or ends.
      untracked(() => {
        // The address named a step that can't be opened yet.
        if (isStep(fragment) && !hasGroups) void this.steps.open(step, true);
        else void this.leave(isStep(fragment) ? fragment : null);
      });
    });
    // Each step begins at the top, even if the former one was a long list.
    afterRenderEffect({
      // Reading the step, though its value isn't used, is what makes this run again at each change
      // of step. Focus moves to the heading so that keyboard and screen reader users start there
      // too, and preventScroll keeps that from undoing the scrolling.
      write: () => {
        this.step();
        scrollTo(0, 0);
        this.heading().nativeElement.focus({ preventScroll: true });
      },
    });
    // Without this, the timeout dialog would still open after the user has gone elsewhere.
    this.destroyRef.onDestroy(() => clearTimeout(this.pageTimeout));
  }

  /**
   * Handles a click on a crumb. Names that aren't steps, and the step that is already open, are
   * ignored. Only the schedule step has groups to lose, so only there does the user have to
   * confirm.
   */
  protected async openStep(step: string): Promise<void> {
    if (!isStep(step) || step === this.step()) return;
    this.scheduler.error.set(null);
    if (this.step() === 'schedule') await this.leave(step);
    else await this.steps.open(step);
  }

  /**
   * A cancelled dialog yields no location, and the one chosen before then stays.
   */
  protected async openNewLocationModal(): Promise<void> {
    this.scheduler.error.set(null);
    const location = await openNewLocationDialog(this.modal, { addText: 'Add Location', ownHeaders: true });
    if (!location) return;
    this.userService.showLocation(location);
    this.scheduler.location.set(location);
  }

  protected async openIntroModal(): Promise<void> {
    await openComponentDialog(this.modal, BulkSchedulerIntroComponent, {
      title: 'Introduction',
      icon: faCircleQuestion,
    });
  }

  protected async openPriceBreakdownModal(job: JobRequest): Promise<void> {
    await openPriceBreakdown(this.modal, { job, hideApprovals: true });
  }

  protected async submitQuotesToGroup(): Promise<void> {
    // The service fills in the groups before the address says "schedule". In between, step and
    // fragment may disagree, and the effect would take that for an attempt to leave.
    this.isLeaving = true;
    await this.scheduler.submitQuotesToGroup(this.selectedJobRequests());
    // If grouping failed there are no groups: the user stays with the quotes and sees the
    // service's error. If the component is gone, no timer may start, because the cleanup that
    // would clear it has already run.
    if (!this.destroyRef.destroyed && this.scheduler.appointmentGroups().length > 0) {
      clearTimeout(this.pageTimeout);
      this.pageTimeout = setTimeout(() => void this.timeOut(), PAGE_TIMEOUT);
      await this.steps.open('schedule');
    }
    this.isLeaving = false;
  }

  /**
   * Opens another step, or closes the scheduler if there is no target. Anything that has been scheduled is then shown
   * among the appointments.
   */
  protected async leave(target: SchedulerStep | null): Promise<void> {
    // A question is already open, or the scheduler is changing the address itself. A second press
    // of "Back" must not open a second dialog.
    if (this.isLeaving) return;
    // The browser's buttons work even while a request covers the page. It is too early to ask the user then: the result
    // of the request decides what would be lost.
    if (this.scheduler.waitingFor()) return void this.steps.open(this.step());
    this.isLeaving = true;
    // The message and the decision below both use this list, so the user gets what the message was
    // based on.
    const groups = this.scheduler.appointmentGroups();
    const buttons = { primary: 'Continue', secondary: 'Cancel' };
    const isSure = await openConfirmDialog(this.modal, leavingMessage(groups), buttons);
    if (this.destroyRef.destroyed) return;
    // Declining restores the address. Otherwise one group with a time is enough to go to the
    // appointments, even if the user had asked for another step. An uncertain group counts as
    // well, because its reply was lost and it may have been scheduled. With three groups of which
    // only the second has a selectedTime, the appointments open. Only if nothing was or may have
    // been scheduled does the target matter.
    if (!isSure) {
      // The user may have answered with "Back", which the router only notices a moment later.
      await new Promise((resolve) => setTimeout(resolve));
      // The browser has already changed the address when its own buttons were used, so the open
      // step has to be put back. The flag is still set, which keeps the effect quiet meanwhile.
      await this.steps.open(this.step());
    } else if (groups.some(({ selectedTime, isUncertain }) => selectedTime || isUncertain))
      await this.openAppointments();
    else if (!target) this.closeBulkSchedulerEvent.emit();
    else {
      // The address changes first. Emptying the groups while it still says "schedule" would make
      // the computed step jump to another one before the target is in place.
      await this.steps.open(target);
      this.scheduler.appointmentGroups.set([]);
      // Some quotes may have become appointments in another tab.
      void this.quotes.load();
    }
    this.isLeaving = false;
  }

  /**
   * Other dialogs are closed first, since what they offer rests on groups and times that are no
   * longer valid. This question can't be dismissed: the user has to take one of the two buttons,
   * and both lead away from this page.
   */
  private async timeOut(): Promise<void> {
    this.isLeaving = true;
    this.dialog.closeAll();
    const message = {
      message1: 'Two hours has passed and this page has timed out.',
      message2:
        'Visit Appointments to view any scheduled appointment groups, or Quotes to restart the bulk scheduling process.',
    };
    const buttons = { primary: 'Appointments', secondary: 'Quotes' };
    const answer = await openConfirmDialog(this.modal, message, buttons, { disableClose: true });
    if (this.destroyRef.destroyed) return;
    if (answer) await this.openAppointments();
    else this.closeBulkSchedulerEvent.emit();
  }

  private async openAppointments(): Promise<void> {
    await this.steps.leave();
    await this.router.navigateByUrl('/fleet/appointments');
  }
}
