/*
 * Collects a card in a dialog and reports whether it was stored. The button takes the card from
 * the form and hands it to the booking payment service, which stores it and selects it for the
 * booking. Success is reported through `added`, on which the dialog closes. A failure goes back
 * into the form as its error, so that the customer can try again.
 */
import { Component, inject, output, signal, viewChild } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { faCreditCard } from '@fortawesome/free-solid-svg-icons/faCreditCard';
import { openComponentDialog } from '../../../shared/dialogs/component-dialog';
import type { ErrorRecord } from '../../../shared/errors/error-record';
import { dialogHolder } from '../../../shared/modal/hold-dialog';
import type { VidadiModalService } from '../../../shared/modal/vidadi-modal.service';
import { NewPaymentComponent } from '../../../shared/payment/new-payment.component';
import { BookingPaymentService } from './booking-payment.service';

/** Lets a customer add a card, and chooses it for the booking. Returns whether the customer has added one. */
export async function openAddPaymentModal(modal: VidadiModalService): Promise<boolean> {
  const added = await openComponentDialog(modal, NewPaymentDialogComponent, {
    title: 'New Payment',
    icon: faCreditCard,
    closeOn: (dialog) => [dialog.added],
  });
  // Without the emitted `true`, as when the customer leaves without adding a card, this is false.
  return !!added;
}

@Component({
  selector: 'app-new-payment-dialog',
  imports: [MatButton, NewPaymentComponent],
  template: `
    <app-new-payment #newPayment [(busy)]="busy" [(error)]="error" />
    <div class="button-row">
      <button
        matButton="filled"
        type="button"
        class="accent"
        [disabled]="!newPayment.isValid()"
        (click)="add()"
      >
        Add Payment Info
      </button>
    </div>
  `,
  host: { class: 'stack' },
})
export class NewPaymentDialogComponent {
  private readonly bookingPaymentService = inject(BookingPaymentService);
  private readonly newPayment = viewChild.required(NewPaymentComponent);

  private readonly holdDialog = dialogHolder();

  readonly added = output<true>();

  protected readonly busy = signal(false);
  protected readonly error = signal<ErrorRecord | null>(null);

  protected async add(): Promise<void> {
    const card = await this.newPayment().complete();
    // Without a card from the form nothing is sent, and `busy` and `error` stay as they are.
    if (!card) return;
    this.busy.set(true);
    const failure = await this.holdDialog(() => this.bookingPaymentService.addPaymentMethod(card));
    this.busy.set(false);
    // The service returns null on success, so any value here is an error to show.
    if (failure) this.error.set(failure);
    else this.added.emit(true);
  }
}
