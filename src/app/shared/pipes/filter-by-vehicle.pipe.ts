import { Injectable, Pipe, PipeTransform } from '@angular/core';
import { filterById } from './filter-by-id';

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'filterByVehicle' })
export class FilterByVehiclePipe implements PipeTransform {
  /** The jobs or job requests of a vehicle, or all of them when none is chosen. */
  transform<Item extends { readonly vehicleId?: number }>(
    list: readonly Item[] | null | undefined,
    vehicleId: number | string | null | undefined,
  ): readonly Item[] {
    return filterById(list, 'vehicleId', vehicleId);
  }
}
