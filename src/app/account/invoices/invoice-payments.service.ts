import { inject, Service } from '@angular/core';
import { from, of, switchMap } from 'rxjs';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import type { InvoicePayment } from '../../core/records/invoice';
import type { ApiResponse } from '../../core/requests/api-response';
import { Errands, reasonFor } from '../../core/requests/errands';
import { answerOf, isDone } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';
import { dueMark, dueMarks, ListedInvoice, PayableJob, toPayable } from './invoice-list';

const NOT_PAID = 'There was an error applying one or more payment, please try again.';
const PAID_MEANWHILE =
  'Something has been paid since you opened this page, so nothing was paid twice. Please check what is due now.';

/** What is about to be paid of an invoice. */
export interface Bill {
  readonly invoice: ListedInvoice;
  readonly payments: readonly InvoicePayment[];
}

interface Payment extends ApiResponse {
  /** Why nothing was sent. */
  readonly refusal?: string;
}

/** Pays invoices, each only once, and knows what is still being paid, also when the page was left meanwhile. */
@Service()
export class InvoicePayments {
  private readonly userService = inject(UserService);
  private readonly errands = inject(Errands);
  private underWay: Promise<unknown> = Promise.resolve();

  /** Sends one request for each invoice, and answers when all of them have ended why not all are paid, or "". */
  apply(bills: readonly Bill[], component: string): Promise<string> {
    const outcomes = Promise.all(bills.map((bill) => this.pay(bill, component)));
    this.underWay = outcomes;
    return outcomes.then((reasons) => [...new Set(reasons)].filter(Boolean).join(' '));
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

  private async pay({ invoice, payments }: Bill, component: string): Promise<string> {
    const reply = await this.errands.run<Payment, readonly ReturnType<typeof dueMarks>[]>({
      subject: `pay invoice ${invoice.id}`,
      wish: payments.map((payment) => dueMarks(payment, invoice.jobs)),
      place: 'your invoices',
      send: () =>
        from(this.findJobs(invoice.id, component)).pipe(
          switchMap((now) =>
            isAsShown(invoice, now)
              ? this.userService.applyPayment({ payments }, component)
              : of({ responseCode: RESPONSE_CODE.SUCCESS, refusal: now ? PAID_MEANWHILE : NOT_PAID }),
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
    if (isDone(reply)) return reply.refusal ?? '';
    return reasonFor(reply, { message: NOT_PAID }).message;
  }
}

/** Another tab, or a payment that came late, may have paid what is still offered here. */
const isAsShown = ({ jobs }: ListedInvoice, now: readonly PayableJob[] | null) =>
  !!now && jobs.every(({ jobId }) => dueMark(jobs, jobId) === dueMark(now, jobId));
