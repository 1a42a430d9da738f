/*
 * Turns the contact data of a visitor into an account and a session, in four steps: ask whether
 * the address is taken, sign up an identity, create the user at the backend, and log in.
 * `createAccount` runs them in this order and stops at the first error. The progress is kept in
 * `visit.newAccount`, which the steps read to skip what is already done and replace with a copy
 * when they get further. The generated password is part of the identity there, since both the
 * creation of the user and the login need it.
 */
import { inject, Service } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { ACCOUNT_EXISTS_MESSAGE } from '../../core/constants/users';
import { answerOf, replyOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { NewIdentityService } from '../../core/session/new-identity.service';
import { hasSession } from '../../core/session/sign-in-result';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { NewCustomerService, NOT_CONFIRMED } from '../../core/user/new-customer.service';
import { UserService } from '../../core/user/user.service';
import { generatePassword } from '../../core/utilities/random';
import { IdentityError, IdentityService } from '../../platform/identity/identity.service';
import { splitFullName } from '../../shared/forms/name-rule';
import { genericError, StepError } from '../flow/booking-step';
import { BookingVisit } from '../flow/booking-visit';
import { JobRequestService } from '../job-request.service';
import type { Contact } from './contact';

const COMPONENT = 'CreateAccountComponent';

/**
 * Makes a visitor a signed-in customer while they book. The identity service takes an e-mail address only once, so
 * what was done for it stays done: the next attempt goes on at the step that failed.
 */
@Service({ autoProvided: false })
export class AccountCreationService {
  private readonly userService = inject(UserService);
  private readonly authService = inject(AuthService);
  private readonly identityService = inject(IdentityService);
  private readonly newIdentity = inject(NewIdentityService);
  private readonly newCustomerService = inject(NewCustomerService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly cart = inject(JobRequestService);
  private readonly visit = inject(BookingVisit);

  /** Answers what went wrong, or null when the customer is signed in. */
  async createAccount(contact: Contact): Promise<StepError | null> {
    // Has to start before the first request, because the function it returns is asked after all
    // the waiting whether the session is still the same.
    const sessionUntouched = this.authService.watchSession();
    // Progress belongs to one address in lower case. A change from `A@b` to `a@b` goes on with the
    // same account, while another address starts afresh.
    const email = contact.email.toLowerCase();
    // After a reload only the identity tells that there was an attempt.
    if (email !== this.visit.newAccount.email)
      this.visit.newAccount = { email, isUnanswered: this.newIdentity.hasBegun(email) };

    // Each step answers null when it has succeeded or had nothing to do, and only then does `??`
    // start the next one. The order matters: `createUser` needs the identity that `signUp` stores.
    const failure =
      (await this.checkAccountExists(contact)) ??
      (await this.signUp(contact)) ??
      (await this.createUser(contact));
    if (failure) return failure;
    // Whoever has signed in elsewhere meanwhile keeps that session.
    return sessionUntouched() ? this.signIn(contact) : genericError;
  }

  private async checkAccountExists({ email }: Contact): Promise<StepError | null> {
    const { identity, isUnanswered } = this.visit.newAccount;
    // After an earlier attempt the address may be taken by this very customer. Asking again would
    // then turn them away from their own account.
    if (identity || isUnanswered) return null;
    const reply = await answerOf(this.userService.checkAccountExists({ email }, 'app-create-account'));
    if (!reply) return genericError;
    return reply.userExists ? { message: ACCOUNT_EXISTS_MESSAGE } : null;
  }

  private async signUp({ accountName, email, phone, externalId }: Contact): Promise<StepError | null> {
    const account = this.visit.newAccount;
    if (!account.identity) {
      // The identity gets the phone number in E.164 form, while `customer` gives the backend the
      // national number and the country code separately.
      const user = { e164Number: phone?.e164Number ?? null };
      const form = { ...splitFullName(accountName), email, user, ...(externalId && { externalId }) };
      const password = generatePassword();
      try {
        // The password is added only to this call. `form` stays without it, because `trackRefusal`
        // passes `form` on to the tracking.
        const identity = await this.newIdentity.signUp({ ...form, password });
        // Stored even if the identity is not confirmed yet, so that the next attempt doesn't sign
        // up the same address again.
        this.visit.newAccount = { ...account, identity };
      } catch (refusal) {
        const { message } = refusal as IdentityError;
        this.trackRefusal(message, form);
        return { message };
      }
    }
    return this.visit.newAccount.identity?.isConfirmed ? null : { message: NOT_CONFIRMED };
  }

  private async createUser(contact: Contact): Promise<StepError | null> {
    const account = this.visit.newAccount;
    // The user was created in an earlier attempt that failed at the login, so only the login is
    // left to do.
    if (account.userId) return null;
    // Read before the request and kept in `newAccount`, from where `signIn` takes it for
    // `keepAnswers`.
    const { prospectId = 0 } = this.userService.getCurrentUserData();
    const reply = await replyOf(this.userService.createUser(this.customer(contact)));
    const { responseCode, userId, message } = reply;
    switch (responseCode) {
      case RESPONSE_CODE.SUCCESS:
        if (!userId) return genericError;
        // Called only once the backend is known to have the account. Until then a reload must
        // still be able to tell that an attempt was begun.
        this.newIdentity.forget();
        this.visit.newAccount = { ...account, userId, prospectId };
        this.visit.isNewUser.set(true);
        return null;
      case RESPONSE_CODE.INVALID_VALUE:
        return { header: 'Oops!', message };
      case RESPONSE_CODE.ACCOUNT_EXISTS:
        this.newIdentity.forget();
        // The former attempt has made it.
        if (account.isUnanswered) {
          // For example, the first attempt got no response code and set `isUnanswered`, and the
          // second is told that the account exists. That counts as success. `userId` stays unset
          // here, which is no obstacle, as `signIn` takes the id from the token.
          this.visit.isNewUser.set(true);
          return null;
        }
        return {
          header: 'Welcome back!',
          message:
            'We already have an account with that email address. ' +
            'Please login or provide us with a new email address.',
        };
      default:
        // Without a response code the user may or may not have been created, so the next attempt
        // must accept an existing account. Any other code that ends up here is an answer, and
        // clears the mark.
        this.visit.newAccount = { ...account, prospectId, isUnanswered: !responseCode };
        return genericError;
    }
  }

  /** The new customer as the backend takes one, with what has been chosen so far. */
  private customer(contact: Contact) {
    // In the result, the order within `user` matters: `...contact` comes first, so that the later
    // fields replace its values. The phone object becomes a plain number, or the phone of the
    // cart's location if the visitor gave none.
    const { prospectId = 0, fleet = null, partnerId = null } = this.userService.getCurrentUserData();
    const { location, vehicle } = this.cart.jobRequest();
    // `signUp` has passed by now, so the identity is present. The password must be the one that
    // `signIn` uses afterwards.
    const { password = '', ssoId } = this.visit.newAccount.identity ?? {};
    const { klaviyoEmailNotificationEnabled, klaviyoSmsNotificationEnabled } = contact;
    // `||` instead of `??`, so that a field left empty counts as no id at all.
    const externalId = contact.externalId || undefined;
    return {
      locationId: location.id,
      prospectId,
      vehicleId: vehicle.id,
      password,
      temporary: true,
      user: {
        ...contact,
        ...splitFullName(contact.accountName),
        phone: contact.phone?.nationalNumber || location.phone,
        countryCode: contact.phone?.countryCode || location.countryCode,
        referralOther: contact.referralOther || null,
        company: contact.company || null,
        authorization: contact.authorization || null,
        externalId,
        password,
        fleet,
        partnerId,
      },
      ssoId,
      klaviyoEmailNotificationEnabled,
      klaviyoSmsNotificationEnabled,
      externalId,
    };
  }

  private async signIn(contact: Contact): Promise<StepError | null> {
    // Read anew, since `createUser` has replaced the object in the meantime.
    const { email, identity, prospectId = 0 } = this.visit.newAccount;
    const credentials = { username: email, password: identity?.password ?? '' };
    const result = await answerOf(this.userService.login(credentials));
    // A reply without a session is a failure, too. The account stays in `newAccount`, so another
    // attempt comes back to the login.
    if (!result || !hasSession(result)) return genericError;
    // Works only after the login, which brings the token.
    const userId = this.authService.getUserIdFromToken() ?? 0;
    this.newCustomerService.keepAnswers(contact, { userId, prospectId }, 'dynamic-flow');
    return null;
  }

  private trackRefusal(message: string, form: object): void {
    // The page's address serves as the base for a relative endpoint, which then yields the page's
    // own host.
    const { host: path } = new URL(this.identityService.endpoint, location.href);
    const request = { path, eventType: USER_EVENT_TYPE.CREATE_ACCOUNT };
    this.eventTrackingService.trackErrorEvent(COMPONENT, message || 'error', request, form, 401);
  }
}
