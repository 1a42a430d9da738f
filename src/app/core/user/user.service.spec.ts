/*
 * Tests how `UserService` signs users in, loads and stores their records and builds request
 * bodies. HTTP goes to Angular's testing backend, where each test answers the requests itself, and
 * the identity service is a stub whose `signIn` result is set by the tests that need it. Real
 * tokens aren't needed: `tokenOf` makes one from the given claims. The order of answers matters,
 * since many tests change the session, role or record while a request is still open.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { CredentialStore } from '../../platform/credentials/credential-store';
import { IdentityService } from '../../platform/identity/identity.service';
import type { UserData } from '../records/user-data';
import { answerOf } from '../requests/reply-of';
import { AuthService } from '../session/auth.service';
import { RoleService } from '../session/role.service';
import { tokenOf } from '../session/session.testing';
import { UtilitiesService } from '../utilities/utilities.service';
import { UserService } from './user.service';

/**
 * Hub 0 is deliberate material for the tests of `withRole`: it must replace a caller's hub
 * although it is falsy.
 */
const role = {
  id: 1,
  roleName: 'fleetManager',
  orgContext: { id: 2, organizationId: 5, regionId: 3, hubId: 0 },
};

describe('UserService', () => {
  // Knows no session of its own, so a test starts signed out unless it calls `signedIn` or
  // completes a login.
  const identity = {
    hasSession: () => false,
    currentSession: () => Promise.resolve(null),
    signIn: vi.fn(),
    signOut: vi.fn(),
  };
  let backend: HttpTestingController;

  // Injects on demand, so a test can fill the storage or sign in before the service is first
  // constructed. Later calls within a test return the same instance.
  const userService = () => TestBed.inject(UserService);
  // `match` also removes the requests it finds from the open ones, so each request is counted once
  // and a second call sees only newer ones. It doesn't wait for requests that are still to come.
  const calls = (path: string) => backend.match((request) => request.url.includes(path));

  // Answers one request and returns its body for checking. `expectOne` throws while the request
  // hasn't been sent, and `waitFor` repeats the callback until it succeeds, so asynchronous steps
  // before the request do no harm.
  async function answer(path: string, reply: object): Promise<unknown> {
    return vi.waitFor(() => {
      const call = backend.expectOne((request) => request.url.endsWith(path));
      call.flush(reply);
      return call.request.body;
    });
  }

  beforeEach(() => {
    vi.clearAllMocks();
    // The catch-all route lets any navigation succeed, such as one that follows a logout, without
    // the application's real routes.
    TestBed.configureTestingModule({
      providers: [
        provideRouter([{ path: '**', children: [] }]),
        { provide: IdentityService, useValue: identity },
      ],
    });
    backend = TestBed.inject(HttpTestingController);
  });

  // Starts a session directly from a token with the given `userid`, without a login request.
  function signedIn(userId = 7): void {
    TestBed.inject(AuthService).updateLogin(tokenOf({ userid: userId }));
  }

  it('signs in through the backend a user whom the identity service does not know', async () => {
    // This failure is what makes the service try the backend's own login; the two answers below
    // are for that login and for the user's record.
    identity.signIn.mockRejectedValue({ name: 'UserNotFoundException', message: '' });
    const login = firstValueFrom(userService().login({ username: 'lee@example.com', password: 'secret' }));

    await answer('/user/login', { responseCode: 100, token: tokenOf({ userid: 5 }) });
    await answer('/user/getuser', { responseCode: 100, user: { id: 5, firstName: 'Lee' } });
    expect((await login).responseCode).toBe(100);
    expect(userService().getCurrentUserData().firstName).toBe('Lee');

    // The contacts can't be loaded, so they are asked for again when they are needed.
    calls('/user/getcontacts')[0]?.flush(null, { status: 500, statusText: 'Error' });
    userService().loadMissingContacts();
    await answer('/user/getcontacts', { responseCode: 100, contacts: [{ id: 1, displayName: 'Lee' }] });
    expect(await firstValueFrom(userService().getContactList())).toHaveLength(1);
    // The contacts are there now, so this call must not send anything. The next line would find a
    // request if it did.
    userService().loadMissingContacts();
    expect(calls('/user/getcontacts')).toHaveLength(0);
  });

  it('signs in nobody through the backend who has left the form in the meantime', async () => {
    identity.signIn.mockRejectedValue({ name: 'UserNotFoundException', message: '' });
    const login = firstValueFrom(userService().login({ username: 'lee@example.com', password: 'secret' }));
    // Comes before the rejection of `signIn` has been processed, so the attempt is already
    // abandoned when the service would turn to the backend. `login` must still settle, or the test
    // would hang.
    TestBed.inject(AuthService).abandonSignIn();
    await login;
    expect(calls('/user/login')).toHaveLength(0);
  });

  it('answers a refused sign-in at once', async () => {
    // The identity service accepts the password, but its tokens contain no claims and thus no user
    // id. The caller gets code -10 and no record is requested.
    identity.signIn.mockResolvedValue({
      signInUserSession: { idToken: { jwtToken: tokenOf({}) }, accessToken: { jwtToken: tokenOf({}) } },
    });
    const result = await firstValueFrom(userService().login({ username: 'a@b.co', password: 'secret' }));
    expect(result.responseCode).toBe(-10);
    expect(calls('/user/getuser')).toHaveLength(0);
  });

  it('clears the former user before it loads the next one', async () => {
    signedIn();
    TestBed.inject(RoleService).setUserRole(role);
    userService().updateUserData({ id: 7 });
    userService().updateContactList([{ id: 1, displayName: 'Former' }]);
    // The record and the contacts were set by hand above, so this resolves without an answer from
    // the backend.
    await userService().settled();

    const switched = firstValueFrom(userService().switchAccount({ userId: 9 }));
    await answer('/user/switchaccount', { responseCode: 100, token: tokenOf({ userid: 9 }) });
    const asked = await answer('/user/getuser', { responseCode: 100, user: { id: 9 } });
    await answer('/user/getcontacts', { responseCode: 100 });
    await switched;

    // The role had organisation 5 and region 3. Zeros in the body prove that it was cleared before
    // the request for user 9 was built.
    expect(asked).toEqual({ userId: 9, organizationId: 0, regionId: 0, hubId: 0 });
    // The reply contained no contacts, so anything but null here would be the former user's list.
    expect(await firstValueFrom(userService().getContactList())).toBeNull();
  });

  it('ignores the record of a user who has signed out meanwhile', async () => {
    signedIn();
    const asked = answerOf(userService().getUser());
    userService().logout();
    await answer('/user/getuser', { responseCode: 100, user: { id: 7, organizationId: 4 } });

    // The late reply produces no value at all, which `answerOf` reports as null, and neither the
    // memory nor the device receives the record.
    expect(await asked).toBeNull();
    expect(userService().getCurrentUserData()).toEqual({});
    expect(TestBed.inject(UtilitiesService).getLocal('userData')).toBeNull();
  });

  it('reports no failure of a sign-in that another has replaced: the caller would end the new session', async () => {
    identity.signIn.mockRejectedValue({ name: 'UserNotFoundException', message: '' });
    const login = firstValueFrom(userService().login({ username: 'lee@example.com', password: 'secret' }));
    await answer('/user/login', { responseCode: 100, token: tokenOf({ userid: 5 }) });
    // Waits for the request but leaves it open, unlike `answer`, so that another session can begin
    // before it fails.
    const [asked] = await vi.waitFor(() => [
      backend.expectOne((request) => request.url.endsWith('/getuser')),
    ]);

    // User 7 replaces user 5 while the record of user 5 is still being loaded. The failure that
    // follows belongs to the old session, so `login` has to resolve.
    signedIn(7);
    asked.flush(null, { status: 500, statusText: 'Error' });
    await expect(login).resolves.toBeDefined();
  });

  it('loads a missing record again until it is there', async () => {
    signedIn();
    const failed = userService().settled();
    await answer('/user/getcontacts', { responseCode: 100 });
    // `answer` has already waited for the contacts request, so this one is expected to be open and
    // can be taken without waiting.
    const [asked] = calls('/user/getuser');
    asked?.flush(null, { status: 401, statusText: 'Unauthorized' });
    await failed;
    // Even a 401 must not start a navigation here: loading in the background may fail without
    // sending the user to another page.
    expect(TestBed.inject(Router).currentNavigation()).toBeNull();

    const repeated = userService().settled();
    await answer('/user/getuser', { responseCode: 100, user: { id: 7 } });
    await answer('/user/getcontacts', { responseCode: 100 });
    await repeated;
    expect(userService().getCurrentUserData().id).toBe(7);

    // The record has been loaded by now, so waiting once more must not request it again.
    await userService().settled();
    expect(calls('/user/getuser')).toHaveLength(0);
  });

  it('completes the record of the signed-in user', async () => {
    signedIn();
    const asked = firstValueFrom(userService().getUser());
    await answer('/user/getuser', {
      responseCode: 100,
      user: {
        id: 7,
        membershipCode: 1003,
        organizationId: 4,
        vehicles: [
          { id: 1, extraInfo: '{"color":"red"}' },
          { id: 2, extraInfo: 'broken' },
        ],
      },
    });
    const user = await asked;
    expect(user).toMatchObject({ prevaloMember: true, provider: false });
    // Valid JSON in `extraInfo` becomes an object. The unreadable text of vehicle 2 is dropped,
    // but the vehicle itself stays in the list.
    expect(user.vehicles).toEqual([{ id: 1, extraInfo: { color: 'red' } }, { id: 2 }]);
    expect(TestBed.inject(AuthService).userOrganizationId).toBe(4);
  });

  it("names the open account for an administrator, but not the administrator's own", async () => {
    signedIn(9);
    // The identity service's access tokens don't contain our user id.
    TestBed.inject(CredentialStore).set('overlordToken', tokenOf({ sub: 'administrator' }));
    const asked = firstValueFrom(userService().getUser());
    await answer('/user/getuser', {
      responseCode: 100,
      user: { id: 9, firstName: 'Lee', lastName: 'Garner' },
    });

    const seen = { id: 9, overlord: true, currentAccountName: 'Lee Garner' };
    expect(await asked).toMatchObject(seen);
    expect(JSON.parse(localStorage.getItem('userData') ?? '')).toMatchObject(seen);
    // The administrator's own id isn't known at this point, so user 9 counts as somebody else's
    // account and gets a name made of first and last name.
    expect(localStorage.getItem('overlordUserData')).toBeNull();

    // Now the stored administrator has id 3, the same as the account that is opened next, so no
    // account name may appear.
    localStorage.setItem('overlordUserData', '{"id":3}');
    signedIn(3);
    const askedAgain = firstValueFrom(userService().getUser());
    await answer('/user/getuser', { responseCode: 100, user: { id: 3, firstName: 'Ada', lastName: 'Moss' } });
    expect(await askedAgain).not.toHaveProperty('currentAccountName');
  });

  // Two incomplete replies: one has a user but code 101, the other has code 100 but no user. Both
  // yield an empty object and leave user 7 in place.
  it.each([{ responseCode: 101, user: { id: 8 } }, { responseCode: 100 }])(
    'does not change the user when the reply contains no complete record: %j',
    async (reply) => {
      signedIn();
      userService().updateUserData({ id: 7 });
      const asked = firstValueFrom(userService().getUser());
      await answer('/user/getuser', reply);
      expect(await asked).toEqual({});
      expect(userService().getCurrentUserData()).toEqual({ id: 7 });
    },
  );

  it("stores a change of the signed-in user on the device, but never in another user's record", async () => {
    const stored = () => JSON.parse(localStorage.getItem('userData') ?? 'null') as UserData;
    signedIn();
    const loaded = firstValueFrom(userService().getUser());
    await answer('/user/getuser', {
      responseCode: 100,
      user: { id: 7, locations: [{ id: 1, city: 'Seattle' }] },
    });
    await loaded;

    // An unknown id is put at the front of the list, while a known one is replaced where it
    // stands. Hence 2 comes before 1, and location 1 has its new city.
    userService().showLocation({ id: 2, city: 'Kent' });
    userService().showLocation({ id: 1, city: 'Renton' });
    const locations = [
      { id: 2, city: 'Kent' },
      { id: 1, city: 'Renton' },
    ];
    expect(userService().getCurrentUserData().locations).toEqual(locations);
    expect(stored().locations).toEqual(locations);

    // `partnerId` lives in memory only. The ordinary update after it writes to the device and must
    // not carry this field along.
    userService().updateUntilReload({ partnerId: 5 });
    userService().updateUserData({ firstName: 'Lee' });
    expect(userService().getCurrentUserData()).toMatchObject({ partnerId: 5, firstName: 'Lee' });
    expect(stored()).toMatchObject({ id: 7, locations, firstName: 'Lee' });
    expect(stored()).not.toHaveProperty('partnerId');

    // An answer that was already on its way doesn't contain the change.
    const asked = firstValueFrom(userService().getUser());
    // Made while the request is open, so it has to win over the older name in the reply. The
    // `zip`, which wasn't changed locally, is taken from the reply.
    userService().updateUserData({ firstName: 'Leo' });
    await answer('/user/getuser', { responseCode: 100, user: { id: 7, firstName: 'Lee', zip: '98101' } });
    expect(await asked).toMatchObject({ firstName: 'Leo', zip: '98101' });

    // The device now has the record of user 8, as if another tab had signed in. A change by user 7
    // must leave it untouched.
    localStorage.setItem('userData', JSON.stringify({ id: 8 }));
    userService().updateUserData({ zip: '98101' });
    expect(stored()).toEqual({ id: 8 });
  });

  it("adds the selected role's organisation to the requests that depend on it", async () => {
    signedIn();
    TestBed.inject(RoleService).setUserRole(role);
    userService()
      .getAllJobs({ hubId: 99, statuses: [1] }, 'test')
      .subscribe();
    userService().getVehicles('test', { userId: 3 }).subscribe();
    expect(await answer('/job/findjobs', { responseCode: 100 })).toEqual({
      statuses: [1],
      organizationId: 5,
      regionId: 3,
      hubId: 0,
    });
    // A body given to `getVehicles` is sent as it is, so the selected role doesn't appear in it.
    expect(await answer('/user/getvehicles', { responseCode: 100 })).toEqual({ userId: 3 });
  });

  it('loads the market only with a valid session', async () => {
    const storage = TestBed.inject(UtilitiesService);
    // A record with a market is on the device, but nobody is signed in, so the market must not be
    // requested.
    storage.setLocal('userData', JSON.stringify({ id: 7, market: 'SEA' } satisfies UserData));
    await userService().settled();
    expect(calls('/job/getmarket')).toHaveLength(0);
  });

  it('loads the market once, however often it loads the user', async () => {
    signedIn();
    for (const _ of [1, 2]) {
      void answerOf(userService().getUser());
      await answer('/user/getuser', { responseCode: 100, user: { id: 7, market: 'SEA' } });
    }
    // The market request is left unanswered in both rounds, so a second one would show up here as
    // well.
    expect(calls('/job/getmarket')).toHaveLength(1);
  });

  it('reports a refusal that comes in place of a PDF file', async () => {
    signedIn();
    const invoice = firstValueFrom(userService().getInvoice({ invoiceId: 3 }));
    // The backend sends its refusal as JSON even where a file was asked for, so it arrives inside
    // a blob. The caller must get the parsed object, with code and message.
    const refusal = { responseCode: 203, message: 'Not yours' };
    await vi.waitFor(() =>
      backend
        .expectOne((request) => request.url.endsWith('/transaction/getinvoice'))
        .flush(new Blob([JSON.stringify(refusal)], { type: 'application/json' })),
    );
    await expect(invoice).rejects.toEqual(refusal);
  });

  // A fleet user without a signup date counts as new, one who signed up in 2000 doesn't. Without a
  // true `fleet` flag nobody does.
  it.each([
    [{ fleet: true }, true],
    [{ fleet: true, signupDate: '2000-01-01 00:00:00' }, false],
    [{ fleet: false }, false],
    [{}, false],
  ])('recognises new fleet users: %j', (user, isNew) => {
    userService().updateUserData(user);
    expect(userService().isNewFleetUser()).toBe(isNew);
  });
});
