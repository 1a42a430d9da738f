import { inject, Service } from '@angular/core';
import type { Vehicle } from '../../core/records/vehicle';
import { done, Outcome } from '../../core/requests/outcome';
import { UserService } from '../../core/user/user.service';
import { SavedVehicles } from '../../core/user/saved-vehicles';
import { MileageUpdateService } from './mileage-update.service';
import type { ChosenVehicle } from './new-vehicle-v2.component';

/** Saves vehicles for the signed-in user. */
@Service()
export class GarageService {
  private readonly userService = inject(UserService);
  private readonly mileageUpdate = inject(MileageUpdateService);
  private readonly savedVehicles = inject(SavedVehicles);

  /** Saves the vehicle if it is new. Returns the saved record. */
  async save({ vehicle, isNew }: ChosenVehicle, component: string): Promise<Outcome<Vehicle>> {
    const outcome = isNew ? await this.savedVehicles.add(vehicle, component) : done(vehicle);
    if (outcome.is !== 'done') return outcome;
    this.userService.showVehicle(outcome.answer);
    // The customer has just entered the mileage, so the client doesn't ask for it again.
    if (isNew && vehicle.mileage) this.mileageUpdate.done();
    return outcome;
  }
}
