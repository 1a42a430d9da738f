import {
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import { SELECT_LISTS } from '../../core/constants/select-lists';
import { marksOf } from '../../core/records/same-car';
import type { Vehicle } from '../../core/records/vehicle';
import { answerOf } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';
import { SnackBarService } from '../../shared/snack-bar/snack-bar.service';
import { YearMakeModelSelectorComponent } from '../../shared/vehicle/year-make-model-selector.component';
import { TakesFocusDirective } from '../../shared/widgets/takes-focus.directive';
import { mileageFrom } from '../../core/utilities/mileage';
import { BulkVehicleRow, identifierOf, vehicleOf } from './bulk-vehicle-row';
import { BulkVehicleService } from './bulk-vehicle.service';

const COMPONENT = 'vehicle-selector-table';

/** Lets the user correct one vehicle of an upload. Each entry counts at once. */
@Component({
  selector: 'app-row-editor',
  imports: [MatButton, TakesFocusDirective, YearMakeModelSelectorComponent],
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
  /** The vehicle with what was entered last, even before the page shows it. */
  private readonly present = computed(() => vehicleOf(this.bulkVehicles.current(this.row())));
  private readonly verdict = computed(() => this.row().verdict);
  protected readonly hasFailed = computed(() => this.verdict() === 'failed');
  /**
   * Whether the lists for a description are shown. Existing vehicles can't be described anew. For a vehicle that wasn't
   * found, a description is the alternative to another look-up.
   */
  protected readonly isDescribing = linkedSignal(() => this.verdict() === 'new');
  /** The vehicle that the lists show at first. After that they have their own state. */
  protected readonly described = linkedSignal<boolean, Vehicle>({
    source: this.isDescribing,
    computation: () => untracked(this.vehicle),
  });
  /** What the user had entered when the look-up began. */
  private readonly asked = signal<Vehicle | null>(null);
  /** As soon as the user corrects the VIN or the plate, the result of the look-up no longer matters. */
  protected readonly busy = computed(() => {
    const asked = this.asked();
    return !!asked && marksOf(asked)[0] === marksOf(this.present())[0];
  });
  /** What is being typed. The look-up's result may come in the meantime. */
  protected readonly typedMileage = signal<string | null>(null);
  protected readonly states = SELECT_LISTS.states;

  constructor() {
    // Unfinished choices count as well: a vehicle without a model can't be uploaded.
    effect(() => {
      const selector = this.selector();
      if (!selector || selector.vehicle() === selector.data()) return;
      const chosen = selector.isDescribed() ? selector.complete() : selector.vehicle();
      untracked(() => this.enter(descriptionOf(chosen)));
    });
  }

  protected enter(changes: Vehicle): void {
    this.bulkVehicles.edit(this.row(), changes);
  }

  /** An invalid entry disappears, so that it doesn't look accepted. */
  protected enterMileage(text: string): void {
    this.enter({ mileage: mileageFrom(text) ?? undefined });
    this.typedMileage.set(null);
  }

  protected done(): void {
    const selector = this.selector();
    const chosen = selector?.complete();
    // The fields of the description say what is missing.
    if (selector && !chosen) return;
    if (chosen) this.enter(descriptionOf(chosen));
    if (!this.hasFailed()) return this.bulkVehicles.change(this.row(), { editing: false });
    // The VIN was not found, so it is not sent.
    const edits = { ...this.present(), vin: undefined };
    this.repair({ edits }, `${identifierOf(edits)} is ready to submit`);
  }

  /** Looks up the VIN or, without one, the plate. */
  protected async retryLookup(): Promise<void> {
    if (this.busy()) return;
    const asked = this.present();
    if (!asked.vin && !(asked.license && asked.state))
      return this.snackBar.show('Enter a VIN, or a license plate and its state.');
    this.asked.set(asked);
    const isWanted = () => this.asked() === asked && this.busy();
    const result = await this.find(asked, isWanted);
    const isOutdated = !isWanted();
    if (this.asked() === asked) this.asked.set(null);
    if (isOutdated) return;
    if (!result) return this.snackBar.show('We could not find this vehicle. You can describe it by hand.');
    const { retrievedVehicle, verdict, message } = result;
    const { label, mileage, license, state } = this.present();
    const edits = {
      ...(label && { label }),
      ...(mileage && { mileage }),
      ...(!retrievedVehicle.license && { license, state }),
    };
    this.repair({ retrievedVehicle, verdict, edits }, message);
  }

  private async find({ vin, license, state }: Vehicle, isWanted: () => boolean) {
    let found = vin ? await this.lookUp({ vin }) : undefined;
    let message = `VIN Lookup successful for ${found?.vin}`;
    if (!found && license && isWanted()) {
      if (vin) this.snackBar.show(`Trying License Lookup with ${state ?? ''}-${license}`);
      found = await this.lookUp({ license, state });
      message = `${identifierOf({ vin: found?.vin, license, state })} is ready to submit`;
    }
    if (!found) return null;
    const { id: _, ...vehicle } = found;
    const known = await this.findInAccount(vehicle.vin ? { vin: vehicle.vin } : { license, state });
    return { message, ...(known ?? ({ retrievedVehicle: vehicle, verdict: 'new' } as const)) };
  }

  /**
   * Finds out whether the account already has the vehicle, which would otherwise be added twice. The look-up of a
   * single vehicle doesn't say that.
   */
  private async findInAccount(identifier: Vehicle) {
    const reply = await answerOf(this.userService.lookupVehicles({ vehicles: [identifier] }, COMPONENT));
    const [own] = reply?.existingVehicles ?? [];
    const [other] = reply?.existingFleetVehicles ?? [];
    if (own) return { retrievedVehicle: own, verdict: 'existing' } as const;
    return other && ({ retrievedVehicle: other, verdict: 'existingFleetVehicle' } as const);
  }

  private async lookUp(identifier: Vehicle): Promise<Vehicle | undefined> {
    const reply = await answerOf(this.userService.lookupVehicle(identifier, COMPONENT));
    return reply?.vehicle;
  }

  private repair(changes: Partial<BulkVehicleRow>, message: string): void {
    if (this.bulkVehicles.repair(this.row(), changes)) this.snackBar.show(message);
  }
}

/** Returns only the fields that are chosen from lists. */
function descriptionOf(vehicle: Vehicle | null): Vehicle {
  const { year, makeId, make, modelId, model, trimId, trim, engineId, engine, transmission, drivetrain } =
    vehicle ?? {};
  return { year, makeId, make, modelId, model, trimId, trim, engineId, engine, transmission, drivetrain };
}
