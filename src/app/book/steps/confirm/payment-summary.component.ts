import { Component, computed, inject, linkedSignal, viewChild } from '@angular/core';
import { faCreditCard } from '@fortawesome/free-solid-svg-icons';
import type { PaymentMethod } from '../../../core/records/payment-method';
import { VidadiModalService } from '../../../shared/modal/vidadi-modal.service';
import { JobRequestService } from '../../cart/job-request.service';
import { BookingPaymentService } from '../payment/booking-payment.service';
import { openAddPaymentModal } from '../payment/new-payment-dialog';
import { PaymentSelectorComponent } from '../payment/payment-selector.component';
import { SummaryCardComponent } from './summary-card.component';

/** Shows how the customer pays for the booking, and lets them change it. */
@Component({
  selector: 'app-payment-summary',
  imports: [PaymentSelectorComponent, SummaryCardComponent],
  template: `
    <app-summary-card
      #card
      heading="Payment"
      [icon]="icons.payment"
      [canSave]="!!chosen().id"
      (save)="save()"
    >
      @if (card.editing()) {
        <app-payment-selector [paymentMethods]="paymentMethods()" [(data)]="chosen" (addPayment)="add()" />
      } @else {
        <dl id="paymentSummary" class="facts">
          <div>
            <dt>{{ payment().typeName }}:</dt>
            <dd id="cardSummary">{{ payment().paymentAlias }}</dd>
          </div>
          <div>
            <dt>Cardholder:</dt>
            <dd id="cardHolderSummary">{{ payment().cardholder }}</dd>
          </div>
          <div>
            <dt>Expires:</dt>
            <dd id="expirationSummary">{{ expiration() }}</dd>
          </div>
        </dl>
        <p class="quiet">Rest assured, you won't be charged until your service is complete.</p>
      }
    </app-summary-card>
  `,
  styleUrl: './summary-facts.scss',
})
export class PaymentSummaryComponent {
  private readonly cart = inject(JobRequestService);
  private readonly modal = inject(VidadiModalService);
  protected readonly paymentMethods = inject(BookingPaymentService).paymentMethods;
  readonly card = viewChild.required(SummaryCardComponent);

  protected readonly payment = computed(() => {
    const booked = this.cart.jobRequest().paymentMethod;
    // After a reload the cart knows only the id of the method.
    return this.paymentMethods().find(({ id }) => id === booked.id) ?? booked;
  });
  protected readonly expiration = computed(() => {
    const { expMonth, expYear } = this.payment();
    return expMonth && expYear ? `${expMonth}/${expYear}` : '';
  });
  /** The method that the editor shows. Each time it opens, it begins with the booked method. */
  protected readonly chosen = linkedSignal<
    { payment: Partial<PaymentMethod>; editing: boolean },
    Partial<PaymentMethod>
  >({
    source: () => ({ payment: this.payment(), editing: this.card().editing() }),
    computation: ({ payment }) => payment,
  });
  protected readonly icons = { payment: faCreditCard };

  /** What the editor shows, if the booking holds something else. */
  draft(): Partial<PaymentMethod> | undefined {
    return this.chosen().id === this.payment().id ? undefined : this.chosen();
  }

  save(): boolean {
    this.cart.setPaymentMethod(this.chosen());
    this.card().close();
    return true;
  }

  protected async add(): Promise<void> {
    if (await openAddPaymentModal(this.modal)) this.card().close();
  }
}
