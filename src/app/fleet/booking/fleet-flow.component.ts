/*
 * Takes a fleet user from a list of vehicles to a booking. The marked ids live in one signal,
 * which is written to the page's notes and read back when the page is created. Submitting turns
 * the ids into vehicles, has their mileage entered and saved, then hands a single vehicle to the
 * cart and router, or several to the bulk service, whose selection together with a URL fragment
 * switches the view. Saved vehicles are kept until the marks change, so a repeated submission does
 * not ask again. Submission stops if the page was destroyed during these waits.
 */
import { Component, computed, DestroyRef, effect, inject, linkedSignal, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { ActivatedRoute, Router } from '@angular/router';
import { faAngleRight } from '@fortawesome/free-solid-svg-icons/faAngleRight';
import { faCar } from '@fortawesome/free-solid-svg-icons/faCar';
import { faPlus } from '@fortawesome/free-solid-svg-icons/faPlus';
import { LastBooking, JobRequestService, leaveWithCustomer, wasMade } from '../../book/for-fleets';
import type { Vehicle } from '../../core/records/vehicle';
import type { Outcome } from '../../core/requests/outcome';
import { answerOf } from '../../core/requests/reply-of';
import { RoleService } from '../../core/session/role.service';
import { UserService } from '../../core/user/user.service';
import { notesOfPage, noteWithPage } from '../../core/utilities/history-notes';
import { openConfirmDialog } from '../../shared/dialogs/confirm-dialog-content.component';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { removedVehicle } from '../../shared/errors/removed-vehicle';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { describePage } from '../../shared/page-description';
import { SnackBarService } from '../../shared/snack-bar/snack-bar.service';
import { FullPageSpinnerComponent } from '../../shared/spinners/full-page-spinner.component';
import { openAddVehicleDialog } from '../../shared/vehicle/add-vehicle-dialog';
import { GarageService } from '../../shared/vehicle/garage.service';
import { MileageUpdateService } from '../../shared/vehicle/mileage-update.service';
import type { ChosenVehicle } from '../../shared/vehicle/new-vehicle-v2.component';
import { WaitingTextComponent } from '../../shared/waiting-text/waiting-text.component';
import { IconComponent } from '../../shared/widgets/icon.component';
import { TakesFocusDirective } from '../../shared/widgets/takes-focus.directive';
import { BulkJobRequestService } from '../bulk-job-request.service';
import { Marks, withMarks } from '../list/marks';
import { isWideWindow, NARROW_FOR_BULK_WORK } from '../list/wide-window';
import { StepHistory } from '../step-history';
import { openUpdateMileageDialog } from '../update-mileage-dialog';
import { vehicleNameOf } from '../vehicles/records/vehicle-columns';
import type { MileageEntries } from '../vehicles/mileage/update-mileage.component';
import { VehicleChangesService } from '../vehicles/vehicle-changes.service';
import { BulkJobRequestComponent } from './bulk-job-request.component';
import { VehiclesTableComponent } from './vehicles-table.component';

const COMPONENT = 'fleet-flow';

interface Notes {
  /**
   * A plain array, whereas the marks signal holds a Set: the effect in the constructor spreads the
   * Set into it, and the signal's initial value is rebuilt from it.
   */
  readonly marks: readonly number[];
}

const genericError: ErrorRecord = {
  header: 'Oops!',
  message: 'Something went wrong. Please try again.',
};

/**
 * The page on which a fleet selects the vehicles to book for. One vehicle continues in the booking wizard, several get
 * a bulk quote.
 */
@Component({
  selector: 'app-fleet-flow',
  imports: [
    BulkJobRequestComponent,
    ErrorComponent,
    IconComponent,
    FullPageSpinnerComponent,
    MatButton,
    TakesFocusDirective,
    VehiclesTableComponent,
    WaitingTextComponent,
  ],
  providers: [StepHistory],
  templateUrl: './fleet-flow.component.html',
})
export class FleetFlowComponent {
  private readonly userService = inject(UserService);
  private readonly changes = inject(VehicleChangesService);
  private readonly garage = inject(GarageService);
  private readonly bulkJobRequestService = inject(BulkJobRequestService);
  private readonly mileageUpdate = inject(MileageUpdateService);
  private readonly cart = inject(JobRequestService);
  private readonly lastBooking = inject(LastBooking);
  private readonly modal = inject(VidadiModalService);
  private readonly snackBar = inject(SnackBarService);
  private readonly router = inject(Router);
  /**
   * Comes from this component's own providers, so it is created and destroyed together with the
   * page.
   */
  private readonly steps = inject(StepHistory);
  private readonly destroyRef = inject(DestroyRef);

  private readonly user = this.userService.user;
  private readonly role = inject(RoleService).role;
  /**
   * Undefined as long as there is no role, but an empty object for a role without organization
   * details, so the two cases stay distinct.
   */
  protected readonly places = computed(() => {
    const role = this.role();
    return role ? (role.organizationDetails ?? {}) : undefined;
  });
  protected readonly vehicles = computed(() => this.user().vehicles ?? []);

  /**
   * The route's fragment emits on subscription, which requireSync relies on. The constructor can
   * therefore already read showBulkJobRequest.
   */
  private readonly fragment = toSignal(inject(ActivatedRoute).fragment, { requireSync: true });
  /**
   * Whether the bulk quote is shown in place of the list. "Back" leads to the list again, where the same vehicles are
   * selected.
   */
  protected readonly showBulkJobRequest = computed(
    () => !!this.fragment() && this.bulkJobRequestService.selectedVehicles().length > 0,
  );

  /**
   * Without stored marks this starts as an empty Set, because new Set(undefined) is empty.
   */
  protected readonly marks = signal<Marks>(new Set(notesOfPage<Notes>().marks));
  /**
   * The dialog receives this signal itself, not its value. It is emptied only after a successful
   * save, so entries held here survive a failed one.
   */
  private readonly mileages = signal<MileageEntries>(new Map());
  /**
   * The selected vehicles with their present mileage, once it has been saved. After a new selection, the user is asked
   * for the mileage again.
   */
  private readonly updated = linkedSignal<Marks, readonly Vehicle[] | null>({
    source: this.marks,
    // A linkedSignal keeps a value that was set until its source changes. That lets updateMileage
    // store the saved vehicles here, and the next change of the marks drops them.
    computation: () => null,
  });
  protected readonly isWide = isWideWindow(NARROW_FOR_BULK_WORK);
  protected readonly isSaving = signal(false);
  protected readonly error = signal<ErrorRecord | null>(null);

  protected readonly icons = { vehicle: faCar, add: faPlus, next: faAngleRight };

  constructor() {
    describePage('Vidadi - Book');
    // The reply is not awaited, so the check for an empty fleet below uses the user as held at
    // this moment.
    void answerOf(this.userService.getUser());
    // When the page opens directly on the bulk quote, the marks are taken from its vehicles, so
    // they replace those restored from the notes. The other two branches open a dialog or report a
    // booking, which happens only when the list is shown.
    if (this.showBulkJobRequest())
      this.marks.set(withMarks(new Set(), this.bulkJobRequestService.selectedVehicles(), true));
    else if (this.vehicles().length === 0) void this.openVehicleRequiredInfoModal();
    else void this.reportLastBooking();
    leaveWithCustomer(() => true);
    // The effect reads marks, so it runs once at the start and again after each change.
    effect(() => noteWithPage({ marks: [...this.marks()] } satisfies Notes));
  }

  protected async submitSelectedVehicles(): Promise<void> {
    // Follows the order of the marks and drops ids without a vehicle, since restored marks can
    // name one that the user no longer has. With marks 7 and 9 and only vehicle 9 in the list, the
    // result is vehicle 9 alone, which is then booked as a single vehicle.
    const marked = [...this.marks()].flatMap(
      (id) => this.vehicles().find((vehicle) => vehicle.id === id) ?? [],
    );
    if (marked.length === 0) return this.snackBar.show('You must select at least one vehicle.', 3);
    // Checked before the mileage dialog, so that nobody enters mileages for several vehicles in a
    // window too narrow to go on with them.
    if (marked.length > 1 && !this.isWide()) return this.offerOne(marked[0]);
    // If the mileage was saved for these same marks, the stored vehicles are used and no dialog
    // opens.
    const vehicles = this.updated() ?? (await this.updateMileage(marked));
    // The page may have been left during the dialog or the save. Going on would then navigate the
    // user away from wherever they are now.
    if (!vehicles || this.destroyRef.destroyed) return;
    if (vehicles.length === 1) {
      this.cart.setVehicle(vehicles[0]);
      await this.router.navigateByUrl('/book');
      return;
    }
    // The selection is stored before the step is opened, because showBulkJobRequest needs selected
    // vehicles as well as a fragment.
    this.bulkJobRequestService.selectVehicles(vehicles);
    await this.steps.open('catalog');
  }

  protected async openAddVehicleModal(): Promise<void> {
    // The callback hands the outcome of addVehicle back to the dialog.
    await openAddVehicleDialog(this.modal, (chosen) => this.addVehicle(chosen), {
      intentToBookServices: true,
      failure: genericError,
    });
  }

  private async offerOne(vehicle: Vehicle): Promise<void> {
    const text = {
      header: 'Not available for mobile use',
      message1: 'Quotes for multiple vehicles at a time are only supported on desktop.',
      message2: `Would you like to book services for ${vehicleNameOf(vehicle)} alone?`,
    };
    if (!(await openConfirmDialog(this.modal, text, { primary: 'Continue', secondary: 'Back' }))) return;
    // Reduces the marks to this one vehicle before submitting again. The second pass then finds no
    // more than one marked vehicle, so it does not return here, and the new marks clear any stored
    // vehicles, so the mileage is asked for.
    this.marks.set(withMarks(new Set(), [vehicle], true));
    await this.submitSelectedVehicles();
  }

  /** Reports what became of the last booking, in case its page was reloaded before the reply came. */
  private async reportLastBooking(): Promise<void> {
    const last = await this.lastBooking.find();
    // Nothing is stored or reported if no last booking is found or the page was left during the
    // search.
    if (!last || this.destroyRef.destroyed) return;
    // Vehicles whose quotes have been asked for are not offered a second time.
    if (wasMade(last)) this.bulkJobRequestService.storeEntries(last.cartId, []);
    await this.lastBooking.report(last);
  }

  private async openVehicleRequiredInfoModal(): Promise<void> {
    const message1 = 'At least one vehicle is required to create a service request.';
    const text = { header: 'Vehicle Required', message1 };
    if (await openConfirmDialog(this.modal, text, { primary: 'Add a Vehicle' }))
      await this.openAddVehicleModal();
  }

  /**
   * Asks for the present mileage and saves it. Returns the saved vehicles, or nothing if the user went back or a
   * vehicle could not be saved.
   */
  private async updateMileage(marked: readonly Vehicle[]): Promise<readonly Vehicle[] | undefined> {
    const updates = await openUpdateMileageDialog(this.modal, marked, this.user(), this.mileages);
    if (!updates || this.destroyRef.destroyed) return undefined;
    this.error.set(null);
    this.isSaving.set(true);
    const outcome = await this.changes.saveAll(updates, COMPONENT);
    this.isSaving.set(false);
    // Returning undefined ends the submission. The marks and the mileages signal are left as they
    // are, so the user can submit again. An outdated outcome gets the message about removed
    // vehicles, any other failure the generic one.
    if (outcome.is !== 'done') {
      const isRemoved = outcome.is === 'outdated';
      this.error.set(isRemoved ? { header: 'Oops!', message: removedVehicle.some } : genericError);
      return undefined;
    }
    this.mileageUpdate.done();
    this.mileages.set(new Map());
    // Has to hold the saved answer rather than the marked vehicles, as a later submission with
    // unchanged marks books from it directly.
    this.updated.set(outcome.answer);
    // Not awaited, because the submission continues with the saved vehicles and does not need the
    // reloaded user.
    void answerOf(this.userService.getUser());
    return outcome.answer;
  }

  /** Adds a new vehicle to the list, or selects it if the fleet already had it. */
  private async addVehicle(chosen: ChosenVehicle): Promise<Outcome<Vehicle>> {
    this.error.set(null);
    const outcome = await this.garage.save(chosen, COMPONENT);
    // A failure goes back to the caller before anything is reloaded or marked.
    if (outcome.is !== 'done') return outcome;
    // Awaited, unlike the other reloads, so that the list is requested anew before the vehicle is
    // marked. A submission ignores marks whose vehicle is not in the list.
    await answerOf(this.userService.getUser());
    if (!chosen.isNew) this.marks.update((marks) => withMarks(marks, [outcome.answer], true));
    return outcome;
  }
}
