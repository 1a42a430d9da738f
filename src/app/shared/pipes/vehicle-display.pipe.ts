import { Injectable, Pipe, PipeTransform } from '@angular/core';
import type { Vehicle } from '../../core/records/vehicle';
import { isEmpty, isNotEmpty } from '../../core/utilities/emptiness';

type VehicleName = Pick<Vehicle, 'year' | 'make' | 'model' | 'trim' | 'license' | 'label'>;

/** A vehicle, or a record such as a job, which has the fields of its vehicle under longer names. */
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
  // This is the entry that drop-down lists show before the saved vehicles.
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
  /** The text never breaks before a dash. */
  transform(record: NamesVehicle | null | undefined, withLabel = false): string {
    return vehicleDisplay(record, withLabel).replaceAll(' - ', '\u00a0- ');
  }
}
