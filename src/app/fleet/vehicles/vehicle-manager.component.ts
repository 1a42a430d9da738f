/*
 * Turns what the user does in the vehicle list into dialogs, requests and messages. The store
 * derives which vehicles are listed, shown and marked, and the handlers read those signals when an
 * action starts. The changes service then saves, adds or removes, and its outcome becomes a
 * confirmation or an error dialog. Typed search text reaches the store's filter after a pause, or
 * at once when an action depends on the results. Vehicle ids left in the bulk job service start a
 * quote by themselves once the list is complete. Requests may outlast the page, so confirmations
 * and the move to the quote page first check that it still exists.
 */
import { DecimalPipe } from '@angular/common';
import { Component, computed, DestroyRef, effect, inject, input, signal, untracked } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { MatTooltip } from '@angular/material/tooltip';
import { Router } from '@angular/router';
import { faCar } from '@fortawesome/free-solid-svg-icons/faCar';
import { faMinus } from '@fortawesome/free-solid-svg-icons/faMinus';
import { faUserTag } from '@fortawesome/free-solid-svg-icons/faUserTag';
import { debounceTime, distinctUntilChanged } from 'rxjs';
import type { Vehicle } from '../../core/records/vehicle';
import { done, failed, Outcome, reasonFor } from '../../core/requests/outcome';
import { openErrorDialog } from '../../shared/dialogs/error-dialog';
import { openWarningModal } from '../../shared/dialogs/warning-modal.component';
import { openEditVehicleInfoDialog } from '../../shared/edit-vehicle/edit-vehicle-info-dialog.component';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { TryAgainComponent } from '../../shared/errors/try-again.component';
import { removedVehicle } from '../../shared/errors/removed-vehicle';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { describePage } from '../../shared/page-description';
import { fullName } from '../../shared/pipes/full-name.pipe';
import { SnackBarService } from '../../shared/snack-bar/snack-bar.service';
import { FullPageSpinnerComponent } from '../../shared/spinners/full-page-spinner.component';
import { openAddVehicleDialog } from '../../shared/vehicle/add-vehicle-dialog';
import type { ChosenVehicle } from '../../shared/vehicle/new-vehicle-v2.component';
import { IconComponent } from '../../shared/widgets/icon.component';
import { BulkJobRequestService } from '../bulk-job-request.service';
import { FleetService } from '../fleet.service';
import { ActionBarComponent } from '../list/action-bar.component';
import { MarkedCountComponent } from '../list/marked-count.component';
import { listOf } from '../list/names';
import { isWideWindow } from '../list/wide-window';
import { openUpdateMileageDialog } from '../update-mileage-dialog';
import { VehicleCardsComponent } from './cards/vehicle-cards.component';
import { HealthCheck } from './health-check';
import type { MileageEntries } from './mileage/update-mileage.component';
import { VehicleAssignment } from './move/vehicle-assignment';
import { vehicleNameOf } from './records/vehicle-columns';
import { mileageFrom } from '../../core/utilities/mileage';
import { PlaceFilterComponent } from './table/place-filter.component';
import { EditedCell, Marking, VehicleTableComponent } from './table/vehicle-table.component';
import { VehicleChangesService, VehicleRemoval } from './vehicle-changes.service';
import { VehicleStore } from './vehicle-store';

/** The search begins when the user has typed nothing for this time, in milliseconds. */
const SEARCH_PAUSE = 1_000;

const NOT_REMOVED = 'We had trouble removing one or more vehicles. Please try again.';

const noHealth: ErrorRecord = {
  message: 'Uh oh! We had trouble getting the health report for one or more vehicles. Please try again.',
};

/** Lists the vehicles of a fleet, and lets its managers add, change, move and remove them. */
@Component({
  selector: 'app-vehicle-manager',
  imports: [
    DecimalPipe,
    ActionBarComponent,
    ErrorComponent,
    IconComponent,
    FullPageSpinnerComponent,
    MarkedCountComponent,
    MatButton,
    MatTooltip,
    PlaceFilterComponent,
    TryAgainComponent,
    VehicleCardsComponent,
    VehicleTableComponent,
  ],
  providers: [VehicleStore],
  templateUrl: './vehicle-manager.component.html',
  host: { class: 'stack' },
})
export class VehicleManagerComponent {
  private readonly fleetService = inject(FleetService);
  private readonly changes = inject(VehicleChangesService);
  private readonly assignment = inject(VehicleAssignment);
  private readonly bulkJobRequestService = inject(BulkJobRequestService);
  private readonly modal = inject(VidadiModalService);
  private readonly snackBar = inject(SnackBarService);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);

  /** The text in the page's search box. */
  readonly query = input('');

  /**
   * Provided by this component, so marks, filter and sort order start afresh whenever the
   * component is created.
   */
  protected readonly store = inject(VehicleStore);
  protected readonly health = inject(HealthCheck).known;
  /**
   * Set when a check fails and cleared only by a retry. A later check that succeeds leaves it set,
   * which is why `lacksHealth` also looks for a listed vehicle without an entry.
   */
  private readonly hasHealthFailed = signal(false);
  /** What is missing is asked for again after each change of the list, too. */
  protected readonly lacksHealth = computed(
    () => this.hasHealthFailed() && this.store.listed().some(({ id = 0 }) => !this.health().has(id)),
  );
  protected readonly noHealth = noHealth;
  protected readonly isWide = isWideWindow();
  protected readonly isBusy = signal(false);
  protected readonly removal = this.changes.progress.asReadonly();
  /**
   * The signal itself is handed to the mileage dialog. It belongs to this component, so it
   * outlives a single opening of the dialog.
   */
  private readonly mileages = signal<MileageEntries>(new Map());
  /** A quote for a single vehicle is requested elsewhere. */
  protected readonly isBulkQuoteRequestEnabled = computed(() => this.store.markedAndShown().length > 1);
  /** In the long list of an organisation, at least one of the selected vehicles has to be visible before an action. */
  protected readonly isAnyChecked = computed(() => {
    // With three marked vehicles that a search hides, an organisation's wide list gives false. The
    // narrow layout, or a list grouped by employee, gives true.
    const { isOrganization, marked, markedAndShown } = this.store;
    return (isOrganization() && this.isWide() ? markedAndShown() : marked()).length > 0;
  });
  /**
   * Marked vehicles that the search leaves out: with five marked and two of them among the
   * results, this is 3.
   */
  protected readonly hidden = computed(() => this.store.marked().length - this.store.markedAndShown().length);

  protected readonly icons = { vehicle: faCar, remove: faMinus, assign: faUserTag };

  constructor() {
    describePage('Vidadi - Vehicle Manager');
    // `search` reads the query itself, so the emitted text only serves as a trigger. Text that is
    // changed and restored within the pause triggers nothing. `takeUntilDestroyed` has no argument
    // here and therefore needs the constructor's injection context.
    toObservable(this.query)
      .pipe(debounceTime(SEARCH_PAUSE), distinctUntilChanged(), takeUntilDestroyed())
      .subscribe(() => this.search());
    // Runs again whenever the listed vehicles change or the window becomes wide. Without
    // `untracked`, signals that the check reads before its first await would become triggers as
    // well.
    effect(() => {
      if (this.isWide() && this.store.listed().length > 0) untracked(() => void this.checkHealth());
    });
    // Waits for the complete list, since an organisation's vehicles may still replace those of the
    // employees, and ids looked up too early would not be found. Ids that are not among the shown
    // vehicles are dropped.
    effect(() => {
      const ids = this.bulkJobRequestService.bulkVehicleIds();
      if (ids.length === 0 || !this.store.isComplete()) return;
      const requested = this.store.shown().filter(({ id = 0 }) => ids.includes(id));
      untracked(() => void this.openRequestedQuote(requested));
    });
    // A request that was not handled here must not affect a later one.
    this.destroyRef.onDestroy(() => this.bulkJobRequestService.resetBulkVehicleIds());
  }

  /**
   * Selecting several vehicles applies to the search results. The search runs first, in case its text has just been
   * typed.
   */
  protected mark({ vehicle, employee, isMarked }: Marking): void {
    // Without this, `groups` would still follow the former search text, and marking a whole group
    // could include vehicles that don't match what is in the search box.
    this.search();
    const groups = this.store.groups().filter((group) => !employee || group.employee?.id === employee.id);
    this.store.mark(vehicle ? [vehicle] : groups.flatMap(({ shown }) => shown), isMarked);
  }

  protected async openHealthReport({ id }: Vehicle): Promise<void> {
    await this.router.navigate(['/garage'], { queryParams: { vehicleId: id } });
  }

  protected async saveCell({ vehicle, field, text }: EditedCell): Promise<void> {
    // A label is passed on as it was typed. Text that yields no mileage is reported only if it
    // isn't blank, so a blank mileage cell changes nothing.
    if (field === 'label') return this.save(vehicle, { label: text });
    const mileage = mileageFrom(text);
    if (mileage) await this.save(vehicle, { mileage });
    else if (text.trim()) await this.showNotUpdated();
  }

  protected async openVehicleEditLabelModal(vehicle: Vehicle): Promise<void> {
    const { label, mileage } = vehicle;
    const edited = await openEditVehicleInfoDialog(this.modal, { label, mileage, isFleet: true });
    if (!edited?.label && !edited?.mileage) return;
    // People have written some mileages as they liked. A new label doesn't depend on them.
    const isCorrected = !!edited.mileage && edited.mileage !== String(mileage);
    // If the mileage was 52000 and the dialog returns '52000', nothing is parsed and the former
    // value stands. Only different text goes through `mileageFrom`, and if that returns null, a
    // label entered along with it isn't saved either.
    const entered = isCorrected ? mileageFrom(edited.mileage) : mileage;
    if (entered === null) return this.showNotUpdated();
    // An emptied field keeps its former value. Only what was changed here is saved: somebody else may have changed the
    // rest.
    await this.save(vehicle, {
      ...(edited.label && edited.label !== label && { label: edited.label }),
      ...(entered !== mileage && { mileage: entered }),
    });
  }

  protected async removeAllVehicles(): Promise<void> {
    // Includes marked vehicles that a search hides, which is why the warning names and counts
    // them. The list is read once, before the question, so exactly the vehicles that were
    // confirmed are removed, even if the marks change meanwhile.
    const vehicles = this.store.marked();
    const count = vehicles.length === 1 ? '1 vehicle' : `${vehicles.length.toLocaleString('en-US')} vehicles`;
    const isConfirmed = await openWarningModal(this.modal, {
      component: 'vehicle-removal-confirmation-dialog',
      title: 'Remove Vehicles',
      warningMessage:
        "Are you sure you'd like to remove the selected vehicle(s)? Removing a vehicle from the account will remove the vehicle history from view.",
      warningContent: `${count}: ${listOf(vehicles.map(vehicleNameOf))}`,
    });
    if (!isConfirmed) return;
    await this.remove(
      vehicles,
      'One or more vehicles has been removed successfully.',
      ({ message }) => message,
    );
  }

  /**
   * Passes no way to read the reason, so a refusal shows the general text instead of the message
   * that came with it.
   */
  protected async removeVehicle(vehicle: Vehicle): Promise<void> {
    await this.remove([vehicle], 'A vehicle has been removed successfully.');
  }

  protected async openAssignModal(): Promise<void> {
    await this.assignment.assign(this.store.marked());
  }

  protected async openAddVehicleModal(): Promise<void> {
    const failure = { header: 'Uh oh!', message: 'We had trouble adding the vehicle. Please try again.' };
    const options = { failure, hideInfoText: true };
    await openAddVehicleDialog(this.modal, (chosen) => this.addVehicle(chosen), options);
  }

  /** Asks for the present mileage of the vehicles, and then opens the page on which their services are chosen. */
  protected async showBulkJobRequest(): Promise<void> {
    // Only vehicles that are both marked and shown go into the quote, so the results must match
    // the search box first.
    this.search();
    const user = this.store.user();
    const updates = await openUpdateMileageDialog(
      this.modal,
      this.store.markedAndShown(),
      user,
      this.mileages,
    );
    if (!updates) return;
    const outcome = await this.whileBusy(this.changes.saveAll(updates));
    // `saveAll` is done only if every vehicle was saved. One failure among ten stops here, and no
    // quote is begun with the other nine.
    if (outcome.is !== 'done') return this.showNotUpdated(outcome, removedVehicle.some);
    // A user who left while the mileages were being saved must not be pulled to the quote page.
    if (this.destroyRef.destroyed) return;
    this.bulkJobRequestService.selectVehicles(outcome.answer);
    await this.router.navigateByUrl('/book/bulk-quote');
  }

  /**
   * Writes the filter only if the text differs, because each new filter object makes the store
   * work out its groups again. The other parts of the filter are kept.
   */
  private search(): void {
    const query = this.query();
    if (query !== this.store.filter().query) this.store.filter.update((filter) => ({ ...filter, query }));
  }

  protected retryHealth(): void {
    this.hasHealthFailed.set(false);
    void this.checkHealth();
  }

  private async checkHealth(): Promise<void> {
    if (!(await this.store.checkHealth())) this.hasHealthFailed.set(true);
  }

  /** Selects the vehicles that the dashboard named before it led here. */
  private async openRequestedQuote(vehicles: readonly Vehicle[]): Promise<void> {
    // Must come first. The effect that called this depends on the ids, so while they remain, the
    // next change of the shown vehicles would start the same quote again.
    this.bulkJobRequestService.resetBulkVehicleIds();
    if (vehicles.length === 0) return;
    this.store.mark(vehicles, true);
    await this.showBulkJobRequest();
  }

  private async save(vehicle: Vehicle, change: Pick<Vehicle, 'label' | 'mileage'>): Promise<void> {
    const outcome = await this.changes.save(vehicle, change);
    if (outcome.is !== 'done') return this.showNotUpdated(outcome);
    this.showConfirmation('Vehicle data has been updated successfully.');
  }

  /**
   * Without an outcome it reports an entry that could not be read as a mileage, for which no
   * request was sent.
   */
  private async showNotUpdated(
    outcome: Outcome<unknown> = failed(),
    removed: string = removedVehicle.one,
  ): Promise<void> {
    const message = outcome.is === 'outdated' ? removed : 'Please try again.';
    await this.showError(reasonFor(outcome, { header: 'Vehicle update failed', message }));
  }

  /** Removes the vehicles. A user who has left the list still reads the first refusal. */
  private async remove(
    vehicles: readonly Vehicle[],
    success: string,
    reasonIn: (refusal: VehicleRemoval) => string | undefined = () => undefined,
  ): Promise<void> {
    const removals = await this.changes.remove(vehicles);
    // The service answers with nothing if the session has ended, and then neither success nor
    // failure is reported.
    if (removals.length === 0) return;
    // Runs after a partial refusal too, since the other vehicles may be gone. It isn't awaited, so
    // the message doesn't have to wait for the list.
    void this.fleetService.refresh();
    const refusal = removals.find(({ isRemoved }) => !isRemoved);
    if (!refusal) return this.showConfirmation(success);
    // An empty message falls back to the general text as well. If several vehicles were refused,
    // only the first one's reason is shown.
    const trouble = { message: `Uh oh! ${reasonIn(refusal) || NOT_REMOVED}` };
    await openErrorDialog(this.modal, trouble, { primary: 'Back' });
  }

  /** Adds a new vehicle, or selects it if the fleet already has it. Returns the vehicle. */
  private async addVehicle({ vehicle, isNew }: ChosenVehicle): Promise<Outcome<Vehicle>> {
    // A vehicle that the fleet already has needs no request and is only marked. After a failed
    // addition nothing is marked or refreshed, and the dialog's callback gets the outcome.
    const outcome = isNew ? await this.changes.add(vehicle, this.store.listed()) : done(vehicle);
    if (outcome.is !== 'done') return outcome;
    if (!isNew) this.store.mark([vehicle], true);
    else if (this.isTaken(outcome.answer, vehicle)) {
      // Assigning is skipped here, because it would move the vehicle away from the employee who
      // has it.
      this.store.mark([outcome.answer], true);
      this.showConfirmation('Your fleet already has this vehicle.');
    } else if (await this.assignEmployee(outcome.answer, vehicle.userId))
      this.showConfirmation('Vehicle added successfully.');
    // Reached even if the assignment was given up: the vehicle exists by then, so the outcome
    // stays done and only the confirmation is left out.
    void this.fleetService.refresh();
    return outcome;
  }

  /**
   * Whether a colleague has just added the same vehicle, and given it to somebody else. Only masters give vehicles to
   * employees: those of an organisation may belong to anybody in it.
   */
  private isTaken({ userId }: Vehicle, wanted: Vehicle): boolean {
    // Suppose master 1 wants the vehicle for employee 7. An answer that names user 9 means it is
    // taken. One that names 7, the master or nobody does not, and the assignment goes ahead.
    const { id, master } = this.store.user();
    return !!master && !!userId && userId !== wanted.userId && userId !== id;
  }

  /** Gives a new vehicle to its employee. The vehicle already exists, so another attempt only repeats this step. */
  private async assignEmployee(vehicle: Vehicle, employeeId = 0): Promise<boolean> {
    // Users who are not masters, and masters who keep the vehicle themselves, have nothing to
    // assign, which counts as success. A vehicle without a user gets the id 0, meaning no
    // particular employee.
    const { id, master } = this.store.user();
    if (!master || employeeId === id) return true;
    const employee = this.store.employees().find((one) => one.id === employeeId);
    const failure = {
      header: 'Uh oh!',
      message: `The vehicle was added, but we had trouble assigning it to ${fullName(employee) || 'the employee'}. Please try again.`,
    };
    // Tries once before asking, then again for as long as the user chooses to. Going back, or
    // having left the page, ends the loop with false.
    while (!(await this.changes.give(vehicle, employeeId))) {
      const buttons = { primary: 'Assign vehicle', secondary: 'Back' };
      if (this.destroyRef.destroyed || !(await openErrorDialog(this.modal, failure, buttons))) return false;
    }
    return true;
  }

  /**
   * The flag is cleared when the work rejects, too, so the page can't stay busy. The rejection
   * still reaches the caller.
   */
  private async whileBusy<T>(work: Promise<T>): Promise<T> {
    this.isBusy.set(true);
    return work.finally(() => this.isBusy.set(false));
  }

  private async showError(error: ErrorRecord): Promise<void> {
    if (!this.destroyRef.destroyed) await openErrorDialog(this.modal, error, { primary: 'Back' });
  }

  private showConfirmation(message: string): void {
    if (!this.destroyRef.destroyed) this.snackBar.show(message);
  }
}
