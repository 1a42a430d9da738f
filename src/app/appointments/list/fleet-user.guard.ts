import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { UserService } from '../../core/user/user.service';

/** Fleets have a page of their own for their appointments. A link to a job under way leads to its map there. */
export const fleetUserGuard: CanActivateFn = ({ queryParams: { active, jobId } }) => {
  if (!inject(UserService).getCurrentUserData().fleet) return true;
  const router = inject(Router);
  return active
    ? router.createUrlTree(['/fleet/appointments/active'], { queryParams: { active, jobId } })
    : router.createUrlTree(['/fleet/appointments']);
};
