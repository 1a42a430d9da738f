/*
 * Loads the file of one invoice by the id it is given and tries to show it in a new window. An
 * effect starts the load for the first id and again for each new one, and the button for trying
 * again calls the same method. The template follows two signals: an error, a file that a button
 * can open, or the spinner while both are empty.
 */
import { Component, DestroyRef, effect, inject, input, signal, untracked } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { answerOf } from '../../core/requests/reply-of';
import { SETTINGS } from '../../platform/settings';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { pageEvent } from '../../core/tracking/page-event';
import { UserService } from '../../core/user/user.service';
import { LatestQuestion } from '../../core/utilities/latest-question';
import { SAVED_ON_WEBSITE, showFile } from '../../core/utilities/pdf';
import { ErrorComponent } from '../../shared/errors/error.component';
import { TryAgainComponent } from '../../shared/errors/try-again.component';
import { HideInAppDirective } from '../../shared/links/hide-in-app.directive';
import { describePage } from '../../shared/page-description';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { AccountPageComponent } from '../frame/account-page.component';

/** Opens the invoice that a link leads to, in a window of its own. */
@Component({
  selector: 'app-invoice',
  imports: [
    AccountPageComponent,
    ErrorComponent,
    HideInAppDirective,
    MatButton,
    TryAgainComponent,
    VidadiSpinnerComponent,
  ],
  template: `
    <app-account-page heading="Invoices">
      <section class="card">
        @if (isPhoneApp) {
          <app-error [errorMessage]="savedOnWebsite" />
        } @else if (error()) {
          <app-error>
            <app-try-again (pressed)="load()" />
          </app-error>
        } @else if (file()) {
          <button matButton="filled" type="button" (click)="show()">Open invoice</button>
        } @else {
          <app-vidadi-spinner />
        }
        <p hideInApp>Make sure you have allowed popups!</p>
      </section>
    </app-account-page>
  `,
})
export class InvoiceComponent {
  private readonly userService = inject(UserService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly question = new LatestQuestion();

  readonly id = input.required<string>();

  protected readonly isPhoneApp = inject(SETTINGS).app;
  protected readonly savedOnWebsite = SAVED_ON_WEBSITE;
  protected readonly file = signal<Blob | null>(null);
  protected readonly error = signal(false);

  constructor() {
    describePage('Vidadi - Invoice');
    // In the phone app nothing is loaded, and the template shows a message instead.
    if (this.isPhoneApp) return;
    effect(() => {
      // Reading the id here makes the effect depend on it. The load runs untracked, so signals
      // that are read while the request is made can't start it again.
      this.id();
      untracked(() => void this.load());
    });
  }

  /** Opens the window. Only a press calls this, since browsers may block a window that opens without one. */
  protected show(): void {
    const file = this.file();
    // Without a file no window opens. If the browser blocks the window, open returns null and
    // nothing is shown.
    const target = file && open('', '_blank');
    if (target) showFile(file, target);
  }

  protected async load(): Promise<void> {
    const invoiceId = this.id();
    const isLatest = this.question.ask();
    this.file.set(null);
    this.error.set(false);
    const file = await answerOf(this.userService.getInvoice({ invoiceId }));
    // If the id changes from 5 to 6 during the request, the late answer for 5 must not replace the
    // file of 6, open a window or be tracked.
    if (!isLatest() || this.destroyRef.destroyed) return;
    const label = file ? 'success' : 'error';
    const { FLEET_GET_INVOICE } = USER_EVENT_TYPE;
    this.eventTrackingService.trackEvent(
      pageEvent(FLEET_GET_INVOICE, FLEET_GET_INVOICE.label, label, this.userService.getInvoice, {
        id: invoiceId,
      }),
    );
    this.file.set(file);
    this.error.set(!file);
    // This attempt comes after a wait and may be blocked. The file is already set, so the button
    // is there to open it by a press.
    this.show();
  }
}
