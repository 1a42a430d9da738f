/*
 * Opens a Material snack bar with a small component as its content. `open` passes the text as the
 * bar's data, the component injects it, and the returned reference lets the caller dismiss the
 * bar.
 */
import { Component, inject, Service } from '@angular/core';
import { MAT_SNACK_BAR_DATA, MatSnackBar } from '@angular/material/snack-bar';

interface MessageData {
  readonly message: string;
}

@Component({
  selector: 'app-snack-bar-message',
  template: `{{ data.message }}`,
})
class MessageComponent {
  protected readonly data = inject<MessageData>(MAT_SNACK_BAR_DATA);
}

/** The part of `SnackBarService` that loads after the page. */
@Service()
export class MessageBar {
  private readonly snackBar = inject(MatSnackBar);

  open(message: string, duration: number) {
    const data = { message };
    // The duration is in milliseconds. With 0, no timer is started, so the bar stays until it is
    // dismissed or another one replaces it.
    return this.snackBar.openFromComponent<MessageComponent, MessageData>(MessageComponent, {
      data,
      duration,
    });
  }
}
