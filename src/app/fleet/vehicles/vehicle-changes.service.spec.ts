import { HttpTestingController, TestRequest } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import type { Vehicle } from '../../core/records/vehicle';
import { AuthService } from '../../core/session/auth.service';
import { tokenOf } from '../../core/session/session.testing';
import { SavedVehicles } from '../../core/user/saved-vehicles';
import { UserService } from '../../core/user/user.service';
import { VehicleChangesService } from './vehicle-changes.service';

const van: Vehicle = { id: 3, userId: 12, label: 'Van', mileage: 900, license: 'ABC1', state: 'WA' };
let backend: HttpTestingController;

beforeEach(() => {
  TestBed.inject(AuthService).updateLogin(tokenOf({ userid: 12 }));
  backend = TestBed.inject(HttpTestingController);
});

/** Replies to the next request to a path, or loses it. Returns the request's body. */
async function reply(path: string, answer: object | 'lost'): Promise<unknown> {
  const call = await vi.waitFor(() => backend.expectOne(({ url }) => url.endsWith(path)));
  if (answer === 'lost') call.error(new ProgressEvent('error'));
  else call.flush(answer);
  return call.request.body;
}

describe('VehicleChangesService', () => {
  const changes = () => TestBed.inject(VehicleChangesService);
  const found = (vehicle?: Vehicle) => ({ responseCode: 100, vehicle });

  it.each<[string, () => Promise<unknown>, string, object, unknown]>([
    [
      'a removal',
      () => changes().remove([van]),
      '/user/removevehicle',
      found({ ...van, inactive: true }),
      [{ vehicle: van, isRemoved: true }],
    ],
    [
      'a move',
      () => changes().give(van, 21),
      '/user/transfervehicles',
      { responseCode: 100, vehicles: [{ ...van, userId: 21 }] },
      true,
    ],
  ])('finds out about %s although the reply was lost', async (_, change, path, vehicle, outcome) => {
    const result = change();
    await reply(path, 'lost');
    await reply('vehicles' in vehicle ? '/user/getvehicles' : '/user/fetchvehicle', vehicle);
    expect(await result).toEqual(outcome);
  });

  it('reports vehicles as moved only if all of them are', async () => {
    const moved = TestBed.inject(SavedVehicles).move([van, { ...van, id: 4 }], { userId: 21 }, 'fleet');
    await reply('/user/transfervehicles', { responseCode: 101 });
    const isMoved = { ...van, userId: 21 };
    await reply('/user/getvehicles', { responseCode: 100, vehicles: [isMoved, { ...van, id: 4 }] });
    expect((await moved).is).toBe('failed');
  });

  it('adds a new label to the present record of the vehicle, and finds out that it was saved', async () => {
    const saved = changes().save(van, { label: 'North' });
    // The vehicle has been given to somebody else since the list was loaded.
    const now = { ...van, userId: 21 };
    await reply('/user/fetchvehicle', found(now));
    expect(await reply('/user/updatevehicle', 'lost')).toEqual({ ...now, label: 'North' });
    await reply('/user/fetchvehicle', found({ ...now, label: 'North' }));
    expect(await saved).toMatchObject({ answer: { userId: 21, label: 'North' } });
  });

  // The record of a master with a large fleet takes long to load.
  it('shows all vehicles that were saved together in the garage at once', async () => {
    const userService = TestBed.inject(UserService);
    const truck = { ...van, id: 4, label: 'Truck' };
    userService.updateUserData({ id: 12, vehicles: [van, truck] });
    const shown: unknown[] = [];
    userService
      .getUserData()
      .subscribe(({ vehicles }) => shown.push(vehicles?.map(({ mileage }) => mileage)));
    const saved = changes().saveAll([van, truck].map((vehicle) => ({ vehicle, change: { mileage: 1000 } })));
    for (const path of ['/user/fetchvehicle', '/user/updatevehicle']) {
      const calls: TestRequest[] = [];
      await vi.waitFor(() => {
        calls.push(...backend.match(({ url }) => url.endsWith(path)));
        expect(calls).toHaveLength(2);
      });
      for (const call of calls) {
        const { vehicleId } = call.request.body as { vehicleId?: number };
        call.flush({ responseCode: 100, vehicle: [van, truck].find(({ id }) => id === vehicleId) });
      }
    }
    await saved;
    expect(shown).toEqual([
      [900, 900],
      [1000, 1000],
    ]);
  });

  it('finds the vehicle that was added although the reply was lost, and not an older one that looks the same', async () => {
    const { id: _, ...entered } = van;
    const added = changes().add(entered, [van]);
    await reply('/user/getvehicles', { responseCode: 100, vehicles: [van] });
    await reply('/user/addvehicle', 'lost');
    await reply('/user/getvehicles', { responseCode: 100, vehicles: [van, { ...van, id: 4 }] });
    expect(await added).toMatchObject({ answer: { id: 4 } });
  });
});
