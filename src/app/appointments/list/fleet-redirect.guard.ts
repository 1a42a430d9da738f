import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { UserService } from '../../core/user/user.service';

/** Fleets have a page of their own for their appointments, and links to a single job lead on to what they show. */
export const fleetRedirectGuard: CanActivateFn = ({ queryParams: { active, jobId, serviceReport } }) => {
  if (!inject(UserService).user().fleet) return true;
  const router = inject(Router);
  if (jobId && serviceReport) return router.createUrlTree(['/history', jobId]);
  if (active) return router.createUrlTree(['/fleet/appointments/active'], { queryParams: { active, jobId } });
  return router.createUrlTree(['/fleet/appointments']);
};
