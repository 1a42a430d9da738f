import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { isNotEmpty } from '../core/utilities/emptiness';
import { BulkJobRequestService } from './bulk-job-request.service';

/** Opens the bulk quote only if vehicles have been selected for it. */
export const bulkJobRequestGuard: CanActivateFn = () => {
  const { selectedVehicles, selectedVehicleId } = inject(BulkJobRequestService);
  const isChosen = [selectedVehicles(), selectedVehicleId()].every(isNotEmpty);
  return isChosen || inject(Router).parseUrl('/book');
};
