import { computed, inject, Service } from '@angular/core';
import { codeOf } from '../../core/requests/outcome';
import { answerOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { SavedCards } from '../../core/user/saved-cards';
import { UserService } from '../../core/user/user.service';
import { cardRefused, isCardRefusal, NewCard } from '../../shared/payment/new-card';
import { UsablePaymentMethodsService } from '../../shared/payment/usable-payment-methods.service';
import { genericError, StepError } from '../flow/booking-step';
import { JobRequestService } from '../job-request.service';

const notAdded: StepError = {
  header: 'Bummer!',
  message: "We weren't able add your credit card. Please check your credit card information and try again.",
};

/** The signed-in customer's payment methods, and the one that pays for the booking. */
@Service()
export class BookingPaymentService {
  private readonly userService = inject(UserService);
  private readonly savedCards = inject(SavedCards);
  private readonly authService = inject(AuthService);
  private readonly usablePaymentMethods = inject(UsablePaymentMethodsService);
  private readonly cart = inject(JobRequestService);
  private readonly user = this.userService.user;

  /** What the customer may pay with. */
  readonly paymentMethods = computed(() => this.usablePaymentMethods.among(this.user().paymentMethods ?? []));

  /** Loads the stored methods into the user's record. Answers whether there is one to pay with. */
  async getPaymentMethods(): Promise<boolean> {
    const stillOpen = this.authService.watchSession();
    const reply = await answerOf(this.userService.getPaymentMethods('paymentSelectorComponent'));
    if (!reply || !stillOpen()) return false;
    this.userService.updateUserData({ paymentMethods: reply.paymentMethods });
    // The booking may only have the method's id, or a method that has since been removed.
    const { id } = this.cart.jobRequest().paymentMethod;
    if (id) this.cart.setPaymentMethod(this.paymentMethods().find((method) => method.id === id) ?? {});
    return this.paymentMethods().length > 0;
  }

  /** Stores a new card and selects it for the booking. `isNew` says that the account was just created. */
  async addPaymentMethod(card: NewCard, isNew = false): Promise<StepError | null> {
    const stillOpen = this.authService.watchSession();
    const owner = { userId: this.authService.getUserIdFromToken(), cardholder: card.cardholderName, isNew };
    const outcome = await this.savedCards.add(card, owner, 'dynamic-flow');
    if (!stillOpen()) return genericError;
    if (outcome.is === 'unknown') return { header: 'Uh oh!', message: outcome.message };
    if (outcome.is !== 'done') return isCardRefusal(codeOf(outcome)) ? cardRefused : notAdded;
    const { paymentMethod } = outcome.answer;
    if (!paymentMethod) return genericError;

    await this.getPaymentMethods();
    // Takes the new card, even if another one is the default.
    const [added = paymentMethod] = this.paymentMethods().filter(({ id }) => id === paymentMethod.id);
    this.cart.setPaymentMethod(added);
    return null;
  }
}
