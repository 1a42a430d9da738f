/*
 * Checks the two predicates against a table of statuses and fields. Both run for every row, so
 * 'pending' and 'priced' also prove that the kinds exclude each other, and 'none' that neither
 * applies.
 */
import { JOB_REQUEST_STATUS } from '../../core/constants/jobs';
import { isPendingQuote, isPricedQuote } from './quote-kinds';

const times = [{ startDate: '2030-01-02 09:00:00', endDate: '2030-01-02 10:00:00' }];

describe('the kinds of quotes', () => {
  it.each([
    ['PRICING', {}, 'pending'],
    ['PENDING_PARTNER', {}, 'pending'],
    ['PENDING', { times: [] }, 'priced'],
    ['PENDING', { times }, 'none'],
    ['PENDING', { times, fleet: true }, 'priced'],
    ['NEW', { times }, 'none'],
    ['NEW', { fleet: true }, 'priced'],
    ['PENDING_APPROVAL', { times }, 'priced'],
    ['CANCELLED', { fleet: true }, 'none'],
    ['CLAIMED', { fleet: true }, 'none'],
  ] as const)('%s with %o is %s', (status, fields, kind) => {
    // Rows without times leave the field out, which covers undefined besides the empty array.
    const request = { status: JOB_REQUEST_STATUS[status], ...fields };
    expect(isPendingQuote(request)).toBe(kind === 'pending');
    expect(isPricedQuote(request)).toBe(kind === 'priced');
  });
});
