import {
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import { SELECT_LISTS } from '../../core/constants/select-lists';
import type { Vehicle } from '../../core/records/vehicle';
import { answerOf } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';
import { SnackBarService } from '../../shared/snack-bar/snack-bar.service';
import { YearMakeModelSelectorComponent } from '../../shared/vehicle/year-make-model-selector.component';
import { mileageFrom } from '../vehicles/records/vehicle-mileage';
import { BulkVehicleRow, isComplete, vehicleOf } from './bulk-vehicle-row';
import { BulkVehicleService } from './bulk-vehicle.service';

const COMPONENT = 'vehicle-selector-table';

/** Corrects one vehicle of an upload. What is entered counts at once. */
@Component({
  selector: 'app-row-editor',
  imports: [MatButton, YearMakeModelSelectorComponent],
  templateUrl: './row-editor.component.html',
  styleUrl: './row-editor.component.scss',
})
export class RowEditorComponent {
  private readonly bulkVehicles = inject(BulkVehicleService);
  private readonly userService = inject(UserService);
  private readonly snackBar = inject(SnackBarService);
  private readonly selector = viewChild(YearMakeModelSelectorComponent);

  readonly row = input.required<BulkVehicleRow>();

  protected readonly vehicle = computed(() => vehicleOf(this.row()));
  private readonly verdict = computed(() => this.row().verdict);
  protected readonly hasFailed = computed(() => this.verdict() === 'failed');
  /** Vehicles of the account keep what they are; of one that wasn't found it is asked for when a look-up won't do. */
  protected readonly isDescribing = linkedSignal(() => this.verdict() === 'new');
  /** What the choices begin with. They go on from there by themselves. */
  protected readonly described = linkedSignal<boolean, Vehicle>({
    source: this.isDescribing,
    computation: () => untracked(this.vehicle),
  });
  protected readonly busy = signal(false);
  protected readonly states = SELECT_LISTS.states;

  protected enter(changes: Vehicle): void {
    this.bulkVehicles.edit(this.row(), changes);
  }

  protected enterMileage(text: string): void {
    this.enter({ mileage: mileageFrom(text) ?? undefined });
  }

  /** A choice that isn't finished leaves the vehicle without a model, which holds up the upload. */
  protected describe(vehicle: Vehicle | null): void {
    const { year, makeId, make, modelId, model, trimId, trim, engineId, engine, transmission, drivetrain } =
      vehicle ?? {};
    const rest = { trimId, trim, engineId, engine, transmission, drivetrain };
    this.enter(vehicle ? { year, makeId, make, modelId, model, ...rest } : { modelId: undefined, model: '' });
  }

  protected done(): void {
    const row = this.row();
    if (!isComplete(row)) {
      this.isDescribing.set(true);
      this.selector()?.complete();
      return;
    }
    // The VIN that nobody knows is not sent along.
    const repaired = this.hasFailed() && {
      verdict: 'new' as const,
      repaired: true,
      edits: { ...row.edits, vin: undefined },
    };
    this.bulkVehicles.change(row, { editing: false, ...repaired });
    if (repaired) this.snackBar.show(`${row.submittedVehicle.vin ?? 'The vehicle'} is ready to submit`);
  }

  /** By VIN, else by plate. */
  protected async retryLookup(): Promise<void> {
    const { vin, license, state } = this.vehicle();
    if (!vin && !(license && state))
      return this.snackBar.show('Enter a VIN, or a license plate and its state.');
    this.busy.set(true);
    let found = vin ? await this.lookUp({ vin }) : null;
    if (found) this.take(found, `VIN Lookup successful for ${found.vin}`);
    else if (license) {
      if (vin) this.snackBar.show(`Trying License Lookup with ${state ?? ''}-${license}`);
      found = await this.lookUp({ license, state });
      if (found) this.take(found, `VIN: ${found.vin} is ready to submit`);
    }
    this.busy.set(false);
    if (!found) this.snackBar.show('We could not find this vehicle. You can describe it by hand.');
  }

  private async lookUp(identifier: Vehicle): Promise<Vehicle | undefined> {
    const reply = await answerOf(this.userService.lookupVehicle(identifier, COMPONENT));
    return reply?.vehicle;
  }

  private take({ id: _, ...vehicle }: Vehicle, message: string): void {
    const row = this.row();
    const { label, mileage } = row.edits ?? {};
    this.bulkVehicles.change(row, {
      retrievedVehicle: vehicle,
      verdict: 'new',
      repaired: true,
      editing: false,
      edits: { ...(label !== undefined && { label }), ...(mileage && { mileage }) },
    });
    this.snackBar.show(message);
  }
}
