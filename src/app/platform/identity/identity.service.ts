import { inject, onIdle, Service } from '@angular/core';
import type { SignInOutput } from 'aws-amplify/auth';
import { firstValueFrom, map, race, startWith, Subject, switchMap, timer } from 'rxjs';
import { AUTH_ERROR } from './auth-error';
import { SETTINGS } from '../settings';
import { consoleLog } from '../log';
import { CredentialStore } from '../credentials/credential-store';

/** The identity service's answer to a sign-in: a session, or a challenge that must be answered first. */
export interface IdentityResult {
  readonly challengeName?: string;
  readonly signInUserSession?: {
    readonly idToken: { readonly jwtToken: string };
    readonly accessToken: { readonly jwtToken: string };
  };
}

/** Why the identity service refuses something, for example "UserNotFoundException". */
export interface IdentityError {
  readonly name: string;
  readonly message: string;
}

export interface IdentityTokens {
  readonly accessToken: string;
  readonly idToken: string;
}

export interface IdentitySignUp {
  readonly username: string;
  readonly password: string;
  readonly attributes: Readonly<Record<string, string>>;
}

/** An account of the identity service. If it still has to be confirmed, a sign-in doesn't show its id. */
export interface IdentityAccount {
  readonly userConfirmed: boolean;
  readonly userSub?: string;
}

/** How long one answer may take, in milliseconds. The library itself would wait, and ask again, for minutes. */
const LONGEST_ANSWER = 15_000;
/** How long all answers to one press may take together. A sign-in alone needs two. */
const LONGEST_IN_ALL = 30_000;

/**
 * Fails if an answer takes too long. A session that comes later gives nobody access: the client uses its own record.
 */
type InTime = <Answer>(answer: Promise<Answer>) => Promise<Answer>;

type IdentityLibrary = typeof import('./identity-library');

/** What the library stores of a session, beside its user. */
const SESSION_KEYS = ['accessToken', 'idToken', 'refreshToken', 'clockDrift', 'signInDetails'] as const;

/**
 * Signs people in with the identity service. What the service refuses is rejected with an `IdentityError`.
 *
 * The library repeats a request whose reply got lost, and the service then refuses what it has done already: the
 * account exists, the code is used up, the old password is wrong. So this service tries a new password before it
 * reports a refusal.
 */
@Service()
export class IdentityService {
  private readonly settings = inject(SETTINGS).identity;
  private readonly credentials = inject(CredentialStore);
  private configured = false;
  /** The user who has to choose a new password before the last sign-in can continue. */
  private challenged = '';
  /** Emits before the library sends a request to the service. */
  private readonly questions = new Subject<void>();

  get endpoint(): string {
    const { userPoolId, userPoolEndpoint } = this.settings;
    const [region] = userPoolId.split('_');
    return userPoolEndpoint ?? `https://cognito-idp.${region}.amazonaws.com/`;
  }

  /** Loads the library once the page is idle, so that it is there when a form is submitted. */
  prepare(): void {
    void onIdle()
      .then(() => this.library())
      .catch(() => undefined);
  }

  /** Returns whether there is a session on this device. It may have ended at the identity service. */
  hasSession(): boolean {
    return this.credentials.get(this.key('LastAuthUser')) !== null;
  }

  /** Returns the session's tokens, renewed if they have expired, or null if there is no session or it has ended. */
  async currentSession(): Promise<IdentityTokens | null> {
    if (!this.hasSession()) return null;
    const inTime = this.timeLimit();
    const library = await inTime(this.library());
    const { tokens } = await inTime(library.fetchAuthSession());
    if (!tokens?.idToken) return null;
    return { accessToken: tokens.accessToken.toString(), idToken: tokens.idToken.toString() };
  }

  async signIn(username: string, password: string, inTime = this.timeLimit()): Promise<IdentityResult> {
    const library = await inTime(this.library());
    // The library refuses a second session beside the present one.
    this.signOut();
    this.challenged = username;
    return inTime(library.signIn({ username, password }).then((output) => this.nextStep(output)));
  }

  /** Sends the new password that the last sign-in asked for. */
  async completeNewPassword(newPassword: string): Promise<IdentityResult> {
    const inTime = this.timeLimit();
    const library = await inTime(this.library());
    const answer = library.confirmSignIn({ challengeResponse: newPassword });
    try {
      return await inTime(answer.then((output) => this.nextStep(output)));
    } catch (refusal) {
      // Any other refusal leaves the challenge open, and a sign-in would close it.
      if ((refusal as IdentityError).name !== AUTH_ERROR.NOT_AUTHORIZED) throw refusal;
      return this.signIn(this.challenged, newPassword, inTime).catch(() => {
        throw refusal;
      });
    }
  }

  /**
   * Ends the session at once. The library would ask the service first, and a late answer would then remove the next
   * user's session.
   */
  signOut(): void {
    const user = this.credentials.get(this.key('LastAuthUser'));
    if (user === null) return;
    const refreshToken = this.credentials.get(this.key(user, 'refreshToken'));
    this.credentials.remove(this.key('LastAuthUser'));
    for (const name of SESSION_KEYS) this.credentials.remove(this.key(user, name));
    if (refreshToken) void this.revoke(refreshToken);
  }

  async signUp({ username, password, attributes }: IdentitySignUp): Promise<IdentityAccount> {
    const inTime = this.timeLimit();
    const library = await inTime(this.library());
    const options = { userAttributes: attributes };
    try {
      const { isSignUpComplete, userId } = await inTime(library.signUp({ username, password, options }));
      return { userConfirmed: isSignUpComplete, userSub: userId };
    } catch (refusal) {
      return this.accountBehind(refusal, username, password, inTime);
    }
  }

  /** Rejects with the plain text "The user is not authenticated" if there is no session. */
  async changePassword(oldPassword: string, newPassword: string): Promise<void> {
    const inTime = this.timeLimit();
    if (!(await inTime(this.currentSession()))) throw AUTH_ERROR.NOT_AUTHENTICATED;
    const library = await inTime(this.library());
    const username = this.credentials.get(this.key('LastAuthUser')) ?? '';
    try {
      await inTime(library.updatePassword({ oldPassword, newPassword }));
    } catch (refusal) {
      await this.accountBehind(refusal, username, newPassword, inTime);
    }
  }

  /** Makes the service send a verification code, with which `forgotPasswordSubmit` sets a new password. */
  async forgotPassword(username: string): Promise<void> {
    const inTime = this.timeLimit();
    const library = await inTime(this.library());
    await inTime(library.resetPassword({ username }));
  }

  async forgotPasswordSubmit(username: string, code: string, newPassword: string): Promise<void> {
    const inTime = this.timeLimit();
    const library = await inTime(this.library());
    try {
      await inTime(library.confirmResetPassword({ username, confirmationCode: code, newPassword }));
    } catch (refusal) {
      await this.accountBehind(refusal, username, newPassword, inTime);
    }
  }

  /**
   * Returns the account if it has this password although the request for it was refused, or else throws the refusal.
   */
  private async accountBehind(
    refused: unknown,
    username: string,
    password: string,
    inTime: InTime,
  ): Promise<IdentityAccount> {
    const library = await this.library();
    const pool = { Cognito: this.settings };
    // This sign-in is separate from the session: the present user stays signed in, in this tab and in others.
    const tokenProvider = library.createUserPoolsTokenProvider(pool, library.sharedInMemoryStorage);
    const apart = library.createAmplifyContext({ Auth: pool }, { Auth: { tokenProvider } });
    try {
      const { nextStep } = await inTime(library.signIn(apart, { username, password }));
      if (nextStep.signInStep === 'CONFIRM_SIGN_UP') return { userConfirmed: false };
      const { tokens } = await apart.fetchAuthSession();
      if (tokens) return { userConfirmed: true, userSub: tokens.idToken?.payload.sub };
    } catch (failure) {
      // Without an answer, nobody knows whether the account has this password.
      if ((failure as IdentityError).name === AUTH_ERROR.NO_ANSWER) throw failure;
    } finally {
      await library.sharedInMemoryStorage.clear();
    }
    throw refused;
  }

  private async library(): Promise<IdentityLibrary> {
    const library = await import('./identity-library').catch(() => {
      throw refusal(AUTH_ERROR.NO_ANSWER, 'Please check your connection, refresh the page and try again.');
    });
    if (this.configured) return library;
    this.configured = true;
    const pool = { Cognito: this.settings };
    // The library's own provider lets every renewal wait for the last one, even if that is never answered.
    const tokenProvider = library.createUserPoolsTokenProvider(pool, {
      getItem: async (key) => this.credentials.get(key),
      setItem: async (key, value) => this.credentials.set(key, value),
      removeItem: async (key) => this.credentials.remove(key),
      clear: async () => this.signOut(),
    });
    // The library needs no headers of ours, but it asks for them before each request.
    const headers = async () => {
      this.questions.next();
      return {};
    };
    library.Amplify.configure({ Auth: pool }, { Auth: { tokenProvider, headers } });
    return library;
  }

  /** Starts the time limit for one press. */
  private timeLimit(): InTime {
    const end = performance.now() + LONGEST_IN_ALL;
    return (answer) => {
      const noAnswer = this.questions.pipe(
        startWith(undefined),
        switchMap(() => timer(Math.min(LONGEST_ANSWER, end - performance.now()))),
        map(() => {
          throw refusal(
            AUTH_ERROR.NO_ANSWER,
            'This is taking too long. Please check your connection and try again.',
          );
        }),
      );
      return firstValueFrom(race(answer, noAnswer));
    };
  }

  /** Returns the name under which the library stores a value. */
  private key(...names: readonly string[]): string {
    return ['CognitoIdentityServiceProvider', this.settings.userPoolClientId, ...names].join('.');
  }

  /**
   * Ends the session at the service. Nobody waits for the answer, and the request continues even if the page is closed.
   */
  private async revoke(refreshToken: string): Promise<void> {
    const { userPoolClientId } = this.settings;
    const headers = {
      'content-type': 'application/x-amz-json-1.1',
      'x-amz-target': 'AWSCognitoIdentityProviderService.RevokeToken',
    };
    const body = JSON.stringify({ ClientId: userPoolClientId, Token: refreshToken });
    try {
      await fetch(this.endpoint, { method: 'POST', headers, body, keepalive: true });
    } catch (error) {
      consoleLog('error signing out: ', error);
    }
  }

  private async nextStep({ nextStep }: SignInOutput): Promise<IdentityResult> {
    switch (nextStep.signInStep) {
      case 'DONE': {
        const tokens = await this.currentSession();
        if (!tokens) throw refusal(AUTH_ERROR.NOT_AUTHORIZED, 'The session has ended.');
        const { idToken, accessToken } = tokens;
        return {
          signInUserSession: { idToken: { jwtToken: idToken }, accessToken: { jwtToken: accessToken } },
        };
      }
      case 'CONFIRM_SIGN_IN_WITH_NEW_PASSWORD_REQUIRED': {
        // The library has the open challenge in memory. It also stores a readable copy, which nobody needs.
        const library = await this.library();
        await library.sessionStorage.removeItem('CognitoSignInState.signInSession');
        return { challengeName: AUTH_ERROR.NEW_PASSWORD_REQUIRED };
      }
      // The library turns these two refusals into steps.
      case 'RESET_PASSWORD':
        throw refusal(AUTH_ERROR.PASSWORD_RESET_REUIRED, 'Password reset required for the user');
      case 'CONFIRM_SIGN_UP':
        throw refusal('UserNotConfirmedException', 'User is not confirmed.');
      default:
        throw refusal(
          nextStep.signInStep,
          'This account needs a way of signing in that is not available here.',
        );
    }
  }
}

function refusal(name: string, message: string): Error & IdentityError {
  return Object.assign(new Error(message), { name });
}
