import { Location } from '@angular/common';
import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ChildrenOutletContexts, NavigationError, Router, RouteReuseStrategy } from '@angular/router';
import { filter } from 'rxjs';

/** What browsers say of a file of code that could not be had. */
const missingFile = /dynamically imported module|importing a module script/i;

/** The router's code for an address without a page. All but those for outlets that we don't have match a route. */
const NO_MATCH = 4002;

/**
 * A page that can't be shown leaves the visitor where they were, with an advice. Only a client that was started
 * before the last release, and asks for files that are no longer there, loads itself anew with the page.
 */
export function followFailedPages(advise: (advice: string) => void): void {
  const router = inject(Router);
  const location = inject(Location);
  const reuseStrategy = inject(RouteReuseStrategy);
  const outlets = inject(ChildrenOutletContexts);

  async function failed({ url, error }: NavigationError): Promise<void> {
    if ((error as { code?: number } | null)?.code === NO_MATCH)
      return void (await router.navigateByUrl('/notfound'));
    const { state, info } = router.currentNavigation()?.extras ?? {};
    const isRunning = router.lastSuccessfulNavigation() !== null;
    // The router has left the first address for "/". Who refreshes the page wants to get to the same one.
    if (!isRunning) location.replaceState(url, '', state);

    if (!missingFile.test(String(error))) {
      advise('Please refresh the page.');
      if (isRunning && info !== bringBack) await bringBack();
    } else if (isRunning && (await isHostThere())) {
      location.go(url, '', state);
      window.location.reload();
    } else advise('Please check your connection and try again.');
  }

  /** A page that fails as it is made has taken the place of the former one, which the router takes for shown. */
  async function bringBack(): Promise<void> {
    if (outlets.getContext('primary')?.outlet?.isActivated) return;
    const { shouldReuseRoute } = reuseStrategy;
    reuseStrategy.shouldReuseRoute = () => false;
    await router
      .navigateByUrl(router.url, { onSameUrlNavigation: 'reload', info: bringBack })
      .finally(() => (reuseStrategy.shouldReuseRoute = shouldReuseRoute));
  }

  router.events
    .pipe(
      filter((event) => event instanceof NavigationError),
      takeUntilDestroyed(),
    )
    .subscribe((event) => void failed(event));
}

/** Without it, loading the client anew would leave the visitor with nothing. */
function isHostThere(): Promise<boolean> {
  return fetch(document.baseURI, { method: 'HEAD', cache: 'no-store' }).then(
    ({ status }) => status < 500,
    () => false,
  );
}
