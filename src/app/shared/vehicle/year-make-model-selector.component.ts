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
  signal,
  untracked,
} from '@angular/core';
import { form, FormField, required } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { MatOption, MatSelect } from '@angular/material/select';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { SELECT_LISTS } from '../../core/constants/select-lists';
import { USER_EVENT_TYPE, UserEventType } from '../../core/constants/user-event-type';
import type { Vehicle } from '../../core/records/vehicle';
import { replyOf } from '../../core/requests/reply-of';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { ErrorMatCardComponent } from '../errors/error-mat-card.component';
import type { ErrorRecord } from '../errors/error-record';
import { VidadiSpinnerComponent } from '../spinners/vidadi-spinner.component';

interface Choice {
  readonly year: number | null;
  readonly makeId: number | null;
  readonly modelId: number | null;
  readonly trimId: number | null;
  readonly engineId: number | null;
  readonly transmission: number | null;
  readonly drivetrain: number | null;
}

interface Named {
  readonly id: number;
  readonly name: string;
}

const choiceOf = (vehicle: Vehicle): Choice => ({
  year: parseInt(String(vehicle.year)) || null,
  makeId: vehicle.makeId || null,
  modelId: vehicle.modelId || null,
  trimId: vehicle.trimId || null,
  engineId: vehicle.engineId || null,
  transmission: vehicle.transmission || null,
  drivetrain: vehicle.drivetrain || null,
});

const isNamed =
  (name: string | undefined) =>
  (entry: Named): boolean =>
    !!name && entry.name.toLowerCase() === name.toLowerCase();

/** Each of these hangs on those before it. */
const order = ['year', 'makeId', 'modelId', 'trimId', 'engineId'] as const;

const ofModel: Partial<Choice> = { trimId: null, engineId: null };
/** What goes with the former choice. */
const dependents: Partial<Record<keyof Choice, Partial<Choice>>> = {
  year: { modelId: null, ...ofModel },
  makeId: { modelId: null, ...ofModel },
  modelId: ofModel,
  trimId: { engineId: null },
};

const eventTypes: Readonly<Record<keyof Choice, UserEventType>> = {
  year: USER_EVENT_TYPE.SELECT_VEHICLE_YEAR,
  makeId: USER_EVENT_TYPE.SELECT_VEHICLE_MAKE,
  modelId: USER_EVENT_TYPE.SELECT_VEHICLE_MODEL,
  trimId: USER_EVENT_TYPE.SELECT_VEHICLE_TRIM,
  engineId: USER_EVENT_TYPE.SELECT_VEHICLE_ENGINE,
  transmission: USER_EVENT_TYPE.SELECT_VEHICLE_TRANSMISSION,
  drivetrain: USER_EVENT_TYPE.SELECT_VEHICLE_DRIVETRAIN,
};

const failure: ErrorRecord = { header: 'Uh oh!', message: 'Something went wrong. Please try again!' };

/** Describes a vehicle by hand, one choice after the other. */
@Component({
  selector: 'app-year-make-model-selector',
  imports: [
    ErrorMatCardComponent,
    FormField,
    MatButton,
    MatError,
    MatFormField,
    MatInput,
    MatLabel,
    MatOption,
    MatSelect,
    VidadiSpinnerComponent,
  ],
  templateUrl: './year-make-model-selector.component.html',
  styles: `
    p {
      grid-column: 1 / -1;
      margin: 0;
    }
  `,
  host: { class: 'stack' },
})
export class YearMakeModelSelectorComponent {
  private readonly userService = inject(UserService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  /** The vehicle to begin with. It may know its make and model by name only. */
  readonly data = input<Vehicle>({});
  readonly hideInfoText = input(false, { transform: booleanAttribute });
  readonly showPhoneOnError = input(false);
  /** In the fleets' dialog another model is another vehicle, without the former's plate; every choice is recorded. */
  readonly forFleets = input(false, { transform: booleanAttribute });
  /** Where there is one trim or engine only, nobody is asked for it. */
  readonly takesDefaults = input(false, { transform: booleanAttribute });
  /** How the log names a host of its own kind. */
  readonly logName = input('');
  /** For hosts that follow each choice: the vehicle, or null while year, make or model is missing. */
  readonly described = output<Vehicle | null>();

  /** What `data` says, with the ids that belong to its names. */
  private readonly known = linkedSignal(() => choiceOf(this.data()));
  private readonly choice = linkedSignal(() => this.known());
  private readonly isCorrected = linkedSignal({ source: this.data, computation: () => false });
  protected readonly choiceForm = form(this.choice, (path) => {
    required(path.year);
    required(path.makeId);
    required(path.modelId);
  });
  private readonly listError = signal<ErrorRecord | null>(null);

  protected readonly makes = resource({
    loader: () => this.loadMakes(),
  });
  private readonly hasNoMakes = computed(() => !this.makes.isLoading() && !this.makes.value()?.length);
  protected readonly error = computed(() => (this.hasNoMakes() ? failure : this.listError()));
  protected readonly canRetry = computed(() => this.error() === failure);
  protected readonly models = resource({
    params: () => {
      const { year, makeId } = this.choice();
      return year && makeId ? `${year} ${makeId}` : undefined;
    },
    loader: ({ params, abortSignal }) => this.loadModels(numbersIn(params), abortSignal),
    defaultValue: [],
  });
  protected readonly engines = resource({
    params: () => {
      const { year, makeId, modelId, trimId } = this.choice();
      return trimId ? [year, makeId, modelId, trimId].join(' ') : undefined;
    },
    loader: ({ params, abortSignal }) => this.loadEngines(numbersIn(params), abortSignal),
    defaultValue: [],
  });

  // A look-up may know what a list lacks. It stands there only beside what it belongs to.
  protected readonly makeList = computed(() =>
    withKnown(this.makes.value() ?? [], this.data().makeId, this.data().make),
  );
  protected readonly modelList = computed(() => {
    const { modelId, model } = this.data();
    return this.isStill('makeId') ? withKnown(this.models.value(), modelId, model) : this.models.value();
  });
  protected readonly trimList = computed(() => {
    const trims = this.models.value().find(({ id }) => id === this.choice().modelId)?.subModels ?? [];
    return this.isStill('modelId') ? withKnown(trims, this.data().trimId, this.data().trim) : trims;
  });
  protected readonly engineList = computed(() => {
    const { engineId, engine } = this.data();
    return this.isStill('trimId') ? withKnown(this.engines.value(), engineId, engine) : this.engines.value();
  });
  private readonly make = computed(() => byId(this.makeList(), this.choice().makeId));
  private readonly model = computed(() => byId(this.modelList(), this.choice().modelId));

  /** The lists for what is known already are on their way. */
  protected readonly isFilling = computed(() => {
    const isLoading = [this.makes, this.models, this.engines].some((list) => list.isLoading());
    return isLoading && !!this.data().make && !this.isCorrected();
  });
  /** Year, make and model are there, which is enough. */
  readonly isDescribed = computed(() => !!this.choice().year && !!this.make() && !!this.model());

  private readonly component = computed(
    () =>
      this.logName() ||
      (this.forFleets() ? 'MakeModelYearSelectorComponent' : 'YearMakeModelSelectorComponent'),
  );
  protected readonly years = SELECT_LISTS.vehicleYears;
  protected readonly transmissions = SELECT_LISTS.vehicleTransmission;
  protected readonly drivetrains = SELECT_LISTS.drivetrainList;

  constructor() {
    // Look-ups and links may know names only.
    effect(() => {
      const makeId = this.makes.value()?.find(isNamed(this.data().make))?.id;
      if (makeId && !untracked(this.known).makeId) this.known.update((known) => ({ ...known, makeId }));
    });
    effect(() => {
      const modelId = this.models.value().findLast(isNamed(this.data().model))?.id;
      if (modelId && !untracked(this.known).modelId && untracked(() => this.isStill('makeId')))
        this.known.update((known) => ({ ...known, modelId }));
    });
    effect(() => {
      const engineId = this.takesDefaults() ? onlyId(this.engines.value()) : null;
      if (engineId && !untracked(this.choice).engineId) untracked(() => this.choose({ engineId }));
    });
  }

  /** The described vehicle, or null when year, make or model is missing: then the fields say so. */
  complete(): Vehicle | null {
    const vehicle = this.describe();
    if (vehicle) return vehicle;
    this.choiceForm().markAsTouched();
    this.choiceForm().errorSummary()[0]?.fieldTree().focusBoundControl();
    return null;
  }

  private describe(): Vehicle | null {
    const { year, trimId, engineId, transmission, drivetrain } = this.choice();
    const [make, model] = [this.make(), this.model()];
    if (!year || !make || !model) return null;
    const known = this.data();
    return {
      ...((this.isStill('modelId') || !this.forFleets()) && known),
      year,
      makeId: make.id,
      make: make.name,
      modelId: model.id,
      model: model.name,
      trimId: trimId ?? undefined,
      trim: this.isStill('trimId') ? known.trim : byId(this.trimList(), trimId)?.name,
      engineId: engineId ?? undefined,
      engine: this.isStill('engineId') ? known.engine : byId(this.engineList(), engineId)?.name,
      transmission: transmission ?? undefined,
      drivetrain: drivetrain ?? undefined,
    };
  }

  /** Asks again for the list that did not come. */
  protected retry(): void {
    if (this.hasNoMakes()) this.makes.reload();
    else this.models.reload();
  }

  protected changed(field: keyof Choice): void {
    this.isCorrected.set(true);
    this.choice.update((choice) => ({ ...choice, ...dependents[field] }));
    this.choose(field === 'modelId' && this.takesDefaults() ? { trimId: onlyId(this.trimList()) } : {});
    if (this.forFleets() || field === 'trimId')
      this.eventTrackingService.trackClickEvent(this.component(), 'click', eventTypes[field]);
    // A model brings further fields.
    const scroll = () => this.element.scrollIntoView({ behavior: 'smooth', block: 'nearest' });
    if (field === 'modelId') afterNextRender({ read: scroll }, { injector: this.injector });
  }

  private choose(choice: Partial<Choice>): void {
    this.choice.update((current) => ({ ...current, ...choice }));
    this.described.emit(this.describe());
  }

  /** Nothing was corrected, from the year down to this choice. */
  private isStill(last: (typeof order)[number]): boolean {
    const [choice, known] = [this.choice(), this.known()];
    return order.slice(0, order.indexOf(last) + 1).every((field) => choice[field] === known[field]);
  }

  private async loadMakes(): Promise<readonly Named[]> {
    const { makes } = await replyOf(this.userService.getVehicleMakes({}, 'year-make-model'));
    return makes ?? [];
  }

  private async loadModels([year, makeId]: readonly number[], overtaken: AbortSignal) {
    this.listError.set(null);
    const query = { year, makeId };
    const { responseCode, models } = await replyOf(this.userService.getVehicleModels(query));
    if (overtaken.aborted) return [];
    const [path, eventType] = ['/user/getvehiclemodels', USER_EVENT_TYPE.LOOKUP_VEHICLE_MODELS] as const;
    if (responseCode === RESPONSE_CODE.SUCCESS && models) {
      this.eventTrackingService.trackSuccessEvent(
        this.component(),
        'success',
        eventType,
        path,
        query,
        responseCode,
      );
      return models;
    }
    const label = 'error - no models for make and year';
    this.eventTrackingService.trackErrorEvent(this.component(), label, eventType, path, query, responseCode);
    this.listError.set(
      responseCode
        ? { header: 'Oops!', message: "It appears there aren't any vehicles for this make and year." }
        : failure,
    );
    return [];
  }

  private async loadEngines([year, makeId, modelId, subModelId]: readonly number[], overtaken: AbortSignal) {
    this.listError.set(null);
    const query = { year, makeId, modelId, subModelId };
    const { responseCode, engines = [] } = await replyOf(this.userService.getVehicleEngines(query));
    if (overtaken.aborted) return [];
    const [path, eventType] = ['/user/getvehicleengines', USER_EVENT_TYPE.LOOKUP_VEHICLE_ENGINES] as const;
    if (responseCode === RESPONSE_CODE.SUCCESS) {
      this.eventTrackingService.trackSuccessEvent(
        this.component(),
        'success',
        eventType,
        path,
        query,
        responseCode,
      );
      return engines;
    }
    this.eventTrackingService.trackErrorEvent(
      this.component(),
      'error',
      eventType,
      path,
      query,
      responseCode,
    );
    const message = 'We were unable to retrieve any engines for that selection.';
    this.listError.set({ header: 'Bummer!', message });
    return [];
  }
}

const numbersIn = (text: string) => text.split(' ').map(Number);

function byId<T extends Named>(list: readonly T[] | undefined, id: number | null): T | undefined {
  return list?.find((entry) => entry.id === id);
}

const onlyId = (list: readonly Named[]) => (list.length === 1 ? list[0].id : null);

function withKnown(list: readonly Named[], id?: number, name?: string): readonly Named[] {
  return id && name && !byId(list, id) ? [...list, { id, name }] : list;
}
