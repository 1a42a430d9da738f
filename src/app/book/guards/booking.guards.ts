import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { AuthService } from '../../core/session/auth.service';

/** The booking of signed-in customers. Everybody else gets the one for visitors, with what the link says. */
export const loggedInBookingGuard: CanActivateFn = ({ queryParams }) => {
  if (inject(AuthService).loggedIn()) return true;
  return inject(Router).createUrlTree(['/book/newuser'], {
    queryParams: { ...queryParams, passThrough: true },
  });
};

/** The bookings of visitors. Customers get their own below the same address, which may be a landing page's. */
export const loggedOutBookingGuard: CanActivateFn = ({ pathFromRoot }) => {
  if (!inject(AuthService).loggedIn()) return true;
  const bookings = pathFromRoot.slice(0, -1).flatMap(({ url }) => url.map(({ path }) => path));
  return inject(Router).createUrlTree(['/', ...bookings], { queryParams: { passThrough: true } });
};
