import { effect, inject, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, fromEvent, switchMap } from 'rxjs';
import { ConstantsService } from '../../core/constants.service';
import { withPatience } from '../../platform/patience';
import { CurrentPage } from '../current-page';
import { refreshAdvice } from './failed-pages';

/**
 * Asks for the backend's constants, again with each page and when the network is back, until they are there. Only the
 * first failure is reported, and only at once: later, people have been working with the default values.
 */
export function loadMissingConstants(advise: (advice: string) => void): void {
  const constants = inject(ConstantsService);
  const currentPage = inject(CurrentPage);
  let isReported = false;

  async function load(): Promise<void> {
    const isLoaded = await withPatience(constants.loadMissing());
    if (isReported || isLoaded !== false) return;
    isReported = true;
    advise(refreshAdvice);
  }

  effect(() => {
    currentPage.address();
    // During maintenance the backend answers nothing, and the open page says so.
    if (!currentPage.isMaintenance() && !untracked(constants.isLoaded)) void untracked(load);
  });
  effect(() => {
    if (constants.isLoaded() && isReported) advise('');
  });
  fromEvent(window, 'online')
    .pipe(
      filter(() => !currentPage.isMaintenance()),
      // A request that began before the network went fails only now.
      switchMap(() => constants.loadMissing()),
      filter((isLoaded) => !isLoaded),
      takeUntilDestroyed(),
    )
    .subscribe(() => void load());
}
