import { inject } from '@angular/core';
import { BehaviorSubject, Observable, Subject } from 'rxjs';
import { CredentialStore } from '../../platform/credentials/credential-store';
import type { IdentityTokens } from '../../platform/identity/identity-service';
import { UtilitiesService } from '../utilities/utilities.service';
import { decodeToken, TokenClaims } from './token-claims';

/** What outlives a session. */
const KEPT_AFTER_LOGOUT = [
  'market',
  'promoCodes',
  'sessionKey',
  'persistentKey',
  'referrerId',
  'referrerType',
] as const;

/**
 * Who is signed in, as the stored tokens say. There are three kinds of session:
 *
 * - none;
 * - an identity session: the identity service's tokens, which are renewed while the client is used;
 * - a token session: one token of the backend's own, from a link, the legacy login or an account switch.
 *
 * This record alone decides. A session that the identity service still holds after ours has ended, or beside
 * a token session, gives nobody a way in.
 */
export abstract class Session {
  protected readonly utilitiesService = inject(UtilitiesService);
  private readonly credentials = inject(CredentialStore);

  private readonly loginFlag = new BehaviorSubject(this.tokenNotExpired());
  private readonly userChange = new Subject<'here' | 'other tab'>();
  private currentUserId = this.getUserIdFromToken();
  /** Counts the sessions of this page, so that a late answer can tell whether its session still stands. */
  private sessionNumber = 0;

  /** The session has passed to another user: what is held of the former one must go. */
  readonly userChanges: Observable<'here' | 'other tab'> = this.userChange.asObservable();

  constructor() {
    this.credentials.changes.subscribe(() => this.followOtherTab());
  }

  loggedInObservable(): Observable<boolean> {
    return this.loginFlag.asObservable();
  }

  loggedIn(): boolean {
    return this.tokenNotExpired();
  }

  tokenNotExpired(token?: string): boolean {
    const { exp } = this.decodeToken(token);
    if (exp === undefined) return false;
    const valid = exp > Math.floor(Date.now() / 1000);
    // Only the session's own token is dropped: an old link must not end a session that is still good.
    if (!valid && token === undefined) this.credentials.set('token', '');
    return valid;
  }

  decodeToken(token: string | null = this.claimsToken()): TokenClaims {
    return decodeToken(token);
  }

  getUserIdFromToken(token?: string): number | null {
    const claims = this.decodeToken(token);
    return Number(claims['custom:vidadi_user_id'] || claims.userid) || null;
  }

  getSidekickIdFromToken(token?: string): number {
    return this.decodeToken(token).sidekick ?? 0;
  }

  getProviderFromToken(token?: string): boolean {
    return this.decodeToken(token).provider ?? false;
  }

  getEmailFromToken(token?: string): string {
    const { email, sub } = this.decodeToken(token);
    return email || sub || '';
  }

  isTemporaryToken(token?: string): boolean {
    return 'aud' in this.decodeToken(token);
  }

  isTokenSession(): boolean {
    return this.utilitiesService.getLocal('loginWithToken') === 'true';
  }

  protected sessionToken(): string {
    return this.credentials.get('token') ?? '';
  }

  /** The token of an administrator who may switch into other accounts, or null. */
  administratorToken(): string | null {
    return this.credentials.get('overlordToken');
  }

  /** False while an administrator works in somebody else's account. */
  isOwnAccount(): boolean {
    const user = this.getUserIdFromToken(this.sessionToken());
    return user === null || user === this.getUserIdFromToken(this.administratorToken() ?? undefined);
  }

  protected openIdentitySession(tokens: IdentityTokens, administrator: boolean): void {
    this.utilitiesService.removeLocal('loginWithToken');
    this.keepIdentityTokens(tokens);
    if (administrator) this.credentials.set('overlordToken', tokens.accessToken);
    this.opened();
  }

  /** Renewed tokens belong to whoever the identity service's session is: this user, or the administrator. */
  protected renewIdentityTokens(tokens: IdentityTokens): void {
    if (this.isTokenSession()) return;
    this.keepIdentityTokens(tokens);
    if (!this.loginFlag.value && this.loggedIn()) this.loginFlag.next(true);
  }

  protected openSessionNumber(): number {
    return this.sessionNumber;
  }

  protected openTokenSession(token: string): void {
    this.utilitiesService.setLocal('loginWithToken', true);
    this.credentials.set('token', token);
    this.opened();
  }

  protected keepAdministratorToken(token: string): void {
    this.credentials.set('overlordToken', token);
  }

  /** Whether the identity service's session still serves somebody here. */
  protected usesIdentitySession(): boolean {
    return this.isTokenSession() ? !!this.administratorToken() : !!this.credentials.get('idToken');
  }

  /** Takes the former session away before another sign-in is tried. */
  protected dropSession(): void {
    this.sessionNumber++;
    this.credentials.remove('token');
    this.utilitiesService.removeLocal('userData');
  }

  protected endSession(kept: readonly string[] = KEPT_AFTER_LOGOUT): void {
    this.sessionNumber++;
    for (const key of ['token', 'idToken', 'overlordToken']) this.credentials.remove(key);
    const values = kept.map((key) => [key, this.utilitiesService.getLocal(key)] as const);
    this.utilitiesService.clearStorage();
    for (const [key, value] of values) this.utilitiesService.setLocal(key, value);
    this.currentUserId = null;
    this.loginFlag.next(false);
  }

  /** Resolves when the session's tokens are kept, so that the page can be left without losing them. */
  protected kept(): Promise<void> {
    return this.credentials.settled();
  }

  private keepIdentityTokens({ accessToken, idToken }: IdentityTokens): void {
    this.credentials.set('token', accessToken);
    this.credentials.set('idToken', idToken);
  }

  private claimsToken(): string | null {
    return this.credentials.get(this.isTokenSession() ? 'token' : 'idToken');
  }

  private opened(): void {
    this.sessionNumber++;
    const userId = this.getUserIdFromToken();
    const changed = userId !== this.currentUserId;
    this.currentUserId = userId;
    if (changed) this.userChange.next('here');
    this.loginFlag.next(true);
  }

  /** Another tab signed in or out. */
  private followOtherTab(): void {
    const userId = this.getUserIdFromToken();
    const loggedIn = this.loggedIn();
    const changed = userId !== this.currentUserId;
    this.currentUserId = userId;
    if (changed) this.userChange.next('other tab');
    if (loggedIn !== this.loginFlag.value) this.loginFlag.next(loggedIn);
  }
}
