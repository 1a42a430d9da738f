import { afterEveryRender, AfterRenderRef, inject, Injector } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { filter } from 'rxjs';

/**
 * Moves the focus to the heading of each new page, so that the keyboard continues there and screen readers read it
 * aloud. On the first page, the browser itself begins at the top.
 */
export function leadToHeadings(): void {
  const router = inject(Router);
  const injector = inject(Injector);
  let page = '';
  let isInUse = false;
  let waiting: AfterRenderRef | undefined;
  const stop = () => waiting?.destroy();

  // If somebody uses the keyboard or the mouse before a slow page has its heading, the focus is not moved.
  const press = () => {
    isInUse = true;
    stop();
  };
  for (const event of ['keydown', 'pointerdown', 'click'])
    document.addEventListener(event, press, { capture: true });
  router.events
    .pipe(
      filter((event) => event instanceof NavigationEnd),
      takeUntilDestroyed(),
    )
    .subscribe(({ urlAfterRedirects }) => {
      const former = page;
      [page] = urlAfterRedirects.split(/[?#]/);
      if (!isInUse || page === former) return;
      stop();
      waiting = afterEveryRender({ read: () => isPageReached() && stop() }, { injector });
    });
}

/** Moves the focus to the heading, unless the page or a dialog has set it. Returns whether the page has the focus. */
function isPageReached(): boolean {
  const focused = document.activeElement;
  if (focused?.closest('app-full-page-spinner')) return false;
  return !!focused?.closest('main, dialog, .mdc-dialog--open') || focusHeading({ preventScroll: true });
}

export function focusHeading(options?: FocusOptions): boolean {
  const heading = document.querySelector<HTMLElement>('main h1');
  if (!heading) return false;
  heading.tabIndex = -1;
  heading.focus(options);
  return document.activeElement === heading;
}
