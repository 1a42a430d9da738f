import { inject, Service } from '@angular/core';
import { CredentialStore } from '../../platform/credentials/credential-store';
import { AUTH_ERROR } from '../../platform/identity/auth-error';
import { IdentityError, IdentityService } from '../../platform/identity/identity.service';
import { RESPONSE_CODE } from '../constants/response-code';
import { COMMUNICATION_OPTION } from '../constants/users';
import { done, failed } from '../requests/outcome';
import { answerOf, isDone, replyOf } from '../requests/reply-of';
import { AuthService } from '../session/auth.service';
import { NEW_ACCOUNT } from '../session/session';
import { hasSession, SignUpForm } from '../session/sign-in-result';
import { UrlParamsService } from '../tracking/url-params.service';
import { HOUR } from '../utilities/dates';
import type { NewUser, ProspectRequest, UserRequests } from './user-requests';
import { UserService } from './user.service';

const notConfirmed = {
  is: 'unknown',
  code: 0,
  message:
    'Your email address could not be confirmed, so your account is not ready yet. ' +
    'Please call us, and we will finish it with you.',
} as const;

/** How far `AccountSetup` has come with the new account for one e-mail address. */
interface AccountProgress {
  readonly email: string;
  /** The password of the account at the identity service. The next attempt needs it, too. */
  readonly password?: string;
  /** Set once the identity service has accepted the address. */
  readonly ssoId?: string;
  readonly prospectId?: number;
  /** When the backend was asked to create the user. If its answer was lost, the user may exist. */
  readonly askedAt?: number;
  readonly isMade?: boolean;
  readonly isSignedIn?: boolean;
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
   * Call this first. Answers how far an earlier attempt with the address has come, even if a reload has interrupted it.
   */
  begin(address: string): AccountProgress {
    const email = address.toLowerCase();
    if (email === this.current.email) return this.current;
    const stored = JSON.parse(this.credentials.get(NEW_ACCOUNT) ?? '{}') as Partial<AccountProgress>;
    // Once the user may exist, the e-mail address alone must not open the account for long.
    const isOpen = stored.email === email && (!stored.askedAt || Date.now() - stored.askedAt < HOUR);
    this.current = isOpen ? { ...stored, email } : { email };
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

  /** Creates the account at the identity service. */
  async signUp(form: SignUpForm) {
    const { ssoId } = this.current;
    if (ssoId) return done({ ssoId });
    await this.storeProgress({ ...this.current, password: form.password });
    try {
      const { userConfirmed, userSub = '' } = await this.authService.signUp(form);
      // This step is not done yet: the address may have been confirmed by the time of the next attempt.
      if (!userConfirmed) return notConfirmed;
      await this.storeProgress({ ...this.current, ssoId: userSub });
      return done({ ssoId: userSub });
    } catch (refusal) {
      const { name, message } = refusal as IdentityError;
      if (name !== AUTH_ERROR.NO_ANSWER) this.removeProgress();
      return failed(0, message);
    }
  }

  /**
   * Creates the user at the backend. Answers null if an earlier request, whose reply was lost, has created the user.
   */
  async create(user: NewUser, requests: UserRequests = this.userService) {
    const { askedAt: askedBefore, ...account } = { ...this.current, prospectId: user.prospectId };
    await this.storeProgress({ ...account, askedAt: Date.now() });
    const reply = await replyOf(requests.createUser(user));
    const { responseCode, userId, token = '', message } = reply;
    const isThere = responseCode === RESPONSE_CODE.ACCOUNT_EXISTS;
    const isMade = isThere ? !!askedBefore : responseCode === RESPONSE_CODE.SUCCESS && !!userId;
    if (isMade) this.current = { ...this.current, isMade };
    else if (isThere) this.removeProgress();
    else if (responseCode) await this.storeProgress(account);
    return isMade ? done(userId ? { userId, token } : null) : failed(responseCode, message);
  }

  /** Signs in, and saves the customer's answers. Saving them continues in the background, even if the page is left. */
  async signIn(answers: NewCustomerAnswers, component: string) {
    const { email: username, password = '' } = this.current;
    const result = await answerOf(this.userService.login({ username, password }));
    if (!result || !hasSession(result)) return failed(result?.responseCode, result?.message);
    this.current = { ...this.current, isSignedIn: true };
    this.saveReferralInfo(answers, component);
    this.setPromotionalPreference(answers, component);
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
  private async storeProgress(account: AccountProgress): Promise<void> {
    this.current = account;
    // Without a password, nobody could be signed in after a reload.
    if (!account.password) return;
    this.credentials.set(NEW_ACCOUNT, JSON.stringify(account));
    await this.credentials.settled();
  }

  private removeProgress(): void {
    this.current = { email: '' };
    this.credentials.remove(NEW_ACCOUNT);
  }
}
