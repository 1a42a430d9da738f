/*
 * Offers a search list over the customer's vehicles and an edit field for the mileage of the
 * chosen one. The typed text filters prepared entries, and a choice is written to `data`, from
 * which the shown name, the editable mileage and its lower limit are derived. A save goes through
 * `updateMileage`, which shares one running request among its callers, and its result flows back
 * into `data`. While a changed mileage is still unsaved, the component also registers a save
 * function with `MileageUpdateService`, so that code outside of it can trigger the same save.
 */
import {
  afterNextRender,
  booleanAttribute,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  model,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { form, FormField, min, required } from '@angular/forms/signals';
import { MatAutocomplete, MatAutocompleteTrigger } from '@angular/material/autocomplete';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatError, MatFormField, MatLabel, MatPrefix, MatSuffix } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { MatOption } from '@angular/material/select';
import { faFloppyDisk } from '@fortawesome/free-solid-svg-icons/faFloppyDisk';
import { faMagnifyingGlass } from '@fortawesome/free-solid-svg-icons/faMagnifyingGlass';
import { faPen } from '@fortawesome/free-solid-svg-icons/faPen';
import { faXmark } from '@fortawesome/free-solid-svg-icons/faXmark';
import { isInPlate, Vehicle } from '../../core/records/vehicle';
import { codeOf, reasonFor } from '../../core/requests/outcome';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { removedVehicle } from '../errors/removed-vehicle';
import { HideSuggestionsDirective } from '../forms/hide-suggestions.directive';
import { vehicleDisplay } from '../pipes/vehicle-display.pipe';
import { SnackBarService } from '../snack-bar/snack-bar.service';
import { IconComponent } from '../widgets/icon.component';
import { MileageUpdateService } from './mileage-update.service';

/**
 * This name goes along with saved vehicles. Form clicks are tracked under the class name instead,
 * so the two differ.
 */
const COMPONENT = 'vehicle-selector-search';
const LONGEST_LIST = 30;

/** Lets customers find one of their vehicles, and update its mileage. */
@Component({
  selector: 'app-vehicle-selector-search',
  imports: [
    HideSuggestionsDirective,
    IconComponent,
    FormField,
    MatAutocomplete,
    MatAutocompleteTrigger,
    MatButton,
    MatError,
    MatFormField,
    MatIconButton,
    MatInput,
    MatLabel,
    MatOption,
    MatPrefix,
    MatSuffix,
  ],
  templateUrl: './vehicle-selector-search.component.html',
  styleUrl: './vehicle-selector-search.component.scss',
  host: { class: 'stack' },
})
export class VehicleSelectorSearchComponent {
  private readonly userService = inject(UserService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly snackBar = inject(SnackBarService);
  private readonly injector = inject(Injector);
  /** This element gets the focus after a choice. */
  private readonly behind = viewChild.required<ElementRef<HTMLElement>>('behind');
  protected readonly mileageUpdate = inject(MileageUpdateService);

  readonly data = model<Vehicle>({});
  readonly userVehicles = input<readonly Vehicle[]>([]);
  readonly hideMileage = input(false, { transform: booleanAttribute });
  /**
   * Emits when the customer picks the option that stands for no vehicle, which reaches `choose` as
   * null.
   */
  readonly addVehicle = output();

  /** The typed text. Null while the field shows the chosen vehicle. */
  protected readonly typed = signal<string | null>(null);
  protected readonly chosenName = computed(() => vehicleDisplay(this.data(), true));
  /**
   * The lower-case text is prepared once per list of vehicles, so that a key press only has to
   * compare.
   */
  private readonly entries = computed(() =>
    this.userVehicles().map((vehicle) => {
      const name = vehicleDisplay(vehicle, true);
      return { vehicle, name, text: name.toLowerCase() };
    }),
  );
  /**
   * An entry matches by its displayed name or its plate. While nothing is typed, null counts as an
   * empty text, which each name includes, so the whole list is found.
   */
  private readonly found = computed(() => {
    const wanted = (this.typed() ?? '').toLowerCase();
    return this.entries().filter(
      ({ text, vehicle }) => text.includes(wanted) || isInPlate(wanted, vehicle.license),
    );
  });
  /** It would take too long to draw a list of thousands. */
  protected readonly listed = computed(() => this.found().slice(0, LONGEST_LIST));
  /**
   * With 45 matches, 30 are listed and this is 15. With 30 or fewer it is 0.
   */
  protected readonly unlisted = computed(() => this.found().length - this.listed().length);

  protected readonly isEditing = signal(false);
  protected readonly isSaving = signal(false);
  /**
   * The save that is running, or null between saves.
   */
  private saving: Promise<boolean> | null = null;
  /**
   * An editable copy of the mileage. Whenever `data` gets another object, the copy starts again
   * from it and typed input is dropped. A missing mileage becomes null, which `required` rejects.
   */
  private readonly mileage = linkedSignal(() => ({ mileage: this.data().mileage ?? null }));
  protected readonly leastMileage = computed(() => this.data().mileage ?? 0);
  protected readonly mileageForm = form(this.mileage, (path) => {
    required(path.mileage);
    // The limit is passed as a signal, so it follows the chosen vehicle. From 52,000 miles, 52,000
    // is still valid and 51,999 is not.
    min(path.mileage, this.leastMileage);
  });

  protected readonly mileageError = computed(() =>
    this.mileage().mileage === null
      ? 'Mileage is required'
      : `Mileage should not be less than ${this.leastMileage()}.`,
  );
  /**
   * Whether there is a mileage worth saving: the field is in use, and its value is neither empty,
   * 0 nor the one the vehicle has already. `isSaving` is part of it because `saveMileage` ends the
   * editing before the request is answered.
   */
  private readonly isTyped = computed(() => {
    const { mileage } = this.mileage();
    return (
      (this.isEditing() || this.isSaving() || this.mileageUpdate.isPending()) &&
      !!mileage &&
      mileage !== this.data().mileage
    );
  });

  protected readonly icons = { search: faMagnifyingGlass, edit: faPen, save: faFloppyDisk, clear: faXmark };

  constructor() {
    // Created once per component, because the cleanup below recognizes its own registration by
    // comparing this very function.
    const save = async () => {
      const isSaved = await this.updateMileage();
      // A customer who has read why the mileage was not saved can continue without it.
      this.isEditing.set(false);
      return isSaved;
    };
    const { saveTyped } = this.mileageUpdate;
    effect((onCleanup) => {
      if (!this.isTyped()) return;
      saveTyped.set(save);
      // Runs before the effect runs again and when the component is destroyed. If another function
      // has been registered since, it stays.
      onCleanup(() => saveTyped.update((present) => (present === save ? null : present)));
    });
  }

  protected choose(vehicle: Vehicle | null): void {
    // Null stands for the wish to add a vehicle: `data` stays as it is, and the host is told.
    const applyChoice = () => {
      // When the list closes, the field gets the focus back and shows its text instead of the chosen vehicle.
      this.behind().nativeElement.focus();
      // The copy also reports a vehicle that was shown already: now it is the customer's choice.
      if (vehicle) return this.data.set({ ...vehicle });
      this.trackFormClick('newVehicle');
      this.addVehicle.emit();
    };
    // Waits for the next render, so that the focus moves after the list has closed. The injector
    // is passed because an event handler runs outside of an injection context.
    afterNextRender(applyChoice, { injector: this.injector });
  }

  /**
   * An arrow function keeps `this` when it is handed over as a value. It ignores the option it is
   * called with, since the name comes from `data`.
   */
  protected readonly displayWith = () => this.chosenName();

  protected trackFormClick(name: string): void {
    this.eventTrackingService.clickForm(name, 'VehicleSelectorSearchComponent');
  }

  askForMileage(): void {
    this.mileageForm.mileage().focusBoundControl();
  }

  /** Saves the mileage. Returns whether the vehicle has it now. If not, a message has explained why. */
  protected updateMileage(): Promise<boolean> {
    // A second call during a save gets the same promise instead of sending another request.
    // `finally` runs its callback later, after this assignment, so the field is reliably null
    // again once the save has ended, and the next call starts afresh.
    this.saving ??= this.saveMileage().finally(() => (this.saving = null));
    return this.saving;
  }

  private async saveMileage(): Promise<boolean> {
    // An invalid mileage is rejected before the editing ends, so the field stays open for a
    // correction when this is called directly.
    if (this.mileageForm().invalid()) {
      this.snackBar.show(this.mileageError());
      return false;
    }
    this.isEditing.set(false);
    this.isSaving.set(true);
    const mileage = this.mileage().mileage ?? 0;
    // Remembered before the request, since `data` may hold another vehicle by the time the answer
    // arrives.
    const former = this.data();
    const outcome = await this.userService.saveVehicle(former, { mileage }, COMPONENT);
    this.isSaving.set(false);
    // An outdated vehicle is taken out of the list rather than reported as a failed update.
    if (outcome.is === 'outdated') {
      this.userService.hideVehicle(former.id ?? 0);
      this.snackBar.show(removedVehicle.one);
      return false;
    }
    if (outcome.is !== 'done') {
      // A partial success still counts as not saved here; only the message differs.
      const isPartial = codeOf(outcome) === RESPONSE_CODE.PARTIAL_SUCCESS;
      const message = isPartial ? 'Mileage update failed' : 'Vehicle update failed';
      this.snackBar.show(reasonFor(outcome, { message }).message);
      return false;
    }
    const vehicle = outcome.answer;
    this.mileageUpdate.done();
    this.snackBar.show('Mileage updated successfully');
    this.userService.showVehicle(vehicle);
    // Another vehicle may have been chosen in the meantime.
    if (this.data().id === vehicle.id) this.data.set(vehicle);
    return true;
  }
}
