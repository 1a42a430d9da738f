import { inject, Service } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Angulartics2 } from 'angulartics2';
import {
  BehaviorSubject,
  catchError,
  defer,
  EMPTY,
  finalize,
  firstValueFrom,
  lastValueFrom,
  map,
  Observable,
  Subject,
  switchMap,
  timeout,
} from 'rxjs';
import { RESPONSE_CODE } from '../constants/response-code';
import { ORGANIZATION_TYPES } from '../constants/users';
import { AUTH_ERROR } from '../../platform/identity/auth-error';
import type { Location } from '../records/location';
import type { Contact, UserData } from '../records/user-data';
import type { OrgContext, UserRole } from '../records/user-role';
import type { Vehicle } from '../records/vehicle';
import { AskOnce, REPORT_WITHIN } from '../requests/ask-once';
import { done, Outcome } from '../requests/outcome';
import { answerOf, replyOf } from '../requests/reply-of';
import { saveChanges } from '../requests/save-changes';
import { RoleService } from '../session/role.service';
import { BackendLoginReply, hasSession, LoginCredentials, SignInResult } from '../session/sign-in-result';
import { timestampFromDate } from '../utilities/dates';
import { isEmpty, isNotEmpty } from '../utilities/emptiness';
import { consoleLog } from '../../platform/log';
import { sharedTask } from '../../platform/patience';
import { withRecord } from '../utilities/records';
import { presentVehicle } from './present-vehicle';
import { UserRequests } from './user-requests';

const PREVALO_MEMBERSHIPS = [1002, 1003];
const THIRTY_DAYS = 2_592_000_000;

/** Holds the record of the signed-in user or visitor, the contacts and the market, and signs users in and out. */
@Service()
export class UserService extends UserRequests {
  private readonly roleService = inject(RoleService);
  private readonly analytics = inject(Angulartics2);
  private readonly askOnce = inject(AskOnce);

  private readonly userData = new BehaviorSubject(
    this.utilitiesService.getRecord<UserData>('userData') ?? {},
  );
  readonly user = toSignal(this.userData, { requireSync: true });
  /** Emits what has changed in the signed-in user's record. */
  private readonly userChanges = new Subject<UserData>();
  private readonly contactList = new BehaviorSubject(
    this.utilitiesService.getRecord<readonly Contact[]>('contactList'),
  );
  private readonly currentMarket = new BehaviorSubject(this.storedMarket());
  private askedMarket = '';
  /** Whether the session that the last sign-in has opened is still open. */
  private isOwnSession = () => false;
  /** Begins anew for each user: the record of a former one may still be on its way. */
  private settling = sharedTask(() => this.settle());
  private readonly loginAs = new BehaviorSubject(false);

  /** The visitor's market: a key of the markets table, its code, or "out_of_area". */
  readonly market = this.currentMarket.asObservable();

  selectedRoleOrgContext: OrgContext | null = null;

  // Values that one page sets for another.
  unsupportedBrowser: 'SUPPORTED' | 'UNSUPPORTED' | null = null;
  currentLocationRequested = '';
  previousLocationRequested = '';
  loginEmail = '';
  jobId?: string;
  userServiceRating?: string;

  constructor() {
    super();
    this.roleService
      .getUserRole()
      .subscribe((role) => (this.selectedRoleOrgContext = role?.orgContext ?? null));
    this.authService.userChanges.subscribe((change) => {
      this.clearFormerUser();
      this.settling = sharedTask(() => this.settle());
      if (change === 'other tab') void this.settled();
    });
    void this.loadMarketOfStoredUser();
  }

  // State

  getUserData(): Observable<UserData> {
    return this.userData.asObservable();
  }

  /** The record at this moment, for code that must not run again when the record changes. */
  getCurrentUserData(): UserData {
    return this.userData.value;
  }

  /**
   * Changes fields of the user's record on all pages. For a signed-in user, the changes are also stored on the device.
   */
  updateUserData(changes: UserData): void {
    this.updateUntilReload(changes);
    const { id } = this.userData.value;
    // Another tab may have signed in somebody else.
    const stored = this.utilitiesService.getRecord<UserData>('userData');
    if (!id || stored?.id !== id) return;
    this.utilitiesService.setRecord('userData', { ...stored, ...changes });
    this.userChanges.next(changes);
  }

  /** Changes fields of the record, but only until the next reload. It is for what a link says about the user. */
  updateUntilReload(changes: UserData): void {
    this.userData.next({ ...this.userData.value, ...changes });
  }

  /** Shows a new or changed vehicle among the user's own. */
  showVehicle(vehicle: Vehicle): void {
    this.updateUserData({ vehicles: withRecord(this.userData.value.vehicles, vehicle) });
  }

  hideVehicle(vehicleId: number): void {
    this.updateUserData({ vehicles: this.userData.value.vehicles?.filter(({ id }) => id !== vehicleId) });
  }

  /** Shows a new or changed place among those that the user has saved. */
  showLocation(location: Location): void {
    this.updateUserData({ locations: withRecord(this.userData.value.locations, location) });
  }

  hideLocation(locationId: number): void {
    this.updateUserData({ locations: this.userData.value.locations?.filter(({ id }) => id !== locationId) });
  }

  /** Whether a member of staff has signed in as this customer, with a link of the back office. */
  getLoginAs(): Observable<boolean> {
    return this.loginAs.asObservable();
  }

  setLoginAs(loginAs: boolean): void {
    this.loginAs.next(loginAs);
  }

  clearUserData(): void {
    this.userData.next({});
    this.utilitiesService.removeLocal('userData');
  }

  getContactList(): Observable<readonly Contact[] | null> {
    return this.contactList.asObservable();
  }

  updateContactList(contacts: readonly Contact[] | null): void {
    this.contactList.next(contacts);
  }

  setMarket(market: string): void {
    this.utilitiesService.setLocal('market', market);
    this.currentMarket.next(market);
  }

  /** The first page after a sign-in. */
  firstPage(): string {
    return this.getCurrentUserData().fleet ? '/fleet/dashboard' : '/appointments';
  }

  isNewFleetUser(): boolean {
    const { fleet, signupDate } = this.getCurrentUserData();
    if (!fleet) return false;
    return !signupDate || Date.now() - timestampFromDate(signupDate) <= THIRTY_DAYS;
  }

  /** The roles that the user may choose from, or undefined when there are none. */
  getUserRoles({ roles, fleet, orgType } = this.getCurrentUserData()): readonly UserRole[] | undefined {
    const organisationUser = orgType === ORGANIZATION_TYPES.FLEET || fleet || !orgType;
    const hidden = ['master', 'minion', ...(organisationUser ? ['user'] : [])];
    return roles?.length ? roles.filter(({ roleName }) => !hidden.includes(roleName)) : undefined;
  }

  // Sign-in and sign-out

  /**
   * Signs in with the identity service, or with the backend's own login if the identity service doesn't know the user.
   */
  login(credentials: LoginCredentials): Observable<SignInResult> {
    return this.signIn(async () => {
      const stillWanted = this.authService.watchSignIns();
      const result = await this.authService.loginWithSso(credentials);
      return result.name === AUTH_ERROR.USER_NOT_FOUND && stillWanted()
        ? firstValueFrom(this.authService.loginWithVidadi(credentials))
        : result;
    });
  }

  loginWithVidadi(credentials: LoginCredentials): Observable<BackendLoginReply> {
    return this.signIn(() => firstValueFrom(this.authService.loginWithVidadi(credentials)));
  }

  /** Sends the new password that the last `login` asked for. */
  completeLogin(data: { newPassword: string }): Observable<SignInResult> {
    return this.signIn(() => this.authService.completeNewPassword(data));
  }

  /** Opens another account. A caller that unsubscribes before the backend has answered stays in the present account. */
  switchAccount(account: { userId: number }): Observable<BackendLoginReply> {
    return this.authService
      .switchAccount(account)
      .pipe(switchMap((reply) => this.signIn(() => Promise.resolve(reply))));
  }

  loginWithToken(token: string): Observable<string> {
    return defer(async () => {
      await this.authService.loginWithToken(token);
      await firstValueFrom(this.loadUser());
      return token;
    }).pipe(timeout(REPORT_WITHIN));
  }

  /** `isExpectedBack` says that the session has ended by itself, so that the user will sign in again. */
  logout(isExpectedBack = false): void {
    void this.authService.logout(undefined, isExpectedBack);
    this.clearFormerUser();
    this.eventTrackingService.prospectId = 0;
  }

  /** To be called after a sign-in without an answer. Ends the session that it may have opened, but nobody else's. */
  giveUpSignIn(): void {
    this.authService.abandonSignIn();
    if (this.isOwnSession()) this.logout();
  }

  // What the backend knows of the signed-in user

  /**
   * Resolves when it is certain who is signed in, and their record is loaded. If that failed, the next call repeats it.
   */
  readonly settled = () => this.settling();

  getUser(): Observable<UserData> {
    return this.fetchUser().pipe(catchError((failure: unknown) => this.handleError(failure)));
  }

  getContacts(): Observable<readonly Contact[] | Record<string, never>> {
    return this.fetchContacts().pipe(catchError((failure: unknown) => this.handleError(failure)));
  }

  /**
   * Loads the contacts again if they did not arrive at the sign-in. No page waits for them, so a failure is ignored.
   */
  loadMissingContacts(): void {
    if (!this.contactList.value) void answerOf(this.fetchContacts());
  }

  readonly getSidekickUser = this.operation(
    '/user/getsidekicks',
    null,
    (path) => (sidekickId?: number) =>
      this.direct<{ sidekicks?: readonly UserData[] }>(path, {
        ...this.ofUser(),
        sidekickId: sidekickId || this.authService.getSidekickIdFromToken(),
      }),
  );

  /** Returns the present record, or nothing if it can't be loaded. The pages don't change, whatever the answer is. */
  async readUser(): Promise<UserData | undefined> {
    return (await replyOf(this.askForUser())).user;
  }

  /** Saves changed fields of the signed-in user's record. */
  async saveUser(changes: UserData) {
    const stillOpen = this.authService.watchSession();
    const exchange = {
      what: 'your change',
      record: 'user',
      load: () => this.readUser(),
      send: (user: UserData) => this.updateUser(user, false),
    };
    const outcome = await saveChanges(this.askOnce, exchange, changes);
    if (outcome.is === 'done' && stillOpen()) this.updateUserData(changes);
    return outcome;
  }

  /** Gives a code to the signed-in user's account, or to this device until somebody signs in on it. */
  sendPromoCode(promoCode: string, component: string, details: UserData = {}) {
    const { id: userId } = this.getCurrentUserData();
    const token = this.eventTrackingService.persistentKey;
    return userId
      ? this.applyPromoCode({ ...details, userId, promoCode }, component)
      : this.savePromoCode({ ...details, token, promoCode }, component);
  }

  /** Saves changed fields of the second person on the account. */
  saveSidekick(changes: UserData) {
    const exchange = {
      what: 'your change',
      record: 'sidekick',
      load: async () => (await answerOf(this.getSidekickUser()))?.sidekicks?.[0],
      send: (sidekick: UserData) => this.updateSidekick(sidekick),
    };
    return saveChanges(this.askOnce, exchange, changes);
  }

  /**
   * Saves changed fields of a vehicle, and returns the saved record. `known` may come from a list and be old, for
   * example name a former driver: the backend's present record counts.
   */
  async saveVehicle(
    { extraInfo, ...known }: Vehicle,
    changes: Vehicle,
    component: string,
  ): Promise<Outcome<Vehicle>> {
    const vehicleId = known.id ?? 0;
    const exchange = {
      what: 'your change',
      record: `vehicle ${vehicleId}`,
      load: async () => {
        const now = presentVehicle(known, await replyOf(this.fetchVehicle({ vehicleId })));
        return now && { ...now, extraInfo };
      },
      isRemoved: ({ inactive }: Vehicle) => !!inactive && !known.inactive,
      send: ({ extraInfo: _, ...vehicle }: Vehicle) => this.updateVehicle(vehicle, component),
    };
    const outcome = await saveChanges(this.askOnce, exchange, changes);
    if (outcome.is !== 'done') return outcome;
    const { fetchDate, record } = outcome.answer;
    return done({ ...record, updateDate: fetchDate ?? record.updateDate });
  }

  /**
   * Opens a session, and loads the user's record before it returns the result. A refusal, a challenge or an error of
   * the identity service is answered at once.
   */
  private signIn<Result extends SignInResult>(open: () => Promise<Result>): Observable<Result> {
    return defer(async () => {
      this.isOwnSession = () => false;
      const result = await open();
      if (!hasSession(result)) return result;
      this.isOwnSession = this.authService.watchSession();
      // If another sign-in has replaced this one, no record arrives, and that is no failure.
      await lastValueFrom(this.loadUser(), { defaultValue: null });
      return result;
    }).pipe(
      timeout(REPORT_WITHIN),
      catchError((failure: unknown) => this.handleError(failure)),
    );
  }

  /** Also loads the contacts, but doesn't wait for them: they only fill a filter. */
  private loadUser(user = this.getUser()): Observable<UserData> {
    void answerOf(this.fetchContacts());
    return user;
  }

  private async settle(): Promise<void> {
    await this.authService.settled();
    if (!this.authService.loggedIn() || this.getCurrentUserData().id) return;
    // The user has not asked for this, so a failure leads to no other page.
    await answerOf(this.loadUser(this.fetchUser()));
  }

  private askForUser() {
    const everywhere = { organizationId: 0, regionId: 0, hubId: 0 };
    return defer(() => {
      const body = this.withRole({ ...this.ofUser(), ...everywhere });
      return this.post<{ user?: UserData }>('/user/getuser', body, 'user');
    });
  }

  private fetchUser(): Observable<UserData> {
    return defer(() => {
      // A page that is about to close may ask after the sign-out. A refusal would lead to the login page.
      if (!this.authService.loggedIn()) return EMPTY;
      // The answer may lack what changes while it is on its way.
      let newer: UserData = {};
      const changes = this.userChanges.subscribe((change) => (newer = { ...newer, ...change }));
      return this.askForUser().pipe(
        map(({ responseCode, user }) =>
          Number(responseCode) === RESPONSE_CODE.SUCCESS && user
            ? this.publishUser({ ...user, ...newer })
            : {},
        ),
        finalize(() => changes.unsubscribe()),
      );
    });
  }

  private fetchContacts(): Observable<readonly Contact[] | Record<string, never>> {
    return defer(() => {
      const body = this.withRole(this.ofUser());
      return this.post<{ contacts?: readonly Contact[] }>('/user/getcontacts', body, 'user');
    }).pipe(
      map(({ responseCode, contacts }) => {
        if (responseCode !== RESPONSE_CODE.SUCCESS || !contacts?.length) return {};
        this.utilitiesService.setRecord('contactList', contacts);
        this.contactList.next(contacts);
        return contacts;
      }),
    );
  }

  private clearFormerUser(): void {
    this.userData.next({});
    this.loginAs.next(false);
    // The session removes what is stored. It may already belong to the next user.
    this.roleService.followStored();
    this.contactList.next(null);
    this.jobId = undefined;
    this.userServiceRating = undefined;
  }

  private publishUser(reply: UserData): UserData {
    const user: UserData = {
      ...reply,
      provider: this.authService.getProviderFromToken(),
      prevaloMember: PREVALO_MEMBERSHIPS.includes(reply.membershipCode ?? 0),
      ...(reply.vehicles && { vehicles: reply.vehicles.map((vehicle) => this.withParsedInfo(vehicle)) }),
    };
    const published = { ...user, ...this.administration(user) };
    this.utilitiesService.setRecord('userData', published);
    this.authService.userOrganizationId = user.organizationId ?? 0;
    this.analytics.setUsername.next(String(this.authService.getUserIdFromToken()));
    const [role, ...otherRoles] = this.getUserRoles(published) ?? [];
    if (role && otherRoles.length === 0) this.roleService.setUserRole(role);
    this.userData.next(published);
    this.loadMarketData(published);
    return published;
  }

  /**
   * Returns what only an administrator's record has: the right to switch accounts, and the name of the open account.
   */
  private administration(user: UserData): Pick<UserData, 'overlord' | 'currentAccountName'> {
    const overlord = this.authService.administratorToken() !== null && { overlord: true };
    if (!this.authService.isOwnAccount()) {
      const currentAccountName = [user.firstName, user.lastName].filter(isNotEmpty).join(' ');
      this.utilitiesService.setLocal('currentAccountName', currentAccountName);
      return { ...overlord, currentAccountName };
    }
    this.utilitiesService.removeLocal('currentAccountName');
    if (overlord && isEmpty(this.utilitiesService.getLocal('overlordUserData')))
      this.utilitiesService.setRecord('overlordUserData', { ...user, ...overlord });
    return { ...overlord };
  }

  private withParsedInfo(vehicle: Vehicle): Vehicle {
    const { extraInfo, ...rest } = vehicle;
    if (typeof extraInfo !== 'string' || !extraInfo) return vehicle;
    try {
      return { ...rest, extraInfo: JSON.parse(extraInfo) as Readonly<Record<string, unknown>> };
    } catch (error) {
      consoleLog(error);
      return rest;
    }
  }

  private storedMarket(): string {
    const market = this.utilitiesService.getLocal('market');
    return isEmpty(market) ? '' : market;
  }

  private async loadMarketOfStoredUser(): Promise<void> {
    const user = this.getCurrentUserData();
    // The session may have ended meanwhile, and a record that was loaded meanwhile has brought its market.
    await this.settled();
    if (user === this.getCurrentUserData()) this.loadMarketData(user);
  }

  /** Each page loads the user again, but the market's data only has to be loaded once. */
  private loadMarketData({ market }: UserData): void {
    if (!market || market === this.askedMarket) return;
    this.askedMarket = market;
    this.getMarketData({ market }, '').subscribe({ error: () => (this.askedMarket = '') });
  }
}
