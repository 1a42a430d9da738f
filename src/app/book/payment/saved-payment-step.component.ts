/*
 * Lets customers choose among their stored payment methods and puts the choice into the cart when
 * the step completes. The selector writes into the same signal that the draft and the completion
 * read. A card added in the dialog finishes the step directly.
 */
import { Component, computed, inject, linkedSignal } from '@angular/core';
import type { PaymentMethod } from '../../core/records/payment-method';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { defaultPaymentMethod } from '../../shared/payment/usable-payment-methods.service';
import { BookingFlow } from '../flow/booking-flow';
import { BookingStep, genericError, StepOutcome } from '../flow/booking-step';
import { BookingVisit } from '../flow/booking-visit';
import { JobRequestService } from '../job-request.service';
import { BookingPaymentService } from './booking-payment.service';
import { openAddPaymentModal } from './new-payment-dialog';
import { PaymentSelectorComponent } from './payment-selector.component';

/** How customers pay who have stored payment methods. */
@Component({
  selector: 'app-saved-payment-step',
  imports: [PaymentSelectorComponent],
  template: `
    <app-payment-selector
      [paymentMethods]="paymentMethods()"
      [(data)]="chosen"
      (addPayment)="openAddPaymentModal()"
    />
  `,
})
export class SavedPaymentStepComponent extends BookingStep {
  private readonly cart = inject(JobRequestService);
  private readonly flow = inject(BookingFlow);
  private readonly modal = inject(VidadiModalService);
  protected readonly paymentMethods = inject(BookingPaymentService).paymentMethods;

  private readonly booked = computed(() => this.cart.jobRequest().paymentMethod);
  private readonly formerId = inject(BookingVisit).draftOf<Partial<PaymentMethod>>('payment')?.id;
  /**
   * The customer's pick overwrites this value until the methods or the booked method change, which
   * computes it anew. With a draft of id 7 and methods 5 and 7 it starts at 7; if 7 is gone, the
   * booked method follows, then the default, then an empty record.
   */
  protected readonly chosen = linkedSignal<Partial<PaymentMethod>>(() => {
    const former = this.paymentMethods().find(({ id }) => id === this.formerId);
    return former ?? (this.booked().id ? this.booked() : (defaultPaymentMethod(this.paymentMethods()) ?? {}));
  });

  override draft(): Partial<PaymentMethod> {
    // The id is enough, since the full record is looked up among the current methods on return.
    return { id: this.chosen().id };
  }

  async complete(): Promise<StepOutcome> {
    const method = this.chosen();
    // The empty record that stands for no choice has no id and ends here, before the cart is
    // touched.
    if (!method.id) return genericError;
    this.cart.setPaymentMethod(method);
    return true;
  }

  protected async openAddPaymentModal(): Promise<void> {
    // The call reaches the imported function, not this method of the same name. A falsy answer
    // leaves the step open.
    if (await openAddPaymentModal(this.modal)) this.flow.stepDone();
  }
}
