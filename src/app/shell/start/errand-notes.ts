import { effect, inject, Injector } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Errands } from '../../core/requests/errands';

/** Whoever waits for a request whose reply was lost is told why, and where to look if nobody knows, on whatever page. */
export function tellOfErrands(): void {
  const errands = inject(Errands);
  const injector = inject(Injector);
  // The home page does without it.
  const loadSnackBar = () =>
    import('../../shared/snack-bar/snack-bar.service')
      .then(({ SnackBarService }) => injector.get(SnackBarService))
      .catch(() => null);
  errands.unknownOutcomes
    .pipe(takeUntilDestroyed())
    .subscribe((message) => void loadSnackBar().then((snackBar) => snackBar?.show(message, 15)));
  effect((onCleanup) => {
    if (!errands.isLooking()) return;
    const message = 'Your last request is still on its way. Please wait a moment.';
    const note = loadSnackBar().then((snackBar) => snackBar?.keep(message));
    onCleanup(() => void note.then((dismiss) => dismiss?.()));
  });
}
