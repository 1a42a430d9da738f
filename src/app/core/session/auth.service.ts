import { HttpClient, HttpHeaders } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { catchError, defer, Observable, switchMap, throwError } from 'rxjs';
import type { IdentityResult } from '../../platform/identity/identity.service';
import { PhotoStore } from '../../platform/photo-store/photo-store';
import { RESPONSE_CODE } from '../constants/response-code';
import { AUTH_ERROR } from '../constants/users';
import type { UserData } from '../records/user-data';
import { failureText, routeHttpFailure } from '../requests/http-failure';
import { SETTINGS } from '../settings';
import { consoleLog } from '../utilities/log';
import type { StoredKey } from '../utilities/stored-keys';
import { sharedTask } from '../utilities/patience';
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

/** In milliseconds. Without a limit a lost connection would keep the page waiting for ever. */
const LONGEST_SIGN_IN = 30_000;

interface RequestOptions {
  readonly headers: HttpHeaders;
}

/** The ways into and out of a session, and the credentials that requests carry. */
@Service()
export class AuthService extends Session {
  private readonly http = inject(HttpClient);
  private readonly router = inject(Router);
  private readonly settings = inject(SETTINGS);
  private readonly photoStore = inject(PhotoStore);

  /** Users of a migrated organisation (an id above 0) have a backend of their own. */
  userOrganizationId = this.storedOrganizationId();

  private readonly currentTokens = sharedTask(() => this.identity.currentSession().catch(() => null));

  constructor() {
    super();
    this.userChanges.subscribe(() => {
      this.photoStore.forgetCredentials();
      this.userOrganizationId = 0;
    });
  }

  // Sign-in

  loginWithSso({ username, password }: LoginCredentials): Promise<SignInResult> {
    return this.signInWithIdentity(() => this.identity.signIn(username.toLowerCase(), password), true);
  }

  /** Answers the challenge that the last `loginWithSso` met. */
  completeNewPassword({ newPassword }: { newPassword: string }): Promise<SignInResult> {
    return this.signInWithIdentity(() => this.identity.completeNewPassword(newPassword), false);
  }

  /** The login of accounts that the identity service does not know yet. */
  loginWithVidadi(credentials: LoginCredentials): Observable<BackendLoginReply> {
    return defer(() => {
      const stillWanted = this.watchSignIns();
      return this.post<BackendLoginReply>('/user/login', credentials, 'client').pipe(
        switchMap((reply) => this.acceptBackendSession(reply, stillWanted, () => this.removeFormerUser())),
      );
    });
  }

  /** Takes an administrator into an account that they manage. */
  switchAccount(account: { userId: number }): Observable<BackendLoginReply> {
    return defer(() => {
      const stillWanted = this.watchSession();
      return this.post<BackendLoginReply>('/user/switchaccount', account, 'administrator').pipe(
        switchMap((reply) => this.acceptBackendSession(reply, stillWanted)),
      );
    });
  }

  /** Signs in with a token of the backend's, and keeps nothing of whoever used this device before. */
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

  /** Takes the session of a link, unless the same user is signed in already. Answers whether it did. */
  async replaceCurrentToken(token: string): Promise<boolean> {
    await this.settled();
    const keeps =
      this.loggedIn() &&
      !this.isTemporaryToken() &&
      this.getUserIdFromToken() === this.getUserIdFromToken(token);
    if (keeps) return false;
    this.removeFormerUser();
    this.updateLogin(token);
    await this.tokensStored();
    return true;
  }

  // Sign-out

  /** Ends the session at once. */
  logout(kept?: readonly StoredKey[]): Promise<void> {
    this.identity.signOut();
    this.endSession(kept);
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
    // The identity service would change the password of the administrator behind it.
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

  /** Resolves when it is certain who is signed in: aged tokens are renewed, or their session has ended. */
  async settled(): Promise<void> {
    if (this.hasAged()) await this.getAccessToken();
    this.noticeEnd();
  }

  /** The session's token for what is not sent as a request, such as a websocket's commands; null for nobody. */
  async currentToken(): Promise<string | null> {
    await this.settled();
    return this.sessionToken() || null;
  }

  /** The identity service's current access token, renewed when it has expired; "" where none serves. */
  async getAccessToken(): Promise<string> {
    const owner = this.identityOwner();
    if (!owner) return '';
    const stillOpen = this.watchSession();
    const tokens = await this.currentTokens();
    // A session that ended or was replaced in the meantime is not brought back. The library may even hold on to
    // it: a renewal that was slower than the next sign-in takes the place of the new session there.
    if (!stillOpen() || (tokens && !haveSameOwner(tokens.accessToken, owner))) return '';
    this.renewIdentitySession(tokens);
    return tokens?.accessToken ?? '';
  }

  /** The "Authorization" header to send in place of the given one: a Bearer token that may have aged is renewed. */
  async freshAuthorization(authorization: string): Promise<string> {
    const renewable = this.isTokenSession()
      ? authorization === `Bearer ${this.administratorToken()}`
      : authorization.includes('Bearer');
    // The client's own credentials don't wait for the identity service.
    if (!renewable) return authorization;
    const token = await this.getAccessToken();
    if (token) return `Bearer ${token}`;
    // The backend would refuse it, and that would sign out somebody whose tokens can be renewed a little later.
    if (hasExpired(authorization)) throw new Error('Your session could not be renewed. Please try again.');
    return authorization;
  }

  /** For the calls that this service makes itself. */
  handleError(failure: unknown): Observable<never> {
    const routed = routeHttpFailure(failure, this.router);
    return throwError(() => (routed ? undefined : failureText(failure)));
  }

  private async signInWithIdentity(
    signIn: () => Promise<IdentityResult>,
    mayAdminister: boolean,
  ): Promise<SignInResult> {
    // A sign-out in the meantime has the last word.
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
    // The device's clock is far ahead.
    void this.logout();
    return { responseCode: RESPONSE_CODE.UNEXPECTED_ERROR };
  }

  private removeFormerUser(): void {
    this.identity.signOut();
    this.removeSession();
  }

  /** Nothing of a refused session is handed on. */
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
