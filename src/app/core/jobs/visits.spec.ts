/*
 * Drives `Visits` against Angular's mock HTTP backend. Each test starts an operation without
 * awaiting it, answers its requests as they arrive, and awaits the result last; awaiting earlier
 * would hang, since nothing else replies. Together they cover a delete queued behind a booking, an
 * approval redirected to a job, and how reply codes read when no record comes back.
 */
import { HttpTestingController, TestRequest } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { JOB_REQUEST_STATUS } from '../constants/jobs';
import { RESPONSE_CODE } from '../constants/response-code';
import type { JobRequest } from '../records/job';
import { Visits } from './visits';

const { NEW, PENDING, CLAIMED } = JOB_REQUEST_STATUS;

function call(path: string): Promise<TestRequest> {
  const backend = TestBed.inject(HttpTestingController);
  // `expectOne` throws until the request has been sent, so it is retried. A match also takes the
  // request off the open list, which `verify` relies on below.
  return vi.waitFor(() => backend.expectOne(({ url }) => url.endsWith(path)));
}

it('a customer deletes a quote while it is being booked, and its appointment stays', async () => {
  const backend = TestBed.inject(HttpTestingController);
  const visits = TestBed.inject(Visits);
  const quote: JobRequest = { id: 7, status: PENDING, services: [{ id: 1 }] };
  const times = [{ startDate: '2099-03-02 09:00:00', endDate: '2099-03-02 10:00:00' }];

  const booking = visits.book(quote, { times });
  // Somebody has added a claim number, and work that the customer has not seen.
  const changed = { ...quote, authorization: 'C-1' };
  const jobRequest = { ...changed, services: [{ id: 1 }, { id: 2 }] };
  (await call('/job/getjobrequest')).flush({ responseCode: 100, jobRequest });
  const request = await call('/job/updatejobrequest');
  // The claim number comes from the present record, but service 2 is left out because the page
  // showed only service 1.
  expect(request.request.body).toEqual({ jobRequest: { ...changed, times } });
  const deletion = visits.deleteQuote(quote);
  // Lets pending promise steps run, so a deletion that didn't wait for the booking would have sent
  // its request by now and fail `verify`.
  await new Promise((resolve) => setTimeout(resolve));
  backend.verify();
  request.flush({ responseCode: 100, jobRequestStatus: NEW });
  expect(await booking).toMatchObject({ is: 'done' });
  const booked = { ...quote, status: NEW, times };
  (await call('/job/getjobrequest')).flush({ responseCode: 100, jobRequest: booked });
  expect(await deletion).toEqual({ is: 'outdated', now: 'appointment' });
});

it('approves the price of the appointment when a technician has just taken the request', async () => {
  const times = [{ startDate: '2099-03-02 09:00:00', endDate: '2099-03-02 10:00:00' }];
  const jobRequest: JobRequest = { id: 7, status: NEW, times };
  const approval = { name: 'Casey Lane' };
  const quote = { responseCode: 100, total: 90 };
  const price = { of: { jobRequestId: 7 }, quote };
  const outcome = TestBed.inject(Visits).approvePrice(jobRequest, approval, price);
  (await call('/transaction/getquote')).flush(quote);
  const taken = { ...jobRequest, status: CLAIMED };
  (await call('/job/getjobrequest')).flush({ responseCode: 100, jobRequest: taken });
  // Status CLAIMED makes `find` look for the job whose `jobRequestId` is 7, so the approval goes
  // to job 70 instead of updating the request.
  (await call('/job/findjobs')).flush({ responseCode: 100, jobs: [{ id: 70, jobRequestId: 7 }] });
  const sent = await call('/job/approveprice');
  expect(sent.request.body).toEqual({ approval, jobId: 70 });
  sent.flush({ responseCode: 100 });
  expect(await outcome).toMatchObject({ is: 'done' });
});

it.each([
  [RESPONSE_CODE.SUCCESS, undefined],
  [RESPONSE_CODE.ACCESS_DENIED, undefined],
  [RESPONSE_CODE.PARTIAL_SUCCESS, null],
  [RESPONSE_CODE.UNEXPECTED_ERROR, null],
])('takes the code %i without an appointment for %s', async (responseCode, expected) => {
  const appointment = TestBed.inject(Visits).find({ jobId: 7 }, 'quotes');
  (await call('/job/findjobs')).flush({ responseCode });
  // `toBe` keeps undefined (no such record) apart from null (nothing is known).
  expect(await appointment).toBe(expected);
});
