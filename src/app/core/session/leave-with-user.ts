import { DestroyRef, inject, Service } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRouteSnapshot, Router } from '@angular/router';
import { UserService } from '../user/user.service';
import { authGuard, isForVisitors, SIGN_IN_FIRST } from './auth.guard';
import { AuthService } from './auth.service';
import { isPassedThrough } from './return-address';

interface UsersPage {
  readonly isUsers: () => boolean;
  readonly loss: string;
}

/** The open pages that have to be left when their user's session ends. They have called `leaveWithUser`. */
@Service()
class UsersPages {
  readonly open = new Set<UsersPage>();
}

/** The `info` of a navigation to the home page that must not go on to the user's first page. */
export const STAY = 'stay';

/**
 * Call this in a page that has to be left when its user's session expires or ends in another tab. Pages with
 * `authGuard` need no call. `loss` is a message that says what was closed here because of the other tab.
 */
export function leaveWithUser(isUsers: () => boolean = () => true, loss = ''): void {
  const { open } = inject(UsersPages);
  const page = { isUsers, loss };
  open.add(page);
  inject(DestroyRef).onDestroy(() => open.delete(page));
}

/** Leaves a user's pages when the session has ended. `showMessage` resolves when the user has confirmed the message. */
export function followSessions(showMessage: (header: string, message: string) => Promise<unknown>): void {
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
      // A page that is opening for the former user would show the next user's records at once.
      const isOpening = isReplaced && !!nextPage && !isPassedThrough(nextPage);
      return void makeRoom(isUsers || isOpening, isReplaced, page?.loss);
    }
    // If a page is opening, its guard decides.
    if (!isUsers || nextPage) return;
    userService.redirectUrl = router.url;
    void router.navigateByUrl('/login', { info: SIGN_IN_FIRST });
  });

  async function makeRoom(isUsers: boolean, isReplaced: boolean, loss = ''): Promise<void> {
    // The login page would sign out the user who has just signed in in the other tab.
    if (isUsers) await router.navigateByUrl('/', { info: STAY, replaceUrl: isReplaced });
    // An administrator who has just opened another account needs no explanation.
    const isSurprised =
      isReplaced && authService.administratorToken() === null && !isPassedThrough(router.url);
    if (isSurprised || loss)
      await showMessage(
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
