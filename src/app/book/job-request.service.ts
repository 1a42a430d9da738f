import { Service, signal } from '@angular/core';
import type { Vehicle } from '../core/records/vehicle';

/** The `referrerType` of a booking that came through a co-branded landing page. */
export const REFERRER_TYPE_LANDING_PAGE_DETAIL = 3;

/** The job request that is being booked. */
@Service()
export class JobRequestService {
  private readonly currentVehicle = signal<Vehicle>({});
  readonly vehicle = this.currentVehicle.asReadonly();

  setVehicle(vehicle: Vehicle): void {
    this.currentVehicle.set(vehicle);
  }
}
