import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationCancel, NavigationEnd, NavigationError, NavigationStart, Router } from '@angular/router';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';

const activation = '/activateaccount';

/** Keeps the visit going and notes where the visitor was, and shows each page from its top. */
export function followNavigations(): void {
  const userService = inject(UserService);
  const eventTrackingService = inject(EventTrackingService);

  function started(address: string): void {
    eventTrackingService.refreshSessionKey();
    userService.currentLocationRequested = address;
    // The login page returns there once the account is activated. It has no use for its own address.
    if (address === activation && ![activation, '/login'].includes(userService.previousLocationRequested))
      userService.redirectUrl = userService.previousLocationRequested;
  }

  function ended(address: string): void {
    userService.previousLocationRequested = address;
    // Behind a "#" stand the steps of one page, which find their own place.
    if (!address.includes('#')) setTimeout(() => window.scrollTo(0, 0));
  }

  inject(Router)
    .events.pipe(takeUntilDestroyed())
    .subscribe((event) => {
      if (event instanceof NavigationStart) started(event.url);
      if (
        event instanceof NavigationEnd ||
        event instanceof NavigationCancel ||
        event instanceof NavigationError
      )
        ended(event.url);
    });
}
