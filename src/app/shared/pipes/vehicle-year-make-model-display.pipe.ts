/*
 * Names a vehicle by the first complete set of year, make and model.
 */
import { Injectable, Pipe, PipeTransform } from '@angular/core';
import { isNotEmpty } from '../../core/utilities/emptiness';
import type { NamesVehicle } from './vehicle-display.pipe';

/** Returns "2015 Ford F150", or an empty text if a part of it is unknown. */
export function vehicleYearMakeModelDisplay(record: NamesVehicle | null | undefined): string {
  // The two sets are never mixed: a record with its own make and model but only a vehicleYear is
  // named by its longer fields, if all three are there.
  const names = [
    [record?.year, record?.make, record?.model],
    [record?.vehicleYear, record?.vehicleMake, record?.vehicleModel],
  ];
  return names.find((name) => name.every(isNotEmpty))?.join(' ') ?? '';
}

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'vehicleYearMakeModelDisplay' })
export class VehicleYearMakeModelDisplayPipe implements PipeTransform {
  readonly transform = vehicleYearMakeModelDisplay;
}
