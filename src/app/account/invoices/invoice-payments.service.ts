import { inject, Service } from '@angular/core';
import { EMPTY, from, switchMap } from 'rxjs';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import type { InvoicePayment } from '../../core/records/invoice';
import { Errands } from '../../core/requests/errands';
import { answerOf, isDone } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';
import { dueMark, dueMarks, ListedInvoice, PayableJob, toPayable } from './invoice-list';

/** What is about to be paid of an invoice. */
export interface Bill {
  readonly invoice: ListedInvoice;
  readonly payments: readonly InvoicePayment[];
}

/** Pays invoices, each only once, and knows what is still being paid, also when the page was left meanwhile. */
@Service()
export class InvoicePayments {
  private readonly userService = inject(UserService);
  private readonly errands = inject(Errands);
  private underWay: Promise<unknown> = Promise.resolve();

  /** Sends one request for each invoice, and answers when all of them have ended whether all are paid. */
  apply(bills: readonly Bill[], component: string): Promise<boolean> {
    const outcomes = Promise.all(bills.map((bill) => this.pay(bill, component)));
    this.underWay = outcomes;
    return outcomes.then((all) => !all.includes(false));
  }

  async settled(): Promise<void> {
    await this.underWay;
  }

  /** The jobs of an invoice with what is due for them now, or null when that can't be had. */
  async findJobs(invoiceId: number, component: string): Promise<readonly PayableJob[] | null> {
    const body = { invoiceId, retrievePDF: false } as const;
    const reply = await answerOf(this.userService.getInvoiceData(body, component));
    if (!reply) return null;
    const jobs = reply.invoiceData?.jobs ?? [];
    const userId = this.userService.getCurrentUserData().id ?? 0;
    const replies = await Promise.all(
      jobs.map(({ jobId }) => answerOf(this.userService.viewTransactions({ jobId, userId }, component))),
    );
    if (replies.includes(null)) return null;
    return toPayable(
      jobs,
      replies.map((each) => each?.transactions?.[0]),
    );
  }

  private async pay({ invoice, payments }: Bill, component: string): Promise<boolean> {
    const reply = await this.errands.run({
      subject: `pay invoice ${invoice.id}`,
      wish: payments.map((payment) => dueMarks(payment, invoice.jobs)),
      place: 'your invoices',
      send: (earlier) =>
        from(earlier ? this.isAsShown(invoice, component) : [true]).pipe(
          switchMap((isAsShown) =>
            isAsShown ? this.userService.applyPayment({ payments }, component) : EMPTY,
          ),
        ),
      find: async ({ wish }) => {
        const jobs = await this.findJobs(invoice.id, component);
        if (!jobs) return {};
        if (wish.every(({ jobId, after }) => dueMark(jobs, jobId) === after))
          return { responseCode: RESPONSE_CODE.SUCCESS };
        return wish.some(({ jobId, before }) => dueMark(jobs, jobId) === before) ? null : 'unclear';
      },
    });
    return isDone(reply);
  }

  /** An earlier payment may have arrived since: what the customer is about to pay is due no more. */
  private async isAsShown({ id, jobs }: ListedInvoice, component: string): Promise<boolean> {
    const now = await this.findJobs(id, component);
    return !!now && jobs.every(({ jobId }) => dueMark(jobs, jobId) === dueMark(now, jobId));
  }
}
