import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { UserService } from '../user/user.service';
import { AuthService } from './auth.service';

/** Answers whether `authGuard` admits only visitors to this route. */
export const isForVisitors = (path?: string) => path === 'newuser' || path === 'newbooking';

/** Admits only signed-in users to a page, or only visitors if the page is for new users. */
export const authGuard: CanActivateFn = ({ routeConfig, queryParams }, { url }) => {
  const router = inject(Router);
  const loggedIn = inject(AuthService).loggedIn();

  if (isForVisitors(routeConfig?.path)) return !loggedIn || router.createUrlTree(['/book'], { queryParams });
  if (loggedIn) return true;
  if (routeConfig?.path === 'newservice') return router.createUrlTree(['/book/newuser'], { queryParams });
  inject(UserService).redirectUrl = url;
  return router.createUrlTree(['/login']);
};
