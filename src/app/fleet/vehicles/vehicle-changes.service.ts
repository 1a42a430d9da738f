import { inject, Service } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import type { OrgScope } from '../../core/records/org-scope';
import type { Vehicle } from '../../core/records/vehicle';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { VehicleErrands } from '../../core/user/vehicle-errands';
import { FleetService } from '../fleet.service';

const COMPONENT = 'vehicle-manager';

/** Whom, or which hub of an organisation, vehicles are given to. */
export interface Destination extends OrgScope {
  /** 0 for nobody in particular. */
  readonly userId: number;
}

export interface Removal {
  readonly vehicle: Vehicle;
  readonly isRemoved: boolean;
  /** Why it was refused, for the customer to read. */
  readonly message?: string;
}

/**
 * Changes the vehicles of a fleet. When no answer comes, or one that leaves it open, each operation looks what became
 * of the change before it answers.
 */
@Service()
export class VehicleChangesService {
  private readonly userService = inject(UserService);
  private readonly vehicleErrands = inject(VehicleErrands);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly fleetService = inject(FleetService);
  /** How many vehicles are being saved. */
  private underWay = 0;
  /** What has been saved while others still are: the lists of a large fleet change once for all of them. */
  private saved: readonly Vehicle[] = [];

  /** Answers the vehicle as it is kept, or null. */
  async save(
    vehicle: Vehicle,
    change: Pick<Vehicle, 'label' | 'mileage'>,
    component = COMPONENT,
  ): Promise<Vehicle | null> {
    this.underWay++;
    const reply = await this.userService.saveVehicle(vehicle, change, component);
    this.underWay--;
    const saved = reply.responseCode === RESPONSE_CODE.SUCCESS && reply.vehicle;
    if (saved) this.saved = [...this.saved, saved];
    if (this.underWay === 0) {
      this.fleetService.keepVehicles(this.saved);
      this.saved = [];
    }
    return saved || null;
  }

  async remove(vehicles: readonly Vehicle[]): Promise<readonly Removal[]> {
    const removals = await Promise.all(
      vehicles.map(async (vehicle): Promise<Removal> => {
        const { responseCode, message } = await this.vehicleErrands.remove({ vehicleId: vehicle.id ?? 0 });
        return { vehicle, isRemoved: responseCode === RESPONSE_CODE.SUCCESS, message };
      }),
    );
    this.fleetService.dropVehicles(removals.flatMap(({ vehicle, isRemoved }) => (isRemoved ? vehicle : [])));
    return removals;
  }

  async move(vehicles: readonly Vehicle[], to: Destination, component: string): Promise<boolean> {
    const { responseCode } = await this.vehicleErrands.move(vehicles, to, component);
    return responseCode === RESPONSE_CODE.SUCCESS;
  }

  /** Answers the new vehicle, or null. `known` are those that the fleet had before. */
  async add(vehicle: Vehicle, known: readonly Vehicle[]): Promise<Vehicle | null> {
    const { userId, organizationId, regionId, hubId } = vehicle;
    const owner = organizationId ? { organizationId, regionId, hubId } : { userId };
    const { responseCode, ...reply } = await this.vehicleErrands.add(vehicle, COMPONENT, known, owner);
    const request = [this.userService.addVehicle, vehicle, responseCode] as const;
    if (responseCode === RESPONSE_CODE.SUCCESS) {
      this.eventTrackingService.trackSuccessEvent(COMPONENT, 'success', ...request);
      return { ...vehicle, ...reply.vehicle, id: reply.vehicleId };
    }
    this.eventTrackingService.trackErrorEvent(COMPONENT, 'error', ...request);
    return null;
  }

  /** Hands a new vehicle to the employee for whom it was added. */
  async give({ organizationId, regionId, hubId, ...vehicle }: Vehicle, userId: number): Promise<boolean> {
    const to = { userId, organizationId, regionId, hubId };
    if (!(await this.move([vehicle], to, COMPONENT))) return false;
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
