import {
  afterRenderEffect,
  Component,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { MatButton, MatIconButton } from '@angular/material/button';
import { ActivatedRoute, Router } from '@angular/router';
import { faBars } from '@fortawesome/free-solid-svg-icons/faBars';
import { faCar } from '@fortawesome/free-solid-svg-icons/faCar';
import { faCircleQuestion } from '@fortawesome/free-solid-svg-icons/faCircleQuestion';
import { faXmark } from '@fortawesome/free-solid-svg-icons/faXmark';
import { fromEvent } from 'rxjs';
import { SentBookings, LastBooking, leaveWithCustomer, quotesOf } from '../../book/for-fleets';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import type { Vehicle } from '../../core/records/vehicle';
import { REQUEST_TIMEOUT } from '../../core/requests/call';
import { AuthService } from '../../core/session/auth.service';
import type { Outcome } from '../../core/requests/outcome';
import type { BulkResult } from '../../core/user/user-requests';
import { withPatience } from '../../platform/patience';
import { openComponentDialog } from '../../shared/dialogs/component-dialog';
import { openConfirmDialog } from '../../shared/dialogs/confirm-dialog-content.component';
import { openWarningModal } from '../../shared/dialogs/warning-modal.component';
import { openErrorDialog } from '../../shared/dialogs/error-dialog';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { TryAgainComponent } from '../../shared/errors/try-again.component';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { describePage } from '../../shared/page-description';
import { TruncateTextPipe } from '../../shared/pipes/truncate-text.pipe';
import {
  vehicleYearMakeModelDisplay,
  VehicleYearMakeModelDisplayPipe,
} from '../../shared/pipes/vehicle-year-make-model-display.pipe';
import { SnackBarService } from '../../shared/snack-bar/snack-bar.service';
import { FullPageSpinnerComponent } from '../../shared/spinners/full-page-spinner.component';
import { WaitingTextComponent, WaitingType } from '../../shared/waiting-text/waiting-text.component';
import { IconComponent } from '../../shared/widgets/icon.component';
import { SmallScreenWarningComponent } from '../../shared/widgets/small-screen-warning.component';
import { TakesFocusDirective } from '../../shared/widgets/takes-focus.directive';
import { BulkJobRequestService } from '../bulk-job-request.service';
import { ActionBarComponent } from '../list/action-bar.component';
import { bitByBit } from '../list/bit-by-bit';
import { isWideWindow, NARROW_FOR_BULK_WORK } from '../list/wide-window';
import { StepHistory } from '../step-history';
import { ApplyPanelComponent } from './apply-panel.component';
import { BulkCatalogService } from './bulk-catalog.service';
import { BulkCatalogComponent } from './bulk-catalog.component';
import { checkedServices } from './bulk-job-request';
import { BulkJobRequestIntroComponent } from './bulk-job-request-intro.component';
import { BulkJobRequestStore } from './bulk-job-request-store';
import { BulkOverviewComponent } from './bulk-overview.component';
import { ServiceToApply } from './service-to-apply';

const NO_CATALOG: ErrorRecord = {
  header: 'Oops!',
  message: 'We had a problem retrieving our services catalog. Please try again.',
};
const FAILED = 'Something went wrong submitting your quote requests. Please try again.';

const ENTRIES_AT_ONCE = 100;

/** Loads the code of the page that shows the quotes. If that fails, the attempt to open the page reports it. */
const loadQuotesPage = () =>
  Promise.all([import('../fleet.routes'), import('../jobs/quotes/fleet-quotes.component')]).catch(() => null);

type Step = 'catalog' | 'overview' | 'small_screen';

/**
 * Lets a fleet choose services for several vehicles and ask for all their quotes at once. The address says which
 * vehicle and which step are open, so the browser's buttons lead through them.
 */
@Component({
  selector: 'app-bulk-job-request',
  imports: [
    ActionBarComponent,
    ApplyPanelComponent,
    BulkCatalogComponent,
    BulkOverviewComponent,
    ErrorComponent,
    IconComponent,
    FullPageSpinnerComponent,
    MatButton,
    MatIconButton,
    SmallScreenWarningComponent,
    TakesFocusDirective,
    TruncateTextPipe,
    TryAgainComponent,
    VehicleYearMakeModelDisplayPipe,
    WaitingTextComponent,
  ],
  providers: [BulkCatalogService, BulkJobRequestStore, ServiceToApply, StepHistory],
  templateUrl: './bulk-job-request.component.html',
  styleUrl: './bulk-job-request.component.scss',
})
export class BulkJobRequestComponent {
  private readonly catalogs = inject(BulkCatalogService);
  private readonly lastBooking = inject(LastBooking);
  private readonly sentBookings = inject(SentBookings);
  private readonly authService = inject(AuthService);
  private readonly modal = inject(VidadiModalService);
  private readonly snackBar = inject(SnackBarService);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly steps = inject(StepHistory);
  private readonly destroyRef = inject(DestroyRef);
  private readonly handover = inject(BulkJobRequestService);
  protected readonly store = inject(BulkJobRequestStore);
  protected readonly application = inject(ServiceToApply);

  private readonly heading = viewChild<ElementRef<HTMLElement>>('heading');
  private readonly fragment = toSignal(this.route.fragment, { requireSync: true });
  private readonly query = toSignal(this.route.queryParams, { requireSync: true });
  private readonly isWide = isWideWindow(NARROW_FOR_BULK_WORK);
  protected readonly step = computed<Step>(() => {
    if (!this.isWide()) return 'small_screen';
    return this.fragment() === 'overview' ? 'overview' : 'catalog';
  });

  /** The vehicles in the list. It disappears while something else is shown, and is then drawn again. */
  protected readonly listed = bitByBit(this.store.entries, ENTRIES_AT_ONCE, () => [
    this.step(),
    !!this.application.service(),
  ]);
  protected readonly vehicles = computed(() => this.store.entries().map(({ vehicle }) => vehicle));
  protected readonly selected = computed(
    () => this.vehicles().find(({ id }) => id === Number(this.query()['vehicle'])) ?? this.vehicles().at(0),
  );
  protected readonly position = computed(() =>
    this.vehicles().findIndex(({ id }) => id === this.selected()?.id),
  );

  private readonly isSubmitting = signal(false);
  protected readonly waitingType = computed<WaitingType | null>(() => {
    if (this.isSubmitting()) return 'submittingQuotes';
    const vehicle = this.selected();
    const isLoading = this.application.isLooking() || (!!vehicle && this.catalogs.isLoading(vehicle));
    return isLoading ? 'findingServices' : null;
  });
  protected readonly error = signal<ErrorRecord | null>(null);
  /** The vehicles whose requests were refused. */
  protected readonly vehicleFailureIds = signal<readonly number[]>([]);

  protected readonly NO_CATALOG = NO_CATALOG;
  protected readonly countOf = (entry: Parameters<typeof checkedServices>[0]) =>
    checkedServices(entry).length;
  protected readonly icons = { vehicle: faCar, help: faCircleQuestion, close: faXmark, vehicles: faBars };

  constructor() {
    describePage('Vidadi - Bulk Quote Request');
    leaveWithCustomer(() => true);
    this.handover.openId = this.store.id;
    this.destroyRef.onDestroy(() => {
      this.handover.openId = '';
      // The user may come back, also while the quotes are being asked for.
      this.storeEntries();
    });
    // The last event that a page receives before a reload.
    fromEvent(document, 'visibilitychange')
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.storeEntries());
    const sent = this.store.findSent();
    if (sent) void this.whileSubmitting(() => sent);
    // The browser's buttons change the step and the vehicle, too.
    effect(() => {
      this.step();
      this.query();
      untracked(() => this.clearUnfinished());
      scrollTo(0, 0);
    });
    // Moves the focus to the heading of each step and vehicle.
    afterRenderEffect({
      // Runs before a spinner covers the page, which later returns the focus to where it was.
      write: () => {
        this.selected();
        this.heading()?.nativeElement.focus({ preventScroll: true });
      },
    });
    effect(() => {
      const vehicle = this.step() === 'catalog' && this.selected();
      if (vehicle) untracked(() => void this.loadCatalog(vehicle));
    });
  }

  protected selectVehicle(vehicle: Vehicle | undefined): void {
    if (!vehicle) return;
    this.clearUnfinished();
    void this.open('catalog', vehicle);
    // Tries again if the catalog of this vehicle could not be loaded before.
    void this.loadCatalog(vehicle);
  }

  protected loadAgain(vehicle: Vehicle): void {
    this.error.set(null);
    // The pressed button disappears with the error.
    this.heading()?.nativeElement.focus({ preventScroll: true });
    void this.loadCatalog(vehicle);
  }

  protected async open(step: Step, vehicle = this.selected(), replaceUrl = false): Promise<void> {
    const isFirst = vehicle?.id === this.vehicles().at(0)?.id && !this.query()['vehicle'];
    const queryParams = isFirst ? {} : { vehicle: vehicle?.id };
    await this.steps.open(step, replaceUrl, queryParams);
  }

  protected async removeVehicle(vehicle: Vehicle): Promise<void> {
    const question = {
      warningMessage: 'Are you sure you want remove this vehicle from the bulk quote request?',
      warningContent: [vehicle.label, vehicleYearMakeModelDisplay(vehicle)].filter(Boolean).join(' - '),
      confirmText: 'Remove',
    };
    if (!(await openWarningModal(this.modal, question))) return;
    this.store.remove(vehicle);
    if (this.vehicles().length === 0) return this.leave();
    // When the first vehicle is removed, the address doesn't change, so the effect above doesn't run.
    this.clearUnfinished();
    await this.open(this.step(), this.vehicles()[0], true);
  }

  protected async closeBulkJobRequest(): Promise<void> {
    const question = {
      message1: 'Are you sure you want to exit bulk quote request?',
      message2: 'All changes will be lost.',
    };
    const buttons = { primary: 'Close', secondary: 'Cancel' };
    if (await openConfirmDialog(this.modal, question, buttons)) await this.leave();
  }

  /** Goes back to the list from which the bulk quote was opened. */
  protected async goBack(): Promise<void> {
    const [address] = this.router.url.split(/[?#]/);
    await this.router.navigateByUrl(address === '/book/fleet' ? address : '/fleet/vehicles');
  }

  protected async openIntroModal(): Promise<void> {
    await openComponentDialog(this.modal, BulkJobRequestIntroComponent, {
      title: 'Introduction',
      icon: this.icons.help,
    });
  }

  protected async submitBulkJobRequest(): Promise<void> {
    if (this.isSubmitting()) return;
    if (!this.store.hasServices()) return this.snackBar.show('You must select at least one service.', 3);
    this.error.set(null);
    this.vehicleFailureIds.set([]);
    await this.whileSubmitting(async (stillOpen) => {
      const vehicleIds = this.vehicles().flatMap(({ id }) => id ?? []);
      const mayBook = await this.lastBooking.mayBook(this.store.id, vehicleIds);
      if (mayBook === 'start over') await this.leave();
      const isWanted = mayBook === true && !this.destroyRef.destroyed && stillOpen();
      return isWanted ? this.store.submit() : null;
    });
  }

  private storeEntries(): void {
    this.handover.storeEntries(this.store.id, this.store.entries());
  }

  private async whileSubmitting(
    submit: (stillOpen: () => boolean) => Promise<Outcome<readonly BulkResult[]> | null>,
  ): Promise<void> {
    const stillOpen = this.authService.watchSession();
    this.isSubmitting.set(true);
    const quotesPage = loadQuotesPage();
    const outcome = await submit(stillOpen);
    // The way to the quotes leads past the list of vehicles. If people saw it for as long as code is loading, they would
    // think that nothing had been sent.
    if (outcome?.is === 'done') await withPatience(quotesPage, REQUEST_TIMEOUT);
    if (outcome && stillOpen()) await this.reportOutcome(outcome);
    this.isSubmitting.set(false);
  }

  private async reportOutcome(outcome: Outcome<readonly BulkResult[]>): Promise<void> {
    // If the user has left this page, `AskOnce` shows the message on the page that is open now.
    if (outcome.is === 'unknown') return this.showFailure(outcome.message);
    this.sentBookings.settle(this.store.id);
    if (this.destroyRef.destroyed) return this.reportAfterLeaving(outcome);
    const results = outcome.is === 'done' ? outcome.answer : [];
    const failed = results.filter(({ responseCode }) => responseCode !== RESPONSE_CODE.SUCCESS);
    if (failed.length > 0) {
      this.vehicleFailureIds.set(failed.flatMap(({ vehicleId }) => vehicleId ?? []));
      return this.showFailure(
        `It looks like ${failed.length} of your quote requests failed. Note the failures below and try again.`,
      );
    }
    if (this.vehicles().length > 0) return this.showFailure(FAILED);
    await this.leaveFor(quotesOf(results));
  }

  /** Reports the result to a user who left the page before the reply came. */
  private async reportAfterLeaving(outcome: Outcome<readonly BulkResult[]>): Promise<void> {
    if (!this.handover.settle(this.store.id, outcome, this.store.entries())) return;
    const missing = this.vehicles().length;
    if (missing === 0) return this.snackBar.show('Job Request booked successfully');
    const message = `${missing} of your last quote requests could not be made. If you select the same vehicles again, you will find their services.`;
    await openErrorDialog(this.modal, { header: 'Oops!', message });
  }

  private showFailure(message: string): void {
    this.error.set({ header: 'Oops!', message });
  }

  /** Clears errors and unfinished changes before another vehicle or step is shown. */
  private clearUnfinished(): void {
    this.error.set(null);
    this.application.stop();
  }

  private async loadCatalog(vehicle: Vehicle): Promise<void> {
    if (await this.catalogs.loadCatalog(vehicle)) return;
    if (this.selected()?.id === vehicle.id) this.error.set(NO_CATALOG);
  }

  private async leave(): Promise<void> {
    if (await this.leaveFor('/fleet/vehicles')) this.handover.storeEntries(this.store.id, []);
  }

  /** Opens another page in place of this one. "Back" then leads to none of the steps. */
  private async leaveFor(address: string): Promise<boolean> {
    await this.steps.leave();
    return this.router.navigateByUrl(address, { replaceUrl: true });
  }
}
