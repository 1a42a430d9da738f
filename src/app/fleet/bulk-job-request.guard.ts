import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { isNotEmpty } from '../core/utilities/emptiness';
import { BulkJobRequestService } from './bulk-job-request.service';

/** The services of several vehicles are chosen once the vehicles are. */
export const bulkJobRequestGuard: CanActivateFn = () => {
  const { selectedVehicles, selectedVehicleId } = inject(BulkJobRequestService);
  const isChosen = [selectedVehicles(), selectedVehicleId()].every(isNotEmpty);
  return isChosen || inject(Router).parseUrl('/book');
};
