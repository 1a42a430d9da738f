/*
 * Loses the reply to a request for a new place, and checks that the place is then picked from the
 * user's list by owner, house and id.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { AuthService } from '../session/auth.service';
import { tokenOf } from '../session/session.testing';
import { SavedPlaces } from './saved-places';
import { UserService } from './user.service';

it("finds the new place after a lost reply, and neither a colleague's nor a former one", async () => {
  TestBed.inject(AuthService).updateLogin(tokenOf({ userid: 12 }));
  const entered = { address: '77 Cedar Court', zip: '98101' };
  const old = { ...entered, id: 1, userId: 12 };
  TestBed.inject(UserService).updateUserData({ id: 12, locations: [old] });
  const backend = TestBed.inject(HttpTestingController);
  const call = (path: string) => vi.waitFor(() => backend.expectOne(({ url }) => url.endsWith(path)));

  const outcome = TestBed.inject(SavedPlaces).add(entered, 'test');
  (await call('/user/addlocation')).error(new ProgressEvent('error'));
  // "Ct." for "Court" and the longer zip code still have to count as the same house.
  const added = { id: 4, userId: 12, address: '77 Cedar Ct.', zip: '98101-2207' };
  // Each of these misses one condition: 3 is another house, 1 was there before, and 2 belongs to
  // user 13.
  const others = [{ ...added, id: 3, address: '9 Pine Street' }, old, { ...entered, id: 2, userId: 13 }];
  (await call('/user/getlocations')).flush({ responseCode: 100, locations: [added, ...others] });
  expect(await outcome).toMatchObject({ is: 'done', answer: { locationId: 4 } });
});
