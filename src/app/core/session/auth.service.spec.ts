/*
 * Checks how `AuthService` opens, renews, replaces and ends sessions, with a fake identity service
 * and a backend whose replies the tests flush by hand. Tokens are built from claims by `tokenOf`,
 * and the results are read back from the service, the credential store and the device's storage,
 * which all work on the same session. Most cases turn on order: what was stored before the service
 * was created, and what happened while a sign-in or a renewal was still waiting for its answer.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, Subject } from 'rxjs';
import { CredentialStore } from '../../platform/credentials/credential-store';
import { IdentityResult, IdentityService } from '../../platform/identity/identity.service';
import { PhotoStore } from '../../platform/photo-store/photo-store';
import { UtilitiesService } from '../utilities/utilities.service';
import { AuthService } from './auth.service';
import { tokenOf } from './session.testing';
import type { TokenClaims } from './token-claims';

/**
 * The capitals are there on purpose: `loginWithSso` passes the name on in lower case, but the
 * password as it is.
 */
const credentials = { username: 'Casey@Example.com', password: 'secret' };
/**
 * `acceptIdentitySession` admits only accounts whose 'custom:is_user' reads 'true' as text, and
 * takes the login name from `given_name`.
 */
const customer = {
  aud: 'client',
  'custom:is_user': 'true',
  'custom:vidadi_user_id': '7',
  given_name: 'Casey',
} as const;

/**
 * The claims go into the ID token alone, from which the service decides whether to accept the
 * account. The access token names user 7 whatever the claims are.
 */
function identityResult(claims: TokenClaims): IdentityResult {
  return {
    signInUserSession: {
      idToken: { jwtToken: tokenOf(claims) },
      accessToken: { jwtToken: tokenOf({ userid: 7, kind: 'access' }) },
    },
  };
}

describe('AuthService', () => {
  // There is no `changePassword` here, so a test in which the service wrongly got as far as
  // calling it would fail with a TypeError.
  const identity = {
    hasSession: vi.fn(() => true),
    currentSession: vi.fn(),
    signIn: vi.fn(),
    completeNewPassword: vi.fn(),
    signOut: vi.fn(),
  };
  let store: CredentialStore;
  let storage: UtilitiesService;
  let backend: HttpTestingController;

  /** Creates the service late, so that a test can first store what an earlier user has left on the device. */
  const authService = () => TestBed.inject(AuthService);

  beforeEach(() => {
    vi.clearAllMocks();
    // `clearAllMocks` forgets the calls but keeps return values, so the false that some tests give
    // `hasSession` must be set back here.
    identity.hasSession.mockReturnValue(true);
    TestBed.configureTestingModule({ providers: [{ provide: IdentityService, useValue: identity }] });
    store = TestBed.inject(CredentialStore);
    storage = TestBed.inject(UtilitiesService);
    backend = TestBed.inject(HttpTestingController);
  });

  // `expectOne` throws as long as no matching request has been sent, and `waitFor` then tries
  // again. The path is compared at the end of the URL because the base URL comes from the
  // settings.
  const answerLogin = async (reply: object, path = '/user/login') => {
    await vi.waitFor(() => backend.expectOne((request) => request.url.endsWith(path)).flush(reply));
  };

  describe('identity sign-in', () => {
    it('opens a session in place of a token session', async () => {
      authService().updateLogin(tokenOf({ userid: 1 }));
      identity.signIn.mockResolvedValue(identityResult({ ...customer, overlord: true }));

      await authService().loginWithSso(credentials);

      expect(identity.signIn).toHaveBeenCalledWith('casey@example.com', 'secret');
      expect(authService().getUserIdFromToken()).toBe(7);
      expect(authService().isTokenSession()).toBe(false);
      expect(authService().getAuthHeaders().headers.get('cognito_sso')).toBe('true');
      // An administrator's access token is stored twice: once for the session, and once to be used
      // for switching accounts.
      expect(store.get('overlordToken')).toBe(store.get('token'));
      expect(storage.getLocal('loginName')).toBe('Casey');
      expect(await firstValueFrom(authService().loggedInObservable())).toBe(true);
    });

    // The refusal comes before anything is stored, but the identity service has already opened its
    // own session by then. `refuse` therefore has to sign out there as well.
    it('refuses an account that is no customer, and ends its identity session', async () => {
      identity.signIn.mockResolvedValue(identityResult({ ...customer, 'custom:is_user': 'false' }));

      expect(await authService().loginWithSso(credentials)).toEqual({ responseCode: -10 });

      expect(identity.signOut).toHaveBeenCalled();
      expect(store.get('idToken')).toBeNull();
      expect(authService().loggedIn()).toBe(false);
    });

    it("answers the identity service's refusal", async () => {
      const refusal = { name: 'NotAuthorizedException', message: 'Incorrect username or password.' };
      identity.signIn.mockRejectedValue(refusal);
      // A rejected sign-in becomes the result instead of an exception, and `toBe` makes sure that
      // callers get the very same object.
      expect(await authService().loginWithSso(credentials)).toBe(refusal);
    });

    it('signs nobody in when the user signs out meanwhile', async () => {
      authService().updateLogin(tokenOf({ userid: 3 }));
      const { promise, resolve: answer } = Promise.withResolvers<IdentityResult>();
      identity.signIn.mockReturnValue(promise);
      const signIn = authService().loginWithSso(credentials);
      // The sign-out below must fall between the question to the identity service and its answer,
      // so the test waits until the question has been asked.
      await vi.waitFor(() => expect(identity.signIn).toHaveBeenCalled());

      await authService().logout();
      answer(identityResult(customer));

      // 200 is no success here: it is the code for an unexpected error, whereas the backend
      // reports success with 100. The sign-out made `stillWanted` return false, so the late answer
      // opens nothing.
      expect(await signIn).toEqual({ responseCode: 200 });
      expect(authService().loggedIn()).toBe(false);
    });

    // The same claims would store an administrator token after `loginWithSso`.
    // `completeNewPassword` passes false for `mayAdminister`, so the session opens without it.
    it('gives no administrator rights with a new password', async () => {
      identity.completeNewPassword.mockResolvedValue(identityResult({ ...customer, overlord: true }));
      await authService().completeNewPassword({ newPassword: 'Better#1' });
      expect(authService().loggedIn()).toBe(true);
      expect(store.get('overlordToken')).toBeNull();
    });
  });

  describe('backend login', () => {
    it('opens a token session', async () => {
      const login = firstValueFrom(authService().loginWithVidadi(credentials));
      await answerLogin({ responseCode: 100, token: tokenOf({ userid: 5 }), loginName: 'Lee' });
      await login;
      expect(authService().getUserIdFromToken()).toBe(5);
      expect(authService().getAuthHeaders().headers.has('cognito_sso')).toBe(false);
    });

    // Here the claim `admin` inside the token decides, although the reply itself reports success.
    // The check comes before the former user is removed, so a refused login leaves the device as
    // it was.
    it('refuses administrators', async () => {
      const login = firstValueFrom(authService().loginWithVidadi(credentials));
      await answerLogin({ responseCode: 100, token: tokenOf({ userid: 5, admin: true }) });
      expect((await login).responseCode).toBe(-10);
      expect(authService().loggedIn()).toBe(false);
    });
  });

  // `exp` counts seconds since 1970, so 1 is long past. `acceptBackendSession` first opens the
  // session, then finds that `loggedIn()` is false and signs out again, which is why no token is
  // left.
  it("refuses a new session that has expired already by the device's clock", async () => {
    const login = firstValueFrom(authService().loginWithVidadi(credentials));
    await answerLogin({ responseCode: 100, token: tokenOf({ userid: 5, exp: 1 }) });
    expect((await login).responseCode).toBe(200);
    expect(store.get('token')).toBeNull();
  });

  // `switchAccount` sends the administrator's token, so the test first has to sign in as an
  // `overlord`. Unlike a backend login, it passes no `makeRoom`: the administrator stays known
  // behind the token session of user 9.
  it('opens another account and reports the change of user', async () => {
    identity.signIn.mockResolvedValue(identityResult({ ...customer, overlord: true }));
    await authService().loginWithSso(credentials);
    const changed = vi.fn();
    authService().userChanges.subscribe(changed);

    const switched = firstValueFrom(authService().switchAccount({ userId: 9 }));
    await answerLogin({ responseCode: 100, token: tokenOf({ userid: 9 }) }, '/user/switchaccount');
    await switched;

    expect(changed).toHaveBeenCalledWith('here');
    expect(authService().getUserIdFromToken()).toBe(9);
    expect(authService().isOwnAccount()).toBe(false);
    // The identity service would change the administrator's password.
    const passwords = { oldPassword: 'secret', password: 'Better#1' };
    await expect(authService().changePassword(passwords)).rejects.toBe('The user is not authenticated');
  });

  // All three tokens name user 7. One that differs only by `renewed` still belongs to the same
  // person, but `sidekick` makes it another person, although the user ID stays the same.
  it('reports a change of user when the second person on an account follows its owner', () => {
    authService().updateLogin(tokenOf({ userid: 7 }));
    const changed = vi.fn();
    authService().userChanges.subscribe(changed);
    authService().updateLogin(tokenOf({ userid: 7, renewed: 1 }));
    expect(changed).not.toHaveBeenCalled();
    authService().updateLogin(tokenOf({ userid: 7, sidekick: 1 }));
    expect(changed).toHaveBeenCalledWith('here');
  });

  it('removes everything of the former user when it signs in with a backend token', async () => {
    storage.setLocal('market', 'seattle');
    store.set('overlordToken', 'administrator');
    // `loginWithToken` calls `logout` with an empty list of keys to keep, so it clears more than
    // an ordinary sign-out, which spares what belongs to the device.
    await authService().loginWithToken(tokenOf({ userid: 3 }));
    expect(authService().getUserIdFromToken()).toBe(3);
    expect(storage.getLocal('market')).toBeNull();
    expect(store.get('overlordToken')).toBeNull();
    expect(identity.signOut).toHaveBeenCalled();
  });

  describe('link tokens', () => {
    // Each row gives the claims of the present session, or null for none, and whether the link
    // takes its place. Only a lasting, unexpired session of the same person prevents that.
    it.each([
      ['nobody is signed in', null, true],
      ['the session has expired', { userid: 7, exp: 1 }, true],
      ['the session is temporary', { userid: 7, aud: 'link' }, true],
      ['somebody else is signed in', { userid: 8 }, true],
      ['the second person on the account is signed in', { userid: 7, sidekick: 1 }, true],
      ['the same user is signed in', { userid: 7 }, false],
    ])('when %s', async (_, session, replaced) => {
      if (session) authService().updateLogin(tokenOf(session));
      // The extra claim makes this token differ from the session's even for user 7, so the
      // comparison below shows which of the two is stored.
      const linkToken = tokenOf({ userid: 7, link: true });
      expect(await authService().replaceCurrentToken(linkToken)).toBe(replaced);
      expect(store.get('token') === linkToken).toBe(replaced);
      // `removeFormerUser` signs out of the identity service just before the link's session opens.
      // If the same person is signed in, the method returns before that.
      expect(identity.signOut).toHaveBeenCalledTimes(replaced ? 1 : 0);
    });

    it("keep a customer's normal session", async () => {
      identity.signIn.mockResolvedValue(identityResult(customer));
      await authService().loginWithSso(credentials);
      expect(await authService().replaceCurrentToken(tokenOf({ userid: 7 }))).toBe(false);
      expect(authService().isTokenSession()).toBe(false);
    });

    it('remove everything of another user who was signed in', async () => {
      identity.signIn.mockResolvedValue(identityResult({ ...customer, overlord: true }));
      await authService().loginWithSso(credentials);
      storage.setLocal('contactList', '[{"id":1}]');
      storage.setLocal('selectedUserRole', '{"id":1}');
      storage.setLocal('mileageUpdateStatus', false);
      const photoStore = TestBed.inject(PhotoStore);
      // The credentials are valid for another minute, so when they are gone below, it is because
      // of the change of user and not because they ran out.
      const expiration = new Date(Date.now() + 60_000).toISOString();
      photoStore.setCredentials({ accessKeyId: '', secretAccessKey: '', sessionToken: '', expiration });

      await authService().replaceCurrentToken(tokenOf({ userid: 8 }));

      for (const key of ['loginName', 'contactList', 'selectedUserRole', 'mileageUpdateStatus'] as const)
        expect(storage.getLocal(key)).toBeNull();
      expect(authService().administratorToken()).toBeNull();
      // These credentials are removed by the service's own subscription to `userChanges`, so this
      // also shows that the change of user was reported.
      expect(photoStore.validCredentials()).toBeNull();
    });
  });

  describe('renewal', () => {
    // The claim `renewed` only makes these tokens differ from the earlier ones of user 7. The
    // owner must stay the same, or `getAccessToken` would discard them.
    const renewed = {
      accessToken: tokenOf({ userid: 7, renewed: 1 }),
      idToken: tokenOf({ ...customer, renewed: 1 }),
    };

    it('renews both tokens of an identity session', async () => {
      identity.signIn.mockResolvedValue(identityResult(customer));
      await authService().loginWithSso(credentials);
      identity.currentSession.mockResolvedValue(renewed);

      // In an identity session any Bearer header is replaced once the renewal succeeds, whatever
      // token it carried.
      expect(await authService().freshAuthorization('Bearer old')).toBe(`Bearer ${renewed.accessToken}`);
      expect(await authService().currentToken()).toBe(renewed.accessToken);
      expect(store.get('idToken')).toBe(renewed.idToken);
    });

    it('a customer stays signed in with expired tokens until the identity service ends the session', async () => {
      const aged = tokenOf({ ...customer, exp: 1 });
      store.set('token', aged);
      store.set('idToken', aged);
      storage.setLocal('userData', '{"id":7}');
      // A failed renewal counts as no tokens rather than as the end of the session. While
      // `hasSession` still returns true, the customer stays signed in.
      identity.currentSession.mockRejectedValue(new Error('offline'));
      await authService().settled();
      expect(authService().loggedIn()).toBe(true);
      // The backend would refuse the expired token, and that would sign the customer out.
      await expect(authService().freshAuthorization(`Bearer ${aged}`)).rejects.toThrow(
        'could not be renewed',
      );

      const changed = vi.fn();
      authService().userChanges.subscribe(changed);
      identity.currentSession.mockResolvedValue(null);
      identity.hasSession.mockReturnValue(false);
      expect(await authService().currentToken()).toBeNull();
      // `noticeEnd` runs twice here, when the renewal finishes and again at the end of `settled`,
      // but the end may be reported only once.
      expect(changed).toHaveBeenCalledExactlyOnceWith('expired');
      expect(await firstValueFrom(authService().loggedInObservable())).toBe(false);
      expect(storage.getLocal('userData')).toBeNull();
    });

    it("sends the client's own requests while the identity service does not answer", async () => {
      store.set('idToken', tokenOf({ ...customer, exp: 1 }));
      // This promise never settles, so the test would hang if a header without a Bearer token
      // waited for the renewal.
      identity.currentSession.mockReturnValue(new Promise(() => undefined));
      expect(await authService().freshAuthorization('Basic client')).toBe('Basic client');
      expect(await authService().freshAuthorization('')).toBe('');
    });

    it('requests wait for a slow renewal, but not for that of a former user', async () => {
      vi.useFakeTimers();
      const aged = tokenOf({ ...customer, exp: 1 });
      store.set('idToken', aged);
      const slow = Promise.withResolvers<typeof renewed>();
      identity.currentSession.mockReturnValueOnce(slow.promise);
      const request = authService().freshAuthorization(`Bearer ${aged}`);
      await vi.advanceTimersByTimeAsync(8_000);
      // The second request comes while the first renewal is still pending and joins it, so a
      // single answer serves both.
      const laterRequest = authService().freshAuthorization(`Bearer ${aged}`);
      slow.resolve(renewed);
      expect(await Promise.all([request, laterRequest])).toEqual(
        Array.from({ length: 2 }, () => `Bearer ${renewed.accessToken}`),
      );

      identity.currentSession.mockReturnValueOnce(new Promise(() => undefined));
      // This renewal never ends, so it is not awaited. The sign-out sets `renewal` to null;
      // otherwise the next session would wait for the former user's promise for ever.
      void authService().getAccessToken();
      await authService().logout();
      store.set('idToken', aged);
      identity.currentSession.mockResolvedValue(renewed);
      expect(await authService().getAccessToken()).toBe(renewed.accessToken);
      vi.useRealTimers();
    });

    it('never uses the tokens of another user', async () => {
      identity.signIn.mockResolvedValue(identityResult({ ...customer, sub: 'casey' }));
      await authService().loginWithSso(credentials);
      // The identity library may still hold the tokens of an earlier user. Since their owner is
      // not the one signed in, `getAccessToken` returns nothing and stores nothing, and the header
      // goes out unchanged.
      const former = tokenOf({ sub: 'lee', userid: 8 });
      identity.currentSession.mockResolvedValue({ accessToken: former, idToken: former });

      expect(await authService().freshAuthorization('Bearer own')).toBe('Bearer own');
      expect(authService().getUserIdFromToken()).toBe(7);
    });

    it('leaves a token session alone, but renews the administrator behind it', async () => {
      authService().updateLogin(tokenOf({ userid: 9 }));
      store.set('overlordToken', 'administrator');
      identity.currentSession.mockResolvedValue(renewed);
      const { headers } = authService().getAuthHeaders();
      const own = headers.get('Authorization') ?? '';

      // In a token session only a header with the administrator's token is renewable. The
      // session's own token comes from the backend, so the identity service can't replace it.
      expect(await authService().freshAuthorization(own)).toBe(own);
      expect(await authService().freshAuthorization('Bearer administrator')).toBe(
        `Bearer ${renewed.accessToken}`,
      );
      expect(authService().getUserIdFromToken()).toBe(9);
    });

    it('does not restore a session that ended during its renewal', async () => {
      identity.signIn.mockResolvedValue(identityResult(customer));
      await authService().loginWithSso(credentials);
      const { promise, resolve: answer } = Promise.withResolvers<typeof renewed>();
      identity.currentSession.mockReturnValue(promise);

      const asked = authService().getAccessToken();
      await authService().logout();
      // The answer arrives after the sign-out. `stillOpen` was taken before the wait and is now
      // false, so the tokens are dropped before they are stored.
      answer(renewed);

      expect(await asked).toBe('');
      expect(authService().loggedIn()).toBe(false);
    });
  });

  it('signs out, and what belongs to the device stays stored', async () => {
    identity.signIn.mockResolvedValue(identityResult(customer));
    await authService().loginWithSso(credentials);
    storage.setLocal('persistentKey', 'device');
    storage.setLocal('userData', '{}');

    await authService().logout();

    expect(identity.signOut).toHaveBeenCalled();
    expect(authService().loggedIn()).toBe(false);
    expect(store.get('token')).toBeNull();
    expect(storage.getLocal('persistentKey')).toBe('device');
    expect(storage.getLocal('userData')).toBeNull();
  });

  it.each([
    ['keeps what another tab has stored for the next user', 8, 'true'],
    ['removes a late reply that was stored here after the sign-out in another tab', 7, null],
  ])('%s', async (_, userId, kept) => {
    authService().updateLogin(tokenOf({ userid: 7 }));
    await store.settled();
    const changed = firstValueFrom(authService().userChanges);
    // `UserService` does the same.
    authService().userChanges.subscribe(() => void authService().settled());
    // This imitates a sign-out in another tab. Browsers send the storage event only to the other
    // tabs, with a null key after `clear`, so the test has to dispatch it itself.
    localStorage.clear();
    storage.setLocal('loginWithToken', true);
    storage.setRecord('userData', { id: userId });
    window.dispatchEvent(new StorageEvent('storage', { key: null }));

    expect(await changed).toBe('other tab');
    expect(authService().loggedIn()).toBe(false);
    expect(storage.getLocal('loginWithToken')).toBe(kept);
    // When `kept` is null, the expression is null as well, which is what a removed record reads
    // as.
    expect(storage.getRecord('userData')).toEqual(kept && { id: userId });
  });

  it.each([
    ['identity', { idToken: tokenOf({ ...customer, exp: 1 }) }],
    ['link', { token: '' }],
  ])(
    'does not take the end of an %s session, which another tab is about to notice, for a sign-out',
    async (_, left) => {
      const changes = new Subject<void>();
      // The subject must be in place before `authService()` first creates the service.
      // `changes.next()` then stands for the news from another tab, sent only after the store is
      // in its final state.
      Object.assign(store, { changes });
      store.set('token', tokenOf({ userid: 7 }));
      const changed = firstValueFrom(authService().userChanges);
      for (const [key, value] of Object.entries(left)) store.set(key, value);
      identity.hasSession.mockReturnValue(false);
      changes.next();
      expect(await changed).toBe('expired');
    },
  );

  // The expired token is stored before the service exists, as at a new start of the app. The end
  // of user 7's session leaves the booking alone; only the sign-in of user 8 removes it.
  it("keeps what a link's user has begun when its day is over at the next start, until somebody else signs in", () => {
    store.set('token', tokenOf({ userid: 7, exp: 1 }));
    storage.setLocal('sentBookings', 'booking');
    expect(authService().loggedIn()).toBe(false);
    expect(storage.getLocal('sentBookings')).toBe('booking');
    authService().updateLogin(tokenOf({ userid: 8 }));
    expect(storage.getLocal('sentBookings')).toBeNull();
  });

  it('removes its own expired token, but ends no session because of an expired link', () => {
    authService().updateLogin(tokenOf({ userid: 7 }));
    // The token asked about names the same user but is not the one of the session, so its expiry
    // must not end the session.
    expect(authService().tokenNotExpired(tokenOf({ userid: 7, exp: 1 }))).toBe(false);
    expect(authService().loggedIn()).toBe(true);

    authService().updateLogin(tokenOf({ userid: 7, exp: 1 }));
    expect(authService().loggedIn()).toBe(false);
    expect(store.get('token')).toBe('');
  });

  it('reads names beyond ASCII, and treats an unreadable token as none', () => {
    // The payload of a token is UTF-8 in base64, and `atob` alone would turn the two bytes of "ë"
    // into two wrong characters.
    expect(authService().getEmailFromToken(tokenOf({ email: 'zoë@example.com' }))).toBe('zoë@example.com');
    for (const broken of ['', 'no-dots', 'a.%%%.c', 'a.bnVsbA.c'])
      expect(authService().getUserIdFromToken(broken)).toBeNull();
  });

  it('sends users of a migrated organisation to their own backend, and the next user to the ordinary one', async () => {
    store.set('idToken', tokenOf(customer));
    // The service reads the organisation once, when it is created, so this must be stored before
    // the first `authService()`. An ID of 4 is above 0 and selects the migrated URL; the change to
    // user 8 sets it to 0 again.
    storage.setLocal('userData', JSON.stringify({ organizationId: 4 }));
    expect(authService().getBackendUrl('/user/getuser')).toContain('/migrated/');

    await authService().replaceCurrentToken(tokenOf({ userid: 8 }));
    expect(authService().getBackendUrl('/user/getuser')).not.toContain('/migrated/');
  });
});
