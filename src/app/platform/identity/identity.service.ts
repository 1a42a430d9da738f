import { inject, Service } from '@angular/core';
import type { SignInOutput } from 'aws-amplify/auth';
import { AUTH_ERROR } from '../../core/constants/users';
import { SETTINGS } from '../../core/settings';
import { consoleLog } from '../../core/utilities/log';
import { withPatience } from '../../core/utilities/patience';
import { CredentialStore } from '../credentials/credential-store';

/** The identity service's answer to a sign-in: a session, or a challenge that must be answered first. */
export interface IdentityResult {
  readonly challengeName?: string;
  readonly signInUserSession?: {
    readonly idToken: { readonly jwtToken: string };
    readonly accessToken: { readonly jwtToken: string };
  };
}

/** What the identity service refuses with, for example "UserNotFoundException". */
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

/** In milliseconds. The library itself would wait, and ask again, for minutes. */
const LONGEST_SIGN_IN = 15_000;

type IdentityLibrary = typeof import('./identity-library');

/** What the library keeps of a session, beside its user. */
const SESSION_KEYS = ['accessToken', 'idToken', 'refreshToken', 'clockDrift', 'signInDetails'] as const;

/** The identity service that signs people in. What it refuses is rejected with an `IdentityError`. */
@Service()
export class IdentityService {
  private readonly settings = inject(SETTINGS).identity;
  private readonly credentials = inject(CredentialStore);
  private configured = false;

  get endpoint(): string {
    const { userPoolId, userPoolEndpoint } = this.settings;
    const [region] = userPoolId.split('_');
    return userPoolEndpoint ?? `https://cognito-idp.${region}.amazonaws.com/`;
  }

  /** Whether a session is held here; it may have ended at the identity service. */
  hasSession(): boolean {
    return this.credentials.get(this.key('LastAuthUser')) !== null;
  }

  /** The session with its tokens renewed where they have expired, or null when there is none or it has ended. */
  async currentSession(): Promise<IdentityTokens | null> {
    if (!this.hasSession()) return null;
    const library = await this.library();
    const { tokens } = await library.fetchAuthSession();
    if (!tokens?.idToken) return null;
    return { accessToken: tokens.accessToken.toString(), idToken: tokens.idToken.toString() };
  }

  async signIn(username: string, password: string): Promise<IdentityResult> {
    const library = await this.library();
    // The library refuses a second session beside the one it holds.
    this.signOut();
    return inTime(library.signIn({ username, password }).then((output) => this.nextStep(output)));
  }

  /** Answers the "NEW_PASSWORD_REQUIRED" challenge of the last sign-in. */
  async completeNewPassword(newPassword: string): Promise<IdentityResult> {
    const library = await this.library();
    const answer = library.confirmSignIn({ challengeResponse: newPassword });
    return inTime(answer.then((output) => this.nextStep(output)));
  }

  /**
   * Forgets the session at once. The library would ask the service first, and a late answer would then take the
   * next user's session away.
   */
  signOut(): void {
    const user = this.credentials.get(this.key('LastAuthUser'));
    if (user === null) return;
    const refreshToken = this.credentials.get(this.key(user, 'refreshToken'));
    this.credentials.remove(this.key('LastAuthUser'));
    for (const name of SESSION_KEYS) this.credentials.remove(this.key(user, name));
    if (refreshToken) void this.revoke(refreshToken);
  }

  async signUp({ username, password, attributes }: IdentitySignUp) {
    const library = await this.library();
    const options = { userAttributes: attributes };
    const { isSignUpComplete, userId } = await library.signUp({ username, password, options });
    return { userConfirmed: isSignUpComplete, userSub: userId };
  }

  /** Rejects with the plain text "The user is not authenticated" when there is no session. */
  async changePassword(oldPassword: string, newPassword: string): Promise<void> {
    if (!(await this.currentSession())) throw AUTH_ERROR.NOT_AUTHENTICATED;
    const library = await this.library();
    await library.updatePassword({ oldPassword, newPassword });
  }

  /** Has a verification code sent, with which `forgotPasswordSubmit` then sets a new password. */
  async forgotPassword(username: string): Promise<void> {
    const library = await this.library();
    await library.resetPassword({ username });
  }

  async forgotPasswordSubmit(username: string, code: string, newPassword: string): Promise<void> {
    const library = await this.library();
    await library.confirmResetPassword({ username, confirmationCode: code, newPassword });
  }

  private async library(): Promise<IdentityLibrary> {
    const library = await import('./identity-library').catch(() => {
      throw refusal('NetworkError', 'Please check your connection, refresh the page and try again.');
    });
    if (this.configured) return library;
    this.configured = true;
    library.Amplify.configure({ Auth: { Cognito: this.settings } });
    library.cognitoUserPoolsTokenProvider.setKeyValueStorage({
      getItem: async (key) => this.credentials.get(key),
      setItem: async (key, value) => this.credentials.set(key, value),
      removeItem: async (key) => this.credentials.remove(key),
      clear: async () => this.signOut(),
    });
    return library;
  }

  /** The names under which the library keeps its texts. */
  private key(...names: readonly string[]): string {
    return ['CognitoIdentityServiceProvider', this.settings.userPoolClientId, ...names].join('.');
  }

  /** Nobody waits for the answer, and the request outlives the page. */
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
        if (!tokens) throw refusal('NotAuthorizedException', 'The session has ended.');
        const { idToken, accessToken } = tokens;
        return {
          signInUserSession: { idToken: { jwtToken: idToken }, accessToken: { jwtToken: accessToken } },
        };
      }
      case 'CONFIRM_SIGN_IN_WITH_NEW_PASSWORD_REQUIRED': {
        // The library holds the open challenge in memory, and a copy in clear text that nobody needs.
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

/** A session that comes later lets nobody in: the client goes by its own record. */
async function inTime(signIn: Promise<IdentityResult>): Promise<IdentityResult> {
  const result = await withPatience(signIn, LONGEST_SIGN_IN);
  if (result) return result;
  throw refusal('NetworkError', 'The login takes too long. Please check your connection and try again.');
}

function refusal(name: string, message: string): Error & IdentityError {
  return Object.assign(new Error(message), { name });
}
