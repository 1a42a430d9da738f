import { HttpClient, HttpHeaders } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { catchError, defer, Observable, switchMap, throwError } from 'rxjs';
import { IdentityResult, IdentityService } from '../../platform/identity/identity-service';
import { PhotoStore } from '../../platform/photo-store/photo-store';
import { RESPONSE_CODE } from '../constants/response-code';
import { AUTH_ERROR } from '../constants/status-tables';
import type { UserData } from '../records/user-data';
import { failureText, routeHttpFailure } from '../requests/http-failure';
import { SETTINGS } from '../settings';
import { Session } from './session';
import {
  BackendLoginReply,
  LoginCredentials,
  NOT_A_CUSTOMER,
  SignInResult,
  SignUpForm,
  TokenAuthReply,
  TokenAuthRequest,
} from './sign-in-result';
import { decodeToken } from './token-claims';

interface RequestOptions {
  readonly headers: HttpHeaders;
}

/** The ways into and out of a session, and the credentials that requests carry. */
@Service()
export class AuthService extends Session {
  private readonly http = inject(HttpClient);
  private readonly router = inject(Router);
  private readonly settings = inject(SETTINGS);
  private readonly identity = inject(IdentityService);
  private readonly photoStore = inject(PhotoStore);

  /** Users of a migrated organisation (an id above 0) have a backend of their own. */
  userOrganizationId = this.storedOrganizationId();

  private signingOut: Promise<void> = Promise.resolve();

  constructor() {
    super();
    this.userChanges.subscribe(() => (this.userOrganizationId = 0));
  }

  // Sign-in

  async loginWithSso({ username, password }: LoginCredentials): Promise<SignInResult> {
    await this.beginSignIn();
    try {
      const result = await this.identity.signIn(username.toLowerCase(), password);
      if (result.challengeName === AUTH_ERROR.NEW_PASSWORD_REQUIRED) return result;
      return await this.acceptIdentitySession(result, true);
    } catch (refusal) {
      return refusal as SignInResult;
    }
  }

  /** Answers the challenge that the last `loginWithSso` met. */
  async completeNewPassword({ newPassword }: { newPassword: string }): Promise<SignInResult> {
    try {
      const result = await this.identity.completeNewPassword(newPassword);
      return await this.acceptIdentitySession(result, false);
    } catch (refusal) {
      return refusal as SignInResult;
    }
  }

  /** The login of accounts that the identity service does not know yet. */
  loginWithVidadi(credentials: LoginCredentials): Observable<BackendLoginReply> {
    return defer(() => this.beginSignIn()).pipe(
      switchMap(() => this.post<BackendLoginReply>('/user/login', credentials, this.getBasicAuthHeaders())),
      switchMap((reply) => this.acceptBackendSession(reply)),
    );
  }

  /** Takes an administrator into an account that they manage. */
  switchAccount(account: { userId: number }): Observable<BackendLoginReply> {
    return defer(() =>
      this.post<BackendLoginReply>('/user/switchaccount', account, this.getAuthHeadersForOverlord()),
    ).pipe(switchMap((reply) => this.acceptBackendSession(reply)));
  }

  /** Signs in with a token of the backend's, and keeps nothing of whoever used this device before. */
  async loginWithToken(token: string): Promise<void> {
    await this.logout([]);
    this.openTokenSession(token);
    await this.kept();
  }

  authenticateToken(request: TokenAuthRequest): Observable<TokenAuthReply> {
    return this.post('/user/login', request, this.getBasicAuthHeaders());
  }

  updateLogin(token: string): void {
    this.openTokenSession(token);
  }

  /** Takes the session of a link, unless the same user is signed in already. Answers whether it did. */
  async replaceCurrentToken(token: string): Promise<boolean> {
    const keeps =
      this.sessionToken() !== '' &&
      this.tokenNotExpired() &&
      !this.isTemporaryToken() &&
      this.getUserIdFromToken() === this.getUserIdFromToken(token);
    if (keeps) return false;
    await this.endIdentitySession();
    this.dropSession();
    this.updateLogin(token);
    await this.kept();
    return true;
  }

  // Sign-out

  /** Always ends the session here, at once, whatever the identity service answers. */
  logout(kept?: readonly string[]): Promise<void> {
    this.endSession(kept);
    this.userOrganizationId = 0;
    this.photoStore.forgetCredentials();
    return this.endIdentitySession();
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
        phone_number: user.e164Number,
        'custom:user_entered_email': email,
      },
    });
  }

  changePassword({ oldPassword, password }: { oldPassword: string; password: string }) {
    return this.identity.changePassword(oldPassword, password);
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
    this.utilitiesService.consoleLog('No url found for migrated accounts');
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

  /** The identity service's current access token, renewed when it has expired; "" where none serves. */
  async getAccessToken(): Promise<string> {
    if (!this.usesIdentitySession() || !this.identity.hasSession()) return '';
    const session = this.openSessionNumber();
    const tokens = await this.identity.currentSession().catch(() => null);
    // A session that ended or was replaced in the meantime is not brought back.
    if (!tokens || session !== this.openSessionNumber()) return '';
    this.renewIdentityTokens(tokens);
    return tokens.accessToken;
  }

  /** The "Authorization" header to send in place of the given one: a Bearer token that may have aged is renewed. */
  async freshAuthorization(authorization: string): Promise<string> {
    const token = await this.getAccessToken();
    const renewable = this.isTokenSession()
      ? authorization === `Bearer ${this.administratorToken()}`
      : authorization.includes('Bearer');
    return token && renewable ? `Bearer ${token}` : authorization;
  }

  /** For the calls that this service makes itself. */
  handleError(failure: unknown): Observable<never> {
    const routed = routeHttpFailure(failure, this.router);
    return throwError(() => (routed ? undefined : failureText(failure)));
  }

  private async beginSignIn(): Promise<void> {
    await this.signingOut;
    this.dropSession();
    this.photoStore.forgetCredentials();
  }

  private endIdentitySession(): Promise<void> {
    const signOut = this.identity
      .signOut()
      .catch((error: unknown) => this.utilitiesService.consoleLog('error signing out: ', error));
    this.signingOut = Promise.race([signOut, patience()]);
    return this.signingOut;
  }

  private async acceptIdentitySession(result: IdentityResult, mayAdminister: boolean): Promise<SignInResult> {
    if (!result.signInUserSession) return result;
    const idToken = result.signInUserSession.idToken.jwtToken;
    const accessToken = result.signInUserSession.accessToken.jwtToken;
    const claims = decodeToken(idToken);
    if (claims['custom:is_user'] !== 'true') return this.refuse(result, NOT_A_CUSTOMER);
    try {
      if (claims.given_name) this.utilitiesService.setLocal('loginName', claims.given_name);
      this.openIdentitySession({ idToken, accessToken }, mayAdminister && !!claims.overlord);
      await this.kept();
      return result;
    } catch {
      return this.refuse(result, RESPONSE_CODE.UNEXPECTED_ERROR);
    }
  }

  private async refuse(result: IdentityResult, responseCode: number): Promise<SignInResult> {
    await this.endIdentitySession();
    return { ...result, responseCode };
  }

  private async acceptBackendSession(reply: BackendLoginReply): Promise<BackendLoginReply> {
    const { token, loginName, overlord } = reply;
    if (Number(reply.responseCode) !== RESPONSE_CODE.SUCCESS || !token) return reply;
    if (decodeToken(token).admin === true) return { ...reply, responseCode: NOT_A_CUSTOMER };
    try {
      if (loginName) this.utilitiesService.setLocal('loginName', loginName);
      if (overlord) this.keepAdministratorToken(token);
      this.openTokenSession(token);
      this.photoStore.forgetCredentials();
      await this.kept();
      return reply;
    } catch {
      return { ...reply, responseCode: RESPONSE_CODE.UNEXPECTED_ERROR };
    }
  }

  private post<Reply>(path: string, body: object, options: RequestOptions): Observable<Reply> {
    return this.http
      .post<Reply>(this.getBackendUrl(path), body, options)
      .pipe(catchError((failure: unknown) => this.handleError(failure)));
  }

  private storedOrganizationId(): number {
    try {
      const user = JSON.parse(this.utilitiesService.getLocal('userData') ?? '{}') as UserData | null;
      return Math.max(user?.organizationId ?? 0, 0);
    } catch {
      return 0;
    }
  }
}

/** How long an unreachable identity service can hold up the next sign-in. */
function patience(): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, 5_000));
}

function jsonRequest(authorization: string): RequestOptions {
  return { headers: new HttpHeaders({ 'Content-Type': 'application/json', Authorization: authorization }) };
}
