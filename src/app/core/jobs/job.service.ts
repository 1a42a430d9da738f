import { Service } from '@angular/core';
import { BaseRequestService } from '../requests/base-request.service';

/** A stretch in which a technician is free, in local wall-clock texts. */
export interface FreeSlot {
  readonly startDate: string;
  readonly endDate: string;
}

export interface AvailabilityRequest {
  /** The period asked about, in local wall-clock texts. */
  readonly start?: string;
  readonly end?: string;
  readonly market?: string;
  readonly leadTime?: number | string;
  readonly bookingHours?: number | string;
}

/** The backend's operations on jobs. */
@Service()
export class JobService extends BaseRequestService {
  readonly getAvailability = this.directCall<AvailabilityRequest, { availability?: readonly FreeSlot[] }>(
    '/job/getavailability',
    'client',
  );
}
