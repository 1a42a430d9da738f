import { inject, Service } from '@angular/core';
import type { CardToken } from '../../platform/card-gateway/card-gateway';
import { RESPONSE_CODE } from '../constants/response-code';
import type { PaymentMethod } from '../records/payment-method';
import { Errands, findNew } from '../requests/errands';
import { answerOf } from '../requests/reply-of';
import { fingerprint } from '../requests/sent-errands';
import { withPatience } from '../utilities/patience';
import { UserService } from './user.service';

const METHODS = 'your payment methods';

interface CardOwner {
  readonly userId?: number | null;
  readonly cardholder: string;
  /** It becomes the one that pays when no other is named. */
  readonly preferred?: boolean;
}

/** Adds cards to a user's means of payment and takes them away: each only once, also when the reply gets lost. */
@Service()
export class CardErrands {
  private readonly userService = inject(UserService);
  private readonly errands = inject(Errands);

  add({ nonce, last4 }: CardToken, owner: CardOwner, component: string) {
    const { userId = null } = owner;
    const methods = async (): Promise<readonly PaymentMethod[] | null> =>
      (await answerOf(this.userService.getPaymentMethodsForUser(userId, component)))?.paymentMethods ?? null;
    return this.errands.run({
      subject: `add card ${cardMark(last4)} of ${userId}`,
      wish: null,
      place: METHODS,
      former: async () => (await withPatience(methods()))?.map(({ id }) => id) ?? null,
      send: () => this.userService.addPaymentMethod({ ...owner, nonce, description: '' }, component),
      find: async ({ former }) =>
        findNew(
          await methods(),
          former,
          (one) => one.last4 === last4,
          (paymentMethod) => ({ responseCode: RESPONSE_CODE.SUCCESS, paymentMethod }),
        ),
    });
  }

  /** A card of the signed-in user's. */
  remove(id: number, component: string) {
    return this.errands.remove({
      subject: `remove card ${id}`,
      place: METHODS,
      send: () => this.userService.removePaymentMethod(id, component),
      isGone: async () => {
        const reply = await answerOf(this.userService.getPaymentMethods(component));
        return reply && !reply.paymentMethods?.some((method) => method.id === id);
      },
    });
  }
}

/** Few people know the last digits of a card, so this fits many. */
export const cardMark = (last4: string) => fingerprint(last4, 2);
