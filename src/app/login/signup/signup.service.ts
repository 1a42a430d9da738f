import { inject, Service } from '@angular/core';
import { Angulartics2 } from 'angulartics2';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { reasonFor } from '../../core/requests/outcome';
import { answerOf, isDone, replyOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { NewIdentity, NewIdentityService } from '../../core/session/new-identity.service';
import { hasSession } from '../../core/session/sign-in-result';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { pageEvent } from '../../core/tracking/page-event';
import { UrlParamsService } from '../../core/tracking/url-params.service';
import { NewCustomerService, NOT_CONFIRMED } from '../../core/user/new-customer.service';
import { SavedCards } from '../../core/user/saved-cards';
import { UserService } from '../../core/user/user.service';
import type { CardToken } from '../../platform/card-gateway/card-gateway';
import type { IdentityError } from '../../platform/identity/identity.service';
import { splitFullName } from '../../shared/forms/name-rule';
import type { PhoneData } from '../../shared/phone-number/phone-number';
import type { AccountData } from './account-data';
import { BillingCard } from './billing-card';
import { refusedByBackend, SignupStopped } from '../../shared/errors/signup-stopped';

const COMPONENT = 'sign up';

const CARD_NOT_STORED =
  "We weren't able to verify your credit card, but your user was created successfully. " +
  'Please check the card and try again, or add one later in your account.';

/** The form, filled in correctly, and what the page knows besides. */
export interface NewAccount extends AccountData {
  readonly phone: PhoneData;
  /** The sales representative whose link brought the visitor here. */
  readonly salesRep: string | null;
  readonly isFleet: boolean;
  readonly paysByCard: boolean;
}

/** A user whom the identity service has accepted. */
interface Identity extends NewIdentity {
  readonly prospectId: number;
}

/** How far the sign-up with one e-mail address has come. */
interface Progress {
  readonly email: string;
  identity?: Identity;
  /** The backend gave no answer, and may have made the user all the same. */
  isUnanswered?: boolean;
  isCreated?: boolean;
  signedIn?: boolean;
}

/**
 * Makes a visitor a signed-in customer. The identity service takes an e-mail address only once, so from there on
 * the next attempt with the same address goes on at the step that failed.
 */
@Service({ autoProvided: false })
export class SignupService {
  private readonly userService = inject(UserService);
  private readonly savedCards = inject(SavedCards);
  private readonly authService = inject(AuthService);
  private readonly newIdentity = inject(NewIdentityService);
  private readonly urlParamsService = inject(UrlParamsService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly newCustomerService = inject(NewCustomerService);
  private readonly analytics = inject(Angulartics2);
  private readonly billingCard = inject(BillingCard);

  private progress: Progress = { email: '' };

  /** Fails with `SignupStopped`. */
  async signUp(account: NewAccount): Promise<void> {
    const sessionUntouched = this.authService.watchSession();
    const email = account.email.toLowerCase();
    if (email !== this.progress.email) this.progress = { email };
    const done = this.progress;

    const prospectId = done.identity?.prospectId ?? (await this.createProspect(account));
    const card = account.paysByCard ? await this.billingCard.tokenize() : null;
    done.identity ??= await this.createIdentity(account, prospectId);
    if (!done.identity.isConfirmed) throw new SignupStopped({ message: NOT_CONFIRMED });
    done.isCreated ||= await this.createUser(account, done.identity);
    if (!done.signedIn) {
      // Whoever has left the page and signed in elsewhere keeps that session.
      if (!sessionUntouched()) throw new SignupStopped({});
      await this.signIn(account, done.identity);
      done.signedIn = true;
      const userId = this.authService.getUserIdFromToken() ?? 0;
      this.newCustomerService.keepAnswers(account, { userId, prospectId }, COMPONENT);
      this.analytics.eventTrack.next({ action: 'CompleteRegistration' });
    }
    done.identity = await this.withPassword(done.identity, account.password);
    if (card) await this.addCCPaymentMethod(account, card);
  }

  private async createProspect({ name, email, zip, salesRep }: NewAccount): Promise<number> {
    const prospect = {
      ...this.urlParamsService.addTrackingParams({ ...splitFullName(name), email, zip, device: 'webapp' }),
      ...(salesRep && { referrer: salesRep }),
    };
    const reply = await replyOf(this.userService.newProspect(prospect, COMPONENT));
    if (!isDone(reply) || !reply.prospectId) throw refusedByBackend(reply);
    return reply.prospectId;
  }

  private async createIdentity(account: NewAccount, prospectId: number): Promise<Identity> {
    const { name, email, phone, salesRep: salesRepName, password } = account;
    const { nationalNumber, e164Number, countryCode } = phone;
    const user = { phone: nationalNumber, e164Number, countryCode };
    const form = { ...splitFullName(name), email, user, prospectId, salesRepName };
    try {
      return { ...(await this.newIdentity.signUp({ ...form, password })), prospectId };
    } catch (refusal) {
      const { message } = refusal as IdentityError;
      this.track('SSO signup', message || 'error', form);
      throw new SignupStopped({ message });
    }
  }

  private async createUser(account: NewAccount, { prospectId, ssoId }: Identity): Promise<true> {
    const { phone, isFleet, company, password } = account;
    const { klaviyoEmailNotificationEnabled, klaviyoSmsNotificationEnabled } = account;
    const record = {
      user: {
        phone: phone.nationalNumber,
        countryCode: phone.countryCode,
        ...(isFleet && { fleet: true, company }),
      },
      prospectId,
      salesRepName: account.salesRep,
      klaviyoEmailNotificationEnabled,
      klaviyoSmsNotificationEnabled,
      ssoId,
    };
    const reply = await replyOf(this.userService.createUser({ ...record, password }));
    const { responseCode, userId } = reply;
    const isThere = this.progress.isUnanswered && responseCode === RESPONSE_CODE.ACCOUNT_EXISTS;
    if (isThere || (responseCode === RESPONSE_CODE.SUCCESS && userId)) {
      this.newIdentity.forget();
      this.track('signup', 'success', record);
      return true;
    }
    this.progress.isUnanswered = !responseCode;
    this.track('signup', 'error', record);
    throw refusedByBackend(reply);
  }

  private async signIn({ email, salesRep }: NewAccount, { password, prospectId }: Identity): Promise<void> {
    const result = await answerOf(this.userService.login({ username: email, password }));
    if (result && hasSession(result)) return;
    this.track('SSO signin', result?.message || 'error', { prospectId, salesRepName: salesRep });
    throw new SignupStopped({ message: result?.message });
  }

  /** The visitor may have chosen another password since the identity service took the first. */
  private async withPassword(identity: Identity, password: string): Promise<Identity> {
    if (password === identity.password) return identity;
    try {
      await this.authService.changePassword({ oldPassword: identity.password, password });
      return { ...identity, password };
    } catch (refusal) {
      throw new SignupStopped({ message: (refusal as IdentityError).message });
    }
  }

  private async addCCPaymentMethod({ cardholderName }: NewAccount, card: CardToken): Promise<void> {
    const owner = { userId: this.authService.getUserIdFromToken(), cardholder: cardholderName };
    const outcome = await this.savedCards.add(card, owner, COMPONENT);
    if (outcome.is !== 'done') throw new SignupStopped(reasonFor(outcome, { message: CARD_NOT_STORED }));
  }

  private track(category: string, label: string, endpointParams: object): void {
    const { CREATE_ACCOUNT } = USER_EVENT_TYPE;
    this.eventTrackingService.trackEvent(
      pageEvent(CREATE_ACCOUNT, category, label, this.userService.createUser, endpointParams),
    );
  }
}
