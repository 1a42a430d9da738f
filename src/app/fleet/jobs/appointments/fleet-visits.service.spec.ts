/*
 * Checks that an appointment removed during a load stays away when the late reply still contains
 * it. The test answers the HTTP requests by hand, which lets it put the removal between the
 * question and the answer.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { JOB_STATUS } from '../../../core/constants/jobs';
import { AuthService } from '../../../core/session/auth.service';
import { tokenOf } from '../../../core/session/session.testing';
import { UserService } from '../../../core/user/user.service';
import { FleetVisitsService } from './fleet-visits.service';

const jobs = [501, 502].map((id) => ({ id, jobRequestId: id + 100, status: JOB_STATUS.SCHEDULED }));
const reply = { responseCode: 100, user: { id: 12 }, jobs, jobRequests: [] };

it('does not list an appointment again that was cancelled while the list was loading', async () => {
  TestBed.configureTestingModule({ providers: [FleetVisitsService] });
  TestBed.inject(AuthService).updateLogin(tokenOf({ userid: 12 }));
  TestBed.inject(UserService).updateUserData({ id: 12 });
  const backend = TestBed.inject(HttpTestingController);
  const visits = TestBed.inject(FleetVisitsService);
  // Waits until a request to the path has been sent and returns a function that answers it later.
  // Asking and answering are separate steps for this reason.
  const asked = (path: string) =>
    vi.waitFor(() => {
      // Matching takes the requests out of the backend's open ones, so the second load can't pick
      // up those of the first.
      const calls = backend.match(({ url }) => url.endsWith(path));
      expect(calls).not.toHaveLength(0);
      return () => calls.forEach((call) => call.flush(reply));
    });
  /** Returns a function that answers the questions for the lists. */
  const load = async () => {
    const loaded = visits.load();
    // The user's record has to be answered first, since the service asks for the lists after the
    // user is settled.
    (await asked('/user/getuser'))();
    const answers = [await asked('/job/findjobs'), await asked('/job/findjobrequests')];
    return () => {
      answers.forEach((answer) => answer());
      return loaded;
    };
  };

  const answerFirst = await load();
  await answerFirst();
  const answerLate = await load();
  const [latest] = visits.upcoming() ?? [];
  // Both lists have been asked for again but not answered. The late reply holds 501 and 502, so
  // without the removal being remembered two would be listed.
  visits.remove(latest);
  await answerLate();
  expect(visits.upcoming()).toHaveLength(1);
});
