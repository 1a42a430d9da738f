import { afterEveryRender, AfterRenderRef, inject, Injector } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { filter } from 'rxjs';

/**
 * A new page begins at its heading: the keyboard goes on from there, and it is what is read aloud. The first one is
 * read from its top, as browsers do, also where it leads on by itself.
 */
export function leadToHeadings(): void {
  const router = inject(Router);
  const injector = inject(Injector);
  let page = '';
  let isInUse = false;
  let waiting: AfterRenderRef | undefined;
  const stop = () => waiting?.destroy();

  // Whoever goes on before a slow page has its heading is left where they are.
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

/** What the page has given the focus to keeps it, and so does a dialog. */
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
