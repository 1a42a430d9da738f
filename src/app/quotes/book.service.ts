/*
 * Keeps the state of a booking in plain mutable fields, so that whatever injects the service reads
 * what others have written to it. The service listens to `userChanges` from its construction on,
 * and each emission writes the values of `nothing` over the fields of the same names.
 */
import { inject, Service } from '@angular/core';
import type { JobRequest } from '../core/records/job';
import type { Location } from '../core/records/location';
import type { Quote } from '../core/records/quote';
import type { ServiceItem } from '../core/records/service-item';
import type { Vehicle } from '../core/records/vehicle';
import { AuthService } from '../core/session/auth.service';

interface PreselectedService {
  readonly productId: number;
}

const nothing = {
  jobRequest: undefined,
  location: undefined,
  optimized: undefined,
  preselectedServices: undefined,
  quote: undefined,
  selectedServices: undefined,
  selectedVehicle: undefined,
  vehicleData: undefined,
  extraParams: undefined,
  rightNow: false,
  serviceNotInList: false,
  approvalRequired: false,
};

/** What pages tell each other about a booking, until the client is loaded anew or the session ends. */
@Service()
export class BookService {
  jobRequest?: JobRequest;
  location?: Location;
  optimized?: boolean;
  preSelectedSku?: string;
  preselectedServices?: readonly PreselectedService[];
  quote?: Quote;
  selectedServices?: readonly ServiceItem[];
  selectedVehicle?: Vehicle;
  vehicleData?: Vehicle;
  extraParams?: object;
  rightNow = false;
  serviceNotInList = false;
  approvalRequired = false;

  constructor() {
    inject(AuthService).userChanges.subscribe(() => this.resetEverything());
  }

  /** Products as an address names them, once or several times. */
  static getPreselectedServicesFromUrlParams(
    value: string | readonly string[],
  ): readonly PreselectedService[] {
    // Wrapping and flattening treats a single value and a list alike: '12' gives one entry with
    // 12, and ['12', '7'] gives two in that order. Repeated ids are kept.
    return [value].flat().map((productId) => ({ productId: parseInt(productId, 10) }));
  }

  getPreselectedServiceProductIds(): readonly number[] {
    return (this.preselectedServices ?? []).map(({ productId }) => productId);
  }

  /**
   * `Object.assign` copies just the keys that `nothing` has, so a key must be listed there, even
   * as undefined, for its field to be cleared.
   */
  resetEverything(): void {
    Object.assign(this, nothing);
  }
}
