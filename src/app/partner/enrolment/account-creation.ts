/*
 * Registers a person in two steps, first a prospect and then a user that refers to it, and leaves
 * the resulting token in EnrolmentRequests for later calls. Progress is kept in NewMember, so a
 * repeated attempt can find an account whose creation got no answer. If the backend says that the
 * account exists, the password entered decides whether the enrolment goes on with it.
 */
import { inject, Service } from '@angular/core';
import { Angulartics2 } from 'angulartics2';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import type { UserData } from '../../core/records/user-data';
import { isDone } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import type { LoginCredentials } from '../../core/session/sign-in-result';
import { UrlParamsService } from '../../core/tracking/url-params.service';
import { refusedByBackend, SignupStopped } from '../../shared/errors/signup-stopped';
import { splitFullName } from '../../shared/forms/name-rule';
import { PartnerSignup } from '../signup/partner-signup';
import type { Person } from './enrolment-data';
import { EnrolmentExchange } from './enrolment-exchange';
import { EnrolmentRequests } from './enrolment-requests';
import { NewMember } from './new-member';

interface Account {
  readonly userId: number;
  readonly token: string;
  readonly prospectId?: number;
  /** What it held before, when nobody has registered now. */
  readonly former?: UserData;
}

/** Makes the account of a new member. Nobody is signed in to it by that. */
@Service({ autoProvided: false })
export class AccountCreation {
  private readonly requests = inject(EnrolmentRequests);
  private readonly exchange = inject(EnrolmentExchange);
  private readonly member = inject(NewMember);
  private readonly authService = inject(AuthService);
  private readonly urlParamsService = inject(UrlParamsService);
  private readonly analytics = inject(Angulartics2);
  private readonly log = inject(PartnerSignup).programme.log;

  /** Answers the account's id. Fails with `SignupStopped`. */
  async create(person: Person, zip: string): Promise<number> {
    const { credentials } = this.member.progress();
    const { nationalNumber: phone, countryCode } = person.phone ?? {};
    const user = { phone, countryCode };
    // Credentials are kept only after a createUser request without a response code. With another
    // e-mail address they say nothing about this person, so the lookup is skipped.
    const earlier = credentials?.username === person.email ? await this.find(credentials) : null;
    const { userId, token, prospectId, former } =
      earlier ??
      (await this.send(person, user, zip).catch((refusal: unknown) => this.takeUp(refusal, person)));

    this.requests.token = token;
    this.member.keep({ userId, email: person.email, credentials: undefined, account: former ?? {} });
    this.urlParamsService.clearTrackingParams();
    // Only takeUp sets former. An account found after an unanswered request has none, so it still
    // counts as a new registration in the events below.
    if (former) return userId;
    this.exchange.track('success', this.requests.createUser, { user, prospectId }, this.log.created);
    this.analytics.eventTrack.next({ action: 'CompleteRegistration' });
    return userId;
  }

  private async send(person: Person, user: object, zip: string): Promise<Account> {
    const prospectId = await this.createProspect(person, zip);
    const { email: username, password } = person;
    const reply = await this.exchange.ask(this.requests.createUser({ user, prospectId, password }));
    const { responseCode, userId, token = '' } = reply;
    if (responseCode === RESPONSE_CODE.SUCCESS && userId) return { userId, token, prospectId };

    this.exchange.track('error', this.requests.createUser, { user, prospectId });
    // A response code means that the backend has decided. Without one the account may exist all
    // the same, so the code below looks for it.
    if (responseCode) throw refusedByBackend(reply);
    const credentials = { username, password };
    // Kept before the lookup, because find throws when it gets no answer either. The next create
    // then starts with these credentials instead of registering again.
    this.member.keep({ credentials });
    const account = await this.find(credentials);
    if (!account) throw new SignupStopped({});
    return { ...account, prospectId };
  }

  /** A reload in the middle has left an account behind. Whoever knows its password goes on with it. */
  private async takeUp(refusal: unknown, { email: username, password }: Person): Promise<Account> {
    const isThere =
      refusal instanceof SignupStopped && refusal.reason?.responseCode === RESPONSE_CODE.ACCOUNT_EXISTS;
    const account = isThere ? await this.find({ username, password }) : null;
    // With a wrong password the first refusal goes on, so the visitor learns about the existing
    // account and not about a failed login.
    if (!account) throw refusal;
    // Has to come before readAccount, whose request is to carry this account's token.
    this.requests.token = account.token;
    const former = await this.exchange.readAccount(account.userId);
    if (!former) throw new SignupStopped({});
    return { ...account, former };
  }

  /** Whether an account was made although no answer came: then its owner can sign in. */
  private async find(credentials: LoginCredentials): Promise<Account | null> {
    const { responseCode, token } = await this.exchange.ask(this.requests.authenticate(credentials));
    const userId = token && this.authService.getUserIdFromToken(token);
    if (responseCode === RESPONSE_CODE.SUCCESS && userId) return { userId, token };
    // Nobody knows yet.
    if (!responseCode) throw new SignupStopped({});
    // Any response code settles the question, so the next attempt doesn't ask again. The throw
    // above leaves the credentials in place for another try.
    this.member.keep({ credentials: undefined });
    return null;
  }

  /**
   * Runs before the user is created, since createUser needs the prospect's id. A reply that is
   * done but has no id counts as a refusal.
   */
  private async createProspect({ name, email }: Person, zip: string): Promise<number> {
    const prospect = this.urlParamsService.addTrackingParams({
      ...splitFullName(name),
      email,
      zip,
      device: 'webapp',
    });
    const reply = await this.exchange.ask(this.requests.newProspect({ ...prospect }, this.log.component));
    if (!isDone(reply) || !reply.prospectId) throw refusedByBackend(reply);
    return reply.prospectId;
  }
}
