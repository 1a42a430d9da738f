import { afterRenderEffect, Component, computed, inject, viewChild } from '@angular/core';
import { AuthService } from '../../../core/session/auth.service';
import { NewPaymentComponent } from '../../../shared/payment/new-payment.component';
import { PreauthNoteComponent } from '../../../shared/payment/preauth-note.component';
import { TakesFocusDirective } from '../../../shared/widgets/takes-focus.directive';
import { BookingStep, StepOutcome } from '../booking-step';
import { BookingAnswers } from '../../stored/booking-answers';
import { BookingPaymentService } from './booking-payment.service';

/** The step that asks for a card. It is for visitors, and for customers without saved payment methods. */
@Component({
  selector: 'app-new-payment-step',
  imports: [NewPaymentComponent, PreauthNoteComponent, TakesFocusDirective],
  template: `
    <div class="stack" [appTakesFocus]="!enteredCard()">
      @if (enteredCard(); as card) {
        <div class="notice notice-success">
          <p>
            We have your card ending in <strong>{{ card.last4 }}</strong>.
          </p>
          <button type="button" class="link" (click)="enteredCard.set(null)">Use another card</button>
        </div>
        <app-preauth-note />
      } @else {
        <app-new-payment [cardholderName]="cardholderName" />
      }
    </div>
  `,
  host: { class: 'stack' },
})
export class NewPaymentStepComponent extends BookingStep {
  private readonly authService = inject(AuthService);
  private readonly bookingPaymentService = inject(BookingPaymentService);
  private readonly answers = inject(BookingAnswers);
  private readonly newPayment = viewChild(NewPaymentComponent);

  /** The card that a visitor has entered. It is still there when the visitor comes back to this step. */
  protected readonly enteredCard = this.answers.newCard;

  private readonly isVisitor = !this.authService.loggedIn();
  private readonly knownName = this.isVisitor
    ? this.answers.cardholder() || this.answers.contact().accountName
    : '';
  private readonly typedName = this.answers.answer('typed cardholder', '');
  protected readonly cardholderName = this.typedName() || this.knownName;

  override readonly ready = computed(() => !!this.enteredCard() || !!this.newPayment()?.isReady());

  /** Nobody is charged for a visitor's card yet, so it also counts when the visitor goes back. */
  override readonly hasCard = computed(() => this.isVisitor && !!this.newPayment()?.isValid());

  constructor() {
    super();
    afterRenderEffect(() => {
      const name = this.newPayment()?.enteredName() ?? '';
      this.typedName.set(name === this.knownName ? '' : name);
    });
  }

  async complete(): Promise<StepOutcome> {
    const card = this.enteredCard() ?? (await this.newPayment()?.complete());
    if (!card) return false;
    if (this.authService.loggedIn()) {
      // The gateway's token can be used only once.
      this.enteredCard.set(null);
      return (await this.bookingPaymentService.addPaymentMethod(card)) ?? true;
    }
    this.proposeName(card.cardholderName.trim());
    this.enteredCard.set(card);
    return true;
  }

  /**
   * Proposes the cardholder's name for the contact details, since most people pay with their own card. A name that the
   * visitor has entered there stays.
   */
  private proposeName(cardholder: string): void {
    const proposed = this.answers.cardholder();
    this.answers.cardholder.set(cardholder);
    this.answers.contact.update((contact) => {
      const isOwn = !!contact.accountName && contact.accountName !== proposed;
      return isOwn ? contact : { ...contact, accountName: cardholder };
    });
  }
}
