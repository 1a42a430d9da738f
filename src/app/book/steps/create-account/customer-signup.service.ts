/*
 * Runs the account step of a booking as a sequence that can be resumed: check the address, sign
 * up, create the customer, sign in, and save corrections. AccountSetup keeps the progress between
 * attempts, so a repeated call with the same address skips what has succeeded. Each stage yields
 * an error for the step to show, and the first error ends the attempt. The session is compared
 * along the way, because another tab may sign in somebody else during the requests.
 */
import { inject, Service } from '@angular/core';
import { RESPONSE_CODE } from '../../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../../core/constants/user-event-type';
import { ACCOUNT_EXISTS_MESSAGE } from '../../../core/constants/users';
import { done } from '../../../core/requests/outcome';
import { answerOf } from '../../../core/requests/reply-of';
import { AuthService } from '../../../core/session/auth.service';
import { EventTrackingService } from '../../../core/tracking/event-tracking.service';
import { AccountSetup } from '../../../core/user/account-setup';
import { UserService } from '../../../core/user/user.service';
import { generatePassword } from '../../../core/utilities/random';
import { IdentityService } from '../../../platform/identity/identity.service';
import { splitFullName } from '../../../shared/forms/name-rule';
import { SnackBarService } from '../../../shared/snack-bar/snack-bar.service';
import { genericError, StepError } from '../booking-step';
import { BookingAnswers } from '../../stored/booking-answers';
import { JobRequestService } from '../../cart/job-request.service';
import type { ContactDetails } from './contact-details';

const COMPONENT = 'CreateAccountComponent';

const NOT_CORRECTED =
  'Your account is ready, but we could not save your corrections. Please check your details in your account.';

/**
 * Used when the backend refuses the creation. The check before the sign-up returns its own message
 * without a header.
 */
const accountExists: StepError = {
  header: 'Welcome back!',
  message:
    'We already have an account with that email address. ' +
    'Please login or provide us with a new email address.',
};

/** Opens an account for a visitor who is booking, and signs them in. */
@Service({ autoProvided: false })
export class CustomerSignupService {
  private readonly userService = inject(UserService);
  private readonly authService = inject(AuthService);
  private readonly identityService = inject(IdentityService);
  /**
   * Holds the identity, the password and the progress of the account. The methods below read them
   * from here instead of passing them to each other.
   */
  private readonly accountSetup = inject(AccountSetup);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly cart = inject(JobRequestService);
  private readonly answers = inject(BookingAnswers);
  private readonly snackBar = inject(SnackBarService);

  /** Returns what went wrong, or null when the customer is signed in. */
  async createAccount(contact: ContactDetails): Promise<StepError | null> {
    const failure = await this.openAccount(contact);
    // Awaited, so that pausing is over before the caller learns of the failure and can start
    // another attempt.
    if (failure) await this.accountSetup.pause();
    return failure;
  }

  private async openAccount(contact: ContactDetails): Promise<StepError | null> {
    // Has to come before the first await, or a sign-in during the requests below would go
    // unnoticed.
    const sessionUntouched = this.authService.watchSession();
    // These values describe the state before this attempt. On a first attempt mayExist is
    // therefore still false further down, even though the account has been made by then.
    const { password, isMade, mayExist } = this.accountSetup.begin(contact.email, true);
    // Each part gives false if it is skipped, null if it passed, or an error, which stops the
    // chain. The check is skipped once an earlier attempt may have created the account, since it
    // could find the customer's own account and refuse it. Example: after a failed sign-in isMade
    // is true, so a retry goes straight to the sign-in.
    const failure =
      (!(password && mayExist) && (await this.checkAccountExists(contact))) ||
      (!isMade && (await this.createUser(contact)));
    if (failure) return failure;
    // Set before the sign-in, so it stays true even if one of the steps below fails.
    this.answers.isNewUser.set(true);
    // If somebody has signed in elsewhere in the meantime, that session is kept.
    if (!sessionUntouched()) return genericError;
    const outcome = await this.accountSetup.signIn(contact, 'dynamic-flow');
    if (outcome.is !== 'done') return genericError;
    // Only a retry can have corrections: the account may hold the details of the earlier attempt,
    // while a first attempt has just sent the current ones. They are saved only while the session
    // is still that of the new account.
    if (mayExist && this.accountSetup.isOpen()) await this.saveCorrections(contact);
    // If another tab has signed in somebody else by now, that account must not get the visitor's card.
    return this.accountSetup.isOpen() ? null : genericError;
  }

  /** The booking goes on even if this fails. */
  private async saveCorrections({ accountName, phone, company }: ContactDetails): Promise<void> {
    // The email is left out, because another address starts a new account instead of changing this
    // one.
    const outcome = await this.accountSetup.saveCorrections({
      ...splitFullName(accountName),
      phone: phone?.nationalNumber,
      countryCode: phone?.countryCode,
      phoneE164: phone?.e164Number,
      company,
    });
    if (outcome.is !== 'done') this.snackBar.show(NOT_CORRECTED, 10);
  }

  private async checkAccountExists({ email }: ContactDetails): Promise<StepError | null> {
    const reply = await answerOf(this.userService.checkAccountExists({ email }, 'app-create-account'));
    // Without a usable answer it is unknown whether the address is taken, so nothing may be
    // created.
    if (!reply) return genericError;
    return reply.userExists ? { message: ACCOUNT_EXISTS_MESSAGE } : null;
  }

  private async createUser(contact: ContactDetails): Promise<StepError | null> {
    // A new password is generated only if no earlier attempt has left one. The account must be
    // created with the same password that the sign-up used, or the later sign-in would not match.
    const { ssoId, password = generatePassword() } = this.accountSetup.account;
    const { accountName, email, phone, externalId } = contact;
    const user = { e164Number: phone?.e164Number ?? null };
    // Has no password, because the same object goes to the error tracking. The password is added
    // only for the sign-up call.
    const form = { ...splitFullName(accountName), email, user, ...(externalId && { externalId }) };
    // Nobody may know the password any more, but the account can still become this customer's.
    const identity = ssoId ? done({ ssoId }) : await this.accountSetup.signUp({ ...form, password });
    // Only the outcome 'failed' is tracked. Others that are not 'done' end the attempt with just
    // their message.
    if (identity.is === 'failed') this.trackRefusal(identity.message, form);
    if (identity.is !== 'done') return { message: identity.message };

    const outcome = await this.accountSetup.create(this.customer(contact, password, identity.answer.ssoId));
    if (outcome.is === 'done') return null;
    // Only an invalid value shows the backend's own message. Codes without a case get the general
    // error.
    switch (outcome.code) {
      case RESPONSE_CODE.INVALID_VALUE:
        return { header: 'Oops!', message: outcome.message };
      case RESPONSE_CODE.ACCOUNT_EXISTS:
        return accountExists;
      default:
        return genericError;
    }
  }

  /** Builds the record of the new customer for the backend, with what the visitor has chosen so far. */
  private customer(contact: ContactDetails, password: string, ssoId: string) {
    // The defaults replace undefined only, so a prospect without an id is sent as 0.
    const { prospectId = 0, fleet = null, partnerId = null } = this.userService.user();
    const { location, vehicle } = this.cart.jobRequest();
    const { klaviyoEmailNotificationEnabled, klaviyoSmsNotificationEnabled } = contact;
    // Turns an empty id into undefined. It is also set after the contact is spread below, so that
    // the empty one doesn't come back.
    const externalId = contact.externalId || undefined;
    // Inside user, the order counts: the fields after the spread contact replace its own. The
    // phone number and the country code each fall back on those of the booked location, so a
    // contact without a phone gets the location's number.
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

  private trackRefusal(message: string | undefined, form: object): void {
    // Here location is the browser's, not the one in the cart. As the base it allows a relative
    // endpoint, for which the host is that of the page.
    const { host: path } = new URL(this.identityService.endpoint, location.href);
    const request = { path, eventType: USER_EVENT_TYPE.CREATE_ACCOUNT };
    this.eventTrackingService.trackErrorEvent(COMPONENT, message || 'error', request, form, 401);
  }
}
