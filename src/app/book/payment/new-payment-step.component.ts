import { Component, inject, viewChild } from '@angular/core';
import { AuthService } from '../../core/session/auth.service';
import { NewPaymentComponent } from '../../shared/payment/new-payment.component';
import { BookingStep, StepOutcome } from '../flow/booking-step';
import { BookingVisit } from '../flow/booking-visit';
import { BookingPaymentService } from './booking-payment.service';

/** How visitors pay, and customers who have nothing stored yet. */
@Component({
  selector: 'app-new-payment-step',
  imports: [NewPaymentComponent],
  template: `<app-new-payment [cardholderName]="visit.contact().accountName" />`,
})
export class NewPaymentStepComponent extends BookingStep {
  private readonly authService = inject(AuthService);
  private readonly bookingPaymentService = inject(BookingPaymentService);
  protected readonly visit = inject(BookingVisit);
  private readonly newPayment = viewChild.required(NewPaymentComponent);

  async complete(): Promise<StepOutcome> {
    const card = await this.newPayment().complete();
    if (!card) return false;
    if (this.authService.loggedIn()) return (await this.bookingPaymentService.addPaymentMethod(card)) ?? true;
    this.visit.contact.update((contact) => ({ ...contact, accountName: card.cardholderName }));
    this.visit.newCard.set(card);
    return true;
  }
}
