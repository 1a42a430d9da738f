/*
 * Adds and removes payment methods and changes the default one, each time through `AskOnce`. Every
 * method hands over a `send` that makes the change, and a check that reads the outcome from a
 * freshly fetched list. A new card has no known id, so the ids noted before sending tell it from
 * the former ones. The other two methods look for the id that they were given.
 */
import { inject, Service } from '@angular/core';
import type { CardToken } from '../../platform/card-gateway/card-gateway';
import type { PaymentMethod } from '../records/payment-method';
import { AskOnce } from '../requests/ask-once';
import { done, failed, findAdded } from '../requests/outcome';
import { answerOf, countedAsDone } from '../requests/reply-of';
import { withPatience } from '../../platform/patience';
import { UserService } from './user.service';

const METHODS = 'your payment methods';

/** Whose card `SavedCards` adds, and how. */
interface CardOwner {
  readonly userId?: number | null;
  readonly cardholder: string;
  /** The card becomes the default payment method. */
  readonly preferred?: boolean;
  /** The account was just created, so there are no other cards to compare with. */
  readonly isNew?: boolean;
}

/** Adds cards to a user's payment methods, and removes them. */
@Service()
export class SavedCards {
  private readonly userService = inject(UserService);
  private readonly askOnce = inject(AskOnce);

  /**
   * `isNew` is split off, so that it is not sent to the backend with the rest of the owner.
   */
  add({ nonce, last4 }: CardToken, { isNew, ...owner }: CardOwner, component: string) {
    const { userId = null } = owner;
    // Null means that no list arrived, which must not be confused with an empty list.
    const methods = async (): Promise<readonly PaymentMethod[] | null> =>
      (await answerOf(this.userService.getPaymentMethodsForUser(userId, component)))?.paymentMethods ?? null;
    // Filled in by `before` and read by `look`, so it has to live outside both. It stays null if
    // the former cards could not be fetched.
    let former: readonly number[] | null = null;
    return this.askOnce.ask<{ readonly paymentMethod?: PaymentMethod }>({
      what: 'your new card',
      place: METHODS,
      before: async () => {
        former = isNew ? [] : ((await withPatience(methods()))?.map(({ id }) => id) ?? null);
        return null;
      },
      send: () => this.userService.addPaymentMethod({ ...owner, nonce, description: '' }, component),
      // The last four digits alone may also fit a former card. If card 3 and the new card 9 both
      // end in 4242, only 9 is missing from `former`.
      look: async () =>
        findAdded(
          await methods(),
          former,
          (one) => one.last4 === last4,
          (paymentMethod) => ({ paymentMethod }),
        ),
    });
  }

  /** Makes this the default payment method. */
  prefer({ id, paymentType }: PaymentMethod) {
    const body = { id, paymentType, preferred: true };
    return this.askOnce.ask<object>({
      what: 'your new default payment method',
      place: METHODS,
      send: () => this.userService.updatePaymentMethod(body).map(countedAsDone),
      look: async () => {
        const reply = await answerOf(this.userService.getPaymentMethods(''));
        // Without a reply the outcome stays open. A reply in which this card is not the preferred
        // one is a definite failure.
        if (!reply) return null;
        return reply.paymentMethods?.some((one) => one.id === id && one.preferred) ? done({}) : failed();
      },
    });
  }

  /** Removes a card of the signed-in user. */
  remove(id: number, component: string) {
    return this.askOnce.remove({
      what: 'your request to remove the card',
      place: METHODS,
      send: () => this.userService.removePaymentMethod(id, component),
      isGone: async () => {
        const reply = await answerOf(this.userService.getPaymentMethods(component));
        // A missing reply is passed on as it is and does not count as gone. A reply without a list
        // of methods does.
        return reply && !reply.paymentMethods?.some((method) => method.id === id);
      },
    });
  }
}
