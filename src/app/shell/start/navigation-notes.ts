import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationCancel, NavigationEnd, NavigationError, NavigationStart, Router } from '@angular/router';
import { AuthService } from '../../core/session/auth.service';
import { isPassedThrough } from '../../core/session/return-address';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { preloadPage } from '../../core/utilities/page-code';

const activation = '/activateaccount';

/**
 * Follows all navigations: prolongs the session key, notes the last page, removes pages that only redirect from the
 * browser's history, and scrolls each new page to its top.
 */
export function followNavigations(): void {
  const router = inject(Router);
  const authService = inject(AuthService);
  const userService = inject(UserService);
  const eventTrackingService = inject(EventTrackingService);

  function started(address: string): void {
    preloadPage(address);
    eventTrackingService.refreshSessionKey();
    userService.currentLocationRequested = address;
    // After the activation, the login page returns to that address.
    if (address === activation) userService.redirectUrl = userService.previousLocationRequested;
    const navigation = router.currentNavigation();
    if (navigation && isPassedThrough(router.url)) navigation.extras.replaceUrl = true;
  }

  function ended(address: string): void {
    // The start page contains a drawn home page, which is no longer needed.
    document.getElementById('home')?.remove();
    userService.previousLocationRequested = address;
    // An address with "#" names a step of a page, and the page scrolls to it.
    if (!address.includes('#')) setTimeout(() => window.scrollTo(0, 0));
  }

  router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
    if (event instanceof NavigationStart) started(event.url);
    // Whoever has signed in on another way than the login page doesn't want its return address any more.
    if (event instanceof NavigationEnd && authService.loggedIn() && !isPassedThrough(router.url))
      userService.redirectUrl = '';
    if (
      event instanceof NavigationEnd ||
      event instanceof NavigationCancel ||
      event instanceof NavigationError
    )
      ended(event.url);
  });
}
