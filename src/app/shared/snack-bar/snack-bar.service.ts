import { inject, Injector, onIdle, Service } from '@angular/core';

/**
 * Shows short messages at the edge of the window. The library for them loads after the page, since no page begins with
 * a message.
 */
@Service()
export class SnackBarService {
  private readonly injector = inject(Injector);

  constructor() {
    void onIdle().then(() => this.load());
  }

  /** Shows the message for a while. It replaces the one before it. */
  show(message: string, seconds = 4): void {
    void this.open(message, seconds);
  }

  /** Shows the message until the caller calls the function that this one returns. */
  showUntilClosed(message: string): () => void {
    const shown = this.open(message);
    return () => void shown.then((bar) => bar?.dismiss());
  }

  private async open(message: string, seconds = 0) {
    return (await this.load())?.open(message, seconds * 1000);
  }

  private load() {
    return import('./message-bar').then(({ MessageBar }) => this.injector.get(MessageBar)).catch(() => null);
  }
}
