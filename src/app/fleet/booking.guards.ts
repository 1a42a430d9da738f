import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { AuthService } from '../core/session/auth.service';
import { UserService } from '../core/user/user.service';
import { isNotEmpty } from '../core/utilities/emptiness';
import { BulkJobRequestService } from './bulk-job-request.service';

/** Opens the page on which fleets choose their vehicles. It leads everybody else to the booking. */
export const fleetUserGuard: CanActivateFn = () => {
  const isFleet = inject(AuthService).loggedIn() && inject(UserService).user().fleet;
  return isFleet || inject(Router).parseUrl('/book');
};

/** Opens the bulk quote only if vehicles have been selected for it. */
export const bulkJobRequestGuard: CanActivateFn = () => {
  const { selectedVehicles, selectedVehicleId } = inject(BulkJobRequestService);
  const isChosen = [selectedVehicles(), selectedVehicleId()].every(isNotEmpty);
  return isChosen || inject(Router).parseUrl('/book');
};
