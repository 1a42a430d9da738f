import { Injectable, Pipe, PipeTransform } from '@angular/core';
import type { Vehicle } from '../../core/records/vehicle';
import { isEmpty, isNotEmpty } from '../../core/utilities/emptiness';

type VehicleName = Pick<Vehicle, 'year' | 'make' | 'model' | 'trim' | 'license' | 'label'>;

/** A vehicle, or a record that carries its vehicle's fields under longer names, as jobs do. */
export interface NamesVehicle extends VehicleName {
  readonly vehicleYear?: Vehicle['year'];
  readonly vehicleMake?: string;
  readonly vehicleModel?: string;
  readonly vehicleTrim?: string;
  readonly vehicleLicense?: string;
  readonly vehicleLabel?: string;
}

/** "Work truck - 2015 Ford F150 XL - ABC123" */
export function vehicleDisplay(record: NamesVehicle | null | undefined, withLabel = false): string {
  if (!record) return '';
  // The entry that drop-downs put before the saved vehicles.
  if (record.make === '0' && record.model === '0') return '+ Add Vehicle';

  const { year, make, model, trim, license, label } = vehicleName(record);
  if (isEmpty(make) || isEmpty(model)) return '';
  const name = [year, make, model, trim].filter(isNotEmpty).join(' ');
  return [withLabel && label, name, license].filter(isNotEmpty).join(' - ');
}

function vehicleName(record: NamesVehicle): VehicleName {
  if (isNotEmpty(record.make) && isNotEmpty(record.model)) return record;
  return {
    year: record.vehicleYear,
    make: record.vehicleMake,
    model: record.vehicleModel,
    trim: record.vehicleTrim,
    license: record.vehicleLicense,
    label: record.vehicleLabel,
  };
}

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'vehicleDisplay' })
export class VehicleDisplayPipe implements PipeTransform {
  /** No line begins with a dash. */
  transform(record: NamesVehicle | null | undefined, withLabel = false): string {
    return vehicleDisplay(record, withLabel).replaceAll(' - ', '\u00a0- ');
  }
}
