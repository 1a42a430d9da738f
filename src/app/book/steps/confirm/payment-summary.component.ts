/*
 * Shows the payment method of the booking and, while the card is being edited, a selector for the
 * saved ones. A choice in the selector goes into the pick for the payment step, which
 * BookingAnswers holds, and chosen() derives the method to show from it. The cart learns of it in
 * save(). A method added through the dialog skips save(): add() just settles the pick and closes
 * the card.
 */
import { Component, computed, inject, viewChild } from '@angular/core';
import { faCreditCard } from '@fortawesome/free-solid-svg-icons/faCreditCard';
import { VidadiModalService } from '../../../shared/modal/vidadi-modal.service';
import { BookingAnswers } from '../../stored/booking-answers';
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
      step="payment"
      [canSave]="!!chosen().id"
      (save)="save()"
    >
      @if (card.editing()) {
        <app-payment-selector
          [paymentMethods]="saved.paymentMethods()"
          [data]="chosen()"
          (chosen)="picked.set({ id: $event.id })"
          (addPayment)="add()"
        />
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
  private readonly answers = inject(BookingAnswers);
  protected readonly saved = inject(BookingPaymentService);
  readonly card = viewChild.required(SummaryCardComponent);

  /**
   * Without a payment id in the cart this is an empty object, so the template can read its fields
   * and shows blanks. Passing null asks for the method without regard to an unsaved pick, so the
   * summary doesn't follow what is being tried out in the editor.
   */
  protected readonly payment = computed(() =>
    this.cart.jobRequest().paymentMethod.id ? this.saved.chosen(null) : {},
  );
  /**
   * Month 4 and year 2030 give "4/2030". If either is missing, the text is empty rather than half
   * a date.
   */
  protected readonly expiration = computed(() => {
    const { expMonth, expYear } = this.payment();
    return expMonth && expYear ? `${expMonth}/${expYear}` : '';
  });
  /**
   * The same signal that the summary card sets to null on "Cancel", which is how an unsaved choice
   * is dropped.
   */
  protected readonly picked = this.answers.picked('payment');
  /** The method that the editor shows. */
  protected readonly chosen = computed(() => this.saved.chosen(this.picked()));
  protected readonly icons = { payment: faCreditCard };

  save(): boolean {
    // Has to happen before the pick is settled, because chosen() is computed from that pick. The
    // button is disabled as long as chosen() has no id.
    this.cart.setPaymentMethod(this.chosen());
    this.answers.settle('payment');
    this.card().close();
    return true;
  }

  protected async add(): Promise<void> {
    // A dialog closed without a result changes nothing: the pick stays, and so does the open
    // editor.
    if (!(await openAddPaymentModal(this.modal))) return;
    this.answers.settle('payment');
    this.card().close();
  }
}
