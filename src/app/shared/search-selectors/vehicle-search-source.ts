/*
 * Supplies a search selector with the user's vehicles. The list is computed from the `user`
 * signal, so the entries follow when that signal changes.
 */
import { computed, inject, Service } from '@angular/core';
import { isInPlate, Vehicle } from '../../core/records/vehicle';
import { UserService } from '../../core/user/user.service';
import { vehicleDisplay } from '../pipes/vehicle-display.pipe';
import { SearchDataSource, SearchItem } from './search-data-source';

@Service()
export class VehicleSearchSource extends SearchDataSource<Vehicle> {
  private readonly user = inject(UserService).user;
  protected readonly records = computed(() => this.user().vehicles);

  displayValue(vehicle: Vehicle): string {
    return vehicleDisplay(vehicle, true);
  }

  /**
   * Widens the inherited match by the license plate, so a vehicle can be listed although its
   * displayed name lacks the typed text.
   */
  protected override isWanted(item: SearchItem<Vehicle>, wanted: string): boolean {
    return super.isWanted(item, wanted) || isInPlate(wanted, item.value.license);
  }
}
