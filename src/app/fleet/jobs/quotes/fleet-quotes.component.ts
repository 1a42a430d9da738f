/*
 * Lets a fleet's users go through their quotes by tab, select several and approve, save or deny
 * them together. The store holds the quotes and the selected ids; the signals here derive from it
 * what the open tab shows and which of the selected quotes an action covers. A decision is sent
 * for each quote, then the list is loaded again and what failed stays selected. The bulk scheduler
 * takes the place of the tabs while the address names one of its steps. Selection and open tab are
 * noted with the page, to survive a reload.
 */
import { Component, computed, DestroyRef, effect, inject, input, linkedSignal, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatTab, MatTabGroup } from '@angular/material/tabs';
import { ActivatedRoute, Router } from '@angular/router';
import { faCar } from '@fortawesome/free-solid-svg-icons/faCar';
import { faCheck } from '@fortawesome/free-solid-svg-icons/faCheck';
import { faFloppyDisk } from '@fortawesome/free-solid-svg-icons/faFloppyDisk';
import { faRotate } from '@fortawesome/free-solid-svg-icons/faRotate';
import { faTrashCan } from '@fortawesome/free-solid-svg-icons/faTrashCan';
import { FLEET_QUOTES_TAB } from '../../../core/constants/fleet';
import { JOB_REQUEST_STATUS } from '../../../core/constants/jobs';
import { RESPONSE_CODE } from '../../../core/constants/response-code';
import { Decision, Visits } from '../../../core/jobs/visits';
import type { JobRequest } from '../../../core/records/job';
import { askForEach } from '../../../core/requests/ask-for-each';
import { codeOf, Outcome, reasonFor } from '../../../core/requests/outcome';
import { AuthService } from '../../../core/session/auth.service';
import { RoleService } from '../../../core/session/role.service';
import { notesOfPage, noteWithPage } from '../../../core/utilities/history-notes';
import { openPriceBreakdown } from '../../../price/price-breakdown-dialog';
import { openBooker, prepareBooker } from '../../../quotes/booker-dialog';
import { openErrorDialog } from '../../../shared/dialogs/error-dialog';
import type { ErrorRecord } from '../../../shared/errors/error-record';
import { ErrorComponent } from '../../../shared/errors/error.component';
import { TryAgainComponent } from '../../../shared/errors/try-again.component';
import { VidadiModalService } from '../../../shared/modal/vidadi-modal.service';
import { describePage } from '../../../shared/page-description';
import { openAddPaymentMethodDialog } from '../../../shared/payment/add-payment-method-dialog';
import { SnackBarService } from '../../../shared/snack-bar/snack-bar.service';
import { FullPageSpinnerComponent } from '../../../shared/spinners/full-page-spinner.component';
import { IconComponent } from '../../../shared/widgets/icon.component';
import { TakesFocusDirective } from '../../../shared/widgets/takes-focus.directive';
import { ActionBarComponent } from '../../list/action-bar.component';
import { MarkedCountComponent } from '../../list/marked-count.component';
import { isWideWindow, NARROW_FOR_BULK_WORK } from '../../list/wide-window';
import { StepHistory } from '../../step-history';
import { noteOpenTab, tabLeftOpen } from '../open-tab';
import { BulkSchedulerComponent } from '../scheduler/bulk-scheduler.component';
import { isStep } from '../scheduler/scheduler-steps';
import { isFound } from '../table/visit-list';
import { JobRequestTableComponent } from './job-request-table.component';
import { JobRequestTableService } from './job-request-table.service';
import { hasStartPassed, idsIn, mayApprove, QuotesTab, startingTab, tabNamed } from './quote-tabs';
import { settledByNow } from './settled-by-now';

const { PRICING, APPROVE, SCHEDULE, SAVED, DENIED } = FLEET_QUOTES_TAB;
const { PENDING } = JOB_REQUEST_STATUS;

const details = ['id', 'dateCreated', 'vehicleLabel', 'vehicleDisplayName', 'userDisplayName'] as const;

/** The tabs, in the order of `FLEET_QUOTES_TAB`. */
const TABS = [
  {
    tab: PRICING,
    label: 'Pricing',
    columns: [...details, 'service', 'total', 'status'],
    nothing: 'No pricing quotes found',
  },
  {
    tab: APPROVE,
    label: 'Approve',
    columns: [...details, 'service', 'total', 'status'],
    nothing: 'No quotes awaiting approval found',
  },
  {
    tab: SCHEDULE,
    label: 'Schedule',
    columns: [...details, 'approvalName', 'service', 'total', 'status'],
    nothing: 'No ready to schedule quotes found',
  },
  {
    tab: SAVED,
    label: 'Saved',
    columns: [...details, 'approvalName', 'service', 'total'],
    nothing: 'No saved quotes found',
  },
  {
    tab: DENIED,
    label: 'Denied',
    columns: [...details, 'approvalName', 'service'],
    nothing: 'No denied quotes found',
  },
] as const;

/**
 * Recognised by identity in hasFailed, so the same object has to be set as the error; a copy with
 * equal text would not count.
 */
const NOT_LOADED: ErrorRecord = {
  header: 'Uh oh!',
  message: 'We had a problem loading your job requests. Please try again',
  // As soon as there are quotes to read, only a press loads them again.
  appearsByItself: false,
};
const NOT_UPDATED: ErrorRecord = {
  header: 'Uh oh!',
  message: 'There was a problem with one or more of your quotes. Please try again.',
};
const NOT_PAYABLE: ErrorRecord = { header: 'Uh oh!', message: 'Missing payment method' };

/** A quote with the result of approving, denying or saving it. */
interface Decided {
  readonly quote: JobRequest;
  readonly outcome: Outcome;
}

/** What the page stores for a reload: the selected quotes. */
interface Notes {
  readonly quoteIds: readonly number[];
}

/** Shows a fleet's quotes, grouped by what has to happen next, and lets its managers decide on them. */
@Component({
  selector: 'app-fleet-quotes',
  imports: [
    ActionBarComponent,
    BulkSchedulerComponent,
    ErrorComponent,
    IconComponent,
    FullPageSpinnerComponent,
    JobRequestTableComponent,
    MarkedCountComponent,
    MatButton,
    MatIconButton,
    MatTab,
    MatTabGroup,
    TakesFocusDirective,
    TryAgainComponent,
  ],
  providers: [JobRequestTableService, StepHistory],
  templateUrl: './fleet-quotes.component.html',
  styleUrl: './fleet-quotes.component.scss',
})
export class FleetQuotesComponent {
  private readonly visits = inject(Visits);
  private readonly authService = inject(AuthService);
  private readonly modal = inject(VidadiModalService);
  private readonly snackBar = inject(SnackBarService);
  private readonly router = inject(Router);
  private readonly steps = inject(StepHistory);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly store = inject(JobRequestTableService);

  /** The tab that the link names, and the quotes to select there. */
  readonly intendedRoute = input('');
  readonly selected = input('');

  private readonly role = inject(RoleService).role;
  protected readonly mayApprove = computed(() => mayApprove(this.store.user(), this.role()));

  /**
   * The cast relies on openTab being what writes the note, with an index of the tab group. As with
   * the appointments, a noted tab goes before the link.
   */
  protected readonly selectedTabIndex = linkedSignal<QuotesTab>(
    () => (tabLeftOpen() as QuotesTab | undefined) ?? tabNamed(this.intendedRoute()) ?? APPROVE,
  );
  /**
   * Looks the tab up by position, so TABS must keep the order of the constants.
   */
  protected readonly tab = computed(() => TABS[this.selectedTabIndex()]);
  protected readonly quotes = computed(() => this.store.of(this.selectedTabIndex()));
  /**
   * Becomes empty whenever another tab is opened, and keeps its text when the quotes are loaded
   * again.
   */
  protected readonly filter = linkedSignal({ source: this.selectedTabIndex, computation: () => '' });
  /** Whether something can be done to several quotes of the open tab at once. */
  protected readonly hasBoxes = computed(() => {
    // Pricing has boxes for every user, Approve and Saved only for those who may approve. Schedule
    // and Denied have none.
    const tab = this.selectedTabIndex();
    return tab === PRICING || (this.mayApprove() && (tab === APPROVE || tab === SAVED));
  });
  /**
   * The store may hold ids that are not in the open tab, for instance from a link. Actions go by
   * this narrower list, which is empty where the tab has no boxes.
   */
  protected readonly selectedQuotes = computed(() =>
    this.hasBoxes() ? this.store.selectedAmong(this.quotes()) : [],
  );
  /**
   * Counts selected quotes that the search text hides. They remain selected, and a decision covers
   * them too: with five selected and three matching the text, this is 2 and all five are sent.
   */
  protected readonly hidden = computed(
    () => this.selectedQuotes().filter((quote) => !isFound(quote, this.filter())).length,
  );

  private readonly route = inject(ActivatedRoute);
  private readonly fragment = toSignal(this.route.fragment, { requireSync: true });
  private readonly isWide = isWideWindow(NARROW_FOR_BULK_WORK);
  /**
   * Bulk work needs a wide window and at least two quotes that can be scheduled.
   */
  protected readonly maySchedulerOpen = computed(() => this.isWide() && this.store.schedulable().length > 1);
  /**
   * Whether the bulk scheduler is shown instead of the tabs. It opens when the address names one of its steps, and
   * stays until it closes itself.
   */
  protected readonly showBulkScheduler = linkedSignal<string | null, boolean>({
    source: this.fragment,
    // The former value makes it stay open. A step in the fragment gives true, and a later fragment
    // of null keeps true; after the scheduler has been closed by setting false, null keeps false.
    computation: (fragment, former) => isStep(fragment) || !!former?.value,
  });

  /** What the page is waiting for. */
  protected readonly spinnerMessage = signal('');
  protected readonly errorInfo = signal<ErrorRecord | null>(null);
  protected readonly hasFailed = computed(() => this.errorInfo() === NOT_LOADED);

  protected readonly tabs = TABS;
  protected readonly NOT_PAYABLE = NOT_PAYABLE;
  protected readonly FLEET_QUOTES_TAB = FLEET_QUOTES_TAB;
  protected readonly JOB_REQUEST_STATUS = JOB_REQUEST_STATUS;
  protected readonly icons = {
    quotes: faCar,
    refresh: faRotate,
    deny: faTrashCan,
    save: faFloppyDisk,
    approve: faCheck,
  };

  constructor() {
    prepareBooker();
    describePage('Vidadi - Quotes');
    // Has to come before the effect below, which would otherwise write an empty selection over the
    // stored one. Without notes, the set starts empty.
    this.store.selectedIds.set(new Set(notesOfPage<Notes>().quoteIds));
    effect(() => {
      // Each step of the scheduler has its own notes.
      this.fragment();
      noteWithPage({ quoteIds: [...this.store.selectedIds()] } satisfies Notes);
    });
    // A single id from the link is added to the selection, while several replace it: with 7
    // selected, a link to 9 gives 7 and 9, but a link to 8 and 9 gives just those. A link without
    // ids leaves the restored selection alone. Using update keeps the effect from depending on
    // selectedIds, so a quote that the user deselects isn't selected again.
    effect(() => {
      const ids = idsIn(this.selected());
      const { selectedIds } = this.store;
      if (ids.length > 0)
        selectedIds.update((former) => new Set([...(ids.length > 1 ? [] : former), ...ids]));
    });
    void this.refreshPage();
  }

  protected openTab(index: number): void {
    // Opening the tab that is already open must not clear the selection.
    if (index === this.selectedTabIndex()) return;
    this.selectedTabIndex.set(index as QuotesTab);
    noteOpenTab(index);
    this.store.selectedIds.set(new Set());
  }

  /**
   * Loads user and quotes, then moves to Schedule if the quotes call for it. This is a default
   * only: a tab in the link or in the notes wins, and after a failed load without quotes nothing
   * moves.
   */
  protected async refreshPage(): Promise<void> {
    this.store.refreshUser();
    await this.loadPage();
    const quotes = this.store.jobRequests();
    const hasToSchedule = !!quotes && startingTab(quotes, this.store.user()) === SCHEDULE;
    if (hasToSchedule && !this.intendedRoute() && tabLeftOpen() === undefined) this.openTab(SCHEDULE);
  }

  /**
   * Sends one decision for all selected quotes. Say five are selected for approval and one has
   * passed its start: four are sent, and if one of those fails, the failed and the late one stay
   * selected while the others are done.
   */
  protected async updateJobRequest(decision: Decision): Promise<void> {
    const selected = this.selectedQuotes();
    // The spinner's text also serves as a lock. It is set during an update or a load, so a second
    // press in that time does nothing.
    if (this.spinnerMessage() || selected.length === 0) return;
    // A passed start matters only for the decision PENDING; other decisions go through regardless
    // of the date.
    const late = decision === PENDING ? selected.filter((quote) => hasStartPassed(quote)) : [];
    const inTime = selected.filter((quote) => !late.includes(quote));
    // With nothing left to send, the error is shown and the selection stays as it was.
    if (inTime.length === 0) return this.errorInfo.set(startPassed(late, ''));

    this.errorInfo.set(null);
    this.spinnerMessage.set('Updating Quotes...');
    // Taken before the first request, so that the check after the loop refers to the session in
    // which the user decided.
    const stillOpen = this.authService.watchSession();
    const outcomes = await askForEach(
      stillOpen,
      inTime,
      (quote) => this.visits.decide(quote, decision),
      (done) => this.spinnerMessage.set(`Updating Quotes... ${done} of ${inTime.length}`),
    );
    // If that session has ended, the results are not shown and no list is loaded.
    if (!stillOpen()) return;
    // Outcomes are matched to quotes by position, so the pairs must be made before the finished
    // ones are filtered out.
    const left = inTime
      .map((quote, position): Decided => ({ quote, outcome: outcomes[position] }))
      .filter(({ outcome }) => outcome.is !== 'done');
    // Trouble with quotes that were sent goes before the notice about late ones, as one error is
    // shown at a time.
    const trouble = troubleOf(left) ?? (late.length > 0 ? startPassed(late, '.') : null);
    // The user may have left the page during the requests. Its error area is gone then, so trouble
    // is told in a dialog, and success stays silent.
    if (this.destroyRef.destroyed) {
      if (trouble) await openErrorDialog(this.modal, trouble, { primary: 'Back' });
      return;
    }
    // Quotes that could not be changed stay selected, for another attempt.
    this.store.selectedIds.set(new Set([...late, ...left.map(({ quote }) => quote)].map(({ id }) => id)));
    // Late quotes don't count here: if every quote that was sent went through, this message
    // appears along with the error about the late ones.
    if (left.length === 0) this.snackBar.show('One or more of your quotes have been updated.', 3);
    // Without a connection, loading the list again would only take time.
    if (outcomes.some(({ is }) => is === 'done' || is === 'outdated')) await this.loadPage();
    // Releases the lock also when loadPage was skipped.
    this.spinnerMessage.set('');
    // Must follow loadPage, which clears the error at its start. It also replaces a loading error
    // from there.
    if (trouble) this.errorInfo.set(trouble);
  }

  /**
   * Takes the error away before asking for the payment method. The quotes that failed are still
   * selected, so the decision can be tried again afterwards.
   */
  protected async addPaymentMethod(): Promise<void> {
    this.errorInfo.set(null);
    await openAddPaymentMethodDialog(this.modal);
  }

  /**
   * Does not set showBulkScheduler, which follows the step in the address.
   */
  protected async openBulkScheduler(): Promise<void> {
    await this.steps.open('introduction');
  }

  protected async closeBulkScheduler(): Promise<void> {
    // Losing the step from the address would not close the scheduler, since its signal keeps its
    // former value. It has to be set here.
    this.showBulkScheduler.set(false);
    this.store.selectedIds.set(new Set());
    // Comes before the navigation below, because replaceUrl acts on the history entry that is
    // current at that moment.
    await this.steps.leave();
    // A link may have opened a step directly.
    await this.router.navigate([], { relativeTo: this.route, replaceUrl: true });
    // Scheduling may have moved quotes to other tabs, so user and quotes are loaded afresh.
    await this.refreshPage();
  }

  protected async initBookerComponent(quote: JobRequest): Promise<void> {
    const change = await openBooker(this.modal, quote);
    // Closing the booker without a change needs no new load, and neither does a page that has been
    // left meanwhile.
    if (change && !this.destroyRef.destroyed) await this.loadPage();
  }

  protected async openPriceBreakdownModal(job: JobRequest): Promise<void> {
    await openPriceBreakdown(this.modal, { job, hideApprovals: true });
  }

  /**
   * Clears a former error first, so callers that have one to show must set it afterwards. While it
   * runs, the spinner's text keeps updateJobRequest from starting.
   */
  private async loadPage(): Promise<void> {
    this.errorInfo.set(null);
    this.spinnerMessage.set('Loading Quotes...');
    const isLoaded = await this.store.load();
    this.spinnerMessage.set('');
    if (!isLoaded) this.errorInfo.set(NOT_LOADED);
  }
}

/** Returns the error to show. A missing payment method is mentioned first, since the user can add one at once. */
function troubleOf(left: readonly Decided[]): ErrorRecord | null {
  if (left.some(({ outcome }) => codeOf(outcome) === RESPONSE_CODE.NO_PAYMENTMETHOD)) return NOT_PAYABLE;
  // After a missing payment method, a quote whose outcome is unknown goes next. Its reason is
  // shown, with the general text passed along.
  const open = left.find(({ outcome }) => outcome.is === 'unknown');
  if (open) return reasonFor(open.outcome, NOT_UPDATED);
  // Gives the new state for each outdated quote and false for any other kind of outcome.
  const changes = left.map(({ outcome }) => outcome.is === 'outdated' && outcome.now);
  const [now] = changes;
  // One common message is possible only if all quotes were outdated and now share the same state.
  // Two with the same state pass; one with a different state, or with false, leads to the general
  // error. For an empty list, now is undefined and the result is null.
  if (now && changes.every((one) => one === now))
    return settledByNow(
      left.map(({ quote }) => quote.id),
      now,
    );
  return left.length > 0 ? NOT_UPDATED : null;
}

/**
 * Names all late quotes in one message: 31 and 32 become "31, 32".
 */
const startPassed = (late: readonly JobRequest[], end: '' | '.'): ErrorRecord => ({
  header: 'Oops!',
  message: `The start date has passed on quote ${late.map(({ id }) => id).join(', ')}${end} Please call your fleet account manager to approve this job.`,
});
