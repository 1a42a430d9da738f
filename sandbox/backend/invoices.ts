/*
 * Lists a user's invoices, returns one as data or as a PDF, takes payments and lists the billed
 * jobs. What is due is recorded for each job, so a payment lowers the balance of one job, and the
 * balance of an invoice is added up whenever it is needed. Lookups start from ownInvoices, which
 * keeps them to the user's own invoices; applypayment reads the records directly, but only after
 * objection has checked each payment that way.
 */
import type { InvoicePayment } from '../../src/app/core/records/invoice.ts';
import type { OrgScope } from '../../src/app/core/records/org-scope.ts';
import type { Operations, UserCall } from './operation.ts';
import { done, forUser, Pdf, refused } from './operation.ts';
import { roundToCents, sum } from './pricing.ts';
import type { OwnInvoice } from './record-types.ts';

const dollars = (amount: number) => `$${amount.toFixed(2)}`;

/**
 * Cuts off the time of day. The list below compares the results as text, which needs dates that
 * begin with the year, then the month, then the day.
 */
const day = (date: string) => date.slice(0, 10);

/**
 * As the sum isn't stored on the invoice, a payment has only the job to update. Jobs with 40 and
 * 25.50 due make 65.50.
 */
const balanceOf = ({ jobs }: OwnInvoice) => sum(jobs.map(({ balance }) => balance));

const ownInvoices = ({ records, user }: UserCall) =>
  records.invoices.filter(({ userId }) => userId === user.id);

const asPdf = (invoice: OwnInvoice) =>
  new Pdf(`Invoice ${invoice.id}`, [
    `Date: ${day(invoice.date)}`,
    ...invoice.jobs.map(({ jobId, vehicleDescription }) => `Job ${jobId}: ${vehicleDescription}`),
    `Total: ${dollars(invoice.amount)}`,
    `Balance due: ${dollars(balanceOf(invoice))}`,
  ]);

/** Returns why a payment can't be made, or null. */
function objection({ amount, jobId, invoiceId, paymentMethodId }: InvoicePayment, call: UserCall) {
  const invoice = ownInvoices(call).find(({ id }) => id === invoiceId);
  const job = invoice?.jobs.find((one) => one.jobId === jobId);
  // Covers three cases: the invoice doesn't exist, it belongs to somebody else, or it doesn't
  // contain this job.
  if (!job) return refused('INVALID_VALUE', 'There is no such invoice.');
  // A payment method that isn't found has no userId to compare and is refused here as well.
  if (call.records.paymentMethods.get(paymentMethodId)?.userId !== call.user.id)
    return refused('INVALID_PAYMENTMETHOD', 'This is not one of your payment methods.');
  // Paying exactly what is due is allowed, and so is paying a part of it.
  if (amount > job.balance) return refused('PAYMENTMETHOD_AMOUNT', 'This is more than what is due.');
  // Any amount that ends in 13 cents, such as 20.13, is declined, which makes this refusal easy to
  // bring about.
  if (amount.toFixed(2).endsWith('.13')) return refused('PAYMENTERROR_DECLINED', 'The card was declined.');
  return null;
}

export const invoices: Operations = {
  '/transaction/getinvoices': forUser((range: OrgScope & { startDate: string; endDate: string }, call) => {
    const { startDate, endDate } = range;
    // Both ends of the range are included, and a missing end sets no limit. The jobs are replaced
    // by their balance, and the total below covers only the listed invoices.
    const listed = ownInvoices(call)
      .filter(
        ({ date }) => (!startDate || day(date) >= day(startDate)) && (!endDate || day(date) <= day(endDate)),
      )
      .map(({ jobs, ...invoice }) => ({ ...invoice, balance: balanceOf({ jobs, ...invoice }) }));
    return done({ invoices: listed, balance: sum(listed.map(({ balance }) => balance)) });
  }),

  '/transaction/getinvoice': forUser((body: { invoiceId: number | string; retrievePDF?: boolean }, call) => {
    // The id may arrive as text, but the records use numbers.
    const invoice = ownInvoices(call).find(({ id }) => id === Number(body.invoiceId));
    if (!invoice) return refused('INVALID_VALUE', 'There is no such invoice.');
    // The PDF is the default: only an explicit false returns the data, a missing flag doesn't.
    return body.retrievePDF === false ? done({ invoiceData: invoice }) : asPdf(invoice);
  }),

  '/transaction/applypayment': forUser(({ payments }: { payments: readonly InvoicePayment[] }, call) => {
    // All payments are checked before the first is applied, so one refusal leaves every balance as
    // it was.
    const refusal = payments.map((payment) => objection(payment, call)).find(Boolean);
    if (refusal) return refusal;
    for (const { amount, jobId, invoiceId } of payments) {
      // Read anew for each payment, so that a second payment for the same invoice builds on the
      // first.
      const invoice = call.records.invoices.get(invoiceId);
      if (!invoice) continue;
      // Rounding removes what binary fractions leave behind: 0.3 - 0.1 gives 0.19999999999999998,
      // which becomes 0.2.
      const jobs = invoice.jobs.map((job) =>
        job.jobId === jobId ? { ...job, balance: roundToCents(job.balance - amount) } : job,
      );
      call.records.invoices.change(invoiceId, { jobs });
    }
    return done();
  }),

  '/transaction/viewtransactions': forUser(({ jobId }: { jobId?: number }, call) => {
    // Returns the billed jobs themselves, with what is still due, and all of them if no job is
    // named.
    const billed = ownInvoices(call).flatMap(({ jobs }) => jobs);
    return done({ transactions: billed.filter((one) => !jobId || one.jobId === jobId) });
  }),
};
