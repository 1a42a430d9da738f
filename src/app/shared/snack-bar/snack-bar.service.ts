import { inject, Service } from '@angular/core';
import { MatSnackBar } from '@angular/material/snack-bar';
import { SnackBarData, SnackBarMessageComponent } from './snack-bar-message.component';

@Service()
export class SnackBarService {
  private readonly snackBar = inject(MatSnackBar);

  /** Shows the message for a while, in place of the one before it. */
  show(message: string, seconds = 4): void {
    this.open(message, seconds);
  }

  /** Shows the message until the function that it answers is called. */
  keep(message: string): () => void {
    const shown = this.open(message);
    return () => shown.dismiss();
  }

  private open(message: string, seconds = 0) {
    return this.snackBar.openFromComponent<SnackBarMessageComponent, SnackBarData>(SnackBarMessageComponent, {
      data: { message },
      duration: seconds * 1000,
    });
  }
}
