/*
 * Takes a new card, or shows the one already held by the visit. On completion a signed-in
 * customer's card is stored with the account, while a visitor's card stays in the visit. The form
 * exists only while no card is held, so it is read as an optional child.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { AuthService } from '../../core/session/auth.service';
import { NewPaymentComponent } from '../../shared/payment/new-payment.component';
import { PreauthNoteComponent } from '../../shared/payment/preauth-note.component';
import { BookingStep, StepOutcome } from '../flow/booking-step';
import { BookingVisit } from '../flow/booking-visit';
import { BookingPaymentService } from './booking-payment.service';

/** How visitors pay, and customers who have nothing stored yet. */
@Component({
  selector: 'app-new-payment-step',
  imports: [NewPaymentComponent, PreauthNoteComponent],
  template: `
    @if (takenCard(); as card) {
      <div class="notice notice-success">
        <p>
          We have your card ending in <strong>{{ card.last4 }}</strong>.
        </p>
        <button type="button" class="link" (click)="takenCard.set(null)">Use another card</button>
      </div>
      <app-preauth-note />
    } @else {
      <app-new-payment [cardholderName]="cardholderName" />
    }
  `,
  host: { class: 'stack' },
})
export class NewPaymentStepComponent extends BookingStep {
  private readonly authService = inject(AuthService);
  private readonly bookingPaymentService = inject(BookingPaymentService);
  private readonly visit = inject(BookingVisit);
  private readonly newPayment = viewChild(NewPaymentComponent);

  /** The card is kept when somebody comes back to this step. */
  protected readonly takenCard = signal(this.visit.newCard());

  /**
   * A name typed earlier comes first, and an empty one falls through to the visitor's contact.
   * Signed-in customers then start with an empty field.
   */
  protected readonly cardholderName =
    this.visit.draftOf<string>('payment') ||
    (this.authService.loggedIn() ? '' : this.visit.contact().accountName);

  override readonly ready = computed(() => !!this.takenCard() || !!this.newPayment()?.isReady());

  override draft(): string | undefined {
    return this.newPayment()?.enteredName();
  }

  async complete(): Promise<StepOutcome> {
    // A held card spares the form. If neither gives a card, the step stays incomplete.
    const card = this.takenCard() ?? (await this.newPayment()?.complete());
    if (!card) return false;
    if (this.authService.loggedIn()) {
      // The gateway's token can be used only once.
      this.visit.newCard.set(null);
      // Both copies go before the request is sent, so a failure leads back to the form and not to
      // the spent card.
      this.takenCard.set(null);
      // Null means that the card was added, which becomes true here; an error is passed on as the
      // outcome.
      return (await this.bookingPaymentService.addPaymentMethod(card)) ?? true;
    }
    // The visitor's contact takes over the name, from which the form is filled next time.
    this.visit.contact.update((contact) => ({ ...contact, accountName: card.cardholderName }));
    this.visit.newCard.set(card);
    return true;
  }
}
