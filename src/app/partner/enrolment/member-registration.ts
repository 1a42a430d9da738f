/*
 * Gets a new member an account id and a token, and opens the progress in `NewMember` with them. It
 * first saves the visitor as a prospect and then creates the account from that. If this gives no
 * account, it tries to authenticate with the entered address and password, since an earlier
 * attempt may have created one. Either way the token is handed to `EnrolmentRequests` before the
 * account is used.
 */
import { inject, Service } from '@angular/core';
import { Angulartics2 } from 'angulartics2';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { codeOf, Outcome } from '../../core/requests/outcome';
import { AuthService } from '../../core/session/auth.service';
import { UrlParamsService } from '../../core/tracking/url-params.service';
import { AccountSetup } from '../../core/user/account-setup';
import { refusedByBackend, SignupStopped } from '../../shared/errors/signup-stopped';
import { splitFullName } from '../../shared/forms/name-rule';
import { PartnerSignup } from '../signup/partner-signup';
import type { Person } from './enrolment-data';
import { EnrolmentExchange } from './enrolment-exchange';
import { EnrolmentRequests } from './enrolment-requests';
import { NewMember } from './new-member';

const { ACCOUNT_EXISTS, SUCCESS } = RESPONSE_CODE;

interface Account {
  readonly userId: number;
  readonly token: string;
}

/** Creates the account of a new member, without signing in to it. */
@Service({ autoProvided: false })
export class MemberRegistration {
  private readonly requests = inject(EnrolmentRequests);
  private readonly exchange = inject(EnrolmentExchange);
  private readonly member = inject(NewMember);
  private readonly accountSetup = inject(AccountSetup);
  private readonly authService = inject(AuthService);
  private readonly urlParamsService = inject(UrlParamsService);
  private readonly analytics = inject(Angulartics2);
  private readonly log = inject(PartnerSignup).programme.log;

  /** Returns the account's id. Fails with `SignupStopped`. */
  async create(person: Person, zip: string): Promise<number> {
    // Comes first, because the prospect id and `mayExist` are read from this setup further down.
    this.accountSetup.begin(person.email);
    const { nationalNumber: phone, countryCode } = person.phone ?? {};
    const user = { phone, countryCode };
    const outcome = await this.open(person, user, zip);
    // Null also when the outcome is done but has no answer. `find` then has to supply the id and
    // the token.
    const made = outcome.is === 'done' ? outcome.answer : null;
    const { userId, token } = made ?? (await this.find(person, outcome));
    this.requests.token = token;
    // An account made just now is empty and needs no reading. One that was found may already hold
    // cards, cars, places or a membership, which the enrolment must not add again.
    const account = made ? {} : await this.exchange.readAccount(userId);
    if (!account) throw new SignupStopped({});
    // Replaces the whole progress, so marks such as `isUnclear` or `hasCard` from another account
    // don't carry over.
    this.member.open({ userId, email: person.email, account });
    this.urlParamsService.clearTrackingParams();

    const { prospectId } = this.accountSetup.account;
    // An earlier attempt has created the account, so this is no new registration.
    if (!prospectId) return userId;
    this.exchange.track('success', this.requests.createUser, { user, prospectId }, this.log.created);
    this.analytics.eventTrack.next({ action: 'CompleteRegistration' });
    return userId;
  }

  private async open(
    { name, email, password }: Person,
    user: object,
    zip: string,
  ): Promise<Outcome<Account | null>> {
    this.exchange.checkPresence();
    const visitor = { ...splitFullName(name), email, zip };
    const prospect = await this.accountSetup.saveProspect(visitor, this.log.component, this.requests);
    // Handed back instead of thrown, so that `create` can still look for an existing account.
    if (prospect.is !== 'done') return prospect;

    // Checked again, since the visitor may have left while the prospect was being saved.
    this.exchange.checkPresence();
    // The password is left out here and added only for the request, because this record also goes
    // to the tracking.
    const record = { user, prospectId: prospect.answer.prospectId };
    const outcome = await this.accountSetup.create({ ...record, password }, this.requests);
    if (outcome.is !== 'done') this.exchange.track('error', this.requests.createUser, record);
    return outcome;
  }

  /**
   * Finds the account that an earlier attempt has created before its reply was lost or the page was reloaded. A visitor
   * who enters its password continues with it.
   */
  private async find(
    { email: username, password }: Person,
    outcome: Outcome<Account | null>,
  ): Promise<Account> {
    const code = codeOf(outcome);
    // A failure is final only if the setup doesn't say that an account may exist. With an unknown
    // outcome, or with `ACCOUNT_EXISTS`, the password is tried.
    const isRefused = outcome.is === 'failed' && !this.accountSetup.account.mayExist;
    if (isRefused && code !== ACCOUNT_EXISTS) throw refusedByBackend(code);
    const credentials = { username, password };
    const { responseCode, token } = await this.exchange.ask(this.requests.authenticate(credentials));
    const userId = token && this.authService.getUserIdFromToken(token);
    if (responseCode === SUCCESS && userId) return { userId, token };
    // If the sign-in is answered but refused, the error names the code of the registration and not
    // that of the sign-in. Without a response code there, that code isn't passed on.
    throw refusedByBackend(responseCode && code);
  }
}
