import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';

/**
 * A link signs in whoever opens it, but nobody who comes back to it. The browser's history keeps one whose page was left
 * before there was an answer.
 */
export const openedLinkGuard: CanActivateFn = () => {
  const router = inject(Router);
  const [start] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  const comesBack = !router.navigated && start?.type === 'back_forward';
  return !comesBack || router.parseUrl('/');
};
