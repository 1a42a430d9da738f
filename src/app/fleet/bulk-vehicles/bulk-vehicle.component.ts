/*
 * Runs the page that takes many vehicles from entry through look-up and checking to saving.
 * `BulkVehicleService` holds the rows, the file and the errors, and this component derives texts
 * and steps from its signals. `next` starts the look-up, and an effect moves on to the table once
 * the service has one to show. From there `submitVehicles` checks the selected rows and hands the
 * running save to `reportOutcome`, which decides between staying, leaving and clearing. A save
 * that was started earlier joins the same path in the constructor.
 */
import { Location } from '@angular/common';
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
  viewChildren,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { ActivatedRoute, Router } from '@angular/router';
import { faCarSide } from '@fortawesome/free-solid-svg-icons/faCarSide';
import { faFileCsv } from '@fortawesome/free-solid-svg-icons/faFileCsv';
import { SELECTOR_TYPES } from '../../core/constants/fleet';
import { AuthService } from '../../core/session/auth.service';
import { UserService } from '../../core/user/user.service';
import { namesOfRows } from '../../core/utilities/csv';
import { openConfirmDialog } from '../../shared/dialogs/confirm-dialog-content.component';
import { ErrorComponent } from '../../shared/errors/error.component';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { describePage } from '../../shared/page-description';
import { vehicleDisplay } from '../../shared/pipes/vehicle-display.pipe';
import { SnackBarService } from '../../shared/snack-bar/snack-bar.service';
import { FullPageSpinnerComponent } from '../../shared/spinners/full-page-spinner.component';
import { WaitingTextComponent } from '../../shared/waiting-text/waiting-text.component';
import { IconComponent } from '../../shared/widgets/icon.component';
import { SmallScreenWarningComponent } from '../../shared/widgets/small-screen-warning.component';
import { ActionBarComponent } from '../list/action-bar.component';
import { MarkedCountComponent } from '../list/marked-count.component';
import { isWideWindow } from '../list/wide-window';
import { BulkVehicleRow, identifierOf, lacksResult, needOf, vehicleOf } from './bulk-vehicle-row';
import { BulkVehicleService } from './bulk-vehicle.service';
import type { UploadOutcome } from './vehicle-upload.service';
import { VehicleSelectorTableComponent } from './vehicle-selector-table.component';
import { VinEntryComponent } from './vin-entry.component';

/** Windows up to this width, in pixels, have no room for the table. */
const NARROW = 998;

/**
 * The values double as fragments: `open` writes them into the address and `step` reads them back.
 */
type Step = 'enter_vins' | 'confirm_csv' | 'confirm_vehicles';

/**
 * The page on which users add many vehicles at once. They enter the vehicles, which are looked up, checked and saved.
 * The address's fragment names the step.
 */
@Component({
  selector: 'app-bulk-vehicle',
  imports: [
    ActionBarComponent,
    ErrorComponent,
    IconComponent,
    FullPageSpinnerComponent,
    MarkedCountComponent,
    MatButton,
    SmallScreenWarningComponent,
    VehicleSelectorTableComponent,
    VinEntryComponent,
    WaitingTextComponent,
  ],
  templateUrl: './bulk-vehicle.component.html',
  styleUrl: './bulk-vehicle.component.scss',
})
export class BulkVehicleComponent {
  protected readonly bulkVehicles = inject(BulkVehicleService);
  private readonly authService = inject(AuthService);
  private readonly userService = inject(UserService);
  private readonly modal = inject(VidadiModalService);
  private readonly snackBar = inject(SnackBarService);
  private readonly location = inject(Location);
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);

  protected readonly isWide = isWideWindow(NARROW);
  private readonly fragment = toSignal(this.route.fragment);
  /** The step in the address. If that step has nothing to show, it is the first one. */
  protected readonly step = computed<Step>(() => {
    // The fragment alone isn't enough, as an address can outlive its data. With "confirm_csv" but
    // no file, the user lands on "enter_vins".
    const fragment = this.fragment();
    if (fragment === 'confirm_vehicles' && this.bulkVehicles.showTable()) return fragment;
    return fragment === 'confirm_csv' && this.bulkVehicles.file() ? fragment : 'enter_vins';
  });

  /** The heading of the page and, if there is one, that of the step. */
  private readonly headings = viewChildren<ElementRef<HTMLElement>>('heading');

  /**
   * The first match wins: an empty file on its own step, then a save error, then the look-up's
   * error. `saveError` therefore hides a look-up error until it is cleared.
   */
  protected readonly error = computed(() => {
    const isEmptyFile = this.step() === 'confirm_csv' && this.bulkVehicles.rows().length === 0;
    if (isEmptyFile) return { header: 'Oops!', message: emptyFile };
    return this.bulkVehicles.saveError() ?? this.bulkVehicles.error();
  });
  /**
   * Is `false` rather than a text while each row could be read.
   */
  protected readonly unread = computed(() => {
    const rows = this.bulkVehicles.unreadRows();
    const identifier =
      this.bulkVehicles.selectorType() === SELECTOR_TYPES.VIN ? 'VIN' : 'license plate with its state';
    const rule = `Every row needs a ${identifier}, no more cells than the first row, and its quotation marks in pairs.`;
    return rows.length > 0 && `${namesOfRows(rows)} of your file could not be read. ${rule}`;
  });
  protected readonly showFailures = signal(false);
  /**
   * A failed look-up counts as over too, or the page would go on waiting for results that won't
   * come.
   */
  protected readonly isLookUpOver = computed(
    () => this.bulkVehicles.isFinished() || !!this.bulkVehicles.error(),
  );
  /**
   * During the look-up a row counts as missing until it has a verdict. Afterwards a "new" row that
   * was never compared with the account counts as well. Of 10 rows, 4 without a verdict and 2 new
   * but not compared, 4 are missing at first and 6 at the end.
   */
  protected readonly missing = computed(
    () =>
      this.bulkVehicles.rows().filter((row) => (this.isLookUpOver() ? lacksResult(row) : !row.verdict))
        .length,
  );
  private readonly newRows = computed(() =>
    this.bulkVehicles.rows().filter(({ verdict }) => verdict === 'new'),
  );
  /** Says how many of the new vehicles can be submitted. The look-up's reply may say that the account has some. */
  protected readonly readiness = computed(() => {
    // With 5 new rows, one of them not compared and another without a make, the text after the
    // look-up is "3 ready to submit". Without new rows it is "Ready to submit", as 0 is not less
    // than 0.
    const all = this.newRows();
    if (!this.isLookUpOver() && all.some(lacksResult)) return 'Comparing them with your vehicles...';
    const ready = all.filter((row) => !lacksResult(row) && !needOf(row)).length;
    return ready < all.length ? `${ready} ready to submit` : 'Ready to submit';
  });
  /**
   * The table needs at least one selected row, whereas the earlier steps need only rows to look
   * up.
   */
  protected readonly canGoOn = computed(() =>
    this.step() === 'confirm_vehicles'
      ? this.bulkVehicles.selected().length > 0
      : this.bulkVehicles.rows().length > 0,
  );
  protected readonly icons = { car: faCarSide, file: faFileCsv };

  constructor() {
    describePage('Vidadi - Add Vehicles');
    // If there is a table from before, the page begins with the step in the address.
    let wasShown = this.bulkVehicles.showTable();
    // Reacts to the change from hidden to shown, not to the state itself. Otherwise a user who
    // goes back to an earlier step with the table still there could be sent forward again. When
    // the table disappears, `wasShown` falls back to false, so the next look-up opens the step
    // anew.
    effect(() => {
      const isShown = this.bulkVehicles.showTable();
      if (isShown && !wasShown) this.open('confirm_vehicles');
      wasShown = isShown;
    });
    // A user may return while a save is running or before its outcome was reported. The outcome is
    // then handled here as if the save had been started on this page.
    const saving = this.bulkVehicles.findSaved();
    if (saving) void this.reportOutcome(saving);
    let isFirst = true;
    // Runs after rendering, when the heading of the new step is in the page. Reading `step` makes
    // the effect run again at each change of step. The headings are read untracked, so a change in
    // their list alone doesn't move the focus. The last one is the step's heading, or the page's
    // if the step has none.
    afterRenderEffect(() => {
      this.step();
      // Otherwise the focus would stay on a button that now does something else.
      if (!isFirst) untracked(this.headings).at(-1)?.nativeElement.focus();
      isFirst = false;
    });
  }

  protected open(step: Step): void {
    // Without path commands the route stays and just the fragment changes. Each step becomes an
    // entry in the browser's history, which `back` relies on.
    void this.router.navigate([], { relativeTo: this.route, fragment: step });
  }

  protected fileTaken(isConfirmed: boolean): void {
    // A confirmed file skips its own step if it has rows. An empty one still goes to
    // "confirm_csv", where `error` explains the problem.
    if (isConfirmed && this.canGoOn()) void this.bulkVehicles.lookUp();
    else this.open('confirm_csv');
  }

  protected back(): void {
    // The error belongs to the attempt that is being left and would otherwise show on the previous
    // step too.
    this.bulkVehicles.saveError.set(null);
    this.location.back();
  }

  /**
   * After `lookUp` nothing is opened here, because the effect in the constructor does that when
   * the table appears.
   */
  protected async next(): Promise<void> {
    this.bulkVehicles.saveError.set(null);
    if (this.step() === 'confirm_vehicles') await this.submitVehicles();
    // If the user has only gone back, the table is shown again as it was.
    else if (this.bulkVehicles.showTable()) this.open('confirm_vehicles');
    else await this.bulkVehicles.lookUp();
  }

  private async submitVehicles(): Promise<void> {
    // A second press during a save must not send the same rows again.
    if (this.bulkVehicles.isSaving()) return;
    const rows = this.bulkVehicles.selected();
    // `needOf` returns an empty text for a complete row, so this finds the first row that still
    // lacks something.
    const unfinished = rows.find(needOf);
    if (unfinished) return this.askForRest(unfinished);

    const left = this.bulkVehicles.rows().length - rows.length;
    const message1 = `There are ${left} vehicles with invalid or missing data that will not be uploaded.`;
    const buttons = { primary: 'Continue', secondary: 'Cancel' };
    // Closing the dialog without an answer counts as cancelling. With 10 rows and 7 selected, it
    // asks about the other 3.
    if (left > 0 && !(await openConfirmDialog(this.modal, { message1 }, buttons))) return;

    // The promise is passed on without being awaited, so that `reportOutcome` can watch the
    // session from the start of the save.
    await this.reportOutcome(this.bulkVehicles.save(rows));
  }

  /** Reports what became of the upload, also to a user who has left the page. */
  private async reportOutcome(saving: Promise<UploadOutcome>): Promise<void> {
    // Has to come before the `await`: it notes the present session, so that a user who signs in
    // later doesn't get to see another's outcome.
    const stillOpen = this.authService.watchSession();
    const outcome = await saving;
    if (!stillOpen()) return;
    const hasFailures = outcome.failedAdds.length + outcome.failedUpdates.length > 0;
    // Staying ends the method before anything is cleared, so the refused rows can be corrected and
    // sent again.
    if (hasFailures && !(await this.reportFailures(outcome))) return;
    // Comes after the failures, so that refused vehicles are named even if the rest is uncertain.
    // The page stays open and keeps its rows.
    if (outcome.notKnown) return this.bulkVehicles.saveError.set({ message: outcome.notKnown });
    const { fleet } = this.userService.user();
    // A user who has already gone elsewhere isn't pulled away, but the clearing and the message
    // below still happen.
    if (!this.destroyRef.destroyed) await this.router.navigateByUrl(fleet ? '/fleet/vehicles' : '/garage');
    // Rows are kept after a failure, even if the user chose to leave. Clearing waits for the
    // navigation, so the table doesn't empty on screen.
    if (!hasFailures) this.bulkVehicles.clear();
    const count = outcome.saved.length;
    if (count > 0) this.snackBar.show(`${vehicles(count)} added or updated successfully.`);
  }

  private askForRest(row: BulkVehicleRow): void {
    // Puts the row into editing, so the user can fill in what the message names, such as "VIN: A1
    // needs a year, a make and a model."
    this.bulkVehicles.change(row, { editing: true });
    const message = `${identifierOf(vehicleOf(row))} needs ${needOf(row)}.`;
    this.bulkVehicles.saveError.set({ header: 'Oops!', message });
  }

  /** Names the refused vehicles, and returns whether to leave the page. A user who stays can correct them. */
  private reportFailures({ failedAdds, failedUpdates }: UploadOutcome): Promise<boolean | undefined> {
    const message1 = failedUpdates.length > 0 ? `${vehicles(failedUpdates.length)} failed to update.` : '';
    const adds = failedAdds.length > 0 ? [`${vehicles(failedAdds.length)} failed to add:`] : [];
    // With 1 failed update and 2 failed adds, the update's line comes first, under `message1`,
    // then "2 vehicles failed to add:" and their lines. Empty parts are filtered out, so they
    // leave no blank paragraphs.
    const message2 = [linesOf(failedUpdates), ...adds, linesOf(failedAdds)].filter(Boolean).join('\n\n');
    // Dismissing the dialog gives no `true`, which the caller takes as staying.
    return openConfirmDialog(this.modal, { message1, message2 }, { primary: 'Continue' });
  }
}

/**
 * May stand below the class that uses it, as `error` is first computed after the whole module has
 * been evaluated.
 */
const emptyFile = "The .csv you've added is empty. Please go back and add some entries to your file.";

/**
 * Goes through `vehicleOf`, so the lines show the vehicles with the user's corrections, as in the
 * table.
 */
const linesOf = (rows: readonly BulkVehicleRow[]) =>
  rows
    .map(vehicleOf)
    .map((vehicle) => `• ${vehicle.vin ? `${vehicle.vin} -` : ''} ${vehicleDisplay(vehicle)}`)
    .join('\n');

const vehicles = (count: number) => `${count} ${count === 1 ? 'vehicle' : 'vehicles'}`;
