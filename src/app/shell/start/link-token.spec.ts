/*
 * Checks that a link's token signs in its user and leaves the visible address, and that an
 * unusable token changes nothing in the session. Each case puts an address into the browser, runs
 * signInFromLink in the test bed's injection context, and then reads the result from AuthService
 * and location.
 */
import { TestBed } from '@angular/core/testing';
import { AuthService } from '../../core/session/auth.service';
import { tokenOf } from '../../core/session/session.testing';
import { IdentityService } from '../../platform/identity/identity.service';
import { signInFromLink } from './link-token';

describe('signInFromLink', () => {
  async function open(address: string): Promise<AuthService> {
    // signInFromLink reads window.location, so the address must be there first. replaceState sets
    // it without loading a page.
    history.replaceState(null, '', address);
    await TestBed.runInInjectionContext(signInFromLink);
    return TestBed.inject(AuthService);
  }

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        { provide: IdentityService, useValue: { hasSession: () => false, signOut: () => Promise.resolve() } },
      ],
    });
  });

  // The address outlives a test, and a token left in it would reach the next one.
  afterEach(() => history.replaceState(null, '', '/'));

  // In the third row, removing the token leaves "/quotes?t=1&#cart", and the second replacement
  // drops the "&" before the "#".
  it.each([
    ['/quotes?token=TOKEN', '/quotes'],
    ['/quotes?token=TOKEN&t=1#cart', '/quotes?t=1#cart'],
    ['/quotes?t=1&token=TOKEN#cart', '/quotes?t=1#cart'],
    ['/#/quotes?t=1&token=TOKEN', '/#/quotes?t=1'],
  ])('signs in the user of %s, and the address becomes %s', async (address, left) => {
    const authService = await open(address.replace('TOKEN', tokenOf({ userid: 7 })));
    expect(authService.loggedIn()).toBe(true);
    expect(authService.getUserIdFromToken()).toBe(7);
    expect(location.href.replace(location.origin, '')).toBe(left);
  });

  it.each([
    ['has expired', tokenOf({ userid: 7, exp: 1 })],
    ['cannot be read', 'nonsense'],
  ])('keeps the present session when the token %s', async (_, token) => {
    TestBed.inject(AuthService).updateLogin(tokenOf({ userid: 3 }));
    const authService = await open(`/quotes?token=${token}`);
    expect(authService.getUserIdFromToken()).toBe(3);
    // The token leaves the address before it is checked, so a refused one is gone too.
    expect(location.search).toBe('');
  });
});
