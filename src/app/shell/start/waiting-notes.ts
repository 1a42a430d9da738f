import { effect, inject, Injector } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { AskOnce } from '../../core/requests/ask-once';

/** Tells people what they wait for, and what nobody knows yet when they have left the page that would have told them. */
export function tellWhatIsWaitedFor(): void {
  const askOnce = inject(AskOnce);
  const injector = inject(Injector);
  // The home page does without it.
  const loadSnackBar = () =>
    import('../../shared/snack-bar/snack-bar.service')
      .then(({ SnackBarService }) => injector.get(SnackBarService))
      .catch(() => null);
  askOnce.unheardMessages
    .pipe(takeUntilDestroyed())
    .subscribe((message) => void loadSnackBar().then((snackBar) => snackBar?.show(message, 15)));
  effect((onCleanup) => {
    const message = askOnce.waitingMessage();
    if (!message) return;
    const note = loadSnackBar().then((snackBar) => snackBar?.showUntilClosed(message));
    onCleanup(() => void note.then((dismiss) => dismiss?.()));
  });
}
