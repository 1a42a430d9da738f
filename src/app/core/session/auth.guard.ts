import { inject } from '@angular/core';
import { ActivatedRouteSnapshot, CanActivateFn, Router } from '@angular/router';
import { UserService } from '../user/user.service';
import { AuthService } from './auth.service';

const FOR_VISITORS: readonly (string | undefined)[] = ['newuser', 'newbooking'];

/** Admits signed-in users, and keeps them out of the routes for new ones. */
export const authGuard: CanActivateFn = ({ routeConfig, queryParams }, { url }) => {
  const router = inject(Router);
  const loggedIn = inject(AuthService).loggedIn();

  if (FOR_VISITORS.includes(routeConfig?.path))
    return !loggedIn || router.createUrlTree(['/book'], { queryParams });
  if (loggedIn) return true;
  if (routeConfig?.path === 'newservice') return router.createUrlTree(['/book/newuser'], { queryParams });
  inject(UserService).redirectUrl = url;
  return router.createUrlTree(['/login']);
};

/** Leaves a page that `authGuard` has let somebody into when their session ends by itself or in another tab. */
export function leaveWithUser(): void {
  const router = inject(Router);
  const userService = inject(UserService);

  inject(AuthService).userChanges.subscribe((change) => {
    if (change === 'here' || !isForUser(router.routerState.snapshot.root)) return;
    // The login page would sign out whoever is signing in over there.
    if (change === 'other tab') return void router.navigateByUrl('/');
    // A navigation that is under way asks the guard itself.
    if (router.currentNavigation()) return;
    userService.redirectUrl = router.url;
    void router.navigateByUrl('/login');
  });
}

function isForUser({ routeConfig, firstChild }: ActivatedRouteSnapshot): boolean {
  const isGuarded = routeConfig?.canActivate?.includes(authGuard) && !FOR_VISITORS.includes(routeConfig.path);
  return isGuarded || (firstChild !== null && isForUser(firstChild));
}
