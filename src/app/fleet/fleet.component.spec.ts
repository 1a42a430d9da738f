/*
 * Checks that the fleet page asks for its employees while a manager is signed in, and asks for
 * nothing once the user's data and then the role have gone.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { AuthService } from '../core/session/auth.service';
import { RoleService } from '../core/session/role.service';
import { tokenOf } from '../core/session/session.testing';
import { UserService } from '../core/user/user.service';
import { FleetComponent } from './fleet.component';

it('loads nothing when the role of a manager goes who has signed out in another tab', () => {
  TestBed.inject(AuthService).updateLogin(tokenOf({ userid: 12 }));
  const userService = TestBed.inject(UserService);
  const roleService = TestBed.inject(RoleService);
  userService.updateUserData({ id: 12, master: true });
  const orgContext = { id: 3, organizationId: 501, regionId: 0, hubId: 0 };
  roleService.setUserRole({ id: 3, roleName: 'fleetManager', orgContext });
  TestBed.createComponent(FleetComponent);
  // `match` also takes the requests it finds out of the queue, so the second call sees only what
  // was asked after the first.
  const asked = () =>
    TestBed.inject(HttpTestingController)
      .match(({ url }) => url.includes('/user/get'))
      .map(({ request }) => request.url.split('/').at(-1));
  expect(asked()).toContain('getminions');

  // The user goes first, so that the role's change arrives with no user id, which is the case that
  // the page must ignore.
  userService.clearUserData();
  roleService.setUserRole(null);
  expect(asked()).toEqual([]);
});
