import { inject } from '@angular/core';
import { CanActivateFn, RedirectCommand, Router } from '@angular/router';
import { UserService } from '../user/user.service';
import { AuthService } from './auth.service';

/**
 * The `info` of a navigation to the login page for which the user has not asked. With it, the login page doesn't sign
 * out a user who has signed in in another tab meanwhile.
 */
export const SIGN_IN_FIRST = 'sign in first';

/** Returns whether `authGuard` admits only visitors to this route. */
export const isForVisitors = (path?: string) => path === 'newuser' || path === 'newbooking';

/** Admits only signed-in users to a page, or only visitors if the page is for new users. */
export const authGuard: CanActivateFn = ({ routeConfig, queryParams }, { url }) => {
  const router = inject(Router);
  const loggedIn = inject(AuthService).loggedIn();

  if (isForVisitors(routeConfig?.path)) return !loggedIn || router.createUrlTree(['/book'], { queryParams });
  if (loggedIn) return true;
  if (routeConfig?.path === 'newservice') return router.createUrlTree(['/book/newuser'], { queryParams });
  inject(UserService).redirectUrl = url;
  // The page before may have a message for the login page.
  const info = router.currentNavigation()?.extras.info ?? SIGN_IN_FIRST;
  return new RedirectCommand(router.createUrlTree(['/login']), { info });
};
