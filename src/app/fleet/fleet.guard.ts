import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { UserService } from '../core/user/user.service';
import { isEmpty } from '../core/utilities/emptiness';

/**
 * Leads consumers from a fleet's page to their own appointments. Another sign-in would lead them back here. A user
 * whose record could not be loaded yet may be a fleet's.
 */
export const fleetGuard: CanActivateFn = () => {
  const user = inject(UserService).getCurrentUserData();
  return isEmpty(user) || user.fleet || inject(Router).createUrlTree(['/appointments']);
};
