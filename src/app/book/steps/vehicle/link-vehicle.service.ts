import { inject, Service, signal } from '@angular/core';
import { RESPONSE_CODE } from '../../../core/constants/response-code';
import { isSameCar } from '../../../core/records/same-car';
import type { Vehicle } from '../../../core/records/vehicle';
import { replyOf } from '../../../core/requests/reply-of';
import { AuthService } from '../../../core/session/auth.service';
import { SavedVehicles } from '../../../core/user/saved-vehicles';
import { UserService } from '../../../core/user/user.service';
import { LatestQuestion } from '../../../core/utilities/latest-question';
import { consoleLog } from '../../../platform/log';
import { JobRequestService } from '../../cart/job-request.service';

/** Finds the vehicle that a link names, saves it when it is new, and puts it into the cart. */
@Service()
export class LinkVehicleService {
  private readonly authService = inject(AuthService);
  private readonly userService = inject(UserService);
  private readonly savedVehicles = inject(SavedVehicles);
  private readonly cart = inject(JobRequestService);
  private readonly question = new LatestQuestion();

  /** The booking may have begun by now. */
  readonly isLookingUp = signal(false);

  /** Puts the found vehicle into the cart, unless the customer has put another one there in the meantime. */
  async choose(found: Promise<Vehicle | undefined>): Promise<void> {
    const { vehicle: former } = this.cart.jobRequest();
    const isLatest = this.question.ask();
    this.isLookingUp.set(true);
    const vehicle = await found.catch(consoleLog);
    if (!isLatest()) return;
    if (vehicle && this.cart.jobRequest().vehicle === former) this.cart.setVehicle(vehicle);
    this.isLookingUp.set(false);
  }

  /**
   * Returns the customer's own vehicle with this VIN. If there is none, it looks the vehicle up and saves it in the
   * garage.
   */
  async ownVehicle(vin: string, component: string): Promise<Vehicle | undefined> {
    const { id: userId, vehicles } = this.userService.user();
    const owned = vehicles?.findLast((vehicle) => isSameCar(vehicle, { vin }));
    if (owned) return owned;
    const stillOpen = this.authService.watchSession();
    const found = await this.lookUp({ vin }, component);
    // Another tab may have signed in somebody else, whose garage must not get the vehicle.
    if (!found || !stillOpen()) return undefined;
    const outcome = await this.savedVehicles.add({ ...found, userId }, component);
    return outcome.is === 'done' ? outcome.answer : undefined;
  }

  /** Looks up the vehicle of a visitor by its VIN, or by its plate and state, and saves it. */
  async visitorsVehicle(wanted: Vehicle, component: string): Promise<Vehicle | undefined> {
    const found = await this.lookUp(wanted, component);
    if (!found) return undefined;
    const { responseCode, vehicle } = await replyOf(this.userService.newVehicle(found, component));
    return responseCode === RESPONSE_CODE.SUCCESS ? vehicle : undefined;
  }

  private async lookUp(wanted: Vehicle, component: string): Promise<Vehicle | undefined> {
    return (await replyOf(this.userService.lookupVehicle(wanted, component))).vehicle;
  }
}
