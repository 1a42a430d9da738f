import type { Invoice, InvoiceJob, InvoicePayment, Transaction } from '../../core/records/invoice';
import { amountFrom, cents } from '../../core/utilities/money';

/** What an invoice bills for one job, and what the customer is about to pay of it. */
export type PayableJob = Omit<InvoiceJob, 'balance'> & {
  readonly balance: number;
  readonly amountToPay: number;
};

/** An invoice with its jobs, as soon as they are known. */
export type ListedInvoice = Invoice & { readonly jobs: readonly PayableJob[] };

export type SortColumn = 'date' | 'amount' | 'balance' | 'status';
export type SortDirection = 'asc' | 'desc';

/** The balance of an invoice that was paid twice is negative, and counts as 0. */
export function toListed(invoice: Invoice): ListedInvoice {
  const [amount, balance] = [invoice.amount, invoice.balance].map(amountFrom);
  return { ...invoice, amount, balance: Math.max(0, balance), jobs: [] };
}

export const isPaid = ({ balance }: Invoice) => balance === 0;

/** An invoice is paid job by job. Without its jobs, it is unknown what to pay. */
export const isPayable = ({ jobs }: ListedInvoice) => jobs.some(({ balance }) => balance > 0);

/** An invoice over $0 counts as unpaid. */
export function statusOf({ amount, balance }: Invoice): 'Unpaid' | 'Partial' | 'Paid' | '' {
  if (balance === amount) return 'Unpaid';
  if (balance === 0) return 'Paid';
  return balance < amount ? 'Partial' : '';
}

export function sortInvoices(
  invoices: readonly ListedInvoice[],
  column: SortColumn,
  direction: SortDirection,
): readonly ListedInvoice[] {
  const compare: Readonly<Record<SortColumn, (one: Invoice, other: Invoice) => number>> = {
    date: (one, other) => compareTexts(one.date ?? '', other.date ?? ''),
    amount: (one, other) => one.amount - other.amount,
    balance: (one, other) => one.balance - other.balance,
    status: (one, other) => compareTexts(statusOf(one), statusOf(other)),
  };
  const sign = direction === 'asc' ? 1 : -1;
  return [...invoices].sort((one, other) => sign * compare[column](one, other));
}

/**
 * Returns the jobs with what is still due for each: the balance of its transaction or, without one, that of the job.
 */
export function toPayable(
  jobs: readonly InvoiceJob[],
  transactions: readonly (Transaction | undefined)[],
): readonly PayableJob[] {
  return jobs.map((job) => {
    const transaction = transactions.find((each) => each?.jobId === job.jobId);
    const due = [transaction?.balance, job.balance].find((each) => each !== undefined && each !== '');
    const balance = amountFrom(due) || 0;
    return { ...job, balance, amountToPay: payable(balance, balance) };
  });
}

/** Returns how much of the entered amount can be paid: at most the balance, in whole cents. */
export function payable(entered: number | null, balance: number): number {
  return cents(Math.max(Math.min(entered || 0, balance), 0)) / 100;
}

export function totalToPay(invoices: readonly ListedInvoice[]): number {
  const amounts = invoices.flatMap(({ jobs }) => jobs).map(({ amountToPay }) => cents(amountToPay));
  return amounts.reduce((sum, amount) => sum + amount, 0) / 100;
}

export function paymentsFor(
  { id: invoiceId, jobs }: ListedInvoice,
  paymentMethodId: number,
): readonly InvoicePayment[] {
  return jobs
    .map(({ jobId, amountToPay, balance }) => ({ jobId, amount: payable(amountToPay, balance) }))
    .filter(({ amount }) => amount > 0)
    .map((payment) => ({ ...payment, invoiceId, paymentMethodId }));
}

/** Returns what is due for a job, in cents, or null if that isn't known. */
export function dueFor(jobs: readonly PayableJob[], id: number): number | null {
  const job = jobs.find(({ jobId }) => jobId === id);
  return job ? cents(job.balance) : null;
}

/** What is due for a job before and after a payment, in cents. */
export interface DueChange {
  readonly jobId: number;
  readonly before: number | null;
  readonly after: number;
}

export function dueChangesBy(
  payments: readonly InvoicePayment[],
  jobs: readonly PayableJob[],
): readonly DueChange[] {
  return payments.map(({ jobId, amount }) => {
    const before = dueFor(jobs, jobId);
    return { jobId, before, after: (before ?? 0) - cents(amount) };
  });
}

function compareTexts(one: string, other: string): number {
  if (one === other) return 0;
  return one < other ? -1 : 1;
}
