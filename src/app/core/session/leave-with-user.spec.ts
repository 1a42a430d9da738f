/*
 * Runs `followSessions` against a real router and credential store, with only the identity service
 * replaced. One test lets a session expire on an open page, the other removes the credentials as
 * another tab would while a page's code is still loading.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { CredentialStore } from '../../platform/credentials/credential-store';
import { IdentityService } from '../../platform/identity/identity.service';
import { UserService } from '../user/user.service';
import { authGuard } from './auth.guard';
import { AuthService } from './auth.service';
import { followSessions } from './leave-with-user';
import { tokenOf } from './session.testing';

@Component({ template: '' })
class PageComponent {}

describe('followSessions', () => {
  const identity = {
    hasSession: vi.fn(() => true),
    currentSession: () => Promise.resolve(null),
    signOut: vi.fn(),
  };

  // Keeps '/quotes' loading until the second test resolves it.
  const code = Promise.withResolvers<typeof PageComponent>();
  const slowCode = vi.fn(() => code.promise);

  beforeEach(() => {
    // The expiry test leaves this at false, which would otherwise carry over into the next test.
    identity.hasSession.mockReturnValue(true);
    TestBed.configureTestingModule({
      providers: [
        { provide: IdentityService, useValue: identity },
        provideRouter([
          { path: 'garage', component: PageComponent, canActivate: [authGuard] },
          { path: 'quotes', loadComponent: slowCode, canActivate: [authGuard] },
          { path: '**', component: PageComponent },
        ]),
      ],
    });
  });

  it.each([
    ['/garage?vehicle=3', '/login', '/garage?vehicle=3'],
    ['/zipcheck', '/zipcheck', ''],
  ])('when the session expires on %s, the client shows %s', async (page, end, wayBack) => {
    // `exp: 1` is long past, so only `hasSession` keeps the user logged in until it turns false
    // below.
    TestBed.inject(CredentialStore).set('idToken', tokenOf({ userid: 7, exp: 1 }));
    const router = TestBed.inject(Router);
    TestBed.runInInjectionContext(() => followSessions(() => Promise.resolve()));
    await router.navigateByUrl(page);
    expect(router.url).toBe(page);

    identity.hasSession.mockReturnValue(false);
    await TestBed.inject(AuthService).getAccessToken();
    await vi.waitFor(() => expect(router.url).toBe(end));
    expect(TestBed.inject(UserService).redirectUrl).toBe(wayBack);
  });

  it('opens no page whose code arrives after its user has signed out in another tab', async () => {
    const store = TestBed.inject(CredentialStore);
    TestBed.inject(AuthService).updateLogin(tokenOf({ userid: 7 }));
    await store.settled();
    const router = TestBed.inject(Router);
    TestBed.runInInjectionContext(() => followSessions(() => Promise.resolve()));
    const opening = router.navigateByUrl('/quotes');
    // The router loads a component after its guards have passed, so `authGuard` has already
    // admitted the user here.
    await vi.waitFor(() => expect(slowCode).toHaveBeenCalled());

    // Subscribes before the event is dispatched, or the change could be missed.
    const signedOut = firstValueFrom(store.changes);
    localStorage.removeItem('credentials');
    // Browsers send this event only to other tabs, so the test has to dispatch it itself.
    window.dispatchEvent(new StorageEvent('storage', { key: 'credentials' }));
    await signedOut;
    code.resolve(PageComponent);
    // `followSessions` navigates to '/quotes' again, which supersedes this navigation, and the
    // guard then leads to '/login'.
    expect(await opening).toBe(false);
    await vi.waitFor(() => expect(router.url).toBe('/login'));
  });
});
