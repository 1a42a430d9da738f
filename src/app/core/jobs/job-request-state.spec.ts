/*
 * Checks `changeSince` with pairs of records, each made of a status and the fields that matter
 * beside it.
 */
import { JOB_REQUEST_STATUS } from '../constants/jobs';
import { changeSince } from './job-request-state';

const monday = [{ startDate: '2027-01-04 09:00:00', endDate: '2027-01-04 11:00:00' }];
const friday = [{ startDate: '2027-01-08 09:00:00', endDate: '2027-01-08 11:00:00' }];

// In the second row the status stays NEW, but the added time alone makes it an appointment.
// 'deleted' takes a move into CANCELLED, so the last row, cancelled before and after, gives null.
it.each([
  ['PENDING', {}, 'NEW', { times: monday }, 'appointment'],
  ['NEW', {}, 'NEW', { times: monday }, 'appointment'],
  // The request has a time, but has not been approved yet.
  ['NEW', { times: monday }, 'NEW', { times: monday }, null],
  ['NEW', { times: monday }, 'NEW', { times: friday }, 'changed'],
  ['NEW', { times: monday }, 'NEW', { times: monday, approved: true }, 'appointment'],
  ['NEW', { times: monday }, 'CLAIMED', { times: monday }, 'appointment'],
  ['PENDING_APPROVAL', {}, 'CANCELLED', {}, 'deleted'],
  ['PENDING_APPROVAL', {}, 'SAVED', {}, 'changed'],
  ['CANCELLED', {}, 'CANCELLED', {}, null],
] as const)('a request that was %s %o and is %s %o: %s', (former, shown, current, now, change) => {
  const at = (status: typeof former | typeof current) => ({ status: JOB_REQUEST_STATUS[status] });
  expect(changeSince({ ...at(former), ...shown }, { ...at(current), ...now })).toBe(change);
});
