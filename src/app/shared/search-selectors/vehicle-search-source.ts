import { computed, inject, Service } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { Vehicle } from '../../core/records/vehicle';
import { UserService } from '../../core/user/user.service';
import { vehicleDisplay } from '../pipes/vehicle-display.pipe';
import { SearchDataSource } from './search-data-source';

@Service()
export class VehicleSearchSource extends SearchDataSource<Vehicle> {
  private readonly user = toSignal(inject(UserService).getUserData(), { requireSync: true });
  protected readonly records = computed(() => this.user().vehicles);

  displayValue(vehicle: Vehicle): string {
    return vehicleDisplay(vehicle, true);
  }
}
