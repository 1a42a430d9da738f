/*
 * Navigates to the fleet's root address as different users and checks where the router ends up.
 * The real fleet routes and their guards run, so the redirect to the vehicles tab is covered too.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import type { UserData } from '../core/records/user-data';
import { AuthService } from '../core/session/auth.service';
import { tokenOf } from '../core/session/session.testing';
import { UserService } from '../core/user/user.service';
import { fleetRoutes } from './fleet.routes';

describe('the pages of the fleet portal', () => {
  // Each row gives a name, the user's record, the final address and the address kept for after the
  // login. Null means nobody is signed in, while an empty record belongs to a signed-in user whose
  // data has not come.
  it.each<[string, UserData | null, string, string]>([
    ['a fleet', { id: 7, fleet: true }, '/fleet/vehicles', ''],
    ['a user who is not known yet', {}, '/fleet/vehicles', ''],
    ['a consumer', { id: 7, fleet: false }, '/appointments', ''],
    ['a visitor', null, '/login', '/fleet/vehicles'],
  ])('lead %s to a page that will open', async (_, user, page, wayBack) => {
    // The catch-all route lets redirects to the login or the appointments end somewhere instead of
    // failing as unknown addresses.
    TestBed.configureTestingModule({
      providers: [
        provideRouter([
          { path: 'fleet', children: fleetRoutes },
          { path: '**', children: [] },
        ]),
      ],
    });
    const userService = TestBed.inject(UserService);
    if (user) {
      TestBed.inject(AuthService).updateLogin(tokenOf({ userid: 7 }));
      userService.updateUserData(user);
    }
    await TestBed.inject(Router).navigateByUrl('/fleet');
    expect(TestBed.inject(Router).url).toBe(page);
    expect(userService.redirectUrl).toBe(wayBack);
  });
});
