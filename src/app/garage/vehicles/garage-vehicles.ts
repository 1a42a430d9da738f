import { computed, inject, Injectable, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { of, switchMap } from 'rxjs';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import type { UserData } from '../../core/records/user-data';
import type { Vehicle } from '../../core/records/vehicle';
import { reasonFor } from '../../core/requests/errands';
import { replyOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { VehicleErrands } from '../../core/user/vehicle-errands';
import type { ErrorRecord } from '../../shared/errors/error-record';
import type { ChosenVehicle } from '../../shared/vehicle/new-vehicle-v2.component';

const COMPONENT = 'car';

const notRemoved: ErrorRecord = {
  header: 'Uh oh!',
  message: 'We had trouble removing the vehicle. Please try again.',
};

/** What stands in the garage. It follows the user's record, whoever changes that. */
@Injectable()
export class GarageVehicles {
  private readonly userService = inject(UserService);
  private readonly vehicleErrands = inject(VehicleErrands);
  private readonly authService = inject(AuthService);
  private readonly track = inject(EventTrackingService).replyTracker(COMPONENT);

  readonly user = toSignal(this.userService.getUserData(), { requireSync: true });
  /** Those of a fleet's master, with their vehicles. */
  readonly employees = signal<readonly UserData[]>([]);
  readonly employeesMissing = signal(false);
  readonly isLoaded = signal(false);
  readonly all = computed(() => eachOnce([this.user(), ...this.employees()]));

  constructor() {
    this.userService
      .getUserData()
      .pipe(
        switchMap(({ master }) => {
          this.track(true, { path: '/user/getuser', eventType: USER_EVENT_TYPE.GET_USER_DATA }, '');
          return master ? replyOf(this.userService.getMinions({}, COMPONENT)) : of(null);
        }),
        takeUntilDestroyed(),
      )
      .subscribe((reply) => {
        const isMissing = !!reply && reply.responseCode !== RESPONSE_CODE.SUCCESS;
        this.employeesMissing.set(isMissing);
        if (!isMissing) this.employees.set(reply?.minions ?? []);
        this.isLoaded.set(true);
      });
  }

  /** Answers the vehicle as it is kept, or null when it could not be saved. */
  async add({ vehicle, isNew }: ChosenVehicle): Promise<Vehicle | null> {
    if (!isNew) {
      this.userService.keepVehicle(vehicle);
      return vehicle;
    }
    const stillOpen = this.authService.watchSession();
    const reply = await this.vehicleErrands.add(vehicle, COMPONENT);
    const isAdded = reply.responseCode === RESPONSE_CODE.SUCCESS;
    this.track(isAdded, this.userService.addVehicle, vehicle, reply.responseCode);
    if (!isAdded || !stillOpen()) return null;
    const added = reply.vehicle ?? { ...vehicle, id: reply.vehicleId };
    this.userService.keepVehicle(added);
    return added;
  }

  /** Answers whether the label is saved. */
  async rename(vehicle: Vehicle, label: string, component: string): Promise<boolean> {
    const stillOpen = this.authService.watchSession();
    const reply = await this.userService.saveVehicle(vehicle, { label }, component);
    const isSaved = reply.responseCode === RESPONSE_CODE.SUCCESS;
    if (!isSaved || !reply.vehicle || !stillOpen()) return isSaved;
    // Another tab may have removed it.
    if (reply.vehicle.inactive) this.drop(vehicle);
    else this.keep(reply.vehicle);
    return isSaved;
  }

  /** Answers why the vehicle is still there, or null when it is gone. */
  async remove(vehicle: Vehicle): Promise<ErrorRecord | null> {
    const stillOpen = this.authService.watchSession();
    const body = { vehicleId: vehicle.id ?? 0 };
    const reply = await this.vehicleErrands.remove(body);
    const { responseCode, message } = reply;
    const isRemoved = responseCode === RESPONSE_CODE.SUCCESS;
    const asked = { path: 'user/removevehicle', eventType: USER_EVENT_TYPE.REMOVE_VEHICLE };
    this.track(isRemoved, asked, body, responseCode);
    if (isRemoved) {
      if (stillOpen()) this.drop(vehicle);
      return null;
    }
    if (!responseCode) return reasonFor(reply, notRemoved);
    return responseCode === RESPONSE_CODE.CANT_REMOVE && message ? { header: 'Uh oh!', message } : {};
  }

  private keep(vehicle: Vehicle): void {
    if (this.isOwn(vehicle)) return this.userService.keepVehicle(vehicle);
    this.changeEmployees((all) => all.map((one) => (one.id === vehicle.id ? vehicle : one)));
  }

  private drop(vehicle: Vehicle): void {
    if (this.isOwn(vehicle)) return this.userService.dropVehicle(vehicle.id ?? 0);
    this.changeEmployees((all) => all.filter(({ id }) => id !== vehicle.id));
  }

  private isOwn(vehicle: Vehicle): boolean {
    return !!this.user().vehicles?.some(({ id }) => id === vehicle.id);
  }

  private changeEmployees(change: (vehicles: readonly Vehicle[]) => readonly Vehicle[]): void {
    this.employees.update((all) =>
      all.map((employee) => ({ ...employee, vehicles: change(employee.vehicles ?? []) })),
    );
  }
}

/** Colleagues may share a vehicle. It stands where it comes first. */
function eachOnce(owners: readonly UserData[]): readonly Vehicle[] {
  const seen = new Set<number | undefined>();
  return owners.flatMap((owner) => owner.vehicles ?? []).filter(({ id }) => !seen.has(id) && seen.add(id));
}
