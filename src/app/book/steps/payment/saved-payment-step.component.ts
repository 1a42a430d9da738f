/*
 * Asks how to pay, either with the list of saved methods or with the nested step for a new card.
 * The pick is kept in the booking's answers, and the payment service turns it into the method to
 * show, with the booked or default method as fallback. The cart gets that method only in
 * `complete()`, while a new card is put there by the payment service itself.
 */
import { Component, computed, ElementRef, inject, linkedSignal, viewChild } from '@angular/core';
import { ErrorComponent } from '../../../shared/errors/error.component';
import { TryAgainComponent } from '../../../shared/errors/try-again.component';
import { VidadiModalService } from '../../../shared/modal/vidadi-modal.service';
import { BookingFlow } from '../../pages/booking-flow';
import { BookingStep, StepOutcome } from '../booking-step';
import { BookingAnswers } from '../../stored/booking-answers';
import { JobRequestService } from '../../cart/job-request.service';
import { BookingPaymentService } from './booking-payment.service';
import { openAddPaymentModal } from './new-payment-dialog';
import { NewPaymentStepComponent } from './new-payment-step.component';
import { PaymentSelectorComponent } from './payment-selector.component';

/**
 * The step that asks how to pay if the customer has saved payment methods. As long as none are known, it asks for a
 * card.
 */
@Component({
  selector: 'app-saved-payment-step',
  imports: [ErrorComponent, NewPaymentStepComponent, PaymentSelectorComponent, TryAgainComponent],
  template: `
    @if (payment.areMissing()) {
      <app-error [error]="notLoaded">
        <app-try-again (pressed)="payment.getPaymentMethods()" />
      </app-error>
    }
    @if (asksForCard()) {
      <app-new-payment-step />
    } @else {
      <app-payment-selector
        [paymentMethods]="payment.paymentMethods()"
        [data]="chosen()"
        (chosen)="picked.set({ id: $event.id })"
        (addPayment)="openAddPaymentModal()"
      />
    }
  `,
  host: { class: 'stack' },
})
export class SavedPaymentStepComponent extends BookingStep {
  private readonly cart = inject(JobRequestService);
  private readonly flow = inject(BookingFlow);
  private readonly modal = inject(VidadiModalService);
  private readonly answers = inject(BookingAnswers);
  protected readonly payment = inject(BookingPaymentService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly newCard = viewChild(NewPaymentStepComponent);
  protected readonly notLoaded = { message: 'There was a problem getting your payment methods' };

  /**
   * Holds only the id, so the method is looked up again whenever the loaded methods change.
   */
  protected readonly picked = this.answers.picked('payment');
  protected readonly chosen = computed(() => this.payment.chosen(this.picked()));
  /** If the saved methods come late, they replace the fields, but not while the customer is typing a card. */
  protected readonly asksForCard = linkedSignal<boolean, boolean>({
    // While no method is known, `chosen()` is `{}` and the form is shown. When a method with id 5
    // arrives, this becomes false and the list takes over, unless the form was shown and the focus
    // is inside this step. The focus is no signal: leaving the field doesn't swap the form, only
    // the next change of `chosen()` can.
    source: () => !this.chosen().id,
    computation: (isUnknown, former) =>
      isUnknown || (!!former?.value && this.element.contains(document.activeElement)),
  });

  /**
   * With the list shown there is no nested step, so this is true even without a method.
   * `complete()` catches that case.
   */
  override readonly ready = computed(() => this.newCard()?.ready() ?? true);

  override accept(): void {
    // Turns a method that was only proposed, such as the default, into a pick. `chosen()` then
    // keeps to it even if another method becomes the default.
    const { id } = this.chosen();
    if (id) this.picked.set({ id });
  }

  async complete(): Promise<StepOutcome> {
    const newCard = this.newCard();
    if (newCard) return newCard.complete();
    const method = this.chosen();
    if (!method.id)
      return { header: 'Uh oh!', message: 'Your payment method was not selected. Please try again.' };
    this.cart.setPaymentMethod(method);
    this.answers.settle('payment');
    return true;
  }

  protected async openAddPaymentModal(): Promise<void> {
    // `addPaymentMethod()` has already put the new card into the cart, so the step ends here
    // without `complete()`.
    if (!(await openAddPaymentModal(this.modal))) return;
    this.answers.settle('payment');
    this.flow.stepDone();
  }
}
