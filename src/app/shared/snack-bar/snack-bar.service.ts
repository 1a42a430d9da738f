import { inject, Injector, onIdle, Service } from '@angular/core';

/** Shows short messages. The library for them is loaded after the page, since no page starts with a message. */
@Service()
export class SnackBarService {
  private readonly injector = inject(Injector);

  constructor() {
    void onIdle().then(() => this.load());
  }

  /** Shows the message for a while, in place of the one before it. */
  show(message: string, seconds = 4): void {
    void this.open(message, seconds);
  }

  /** Shows the message until the function that it answers is called. */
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
