import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { AuthService } from '../session/auth.service';
import { tokenOf } from '../session/session.testing';
import { SavedVehicles } from './saved-vehicles';

it('saves a plate in capitals, and answers the vehicle also when the reply contains only its id', async () => {
  TestBed.inject(AuthService).updateLogin(tokenOf({ userid: 12 }));
  const outcome = TestBed.inject(SavedVehicles).add(
    { license: 'abc 123', state: 'wa', make: 'Ford' },
    'test',
  );
  const call = TestBed.inject(HttpTestingController).expectOne(({ url }) => url.endsWith('/user/addvehicle'));
  const saved = { license: 'ABC123', state: 'WA', make: 'Ford' };
  expect(call.request.body).toEqual(saved);
  call.flush({ responseCode: 100, vehicleId: 7 });
  expect(await outcome).toEqual({ is: 'done', answer: { ...saved, id: 7 } });
});

it.each([
  ['both', 13, 'done'],
  ['one', 12, 'failed'],
])('a master moves two vehicles, and %s of them arrives', async (_, ownerOfSecond, is) => {
  TestBed.inject(AuthService).updateLogin(tokenOf({ userid: 12 }));
  const backend = TestBed.inject(HttpTestingController);
  const call = (path: string) => vi.waitFor(() => backend.expectOne(({ url }) => url.endsWith(path)));

  const outcome = TestBed.inject(SavedVehicles).move([{ id: 1 }, { id: 2 }], { userId: 13 }, 'test');
  (await call('/user/transfervehicles')).flush({ responseCode: 101 });
  const vehicles = [
    { id: 1, userId: 13 },
    { id: 2, userId: ownerOfSecond },
  ];
  (await call('/user/getvehicles')).flush({ responseCode: 100, vehicles });
  expect(await outcome).toMatchObject({ is });
});
