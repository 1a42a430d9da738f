/*
 * Plays the backend for `SavedVehicles` and checks which requests reach it and which outcome comes
 * back. The cases are adding a vehicle, moving two at once, and removing one while a change to it
 * is under way. The order of the replies matters, because a later request goes out only after an
 * earlier one was answered.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { AuthService } from '../session/auth.service';
import { tokenOf } from '../session/session.testing';
import { SavedVehicles } from './saved-vehicles';
import { UserService } from './user.service';

/**
 * A request may go out some turns after the call, so this retries until there is exactly one for
 * the path. `expectOne` also takes it off the open requests.
 */
const call = (path: string) =>
  vi.waitFor(() => TestBed.inject(HttpTestingController).expectOne(({ url }) => url.endsWith(path)));

describe('a vehicle that is added', () => {
  const saved = { license: 'ABC123', state: 'WA', make: 'Ford' };

  async function add(present: readonly object[]) {
    TestBed.inject(AuthService).updateLogin(tokenOf({ userid: 12 }));
    const entered = { license: 'abc 123', state: 'wa', make: 'Ford' };
    const outcome = TestBed.inject(SavedVehicles).add(entered, 'test');
    (await call('/user/getvehicles')).flush({ responseCode: 100, vehicles: present });
    // Wrapped in an object, because an async function that returned the bare promise would wait
    // for the outcome, and the test could never answer `/user/addvehicle`.
    return { outcome };
  }

  it('has its plate in capitals, also when the reply contains only its id', async () => {
    const { outcome } = await add([{ id: 4, license: 'XYZ999', state: 'WA' }]);
    const request = await call('/user/addvehicle');
    // The entered "abc 123" and "wa" have to go out as "ABC123" and "WA". Vehicle 4 has another
    // plate, so it does not stop the request.
    expect(request.request.body).toEqual(saved);
    request.flush({ responseCode: 100, vehicleId: 7 });
    expect(await outcome).toEqual({ is: 'done', answer: { ...saved, id: 7 } });
  });

  it('is not added again if a colleague has added it meanwhile', async () => {
    const { outcome } = await add([{ ...saved, id: 8 }]);
    expect(await outcome).toEqual({ is: 'done', answer: { ...saved, id: 8 } });
    TestBed.inject(HttpTestingController).expectNone(({ url }) => url.endsWith('/user/addvehicle'));
  });
});

it.each([
  ['both', 13, 'done'],
  ['one', 12, 'failed'],
])('a master moves two vehicles, and %s of them arrives', async (_, ownerOfSecond, is) => {
  TestBed.inject(AuthService).updateLogin(tokenOf({ userid: 12 }));
  const outcome = TestBed.inject(SavedVehicles).move([{ id: 1 }, { id: 2 }], { userId: 13 }, 'test');
  // This reply does not settle the move, so the list decides: it is done only if both vehicles
  // belong to user 13.
  (await call('/user/transfervehicles')).flush({ responseCode: 101 });
  const vehicles = [
    { id: 1, userId: 13 },
    { id: 2, userId: ownerOfSecond },
  ];
  (await call('/user/getvehicles')).flush({ responseCode: 100, vehicles });
  expect(await outcome).toMatchObject({ is });
});

it('a vehicle that is still being renamed is removed afterwards, and does not come back', async () => {
  TestBed.inject(AuthService).updateLogin(tokenOf({ userid: 12 }));
  const renamed = TestBed.inject(UserService).saveVehicle({ id: 4 }, { label: 'Van' }, 'test');
  (await call('/user/fetchvehicle')).flush({ responseCode: 100, vehicle: { id: 4 } });
  const change = await call('/user/updatevehicle');
  // Started while the update is still unanswered, and not awaited, since it cannot end before
  // that.
  const removed = TestBed.inject(SavedVehicles).remove({ vehicleId: 4 });
  await new Promise((resolve) => setTimeout(resolve));
  // The turn above gives a premature removal the time to show up; without it, this check would
  // prove little.
  TestBed.inject(HttpTestingController).expectNone(({ url }) => url.endsWith('/user/removevehicle'));
  // Only this reply lets the removal go out.
  change.flush({ responseCode: 100 });
  expect(await renamed).toMatchObject({ is: 'done' });
  (await call('/user/removevehicle')).flush({ responseCode: 100 });
  expect(await removed).toMatchObject({ is: 'done' });
});
