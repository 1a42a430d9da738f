import { effect, inject, Injector } from '@angular/core';
import { Errands } from '../../core/requests/errands';

/** Whoever waits for a request whose reply was lost is told why, on whatever page. */
export function tellOfErrands(): void {
  const errands = inject(Errands);
  const injector = inject(Injector);
  effect((onCleanup) => {
    if (!errands.isLooking()) return;
    // The home page does without it.
    const snackBar = import('../../shared/snack-bar/snack-bar.service')
      .then(({ SnackBarService }) => injector.get(SnackBarService))
      .catch(() => null);
    const message = 'Your last request is still on its way. Please wait a moment.';
    const note = snackBar.then((service) => service?.keep(message));
    onCleanup(() => void note.then((dismiss) => dismiss?.()));
  });
}
