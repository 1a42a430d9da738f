import { inject, Service } from '@angular/core';
import type { InvoicePayment } from '../../core/records/invoice';
import { AskOnce } from '../../core/requests/ask-once';
import { done, failed, Outcome, reasonFor } from '../../core/requests/outcome';
import { answerOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { UserService } from '../../core/user/user.service';
import { HOUR } from '../../core/utilities/dates';
import { UtilitiesService } from '../../core/utilities/utilities.service';
import { dueFor, DueOf, duesOf, ListedInvoice, PayableJob, toPayable } from './invoice-list';

const NOT_PAID = 'There was an error applying one or more payment, please try again.';
const NOT_ARRIVED = 'Your last payment has not reached us. Please check what is due, and pay again.';
const PAID_MEANWHILE =
  'A payment was made since you opened this page, so you were not charged again. Please check what is due now.';

/** What is about to be paid of an invoice. */
export interface Bill {
  readonly invoice: ListedInvoice;
  readonly payments: readonly InvoicePayment[];
}

/** Stays on the device until its customer has heard what became of the payment, and goes with the session. */
interface PaymentNote {
  readonly invoiceId: number;
  readonly dues: readonly DueOf[];
  readonly sentAt: number;
}

const NOTES = 'sentPayments';
const PAYMENT = 'your payment';
const INVOICES = 'your invoices';

/** Pays invoices, each only once, and knows what is still being paid, also when the page was left meanwhile. */
@Service()
export class InvoicePayments {
  private readonly userService = inject(UserService);
  private readonly authService = inject(AuthService);
  private readonly utilitiesService = inject(UtilitiesService);
  private readonly askOnce = inject(AskOnce);
  private underWay: Promise<unknown> = Promise.resolve();

  /** Sends one request for each invoice, and answers when all of them have ended why not all are paid, or "". */
  apply(bills: readonly Bill[], component: string): Promise<string> {
    const outcomes = Promise.all(bills.map((bill) => this.pay(bill, component)));
    this.underWay = outcomes;
    return outcomes.then(asOne);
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
    const userId = this.userService.user().id ?? 0;
    const replies = await Promise.all(
      jobs.map(({ jobId }) => answerOf(this.userService.viewTransactions({ jobId, userId }, component))),
    );
    if (replies.includes(null)) return null;
    return toPayable(
      jobs,
      replies.map((each) => each?.transactions?.[0]),
    );
  }

  /**
   * What became of payments that nobody has heard of since, as after a reload: the message, or "" when they were made.
   * Null when there are none.
   */
  async tellLast(component: string): Promise<string | null> {
    const notes = this.notes();
    if (notes.length === 0) return null;
    const messages = await Promise.all(
      notes.map(async ({ invoiceId, dues, sentAt }) => {
        const look = () => this.lookFor(invoiceId, dues, component);
        const outcome = await this.askOnce.find({ what: PAYMENT, place: INVOICES, look }, sentAt);
        // Of one that is still open the next visit hears more.
        if (outcome.is !== 'unknown') this.forget(invoiceId);
        return outcome.is === 'done' ? '' : reasonFor(outcome, { message: NOT_ARRIVED }).message;
      }),
    );
    return asOne(messages);
  }

  private async pay({ invoice, payments }: Bill, component: string): Promise<string> {
    const dues = duesOf(payments, invoice.jobs);
    const stillOpen = this.authService.watchSession();
    const outcome = await this.askOnce.ask({
      what: PAYMENT,
      place: INVOICES,
      record: `invoice ${invoice.id}`,
      before: async () => {
        const now = await this.findJobs(invoice.id, component);
        if (!now) return failed();
        return isAsShown(invoice, now) ? null : { is: 'outdated', now: 'changed' };
      },
      send: () => {
        this.storeNotes([...this.notes(), { invoiceId: invoice.id, dues, sentAt: Date.now() }]);
        return this.userService.applyPayment({ payments }, component);
      },
      look: () => this.lookFor(invoice.id, dues, component),
      isCostly: true,
    });
    if (outcome.is !== 'unknown' && stillOpen()) this.forget(invoice.id);
    if (outcome.is === 'done') return '';
    return outcome.is === 'outdated' ? PAID_MEANWHILE : reasonFor(outcome, { message: NOT_PAID }).message;
  }

  private async lookFor(
    invoiceId: number,
    dues: readonly DueOf[],
    component: string,
  ): Promise<Outcome | null> {
    const jobs = await this.findJobs(invoiceId, component);
    if (!jobs) return null;
    if (dues.every(({ jobId, after }) => dueFor(jobs, jobId) === after)) return done({});
    // Something else has been paid meanwhile.
    return dues.some(({ jobId, before }) => dueFor(jobs, jobId) === before) ? failed() : null;
  }

  /** After a day people have seen by other ways what became of a payment. */
  private notes(): readonly PaymentNote[] {
    const notes = this.utilitiesService.getRecord<readonly PaymentNote[]>(NOTES) ?? [];
    return notes.filter(({ sentAt }) => Date.now() - sentAt < 24 * HOUR);
  }

  private forget(id: number): void {
    this.storeNotes(this.notes().filter(({ invoiceId }) => invoiceId !== id));
  }

  private storeNotes(notes: readonly PaymentNote[]): void {
    if (notes.length > 0) this.utilitiesService.setRecord(NOTES, notes);
    else this.utilitiesService.removeLocal(NOTES);
  }
}

const asOne = (reasons: readonly string[]) => [...new Set(reasons)].filter(Boolean).join(' ');

/** Another tab, or a payment that came late, may have paid what is still offered here. */
const isAsShown = ({ jobs }: ListedInvoice, now: readonly PayableJob[]) =>
  jobs.every(({ jobId }) => dueFor(jobs, jobId) === dueFor(now, jobId));
