import { DestroyRef, inject, Injectable, signal } from '@angular/core';
import { answerOf } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';
import { dateFromTimestamp } from '../../core/utilities/dates';
import { LatestQuestion } from '../../core/utilities/latest-question';
import { ListedInvoice, toListed } from './invoice-list';
import { InvoicePayments } from './invoice-payments';

export const COMPONENT = 'invoices';

/** The first and the last day of a period, each at any time of day. */
export interface DateRange {
  readonly start: Date;
  readonly end: Date;
}

/** Loads the invoices that the page lists. Their jobs, each with its own balance, follow a little later. */
@Injectable()
export class InvoiceLoader {
  private readonly userService = inject(UserService);
  private readonly payments = inject(InvoicePayments);
  private readonly destroyRef = inject(DestroyRef);
  private readonly question = new LatestQuestion();

  readonly invoices = signal<readonly ListedInvoice[]>([]);
  readonly busy = signal(false);
  readonly knowsJobs = signal(false);
  /** What could not be loaded. */
  readonly failure = signal('');

  /** Resolves once the jobs are known, too. */
  async load({ start, end }: DateRange): Promise<void> {
    const isLatest = this.question.ask();
    const isWanted = () => isLatest() && !this.destroyRef.destroyed;
    this.busy.set(true);
    this.knowsJobs.set(false);
    this.invoices.set([]);
    this.failure.set('');
    // An invoice that is just being paid would otherwise show as due.
    await this.payments.settled();
    const range = { startDate: dayOf(start), endDate: dayOf(end) };
    const reply = await answerOf(
      this.userService.getInvoices({ userId: this.userId(), ...range }, COMPONENT),
    );
    if (!isWanted()) return;
    const invoices = (reply?.invoices ?? []).map(toListed);
    this.invoices.set(invoices);
    this.busy.set(false);
    if (!reply)
      return this.failure.set('Uh oh! There was an issue getting your invoices.  Please try again.');

    const known = await Promise.all(
      invoices.map(async (invoice) => {
        const jobs = await this.payments.findJobs(invoice.id, COMPONENT);
        if (jobs && isWanted()) this.change(invoice.id, { jobs });
        return jobs !== null;
      }),
    );
    if (!isWanted()) return;
    this.knowsJobs.set(true);
    if (known.includes(false))
      this.failure.set('Uh oh! There was an issue getting one or more invoice.  Please try again.');
  }

  change(invoiceId: number, fields: Partial<ListedInvoice>): void {
    this.invoices.update((all) =>
      all.map((invoice) => (invoice.id === invoiceId ? { ...invoice, ...fields } : invoice)),
    );
  }

  private userId(): number {
    return this.userService.user().id ?? 0;
  }
}

const dayOf = (date: Date) => dateFromTimestamp(date).slice(0, 10);
