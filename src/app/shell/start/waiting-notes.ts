import { effect, inject, Injector } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { AskOnce } from '../../core/requests/ask-once';

/** Shows what people are waiting for, and what became of a request if they have left its page. */
export function showWaitingNotes(): void {
  const askOnce = inject(AskOnce);
  const injector = inject(Injector);
  // The snack bar is loaded on first use, because the home page doesn't need it.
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
