import { inject } from '@angular/core';
import { MatDialogRef } from '@angular/material/dialog';

/**
 * For what may stand in a dialog and saves something: a function that keeps the dialog open during a task. Closed in the
 * meantime, it would leave something that the page knows nothing of.
 */
export function dialogHolder(): <Result>(task: () => Promise<Result>) => Promise<Result> {
  const dialog = inject(MatDialogRef, { optional: true });
  return async (task) => {
    if (dialog) dialog.disableClose = true;
    try {
      return await task();
    } finally {
      if (dialog) dialog.disableClose = false;
    }
  };
}
