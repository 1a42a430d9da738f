import { computed, inject, Injectable, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { BehaviorSubject, combineLatest, distinctUntilChanged, of, switchMap, tap } from 'rxjs';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import type { UserData } from '../../core/records/user-data';
import type { Vehicle } from '../../core/records/vehicle';
import { codeOf, done, failed, Outcome, reasonFor } from '../../core/requests/outcome';
import { answerOf, replyOf } from '../../core/requests/reply-of';
import { withPatience } from '../../platform/patience';
import { AuthService } from '../../core/session/auth.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { SavedVehicles } from '../../core/user/saved-vehicles';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { removedVehicle } from '../../shared/errors/removed-vehicle';
import type { ChosenVehicle } from '../../shared/vehicle/new-vehicle-v2.component';

const COMPONENT = 'car';

const notRemoved: ErrorRecord = {
  header: 'Uh oh!',
  message: 'We had trouble removing the vehicle. Please try again.',
};

/**
 * Loads the vehicles in the garage, and adds, renames and removes them. The list follows every change of the user's
 * record.
 */
@Injectable()
export class GarageVehicles {
  private readonly userService = inject(UserService);
  private readonly savedVehicles = inject(SavedVehicles);
  private readonly authService = inject(AuthService);
  private readonly track = inject(EventTrackingService).replyTracker(COMPONENT);

  readonly user = this.userService.user;
  /** True if the employees take long to load. The master's own vehicles are shown in the meantime. */
  readonly employeesLate = signal(false);
  /** The employees of a fleet's master, with their vehicles. */
  readonly employees = signal<readonly UserData[]>([]);
  readonly employeesMissing = signal(false);
  private readonly employeeLoads = new BehaviorSubject<void>(undefined);
  readonly isLoaded = signal(false);
  private readonly userMissing = signal(false);
  /** The vehicles could not be loaded. */
  readonly isUnknown = computed(() => this.userMissing() && !this.user().id);
  /** Why a vehicle is still in the list, or no longer. */
  readonly failure = signal<ErrorRecord | null>(null);
  readonly all = computed(() => eachOnce([this.user(), ...this.employees()]));

  constructor() {
    if (!this.user().id) void this.load();
    // The stored record doesn't contain changes from other devices.
    else void answerOf(this.userService.getUser());
    const user = this.userService.getUserData().pipe(
      tap(() => this.track(true, { path: '/user/getuser', eventType: USER_EVENT_TYPE.GET_USER_DATA }, '')),
      distinctUntilChanged((one, other) => one.id === other.id && one.master === other.master),
    );
    combineLatest([user, this.employeeLoads])
      .pipe(
        switchMap(([{ master }]) => {
          if (!master) return of(null);
          const reply = replyOf(this.userService.getMinions({}, COMPONENT));
          void withPatience(reply).then((inTime) => {
            if (inTime || this.isLoaded()) return;
            this.employeesLate.set(true);
            this.isLoaded.set(true);
          });
          return reply;
        }),
        takeUntilDestroyed(),
      )
      .subscribe((reply) => {
        const isMissing = !!reply && reply.responseCode !== RESPONSE_CODE.SUCCESS;
        this.employeesLate.set(false);
        this.employeesMissing.set(isMissing);
        if (!isMissing) this.employees.set(reply?.minions ?? []);
        this.isLoaded.set(!!this.user().id);
      });
  }

  /**
   * Loads what is missing: the user's record if the page opened without it, or else the employees. If the backend
   * refuses the user, this leads to the page where they can solve that, such as the login page.
   */
  async load(): Promise<void> {
    if (this.user().id) return this.employeeLoads.next();
    this.userMissing.set(false);
    const user = await answerOf(this.userService.getUser());
    this.userMissing.set(!user?.id);
  }

  /** Adds a vehicle. Returns the record that the backend has made of it. */
  async add({ vehicle, isNew }: ChosenVehicle): Promise<Outcome<Vehicle>> {
    if (!isNew) {
      this.userService.showVehicle(vehicle);
      return done(vehicle);
    }
    const stillOpen = this.authService.watchSession();
    const outcome = await this.savedVehicles.add(vehicle, COMPONENT);
    this.track(outcome.is === 'done', this.userService.addVehicle, vehicle, codeOf(outcome));
    if (outcome.is !== 'done') return outcome;
    if (!stillOpen()) return failed();
    this.userService.showVehicle(outcome.answer);
    return outcome;
  }

  /** Saves the label of a vehicle. Returns whether that worked. */
  async rename(vehicle: Vehicle, label: string, component: string): Promise<boolean> {
    const stillOpen = this.authService.watchSession();
    const outcome = await this.userService.saveVehicle(vehicle, { label }, component);
    if (outcome.is === 'outdated') {
      this.drop(vehicle);
      this.failure.set({ header: 'Uh oh!', message: removedVehicle.one });
    }
    if (outcome.is === 'done' && stillOpen()) this.showVehicle(outcome.answer);
    return outcome.is === 'done';
  }

  /** Removes a vehicle. Returns why it is still there, or null if it is gone. */
  async remove(vehicle: Vehicle): Promise<ErrorRecord | null> {
    const stillOpen = this.authService.watchSession();
    const body = { vehicleId: vehicle.id ?? 0 };
    const outcome = await this.savedVehicles.remove(body);
    const isRemoved = outcome.is === 'done';
    const asked = { path: 'user/removevehicle', eventType: USER_EVENT_TYPE.REMOVE_VEHICLE };
    this.track(isRemoved, asked, body, codeOf(outcome));
    if (isRemoved) {
      if (stillOpen()) this.drop(vehicle);
      return null;
    }
    if (outcome.is !== 'failed' || !outcome.code) return reasonFor(outcome, notRemoved);
    const { code, message } = outcome;
    return code === RESPONSE_CODE.CANT_REMOVE && message ? { header: 'Uh oh!', message } : {};
  }

  private showVehicle(vehicle: Vehicle): void {
    if (this.isOwn(vehicle)) return this.userService.showVehicle(vehicle);
    this.changeEmployees((all) => all.map((one) => (one.id === vehicle.id ? vehicle : one)));
  }

  private drop(vehicle: Vehicle): void {
    this.userService.hideVehicle(vehicle.id ?? 0);
    // Colleagues may share it.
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

/** Returns the vehicles of these users. A vehicle that colleagues share is listed only once. */
function eachOnce(owners: readonly UserData[]): readonly Vehicle[] {
  const seen = new Set<number | undefined>();
  return owners.flatMap((owner) => owner.vehicles ?? []).filter(({ id }) => !seen.has(id) && seen.add(id));
}
