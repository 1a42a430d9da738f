import { inject, Service } from '@angular/core';
import type { Vehicle } from '../../core/records/vehicle';
import { UserService } from '../../core/user/user.service';
import { SavedVehicles } from '../../core/user/saved-vehicles';
import { MileageUpdateService } from './mileage-update.service';
import type { ChosenVehicle } from './new-vehicle-v2.component';

/** Puts vehicles among those of the signed-in user. */
@Service()
export class GarageService {
  private readonly userService = inject(UserService);
  private readonly mileageUpdate = inject(MileageUpdateService);
  private readonly savedVehicles = inject(SavedVehicles);

  /** Saves a new vehicle. Answers it as it is kept, or null when it could not be saved. */
  async take({ vehicle, isNew }: ChosenVehicle, component: string): Promise<Vehicle | null> {
    const saved = isNew ? await this.add(vehicle, component) : vehicle;
    if (saved) this.userService.keepVehicle(saved);
    // The customer has just said it.
    if (saved && isNew && vehicle.mileage) this.mileageUpdate.done();
    return saved ?? null;
  }

  private async add(vehicle: Vehicle, component: string): Promise<Vehicle | undefined> {
    const outcome = await this.savedVehicles.add(vehicle, component);
    return outcome.is === 'done' ? outcome.answer.vehicle : undefined;
  }
}
