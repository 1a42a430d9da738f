import { Location } from '@angular/common';
import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { isPassedThrough } from '../../core/session/return-address';

/** The page of this client from which the visitor came to the one that is opening now, or null. */
export function formerPage(): string | null {
  const navigation = inject(Router).currentNavigation();
  const former = navigation?.previousNavigation;
  // The browser's "Back" and "Forward" don't tell what lies behind.
  if (navigation?.trigger !== 'imperative' || !former || former.extras.skipLocationChange) return null;
  const address = former.finalUrl?.toString() ?? '';
  return address && !isPassedThrough(address) ? address : null;
}

/** Leads back to the page that the visitor came from, or to the given one if there is none. */
export function stepBackOr(page: string): () => void {
  const location = inject(Location);
  const router = inject(Router);
  const former = formerPage();
  return () => {
    if (former) location.back();
    else void router.navigateByUrl(page, { replaceUrl: true });
  };
}
