import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { isNotEmpty } from '../core/utilities/emptiness';
import { BulkJobRequestService } from './bulk-job-request.service';

/** Services for several vehicles can only be chosen after the vehicles. */
export const bulkJobRequestGuard: CanActivateFn = () => {
  const { selectedVehicles, selectedVehicleId } = inject(BulkJobRequestService);
  const isChosen = [selectedVehicles(), selectedVehicleId()].every(isNotEmpty);
  return isChosen || inject(Router).parseUrl('/book');
};
