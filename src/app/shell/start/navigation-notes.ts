import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationCancel, NavigationEnd, NavigationError, NavigationStart, Router } from '@angular/router';
import { isPassedThrough } from '../../core/session/return-address';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';

const activation = '/activateaccount';

/**
 * Keeps the visit going and notes where the visitor was, keeps pages that are only passed through out of the browser's
 * history, and shows each page from its top.
 */
export function followNavigations(): void {
  const router = inject(Router);
  const userService = inject(UserService);
  const eventTrackingService = inject(EventTrackingService);

  function started(address: string): void {
    eventTrackingService.refreshSessionKey();
    userService.currentLocationRequested = address;
    // The login page returns there once the account is activated.
    if (address === activation) userService.redirectUrl = userService.previousLocationRequested;
    const navigation = router.currentNavigation();
    if (navigation && isPassedThrough(router.url)) navigation.extras.replaceUrl = true;
  }

  function ended(address: string): void {
    // The start page's own home page has done its work.
    document.getElementById('home')?.remove();
    userService.previousLocationRequested = address;
    // Behind a "#" stand the steps of one page, which find their own place.
    if (!address.includes('#')) setTimeout(() => window.scrollTo(0, 0));
  }

  router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
    if (event instanceof NavigationStart) started(event.url);
    if (
      event instanceof NavigationEnd ||
      event instanceof NavigationCancel ||
      event instanceof NavigationError
    )
      ended(event.url);
  });
}
