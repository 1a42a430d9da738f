import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { isNotEmpty } from '../core/utilities/emptiness';
import { BulkJobRequestService } from './bulk-job-request.service';

/** The services of several vehicles are chosen once the vehicles are. A reload forgets them. */
export const bulkJobRequestGuard: CanActivateFn = () => {
  const { user, selectedVehicles, selectedVehicleId } = inject(BulkJobRequestService);
  const isChosen = [user(), selectedVehicles(), selectedVehicleId()].every(isNotEmpty);
  return isChosen || inject(Router).parseUrl('/book');
};
