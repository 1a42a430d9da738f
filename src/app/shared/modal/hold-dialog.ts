import { inject } from '@angular/core';
import { MatDialogRef } from '@angular/material/dialog';

/**
 * For components that save something, and can stand in a dialog. Returns a function that runs a task, and prevents the
 * user from closing the dialog until it has ended. Otherwise the page would not learn what was saved.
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
