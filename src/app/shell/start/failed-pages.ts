import { Location } from '@angular/common';
import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ChildrenOutletContexts, NavigationError, Router, RouteReuseStrategy } from '@angular/router';
import { filter, fromEvent, switchMap } from 'rxjs';
import { isCodeMissing, isHostThere } from '../../core/utilities/missing-code';

/** The router's code for an address without a page. All but those for outlets that we don't have match a route. */
const NO_MATCH = 4002;

const connectionAdvice = 'Please check your connection and try again.';

/**
 * A page that can't be shown leaves the visitor where they were, with an advice. Only a client that was started
 * before the last release, and asks for files that are no longer there, loads itself anew with the page.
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
    // The router has left the first address for "/". Who refreshes the page wants to get to the same one.
    if (!isRunning) location.replaceState(url, '', state);

    if (!isCodeMissing(error)) {
      advise('Please refresh the page.');
      if (isRunning && info !== bringBack) await bringBack();
    } else if (isRunning && (await isHostThere())) {
      location.go(url, '', state);
      window.location.reload();
    } else advise(connectionAdvice);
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
    .subscribe((event) => {
      failure = event.error;
      void failed(event);
    });

  // Code that a press has asked for, such as a dialog's. What has been entered on the page would not outlive a reload.
  fromEvent<PromiseRejectionEvent>(window, 'unhandledrejection')
    .pipe(
      filter(({ reason }) => isCodeMissing(reason) && reason !== failure),
      switchMap(() => isHostThere()),
      takeUntilDestroyed(),
    )
    .subscribe((isThere) => advise(isThere ? 'Please refresh the page.' : connectionAdvice));
}
