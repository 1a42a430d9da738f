/*
 * Checks that LinkVehicleService drops a looked-up vehicle when the session changes during the
 * request, using a fake backend to hold the reply back.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { AuthService } from '../../../core/session/auth.service';
import { tokenOf } from '../../../core/session/session.testing';
import { UserService } from '../../../core/user/user.service';
import { LinkVehicleService } from './link-vehicle.service';

it("saves a link's vehicle for nobody whom another tab signs in while it is looked up", async () => {
  const authService = TestBed.inject(AuthService);
  authService.updateLogin(tokenOf({ userid: 7 }));
  TestBed.inject(UserService).updateUserData({ id: 7 });
  // Not awaited, because the promise can't settle before the lookup is answered below.
  void TestBed.inject(LinkVehicleService).ownVehicle('1HGCM82633A004352', 'book');
  const backend = TestBed.inject(HttpTestingController);
  const lookUp = await vi.waitFor(() => backend.expectOne(({ url }) => url.endsWith('/user/lookupvehicle')));
  // The login has to change before the reply arrives; afterwards the vehicle could already be on
  // its way to user 7's garage.
  authService.updateLogin(tokenOf({ userid: 8 }));
  lookUp.flush({ responseCode: 100, vehicle: { year: 2003, make: 'Honda' } });
  // Lets the pending promise callbacks run first. Without this pause, expectNone could pass merely
  // because no request had been sent yet.
  await new Promise((resolve) => setTimeout(resolve));
  backend.expectNone(({ url }) => url.endsWith('/user/getvehicles') || url.endsWith('/user/addvehicle'));
});
