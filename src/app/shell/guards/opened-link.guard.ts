import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';

/**
 * Lets a link sign in somebody who opens it, but nobody who returns to it. The link stays in the browser's history if
 * its page was left before there was an answer.
 */
export const openedLinkGuard: CanActivateFn = () => {
  const router = inject(Router);
  const [start] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  const comesBack = !router.navigated && start?.type === 'back_forward';
  return !comesBack || router.parseUrl('/');
};
