import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';

/**
 * A link signs in whoever opens it, but nobody who returns to it. The browser's history keeps a link if its page was
 * left before there was an answer.
 */
export const openedLinkGuard: CanActivateFn = () => {
  const router = inject(Router);
  const [start] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  const comesBack = !router.navigated && start?.type === 'back_forward';
  return !comesBack || router.parseUrl('/');
};
