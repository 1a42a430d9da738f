/*
 * Collects a vehicle's description, its mileage and an employee, and saves them in two steps:
 * `add` creates the vehicle under the signed-in user, then `assign` moves it to the employee. The
 * signal `added` links the steps. Once it holds the saved record, a further `save` goes straight
 * to the second step. A failed request puts a message into `error` and makes `save` return false,
 * so the host can leave the form open and call it again.
 */
import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { form, maxLength } from '@angular/forms/signals';
import type { UserData } from '../../core/records/user-data';
import type { Vehicle } from '../../core/records/vehicle';
import { codeOf, reasonFor } from '../../core/requests/outcome';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { SavedVehicles } from '../../core/user/saved-vehicles';
import { openConfirmDialog } from '../dialogs/confirm-dialog-content.component';
import type { ErrorRecord } from '../errors/error-record';
import { ErrorComponent } from '../errors/error.component';
import { dialogHolder } from '../modal/hold-dialog';
import { VidadiModalService } from '../modal/vidadi-modal.service';
import { contactDisplayName } from '../pipes/contact-display-name.pipe';
import { VehicleDisplayPipe } from '../pipes/vehicle-display.pipe';
import { SnackBarService } from '../snack-bar/snack-bar.service';
import { FullPageSpinnerComponent } from '../spinners/full-page-spinner.component';
import { VidadiSubheaderComponent } from '../widgets/vidadi-subheader.component';
import { EmployeeFieldComponent } from './employee-field.component';
import { LicenseLookupComponent } from './license-lookup.component';
import { lookupTypeFor } from './lookup-type';
import { MileageFieldComponent, UNUSUAL_MILEAGE, unusualMileageText } from './mileage-field.component';
import { VinLookupComponent } from './vin-lookup.component';
import { YearMakeModelSelectorComponent } from './year-make-model-selector.component';

const COMPONENT = 'fleet-add-vehicle';

/** The form that adds a vehicle to a fleet and gives it to an employee. Its host has the buttons. */
@Component({
  selector: 'app-fleet-add-vehicle',
  imports: [
    EmployeeFieldComponent,
    ErrorComponent,
    FullPageSpinnerComponent,
    LicenseLookupComponent,
    MileageFieldComponent,
    VehicleDisplayPipe,
    VidadiSubheaderComponent,
    VinLookupComponent,
    YearMakeModelSelectorComponent,
  ],
  templateUrl: './fleet-add-vehicle.component.html',
  host: { class: 'stack' },
})
export class FleetAddVehicleComponent {
  private readonly userService = inject(UserService);
  private readonly savedVehicles = inject(SavedVehicles);
  private readonly track = inject(EventTrackingService).replyTracker(COMPONENT);
  private readonly modal = inject(VidadiModalService);
  private readonly holdDialog = dialogHolder();
  private readonly snackBar = inject(SnackBarService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly selector = viewChild(YearMakeModelSelectorComponent);

  /** The employees of a fleet master. One of them gets the vehicle. */
  readonly minions = input<readonly UserData[]>([]);
  /** The user has pressed Enter. The host then does the same as its main button. */
  readonly submitted = output();

  /**
   * Read once, at creation. Both the `master` check and the new vehicle's `userId` rest on this
   * reading.
   */
  private readonly userAtStart = this.userService.getCurrentUserData();
  /**
   * `lookupTypeFor` calls `inject`, so it has to run while the component is being created.
   */
  protected readonly lookupType = lookupTypeFor(COMPONENT);
  protected readonly found = signal<Vehicle>({});

  /**
   * The value is text, as the input field needs it. `add` turns it into a number.
   */
  protected readonly mileage = form(signal(''), (path) => maxLength(path, 9));
  /**
   * Empty for a user who isn't a master. `assign` then has nobody to move the vehicle to, and it
   * stays with the user.
   */
  protected readonly employees = computed(() => (this.userAtStart.master ? this.minions() : []));
  /**
   * Preselects the first employee, and does so again if the list changes. With an empty list it is
   * null.
   */
  protected readonly employeeId = form(linkedSignal(() => this.employees()[0]?.id ?? null));

  protected readonly isBusy = signal(false);
  protected readonly error = signal<ErrorRecord | null>(null);
  /** The saved vehicle. It may not have been given to its employee yet. */
  readonly added = signal<Vehicle | null>(null);
  /**
   * A saved vehicle keeps the host's button enabled, so that a failed transfer can be repeated
   * whatever the selector holds by then.
   */
  readonly isReady = computed(() => !!this.added() || !!this.selector()?.isDescribed());

  /** Returns whether the vehicle is saved and belongs to its employee. Another call repeats only what has failed. */
  async save(): Promise<boolean> {
    // `isReady` doesn't consider a running request, and Enter bypasses the button, so a call
    // during a request is turned away here. Otherwise the same vehicle could be added twice.
    if (this.isBusy()) return false;
    this.error.set(null);
    const vehicle = this.added() ?? (await this.add());
    if (!vehicle || !(await this.assign(vehicle))) return false;
    this.snackBar.show('Vehicle added successfully.');
    return true;
  }

  /** After a change of the plate or the VIN, the vehicle has to be looked up again. */
  protected clearFound(): void {
    // A vehicle described without a plate or a VIN doesn't depend on a look-up, so it stays.
    const { license, vin } = this.selector()?.vehicle() ?? {};
    if (license || vin) this.found.set({});
  }

  /**
   * Returns null if the description is incomplete, the user doesn't confirm the mileage, or the
   * request fails. Only the failed request sets `error` here.
   */
  private async add(): Promise<Vehicle | null> {
    const described = this.selector()?.complete();
    if (!described) return null;
    // A typed mileage wins. An empty field gives `Number('')`, which is 0, so the described
    // mileage is used, if there is one.
    const mileage = Number(this.mileage().value()) || described.mileage;
    const vehicle: Vehicle = { ...described, userId: this.userAtStart.id, mileage };
    // The question comes before the request, so without a "Yes" nothing has been saved.
    if ((mileage ?? 0) >= UNUSUAL_MILEAGE && !(await this.confirmMileage())) return null;

    const outcome = await this.whileBusy(this.savedVehicles.add(vehicle, COMPONENT));
    const isAdded = outcome.is === 'done';
    // The method is only passed on here, not called. The request itself has gone through
    // `savedVehicles`.
    this.track(isAdded, this.userService.addVehicle, vehicle, codeOf(outcome));
    if (isAdded) this.added.set(outcome.answer);
    else {
      const otherwise = { message: 'We had trouble adding the vehicle. Please try again.' };
      this.fail(reasonFor(outcome, otherwise).message);
    }
    // Still null after a failure, because `save` calls this method only while `added` is null.
    return this.added();
  }

  /**
   * Returns true if nothing is left to do, which includes the case that no employee is chosen.
   */
  private async assign(vehicle: Vehicle): Promise<boolean> {
    const employee = this.employees().find(({ id }) => id === this.employeeId().value());
    if (!employee) return true;
    const to = { userId: employee.id ?? 0 };
    // Used only for tracking. For vehicle 9 and employee 7 it is `{ userId: 7, vehicleIds: [9] }`.
    const body = { ...to, vehicleIds: [vehicle.id ?? 0] };
    const outcome = await this.whileBusy(this.savedVehicles.move([vehicle], to, COMPONENT));
    const isMoved = outcome.is === 'done';
    this.track(isMoved, this.userService.transferVehicle, body, codeOf(outcome));
    if (isMoved) return true;
    this.fail(
      `The vehicle was added, but we had trouble assigning it to ${contactDisplayName(employee)}. Please try again.`,
    );
    return false;
  }

  /** Shows an error and scrolls to it: the error stands above the form, and the pressed button below it. */
  private fail(message: string): void {
    // A request can end after the component is gone, and then there is no form to show the error
    // in.
    if (this.destroyRef.destroyed) return;
    this.error.set({ header: 'Uh oh!', message });
    // The error takes up its place only with the next render, so the scrolling waits for it. The
    // injector is passed because this code runs after an `await`, outside an injection context.
    afterNextRender({ read: () => this.element.scrollIntoView() }, { injector: this.injector });
  }

  private async confirmMileage(): Promise<boolean> {
    const question = {
      header: unusualMileageText,
      message1: 'Are you sure that the mileage is correct?',
    };
    return !!(await openConfirmDialog(this.modal, question, { primary: 'Yes', secondary: 'No' }));
  }

  /**
   * The work has already started when it arrives here, but `isBusy` is set before any other event
   * can be handled. `finally` clears it after a rejection too, or `save` would refuse all later
   * calls.
   */
  private async whileBusy<T>(work: Promise<T>): Promise<T> {
    this.isBusy.set(true);
    return this.holdDialog(() => work.finally(() => this.isBusy.set(false)));
  }
}
