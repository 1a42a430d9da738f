import { Location } from '@angular/common';
import { inject } from '@angular/core';
import { NavigationError, RedirectCommand, Router } from '@angular/router';

/**
 * Opens a page that could not be shown with a newly loaded client: one that was started before the last release
 * asks for files that are no longer there. When the new client can't show it either, the home page can.
 */
export function openAfresh({ url }: NavigationError): RedirectCommand | undefined {
  const router = inject(Router);
  if (router.lastSuccessfulNavigation()) window.location.assign(inject(Location).prepareExternalUrl(url));
  else if (url !== '/') return new RedirectCommand(router.parseUrl('/'));
  return undefined;
}
