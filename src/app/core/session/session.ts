import { HttpErrorResponse } from '@angular/common/http';
import { inject } from '@angular/core';
import { BehaviorSubject, catchError, defer, EMPTY, Observable, Subject, takeWhile, throwError } from 'rxjs';
import { CredentialStore } from '../../platform/credentials/credential-store';
import { IdentityService, IdentityTokens } from '../../platform/identity/identity.service';
import type { UserData } from '../records/user-data';
import { randomString } from '../utilities/random';
import { StoredKey, storedKeysOf } from '../utilities/stored-keys';
import { keepRecords, removeUsersRecords } from '../utilities/tab-record';
import { UtilitiesService } from '../utilities/utilities.service';
import { decodeToken, hasExpired, TokenClaims } from './token-claims';

/**
 * Why another user, or nobody, is signed in now: because somebody has signed in or out, here or in another tab, or because
 * the session has ended by itself. Then its user is expected to sign in again.
 */
export type UserChange = 'here' | 'other tab' | 'expired';

/** The key under which all tabs find the person whose session has ended by itself. */
const EXPECTED = 'expected';

/** The key of a text that is different for each sign-in, also if the same person signs in again. */
const SIGN_IN = 'signIn';

const CREDENTIALS = ['token', 'idToken', 'overlordToken', SIGN_IN, EXPECTED] as const;

/** The key of a sign-up's progress, which the next attempt continues. It is removed as soon as anybody signs in. */
export const NEW_ACCOUNT = 'newAccount';

/**
 * Says who is signed in, according to the stored tokens. There are three kinds of session:
 *
 * - none;
 * - an identity session: the identity service's tokens, which are renewed while the client is used;
 * - a token session: one token of the backend's own, from a link, the legacy login or an account switch.
 *
 * Only this record decides. The identity service may still have a session after ours has ended, or beside a token
 * session: that gives nobody access.
 */
export abstract class Session {
  protected readonly utilitiesService = inject(UtilitiesService);
  protected readonly identity = inject(IdentityService);
  private readonly credentials = inject(CredentialStore);

  /** The person whose token was stored when the client started. Read first: `loggedIn` empties an expired token. */
  private readonly personAtStart = this.personOf();
  private readonly loginFlag = new BehaviorSubject(this.loggedIn());
  private readonly expiry = new Subject<void>();
  private readonly userChange = new Subject<UserChange>();
  private readonly departure = new Subject<void>();
  private currentPerson = this.signedInPerson();
  /** The person whose session has ended by itself, until somebody signs in. */
  private expectedPerson = this.credentials.get(EXPECTED) ?? (this.currentPerson ? null : this.personAtStart);
  private sessionNumber = 0;
  /** Counts the sign-ins and sign-outs of this tab. */
  private decisions = 0;

  /** Emits when a session has ended by itself, before anything is cleared: a page can store what its user has begun. */
  readonly expiries: Observable<void> = this.expiry.asObservable();
  /** Emits when another user, or nobody, is signed in. Services then clear what they hold of the former user. */
  readonly userChanges: Observable<UserChange> = this.userChange.asObservable();
  /**
   * Emits when the former user is not expected back: they have signed out, or somebody else has signed in. Services then
   * clear what the user has begun.
   */
  readonly departures: Observable<void> = this.departure.asObservable();

  constructor() {
    // The last session may have ended while the client was closed.
    if (!this.loggedIn() && !this.credentials.isOutdated()) {
      this.removeStored([...storedKeysOf('user'), ...(this.expectedPerson ? [] : storedKeysOf('begun'))]);
      if (this.expectedPerson) this.credentials.set(EXPECTED, this.expectedPerson);
    }
    this.credentials.changes.subscribe(() => this.followSession('other tab'));
  }

  /** Emits at every sign-in and sign-out, also when one user follows another. */
  loggedInObservable(): Observable<boolean> {
    return this.loginFlag.asObservable();
  }

  /** True also if the tokens of an identity session have expired: the next request renews them. */
  loggedIn(): boolean {
    return this.canBeRenewed() || this.tokenNotExpired();
  }

  /** Returns a function that says whether the present session is still open. Use it when an answer may arrive late. */
  watchSession(): () => boolean {
    const number = this.sessionNumber;
    return () => number === this.sessionNumber;
  }

  /** Returns a function that says whether nobody has signed in or out in this tab since. Use it during a sign-in. */
  watchSignIns(): () => boolean {
    const number = this.decisions;
    return () => number === this.decisions;
  }

  /** Prevents that a sign-in which is under way in this tab opens a session, because nobody waits for it any more. */
  abandonSignIn(): void {
    this.decisions++;
  }

  /**
   * Ties a request to the session in which it is sent. If that session ends first, the answer or failure is ignored,
   * and the request completes without an answer. The refusal of a token is also ignored if the same person has signed in
   * again in another tab since: it would end the new session.
   */
  inThisSession<Reply>(request: Observable<Reply>): Observable<Reply> {
    return defer(() => {
      const stillOpen = this.watchSession();
      const signIn = this.credentials.get(SIGN_IN);
      const isLatest = () => signIn === this.credentials.get(SIGN_IN) && !this.credentials.isOutdated();
      return request.pipe(
        takeWhile(stillOpen),
        catchError((failure: unknown) => {
          const isRefused = failure instanceof HttpErrorResponse && failure.status === 401;
          return stillOpen() && (!isRefused || isLatest()) ? throwError(() => failure) : EMPTY;
        }),
      );
    });
  }

  tokenNotExpired(token?: string): boolean {
    const { exp } = this.decodeToken(token);
    if (exp === undefined) return false;
    const valid = exp > Math.floor(Date.now() / 1000);
    // Empties only the session's own token: an old link must not end a session that is still valid. Other tabs know by
    // the empty token that nobody has signed out.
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
    // The identity service's tokens have an audience, too, but its sessions are not temporary.
    if (token === undefined && !this.isTokenSession()) return false;
    return 'aud' in this.decodeToken(token);
  }

  isTokenSession(): boolean {
    return this.credentials.get('token') !== null && this.credentials.get('idToken') === null;
  }

  /** The owner of an account and its second person have the same user id. */
  protected personOf(token?: string): string | null {
    const userId = this.getUserIdFromToken(token);
    return userId ? `${userId} ${this.getSidekickIdFromToken(token)}` : null;
  }

  protected sessionToken(): string {
    return this.credentials.get('token') ?? '';
  }

  /** Returns the token of an administrator who may open other accounts, or null. */
  administratorToken(): string | null {
    return this.credentials.get('overlordToken');
  }

  /** False while an administrator works in somebody else's account. */
  isOwnAccount(): boolean {
    const administrator = this.administratorToken();
    if (administrator === null || !this.isTokenSession() || this.sessionToken() === administrator)
      return true;
    // The identity service's access tokens don't contain our user id.
    return this.getUserIdFromToken() === this.utilitiesService.getRecord<UserData>('overlordUserData')?.id;
  }

  protected openIdentitySession(tokens: IdentityTokens, loginName?: string): void {
    this.utilitiesService.removeLocal('loginWithToken');
    this.setIdentityTokens(tokens);
    this.opened(loginName);
  }

  /** Stores the identity service's tokens, which it may have renewed. If it gave none, the session may have ended. */
  protected renewIdentitySession(tokens: IdentityTokens | null): void {
    if (this.isTokenSession()) return;
    if (tokens) this.setIdentityTokens(tokens);
    this.noticeEnd();
  }

  /** Returns whether the tokens have expired, so that only a renewal can show whether the session is still open. */
  protected hasAged(): boolean {
    return this.canBeRenewed() && hasExpired(this.claimsToken());
  }

  /**
   * Removes the user's data when the session has ended by itself. If another tab has noticed this first, it has removed
   * the data already, and what is stored now may belong to the next user.
   */
  protected noticeEnd(): void {
    if (this.currentPerson === null || this.loggedIn() || this.credentials.isOutdated()) return;
    this.removeSession();
    this.credentials.set(EXPECTED, this.currentPerson);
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

  /** Returns a token of the identity session's owner: this user, or the administrator who has opened this account. */
  protected identityOwner(): string | null {
    return this.isTokenSession() ? this.administratorToken() : this.credentials.get('idToken');
  }

  /** Removes the credentials, the user's record and what `stored-keys.ts` lists under `session`. */
  protected removeSession(): void {
    this.removeCredentials();
    this.removeStored([...storedKeysOf('session'), 'userData']);
  }

  /** Updates the user and the login flag after a change of the credentials. */
  protected followSession(change: UserChange): void {
    const userChanged = this.followUser(change);
    const loggedIn = this.loggedIn();
    if (userChanged || loggedIn !== this.loginFlag.value) this.loginFlag.next(loggedIn);
  }

  protected endSession(kept: readonly StoredKey[], isExpectedBack: boolean): void {
    this.decisions++;
    const person = this.currentPerson ?? this.expectedPerson;
    // Another tab has just signed somebody in, and nobody has asked here to sign that user out.
    if (this.currentPerson === null && this.credentials.isOutdated()) return;
    this.credentials.removeEntries();
    this.removeCredentials();
    if (isExpectedBack && person) this.credentials.set(EXPECTED, person);
    if (this.currentPerson !== null) this.credentials.decide();
    if (isExpectedBack) {
      keepRecords(() => this.utilitiesService.clearStorage([...kept, ...storedKeysOf('begun')]));
      return this.followSession('expired');
    }
    this.utilitiesService.clearStorage(kept);
    this.followSession('here');
    // The session had ended by itself before.
    if (this.expectedPerson) this.departure.next();
    this.expectedPerson = null;
  }

  /** Runs a sign-in while the former user stays signed in. The new user replaces them only if it succeeds. */
  protected tryOut<Result>(
    signIn: () => Promise<Result>,
    hasSucceeded: (result: Result) => boolean,
  ): Promise<Result> {
    return this.credentials.tryOut(signIn, hasSucceeded);
  }

  /** Resolves when the session's tokens are stored. If the page is left earlier, they are lost. */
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
    this.credentials.set(SIGN_IN, randomString(20));
    this.credentials.decide();
    this.sessionNumber++;
    this.followUser('here');
    if (loginName) this.utilitiesService.setLocal('loginName', loginName);
    this.loginFlag.next(this.loggedIn());
  }

  private followUser(change: UserChange): boolean {
    const person = this.signedInPerson();
    if (person === this.currentPerson) return false;
    const former = this.currentPerson ?? this.expectedPerson;
    // Another tab may have been the first to notice that the session has ended. Until it has stored who is expected, the
    // person's old token is still there. A sign-out removes it.
    const isExpected =
      this.credentials.get(EXPECTED) === former ||
      this.personOf() === former ||
      this.credentials.get('token') === '';
    const hasExpired = change === 'expired' || (!person && isExpected);
    const hasLeft = !hasExpired && former !== null && former !== person;
    if (hasExpired) this.expiry.next();
    this.currentPerson = person;
    this.expectedPerson = hasExpired ? former : null;
    this.sessionNumber++;

    if (change !== 'other tab') this.credentials.remove(NEW_ACCOUNT);
    // After another tab's sign-out, this tab may still have stored a late reply.
    if (change !== 'other tab' || (!person && this.isStoredUser(former))) {
      this.removeStored(storedKeysOf('user'));
      if (!person) this.removeStored(storedKeysOf('session'));
      if (hasLeft) this.removeStored(storedKeysOf('begun'));
    }
    if (hasLeft) removeUsersRecords();
    this.userChange.next(hasExpired ? 'expired' : change);
    if (hasLeft) this.departure.next();
    return true;
  }

  private signedInPerson(): string | null {
    return this.loggedIn() ? this.personOf() : null;
  }

  /** Returns false if another tab has signed in somebody else, and has stored that user's record already. */
  private isStoredUser(person: string | null): boolean {
    const { id } = this.utilitiesService.getRecord<UserData>('userData') ?? {};
    return !id || !!person?.startsWith(`${id} `);
  }

  private removeStored(keys: readonly StoredKey[]): void {
    for (const key of keys) this.utilitiesService.removeLocal(key);
  }
}
