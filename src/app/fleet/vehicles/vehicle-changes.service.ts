import { inject, Service, signal } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import type { OrgScope } from '../../core/records/org-scope';
import type { Vehicle } from '../../core/records/vehicle';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { AuthService } from '../../core/session/auth.service';
import { UserService } from '../../core/user/user.service';
import { askForEach } from '../../core/requests/ask-for-each';
import { codeOf, done, failed, Outcome } from '../../core/requests/outcome';
import { SavedVehicles } from '../../core/user/saved-vehicles';
import { FleetService } from '../fleet.service';
import { Marks, withMarks } from '../list/marks';

const COMPONENT = 'vehicle-manager';

/** The employee or hub that gets the vehicles. */
export interface Destination extends OrgScope {
  /** 0 if they are not given to a particular employee. */
  readonly userId: number;
}

export interface VehicleUpdate {
  readonly vehicle: Vehicle;
  readonly change: Pick<Vehicle, 'label' | 'mileage'>;
}

export interface VehicleRemoval {
  readonly vehicle: Vehicle;
  readonly isRemoved: boolean;
  /** Why it was refused, for the customer to read. */
  readonly message?: string;
}

/**
 * Changes the vehicles of a fleet. If no clear answer comes, each operation finds out what became of the change before
 * it answers.
 */
@Service()
export class VehicleChangesService {
  private readonly userService = inject(UserService);
  private readonly authService = inject(AuthService);
  private readonly savedVehicles = inject(SavedVehicles);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly fleetService = inject(FleetService);
  /** The progress of a removal that takes long. */
  readonly progress = signal<{ readonly removed: number; readonly all: number } | null>(null);
  /** The ids of vehicles that are being removed. Those that could not be removed appear again. */
  private readonly leaving = signal<Marks>(new Set());
  /** Changes that are being saved. The lists show them at once, and the former values again if they are refused. */
  private readonly unsaved = signal<readonly VehicleUpdate[]>([]);

  /** Returns the vehicles as the lists show them: with what has just been changed, and without what is being removed. */
  asShown(vehicles: readonly Vehicle[]): readonly Vehicle[] {
    const leaving = this.leaving();
    const unsaved = this.unsaved();
    const remaining = leaving.size > 0 ? vehicles.filter(({ id = 0 }) => !leaving.has(id)) : vehicles;
    if (unsaved.length === 0) return remaining;
    return remaining.map((one) =>
      unsaved.reduce(
        (shown, { vehicle, change }) => (vehicle.id === one.id ? { ...shown, ...change } : shown),
        one,
      ),
    );
  }

  /** Returns the saved vehicle. */
  async save(vehicle: Vehicle, change: VehicleUpdate['change']): Promise<Outcome<Vehicle>> {
    const update = { vehicle, change };
    this.unsaved.update((all) => [...all, update]);
    const outcome = await this.userService.saveVehicle(vehicle, change, COMPONENT);
    if (outcome.is === 'done') this.fleetService.showVehicles([outcome.answer]);
    if (outcome.is === 'outdated') this.fleetService.hideVehicles([vehicle]);
    this.unsaved.update((all) => all.filter((one) => one !== update));
    return outcome;
  }

  /**
   * Returns the saved vehicles, if all of them were saved. The lists are updated only once, since those of a large fleet
   * take long to draw.
   */
  async saveAll(
    updates: readonly VehicleUpdate[],
    component = COMPONENT,
  ): Promise<Outcome<readonly Vehicle[]>> {
    const outcomes = await askForEach(this.authService.watchSession(), updates, ({ vehicle, change }) =>
      this.userService.saveVehicle(vehicle, change, component),
    );
    const saved = outcomes.flatMap((outcome) => (outcome.is === 'done' ? outcome.answer : []));
    this.fleetService.showVehicles(saved);
    if (saved.length === updates.length) return done(saved);
    const removed = updates.filter((_, position) => outcomes[position].is === 'outdated');
    if (removed.length === 0) return failed();
    this.fleetService.hideVehicles(removed.map(({ vehicle }) => vehicle));
    return { is: 'outdated', now: 'deleted' };
  }

  /** Returns nothing if the user's session has ended meanwhile. */
  async remove(vehicles: readonly Vehicle[]): Promise<readonly VehicleRemoval[]> {
    const stillOpen = this.authService.watchSession();
    this.leaving.update((leaving) => withMarks(leaving, vehicles, true));
    const outcomes = await askForEach(
      stillOpen,
      vehicles,
      ({ id = 0 }) => this.savedVehicles.remove({ vehicleId: id }),
      (removed) => this.progress.set({ removed, all: vehicles.length }),
    );
    this.progress.set(null);
    const removals = vehicles.map((vehicle, position): VehicleRemoval => {
      const outcome = outcomes[position];
      const message = 'message' in outcome ? outcome.message : undefined;
      return { vehicle, isRemoved: outcome.is === 'done', message };
    });
    if (stillOpen())
      this.fleetService.hideVehicles(
        removals.flatMap(({ vehicle, isRemoved }) => (isRemoved ? vehicle : [])),
      );
    this.leaving.update((leaving) => withMarks(leaving, vehicles, false));
    return stillOpen() ? removals : [];
  }

  /** Returns the new vehicle. `known` are the vehicles that the fleet had before. */
  async add(vehicle: Vehicle, known: readonly Vehicle[]): Promise<Outcome<Vehicle>> {
    const { userId, organizationId, regionId, hubId } = vehicle;
    const owner = organizationId ? { organizationId, regionId, hubId } : { userId };
    const outcome = await this.savedVehicles.add(vehicle, COMPONENT, known, owner);
    const request = [this.userService.addVehicle, vehicle, codeOf(outcome)] as const;
    if (outcome.is === 'done') this.eventTrackingService.trackSuccessEvent(COMPONENT, 'success', ...request);
    else this.eventTrackingService.trackErrorEvent(COMPONENT, 'error', ...request);
    return outcome;
  }

  /** Gives a new vehicle to its employee. */
  async give({ organizationId, regionId, hubId, ...vehicle }: Vehicle, userId: number): Promise<boolean> {
    const to = { userId, organizationId, regionId, hubId };
    if ((await this.savedVehicles.move([vehicle], to, COMPONENT)).is !== 'done') return false;
    const body = { ...to, vehicleIds: [vehicle.id] };
    this.eventTrackingService.trackSuccessEvent(
      COMPONENT,
      'success',
      this.userService.transferVehicle,
      body,
      RESPONSE_CODE.SUCCESS,
    );
    return true;
  }
}
