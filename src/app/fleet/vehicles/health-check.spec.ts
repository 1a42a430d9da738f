import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { HealthCheck } from './health-check';

const employees = [1, 2, 3].map((id) => ({ id, vehicles: [{ id: id * 10, userId: id }, { id: 99 }] }));

it('asks about one employee after the other, stops at a failure and goes on behind it', async () => {
  const backend = TestBed.inject(HttpTestingController);
  const answer = async (reply: object) => {
    const path = '/job/getlatestchecklist';
    const call = await vi.waitFor(() => backend.expectOne(({ url }) => url.endsWith(path)));
    call.flush(reply);
    return call.request.body as unknown;
  };
  const healthCheck = TestBed.runInInjectionContext(() => new HealthCheck());
  const check = () => healthCheck.checkEmployees((position) => employees[position]);

  const first = check();
  expect(await answer({ responseCode: 100, checklists: [] })).toEqual({ vehicleIds: [10] });
  expect(await answer({ responseCode: 200 })).toEqual({ vehicleIds: [20] });
  expect(await first).toBe(false);
  expect([...healthCheck.known().keys()]).toEqual([10]);

  const second = check();
  expect(await answer({ responseCode: 100, checklists: [] })).toEqual({ vehicleIds: [30] });
  expect(await second).toBe(true);
});
