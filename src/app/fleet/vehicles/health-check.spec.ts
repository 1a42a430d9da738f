/*
 * Runs several checks against a fake backend and follows which ids each request carries. All steps
 * share one instance and build on each other: what was asked, found or renewed before decides what
 * is asked next, so their order matters.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { HealthCheck } from './health-check';

it('asks about one list after the other, continues after a failed one, and asks again about vehicles that have changed', async () => {
  const backend = TestBed.inject(HttpTestingController);
  // The next request is only sent after the previous reply has been handled, so this retries until
  // there is one.
  const answer = async (reply: object) => {
    const path = '/job/getlatestchecklist';
    const call = await vi.waitFor(() => backend.expectOne(({ url }) => url.endsWith(path)));
    call.flush(reply);
    return call.request.body as unknown;
  };
  const healthCheck = TestBed.runInInjectionContext(() => new HealthCheck());
  const check = () => healthCheck.check(() => [[10], [20], [30, 31]]);

  const first = check();
  // A broken entry doesn't affect the others.
  expect(await answer({ responseCode: 100, checklists: [null] })).toEqual({ vehicleIds: [10] });
  expect(await answer({ responseCode: 200 })).toEqual({ vehicleIds: [20] });
  expect(await first).toBe(false);
  // Vehicle 10 is known although its entry was null: in an answered request, a vehicle without a
  // checklist gets `NO_HEALTH`.
  expect([...healthCheck.known().keys()]).toEqual([10]);

  // 20 has had its turn without an answer, so 30 and 31 go first.
  const second = check();
  expect(await answer({ responseCode: 100, checklists: [] })).toEqual({ vehicleIds: [30, 31] });
  expect(await second).toBe(true);

  const third = check();
  expect(await answer({ responseCode: 100, checklists: [] })).toEqual({ vehicleIds: [20] });
  expect(await third).toBe(true);

  healthCheck.renew([{ id: 31 }]);
  const fourth = check();
  expect(await answer({ responseCode: 100, checklists: [] })).toEqual({ vehicleIds: [31] });
  expect(await fourth).toBe(true);

  healthCheck.renew([{ id: 31 }]);
  const refused = check();
  await answer({ responseCode: 200 });
  expect(await refused).toBe(false);
  // The refused check already looked for another list, found none and cleared the asked ids. That
  // is why 31 is due again at once.
  const again = check();
  expect(await answer({ responseCode: 100, checklists: [] })).toEqual({ vehicleIds: [31] });
  expect(await again).toBe(true);
});
