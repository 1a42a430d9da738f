/*
 * Pins down the arithmetic and the rules for invoices and their jobs: status, rounding, totals,
 * sorting and the payments made from entered amounts. Two small builders supply the records, and
 * the expected values are written out by hand.
 */
import type { Invoice } from '../../core/records/invoice';
import {
  dueChangesBy,
  ListedInvoice,
  payable,
  PayableJob,
  paymentsFor,
  sortInvoices,
  statusOf,
  toListed,
  toPayable,
  totalToPay,
} from './invoice-list';

const job = (jobId: number, balance: number, amountToPay = balance): PayableJob => ({
  jobId,
  balance,
  amountToPay,
});
/**
 * The id also serves as the last digit of the day, so it has to stay between 1 and 9.
 */
const invoice = (id: number, amount: number, balance: number, jobs: readonly PayableJob[] = []) =>
  ({ ...toListed({ id, date: `2026-03-0${id} 12:00:00`, amount, balance }), jobs }) satisfies ListedInvoice;

// The edge cases are a negative balance, which still reads as paid, an invoice of 0, which reads
// as unpaid, and a balance above the amount, which has no status.
it.each([
  [100, 100, 'Unpaid'],
  [100, 40, 'Partial'],
  [100, 0, 'Paid'],
  [100, -5, 'Paid'],
  [0, 0, 'Unpaid'],
  [100, 120, ''],
])('an invoice of %d with %d due reads "%s"', (amount, balance, status) => {
  expect(statusOf(invoice(1, amount, balance))).toBe(status);
});

// The entry is held between 0 and the balance and rounded to cents. 1.005 is stored as slightly
// less than it reads, so plain rounding of 1.005 * 100 would give 1.00.
it.each([
  [1000, 120.5],
  [-3, 0],
  [10.125, 10.13],
  [1.005, 1.01],
  [null, 0],
])('a customer who owes 120.50 and enters %d pays %d', (entered, amount) => {
  expect(payable(entered, 120.5)).toBe(amount);
});

it('adds money in cents', () => {
  // In floating point 0.1 + 0.2 is not exactly 0.3, and toBe accepts no deviation.
  expect(totalToPay([invoice(1, 1, 1, [job(1, 0.1), job(2, 0.2)]), invoice(2, 1, 1, [job(3, 4.35)])])).toBe(
    4.65,
  );
});

it('sorts invoices by the name of their status', () => {
  // These read Unpaid, Partial and Paid, and the alphabet reverses them.
  const all = [invoice(1, 10, 10), invoice(2, 10, 5), invoice(3, 10, 0)];
  expect(sortInvoices(all, 'status', 'asc').map(({ id }) => id)).toEqual([3, 2, 1]);
});

it('prefers the balance of a transaction to that of the job, even if it is 0', () => {
  const billed = [
    { jobId: 1, balance: '10.50' },
    { jobId: 2, balance: 20 },
  ];
  // The 0 for job 1 replaces 10.50, the undefined entry is skipped, and job 9 matches no billed
  // job. Job 2 has no transaction and keeps its 20.
  const jobs = toPayable(billed, [{ jobId: 1, balance: 0 }, undefined, { jobId: 9, balance: 5 }]);
  expect(jobs.map(({ balance }) => balance)).toEqual([0, 20]);
});

it('reads amounts that are texts with commas', () => {
  const texts = { id: 1, date: '', amount: '1,250.50', balance: '1,250.50' } as unknown as Invoice;
  expect(statusOf(toListed(texts))).toBe('Unpaid');
  const [{ amountToPay }] = toPayable([{ jobId: 1, balance: '1,250.50' }], []);
  expect(amountToPay).toBe(1250.5);
});

it('does not subtract what was paid twice from the balance of another job', () => {
  const jobs = toPayable(
    [
      { jobId: 1, balance: 80 },
      { jobId: 2, balance: '-30' },
    ],
    [],
  );
  // The -30 of job 2 counts as nothing to pay, so the total is 80 and not 50.
  expect(totalToPay([invoice(1, 50, 50, jobs)])).toBe(80);
});

it('calculates what is due after a payment, in cents', () => {
  const before = [job(1, 30.1, 10.1), job(2, 19.9, 0)];
  const payments = paymentsFor(invoice(1, 50, 50, before), 7);
  expect(payments).toEqual([{ invoiceId: 1, jobId: 1, amount: 10.1, paymentMethodId: 7 }]);
  // Job 1 goes from 3010 to 2000 cents, as 1010 are paid. Job 2 pays 0 and so appears in neither
  // list.
  expect(dueChangesBy(payments, before)).toEqual([{ jobId: 1, before: 3010, after: 2000 }]);
});
