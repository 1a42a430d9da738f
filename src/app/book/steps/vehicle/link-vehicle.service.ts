import { inject, Service } from '@angular/core';
import { RESPONSE_CODE } from '../../../core/constants/response-code';
import { isSameCar } from '../../../core/records/same-car';
import type { Vehicle } from '../../../core/records/vehicle';
import { replyOf } from '../../../core/requests/reply-of';
import { UserService } from '../../../core/user/user.service';

/** Finds the vehicle that a link names, and saves it when it is new. */
@Service()
export class LinkVehicleService {
  private readonly userService = inject(UserService);

  /**
   * Answers the customer's own vehicle with this VIN. If there is none, it looks the vehicle up and saves it in the
   * garage.
   */
  async ownVehicle(vin: string, component: string): Promise<Vehicle | undefined> {
    const { id: userId, vehicles } = this.userService.user();
    const owned = vehicles?.findLast((vehicle) => isSameCar(vehicle, { vin }));
    if (owned) return owned;
    const found = await this.lookUp({ vin }, component);
    return found && this.saved(this.userService.addVehicle({ ...found, userId }, component));
  }

  /** Looks up the vehicle of a visitor by its VIN, or by its plate and state, and saves it. */
  async visitorsVehicle(wanted: Vehicle, component: string): Promise<Vehicle | undefined> {
    const found = await this.lookUp(wanted, component);
    return found && this.saved(this.userService.newVehicle(found, component));
  }

  private async lookUp(wanted: Vehicle, component: string): Promise<Vehicle | undefined> {
    return (await replyOf(this.userService.lookupVehicle(wanted, component))).vehicle;
  }

  private async saved(request: ReturnType<UserService['newVehicle']>): Promise<Vehicle | undefined> {
    const { responseCode, vehicle } = await replyOf(request);
    return responseCode === RESPONSE_CODE.SUCCESS ? vehicle : undefined;
  }
}
