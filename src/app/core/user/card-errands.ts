import { inject, Service } from '@angular/core';
import type { CardToken } from '../../platform/card-gateway/card-gateway';
import { RESPONSE_CODE } from '../constants/response-code';
import type { PaymentMethod } from '../records/payment-method';
import { Errands } from '../requests/errands';
import { answerOf } from '../requests/reply-of';
import { withPatience } from '../utilities/patience';
import { UserService } from './user.service';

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

  async add({ nonce, last4 }: CardToken, owner: CardOwner, component: string) {
    const { userId = null } = owner;
    const methods = async (): Promise<readonly PaymentMethod[] | null> =>
      (await answerOf(this.userService.getPaymentMethodsForUser(userId, component)))?.paymentMethods ?? null;
    const former = (await withPatience(methods())) ?? [];
    return this.errands.run({
      name: `add card ${last4} of ${userId}`,
      send: () => this.userService.addPaymentMethod({ ...owner, nonce, description: '' }, component),
      find: async () => {
        const all = await methods();
        if (!all) return {};
        const isNew = ({ id }: PaymentMethod) => former.every((one) => one.id !== id);
        const paymentMethod = all.find((one) => one.last4 === last4 && isNew(one));
        return paymentMethod ? { responseCode: RESPONSE_CODE.SUCCESS, paymentMethod } : null;
      },
    });
  }

  /** A card of the signed-in user's. */
  remove(id: number, component: string) {
    return this.errands.run({
      name: `remove card ${id}`,
      send: () => this.userService.removePaymentMethod(id, component),
      find: async () => {
        const reply = await answerOf(this.userService.getPaymentMethods(component));
        if (!reply) return {};
        const isThere = reply.paymentMethods?.some((method) => method.id === id);
        return isThere ? null : { responseCode: RESPONSE_CODE.SUCCESS };
      },
    });
  }
}
