import { effect, Signal, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent } from 'rxjs';
import { consoleLog } from '../../platform/log';

/**
 * Loads the code of a `@defer` block once `isWanted` is true. The signal says when it is there. If a file could not be
 * loaded, the block itself would never try again. This function tries again at the next press anywhere on the page.
 */
export function loadedCode(
  isWanted: () => boolean,
  load: () => Promise<unknown>,
  failed: () => void = () => undefined,
): Signal<boolean> {
  const isLoaded = signal(false);
  const tryLoading = () => {
    if (!isWanted() || isLoaded()) return;
    load().then(
      () => isLoaded.set(true),
      (error: unknown) => {
        consoleLog(error);
        failed();
      },
    );
  };
  effect(tryLoading);
  fromEvent(document, 'click').pipe(takeUntilDestroyed()).subscribe(tryLoading);
  return isLoaded.asReadonly();
}
