import {
  booleanAttribute,
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  resource,
  signal,
  untracked,
} from '@angular/core';
import { form, FormField, required } from '@angular/forms/signals';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatOption, MatSelect } from '@angular/material/select';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { SELECT_LISTS } from '../../core/constants/select-lists';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import type { Vehicle } from '../../core/records/vehicle';
import { replyOf } from '../../core/requests/reply-of';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { ErrorMatCardComponent } from '../errors/error-mat-card.component';
import type { ErrorRecord } from '../errors/error-record';

const COMPONENT = 'YearMakeModelSelectorComponent';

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

/** Describes a vehicle by hand, one choice after the other. Each choice takes those along that hung on the former. */
@Component({
  selector: 'app-year-make-model-selector',
  imports: [ErrorMatCardComponent, FormField, MatError, MatFormField, MatLabel, MatOption, MatSelect],
  templateUrl: './year-make-model-selector.component.html',
  host: { class: 'stack' },
})
export class YearMakeModelSelectorComponent {
  private readonly userService = inject(UserService);
  private readonly eventTrackingService = inject(EventTrackingService);

  /** The vehicle to begin with. It may know its make and model by name only. */
  readonly data = input<Vehicle>({});
  readonly hideInfoText = input(false, { transform: booleanAttribute });
  readonly showPhoneOnError = input(false);

  private readonly choice = linkedSignal(() => choiceOf(this.data()));
  protected readonly choiceForm = form(this.choice, (path) => {
    required(path.year);
    required(path.makeId);
    required(path.modelId);
  });
  protected readonly error = signal<ErrorRecord | null>(null);

  protected readonly makes = resource({
    loader: async () => (await replyOf(this.userService.getVehicleMakes({}, 'year-make-model'))).makes ?? [],
  });
  protected readonly models = resource({
    params: () => {
      const { year, makeId } = this.choice();
      return year && makeId ? `${year} ${makeId}` : undefined;
    },
    loader: ({ params }) => this.loadModels(...(params.split(' ').map(Number) as [number, number])),
    defaultValue: [],
  });
  protected readonly engines = resource({
    params: () => {
      const { year, makeId, modelId, trimId } = this.choice();
      return trimId ? [year, makeId, modelId, trimId].join(' ') : undefined;
    },
    loader: ({ params }) =>
      this.loadEngines(...(params.split(' ').map(Number) as [number, number, number, number])),
    defaultValue: [],
  });

  private readonly make = computed(() => byId(this.makes.value(), this.choice().makeId));
  private readonly model = computed(() => this.models.value().find(({ id }) => id === this.choice().modelId));
  protected readonly trims = computed(() => this.model()?.subModels ?? []);
  protected readonly showOptionalFields = computed(() => !!this.make() && !!this.model());

  protected readonly years = SELECT_LISTS.vehicleYears;
  protected readonly transmissions = SELECT_LISTS.vehicleTransmission;
  protected readonly drivetrains = SELECT_LISTS.drivetrainList;

  constructor() {
    // Look-ups and links may know names only.
    effect(() => {
      const makeId = this.makes.value()?.find(isNamed(this.data().make))?.id;
      if (makeId && !untracked(this.choice).makeId) this.change({ makeId });
    });
    effect(() => {
      const modelId = this.models.value().findLast(isNamed(this.data().model))?.id;
      const { makeId, modelId: chosen } = untracked(this.choice);
      const isSameMake = isNamed(untracked(this.data).make)(untracked(this.make) ?? { id: 0, name: '' });
      if (modelId && makeId && !chosen && isSameMake) this.change({ modelId });
    });
  }

  /** The described vehicle, or null when year, make or model is missing: then the fields say so. */
  complete(): Vehicle | null {
    const { year, makeId, modelId, trimId, engineId, transmission, drivetrain } = this.choice();
    const [make, model] = [this.make(), this.model()];
    if (!year || !make || !model) {
      this.choiceForm().markAsTouched();
      this.choiceForm().errorSummary()[0]?.fieldTree().focusBoundControl();
      return null;
    }
    const trim = byId(this.trims(), trimId);
    const engine = byId(this.engines.value(), engineId);
    const { trimId: _, trim: __, engineId: ___, engine: ____, ...known } = this.data();
    return {
      ...known,
      year,
      makeId: makeId ?? undefined,
      make: make.name,
      modelId: modelId ?? undefined,
      model: model.name,
      ...(trim && { trimId: trim.id, trim: trim.name }),
      ...(engine && { engineId: engine.id, engine: engine.name }),
      transmission: transmission ?? undefined,
      drivetrain: drivetrain ?? undefined,
    };
  }

  protected changeMake(): void {
    this.change({ modelId: null, trimId: null, engineId: null });
  }

  protected changeModel(): void {
    this.change({ trimId: null, engineId: null });
  }

  protected changeTrim(): void {
    this.change({ engineId: null });
    this.eventTrackingService.trackClickEvent(COMPONENT, 'click', USER_EVENT_TYPE.SELECT_VEHICLE_TRIM);
  }

  private change(fields: Partial<Choice>): void {
    this.choice.update((choice) => ({ ...choice, ...fields }));
  }

  private async loadModels(year: number, makeId: number) {
    this.error.set(null);
    const query = { year, makeId };
    const { responseCode, models } = await replyOf(this.userService.getVehicleModels(query));
    const [path, eventType] = ['/user/getvehiclemodels', USER_EVENT_TYPE.LOOKUP_VEHICLE_MODELS] as const;
    if (responseCode === RESPONSE_CODE.SUCCESS && models) {
      this.eventTrackingService.trackSuccessEvent(COMPONENT, 'success', eventType, path, query, responseCode);
      return models;
    }
    const label = 'error - no models for make and year';
    this.eventTrackingService.trackErrorEvent(COMPONENT, label, eventType, path, query, responseCode);
    this.error.set(
      responseCode
        ? { header: 'Oops!', message: "It appears there aren't any vehicles for this make and year." }
        : { header: 'Uh oh!', message: 'Something went wrong. Please try again!' },
    );
    return [];
  }

  private async loadEngines(year: number, makeId: number, modelId: number, subModelId: number) {
    this.error.set(null);
    const query = { year, makeId, modelId, subModelId };
    const { responseCode, engines = [] } = await replyOf(this.userService.getVehicleEngines(query));
    const [path, eventType] = ['/user/getvehicleengines', USER_EVENT_TYPE.LOOKUP_VEHICLE_ENGINES] as const;
    if (responseCode === RESPONSE_CODE.SUCCESS) {
      this.eventTrackingService.trackSuccessEvent(COMPONENT, 'success', eventType, path, query, responseCode);
      return engines;
    }
    this.eventTrackingService.trackErrorEvent(COMPONENT, 'error', eventType, path, query, responseCode);
    const message = 'We were unable to retrieve any engines for that selection.';
    this.error.set({ header: 'Bummer!', message });
    return [];
  }
}

function byId<T extends Named>(list: readonly T[] | undefined, id: number | null): T | undefined {
  return list?.find((entry) => entry.id === id);
}
