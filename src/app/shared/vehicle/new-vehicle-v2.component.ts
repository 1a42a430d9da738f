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
import { toSignal } from '@angular/core/rxjs-interop';
import { disabled, form, FormField, maxLength, pattern, required, validate } from '@angular/forms/signals';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatError, MatFormField, MatHint, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { MatOption, MatSelect } from '@angular/material/select';
import { RouterLink } from '@angular/router';
import { faArrowRight, faCaretDown, faCaretUp, faCircleInfo } from '@fortawesome/free-solid-svg-icons';
import { ConstantsService } from '../../core/constants.service';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { ORGANIZATION_TYPES } from '../../core/constants/users';
import type { UserData } from '../../core/records/user-data';
import type { Vehicle } from '../../core/records/vehicle';
import { answerOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { RoleService } from '../../core/session/role.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { ErrorMatCardComponent } from '../errors/error-mat-card.component';
import type { ErrorRecord } from '../errors/error-record';
import { DigitsOnlyDirective } from '../forms/digits-only.directive';
import { DrivetrainPipe } from '../pipes/drivetrain.pipe';
import { fullName } from '../pipes/full-name.pipe';
import { TransmissionPipe } from '../pipes/transmission.pipe';
import { VehicleDisplayPipe } from '../pipes/vehicle-display.pipe';
import { FullPageSpinnerComponent } from '../spinners/full-page-spinner.component';
import { IconComponent } from '../widgets/icon.component';
import { MileageRuleService } from './mileage-rule.service';
import { Plate, PlateFieldsComponent } from './plate-fields.component';
import { FoundVehicle, VehicleIdentifier, VehicleLookupService } from './vehicle-lookup.service';
import { vehicleHint, vehicleNotFound } from './vehicle-not-found';
import { isVin } from './vin';
import { VinFieldComponent } from './vin-field.component';
import { YearMakeModelSelectorComponent } from './year-make-model-selector.component';

const COMPONENT = 'new-vehicle-v2';

/** The pages of the way to a new vehicle. */
type Page =
  | 'vehicle_select'
  | 'vehicle_contact'
  | 'vehicle_reactivate'
  | 'vehicle_reactivate_and_reassign'
  | 'vehicle_active'
  | 'vehicle_verify'
  | 'vehicle_final';

/** The vehicle that came of it: a new one, still to be saved, or one that the user has already. */
export interface ChosenVehicle {
  readonly vehicle: Vehicle;
  readonly isNew: boolean;
}

/**
 * Finds a vehicle by plate or VIN, or takes it by year, make and model. Its host has the buttons: they call `next`
 * and `back`.
 */
@Component({
  selector: 'app-new-vehicle-v2',
  imports: [
    DigitsOnlyDirective,
    DrivetrainPipe,
    ErrorMatCardComponent,
    IconComponent,
    FormField,
    FullPageSpinnerComponent,
    MatCheckbox,
    MatError,
    MatFormField,
    MatHint,
    MatInput,
    MatLabel,
    MatOption,
    MatSelect,
    PlateFieldsComponent,
    RouterLink,
    TransmissionPipe,
    VehicleDisplayPipe,
    VinFieldComponent,
    YearMakeModelSelectorComponent,
  ],
  templateUrl: './new-vehicle-v2.component.html',
  styleUrl: './new-vehicle-v2.component.scss',
  host: { class: 'stack' },
})
export class NewVehicleV2Component {
  private readonly userService = inject(UserService);
  private readonly vehicleLookup = inject(VehicleLookupService);
  private readonly mileageRule = inject(MileageRuleService);
  private readonly constantsService = inject(ConstantsService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly manualSelector = viewChild<YearMakeModelSelectorComponent>('manual');
  private readonly verifier = viewChild<YearMakeModelSelectorComponent>('verifier');

  /** What is known of the vehicle already. */
  readonly data = input<Vehicle>({});
  readonly hideInfoText = input(false);
  readonly showPhoneOnError = input(false);
  /** The host books services for the vehicle right away. */
  readonly intentToBookServices = input(false);
  /** For hosts that don't show by themselves that something is under way. */
  readonly showSpinner = input(false);
  /** Enter was pressed: the host does what its button for the next page does. */
  readonly submitted = output();

  protected readonly signedIn = inject(AuthService).loggedIn();
  protected readonly user = this.userService.getCurrentUserData();
  protected readonly role = toSignal(inject(RoleService).getUserRole(), { requireSync: true });

  protected readonly page = signal<Page>('vehicle_select');
  /** A vehicle is being looked up or saved. */
  readonly busy = signal(false);
  protected readonly selectorType = linkedSignal<'lookup' | 'manual'>(() => {
    const { year, make, model } = this.data();
    return year || make || model ? 'manual' : 'lookup';
  });
  protected readonly lookupType = signal<'license' | 'vin'>('license');
  protected readonly vehicle = linkedSignal(() => this.data());
  protected readonly error = signal<ErrorRecord | null>(null);
  protected readonly showFindVin = signal(false);
  protected readonly vinRequired = computed(() => this.constantsService.getAppConstants().vinRequired);

  protected readonly plateForm = form(
    signal<Plate>({ license: '', state: this.user.state ?? '' }),
    (path) => {
      required(path.license);
      required(path.state);
    },
  );
  protected readonly vinForm = form(signal({ vin: '', isOld: false }), (path) => {
    validate(path.vin, ({ value, valueOf }) =>
      isVin(value(), valueOf(path.isOld)) ? undefined : { kind: 'vin' },
    );
  });

  /** Whom a fleet master can give the vehicle to; the master comes first. */
  protected readonly minions = signal<readonly UserData[]>([]);
  protected readonly isMileageRequired = signal(false);
  protected readonly hasFleetFields = !!this.user.fleet || this.user.orgType === ORGANIZATION_TYPES.FLEET;
  protected readonly finalForm = form(
    signal({
      mileage: '',
      label: '',
      region: null as number | null,
      hub: null as number | null,
      minion: null as number | null,
    }),
    (path) => {
      required(path.region, { when: () => this.hasRegions() });
      required(path.hub, { when: () => this.hasRegions() });
      disabled(path.hub, { when: ({ valueOf }) => !valueOf(path.region) });
      required(path.minion, { when: () => this.minions().length > 0 });
      required(path.mileage, { when: () => this.isMileageRequired() });
      pattern(path.mileage, /^\d*$/);
      maxLength(path.mileage, 9);
    },
  );
  protected readonly regions = computed(() => this.role()?.organizationDetails?.regions ?? []);
  protected readonly hubs = computed(() => {
    const region = this.finalForm.region().value();
    return (this.role()?.organizationDetails?.hubs ?? []).filter(({ regionId }) => regionId === region);
  });
  private readonly hasRegions = computed(
    () => this.hasFleetFields && (this.user.organizationId ?? 0) > 0 && this.regions().length > 0,
  );

  /** The colleague who has the vehicle now, or the user. */
  protected readonly assignee = computed(() => {
    const { userId } = this.vehicle();
    const holder = [this.user, ...this.minions()].find(({ id }) => !!id && id === Number(userId));
    return holder ? fullName(holder) : '';
  });

  /** A colleague has the vehicle: only the way back is open. */
  readonly isRefused = computed(() => this.page() === 'vehicle_contact');
  /** What the host's main button says. */
  readonly nextText = computed(() => {
    switch (this.page()) {
      case 'vehicle_final':
        return 'Add Vehicle';
      case 'vehicle_reactivate':
      case 'vehicle_reactivate_and_reassign':
        return 'Reactivate Vehicle';
      case 'vehicle_active':
        return 'Select Vehicle';
      default:
        return 'Next';
    }
  });

  protected readonly fullName = fullName;
  protected readonly icons = {
    bulk: faArrowRight,
    open: faCaretDown,
    close: faCaretUp,
    info: faCircleInfo,
  };

  constructor() {
    if (!this.signedIn || !this.user.fleet) return;
    if (!this.user.organizationId) void this.loadMinions();
    void this.mileageRule.isWantedByPayer(COMPONENT).then((isWanted) => this.isMileageRequired.set(isWanted));
  }

  /** One page on. Answers the vehicle once there is one, and null as long as there is more to say. */
  async next(): Promise<ChosenVehicle | null> {
    return this.busy() ? null : this.whileBusy(this.leavePage());
  }

  /** Nothing can be pressed until the work is done. */
  async whileBusy<T>(work: Promise<T>): Promise<T> {
    this.busy.set(true);
    return work.finally(() => this.busy.set(false));
  }

  private async leavePage(): Promise<ChosenVehicle | null> {
    const isLookup = this.selectorType() === 'lookup';
    switch (this.page()) {
      case 'vehicle_select':
        return isLookup ? this.lookUp() : this.describe(this.manualSelector());
      case 'vehicle_verify':
        return this.describe(this.verifier());
      case 'vehicle_reactivate':
      case 'vehicle_reactivate_and_reassign':
        return this.reactivate();
      case 'vehicle_active':
        return { vehicle: this.vehicle(), isNew: false };
      case 'vehicle_contact':
        return null;
      case 'vehicle_final':
        return this.finish();
    }
  }

  /** One page back. False on the first one. */
  back(): boolean {
    const page = this.page();
    if (page === 'vehicle_select') return false;
    const isVerified = page === 'vehicle_final' && this.selectorType() === 'lookup';
    if (page === 'vehicle_verify') this.vehicle.set({});
    this.open(isVerified ? 'vehicle_verify' : 'vehicle_select');
    return true;
  }

  protected switchSelectorType(type: 'lookup' | 'manual'): void {
    this.selectorType.set(type);
    this.error.set(null);
    // The fields of the other way are gone, which may have stood above it.
    const scroll = () => this.element.querySelector('input:checked')?.scrollIntoView({ block: 'nearest' });
    afterNextRender({ read: scroll }, { injector: this.injector });
  }

  protected switchLookupType(type: 'license' | 'vin'): void {
    if (type === this.lookupType()) return;
    this.lookupType.set(type);
    this.error.set(null);
    const { SHOW_LICENSE_LOOKUP, SHOW_VIN_LOOKUP } = USER_EVENT_TYPE;
    const eventType = type === 'license' ? SHOW_LICENSE_LOOKUP : SHOW_VIN_LOOKUP;
    this.eventTrackingService.trackClickEvent(COMPONENT, 'click', eventType);
  }

  protected chooseRegion(): void {
    this.finalForm.hub().value.set(null);
  }

  protected isBeyondUsual(mileage: string): boolean {
    return Number(mileage) > 300_000;
  }

  private async lookUp(): Promise<null> {
    const identifier = this.identifier();
    if (!identifier) return null;
    this.error.set(null);
    const found = await this.vehicleLookup.lookUp(identifier);
    if (this.destroyRef.destroyed) return null;
    if (!found) {
      this.fail(vehicleNotFound);
      return null;
    }
    this.vehicle.set(found.vehicle);
    this.open(this.pageFor(found));
    return null;
  }

  private identifier(): VehicleIdentifier | null {
    const fields = this.lookupType() === 'vin' ? this.vinForm : this.plateForm;
    if (fields().invalid()) {
      fields().markAsTouched();
      fields().errorSummary()[0]?.fieldTree().focusBoundControl();
      return null;
    }
    return this.lookupType() === 'vin' ? { vin: this.vinForm.vin().value() } : this.plateForm().value();
  }

  private pageFor({ owner, vehicle }: FoundVehicle): Page {
    if (owner === 'nobody') return 'vehicle_verify';
    if (owner === 'user') return vehicle.inactive ? 'vehicle_reactivate' : 'vehicle_active';
    if (!this.user.master || !vehicle.inactive) return 'vehicle_contact';
    return this.intentToBookServices() ? 'vehicle_reactivate_and_reassign' : 'vehicle_reactivate';
  }

  private describe(selector?: YearMakeModelSelectorComponent): null {
    const vehicle = selector?.complete();
    if (!vehicle) return null;
    this.vehicle.set(vehicle);
    this.open('vehicle_final');
    return null;
  }

  private async reactivate(): Promise<ChosenVehicle | null> {
    const isReassigned = this.page() === 'vehicle_reactivate_and_reassign';
    const userId = isReassigned ? this.user.id : this.vehicle().userId;
    const vehicle = { ...this.vehicle(), inactive: false, userId };
    const isMoved = !isReassigned || (await this.vehicleLookup.transfer(vehicle.id ?? 0, userId ?? 0));
    if (isMoved && (await this.vehicleLookup.reactivate(vehicle))) return { vehicle, isNew: false };
    this.fail({
      header: `Bummer! We couldn't ${isMoved ? 'reactivate' : 'transfer'} your vehicle.`,
      message: vehicleHint,
    });
    return null;
  }

  private finish(): ChosenVehicle | null {
    if (this.finalForm().invalid()) {
      this.finalForm().markAsTouched();
      this.finalForm().errorSummary()[0]?.fieldTree().focusBoundControl();
      return null;
    }
    const { mileage, label, region, hub, minion } = this.finalForm().value();
    const organizationId = this.role()?.organizationDetails?.organization?.id ?? 0;
    const vehicle: Vehicle = {
      ...this.vehicle(),
      mileage: Number(mileage),
      userId: minion ?? this.user.id,
      ...(this.user.fleet && { label }),
      ...(this.role() && { organizationId, regionId: region ?? 0, hubId: hub ?? 0 }),
    };
    return { vehicle, isNew: true };
  }

  private open(page: Page): void {
    this.error.set(null);
    this.page.set(page);
    this.showTop();
  }

  private fail(error: ErrorRecord): void {
    this.error.set(error);
    this.showTop();
  }

  /** The window may still be where the button of a longer page was. */
  private showTop(): void {
    if (this.destroyRef.destroyed) return;
    const scroll = () => {
      // In a dialog, and in a page, whose heading stands above.
      this.element.scrollIntoView();
      scrollTo(0, 0);
    };
    afterNextRender({ read: scroll }, { injector: this.injector });
  }

  private async loadMinions(): Promise<void> {
    this.minions.set([this.user]);
    const { organizationId, regionId, hubId } = this.role()?.orgContext ?? {};
    const { id, master, masterUserId } = this.user;
    const scope = this.role()
      ? { organizationId, regionId, hubId }
      : { masterUserId: master ? id : masterUserId };
    const reply = await answerOf(this.userService.findUsers(scope, COMPONENT));
    const others = (reply?.users ?? []).filter((other) => other.id !== id);
    this.minions.set([this.user, ...others]);
  }
}
