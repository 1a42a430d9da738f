/*
 * Checks how `find` recognises a booking whose reply was lost. The backend's answers are fixed:
 * one scheduled job and no open requests, so only `former` and `start` in the note decide the
 * outcome.
 */
import { TestBed } from '@angular/core/testing';
import { JOB_STATUS } from '../../core/constants/jobs';
import { answered } from '../../core/requests/call.testing';
import { UserService } from '../../core/user/user.service';
import { timestampFromDate } from '../../core/utilities/dates';
import { SentBookings } from './sent-bookings';

const startDate = '2027-01-04 09:00:00';
/**
 * The job counts by its `jobRequestId`: `former` holding 50 rules it out, while the job id 5 plays
 * no part.
 */
const job = { id: 5, jobRequestId: 50, vehicleId: 3, status: JOB_STATUS.SCHEDULED, startDate, endDate: '' };

// In the last row nothing matches and `former` is null, so `find` can tell neither success nor
// failure.
it.each([
  ['a new request', [], undefined, 'done'],
  ['a former request', [50], undefined, 'failed'],
  ['an appointment at the booked time, although the former requests are unknown', null, startDate, 'done'],
  ['an appointment at another time, without the former requests', null, '2027-01-04 11:00:00', undefined],
])('SentBookings answers what %s says about a lost reply', async (_, former, start, result) => {
  const userService = TestBed.inject(UserService);
  vi.spyOn(userService, 'findJobRequests').mockReturnValue(answered({ responseCode: 100, jobRequests: [] }));
  vi.spyOn(userService, 'getAllJobs').mockReturnValue(answered({ responseCode: 100, jobs: [job] }));
  const note = { cartId: 'a', isBulk: false, vehicleIds: [3], former, sentAt: 1 };
  const found = await TestBed.inject(SentBookings).find(
    { ...note, start: start ? timestampFromDate(start) : undefined },
    true,
  );
  expect(found?.is).toBe(result);
});
