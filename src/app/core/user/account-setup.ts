import { inject, Service } from '@angular/core';
import { CredentialStore } from '../../platform/credentials/credential-store';
import { AUTH_ERROR } from '../../platform/identity/auth-error';
import { IdentityError, IdentityService } from '../../platform/identity/identity.service';
import { RESPONSE_CODE } from '../constants/response-code';
import { COMMUNICATION_OPTION } from '../constants/users';
import type { UserData } from '../records/user-data';
import { done, failed } from '../requests/outcome';
import { answerOf, isDone, replyOf } from '../requests/reply-of';
import { AuthService } from '../session/auth.service';
import { NEW_ACCOUNT } from '../session/session';
import { hasSession, SignInResult, SignUpForm } from '../session/sign-in-result';
import { UrlParamsService } from '../tracking/url-params.service';
import { HOUR } from '../utilities/dates';
import { isEmpty } from '../utilities/emptiness';
import type { NewUser, ProspectRequest, UserRequests } from './user-requests';
import { UserService } from './user.service';

const notConfirmed = {
  is: 'unknown',
  code: 0,
  message:
    'Your email address could not be confirmed, so your account is not ready yet. ' +
    'Please call us, and we will finish it with you.',
} as const;

const OTHER_PASSWORD =
  'You have already begun to sign up with this email address. Please enter the password that you chose then, ' +
  'or reset it on the login page.';

/** For how long a generated password opens the account after a reload, in milliseconds. */
const LONGEST_RELOAD = HOUR / 6;

/** What is known of a new account after a reload. */
interface StoredProgress {
  readonly email: string;
  /** Set once the identity service has accepted the address. */
  readonly ssoId?: string;
  readonly prospectId?: number;
  /** The backend was asked to create the user. If its answer was lost, nobody knows whether the user exists. */
  readonly mayExist?: boolean;
  /**
   * A password that the client has generated, so that nobody can enter it after a reload. It is stored while the page
   * works on the account, and as long as the identity service has not answered: until then, there is nothing to protect.
   */
  readonly generated?: { readonly password: string; readonly until: number };
}

/** How far `AccountSetup` has come with the new account for one e-mail address. */
interface AccountProgress extends Omit<StoredProgress, 'generated'> {
  /** The password of the account at the identity service. One that somebody has chosen is never stored. */
  readonly password?: string;
  readonly isGenerated?: boolean;
  readonly isMade?: boolean;
  /** The backend's token for the new user, if its answer has arrived. */
  readonly token?: string;
  /** Set once the new user has signed in. */
  readonly userId?: number | null;
}

/** What new customers answer beside their account's own data. */
export interface NewCustomerAnswers {
  /** How they heard about us, in their own words when it is "Other". */
  readonly referral: string;
  readonly referralOther: string;
  readonly klaviyoEmailNotificationEnabled: boolean;
  readonly klaviyoSmsNotificationEnabled: boolean;
}

/**
 * Opens an account. Each page that does so provides its own instance. The identity service and the backend accept an
 * e-mail address only once, so a step that has succeeded is not repeated: the next attempt with the same address
 * continues at the step that failed.
 */
@Service({ autoProvided: false })
export class AccountSetup {
  private readonly authService = inject(AuthService);
  private readonly userService = inject(UserService);
  private readonly urlParamsService = inject(UrlParamsService);
  private readonly credentials = inject(CredentialStore);

  private current: AccountProgress = { email: '' };

  constructor() {
    inject(IdentityService).prepare();
  }

  get account(): AccountProgress {
    return this.current;
  }

  /**
   * Call this first. Returns how far an earlier attempt with the address has come, even if a reload has interrupted it.
   * After a reload, only the account's password opens it: somebody else may be using this device. If customers choose
   * none on this page, the generated one counts for a few minutes.
   */
  begin(address: string, isGenerated = false): AccountProgress {
    const email = address.toLowerCase();
    if (email === this.current.email) return this.current;
    const stored = JSON.parse(this.credentials.get(NEW_ACCOUNT) ?? '{}') as Partial<StoredProgress>;
    const { ssoId, prospectId, mayExist, generated } = stored.email === email ? stored : {};
    const isOpen = isGenerated && generated && (!ssoId || Date.now() < generated.until);
    const password = isOpen ? generated.password : undefined;
    this.current = { email, ssoId, prospectId, mayExist, isGenerated, password };
    return this.current;
  }

  /** Saves who the visitor is, and which campaign they came from. The backend needs this before the account. */
  async saveProspect(person: ProspectRequest, component: string, requests: UserRequests = this.userService) {
    const tracked = this.urlParamsService.addTrackingParams({ ...person, device: 'webapp' });
    const reply = await replyOf(requests.newProspect({ ...tracked, ...person }, component));
    const { responseCode, prospectId } = reply;
    if (!isDone(reply) || !prospectId) return failed(responseCode);
    this.current = { ...this.current, prospectId };
    return done({ prospectId });
  }

  /**
   * Creates the account at the identity service. If an earlier attempt has created it, the password has to be the same.
   */
  async signUp(form: SignUpForm) {
    const { ssoId: known, password } = this.current;
    if (known && form.password === password) return done({ ssoId: known });
    await this.storeProgress({ ...this.current, password: form.password });
    try {
      const { userConfirmed, userSub = '' } = await this.authService.signUp(form);
      // This step is not done yet: the address may have been confirmed by the time of the next attempt.
      if (!userConfirmed) return notConfirmed;
      await this.storeProgress({ ...this.current, ssoId: userSub });
      return done({ ssoId: userSub });
    } catch (refusal) {
      const { name, message } = refusal as IdentityError;
      if (name !== AUTH_ERROR.NO_ANSWER) this.current = { ...this.current, password: undefined };
      return failed(0, known && name === AUTH_ERROR.USER_EXISTS ? OTHER_PASSWORD : message);
    }
  }

  /**
   * Creates the user at the backend. Returns null if an earlier request, whose reply was lost, has created the user.
   */
  async create(user: NewUser, requests: UserRequests = this.userService) {
    const { mayExist, ...account } = { ...this.current, prospectId: user.prospectId };
    await this.storeProgress({ ...account, mayExist: true });
    const reply = await replyOf(requests.createUser(user));
    const { responseCode, userId, token = '', message } = reply;
    const isThere = responseCode === RESPONSE_CODE.ACCOUNT_EXISTS;
    // Without the password of the existing account, it may be anybody's.
    const isMade = isThere
      ? !!mayExist && !!account.password
      : responseCode === RESPONSE_CODE.SUCCESS && !!userId;
    if (isMade) this.current = { ...this.current, isMade, token };
    else if (isThere) this.removeProgress();
    else if (responseCode) await this.storeProgress(account);
    return isMade ? done(userId ? { userId, token } : null) : failed(responseCode, message);
  }

  /** Signs in, and saves the customer's answers. Saving them continues in the background, even if the page is left. */
  async signIn(answers: NewCustomerAnswers, component: string) {
    const result = await this.openSession();
    if (!result || !hasSession(result)) return failed(result?.responseCode, result?.message);
    // By now, another tab may have signed in somebody else. So the session doesn't say who the new user is.
    const { token = result.signInUserSession?.idToken.jwtToken } = result;
    this.current = { ...this.current, userId: this.authService.getUserIdFromToken(token) };
    if (this.isOpen()) this.saveAnswers(answers, component);
    this.urlParamsService.clearTrackingParams();
    return done({});
  }

  /** Changes the password if the customer has chosen another one since the identity service accepted the first. */
  async changePassword(password: string) {
    const { password: oldPassword = '' } = this.current;
    if (password === oldPassword) return done({});
    try {
      await this.authService.changePassword({ oldPassword, password });
      this.current = { ...this.current, password };
      return done({});
    } catch (refusal) {
      return failed(0, (refusal as IdentityError).message);
    }
  }

  /** Returns whether the new user is signed in now, and not somebody else whom another tab has signed in since. */
  isOpen(): boolean {
    const { userId } = this.current;
    return (
      userId !== undefined && this.authService.loggedIn() && this.authService.getUserIdFromToken() === userId
    );
  }

  /** Saves what the customer has corrected since an earlier attempt has created the account. */
  async saveCorrections({ phone, countryCode, phoneE164, ...person }: UserData) {
    const saved = this.userService.user();
    const corrected = Object.entries(person).filter(
      ([field, value]) => value && value !== saved[field as keyof UserData],
    );
    const changes: UserData = {
      ...Object.fromEntries(corrected),
      ...(phone && digitsOf(phone) !== digitsOf(saved.phone) && { phone, countryCode, phoneE164 }),
    };
    return isEmpty(changes) ? done({}) : this.userService.saveUser(changes);
  }

  /** Call this before the customer hears that something went wrong. From then on, nothing stored opens the account. */
  async pause(): Promise<void> {
    // A reload makes the request fail, too. Then this timer never ends, and the page continues after the reload.
    await new Promise((resolve) => setTimeout(resolve));
    await this.storeProgress(this.current, false);
  }

  saveAnswers(answers: NewCustomerAnswers, component: string): void {
    this.saveReferralInfo(answers, component);
    this.setPromotionalPreference(answers, component);
  }

  private async openSession(): Promise<SignInResult | null> {
    const { email: username, password, token = '' } = this.current;
    if (password) return answerOf(this.userService.login({ username, password }));
    // The password was generated before a reload, and nobody knows it any more.
    await this.authService.replaceCurrentToken(token);
    const user = await answerOf(this.userService.getUser());
    return user?.id ? { responseCode: RESPONSE_CODE.SUCCESS, token } : null;
  }

  private saveReferralInfo({ referral, referralOther }: NewCustomerAnswers, component: string): void {
    const { prospectId } = this.current;
    const adChannel = referral === 'Other' ? referralOther : referral;
    if (!adChannel || !prospectId) return;
    void answerOf(this.userService.updateAdChannel({ adChannel, prospectId }, component));
  }

  private setPromotionalPreference(answers: NewCustomerAnswers, component: string): void {
    const { email_promotion, text_promotion } = COMMUNICATION_OPTION;
    const userId = this.authService.getUserIdFromToken() ?? 0;
    const preferences = [
      { status: Number(answers.klaviyoEmailNotificationEnabled), communicationOptionId: email_promotion },
      { status: Number(answers.klaviyoSmsNotificationEnabled), communicationOptionId: text_promotion },
    ];
    void answerOf(this.userService.setCommunicationPreferences({ userId, preferences }, component));
  }

  /** Resolves when the progress is stored: the page may be reloaded as soon as the next request is sent. */
  private async storeProgress(account: AccountProgress, isBusy = true): Promise<void> {
    this.current = account;
    const { email, ssoId, prospectId, mayExist, isGenerated, password } = account;
    const isKept = isGenerated && password && (isBusy || !ssoId);
    const generated = isKept ? { password, until: Date.now() + LONGEST_RELOAD } : undefined;
    // Without an account at the identity service, there is nothing to continue after a reload.
    if (!ssoId && !generated) return;
    this.credentials.set(NEW_ACCOUNT, JSON.stringify({ email, ssoId, prospectId, mayExist, generated }));
    await this.credentials.settled();
  }

  private removeProgress(): void {
    this.current = { email: '' };
    this.credentials.remove(NEW_ACCOUNT);
  }
}

const digitsOf = (phone = '') => phone.replace(/\D/g, '');
