import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { AuthService } from '../../core/session/auth.service';
import { STAY } from '../../core/session/leave-with-user';
import { UserService } from '../../core/user/user.service';

/** The home page is for visitors. Users who are signed in are sent to the page that a sign-in leads to. */
export const homeGuard: CanActivateFn = async ({ queryParams }) => {
  const authService = inject(AuthService);
  const userService = inject(UserService);
  const router = inject(Router);
  // To build a page anew at the same address, the router opens the home page for a moment.
  const { skipLocationChange, info } = router.currentNavigation()?.extras ?? {};
  const isPassed = skipLocationChange || info === STAY;
  if (isPassed || !authService.loggedIn()) return true;
  await userService.settled();
  return !authService.loggedIn() || router.createUrlTree([userService.firstPage()], { queryParams });
};
