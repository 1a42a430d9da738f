import { HttpClient, HttpHeaders } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { catchError, defer, Observable, switchMap, throwError } from 'rxjs';
import { AUTH_ERROR } from '../../platform/identity/auth-error';
import type { IdentityResult, IdentityTokens } from '../../platform/identity/identity.service';
import { PhotoStore } from '../../platform/photo-store/photo-store';
import { RESPONSE_CODE } from '../constants/response-code';
import type { UserData } from '../records/user-data';
import { failureText, routeHttpFailure } from '../requests/http-failure';
import { SETTINGS } from '../../platform/settings';
import { consoleLog } from '../../platform/log';
import { storedKeysOf } from '../utilities/stored-keys';
import { withPatience } from '../../platform/patience';
import { Session } from './session';
import {
  BackendLoginReply,
  hasSession,
  LoginCredentials,
  NOT_A_CUSTOMER,
  SignInResult,
  SignUpForm,
  TokenAuthReply,
  TokenAuthRequest,
} from './sign-in-result';
import { decodeToken, hasExpired, haveSameOwner } from './token-claims';

/**
 * How long a sign-in may take, in milliseconds. Without a limit, a lost connection would make the page wait for ever.
 */
const LONGEST_SIGN_IN = 30_000;

interface RequestOptions {
  readonly headers: HttpHeaders;
}

/** Signs users in and out, and provides the credentials for requests. */
@Service()
export class AuthService extends Session {
  private readonly http = inject(HttpClient);
  private readonly router = inject(Router);
  private readonly settings = inject(SETTINGS);
  private readonly photoStore = inject(PhotoStore);

  /** Above 0 for a user of a migrated organisation, which has a backend of its own. */
  userOrganizationId = this.storedOrganizationId();

  /** The present session's renewal, for which all its requests wait. The identity service limits how long it takes. */
  private renewal: Promise<IdentityTokens | null> | null = null;

  constructor() {
    super();
    this.userChanges.subscribe(() => {
      this.renewal = null;
      this.photoStore.removeCredentials();
      this.userOrganizationId = 0;
    });
  }

  // Sign-in

  loginWithSso({ username, password }: LoginCredentials): Promise<SignInResult> {
    return this.signInWithIdentity(() => this.identity.signIn(username.toLowerCase(), password), true);
  }

  /** Sends the new password that the last `loginWithSso` asked for. */
  completeNewPassword({ newPassword }: { newPassword: string }): Promise<SignInResult> {
    return this.signInWithIdentity(() => this.identity.completeNewPassword(newPassword), false);
  }

  /** Signs in with the backend's own login, for accounts that the identity service does not know yet. */
  loginWithVidadi(credentials: LoginCredentials): Observable<BackendLoginReply> {
    return defer(() => {
      const stillWanted = this.watchSignIns();
      return this.post<BackendLoginReply>('/user/login', credentials, 'client').pipe(
        switchMap((reply) => this.acceptBackendSession(reply, stillWanted, () => this.removeFormerUser())),
      );
    });
  }

  /** Opens an account that the signed-in administrator manages. */
  switchAccount(account: { userId: number }): Observable<BackendLoginReply> {
    return defer(() => {
      const stillWanted = this.watchSession();
      return this.post<BackendLoginReply>('/user/switchaccount', account, 'administrator').pipe(
        switchMap((reply) => this.acceptBackendSession(reply, stillWanted)),
      );
    });
  }

  /** Signs in with a token of the backend's, and first removes everything that is stored on the device. */
  async loginWithToken(token: string): Promise<void> {
    void this.logout([]);
    this.openTokenSession(token);
    await this.tokensStored();
  }

  authenticateToken(request: TokenAuthRequest): Observable<TokenAuthReply> {
    return this.post('/user/login', request, 'client');
  }

  updateLogin(token: string): void {
    this.openTokenSession(token);
  }

  /** Opens the session of a link, unless the same person is signed in already. Returns whether it did. */
  async replaceCurrentToken(token: string): Promise<boolean> {
    await withPatience(this.settled());
    const isSignedIn =
      this.loggedIn() && !this.isTemporaryToken() && this.personOf() === this.personOf(token);
    if (isSignedIn) return false;
    this.removeFormerUser();
    this.updateLogin(token);
    await this.tokensStored();
    return true;
  }

  // Sign-out

  /**
   * Ends the session at once. Only what is stored under the `kept` keys stays on the device, and what the user has begun
   * if the user `isExpectedBack`, because the backend has refused the session.
   */
  logout(kept = storedKeysOf('device'), isExpectedBack = false): Promise<void> {
    this.identity.signOut();
    this.endSession(kept, isExpectedBack);
    return this.tokensStored();
  }

  // The identity service's account

  signUp({ email, password, firstName, lastName, user }: SignUpForm) {
    return this.identity.signUp({
      username: email.toLowerCase(),
      password,
      attributes: {
        email: email.toLowerCase(),
        given_name: firstName,
        family_name: lastName,
        ...(user.e164Number && { phone_number: user.e164Number }),
        'custom:user_entered_email': email,
      },
    });
  }

  async changePassword({ oldPassword, password }: { oldPassword: string; password: string }): Promise<void> {
    // In a token session, the identity service would change the administrator's password.
    if (this.isTokenSession()) throw AUTH_ERROR.NOT_AUTHENTICATED;
    await this.identity.changePassword(oldPassword, password);
  }

  forgotPassword(username: string) {
    return this.identity.forgotPassword(username.toLowerCase());
  }

  forgotPasswordSubmit(request: { username: string; verificationCode: string; newPassword: string }) {
    const { username, verificationCode, newPassword } = request;
    return this.identity.forgotPasswordSubmit(username.toLowerCase(), verificationCode, newPassword);
  }

  // Requests

  getBackendUrl(path: string): string {
    const { baseUrl, migratedUrl } = this.settings.http_params;
    if (this.userOrganizationId <= 0) return baseUrl + path;
    if (migratedUrl) return migratedUrl + path;
    consoleLog('No url found for migrated accounts');
    return baseUrl + path;
  }

  getAuthHeaders(): RequestOptions {
    const { headers } = jsonRequest(`Bearer ${this.sessionToken()}`);
    return { headers: this.isTokenSession() ? headers : headers.set('cognito_sso', 'true') };
  }

  getBasicAuthHeaders(): RequestOptions {
    const { authUsername, authPassword } = this.settings.http_params;
    return jsonRequest(`Basic ${btoa(`${authUsername}:${authPassword}`)}`);
  }

  getAuthHeadersForOverlord(): RequestOptions {
    return jsonRequest(`Bearer ${this.administratorToken()}`);
  }

  /** Resolves when it is certain who is signed in: expired tokens have been renewed, or their session has ended. */
  async settled(): Promise<void> {
    if (this.hasAged()) await this.getAccessToken();
    this.noticeEnd();
  }

  /** Returns the session's token, which commands on a websocket need, too; null if nobody is signed in. */
  async currentToken(): Promise<string | null> {
    await this.settled();
    return this.sessionToken() || null;
  }

  /**
   * Returns the identity service's access token, renewed if it has expired, or "" if there is none for this session.
   */
  async getAccessToken(): Promise<string> {
    const owner = this.identityOwner();
    if (!owner) return '';
    const stillOpen = this.watchSession();
    const tokens = await this.currentTokens();
    // The session may have ended or been replaced meanwhile, and must not come back. The library may still have its
    // tokens: a renewal that ends after the next sign-in replaces the new session there.
    if (!stillOpen() || (tokens && !haveSameOwner(tokens.accessToken, owner))) return '';
    this.renewIdentitySession(tokens);
    return tokens?.accessToken ?? '';
  }

  /**
   * Returns the "Authorization" header to send in place of the given one. A Bearer token that has expired is renewed.
   */
  async freshAuthorization(authorization: string): Promise<string> {
    const renewable = this.isTokenSession()
      ? authorization === `Bearer ${this.administratorToken()}`
      : authorization.includes('Bearer');
    // The client's own credentials don't wait for the identity service.
    if (!renewable) return authorization;
    const token = await this.getAccessToken();
    if (token) return `Bearer ${token}`;
    // The backend would refuse the expired token. That would sign out a user whose tokens can be renewed later.
    if (hasExpired(authorization)) throw new Error('Your session could not be renewed. Please try again.');
    return authorization;
  }

  /** Handles the failures of the requests that this service sends itself. */
  handleError(failure: unknown): Observable<never> {
    const routed = routeHttpFailure(failure, this.router);
    return throwError(() => (routed ? undefined : failureText(failure)));
  }

  private currentTokens(): Promise<IdentityTokens | null> {
    if (this.renewal) return this.renewal;
    const renewal = this.identity
      .currentSession()
      .catch(() => null)
      .finally(() => {
        if (this.renewal === renewal) this.renewal = null;
        // The sooner this is noticed, the sooner other tabs know why the session has ended.
        this.noticeEnd();
      });
    this.renewal = renewal;
    return renewal;
  }

  private async signInWithIdentity(
    signIn: () => Promise<IdentityResult>,
    mayAdminister: boolean,
  ): Promise<SignInResult> {
    // If the user signs out during the sign-in, nobody is signed in.
    const stillWanted = this.watchSignIns();
    const accepted = async () => this.acceptIdentitySession(await signIn(), stillWanted, mayAdminister);
    const result = await this.tryOut(
      () => accepted().catch((refusal: unknown) => refusal as SignInResult),
      hasSession,
    );
    await this.tokensStored();
    return result;
  }

  private acceptIdentitySession(
    result: IdentityResult,
    stillWanted: () => boolean,
    mayAdminister: boolean,
  ): SignInResult {
    if (!result.signInUserSession) return result;
    const idToken = result.signInUserSession.idToken.jwtToken;
    const accessToken = result.signInUserSession.accessToken.jwtToken;
    const { 'custom:is_user': isUser, given_name: loginName, overlord } = decodeToken(idToken);
    if (String(isUser) !== 'true') return this.refuse(NOT_A_CUSTOMER);
    if (!stillWanted()) return this.refuse(RESPONSE_CODE.UNEXPECTED_ERROR);
    this.removeSession();
    if (overlord && mayAdminister) this.setAdministratorToken(accessToken);
    this.openIdentitySession({ idToken, accessToken }, loginName);
    return result;
  }

  private async acceptBackendSession(
    reply: BackendLoginReply,
    stillWanted: () => boolean,
    makeRoom?: () => void,
  ): Promise<BackendLoginReply> {
    const { token, loginName, overlord } = reply;
    if (Number(reply.responseCode) !== RESPONSE_CODE.SUCCESS || !token) return reply;
    if (decodeToken(token).admin === true) return { responseCode: NOT_A_CUSTOMER };
    if (!stillWanted()) return { responseCode: RESPONSE_CODE.UNEXPECTED_ERROR };
    makeRoom?.();
    if (overlord) this.setAdministratorToken(token);
    this.openTokenSession(token, loginName);
    await this.tokensStored();
    if (this.loggedIn()) return reply;
    // The device's clock is far ahead, so the new token counts as expired.
    void this.logout();
    return { responseCode: RESPONSE_CODE.UNEXPECTED_ERROR };
  }

  private removeFormerUser(): void {
    this.identity.signOut();
    this.removeSession();
  }

  /** Ends a session that is refused. The caller gets only the code. */
  private refuse(responseCode: number): SignInResult {
    this.identity.signOut();
    return { responseCode };
  }

  private post<Reply>(
    path: string,
    body: object,
    credentials: 'client' | 'administrator',
  ): Observable<Reply> {
    const url = this.getBackendUrl(path);
    const isClient = credentials === 'client';
    const { headers } = isClient ? this.getBasicAuthHeaders() : this.getAuthHeadersForOverlord();
    const reply = this.http.post<Reply>(url, body, { headers, timeout: LONGEST_SIGN_IN });
    const request = isClient ? reply : this.inThisSession(reply);
    return request.pipe(catchError((failure: unknown) => this.handleError(failure)));
  }

  private storedOrganizationId(): number {
    return Math.max(this.utilitiesService.getRecord<UserData>('userData')?.organizationId ?? 0, 0);
  }
}

function jsonRequest(authorization: string): RequestOptions {
  return { headers: new HttpHeaders({ 'Content-Type': 'application/json', Authorization: authorization }) };
}
