/*
 * Leads a visitor through the steps of signing up: prospect, card token, user, session,
 * corrections, password and stored card. `AccountSetup` knows how far a former attempt with the
 * same address came, and `signUp` skips or adapts steps accordingly. The methods for the single
 * steps turn a refusal into `SignupStopped`, so nothing after a refused step runs. Steps that
 * change an existing account first check that its session is still the open one.
 */
import { inject, Service } from '@angular/core';
import { Angulartics2 } from 'angulartics2';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { reasonFor } from '../../core/requests/outcome';
import { AuthService } from '../../core/session/auth.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { pageEvent } from '../../core/tracking/page-event';
import { AccountSetup } from '../../core/user/account-setup';
import { SavedCards } from '../../core/user/saved-cards';
import { UserService } from '../../core/user/user.service';
import type { CardToken } from '../../platform/card-gateway/card-gateway';
import { splitFullName } from '../../shared/forms/name-rule';
import type { PhoneData } from '../../shared/phone-number/phone-number';
import type { AccountData } from './account-data';
import { BillingCard } from './billing-card';
import { refusedByBackend, SignupStopped } from '../../shared/errors/signup-stopped';

const COMPONENT = 'sign up';

const CARD_NOT_STORED =
  "We weren't able to verify your credit card, but your user was created successfully. " +
  'Please check the card and try again, or add one later in your account.';

const OTHER_USER =
  'Your account is ready, but somebody else has signed in on this device since. ' +
  'Please log in to your new account to go on.';

/** What the visitor has entered, once it is valid, and what else the page knows. */
export interface NewAccount extends AccountData {
  readonly phone: PhoneData;
  /** The sales representative whose link brought the visitor here. */
  readonly salesRep: string | null;
  readonly isFleet: boolean;
  readonly paysByCard: boolean;
}

/** Makes a visitor a signed-in customer. If a step fails, the next attempt with the same address continues there. */
@Service({ autoProvided: false })
export class SignupService {
  private readonly userService = inject(UserService);
  private readonly savedCards = inject(SavedCards);
  private readonly authService = inject(AuthService);
  private readonly accountSetup = inject(AccountSetup);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly analytics = inject(Angulartics2);
  private readonly billingCard = inject(BillingCard);

  /** Creates the account and signs the customer in. Fails with `SignupStopped`. */
  async signUp(account: NewAccount): Promise<void> {
    // Has to start before the first `await`, so that a sign-in at any time during this attempt is
    // noticed below.
    const sessionUntouched = this.authService.watchSession();
    const former = this.accountSetup.begin(account.email);
    // A former attempt has already made a user. If somebody is signed in now, it must be that
    // user, and this is checked before anything is sent.
    if (former.userId !== undefined && this.authService.loggedIn()) this.checkSession();
    // If the user can't exist yet, the new details replace those of the former attempt.
    const known = former.mayExist ? former.prospectId : null;
    // If the user may exist and the former prospect is 7, then 7 is used again. If the user can't
    // exist, `known` is null and a new prospect is created from the current details.
    const prospectId = known ?? (await this.createProspect(account));
    // The card is exchanged before the user is created, so a mistyped card stops the attempt
    // early. It can be stored only at the end, since that needs the new user's id.
    const card = account.paysByCard ? await this.billingCard.tokenize() : null;
    // The former password goes along because the earlier attempt may already have got as far as
    // the identity service with it. `changePassword` below then sets the one entered now.
    if (!former.isMade) await this.createUser(account, prospectId, former.password);
    if (!this.accountSetup.isOpen()) {
      // If the visitor has left the page and signed in elsewhere, that session stays.
      if (!sessionUntouched()) throw new SignupStopped({});
      await this.signIn(account, prospectId);
    } else this.accountSetup.saveAnswers(account, COMPONENT);
    // A user who can't have existed before was just created from the current details, so there is
    // nothing to correct.
    if (former.mayExist) await this.saveCorrections(account);
    await this.changePassword(account);
    if (card) await this.addCCPaymentMethod(account, card);
  }

  private async createProspect({ name, email, zip, salesRep }: NewAccount): Promise<number> {
    // Without a representative the spread adds nothing, so `referrer` is absent instead of null.
    const person = { ...splitFullName(name), email, zip, ...(salesRep && { referrer: salesRep }) };
    const outcome = await this.accountSetup.saveProspect(person, COMPONENT);
    if (outcome.is !== 'done') throw refusedByBackend(outcome.code);
    return outcome.answer.prospectId;
  }

  /**
   * The default applies only to undefined: in a first attempt, which has no former password, the
   * entered one is used.
   */
  private async createUser(
    account: NewAccount,
    prospectId: number,
    password = account.password,
  ): Promise<void> {
    const { name, email, phone, salesRep: salesRepName, isFleet, company } = account;
    const { nationalNumber, e164Number, countryCode } = phone;
    const { klaviyoEmailNotificationEnabled, klaviyoSmsNotificationEnabled } = account;

    const user = { phone: nationalNumber, e164Number, countryCode };
    // `form` and `record` are also sent to tracking, so the password must stay out of them. It is
    // added only in the calls that need it.
    const form = { ...splitFullName(name), email, user, prospectId, salesRepName };
    // The identity has to come first, because the backend's record refers to it by `ssoId`.
    const identity = await this.accountSetup.signUp({ ...form, password });
    if (identity.is === 'failed') this.track('SSO signup', identity.message || 'error', form);
    // Any outcome but 'done' ends the attempt, while only 'failed' is tracked above.
    if (identity.is !== 'done') throw new SignupStopped({ message: identity.message });

    const record = {
      user: { phone: nationalNumber, countryCode, ...(isFleet && { fleet: true, company }) },
      prospectId,
      salesRepName,
      klaviyoEmailNotificationEnabled,
      klaviyoSmsNotificationEnabled,
      ssoId: identity.answer.ssoId,
    };
    const outcome = await this.accountSetup.create({ ...record, password });
    this.track('signup', outcome.is === 'done' ? 'success' : 'error', record);
    if (outcome.is !== 'done') throw refusedByBackend(outcome.code);
  }

  private async signIn(account: NewAccount, prospectId: number): Promise<void> {
    const outcome = await this.accountSetup.signIn(account, COMPONENT);
    // The registration is counted when the sign-in succeeds. An attempt that goes on in an open
    // session does not come here and so is not counted again.
    if (outcome.is === 'done') return this.analytics.eventTrack.next({ action: 'CompleteRegistration' });
    this.track('SSO signin', outcome.message || 'error', { prospectId, salesRepName: account.salesRep });
    throw new SignupStopped({ message: outcome.message });
  }

  /**
   * Brings the details of an existing user up to what is entered now. The address is not among
   * them, since it is what the former attempt is found by.
   */
  private async saveCorrections({ name, phone, zip, isFleet, company }: NewAccount): Promise<void> {
    this.checkSession();
    const { nationalNumber, countryCode, e164Number: phoneE164 } = phone;
    const outcome = await this.accountSetup.saveCorrections({
      ...splitFullName(name),
      zip,
      phone: nationalNumber,
      countryCode,
      phoneE164,
      ...(isFleet && { company }),
    });
    if (outcome.is !== 'done') throw new SignupStopped(reasonFor(outcome, {}));
  }

  private async changePassword({ password }: NewAccount): Promise<void> {
    // Checked anew in each such step, as the session may have changed while the step before was
    // waiting.
    this.checkSession();
    const outcome = await this.accountSetup.changePassword(password);
    if (outcome.is !== 'done') throw new SignupStopped({ message: outcome.message });
  }

  private async addCCPaymentMethod({ cardholderName }: NewAccount, card: CardToken): Promise<void> {
    this.checkSession();
    // Read right after the check with no wait between, so the id belongs to the account that was
    // just confirmed.
    const owner = { userId: this.authService.getUserIdFromToken(), cardholder: cardholderName, isNew: true };
    const outcome = await this.savedCards.add(card, owner, COMPONENT);
    // The user already exists at this point, so the fallback message says so and keeps the visitor
    // from thinking that nothing was created.
    if (outcome.is !== 'done') throw new SignupStopped(reasonFor(outcome, { message: CARD_NOT_STORED }));
  }

  /** Another tab may have signed in somebody else, whose account must stay as it is. */
  private checkSession(): void {
    if (!this.accountSetup.isOpen()) throw new SignupStopped({ message: OTHER_USER });
  }

  /**
   * All events of the sign-up share one type, and the category tells the step. `createUser` is
   * handed over as a reference and not called here.
   */
  private track(category: string, label: string, endpointParams: object): void {
    const { CREATE_ACCOUNT } = USER_EVENT_TYPE;
    this.eventTrackingService.trackEvent(
      pageEvent(CREATE_ACCOUNT, category, label, this.userService.createUser, endpointParams),
    );
  }
}
