/*
 * Shows an error as a card and adds a login button and a way to add a payment method. The
 * inherited signals merge the inputs into one record, which goes to the shared text component, and
 * the additions are projected into it. The paragraph about the payment method depends on
 * explainedCode, so it disappears when error is false, even if a response code is still set.
 */
import { booleanAttribute, Component, inject, input, output } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { VidadiModalService } from '../modal/vidadi-modal.service';
import { ErrorDisplay } from './error-display';
import { ErrorTextComponent } from './error-text.component';

/** An error among the cards of a page. */
@Component({
  selector: 'app-error-mat-card',
  imports: [ErrorTextComponent],
  template: `
    <app-error-text
      [error]="shownError()"
      [explainedCode]="explainedCode()"
      [showContactInfo]="showContactInfo()"
    >
      <button slot="login" type="button" class="link" (click)="showLoginEvent.emit()">Login</button>
      @if (explainedCode() === noPaymentMethod) {
        <!-- prettier-ignore -->
        <p>
          Please <button type="button" class="link" (click)="addPaymentMethod()">click here</button>, add a payment
          method and try updating the quote again.
        </p>
      }
      <ng-content />
    </app-error-text>
  `,
  styleUrl: './error-display.scss',
  host: { class: 'notice notice-error', role: 'alert' },
})
export class ErrorMatCardComponent extends ErrorDisplay {
  private readonly modal = inject(VidadiModalService);
  protected readonly noPaymentMethod = RESPONSE_CODE.NO_PAYMENTMETHOD;

  readonly showContactInfo = input(true, { transform: booleanAttribute });
  readonly showLoginEvent = output();
  readonly resetError = output();

  protected async addPaymentMethod(): Promise<void> {
    // Emitted before the first await, so the host can clear the old error before the dialog opens.
    this.resetError.emit();
    // The dialog's code is loaded on the first press, not with the card.
    const { openAddPaymentMethodDialog } = await import('../payment/add-payment-method-dialog');
    await openAddPaymentMethodDialog(this.modal);
  }
}
