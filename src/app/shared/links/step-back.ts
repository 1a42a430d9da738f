import { Location } from '@angular/common';
import { inject } from '@angular/core';
import { Router } from '@angular/router';

/**
 * For pages that return to where the visitor came from. Whoever opened this one directly, or signed in on the way,
 * has no page of the client behind them and gets the given one.
 */
export function stepBackOr(page: string): () => void {
  const location = inject(Location);
  const router = inject(Router);
  const former = router.currentNavigation()?.previousNavigation?.finalUrl?.toString();
  return () => {
    if (former && !former.startsWith('/login')) location.back();
    else void router.navigateByUrl(page, { replaceUrl: true });
  };
}
