import { effect, Signal, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent } from 'rxjs';
import { consoleLog } from './log';

/**
 * Loads the code of a `@defer` block once it is wanted, and tells when it is there. The block itself would give up for
 * good if a file can't be loaded. Here, the next press anywhere on the page tries again.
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
