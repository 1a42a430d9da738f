import { DestroyRef, inject, Service } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  ActivatedRouteSnapshot,
  NavigationCancel,
  NavigationCancellationCode,
  NavigationEnd,
  NavigationError,
  Router,
} from '@angular/router';
import { filter, first, Observable, of, switchMap } from 'rxjs';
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

  const usersPage = () => [...open].find(({ isUsers }) => isUsers());
  const isUsersPage = () => !!usersPage() || isGuarded(router.routerState.snapshot.root);

  authService.userChanges.pipe(takeUntilDestroyed()).subscribe((change) => {
    const isReplaced = wasLoggedIn && authService.loggedIn();
    const isSignedOut = wasLoggedIn && !authService.loggedIn();
    wasLoggedIn = authService.loggedIn();
    if (change !== 'other tab') return;
    const next = router.currentNavigation();
    const isOpening = !!next && !isPassedThrough(next.extractedUrl.toString());
    // The next page's guards may have admitted the former user already, so they are asked again.
    if (isOpening && isSignedOut && !isUsersPage())
      return void router.navigateByUrl(next.extractedUrl, next.extras);
    // A page that is opening for the former user would show the next user's records at once.
    void makeRoom(isUsersPage() || (isOpening && isReplaced), isReplaced, usersPage()?.loss);
  });

  authService.userChanges
    .pipe(
      filter((change) => change === 'expired'),
      // If another page is opening, its guards decide. But they aren't asked when only a step or a filter changes.
      switchMap(() => navigationEnded(router)),
      takeUntilDestroyed(),
    )
    .subscribe(() => {
      if (authService.loggedIn() || !isUsersPage()) return;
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

/** Emits as soon as no page is opening. */
function navigationEnded({ currentNavigation, events }: Router): Observable<unknown> {
  const { Redirect, SupersededByNewNavigation } = NavigationCancellationCode;
  const isReplaced = ({ code }: NavigationCancel) => code === Redirect || code === SupersededByNewNavigation;
  const isLast = (event: unknown) =>
    event instanceof NavigationEnd ||
    event instanceof NavigationError ||
    (event instanceof NavigationCancel && !isReplaced(event));
  return currentNavigation() ? events.pipe(first(isLast)) : of(null);
}

function isGuarded({ routeConfig, firstChild }: ActivatedRouteSnapshot): boolean {
  const isUsers = routeConfig?.canActivate?.includes(authGuard) && !isForVisitors(routeConfig.path);
  return isUsers || (firstChild !== null && isGuarded(firstChild));
}
