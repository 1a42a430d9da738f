import { inject, Service } from '@angular/core';
import type { InvoicePayment } from '../../core/records/invoice';
import { isDone, replyOf } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';

export type PaymentOutcome = 'paid' | 'refused' | 'unknown';

/** Pays invoices, and knows what is still being paid, also when the page was left meanwhile. */
@Service()
export class InvoicePayments {
  private readonly userService = inject(UserService);
  private underWay: Promise<unknown> = Promise.resolve();

  /** Sends one request for each invoice, and answers when all of them have ended. */
  apply(
    bills: readonly (readonly InvoicePayment[])[],
    component: string,
  ): Promise<readonly PaymentOutcome[]> {
    const outcomes = Promise.all(
      bills.map(async (payments): Promise<PaymentOutcome> => {
        const reply = await replyOf(this.userService.applyPayment({ payments }, component));
        if (isDone(reply)) return 'paid';
        return reply.responseCode ? 'refused' : 'unknown';
      }),
    );
    this.underWay = outcomes;
    return outcomes;
  }

  async settled(): Promise<void> {
    await this.underWay;
  }
}
