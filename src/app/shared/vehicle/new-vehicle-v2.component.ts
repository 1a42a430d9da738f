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
  model,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { RouterLink } from '@angular/router';
import { faArrowRight } from '@fortawesome/free-solid-svg-icons/faArrowRight';
import { isSameCar, marksOf, saidAbout, SaidAboutCars, withSaid } from '../../core/records/same-car';
import type { UserData } from '../../core/records/user-data';
import type { Vehicle } from '../../core/records/vehicle';
import { answerOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { RoleService } from '../../core/session/role.service';
import { UserService } from '../../core/user/user.service';
import type { ErrorRecord } from '../errors/error-record';
import { ErrorComponent } from '../errors/error.component';
import { fullName } from '../pipes/full-name.pipe';
import { VehicleDisplayPipe } from '../pipes/vehicle-display.pipe';
import { FullPageSpinnerComponent } from '../spinners/full-page-spinner.component';
import { IconComponent } from '../widgets/icon.component';
import { emptyIdentifier, IdentifierFormComponent } from './identifier-form.component';
import { lookupTypeFor } from './lookup-type';
import { VehicleDetailsFormComponent } from './vehicle-details-form.component';
import { FoundVehicle, VehicleIdentifier, VehicleLookupService } from './vehicle-lookup.service';
import { vehicleHint, vehicleNotFound } from './vehicle-not-found';
import { YearMakeModelSelectorComponent } from './year-make-model-selector.component';

const COMPONENT = 'new-vehicle-v2';

/** The pages between which this component changes. */
type Page =
  | 'vehicle_select'
  | 'vehicle_contact'
  | 'vehicle_reactivate'
  | 'vehicle_reactivate_and_reassign'
  | 'vehicle_active'
  | 'vehicle_verify'
  | 'vehicle_final';

/** The result: either a new vehicle, which still has to be saved, or a vehicle that the user already has. */
export interface ChosenVehicle {
  readonly vehicle: Vehicle;
  readonly isNew: boolean;
}

/**
 * Finds a vehicle by its plate or VIN, or lets the user describe it by year, make and model. Its host has the buttons,
 * which call `next` and `back`.
 */
@Component({
  selector: 'app-new-vehicle-v2',
  imports: [
    ErrorComponent,
    FullPageSpinnerComponent,
    IconComponent,
    IdentifierFormComponent,
    RouterLink,
    VehicleDetailsFormComponent,
    VehicleDisplayPipe,
    YearMakeModelSelectorComponent,
  ],
  templateUrl: './new-vehicle-v2.component.html',
  styleUrl: './new-vehicle-v2.component.scss',
  host: { class: 'stack' },
})
export class NewVehicleV2Component {
  private readonly userService = inject(UserService);
  private readonly vehicleLookup = inject(VehicleLookupService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly identifier = viewChild(IdentifierFormComponent);
  private readonly manualSelector = viewChild<YearMakeModelSelectorComponent>('manual');
  private readonly verifier = viewChild<YearMakeModelSelectorComponent>('verifier');
  private readonly details = viewChild.required(VehicleDetailsFormComponent);

  /** What is already known about the vehicle. */
  readonly data = input<Vehicle>({});
  /** The plate or VIN to look up. A host can store it to show it again. */
  readonly entered = model(emptyIdentifier(inject(UserService).getCurrentUserData()));
  /** What the user has said about transmission and drivetrain. The look-up can only guess these. */
  readonly saidAboutCars = model<SaidAboutCars>({});
  readonly hideInfoText = input(false);
  readonly showPhoneOnError = input(false);
  /** True if the host will book services for the vehicle. */
  readonly intentToBookServices = input(false);
  /** Covers the page with a spinner while this component is busy. Only for hosts without a spinner of their own. */
  readonly showSpinner = input(false);
  /** The user has pressed Enter. The host then does the same as its button for the next page. */
  readonly submitted = output();

  protected readonly signedIn = inject(AuthService).loggedIn();
  protected readonly userAtStart = this.userService.getCurrentUserData();
  private readonly role = inject(RoleService).role;

  protected readonly page = signal<Page>('vehicle_select');
  /** A vehicle is being looked up or saved. */
  readonly busy = signal(false);
  protected readonly selectorType = linkedSignal<'lookup' | 'manual'>(() => {
    const { year, make, model } = this.data();
    return year || make || model ? 'manual' : 'lookup';
  });
  protected readonly lookupType = lookupTypeFor(COMPONENT);
  protected readonly vehicle = linkedSignal(() => this.data());
  /** The error of the open page. It disappears when the user tries something else. */
  protected readonly error = linkedSignal<unknown, ErrorRecord | null>({
    source: () => [this.page(), this.selectorType(), this.lookupType.current()],
    computation: () => null,
  });
  /** The people to whom a fleet's user can give the vehicle, beginning with the user. */
  protected readonly employees = signal<readonly UserData[]>([]);
  /** The name of the colleague who has the vehicle now, or of the user. */
  protected readonly assignee = computed(() => {
    const { userId } = this.vehicle();
    const holder = [this.userAtStart, ...this.employees()].find(({ id }) => !!id && id === Number(userId));
    return holder ? fullName(holder) : '';
  });

  /** A plate or a VIN that has not been looked up yet, or null. */
  private readonly typed = computed<VehicleIdentifier | null>(() => {
    if (this.page() !== 'vehicle_select' || this.selectorType() !== 'lookup') return null;
    const { plate, vin } = this.entered();
    const typed = this.lookupType.current() === 'license' ? plate : { vin };
    return marksOf(typed).length > 0 && !isSameCar(this.data(), typed) ? typed : null;
  });
  /** The vehicle as the user has described it so far. */
  readonly draft = computed<Vehicle>(() => {
    const typed = this.typed();
    if (typed) return typed;
    const selector = this.manualSelector() ?? this.verifier();
    return { ...(selector?.vehicle() ?? this.vehicle()), mileage: this.details().mileage() };
  });
  /** The vehicle is known, and only the details are missing. */
  readonly isIdentified = computed(() => this.page() === 'vehicle_final');
  /** The vehicle belongs to a colleague, so the user can only go back. */
  readonly isRefused = computed(() => this.page() === 'vehicle_contact');
  /** The text of the host's main button. */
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

  protected readonly icons = { bulk: faArrowRight };

  constructor() {
    if (this.signedIn && this.userAtStart.fleet && !this.userAtStart.organizationId)
      void this.loadEmployees();
  }

  /** Goes on to the next page. Returns the vehicle once it is complete, and null before that. */
  async next(): Promise<ChosenVehicle | null> {
    return this.busy() ? null : this.whileBusy(this.leavePage());
  }

  /** Disables all buttons until the work is done. */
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
      case 'vehicle_final': {
        const vehicle = await this.details().complete(this.vehicle());
        return vehicle && { vehicle, isNew: true };
      }
    }
  }

  /** Goes one page back. Returns false on the first page. */
  back(): boolean {
    const page = this.page();
    if (page === 'vehicle_select') return false;
    const isVerified = page === 'vehicle_final' && this.selectorType() === 'lookup';
    // The user may enter another vehicle now, so nothing of this one stays.
    if (page !== 'vehicle_final') this.vehicle.set(this.data());
    this.open(isVerified ? 'vehicle_verify' : 'vehicle_select');
    return true;
  }

  protected switchSelectorType(type: 'lookup' | 'manual'): void {
    this.selectorType.set(type);
    // The fields above this choice may have disappeared, so that the choice is now outside the window.
    const scroll = () => this.element.querySelector('input:checked')?.scrollIntoView({ block: 'nearest' });
    afterNextRender({ read: scroll }, { injector: this.injector });
  }

  protected answerDrive(answer: Vehicle): void {
    this.saidAboutCars.update((cars) => withSaid(cars, this.vehicle(), answer));
  }

  private async lookUp(): Promise<null> {
    const identifier = this.identifier()?.complete();
    if (!identifier) return null;
    this.error.set(null);
    const found = await this.vehicleLookup.lookUp(identifier);
    if (this.destroyRef.destroyed) return null;
    if (!found) {
      this.fail(vehicleNotFound);
      return null;
    }
    const vehicle = { ...identifier, ...found.vehicle };
    // The look-up of a new car knows no mileage, but the user may have entered it before.
    const entered = isSameCar(this.vehicle(), vehicle) ? this.details().mileage() : 0;
    const mileage = vehicle.mileage || entered || undefined;
    this.vehicle.set({ ...vehicle, ...saidAbout(this.saidAboutCars(), vehicle), mileage });
    this.open(this.pageFor(found));
    return null;
  }

  private pageFor({ owner, vehicle }: FoundVehicle): Page {
    if (owner === 'nobody') return 'vehicle_verify';
    if (owner === 'user') return vehicle.inactive ? 'vehicle_reactivate' : 'vehicle_active';
    if (!this.userAtStart.master || !vehicle.inactive) return 'vehicle_contact';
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
    const userId = isReassigned ? this.userAtStart.id : this.vehicle().userId;
    const vehicle = { ...this.vehicle(), inactive: false, userId };
    const isMoved = !isReassigned || (await this.vehicleLookup.transfer(vehicle.id ?? 0, userId ?? 0));
    if (isMoved && (await this.vehicleLookup.reactivate(vehicle))) return { vehicle, isNew: false };
    this.fail({
      header: `Bummer! We couldn't ${isMoved ? 'reactivate' : 'transfer'} your vehicle.`,
      message: vehicleHint,
    });
    return null;
  }

  private open(page: Page): void {
    this.page.set(page);
    this.showTop();
    // The pressed button stays in its place, and now comes after the new fields.
    afterNextRender(() => this.focusTop(), { injector: this.injector });
  }

  private fail(error: ErrorRecord): void {
    this.error.set(error);
    this.showTop();
  }

  /**
   * Scrolls to the beginning of the open page. The window may still show the place where the button of a longer page
   * was.
   */
  private showTop(): void {
    if (this.destroyRef.destroyed) return;
    const scroll = () => {
      // The first call scrolls a dialog. The second one shows the heading of a page, which stands above this component.
      this.element.scrollIntoView();
      scrollTo(0, 0);
    };
    afterNextRender({ read: scroll }, { injector: this.injector });
  }

  /** Moves the focus to the heading or, if the page has none, to its first element. */
  private focusTop(): void {
    const shown = (selector: string) =>
      this.element.querySelector<HTMLElement>(`:is(${selector}):not([hidden] *)`);
    const top = shown('h2') ?? shown('.card, .ways');
    if (!top) return;
    top.tabIndex = -1;
    top.focus({ preventScroll: true });
  }

  private async loadEmployees(): Promise<void> {
    this.employees.set([this.userAtStart]);
    const { organizationId, regionId, hubId } = this.role()?.orgContext ?? {};
    const { id, master, masterUserId } = this.userAtStart;
    const scope = this.role()
      ? { organizationId, regionId, hubId }
      : { masterUserId: master ? id : masterUserId };
    const reply = await answerOf(this.userService.findUsers(scope, COMPONENT));
    const others = (reply?.users ?? []).filter((other) => other.id !== id);
    this.employees.set([this.userAtStart, ...others]);
  }
}
