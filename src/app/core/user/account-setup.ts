import { inject, Service } from '@angular/core';
import { CredentialStore } from '../../platform/credentials/credential-store';
import { IdentityError, IdentityService } from '../../platform/identity/identity.service';
import { RESPONSE_CODE } from '../constants/response-code';
import { AUTH_ERROR, COMMUNICATION_OPTION } from '../constants/users';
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

/** The account for one e-mail address, as far as it has come. */
interface AccountProgress {
  readonly email: string;
  /** With which it was asked for: the next attempt has the same. */
  readonly password?: string;
  /** The identity service has accepted the address. */
  readonly ssoId?: string;
  readonly prospectId?: number;
  /** When the backend was asked to create the user. If its answer was lost, the user may exist. */
  readonly askedAt?: number;
  readonly isMade?: boolean;
  readonly isSignedIn?: boolean;
}

/** What people answer beside their account's own data while they become customers. */
export interface NewCustomerAnswers {
  /** How they heard about us, in their own words when it is "Other". */
  readonly referral: string;
  readonly referralOther: string;
  readonly klaviyoEmailNotificationEnabled: boolean;
  readonly klaviyoSmsNotificationEnabled: boolean;
}

/**
 * Opens an account, for the page that provides it. The identity service and the backend take an e-mail address only once,
 * so what was done for it stays done, and the next attempt with the same one goes on at the step that failed.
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

  /** Comes first. Answers what an earlier attempt with the address has left, also one that a reload has cut off. */
  begin(address: string): AccountProgress {
    const email = address.toLowerCase();
    if (email === this.current.email) return this.current;
    const kept = JSON.parse(this.credentials.get(NEW_ACCOUNT) ?? '{}') as Partial<AccountProgress>;
    // Once the user may exist, the e-mail address alone must not give access to the account for long.
    const isOpen = kept.email === email && (!kept.askedAt || Date.now() - kept.askedAt < HOUR);
    this.current = isOpen ? { ...kept, email } : { email };
    return this.current;
  }

  /** The backend wants to know first who comes, and through which campaign. */
  async introduce(person: ProspectRequest, component: string, requests: UserRequests = this.userService) {
    const tracked = this.urlParamsService.addTrackingParams({ ...person, device: 'webapp' });
    const reply = await replyOf(requests.newProspect({ ...tracked, ...person }, component));
    const { responseCode, prospectId } = reply;
    if (!isDone(reply) || !prospectId) return failed(responseCode);
    this.current = { ...this.current, prospectId };
    return done({ prospectId });
  }

  /** With the identity service. */
  async signUp(form: SignUpForm) {
    const { ssoId } = this.current;
    if (ssoId) return done({ ssoId });
    await this.storeProgress({ ...this.current, password: form.password });
    try {
      const { userConfirmed, userSub = '' } = await this.authService.signUp(form);
      // This step is not done yet: the address may have been confirmed by the next attempt.
      if (!userConfirmed) return notConfirmed;
      await this.storeProgress({ ...this.current, ssoId: userSub });
      return done({ ssoId: userSub });
    } catch (refusal) {
      const { name, message } = refusal as IdentityError;
      if (name !== AUTH_ERROR.NO_ANSWER) this.forget();
      return failed(0, message);
    }
  }

  /** With the backend. Answers null when a request that got no answer has made it. */
  async create(user: NewUser, requests: UserRequests = this.userService) {
    const { askedAt: askedBefore, ...account } = { ...this.current, prospectId: user.prospectId };
    await this.storeProgress({ ...account, askedAt: Date.now() });
    const reply = await replyOf(requests.createUser(user));
    const { responseCode, userId, token = '', message } = reply;
    const isThere = responseCode === RESPONSE_CODE.ACCOUNT_EXISTS;
    const isMade = isThere ? !!askedBefore : responseCode === RESPONSE_CODE.SUCCESS && !!userId;
    if (isMade) this.current = { ...this.current, isMade };
    else if (isThere) this.forget();
    else if (responseCode) await this.storeProgress(account);
    return isMade ? done(userId ? { userId, token } : null) : failed(responseCode, message);
  }

  /** Also saves the customer's answers. That continues in the background, even if the page is left. */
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

  /** People may choose another password after the identity service took the first. */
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

  /** The page may be reloaded the moment the next request is sent. */
  private async storeProgress(account: AccountProgress): Promise<void> {
    this.current = account;
    // Without a password there is nobody to sign in after a reload.
    if (!account.password) return;
    this.credentials.set(NEW_ACCOUNT, JSON.stringify(account));
    await this.credentials.settled();
  }

  private forget(): void {
    this.current = { email: '' };
    this.credentials.remove(NEW_ACCOUNT);
  }
}
