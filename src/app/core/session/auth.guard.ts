import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { UserService } from '../user/user.service';
import { AuthService } from './auth.service';

/** Admits signed-in users, and keeps them out of the routes for new ones. */
export const authGuard: CanActivateFn = ({ routeConfig, queryParams }, { url }) => {
  const router = inject(Router);
  const loggedIn = inject(AuthService).loggedIn();

  switch (routeConfig?.path) {
    case 'newuser':
    case 'newbooking':
      return !loggedIn || router.createUrlTree(['/book'], { queryParams });
    case 'newservice':
      return loggedIn || router.createUrlTree(['/book/newuser'], { queryParams });
    default:
      if (loggedIn) return true;
      inject(UserService).redirectUrl = url;
      return router.createUrlTree(['/login']);
  }
};
