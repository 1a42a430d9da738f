/*
 * Builds the invoices by joining short rows with the jobs they bill, then adds one fixed older
 * invoice. The jobs are made anew on each call, and their totals supply the amounts.
 */
import { onDay } from '../dates.ts';
import { roundToCents, sum } from '../pricing.ts';
import type { OwnInvoice } from '../record-types.ts';
import { jobs } from './jobs.ts';

/**
 * `paidShare` runs from 0, nothing paid, to 1, fully paid. It lowers only the balances: a job of
 * 100 at 0.5 keeps its 100 in `amount` and has a balance of 50.
 */
type Row = readonly [id: number, userId: number, day: number, jobIds: readonly number[], paidShare: number];

const rows: readonly Row[] = [
  [9001, 1001, -20, [401], 0],
  [9002, 1001, -80, [402, 403], 0.5],
  [9003, 1001, -140, [404], 1],
  [9011, 2001, -14, [502], 0],
  [9021, 2002, -7, [512], 0],
];

/** Bills a job that is too old to be listed. */
const olderInvoice = (): OwnInvoice => ({
  id: 9012,
  userId: 2001,
  date: onDay(-45, 12),
  amount: 214.35,
  jobs: [
    {
      jobId: 499,
      balance: 214.35,
      vehicleDescription: '2019 Ford Transit',
      vehicleLicense: 'BXK4471',
      vehicleLabel: 'Van 3',
    },
  ],
});

export function invoices(): readonly OwnInvoice[] {
  const all = jobs();
  const recent = rows.map(([id, userId, day, jobIds, paidShare]) => {
    // An id without a job is dropped silently and adds nothing to the amount.
    const billed = all.filter((job) => jobIds.includes(job.id));
    return {
      id,
      userId,
      date: onDay(day, 12),
      amount: sum(billed.map(({ total = 0 }) => total)),
      jobs: billed.map(({ total = 0, ...job }) => ({
        jobId: job.id,
        balance: roundToCents(total * (1 - paidShare)),
        vehicleDescription: `${job.vehicleYear} ${job.vehicleMake} ${job.vehicleModel}`,
        vehicleVin: job.vehicleVin ?? '',
      })),
    };
  });
  return [...recent, olderInvoice()];
}
