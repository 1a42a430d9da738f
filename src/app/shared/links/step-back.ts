import { Location } from '@angular/common';
import { inject } from '@angular/core';
import { Router } from '@angular/router';

/**
 * Leads back to the page that the visitor came from. If there is none in this client, since the visitor opened this
 * page directly or signed in on the way, it leads to the given page.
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
