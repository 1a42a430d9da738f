/*
 * Tests IdentityService together with the real aws-amplify library and CredentialStore, so tokens
 * take their usual path from a reply into the store. The network is replaced: serviceAnswers stubs
 * the global fetch with a queue of replies for each operation and records the operations in calls.
 * Tests of the time limits also fake the clock and move it by hand while a request is pending. A
 * stub has to be in place before the call that is tested.
 */
import { TestBed } from '@angular/core/testing';
import { SETTINGS } from '../settings';
import { CredentialStore } from '../credentials/credential-store';
import { IdentityError, IdentityService } from './identity.service';

/**
 * Builds a token of three base64 parts joined by dots. The last part is just a word, not a
 * signature over the other two.
 */
function token(claims: object): string {
  return ['{"alg":"RS256"}', JSON.stringify(claims), 'signature'].map((part) => btoa(part)).join('.');
}

function session(user: string) {
  // Token times are in seconds, while Date.now() counts milliseconds. With exp at now + 3600, the
  // tokens expire after one hour.
  const now = Math.floor(Date.now() / 1000);
  const claims = { sub: user, 'cognito:username': user, iat: now, exp: now + 3600, origin_jti: user };
  return {
    AuthenticationResult: {
      AccessToken: token({ ...claims, token_use: 'access' }),
      IdToken: token({ ...claims, token_use: 'id' }),
      RefreshToken: `refresh-${user}`,
      ExpiresIn: 3600,
    },
  };
}

/**
 * The library computes its proof of the password from these values, but the stub never checks that
 * proof, so any password is accepted.
 */
const passwordQuestion = {
  ChallengeName: 'PASSWORD_VERIFIER',
  ChallengeParameters: {
    USERNAME: 'dana',
    USER_ID_FOR_SRP: 'dana',
    SALT: 'a1b2c3',
    SRP_B: '1234567890abcdef',
    SECRET_BLOCK: btoa('secret'),
  },
};

describe('IdentityService', () => {
  let identity: IdentityService;
  let credentials: CredentialStore;
  let calls: string[];

  /** Sets what the identity service answers to each operation, in turn. An error has a `__type`. */
  function serviceAnswers(answers: Readonly<Record<string, readonly object[]>>): void {
    // The lists are copied because shift() below empties them as replies are used.
    const replies = new Map(Object.entries(answers).map(([operation, all]) => [operation, [...all]]));
    calls = [];
    vi.stubGlobal('fetch', async (_: URL, { headers }: { headers: Record<string, string> }) => {
      // The header holds the service and the operation, so
      // "AWSCognitoIdentityProviderService.RevokeToken" gives "RevokeToken".
      const operation = headers['x-amz-target']?.split('.')[1] ?? '';
      calls.push(operation);
      // An operation that isn't listed, or whose replies are used up, gets an empty object with
      // status 200. So RevokeToken needs no entry.
      const reply = replies.get(operation)?.shift() ?? {};
      return new Response(JSON.stringify(reply), { status: '__type' in reply ? 400 : 200 });
    });
  }

  beforeEach(() => {
    const pool = {
      userPoolId: 'us-west-2_Test',
      userPoolClientId: 'client',
    };
    TestBed.configureTestingModule({ providers: [{ provide: SETTINGS, useValue: { identity: pool } }] });
    identity = TestBed.inject(IdentityService);
    credentials = TestBed.inject(CredentialStore);
  });

  afterEach(() => {
    // Tests stub fetch and fake the clock themselves. Without this, a failed test would leave both
    // to the next one.
    vi.unstubAllGlobals();
    vi.useRealTimers();
  });

  it('signs in, stores the session in the credential store, and ends it at the next sign-in', async () => {
    const marcus = session('marcus');
    serviceAnswers({
      InitiateAuth: [passwordQuestion, passwordQuestion],
      RespondToAuthChallenge: [session('dana'), marcus],
    });
    await identity.signIn('dana', 'secret');
    expect(identity.hasSession()).toBe(true);
    // The token provider hands the library's reads and writes to CredentialStore, so nothing may
    // end up in localStorage.
    expect(localStorage).toHaveLength(0);

    const result = await identity.signIn('marcus', 'secret');
    // Nobody waits for the revocation, but signOut calls fetch before it returns, so the operation
    // is recorded by now.
    expect(calls).toContain('RevokeToken');
    expect(result.signInUserSession?.accessToken.jwtToken).toBe(marcus.AuthenticationResult.AccessToken);

    await identity.signOut();
    expect(identity.hasSession()).toBe(false);
    // This is the name that key() builds from the client id, the user and the value. Dana's token
    // went when Marcus signed in, not at the sign-out above.
    expect(credentials.get('CognitoIdentityServiceProvider.client.dana.refreshToken')).toBeNull();
  });

  it('signs in a user who first has to choose a new password', async () => {
    serviceAnswers({
      InitiateAuth: [passwordQuestion],
      RespondToAuthChallenge: [
        { ChallengeName: 'NEW_PASSWORD_REQUIRED', Session: 'open challenge', ChallengeParameters: {} },
        session('dana'),
      ],
    });
    await expect(identity.signIn('dana', 'first')).resolves.toEqual({
      challengeName: 'NEW_PASSWORD_REQUIRED',
    });
    // The library stores the open challenge in the browser's session storage, and nextStep removes
    // that copy. The library's copy in memory must survive, or completeNewPassword would fail.
    expect(Object.values(sessionStorage)).not.toContain('open challenge');

    await expect(identity.completeNewPassword('second')).resolves.toHaveProperty('signInUserSession');
  });

  it.each(['UserNotFoundException', 'PasswordResetRequiredException', 'UserNotConfirmedException'])(
    'reports the refusal %s',
    async (name) => {
      serviceAnswers({ InitiateAuth: [{ __type: name, message: 'No.' }] });
      // The last two names reach nextStep as sign-in steps and have to come out as refusals again,
      // with a message that isn't empty.
      await expect(identity.signIn('dana', 'secret')).rejects.toMatchObject({
        name,
        message: expect.stringMatching(/./),
      });
    },
  );

  it('renews expired tokens until the service ends the session', async () => {
    // Another user name makes these tokens differ from the first ones. Two sessions of one user,
    // made within the same second, would be equal.
    const renewed = session('dana of later');
    serviceAnswers({
      InitiateAuth: [passwordQuestion],
      RespondToAuthChallenge: [session('dana')],
      GetTokensFromRefreshToken: [renewed, { __type: 'NotAuthorizedException', message: 'Revoked' }],
    });
    // Timers stay real, so the sign-in proceeds by itself, and performance.now(), which measures
    // the time limits, doesn't jump along with the date.
    vi.useFakeTimers({ toFake: ['Date'] });
    await identity.signIn('dana', 'secret');

    vi.setSystemTime(Date.now() + 2 * 3_600_000);
    await expect(identity.currentSession()).resolves.toMatchObject({
      accessToken: renewed.AuthenticationResult.AccessToken,
    });
    vi.setSystemTime(Date.now() + 2 * 3_600_000);
    await expect(identity.currentSession()).resolves.toBeNull();
    expect(identity.hasSession()).toBe(false);
  });

  it('renews the session although an earlier renewal is never answered', async () => {
    const renewed = session('dana of later');
    serviceAnswers({
      InitiateAuth: [passwordQuestion],
      RespondToAuthChallenge: [session('dana')],
      GetTokensFromRefreshToken: [renewed],
    });
    vi.useFakeTimers();
    await identity.signIn('dana', 'secret');
    vi.setSystemTime(Date.now() + 2 * 3_600_000);

    // Keeps the stub with its queue. The silent one takes nothing from it, so the renewed session
    // is still there for the second attempt.
    const answering = fetch;
    const silent = vi.fn(() => new Promise(() => undefined));
    vi.stubGlobal('fetch', silent);
    // The expectation is attached before the clock moves, so that the rejection is handled as soon
    // as it happens.
    const refusal = expect(identity.currentSession()).rejects.toMatchObject({ name: 'NetworkError' });
    await vi.waitFor(() => expect(silent).toHaveBeenCalled());
    await vi.advanceTimersByTimeAsync(15_000);
    await refusal;

    vi.stubGlobal('fetch', answering);
    await expect(identity.currentSession()).resolves.toMatchObject({
      accessToken: renewed.AuthenticationResult.AccessToken,
    });
  });

  it('gives each answer of a sign-in its own time, but 30 seconds at most in all', async () => {
    vi.useFakeTimers();
    serviceAnswers({
      InitiateAuth: [passwordQuestion, passwordQuestion],
      RespondToAuthChallenge: [session('dana')],
      SignUp: [{ __type: 'UsernameExistsException', message: 'Exists.' }],
    });
    const answerAtOnce = fetch;
    const slowly = vi.fn(async (...request: Parameters<typeof fetch>) => {
      await new Promise((resolve) => setTimeout(resolve, 13_000));
      return answerAtOnce(...request);
    });
    vi.stubGlobal('fetch', slowly);
    const waitForAnswers = async (count: number) => {
      // A request is sent only after the answer to the one before, so the clock moves in steps of
      // 13 seconds. Clearing the mock lets the next count start at one.
      for (let answer = 1; answer <= count; answer++) {
        await vi.waitFor(() => expect(slowly).toHaveBeenCalledTimes(answer));
        await vi.advanceTimersByTimeAsync(13_000);
      }
      slowly.mockClear();
    };
    const signIn = identity.signIn('dana', 'secret');
    await waitForAnswers(2);
    await expect(signIn).resolves.toHaveProperty('signInUserSession');

    // The account exists already. It may be the one that was asked for, so `IdentityService` tries the password.
    const begin = performance.now();
    const signUp = identity.signUp({ username: 'dana', password: 'secret', attributes: {} });
    // Notes the time at the moment of the refusal, because the clock has moved on to 39 seconds
    // when the result is compared.
    const refusal = signUp.catch(({ name }: IdentityError) => [name, performance.now() - begin]);
    // Two answers end at 26 seconds, within both limits. The third may take the smaller of 15 and
    // 30 - 26 = 4 seconds, so the attempt fails at 30.
    await waitForAnswers(3);
    await expect(refusal).resolves.toEqual(['NetworkError', 30_000]);
  });

  // The calls are wrapped in functions because this table is built before beforeEach sets
  // identity.
  it.each([
    () => identity.signIn('dana', 'secret'),
    () => identity.signUp({ username: 'dana', password: 'secret', attributes: {} }),
    () => identity.forgotPassword('dana'),
    () => identity.forgotPasswordSubmit('dana', '123456', 'secret'),
  ])('fails when no answer comes: %s', async (ask) => {
    vi.useFakeTimers();
    vi.stubGlobal(
      'fetch',
      vi.fn(() => new Promise(() => undefined)),
    );
    const refusal = expect(ask()).rejects.toMatchObject({ name: 'NetworkError' });
    // After 15 seconds without an answer, signUp and forgotPasswordSubmit try the password, which
    // takes the other 15. The other two calls have failed by then, and the second round changes
    // nothing for them.
    for (const _ of ['the request', 'the look at what became of it']) {
      await vi.waitFor(() => expect(fetch).toHaveBeenCalled());
      await vi.advanceTimersByTimeAsync(15_000);
    }
    await refusal;
  });

  it('changes no password without a session', async () => {
    await expect(identity.changePassword('old', 'new')).rejects.toBe('The user is not authenticated');
  });
});
