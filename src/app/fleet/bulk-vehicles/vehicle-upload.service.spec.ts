import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';
import type { Vehicle } from '../../core/records/vehicle';
import { RequestFailure } from '../../core/requests/http-failure';
import { UserService } from '../../core/user/user.service';
import type { BulkVehicleRow, Verdict } from './bulk-vehicle-row';
import { VehicleUploadService } from './vehicle-upload.service';

const described = { year: 2015, make: 'Ford' };
const rowsOf = (vehicles: readonly Vehicle[], verdict: Verdict = 'new'): readonly BulkVehicleRow[] =>
  vehicles.map((vehicle, id) => ({ id, submittedVehicle: vehicle, retrievedVehicle: vehicle, verdict }));

describe('VehicleUploadService', () => {
  const addVehicles = vi.fn();
  const updateVehicle = vi.fn();
  const getVehicles = vi.fn();
  const user = vi.fn();
  const rows = rowsOf([described, { vin: 'A1', ...described }, { license: 'X1', state: 'WA' }]);

  beforeEach(() => {
    vi.useFakeTimers();
    vi.resetAllMocks();
    user.mockReturnValue({ id: 12, vehicles: [{ id: 1, ...described }] });
    const useValue = { addVehicles, updateVehicle, getVehicles, user, getUser: () => of({}) };
    TestBed.configureTestingModule({ providers: [{ provide: UserService, useValue }] });
  });

  afterEach(() => {
    vi.useRealTimers();
  });

  async function send(some = rows, time = 31_000) {
    const outcome = TestBed.inject(VehicleUploadService).send(some);
    await vi.advanceTimersByTimeAsync(time);
    const { saved, failedAdds, failedUpdates } = await outcome;
    const idsOf = (list: readonly BulkVehicleRow[]) => list.map(({ id }) => id);
    return [idsOf(saved), idsOf(failedAdds), idsOf(failedUpdates)];
  }

  const lost = throwError(() => new RequestFailure(new HttpErrorResponse({ status: 0 })));
  const account = [
    { id: 1, ...described },
    { id: 2, vin: 'A1', license: 'Y2' },
  ];

  it.each([
    [
      'the reply writes a VIN in lower case',
      of({ responseCode: 100, failedVehicles: [{ vin: 'a1' }] }),
      [0, 2],
      [1],
    ],
    ['the backend refuses all of them', throwError(() => ({ responseCode: 104 })), [], [0, 1, 2]],
    ["the reply doesn't say which", of({ responseCode: 101 }), [1], [0, 2]],
    ['the reply names an unknown vehicle', of({ responseCode: 100, failedVehicles: [{}] }), [1], [0, 2]],
  ])('names the vehicles that were refused when %s', async (_, reply, saved, failed) => {
    addVehicles.mockReturnValue(reply);
    getVehicles.mockReturnValue(of({ responseCode: 100, vehicles: account }));
    expect(await send()).toEqual([saved, failed, []]);
  });

  it('waits for vehicles that the backend adds one after the other, if the reply is lost', async () => {
    addVehicles.mockReturnValue(lost);
    const all = [...account, { id: 3, license: 'X1', state: 'WA' }, { id: 4, ...described }];
    getVehicles
      .mockReturnValueOnce(of({ responseCode: 100, vehicles: account }))
      .mockReturnValue(of({ responseCode: 100, vehicles: all }));
    expect(await send()).toEqual([[0, 1, 2], [], []]);
  });

  it('sends only vehicles that an earlier upload will not add any more', async () => {
    addVehicles.mockReturnValueOnce(lost).mockReturnValue(of({ responseCode: 100 }));
    getVehicles.mockReturnValue(of({ responseCode: 100, vehicles: [] }));
    expect(await send()).toEqual([[], [], []]);
    getVehicles.mockReturnValue(of({ responseCode: 100, vehicles: account }));
    user.mockReturnValue({ id: 12, vehicles: account });
    expect(await send(rows.slice(1))).toEqual([[], [], []]);
    expect(addVehicles).toHaveBeenCalledTimes(1);
    await vi.advanceTimersByTimeAsync(120_000);
    expect(await send(rows.slice(1))).toEqual([[1, 2], [], []]);
    expect(addVehicles).toHaveBeenLastCalledWith({ vehicles: [rows[2].retrievedVehicle] }, 'bulk-vehicles');
  });

  it.each([
    [{ responseCode: 100 }, [[0], [], []]],
    [{ responseCode: 101, failedVehicles: [{ id: 5 }] }, [[], [0], []]],
    [{ responseCode: 104 }, [[], [], [0]]],
  ])('sorts an updated vehicle by the reply %j', async (reply, outcome) => {
    updateVehicle.mockReturnValue(of(reply));
    expect(await send(rowsOf([{ id: 5 }], 'existing'))).toEqual(outcome);
  });
});
