import { Location } from '@angular/common';
import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { isPassedThrough } from '../../core/session/return-address';

/** Returns the page of this client from which the visitor has come to the page that is opening now, or null. */
export function formerPage(): string | null {
  const navigation = inject(Router).currentNavigation();
  const former = navigation?.previousNavigation;
  // After the browser's "Back" or "Forward" it is unknown which page comes before this one.
  if (navigation?.trigger !== 'imperative' || !former || former.extras.skipLocationChange) return null;
  const address = former.finalUrl?.toString() ?? '';
  return address && !isPassedThrough(address) ? address : null;
}

/** Returns a function that leads back to the page from which the visitor has come or, without one, to the given page. */
export function stepBackOr(page: string): () => void {
  const location = inject(Location);
  const router = inject(Router);
  const former = formerPage();
  return () => {
    if (former) location.back();
    else void router.navigateByUrl(page, { replaceUrl: true });
  };
}
