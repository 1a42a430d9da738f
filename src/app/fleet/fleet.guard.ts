import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { UserService } from '../core/user/user.service';
import { isEmpty } from '../core/utilities/emptiness';

/**
 * Leads consumers from a fleet's page to their own appointments, not to the login page, which would lead them back
 * here. If the user's record could not be loaded yet, the page is opened.
 */
export const fleetGuard: CanActivateFn = () => {
  const user = inject(UserService).user();
  return isEmpty(user) || user.fleet || inject(Router).createUrlTree(['/appointments']);
};
