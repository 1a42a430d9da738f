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
  output,
  resource,
} from '@angular/core';
import { form, FormField, required } from '@angular/forms/signals';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { MatOption, MatSelect } from '@angular/material/select';
import { faCircleCheck } from '@fortawesome/free-solid-svg-icons/faCircleCheck';
import { SELECT_LISTS } from '../../core/constants/select-lists';
import { USER_EVENT_TYPE, UserEventType } from '../../core/constants/user-event-type';
import type { Vehicle } from '../../core/records/vehicle';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { ErrorComponent } from '../errors/error.component';
import { TryAgainComponent } from '../errors/try-again.component';
import { showErrors } from '../forms/show-errors';
import { VidadiSpinnerComponent } from '../spinners/vidadi-spinner.component';
import { IconComponent } from '../widgets/icon.component';
import { DriveDetail, DriveFieldsComponent } from './drive-fields.component';
import { CatalogList, failedForNow, Model, VehicleCatalogService } from './vehicle-catalog.service';
import { afterChoice, Entry, entryOf, isRequired, Level, levels, withEntry, withOwn } from './vehicle-levels';

const years = SELECT_LISTS.vehicleYears.map(({ value, label }): Entry => ({ id: value, name: label }));
const nothingYet: CatalogList<Model> = { entries: [] };
const isSameQuery = (one?: object, other?: object) => JSON.stringify(one) === JSON.stringify(other);

const labels: Readonly<Record<Level, string>> = {
  year: 'Year',
  make: 'Make',
  model: 'Model',
  trim: 'Trim',
  engine: 'Engine',
};
const eventTypes: Readonly<Record<Level | DriveDetail, UserEventType>> = {
  year: USER_EVENT_TYPE.SELECT_VEHICLE_YEAR,
  make: USER_EVENT_TYPE.SELECT_VEHICLE_MAKE,
  model: USER_EVENT_TYPE.SELECT_VEHICLE_MODEL,
  trim: USER_EVENT_TYPE.SELECT_VEHICLE_TRIM,
  engine: USER_EVENT_TYPE.SELECT_VEHICLE_ENGINE,
  transmission: USER_EVENT_TYPE.SELECT_VEHICLE_TRANSMISSION,
  drivetrain: USER_EVENT_TYPE.SELECT_VEHICLE_DRIVETRAIN,
};

/** Lets the user describe a vehicle, with one choice after the other. */
@Component({
  selector: 'app-year-make-model-selector',
  imports: [
    DriveFieldsComponent,
    ErrorComponent,
    FormField,
    IconComponent,
    MatError,
    MatFormField,
    MatInput,
    MatLabel,
    MatOption,
    MatSelect,
    TryAgainComponent,
    VidadiSpinnerComponent,
  ],
  templateUrl: './year-make-model-selector.component.html',
  styles: `
    p {
      grid-column: 1 / -1;
      margin: 0;
    }

    .complete {
      align-self: center;
      color: var(--mat-sys-primary);
    }
  `,
  host: { class: 'stack' },
})
export class YearMakeModelSelectorComponent {
  private readonly catalog = inject(VehicleCatalogService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  /** The vehicle to begin with. Its make and model may have only names, and no ids. */
  readonly data = input<Vehicle>({});
  readonly hideInfoText = input(false, { transform: booleanAttribute });
  readonly showPhoneOnError = input(false);
  /** For the fleets' dialog: the lists appear one after the other, and every choice is recorded. */
  readonly forFleets = input(false, { transform: booleanAttribute });
  /** If there is only one trim or engine, it is chosen automatically. */
  readonly takesDefaults = input(false, { transform: booleanAttribute });
  /**
   * The names in the event log for the host, and for a request for models without an answer, if these differ from the
   * usual ones.
   */
  readonly logNames = input<{ readonly host: string; readonly noAnswer: string } | null>(null);
  /** Emits the vehicle after each choice, or null while year, make or model is missing. */
  readonly described = output<Vehicle | null>();
  /** Emits the transmission or the drivetrain that the user has just chosen. */
  readonly driveChosen = output<Vehicle>();

  /** `data` with the changes that the user has made since. Everything else depends on it. */
  readonly vehicle = linkedSignal(() => this.data());
  private readonly isCorrected = computed(() => this.vehicle() !== this.data());

  private readonly makes = resource({ loader: () => this.catalog.makes(), defaultValue: nothingYet });
  private readonly modelQuery = computed(
    () => {
      const [year, makeId] = [this.idOf('year'), this.idOf('make')];
      return year && makeId ? { year, makeId } : undefined;
    },
    { equal: isSameQuery },
  );
  private readonly models = resource({
    params: this.modelQuery,
    loader: ({ params }) => this.catalog.models(params, this.recordedFor(), this.logNames()?.noAnswer),
    defaultValue: nothingYet,
  });
  private readonly engines = resource({
    params: computed(
      () => {
        const [query, modelId, subModelId] = [this.modelQuery(), this.idOf('model'), this.idOf('trim')];
        return query && modelId && subModelId ? { ...query, modelId, subModelId } : undefined;
      },
      { equal: isSameQuery },
    ),
    loader: ({ params }) => this.catalog.engines(params, this.recordedFor()),
    defaultValue: nothingYet,
  });

  protected readonly choiceForm = form(
    linkedSignal(() => ({
      year: this.idOf('year'),
      make: this.idOf('make'),
      model: this.idOf('model'),
      trim: this.idOf('trim'),
      engine: this.idOf('engine'),
    })),
    (path) => {
      required(path.year);
      required(path.make);
      required(path.model);
    },
  );

  /** The vehicle with the ids and names of all chosen entries. Null while year, make or model is missing. */
  private readonly description = computed(() => {
    if (levels.some((level) => isRequired(level) && !this.chosen(level))) return null;
    return levels.reduce((vehicle, level) => {
      const entry = this.chosen(level);
      return entry ? withEntry(vehicle, level, entry) : vehicle;
    }, this.vehicle());
  });
  readonly isDescribed = computed(() => !!this.description());

  /** Customers see year, make and model at once. Fleets see one list after the other. */
  protected readonly shownLevels = computed(() =>
    levels.filter((level, position) =>
      isRequired(level)
        ? !this.forFleets() || this.isSettled(levels.slice(0, position))
        : this.isDescribed() && (this.takesDefaults() || this.entries(level).length > 0),
    ),
  );
  protected readonly isDriveShown = computed(
    () => this.isDescribed() && (!this.forFleets() || (!this.engines.isLoading() && this.isSettled(levels))),
  );
  protected readonly isComplete = computed(() => {
    const { transmission, drivetrain } = this.vehicle();
    return this.forFleets() && this.isDriveShown() && !!transmission && !!drivetrain;
  });

  private readonly requests = [this.makes, this.models, this.engines];
  /** True while the lists for a vehicle that is already known are being loaded. */
  protected readonly isFilling = computed(
    () => !!this.data().make && !this.isCorrected() && this.requests.some((list) => list.isLoading()),
  );
  private readonly failed = computed(() => {
    // If the engine is chosen automatically, a missing list is no error.
    const wanted = this.takesDefaults() ? [this.makes, this.models] : this.requests;
    return wanted.find((list) => !list.isLoading() && list.value().failure);
  });
  protected readonly error = computed(() => this.failed()?.value().failure);
  protected readonly canRetry = computed(() => this.error() === failedForNow);

  protected readonly isRequired = isRequired;
  protected readonly labels = labels;
  protected readonly icons = { complete: faCircleCheck };

  constructor() {
    // This is an effect, since the vehicle also changes without a press: a single engine is chosen automatically.
    effect(() => {
      const description = this.description();
      if (this.isCorrected()) this.described.emit(description);
    });
  }

  /** Returns the described vehicle. If year, make or model is missing, the fields show errors, and it returns null. */
  complete(): Vehicle | null {
    if (!this.isDescribed()) showErrors(this.choiceForm);
    return this.description();
  }

  /** The options for a level, which depend on the choices before it. */
  protected entries(level: Level): readonly Entry[] {
    return withOwn(this.vehicle(), level, this.listed(level));
  }

  protected isLoading(level: Level): boolean {
    return (level === 'make' && this.makes.isLoading()) || (level === 'model' && this.models.isLoading());
  }

  protected choose(level: Level, id: number): void {
    const entry = this.entries(level).find((one) => one.id === id);
    if (!entry) return;
    this.vehicle.update((vehicle) => afterChoice(vehicle, level, entry, this.forFleets()));
    this.record(level);
    // After the choice of a model, further fields appear.
    const scroll = () => this.element.scrollIntoView({ behavior: 'smooth', block: 'nearest' });
    if (level === 'model') afterNextRender({ read: scroll }, { injector: this.injector });
  }

  protected record(choice: Level | DriveDetail): void {
    if (this.forFleets() || choice === 'trim')
      this.eventTrackingService.trackClickEvent(this.component(), 'click', eventTypes[choice]);
  }

  protected recordDrive(detail: DriveDetail): void {
    this.record(detail);
    this.driveChosen.emit({ [detail]: this.vehicle()[detail] });
  }

  protected retry(): void {
    this.failed()?.reload();
  }

  private listed(level: Level): readonly Entry[] {
    switch (level) {
      case 'year':
        return years;
      case 'make':
        return this.makes.value().entries;
      case 'model':
        return this.models.value().entries;
      case 'trim':
        return this.models.value().entries.find(({ id }) => id === this.idOf('model'))?.subModels ?? [];
      case 'engine':
        return this.engines.value().entries;
    }
  }

  private chosen(level: Level): Entry | undefined {
    const entries = this.entries(level);
    const isGiven = this.takesDefaults() && !isRequired(level) && entries.length === 1;
    return entryOf(this.vehicle(), level, entries) ?? (isGiven ? entries[0] : undefined);
  }

  private idOf(level: Level): number | null {
    return this.chosen(level)?.id ?? null;
  }

  /** Whether each of these levels is chosen, or has nothing to choose from. */
  private isSettled(some: readonly Level[]): boolean {
    return some.every(
      (level) => !!this.chosen(level) || (!isRequired(level) && this.entries(level).length === 0),
    );
  }

  private component(): string {
    const ownName = this.forFleets() ? 'MakeModelYearSelectorComponent' : 'YearMakeModelSelectorComponent';
    return this.logNames()?.host ?? ownName;
  }

  /**
   * Returns the name under which requests are recorded. They are recorded after a choice, but not if they only complete
   * a vehicle that is already known.
   */
  private recordedFor(): string | undefined {
    return this.isCorrected() || this.forFleets() ? this.component() : undefined;
  }
}
