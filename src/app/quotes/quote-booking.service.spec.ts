/*
 * Books quotes through the real QuoteBookingService while JobService is replaced by an object with
 * two methods. The reply of updateJobRequest decides how a booking ends, and getJobRequest gives
 * the same bare answer in each test. The first test checks what book returns, the second the text
 * that reaches the snack bar.
 */
import { TestBed } from '@angular/core/testing';
import { JOB_REQUEST_STATUS } from '../core/constants/jobs';
import { JobService } from '../core/jobs/job.service';
import { SnackBarService } from '../shared/snack-bar/snack-bar.service';
import { answered } from '../core/requests/call.testing';
import { QuoteBookingService } from './quote-booking.service';

describe('QuoteBookingService', () => {
  const status = { missingPhone: true };

  it.each([
    ['is booked although the phone number is missing', JOB_REQUEST_STATUS.NEW, null],
    [
      'is refused because the phone number is missing',
      JOB_REQUEST_STATUS.PENDING,
      { message: expect.stringContaining('phone') },
    ],
  ])('an appointment %s', async (_, jobRequestStatus, refusal) => {
    // Both cases carry the same missingPhone flag and differ only in jobRequestStatus. So the flag
    // alone must not refuse a booking: with NEW the result is null, which means booked.
    const reply = { responseCode: 100, jobRequestId: 5, jobRequestStatus, status };
    const jobService = {
      updateJobRequest: () => answered(reply),
      getJobRequest: () => answered({ responseCode: 100 }),
    };
    TestBed.configureTestingModule({ providers: [{ provide: JobService, useValue: jobService }] });
    const quote = { id: 5, status: JOB_REQUEST_STATUS.PENDING };
    expect(await TestBed.inject(QuoteBookingService).book(quote, {})).toEqual(refusal);
  });

  it('tells customers that their total is another one at the chosen place', async () => {
    const jobRequest = { id: 5, total: 210 };
    const reply = {
      responseCode: 100,
      jobRequestId: 5,
      jobRequestStatus: JOB_REQUEST_STATUS.NEW,
      jobRequest,
    };
    const jobService = {
      updateJobRequest: () => answered(reply),
      getJobRequest: () => answered({ responseCode: 100 }),
    };
    TestBed.configureTestingModule({ providers: [{ provide: JobService, useValue: jobService }] });
    const show = vi.spyOn(TestBed.inject(SnackBarService), 'show');
    const quote = { id: 5, status: JOB_REQUEST_STATUS.PENDING, total: 180.5, locationId: 1 };
    // Place 1 is the quote's own, so the totals are not compared. Place 2 differs, so 210 from the
    // reply is compared with the 180.5 that the quote showed.
    for (const locationId of [1, 2]) await TestBed.inject(QuoteBookingService).book(quote, { locationId });
    expect(show.mock.calls.map(([message]) => message)).toEqual([
      'Your quote has been successfully scheduled.',
      'Your quote has been successfully scheduled. At this place your total is $210, not $180.50.',
    ]);
  });
});
