import { Location } from '@angular/common';
import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ChildrenOutletContexts, NavigationError, Router, RouteReuseStrategy } from '@angular/router';
import { filter, fromEvent, switchMap } from 'rxjs';
import { isCodeMissing, isHostThere } from '../../core/utilities/missing-code';

/** The router's code for an address without a route. Only an address that names an unknown outlet gets it. */
const NO_MATCH = 4002;

export const refreshAdvice = 'Please refresh the page.';
const connectionAdvice = 'Please check your connection and try again.';

/**
 * Handles pages that can't be shown: the visitor stays on the former page and reads what to do. The client is reloaded
 * with the new page only if it was started before the last release, and asks for files that no longer exist.
 */
export function followFailedPages(advise: (advice: string) => void): void {
  const router = inject(Router);
  const location = inject(Location);
  const reuseStrategy = inject(RouteReuseStrategy);
  const outlets = inject(ChildrenOutletContexts);
  let failure: unknown = null;

  async function failed({ url, error }: NavigationError): Promise<void> {
    if ((error as { code?: number } | null)?.code === NO_MATCH)
      return void (await router.navigateByUrl('/notfound'));
    const { state, info } = router.currentNavigation()?.extras ?? {};
    const isRunning = router.lastSuccessfulNavigation() !== null;
    // The router has replaced the first address by "/". With the address restored, a refresh tries the same page again.
    if (!isRunning) location.replaceState(url, '', state);

    if (!isCodeMissing(error)) {
      advise(refreshAdvice);
      if (isRunning && info !== bringBack) await bringBack();
    } else if (isRunning && (await isHostThere())) {
      location.go(url, '', state);
      window.location.reload();
    } else advise(connectionAdvice);
  }

  /** Shows the former page again. The router believes that it is still there, but the failed page has replaced it. */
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
    .subscribe((event) => {
      failure = event.error;
      void failed(event);
    });

  // Some code is loaded after a press, such as a dialog's. Reloading the client would lose what the user has entered.
  fromEvent<PromiseRejectionEvent>(window, 'unhandledrejection')
    .pipe(
      filter(({ reason }) => isCodeMissing(reason) && reason !== failure),
      switchMap(() => isHostThere()),
      takeUntilDestroyed(),
    )
    .subscribe((isThere) => advise(isThere ? refreshAdvice : connectionAdvice));
}
