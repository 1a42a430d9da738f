/*
 * Checks how `VehicleUploadService` sorts the rows of an upload into saved, refused and unknown
 * ones. `UserService` is replaced by mocks, so each test scripts the backend: `addVehicles` and
 * `updateVehicle` give the replies, while `getVehicles` and `fetchVehicle` show what the account
 * really holds. Successive results of `getVehicles` play the account before and after the request.
 * Time is faked, because the service waits between its looks at the account.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import type { Vehicle } from '../../core/records/vehicle';
import { answered, refused } from '../../core/requests/call.testing';
import { RequestFailure } from '../../core/requests/http-failure';
import { UserService } from '../../core/user/user.service';
import type { BulkVehicleRow, Verdict } from './bulk-vehicle-row';
import { VehicleUploadService } from './vehicle-upload.service';

const described = { year: 2015, make: 'Ford' };
/**
 * The id of a row is its position, so rows from two calls can share an id. Submitted and retrieved
 * vehicle are the same object unless a test replaces one.
 */
const rowsOf = (vehicles: readonly Vehicle[], verdict: Verdict = 'new'): readonly BulkVehicleRow[] =>
  vehicles.map((vehicle, id) => ({ id, submittedVehicle: vehicle, retrievedVehicle: vehicle, verdict }));

describe('VehicleUploadService', () => {
  const addVehicles = vi.fn();
  const updateVehicle = vi.fn();
  const getVehicles = vi.fn();
  const fetchVehicle = vi.fn();
  const user = vi.fn();
  // One row for each way to recognize a vehicle: by description alone, by VIN and by plate. The
  // first looks just like vehicle 1, which the account already has, and must not be mistaken for
  // it.
  const rows = rowsOf([described, { vin: 'A1', ...described }, { license: 'X1', state: 'WA' }]);

  beforeEach(() => {
    vi.useFakeTimers();
    // The mocks are shared by all tests. Without the reset, queued replies and counted calls would
    // leak into the next test.
    vi.resetAllMocks();
    user.mockReturnValue({ id: 12, vehicles: [{ id: 1, ...described }] });
    const useValue = {
      addVehicles,
      updateVehicle,
      getVehicles,
      fetchVehicle,
      user,
      // The service loads the user again after each upload, so this call needs a reply too.
      getUser: () => answered({}),
    };
    TestBed.configureTestingModule({ providers: [{ provide: UserService, useValue }] });
  });

  afterEach(() => {
    vi.useRealTimers();
  });

  // Returns the ids of the saved rows, the refused additions and the failed updates, in that
  // order. A row whose fate is unknown is in none of them, so three empty lists mean that nothing
  // is known. The clock has to advance before the outcome is awaited, or the service's timers
  // would never fire.
  async function send(some = rows, time = 31_000) {
    const outcome = TestBed.inject(VehicleUploadService).send(some);
    await vi.advanceTimersByTimeAsync(time);
    const { saved, failedAdds, failedUpdates } = await outcome;
    const idsOf = (list: readonly BulkVehicleRow[]) => list.map(({ id }) => id).sort();
    return [idsOf(saved), idsOf(failedAdds), idsOf(failedUpdates)];
  }

  // Status 0 means that no response arrived, so the vehicles may have been saved all the same. A
  // refusal with a response code is a real answer.
  const lost = refused(new RequestFailure(new HttpErrorResponse({ status: 0 })));
  const account = [
    { id: 1, ...described },
    { id: 2, vin: 'A1', license: 'Y2' },
  ];
  const found = (vehicles: readonly Vehicle[]) => answered({ responseCode: 100, vehicles });

  it.each([
    [
      'the reply writes a VIN in lower case',
      answered({ responseCode: 100, failedVehicles: [{ vin: 'a1' }] }),
      [0, 2],
      [1],
    ],
    ['the backend refuses all of them', refused({ responseCode: 104 }), [], [0, 1, 2]],
    ["the reply doesn't say which", answered({ responseCode: 101 }), [1], [0, 2]],
    [
      'the reply names an unknown vehicle',
      answered({ responseCode: 100, failedVehicles: [{}] }),
      [1],
      [0, 2],
    ],
  ])('names the vehicles that were refused when %s', async (_, reply, saved, failed) => {
    addVehicles.mockReturnValue(reply);
    // The first look finds only the older vehicle, later ones also A1. If the reply is unclear, A1
    // therefore counts as saved, while rows 0 and 2 count as refused.
    getVehicles.mockReturnValueOnce(found(account.slice(0, 1))).mockReturnValue(found(account));
    expect(await send()).toEqual([saved, failed, []]);
  });

  it('waits for vehicles that the backend adds one after the other, if the reply is lost', async () => {
    addVehicles.mockReturnValue(lost);
    // Vehicle 4 is what proves that row 0 was saved. Vehicle 1 has the same description, but was
    // there before the upload.
    const all = [...account, { id: 3, license: 'X1', state: 'WA' }, { id: 4, ...described }];
    getVehicles
      .mockReturnValueOnce(found(account.slice(0, 1)))
      .mockReturnValueOnce(found(account))
      .mockReturnValue(found(all));
    expect(await send()).toEqual([[0, 1, 2], [], []]);
  });

  it('sends only vehicles that an earlier upload will not add any more', async () => {
    addVehicles.mockReturnValueOnce(lost).mockReturnValue(answered({ responseCode: 100 }));
    getVehicles.mockReturnValue(found([]));
    expect(await send()).toEqual([[], [], []]);
    getVehicles.mockReturnValue(found(account));
    user.mockReturnValue({ id: 12, vehicles: account });
    // Two of the three vehicles have appeared, so the lost request evidently arrived and may still
    // add X1. Sending it again now could add it twice.
    expect(await send(rows.slice(1))).toEqual([[], [], []]);
    expect(addVehicles).toHaveBeenCalledTimes(1);
    await vi.advanceTimersByTimeAsync(120_000);
    // After two more minutes the earlier upload counts as over. A1 is found in the account and
    // needs no request, so only X1 is sent.
    expect(await send(rows.slice(1))).toEqual([[1, 2], [], []]);
    expect(addVehicles).toHaveBeenLastCalledWith({ vehicles: [rows[2].retrievedVehicle] }, 'bulk-vehicles');
  });

  it('updates vehicles that a colleague has added since the look-up, unless they belong to somebody else', async () => {
    const described = rowsOf([
      { vin: 'A1', mileage: 900 },
      { license: 'X1', state: 'WA' },
      { license: 'Z3', state: 'WA', mileage: 5 },
    ]);
    // The colleague's record has the signed-in user's id, 12, so it is updated: the mileage rises
    // from 700 to 900 and the label "North" survives. The other record belongs to user 21, so its
    // row is reported as a failed addition.
    const now = { id: 2, userId: 12, vin: 'A1', label: 'North', mileage: 700 };
    const theirs = { id: 3, userId: 21, vin: 'B2', license: 'X1', state: 'WA' };
    getVehicles.mockReturnValue(found([now, theirs]));
    fetchVehicle.mockReturnValue(answered({ responseCode: 100, vehicle: now }));
    addVehicles.mockReturnValue(answered({ responseCode: 100 }));
    updateVehicle.mockReturnValue(answered({ responseCode: 100 }));
    expect(await send(described)).toEqual([[0, 2], [1], []]);
    expect(addVehicles).toHaveBeenCalledExactlyOnceWith(
      { vehicles: [described[2].retrievedVehicle] },
      'bulk-vehicles',
    );
    expect(updateVehicle).toHaveBeenCalledExactlyOnceWith({ ...now, mileage: 900 }, 'bulk-vehicle');
  });

  it.each([
    ['active', { id: 5, label: 'North', userId: 21 }, { id: 5, label: 'North', userId: 21, mileage: 900 }],
    ['removed', { id: 5, inactive: true }, null],
  ])('adds a mileage to the present record of a vehicle that is %s by now', async (_, now, saved) => {
    fetchVehicle.mockReturnValue(answered({ responseCode: 100, vehicle: now }));
    updateVehicle.mockReturnValue(answered({ responseCode: 100 }));
    const [row] = rowsOf([{ id: 5, label: 'Van', userId: 12 }], 'existing');
    // Only the mileage is submitted. The label "Van" and the user id 12 date from the look-up and
    // must not overwrite what the record says now.
    const outcome = await send([{ ...row, submittedVehicle: { mileage: 900 } }]);
    expect(outcome).toEqual(saved ? [[0], [], []] : [[], [], [0]]);
    // A null in the table means that no update may be sent, since the vehicle was removed after
    // the look-up.
    expect(updateVehicle.mock.calls).toEqual(saved ? [[saved, 'bulk-vehicle']] : []);
  });

  it('only looks for an upload that was sent before a reload', async () => {
    const uploaded = [
      ...rowsOf([{ vin: 'A1' }, { vin: 'B2' }]),
      ...rowsOf([{ id: 5, mileage: 900 }], 'existing'),
    ];
    getVehicles.mockReturnValue(
      found([
        { id: 2, vin: 'A1' },
        { id: 5, mileage: 950 },
      ]),
    );
    // `sentAt` 0 lies so far back that the upload is over, and B2 can be reported as failed
    // instead of unknown. Vehicle 5 shows 950 where 900 was sent, which may be a later change by
    // somebody else, so it is only mentioned in the message.
    const outcome = TestBed.inject(VehicleUploadService).find(uploaded, {
      rowIds: [],
      former: [5],
      sentAt: 0,
    });
    await vi.advanceTimersByTimeAsync(31_000);
    const [added, missing] = uploaded;
    expect(await outcome).toMatchObject({ saved: [added], failedAdds: [missing], failedUpdates: [] });
    expect((await outcome).notKnown).toContain('Please look at your vehicles');
    expect([addVehicles, updateVehicle].flatMap(({ mock }) => mock.calls)).toEqual([]);
  });

  // A reply that names the vehicle puts the row among the failed additions, although it was an
  // update. A refusal without a name makes it a failed update.
  it.each([
    [{ responseCode: 100 }, [[0], [], []]],
    [{ responseCode: 101, failedVehicles: [{ id: 5 }] }, [[], [0], []]],
    [{ responseCode: 104 }, [[], [], [0]]],
  ])('sorts an updated vehicle by the reply %j', async (reply, outcome) => {
    fetchVehicle.mockReturnValue(answered({ responseCode: 100, vehicle: { id: 5 } }));
    updateVehicle.mockReturnValue(answered(reply));
    const [row] = rowsOf([{ id: 5 }], 'existing');
    expect(await send([{ ...row, submittedVehicle: { mileage: 900 } }])).toEqual(outcome);
  });
});
