import { DestroyRef, inject, Injectable, signal } from '@angular/core';
import type { Invoice } from '../../core/records/invoice';
import { answerOf } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';
import { dateFromTimestamp } from '../../core/utilities/dates';
import { LatestQuestion } from '../../core/utilities/latest-question';
import { ListedInvoice, PayableJob, toListed, toPayable } from './invoice-list';
import { InvoicePayments } from './invoice-payments.service';

export const COMPONENT = 'invoices';

/** The first and the last day, each as any time of it. */
export interface DateRange {
  readonly start: Date;
  readonly end: Date;
}

/** The invoices that the page lists. Their jobs, each with its own balance, follow a little later. */
@Injectable()
export class InvoiceLoader {
  private readonly userService = inject(UserService);
  private readonly payments = inject(InvoicePayments);
  private readonly destroyRef = inject(DestroyRef);
  private readonly question = new LatestQuestion();

  readonly invoices = signal<readonly ListedInvoice[]>([]);
  readonly busy = signal(false);
  readonly knowsJobs = signal(false);

  /** Resolves when the jobs are known, too. Answers what could not be had, or nothing. */
  async load({ start, end }: DateRange): Promise<string> {
    const isLatest = this.question.ask();
    const isWanted = () => isLatest() && !this.destroyRef.destroyed;
    this.busy.set(true);
    this.knowsJobs.set(false);
    this.invoices.set([]);
    // Else it would show as due what is just being paid.
    await this.payments.settled();
    const range = { startDate: dayOf(start), endDate: dayOf(end) };
    const reply = await answerOf(
      this.userService.getInvoices({ userId: this.userId(), ...range }, COMPONENT),
    );
    if (!isWanted()) return '';
    const invoices = (reply?.invoices ?? []).map(toListed);
    this.invoices.set(invoices);
    this.busy.set(false);
    if (!reply) return 'Uh oh! There was an issue getting your invoices.  Please try again.';

    const known = await Promise.all(
      invoices.map(async (invoice) => {
        const jobs = await this.loadJobs(invoice);
        if (jobs && isWanted()) this.change(invoice.id, { jobs });
        return jobs !== null;
      }),
    );
    if (!isWanted()) return '';
    this.knowsJobs.set(true);
    return known.includes(false)
      ? 'Uh oh! There was an issue getting one or more invoice.  Please try again.'
      : '';
  }

  change(invoiceId: number, fields: Partial<ListedInvoice>): void {
    this.invoices.update((all) =>
      all.map((invoice) => (invoice.id === invoiceId ? { ...invoice, ...fields } : invoice)),
    );
  }

  private async loadJobs({ id }: Invoice): Promise<readonly PayableJob[] | null> {
    const body = { invoiceId: id, retrievePDF: false } as const;
    const reply = await answerOf(this.userService.getInvoiceData(body, COMPONENT));
    if (!reply) return null;
    const jobs = reply.invoiceData?.jobs ?? [];
    const userId = this.userId();
    const replies = await Promise.all(
      jobs.map(({ jobId }) => answerOf(this.userService.viewTransactions({ jobId, userId }, COMPONENT))),
    );
    if (replies.includes(null)) return null;
    return toPayable(
      jobs,
      replies.map((each) => each?.transactions?.[0]),
    );
  }

  private userId(): number {
    return this.userService.getCurrentUserData().id ?? 0;
  }
}

const dayOf = (date: Date) => dateFromTimestamp(date).slice(0, 10);
