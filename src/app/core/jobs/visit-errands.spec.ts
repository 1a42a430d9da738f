/*
 * Plays the backend by hand to test how `VisitErrands` behaves when something else happens between
 * its look at a visit and its change to it. Each test holds back a reply, starts a deletion or a
 * logout meanwhile, and then answers. The order of the flushes is therefore what is being tested.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { JOB_REQUEST_STATUS } from '../constants/jobs';
import type { JobRequest } from '../records/job';
import { SentErrands } from '../requests/sent-errands';
import { AuthService } from '../session/auth.service';
import { tokenOf } from '../session/session.testing';
import { VisitErrands } from './visit-errands';

const { NEW, PENDING } = JOB_REQUEST_STATUS;

it('a quote that is deleted while it is being booked stays, as the appointment that it becomes', async () => {
  TestBed.inject(AuthService).updateLogin(tokenOf({ userid: 12 }));
  const backend = TestBed.inject(HttpTestingController);
  // Requests go out after asynchronous steps, so this retries until exactly one matches.
  const call = (path: string) => vi.waitFor(() => backend.expectOne(({ url }) => url.endsWith(path)));
  const errands = TestBed.inject(VisitErrands);
  const quote = {
    id: 7,
    status: PENDING,
    times: [{ startDate: '2099-03-02 09:00:00' }],
  } as unknown as JobRequest;

  const booking = errands.bookRequest({ jobRequest: quote });
  // The status is still PENDING, as in the quote, so the booking is sent.
  (await call('/job/getjobrequest')).flush({ responseCode: 100, jobRequest: { ...quote, times: [] } });
  const request = await call('/job/updatejobrequest');
  const deletion = errands.deleteQuote({ jobRequestId: 7 });
  // Gives the deletion a turn to send something; `verify` then shows that it is still waiting for
  // the booking of the same request.
  await new Promise((resolve) => setTimeout(resolve));
  backend.verify();
  request.flush({ responseCode: 100, jobRequestStatus: NEW });
  expect(await booking).toMatchObject({ responseCode: 100 });
  // Only now does the deletion look. It finds an appointment and holds back.
  (await call('/job/getjobrequest')).flush({ responseCode: 100, jobRequest: { ...quote, status: NEW } });
  expect(await deletion).toMatchObject({ isHeld: true });
});

it('a cancellation that the end of the session has kept back is not waited for later', async () => {
  const authService = TestBed.inject(AuthService);
  authService.updateLogin(tokenOf({ userid: 12 }));
  const backend = TestBed.inject(HttpTestingController);
  const outcome = TestBed.inject(VisitErrands).cancelJob({ jobId: 401 }, 'test');
  const look = await vi.waitFor(() => backend.expectOne(({ url }) => url.endsWith('/job/getjobs')));
  // Not awaited: the session has to end before the reply to the look arrives.
  void authService.logout();
  look.flush({ responseCode: 100, jobs: [{ id: 401 }] });
  expect(await outcome).not.toHaveProperty('responseCode');

  authService.updateLogin(tokenOf({ userid: 12 }));
  expect(TestBed.inject(SentErrands).own()).toEqual([]);
});
