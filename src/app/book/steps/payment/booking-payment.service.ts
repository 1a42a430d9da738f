import { computed, inject, Service, signal } from '@angular/core';
import type { PaymentMethod } from '../../../core/records/payment-method';
import { codeOf } from '../../../core/requests/outcome';
import { answerOf } from '../../../core/requests/reply-of';
import { AuthService } from '../../../core/session/auth.service';
import { SavedCards } from '../../../core/user/saved-cards';
import { UserService } from '../../../core/user/user.service';
import { LatestQuestion } from '../../../core/utilities/latest-question';
import { withPatience } from '../../../platform/patience';
import { cardRefused, isCardRefusal, NewCard } from '../../../shared/payment/new-card';
import {
  defaultPaymentMethod,
  UsablePaymentMethodsService,
  withNewCard,
} from '../../../shared/payment/usable-payment-methods.service';
import { genericError, StepError } from '../booking-step';
import { JobRequestService } from '../../cart/job-request.service';

const notAdded: StepError = {
  header: 'Bummer!',
  message: "We weren't able add your credit card. Please check your credit card information and try again.",
};

/** Loads and adds the payment methods of the signed-in customer, and chooses the method for the booking. */
@Service()
export class BookingPaymentService {
  private readonly userService = inject(UserService);
  private readonly savedCards = inject(SavedCards);
  private readonly authService = inject(AuthService);
  private readonly usablePaymentMethods = inject(UsablePaymentMethodsService);
  private readonly cart = inject(JobRequestService);
  private readonly user = this.userService.user;
  private readonly question = new LatestQuestion();

  /** The methods with which the customer may pay. */
  readonly paymentMethods = computed(() => this.usablePaymentMethods.among(this.user().paymentMethods ?? []));

  private readonly hasFailed = signal(false);
  /** True if the methods could not be loaded, and none are known from before. */
  readonly areMissing = computed(() => this.hasFailed() && !this.user().paymentMethods);

  /**
   * Returns the method that was picked or, without a pick, that of the booking. If it has none, the customer's default is
   * proposed.
   */
  chosen(picked: { readonly id: number } | null): Partial<PaymentMethod> {
    const { paymentMethod: booked } = this.cart.jobRequest();
    const wanted = picked?.id ?? booked.id;
    if (!wanted) return defaultPaymentMethod(this.paymentMethods()) ?? {};
    // After a reload the cart knows only the id of its method.
    const known = [...this.paymentMethods(), booked].find(({ id }) => id === wanted);
    return known ?? (this.user().paymentMethods ? {} : { id: wanted });
  }

  /** Loads the stored methods into the user's record. */
  async getPaymentMethods(): Promise<void> {
    const isLatest = this.question.ask();
    const stillOpen = this.authService.watchSession();
    this.hasFailed.set(false);
    const reply = await answerOf(this.userService.getPaymentMethods('paymentSelectorComponent'));
    // An earlier reply doesn't contain a card that was added in the meantime.
    if (!isLatest() || !stillOpen()) return;
    if (!reply) return this.hasFailed.set(true);
    this.userService.updateUserData({ paymentMethods: reply.paymentMethods ?? [] });
    // The booking may know only the method's id, and the method may have been removed.
    const { id } = this.cart.jobRequest().paymentMethod;
    if (id) this.cart.setPaymentMethod(this.paymentMethods().find((method) => method.id === id) ?? {});
  }

  /**
   * To be called before the booking. The backend charges the default method if the booking names none, so this finds out
   * whether the shown method is still the default: another tab may have added a card since.
   */
  async confirmDefault(): Promise<void> {
    const { paymentMethod } = this.cart.jobRequest();
    if (!paymentMethod.preferred) return;
    const reply = await withPatience(answerOf(this.userService.getPaymentMethods('')));
    if (this.cart.jobRequest().paymentMethod !== paymentMethod) return;
    const now = reply?.paymentMethods?.find(({ preferred }) => preferred);
    if (now && now.id !== paymentMethod.id)
      this.cart.setPaymentMethod({ ...paymentMethod, preferred: false });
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

    await withPatience(this.getPaymentMethods());
    // Takes the new card, even if another one is the default.
    const isAdded = ({ id }: PaymentMethod) => id === paymentMethod.id;
    // A new account has no other cards. Those of any other customer may still be unknown.
    const known = this.user().paymentMethods ?? (isNew ? [] : null);
    if (known && !known.some(isAdded))
      this.userService.updateUserData({ paymentMethods: withNewCard(known, paymentMethod) });
    const [added] = this.usablePaymentMethods.among([paymentMethod]);
    this.cart.setPaymentMethod(this.paymentMethods().find(isAdded) ?? added ?? paymentMethod);
    return null;
  }
}
