import { DestroyRef, inject, Service } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRouteSnapshot, Router } from '@angular/router';
import { UserService } from '../user/user.service';
import { authGuard, isForVisitors } from './auth.guard';
import { AuthService } from './auth.service';
import { isPassedThrough } from './return-address';

interface UsersPage {
  readonly isUsers: () => boolean;
  readonly loss: string;
}

/** Those that are open, beside the pages that `authGuard` has let their user into. */
@Service()
class UsersPages {
  readonly open = new Set<UsersPage>();
}

/** The `info` of a navigation to the home page that doesn't lead on to a user's first page. */
export const STAY = 'stay';

/**
 * Has the page left when its user's session ends by itself or in another tab. Pages with `authGuard` need no call.
 * `loss` tells the user what another tab has closed here.
 */
export function leaveWithUser(isUsers: () => boolean = () => true, loss = ''): void {
  const { open } = inject(UsersPages);
  const page = { isUsers, loss };
  open.add(page);
  inject(DestroyRef).onDestroy(() => open.delete(page));
}

/** Leaves the pages of a user whose session has ended. `tell` explains what another tab has done, and waits for an OK. */
export function followSessions(tell: (header: string, message: string) => Promise<unknown>): void {
  const router = inject(Router);
  const authService = inject(AuthService);
  const userService = inject(UserService);
  const { open } = inject(UsersPages);
  let wasLoggedIn = authService.loggedIn();

  authService.userChanges.pipe(takeUntilDestroyed()).subscribe((change) => {
    const isReplaced = wasLoggedIn && authService.loggedIn();
    wasLoggedIn = authService.loggedIn();
    if (change === 'here') return;
    const page = [...open].find(({ isUsers }) => isUsers());
    const isUsers = !!page || isGuarded(router.routerState.snapshot.root);
    const nextPage = router.currentNavigation()?.extractedUrl.toString();
    if (change === 'other tab') {
      // A page that is opening for the former user would show the next one's records at once.
      const isOpening = isReplaced && !!nextPage && !isPassedThrough(nextPage);
      return void makeRoom(isUsers || isOpening, isReplaced, page?.loss);
    }
    // A navigation that is under way asks the guard itself.
    if (!isUsers || nextPage) return;
    userService.redirectUrl = router.url;
    void router.navigateByUrl('/login');
  });

  async function makeRoom(isUsers: boolean, isReplaced: boolean, loss = ''): Promise<void> {
    // The login page would sign out whoever is signing in over there.
    if (isUsers) await router.navigateByUrl('/', { info: STAY, replaceUrl: isReplaced });
    // An administrator who works in another account now has chosen it.
    const isSurprised =
      isReplaced && authService.administratorToken() === null && !isPassedThrough(router.url);
    if (isSurprised || loss)
      await tell(
        isReplaced ? 'Another account is signed in now.' : 'You have been signed out.',
        loss || 'This happened in another tab.',
      );
    if (!isUsers || !isReplaced) return;
    await userService.settled();
    if (authService.loggedIn()) await router.navigateByUrl(userService.firstPage());
  }
}

function isGuarded({ routeConfig, firstChild }: ActivatedRouteSnapshot): boolean {
  const isUsers = routeConfig?.canActivate?.includes(authGuard) && !isForVisitors(routeConfig.path);
  return isUsers || (firstChild !== null && isGuarded(firstChild));
}
