import { inject, Service, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE, UserEventType } from '../../core/constants/user-event-type';
import { JobService } from '../../core/jobs/job.service';
import type { ServiceItem } from '../../core/records/service-item';
import type { UserData } from '../../core/records/user-data';
import type { Vehicle } from '../../core/records/vehicle';
import { answerOf, replyOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { LatestQuestion } from '../../core/utilities/latest-question';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { splitFullName } from '../../shared/forms/name-rule';
import type { PhoneData } from '../../shared/phone-number/phone-number';
import { JobRequestService } from '../cart/job-request.service';

const COMPONENT = 'out-of-service-area-quote';

interface Recipient {
  readonly email: string;
  readonly phone: PhoneData | null;
  readonly name: string;
}

const unexpected: ErrorRecord = {
  header: 'Unexpected Error',
  message: 'There was an unexpected error while sending your quote. Please try again later.',
};

const emailInUse: ErrorRecord = {
  header: 'Email in use',
  message:
    'This email is already in use, please activate your account and login to receive more estimates via email',
};

/** Lets the backend send an estimate by e-mail. A visitor gets an account for this, which has no other use. */
@Service()
export class EstimateService {
  private readonly userService = inject(UserService);
  private readonly authService = inject(AuthService);
  private readonly jobService = inject(JobService);
  private readonly cart = inject(JobRequestService);
  private readonly eventTrackingService = inject(EventTrackingService);

  /** The last account that was created. Further attempts use it, since an e-mail address gets only one. */
  private account: { readonly email: string; readonly token: string } | null = null;
  /** The visitor who is signed in to this account. The account's own record doesn't contain the visitor's prospect. */
  private visitor: UserData | null = null;
  private isAccountOpen = () => false;
  private readonly question = new LatestQuestion();

  /** Why the last estimate was not sent. */
  readonly error = signal<ErrorRecord | null>(null);

  /** Returns whether the e-mail has been sent. A visitor stays signed in to the account until `leave` is called. */
  async send(recipient: Recipient, vehicle: Vehicle, service?: ServiceItem): Promise<boolean> {
    this.error.set(null);
    // The backend writes to the address of the account that is open.
    if (this.account?.email !== recipient.email || !this.isAccountOpen()) this.leave();
    const isWanted = this.question.ask();
    const isNew = !this.authService.loggedIn();
    if (isNew && !(await this.openAccount(recipient, vehicle, isWanted))) {
      this.error.update((error) => (isWanted() ? (error ?? unexpected) : null));
      return false;
    }

    const { prospectId } = this.visitor ?? this.userService.user();
    const { id: userId } = this.userService.user();
    const reply = await replyOf(
      this.jobService.addEstimate({
        estimate: {
          ...(prospectId ? { prospectId } : { userId }),
          services: [service ?? null],
          vehicleId: vehicle.id,
        },
      }),
    );
    const { OOA_USER_SIGNED_UP, ADD_ESTIMATE_ERROR_NEW_OOA_USER, ADD_ESTIMATE_ERROR_EXISTING_OOA_USER } =
      USER_EVENT_TYPE;
    if (reply.responseCode === RESPONSE_CODE.SUCCESS) {
      const { email } = recipient;
      if (isNew) this.track(OOA_USER_SIGNED_UP, 'success', 'new ooa user', { email }, ` email: ${email}`);
      return true;
    }
    const [eventType, action] = isNew
      ? ([ADD_ESTIMATE_ERROR_NEW_OOA_USER, 'new ooa user'] as const)
      : ([ADD_ESTIMATE_ERROR_EXISTING_OOA_USER, 'add estimate existing ooa user'] as const);
    this.track(eventType, 'error', action, { responseMessage: reply.message });
    this.error.set(unexpected);
    return false;
  }

  /** Signs the visitor out of the account, which only served to send the e-mail. The visitor continues as before. */
  leave(): void {
    const { visitor } = this;
    // An account that is still being created is not opened any more.
    this.question.ask();
    this.visitor = null;
    this.error.set(null);
    if (!visitor || !this.isAccountOpen()) return;
    const { vehicle } = this.cart.jobRequest();
    const services = this.cart.checkedServices();
    this.userService.logout();
    const { zip, state, market, prospectId } = visitor;
    this.userService.updateUserData({ zip, state, market, prospectId });
    // The end of the session has emptied the cart, but its contents belong to the visitor.
    this.cart.setVehicle(vehicle);
    for (const service of services) void this.cart.addService(service);
  }

  private async openAccount(
    recipient: Recipient,
    vehicle: Vehicle,
    isWanted: () => boolean,
  ): Promise<boolean> {
    const isStillVisitor = this.authService.watchSession();
    const visitor = this.userService.user();
    const known = this.account?.email === recipient.email ? this.account : null;
    const token = known?.token ?? (await this.createAccount(recipient, vehicle));
    if (!token) return false;
    this.account = { email: recipient.email, token };
    // Whoever has signed in in another tab since stays signed in.
    if (!isWanted() || !isStillVisitor()) return false;
    await this.authService.replaceCurrentToken(token);
    this.visitor = visitor;
    this.isAccountOpen = this.authService.watchSession();
    if (!isWanted()) {
      this.leave();
      return false;
    }
    const user = await firstValueFrom(this.userService.getUser()).catch(() => null);
    if (!known && user?.id && vehicle.id)
      await answerOf(this.userService.addVehicle({ ...vehicle, userId: user.id }, COMPONENT));
    return this.isAccountOpen();
  }

  /** Returns the token of the new account, or null. */
  private async createAccount({ email, phone, name }: Recipient, vehicle: Vehicle): Promise<string | null> {
    const { prospectId } = this.userService.user();
    const { nationalNumber, countryCode } = phone ?? {};
    const reply = await replyOf(
      this.userService.createUser({
        user: { email, ...splitFullName(name), phone: nationalNumber, countryCode },
        temporary: true,
        prospectId,
        emailOnly: true,
        suppressWelcome: true,
        ...(vehicle.id && { vehicleId: vehicle.id }),
      }),
    );
    const { responseCode, token, message } = reply;
    if (responseCode !== RESPONSE_CODE.SUCCESS || !token) {
      const { OOA_USER_SIGNUP_WITH_EXISTING_EMAIL, ADD_ESTIMATE_ERROR_NEW_OOA_USER } = USER_EVENT_TYPE;
      const error = `email in use ${email}`;
      this.track(OOA_USER_SIGNUP_WITH_EXISTING_EMAIL, 'error', 'create new ooa user', { error });
      this.track(ADD_ESTIMATE_ERROR_NEW_OOA_USER, 'error', 'new ooa user', { error: message });
      this.error.set(responseCode === RESPONSE_CODE.ACCOUNT_EXISTS ? emailInUse : unexpected);
      return null;
    }
    // The visitor has asked for no other e-mails.
    void answerOf(this.userService.unsubscribe({ email }));
    return token;
  }

  track(
    { value: type, label }: UserEventType,
    category: string,
    action: string,
    properties: object,
    suffix = '',
  ): void {
    const internal = { action, properties };
    this.eventTrackingService.trackEvent({
      category,
      type,
      name: label + suffix,
      component: COMPONENT,
      internal,
    });
  }
}
