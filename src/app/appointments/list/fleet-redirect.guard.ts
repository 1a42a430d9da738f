import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { UserService } from '../../core/user/user.service';

/** Redirects fleets, which have a page of their own for appointments. Links to one of their jobs still show it. */
export const fleetRedirectGuard: CanActivateFn = ({ queryParams: { active, jobId, serviceReport } }) => {
  if (!inject(UserService).user().fleet) return true;
  const router = inject(Router);
  if (jobId && serviceReport) return router.createUrlTree(['/history', jobId]);
  if (active) return router.createUrlTree(['/fleet/appointments/active'], { queryParams: { active, jobId } });
  return router.createUrlTree(['/fleet/appointments']);
};
