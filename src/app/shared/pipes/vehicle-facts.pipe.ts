import { inject, Pipe, PipeTransform } from '@angular/core';
import type { JobRequest } from '../../core/records/job';
import type { Vehicle } from '../../core/records/vehicle';
import { DrivetrainPipe } from './drivetrain.pipe';
import { TransmissionPipe } from './transmission.pipe';

/** A vehicle, or a record such as a job, which has the fields of its vehicle under longer names. */
type DescribesVehicle = Pick<Vehicle, 'engine' | 'transmission' | 'drivetrain'> &
  Pick<JobRequest, 'vehicleEngine' | 'vehicleTransmission' | 'vehicleDrivetrain'>;

interface VehicleFact {
  readonly name: 'engine' | 'transmission' | 'drivetrain';
  readonly label: string;
  readonly value: string;
}

/** Returns a row with label and value for the engine, the transmission and the drivetrain, if they are known. */
@Pipe({ name: 'vehicleFacts' })
export class VehicleFactsPipe implements PipeTransform {
  private readonly transmissionPipe = inject(TransmissionPipe);
  private readonly drivetrainPipe = inject(DrivetrainPipe);

  transform(record: DescribesVehicle): readonly VehicleFact[] {
    const engine = record.engine ?? record.vehicleEngine;
    const transmission = record.transmission ?? record.vehicleTransmission;
    const drivetrain = record.drivetrain ?? record.vehicleDrivetrain;
    const facts: VehicleFact[] = [];
    if (engine) facts.push({ name: 'engine', label: 'Engine:', value: engine });
    if (transmission)
      facts.push({
        name: 'transmission',
        label: 'Transmission:',
        value: this.transmissionPipe.transform(transmission),
      });
    if (drivetrain)
      facts.push({
        name: 'drivetrain',
        label: 'Drivetrain:',
        value: this.drivetrainPipe.transform(drivetrain),
      });
    return facts;
  }
}
