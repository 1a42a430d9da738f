import { TestBed } from '@angular/core/testing';
import { answered } from '../core/requests/call.testing';
import { JOB_REQUEST_STATUS } from '../core/constants/jobs';
import { JobService } from '../core/jobs/job.service';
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
    const reply = { responseCode: 100, jobRequestId: 5, jobRequestStatus, status };
    const jobService = {
      updateJobRequest: () => answered(reply),
      getJobRequest: () => answered({ responseCode: 100 }),
    };
    TestBed.configureTestingModule({ providers: [{ provide: JobService, useValue: jobService }] });
    const quote = { id: 5, status: JOB_REQUEST_STATUS.PENDING };
    expect(await TestBed.inject(QuoteBookingService).book(quote, {})).toEqual(refusal);
  });
});
