import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRouteSnapshot, CanActivateFn, Router } from '@angular/router';
import { UserService } from '../user/user.service';
import { pathOf } from '../utilities/page';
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

/**
 * Leaves a user's page when their session ends by itself or in another tab. Those that `authGuard` has let them into
 * are known; another page calls this itself, and says whether it is a user's. It may explain what another tab has done.
 */
export function leaveWithUser(isUsersPage?: () => boolean, explain?: () => void): void {
  const router = inject(Router);
  const userService = inject(UserService);
  const isGuarded = () => isForUser(router.routerState.snapshot.root);

  const changes = inject(AuthService).userChanges.pipe(takeUntilDestroyed());
  changes.subscribe((change) => {
    if (change === 'here' || !(isUsersPage ?? isGuarded)()) return;
    if (change === 'other tab') return void makeRoom();
    // A navigation that is under way asks the guard itself.
    if (router.currentNavigation()) return;
    userService.redirectUrl = router.url;
    void router.navigateByUrl('/login');
  });

  async function makeRoom(): Promise<void> {
    const page = pathOf(router.url);
    // The login page would sign out whoever is signing in over there.
    await router.navigateByUrl('/');
    // If the next user's first page is the one already shown, it would keep the former user's records.
    const isStill = pathOf(router.url) === page && !router.currentNavigation();
    if (isStill) window.location.reload();
    else explain?.();
  }
}

function isForUser({ routeConfig, firstChild }: ActivatedRouteSnapshot): boolean {
  const isGuarded = routeConfig?.canActivate?.includes(authGuard) && !FOR_VISITORS.includes(routeConfig.path);
  return isGuarded || (firstChild !== null && isForUser(firstChild));
}
