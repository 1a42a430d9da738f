import { inject, Service } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import type { InvoicePayment } from '../../core/records/invoice';
import { AskOnce, unknown } from '../../core/requests/ask-once';
import { codeOf, done, failed, Outcome, reasonFor } from '../../core/requests/outcome';
import { answerOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { UserService } from '../../core/user/user.service';
import { HOUR } from '../../core/utilities/dates';
import { UtilitiesService } from '../../core/utilities/utilities.service';
import { dueFor, DueChange, dueChangesBy, ListedInvoice, PayableJob, toPayable } from './invoice-list';

const NOT_PAID = 'There was an error applying one or more payment, please try again.';
const NOT_ARRIVED = 'Your last payment has not reached us. Please check what is due, and pay again.';
const DUE_CHANGED =
  'What is due has changed since you opened this page, so you were not charged for it. Please check what is due now.';

/** What the customer is about to pay of an invoice. */
export interface Bill {
  readonly invoice: ListedInvoice;
  readonly payments: readonly InvoicePayment[];
}

/**
 * A note about a payment that was sent. It stays on the device until the customer has read what became of the payment,
 * or signs out.
 */
interface PaymentNote {
  readonly invoiceId: number;
  readonly dues: readonly DueChange[];
  readonly sentAt: number;
  /** The backend has said that the payment is under way. */
  readonly isPending?: boolean;
}

const { PAYMENTERROR_PENDING } = RESPONSE_CODE;
const NOTES = 'sentPayments';
const PAYMENT = 'your payment';
const INVOICES = 'your invoices';

/** Pays invoices, each only once, and finds out what became of a payment whose page was left or loaded again. */
@Service()
export class InvoicePayments {
  private readonly userService = inject(UserService);
  private readonly authService = inject(AuthService);
  private readonly utilitiesService = inject(UtilitiesService);
  private readonly askOnce = inject(AskOnce);
  private underWay: Promise<unknown> = Promise.resolve();

  /** Sends one request for each invoice. Once all have ended, it returns why some are not paid, or an empty text. */
  apply(bills: readonly Bill[], component: string): Promise<string> {
    const outcomes = Promise.all(bills.map((bill) => this.pay(bill, component)));
    this.underWay = outcomes;
    return outcomes.then(asOne);
  }

  async settled(): Promise<void> {
    await this.underWay;
  }

  /** Returns the jobs of an invoice with what is due for them now, or null if they could not be loaded. */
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
   * Finds out what became of payments whose result nobody has read, for instance because of a reload. Returns a
   * message, or an empty text if the payments were made, or null if there are none.
   */
  async findLastResult(component: string): Promise<string | null> {
    const notes = this.notes();
    if (notes.length === 0) return null;
    const messages = await Promise.all(
      notes.map(async (note) => {
        const { invoiceId, dues, sentAt } = note;
        const look = async () => {
          const found = await this.lookFor(invoiceId, dues, component);
          return found?.is === 'failed' && isUnderWay(note) ? null : found;
        };
        const outcome = await this.askOnce.find({ what: PAYMENT, place: INVOICES, look }, sentAt);
        // The note of a payment that is still open stays for the next time the page opens.
        if (outcome.is !== 'unknown') this.removeNote(invoiceId);
        return outcome.is === 'done' ? '' : reasonFor(outcome, { message: NOT_ARRIVED }).message;
      }),
    );
    return asOne(messages);
  }

  private async pay({ invoice, payments }: Bill, component: string): Promise<string> {
    const dues = dueChangesBy(payments, invoice.jobs);
    const stillOpen = this.authService.watchSession();
    let isSent = false;
    const outcome = await this.askOnce.ask({
      what: PAYMENT,
      place: INVOICES,
      record: `invoice ${invoice.id}`,
      before: async () => {
        const now = await this.findJobs(invoice.id, component);
        if (!now) return failed();
        if (!isAsShown(invoice, now)) return { is: 'outdated', now: 'changed' };
        const isPending = this.notes().some((note) => note.invoiceId === invoice.id && isUnderWay(note));
        return isPending ? unknown({ what: PAYMENT, place: INVOICES }, PAYMENTERROR_PENDING) : null;
      },
      send: () => {
        isSent = true;
        this.storeNotes([...this.notes(), { invoiceId: invoice.id, dues, sentAt: Date.now() }]);
        return this.userService.applyPayment({ payments }, component);
      },
      look: () => this.lookFor(invoice.id, dues, component),
      isCostly: true,
    });
    // The note of an earlier payment, or of another tab's, stays if nothing was sent now.
    if (isSent && outcome.is !== 'unknown' && stillOpen()) this.removeNote(invoice.id);
    if (codeOf(outcome) === PAYMENTERROR_PENDING)
      this.storeNotes(
        this.notes().map((note) => (note.invoiceId === invoice.id ? { ...note, isPending: true } : note)),
      );
    if (outcome.is === 'done') return '';
    return outcome.is === 'outdated' ? DUE_CHANGED : reasonFor(outcome, { message: NOT_PAID }).message;
  }

  private async lookFor(
    invoiceId: number,
    dues: readonly DueChange[],
    component: string,
  ): Promise<Outcome | null> {
    const jobs = await this.findJobs(invoiceId, component);
    if (!jobs) return null;
    if (dues.every(({ jobId, after }) => dueFor(jobs, jobId) === after)) return done({});
    // If the amounts due are neither those before nor those after the payment, something else has been paid meanwhile.
    return dues.some(({ jobId, before }) => dueFor(jobs, jobId) === before) ? failed() : null;
  }

  /** Returns the notes of the last day. Later, people have found out in other ways what became of a payment. */
  private notes(): readonly PaymentNote[] {
    const notes = this.utilitiesService.getRecord<readonly PaymentNote[]>(NOTES) ?? [];
    return notes.filter(({ sentAt }) => Date.now() - sentAt < 24 * HOUR);
  }

  private removeNote(id: number): void {
    this.storeNotes(this.notes().filter(({ invoiceId }) => invoiceId !== id));
  }

  private storeNotes(notes: readonly PaymentNote[]): void {
    if (notes.length > 0) this.utilitiesService.setRecord(NOTES, notes);
    else this.utilitiesService.removeLocal(NOTES);
  }
}

/** Returns whether a payment that was pending may still be made. After an hour, the customer may pay again. */
const isUnderWay = ({ isPending, sentAt }: PaymentNote) => !!isPending && Date.now() - sentAt < HOUR;

const asOne = (reasons: readonly string[]) => [...new Set(reasons)].filter(Boolean).join(' ');

/**
 * Returns whether the amounts due are those that the page shows. Another tab, or a payment that arrived late, may have
 * paid some of them.
 */
const isAsShown = ({ jobs }: ListedInvoice, now: readonly PayableJob[]) =>
  jobs.every(({ jobId }) => dueFor(jobs, jobId) === dueFor(now, jobId));
