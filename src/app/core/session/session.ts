import { inject } from '@angular/core';
import { BehaviorSubject, catchError, defer, EMPTY, Observable, Subject, takeWhile, throwError } from 'rxjs';
import { CredentialStore } from '../../platform/credentials/credential-store';
import { IdentityService, IdentityTokens } from '../../platform/identity/identity.service';
import type { UserData } from '../records/user-data';
import { StoredKey, storedKeysOf } from '../utilities/stored-keys';
import { UtilitiesService } from '../utilities/utilities.service';
import { decodeToken, hasExpired, TokenClaims } from './token-claims';

/** How the session passed to another user, or to nobody: by what was done here or in another tab, or by itself. */
export type UserChange = 'here' | 'other tab' | 'expired';

const CREDENTIALS = ['token', 'idToken', 'overlordToken'] as const;

/** The progress of a sign-up, for the next attempt. It is removed as soon as anybody signs in. */
export const NEW_ACCOUNT = 'newAccount';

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
  protected readonly identity = inject(IdentityService);
  private readonly credentials = inject(CredentialStore);

  private readonly loginFlag = new BehaviorSubject(this.loggedIn());
  private readonly userChange = new Subject<UserChange>();
  private currentPerson = this.signedInPerson();
  private sessionNumber = 0;
  /** Counts the sign-ins and sign-outs of this tab. */
  private decisions = 0;

  /** The session has passed to another user, or to nobody: what is held of the former one must go. */
  readonly userChanges: Observable<UserChange> = this.userChange.asObservable();

  constructor() {
    // The last session may have ended while the client was closed.
    if (!this.loggedIn() && !this.credentials.isOutdated()) this.removeStored(storedKeysOf('user'));
    this.credentials.changes.subscribe(() => this.followSession('other tab'));
  }

  /** Speaks at every sign-in and sign-out, also when one user follows another. */
  loggedInObservable(): Observable<boolean> {
    return this.loginFlag.asObservable();
  }

  /** The tokens of an identity session may have aged: the next request renews them. */
  loggedIn(): boolean {
    return this.canBeRenewed() || this.tokenNotExpired();
  }

  /** For answers that arrive late: tells whether the session of this moment is still the open one. */
  watchSession(): () => boolean {
    const number = this.sessionNumber;
    return () => number === this.sessionNumber;
  }

  /** For a sign-in that is under way: tells whether it is still the last one wanted in this tab. */
  watchSignIns(): () => boolean {
    const number = this.decisions;
    return () => number === this.decisions;
  }

  /**
   * Ties a request to the session in which it is sent: what comes back once that has ended, a failure included,
   * is dropped, and the request completes without an answer.
   */
  inThisSession<Reply>(request: Observable<Reply>): Observable<Reply> {
    return defer(() => {
      const stillOpen = this.watchSession();
      return request.pipe(
        takeWhile(stillOpen),
        catchError((failure: unknown) => (stillOpen() ? throwError(() => failure) : EMPTY)),
      );
    });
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
    // The identity service's tokens name their audience, too, but its session lasts.
    if (token === undefined && !this.isTokenSession()) return false;
    return 'aud' in this.decodeToken(token);
  }

  isTokenSession(): boolean {
    return this.credentials.get('token') !== null && this.credentials.get('idToken') === null;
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
    const administrator = this.administratorToken();
    if (administrator === null || !this.isTokenSession() || this.sessionToken() === administrator)
      return true;
    // The identity service's access tokens don't say which user of ours they belong to.
    return this.getUserIdFromToken() === this.utilitiesService.getRecord<UserData>('overlordUserData')?.id;
  }

  protected openIdentitySession(tokens: IdentityTokens, loginName?: string): void {
    this.utilitiesService.removeLocal('loginWithToken');
    this.setIdentityTokens(tokens);
    this.opened(loginName);
  }

  /** Takes the identity service's tokens, renewed where they had aged, or null when it gave none. */
  protected renewIdentitySession(tokens: IdentityTokens | null): void {
    if (this.isTokenSession()) return;
    if (tokens) this.setIdentityTokens(tokens);
    this.noticeEnd();
  }

  /** Whether the tokens have to be renewed before it is certain that the session is still open. */
  protected hasAged(): boolean {
    return this.canBeRenewed() && hasExpired(this.claimsToken());
  }

  /**
   * A session can end by itself. It takes along what was held of its user, as a sign-out does. One that another tab
   * has ended is gone already, and what is stored may be the next one's.
   */
  protected noticeEnd(): void {
    if (this.currentPerson === null || this.loggedIn() || this.credentials.isOutdated()) return;
    this.removeSession();
    this.followSession('expired');
  }

  protected openTokenSession(token: string, loginName?: string): void {
    this.utilitiesService.setLocal('loginWithToken', true);
    this.credentials.remove('idToken');
    this.credentials.set('token', token);
    this.opened(loginName);
  }

  protected setAdministratorToken(token: string): void {
    this.credentials.set('overlordToken', token);
  }

  /** A token of whom the identity service's session serves: this user, or the administrator behind a token session. */
  protected identityOwner(): string | null {
    return this.isTokenSession() ? this.administratorToken() : this.credentials.get('idToken');
  }

  /** Takes the session away. What belongs to the visit stays. */
  protected removeSession(): void {
    this.removeCredentials();
    this.removeStored([...storedKeysOf('session'), 'userData']);
  }

  /** Brings the user and the login flag in line with the credentials. */
  protected followSession(change: UserChange): void {
    const userChanged = this.followUser(change);
    const loggedIn = this.loggedIn();
    if (userChanged || loggedIn !== this.loginFlag.value) this.loginFlag.next(loggedIn);
  }

  protected endSession(kept = storedKeysOf('device')): void {
    this.decisions++;
    if (this.currentPerson !== null) this.credentials.decide();
    // Another tab has signed somebody in a moment ago, whom nobody here wanted to sign out.
    else if (this.credentials.isOutdated()) return;
    this.credentials.removeEntries();
    this.removeCredentials();
    this.utilitiesService.clearStorage(kept);
    this.followSession('here');
  }

  /** Lets a sign-in run beside whoever is signed in. Only if it succeeds does it take their place. */
  protected tryOut<Result>(
    signIn: () => Promise<Result>,
    hasSucceeded: (result: Result) => boolean,
  ): Promise<Result> {
    return this.credentials.tryOut(signIn, hasSucceeded);
  }

  /** Resolves when the session's tokens are kept, so that the page can be left without losing them. */
  protected tokensStored(): Promise<void> {
    return this.credentials.settled();
  }

  private setIdentityTokens({ accessToken, idToken }: IdentityTokens): void {
    this.credentials.set('token', accessToken);
    this.credentials.set('idToken', idToken);
  }

  private removeCredentials(): void {
    this.sessionNumber++;
    for (const key of CREDENTIALS) this.credentials.remove(key);
  }

  private claimsToken(): string | null {
    return this.credentials.get(this.isTokenSession() ? 'token' : 'idToken');
  }

  private canBeRenewed(): boolean {
    return !this.isTokenSession() && this.identityOwner() !== null && this.identity.hasSession();
  }

  private opened(loginName?: string): void {
    this.decisions++;
    this.credentials.decide();
    this.sessionNumber++;
    this.followUser('here');
    if (loginName) this.utilitiesService.setLocal('loginName', loginName);
    this.loginFlag.next(this.loggedIn());
  }

  private followUser(change: UserChange): boolean {
    const person = this.signedInPerson();
    if (person === this.currentPerson) return false;
    this.currentPerson = person;
    this.sessionNumber++;
    // What another tab has stored is the next user's already.
    if (change !== 'other tab') {
      this.removeStored(storedKeysOf('user'));
      this.credentials.remove(NEW_ACCOUNT);
    }
    this.userChange.next(change);
    return true;
  }

  /** The owner of an account and its second person have the same user id. */
  private signedInPerson(): string | null {
    const userId = this.loggedIn() && this.getUserIdFromToken();
    return userId ? `${userId} ${this.getSidekickIdFromToken()}` : null;
  }

  private removeStored(keys: readonly StoredKey[]): void {
    for (const key of keys) this.utilitiesService.removeLocal(key);
  }
}
