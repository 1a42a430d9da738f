import { DestroyRef, inject, Service } from '@angular/core';
import { Angulartics2 } from 'angulartics2';
import type { Observable } from 'rxjs';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import type { Location } from '../../core/records/location';
import type { UserData } from '../../core/records/user-data';
import type { Vehicle } from '../../core/records/vehicle';
import type { ApiResponse, Reply } from '../../core/requests/api-response';
import { isDone, replyOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import type { LoginCredentials } from '../../core/session/sign-in-result';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { pageEvent } from '../../core/tracking/page-event';
import { UrlParamsService } from '../../core/tracking/url-params.service';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { refusedByBackend, SignupStopped } from '../../shared/errors/signup-stopped';
import { splitFullName } from '../../shared/forms/name-rule';
import { openConfirmAddressModal } from '../../shared/location/confirm-address-modal.component';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import type { EnrollRequest, MembershipSummary } from '../membership/membership';
import { takesCard } from '../membership/membership-summary';
import type { PartnerSignup } from '../signup/partner-signup';
import type { EnrolmentData, Person, ServicePlace } from './enrolment-data';
import { EnrolmentCard } from './enrolment-card';
import { EnrolmentRequests } from './enrolment-requests';
import { NewMember } from './new-member';

interface Account {
  readonly userId: number;
  readonly token: string;
}

type AddedPlace = Partial<Reply<{ locationId?: number }>>;

const { SUCCESS, PARTIAL_SUCCESS, INVALID_ADDRESS, NOT_IN_SERVICE_AREA } = RESPONSE_CODE;

const refusedCards: readonly (number | undefined)[] = [
  RESPONSE_CODE.PAYMENTERROR_CREATEUSER,
  RESPONSE_CODE.PAYMENTERROR_ADDMETHOD,
  RESPONSE_CODE.PAYMENTERROR_ADDMETHOD_NUM,
];
const cardProblem = (what: string): ErrorRecord => ({
  message: `We weren't able to ${what} your credit card. Please check your credit card information and try again.`,
  component: 'card',
});

const unknownAddress: ErrorRecord = {
  message:
    'We cannot validate this address.<br><br>Our technician may have difficulties finding your car.<br><br>' +
    'Please verify that it is correct!',
};
const wrongAddress: ErrorRecord = {
  message: "Your address doesn't seem valid. Please check your address to make sure it's correct.",
  component: 'place',
};

/** Makes a visitor a member, one step after the other. What was done stays done: the next attempt goes on there. */
@Service({ autoProvided: false })
export class EnrolmentService {
  private readonly requests = inject(EnrolmentRequests);
  private readonly member = inject(NewMember);
  private readonly card = inject(EnrolmentCard);
  private readonly authService = inject(AuthService);
  private readonly urlParamsService = inject(UrlParamsService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly analytics = inject(Angulartics2);
  private readonly modal = inject(VidadiModalService);
  private readonly destroyRef = inject(DestroyRef);

  private signup!: PartnerSignup;

  /** Fails with `SignupStopped`. */
  async enroll(signup: PartnerSignup, offer: MembershipSummary, vehicle: Vehicle, data: EnrolmentData) {
    this.signup = signup;
    const needsCard = takesCard(offer) && !this.member.progress().paymentMethodId;
    const nonce = needsCard ? await this.card.tokenize() : null;
    const userId = this.member.progress().userId ?? (await this.createAccount(data));
    if (nonce) await this.savePayment(userId, nonce, data.cardholderName);
    const vehicleId = await this.saveVehicle(userId, vehicle);
    const locationId = await this.savePlace(userId, data.place);
    await this.join(offer, userId, vehicleId, locationId);
  }

  private async createAccount({ person, place }: EnrolmentData): Promise<number> {
    const { unanswered } = this.member.progress();
    const { nationalNumber: phone, countryCode } = person.phone ?? {};
    const user = { phone, countryCode };
    const earlier = unanswered?.username === person.email ? await this.findAccount(unanswered) : null;
    const { userId, token } = earlier ?? (await this.sendAccount(person, user, place.zip));

    this.requests.token = token;
    this.member.keep({ userId, email: person.email, unanswered: undefined });
    this.urlParamsService.clearTrackingParams();
    this.track('success', '/user/createuser', { user }, this.signup.programme.log.created);
    this.analytics.eventTrack.next({ action: 'CompleteRegistration' });
    return userId;
  }

  private async sendAccount(person: Person, user: object, zip: string): Promise<Account> {
    const prospectId = await this.createProspect(person, zip);
    const { email: username, password } = person;
    const reply = await this.ask(this.requests.createUser({ user, prospectId, password }));
    const { responseCode, userId, token = '' } = reply;
    if (responseCode === SUCCESS && userId) return { userId, token };

    this.track('error', '/user/createuser', { user, prospectId });
    if (responseCode) throw refusedByBackend(reply);
    const unanswered = { username, password };
    this.member.keep({ unanswered });
    const account = await this.findAccount(unanswered);
    if (!account) throw new SignupStopped({});
    return account;
  }

  /** Whether an account was made although no answer came: then its owner can sign in. */
  private async findAccount(credentials: LoginCredentials): Promise<Account | null> {
    const { responseCode, token } = await this.ask(this.requests.authenticate(credentials));
    const userId = token && this.authService.getUserIdFromToken(token);
    if (responseCode === SUCCESS && userId) return { userId, token };
    // Nobody knows yet.
    if (!responseCode) throw new SignupStopped({});
    this.member.keep({ unanswered: undefined });
    return null;
  }

  private async createProspect({ name, email }: Person, zip: string): Promise<number> {
    const prospect = this.urlParamsService.addTrackingParams({
      ...splitFullName(name),
      email,
      zip,
      device: 'webapp',
    });
    const reply = await this.ask(this.requests.newProspect({ ...prospect }, this.component));
    if (!isDone(reply) || !reply.prospectId) throw refusedByBackend(reply);
    return reply.prospectId;
  }

  private async savePayment(userId: number, nonce: string, cardholder: string): Promise<void> {
    const card = { userId, nonce, description: '', cardholder };
    const { responseCode, paymentMethodId } = await this.once(
      this.requests.addPaymentMethod(card, this.component),
      'paymentMethodId',
      ({ paymentMethods }) => paymentMethods?.at(-1)?.id,
    );
    if (responseCode === SUCCESS && paymentMethodId) return this.member.keep({ paymentMethodId });
    this.track('error', '/transaction/addpaymentmethod', card);
    if (!responseCode) throw new SignupStopped({});
    if (!refusedCards.includes(responseCode)) throw new SignupStopped(cardProblem('add'));
    // The gateway wants fields of their own for the next card.
    await this.card.prepare();
    throw new SignupStopped(cardProblem('verify'));
  }

  private async saveVehicle(userId: number, sent: Vehicle): Promise<number> {
    const { vehicle: saved } = this.member.progress();
    if (saved && isSame(saved.sent, sent)) return saved.id;
    const vehicle = { ...sent, userId };
    const { responseCode, vehicleId } = await this.once(
      this.requests.addVehicle(vehicle, this.component),
      'vehicleId',
      ({ vehicles }) => newest(vehicles, sent, ['year', 'make', 'model'], saved?.id),
    );
    if (responseCode !== SUCCESS || !vehicleId) throw this.failed('/user/addvehicle', vehicle);
    this.member.keep({ vehicle: { id: vehicleId, sent } });
    return vehicleId;
  }

  private async savePlace(userId: number, sent: ServicePlace): Promise<number> {
    const { place: saved } = this.member.progress();
    if (saved && isSame(saved.sent, sent)) return saved.id;
    const place = { ...sent, userId };
    const check = await this.ask(this.requests.validateLocation(place, this.component));
    if (isOutside(check)) throw notServed();
    const isChecked = check.responseCode === SUCCESS;
    if (!isChecked && check.responseCode !== INVALID_ADDRESS)
      throw this.failed('/user/validatelocation', place);

    const added = isChecked ? await this.addPlace(place) : { responseCode: INVALID_ADDRESS };
    const reply = added.responseCode === INVALID_ADDRESS ? await this.addConfirmed(place) : added;
    if (isOutside(reply)) throw notServed();
    const { responseCode, locationId } = reply;
    if (responseCode !== SUCCESS || !locationId)
      throw this.failed('/user/addlocation', place, responseCode ? wrongAddress : {});
    this.member.keep({ place: { id: locationId, sent } });
    return locationId;
  }

  /** The backend knows no such address, but the visitor may know better. */
  private async addConfirmed(place: Location): Promise<AddedPlace> {
    this.track('error', '/user/addlocation', place);
    const isConfirmed = await openConfirmAddressModal(this.modal, unknownAddress, 'Update Address');
    if (!isConfirmed) throw new SignupStopped(null);
    return this.addPlace({ ...place, override: true });
  }

  private addPlace(place: Location): Promise<AddedPlace> {
    const known = this.member.progress().place?.id;
    return this.once(this.requests.addLocation(place), 'locationId', ({ locations }) =>
      newest(locations, place, ['address', 'zip'], known),
    );
  }

  private async join(
    { membershipCode, pricingPlanId }: MembershipSummary,
    userId: number,
    vehicleId: number,
    locationId: number,
  ): Promise<void> {
    const { programme, choice } = this.signup;
    const { brokerId, agentId } = choice();
    const request: EnrollRequest = {
      userId,
      membershipCode,
      brokerId,
      locationId,
      vehicles: [vehicleId],
      ...(programme.isPrepaid && { prePaid: true }),
      ...(pricingPlanId && { pricingPlanId }),
      ...(agentId && { agentId }),
    };
    const { responseCode } = await this.once(
      this.requests.enroll(request),
      'memberId',
      ({ memberId }) => memberId,
    );
    if (responseCode !== SUCCESS) throw this.failed('/user/enrollmember', request);
  }

  /**
   * Sends what must not be done twice. When the answer gets lost, the account itself tells whether it was done: `find`
   * answers the id there that the reply would have had under `name`.
   */
  private async once<Answer extends ApiResponse>(
    request: Observable<Answer>,
    name: string,
    find: (account: UserData) => number | undefined,
  ): Promise<Partial<Answer>> {
    const lookFor = async () => {
      const id = find(await this.readAccount());
      return id ? ({ responseCode: SUCCESS, [name]: id } as unknown as Answer) : null;
    };
    const earlier = this.member.progress().isUncertain ? await lookFor() : null;
    if (earlier) return earlier;
    const reply = await this.ask(request);
    if (reply.responseCode) return reply;
    this.member.keep({ isUncertain: true });
    return (await lookFor()) ?? {};
  }

  private async readAccount(): Promise<UserData> {
    const { userId = 0 } = this.member.progress();
    const { user } = await this.ask(this.requests.getAccount({ userId }));
    // Nobody knows yet, so it isn't sent again either.
    if (!user) throw new SignupStopped({});
    this.member.keep({ isUncertain: false });
    return user;
  }

  /** Whoever has left the page, or signed in elsewhere, is taken no further. */
  private ask<Reply extends ApiResponse>(request: Observable<Reply>): Promise<Partial<Reply>> {
    if (this.destroyRef.destroyed || this.authService.loggedIn()) throw new SignupStopped({});
    return replyOf(request);
  }

  private get component(): string {
    return this.signup.programme.log.component;
  }

  private failed(path: string, sent: object, reason: ErrorRecord = {}): SignupStopped {
    this.track('error', path, sent);
    return new SignupStopped(reason);
  }

  private track(
    label: string,
    path: string,
    sent: object,
    category = this.signup.programme.log.signup,
  ): void {
    this.eventTrackingService.trackEvent(pageEvent(USER_EVENT_TYPE.SUBMIT, category, label, path, sent));
  }
}

const isSame = (one: object, other: object) => JSON.stringify(one) === JSON.stringify(other);

const isOutside = ({ responseCode }: Partial<ApiResponse>) =>
  responseCode === PARTIAL_SUCCESS || responseCode === NOT_IN_SERVICE_AREA;

const notServed = () => new SignupStopped({ responseCode: NOT_IN_SERVICE_AREA });

/** The id of the record that was sent, if it is there; not that of one that was kept before. */
function newest<T extends { readonly id?: number }>(
  records: readonly T[] = [],
  sent: T,
  fields: readonly (keyof T)[],
  known?: number,
): number | undefined {
  const isSent = (record: T) => fields.every((field) => String(record[field]) === String(sent[field]));
  return records.findLast((record) => record.id !== known && isSent(record))?.id;
}
