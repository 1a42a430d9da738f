/*
 * Offers a button that tries to refresh the page, and a line below it that asks to check the
 * connection when the attempt reports failure.
 */
import { Component, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { refreshPage } from '../../core/utilities/missing-code';

/** Does what a message asks for: it refreshes the page, which phone apps have no button for. */
@Component({
  selector: 'app-refresh-button',
  imports: [MatButton],
  template: `
    <button matButton="outlined" type="button" (click)="refresh()">Refresh the page</button>
    <div role="status">
      @if (isOffline()) {
        Please check your connection and try again.
      }
    </div>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--vidadi-space-s);
      margin-bottom: var(--vidadi-space-s);
    }

    /* Fills a small dialog, but not a wide page. */
    button {
      max-width: 22rem;
    }
  `,
})
export class RefreshButtonComponent {
  protected readonly isOffline = signal(false);

  protected async refresh(): Promise<void> {
    // Takes away the message of the last attempt before the new one starts. After another failure
    // it is inserted again, which gives screen readers a change to announce.
    this.isOffline.set(false);
    this.isOffline.set(!(await refreshPage()));
  }
}
