import { inject, Service } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import type { Location } from '../../core/records/location';
import type { PaymentMethod } from '../../core/records/payment-method';
import type { Vehicle } from '../../core/records/vehicle';
import type { ApiResponse, Reply } from '../../core/requests/api-response';
import { isSameCar } from '../../core/user/vehicle-errands';
import type { CardToken } from '../../platform/card-gateway/card-gateway';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { SignupStopped } from '../../shared/errors/signup-stopped';
import { openConfirmAddressModal } from '../../shared/location/confirm-address-modal.component';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { isCardRefusal } from '../../shared/payment/new-card';
import type { EnrollRequest, MembershipSummary } from '../membership/membership';
import { takesCard } from '../membership/membership-summary';
import { MembershipService } from '../membership/membership.service';
import { PartnerSignup } from '../signup/partner-signup';
import { AccountCreation } from './account-creation';
import { EnrolmentCard } from './enrolment-card';
import type { EnrolmentData, ServicePlace } from './enrolment-data';
import { EnrolmentExchange } from './enrolment-exchange';
import { EnrolmentRequests } from './enrolment-requests';
import { MemberErrands } from './member-errands';
import { NewMember } from './new-member';

type AddedPlace = Partial<Reply<{ locationId?: number }>>;

const { SUCCESS, PARTIAL_SUCCESS, INVALID_ADDRESS, NOT_IN_SERVICE_AREA } = RESPONSE_CODE;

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
  private readonly exchange = inject(EnrolmentExchange);
  private readonly errands = inject(MemberErrands);
  private readonly membershipService = inject(MembershipService);
  private readonly accountCreation = inject(AccountCreation);
  private readonly card = inject(EnrolmentCard);
  private readonly member = inject(NewMember);
  private readonly signup = inject(PartnerSignup);
  private readonly modal = inject(VidadiModalService);
  private readonly component = this.signup.programme.log.component;

  /** Answers whether the account has this membership then, and not another one. Fails with `SignupStopped`. */
  async enroll(offer: MembershipSummary, vehicle: Vehicle, data: EnrolmentData): Promise<boolean> {
    const needsCard = takesCard(offer) && !this.member.progress().hasCard;
    const card = needsCard ? await this.card.tokenize() : null;
    return this.member.inTurn(() => this.goOn(offer, vehicle, data, card));
  }

  /** What the membership is called that the account has. */
  async membershipName(): Promise<string | undefined> {
    const { memberId, membershipCode } =
      (await this.exchange.readAccount()) ?? this.member.progress().account;
    const request = this.membershipService.getMembership({ memberId, membershipCode });
    return (await this.exchange.ask(request)).membership?.name;
  }

  private async goOn(
    offer: MembershipSummary,
    vehicle: Vehicle,
    { person, place, cardholderName }: EnrolmentData,
    card: CardToken | null,
  ): Promise<boolean> {
    const userId = this.member.progress().userId ?? (await this.accountCreation.create(person, place.zip));
    if (!this.member.progress().account.membershipCode) {
      if (card && !this.member.progress().hasCard) await this.saveCard(userId, card, cardholderName);
      const vehicleId = await this.saveVehicle(userId, vehicle);
      const locationId = await this.savePlace(userId, place);
      await this.join(offer, { userId, vehicles: [vehicleId], locationId });
    }
    return this.member.progress().account.membershipCode === offer.membershipCode;
  }

  private async saveCard(userId: number, card: CardToken, cardholder: string): Promise<void> {
    const { paymentMethods = [] } = this.member.progress().account;
    if (!paymentMethods.some((one) => isSameCard(one, card))) {
      const request = { userId, nonce: card.nonce, description: '', cardholder };
      const { responseCode } = await this.errands.addCard(request, card);
      if (responseCode !== SUCCESS) throw await this.cardFailed(request, responseCode);
    }
    this.member.keep({ hasCard: true });
  }

  private async cardFailed(request: object, responseCode?: number): Promise<SignupStopped> {
    const isRefused = isCardRefusal(responseCode);
    // The gateway wants fields of their own for the next card.
    if (isRefused) await this.card.prepare();
    const problem = cardProblem(isRefused ? 'verify' : 'add');
    return this.exchange.failed(this.requests.addPaymentMethod, request, responseCode ? problem : {});
  }

  private async saveVehicle(userId: number, entered: Vehicle): Promise<number> {
    const { vehicles = [] } = this.member.progress().account;
    const saved = vehicles.findLast((one) => isAsEntered(one, entered));
    if (saved?.id) return saved.id;
    const vehicle = { ...entered, userId };
    const { responseCode, vehicleId } = await this.errands.addVehicle(vehicle);
    if (responseCode !== SUCCESS || !vehicleId) throw this.exchange.failed(this.requests.addVehicle, vehicle);
    this.member.hold({ vehicles: [...vehicles, { ...vehicle, id: vehicleId }] });
    return vehicleId;
  }

  private async savePlace(userId: number, entered: ServicePlace): Promise<number> {
    const { locations = [] } = this.member.progress().account;
    const saved = locations.findLast((one) => isSamePlace(one, entered));
    if (saved?.id) return saved.id;
    const place = { ...entered, userId };
    const check = await this.exchange.ask(this.requests.validateLocation(place, this.component));
    if (isOutside(check)) throw notServed();
    const isChecked = check.responseCode === SUCCESS;
    if (!isChecked && check.responseCode !== INVALID_ADDRESS)
      throw this.exchange.failed(this.requests.validateLocation, place);

    const added = isChecked ? await this.errands.addPlace(place) : { responseCode: INVALID_ADDRESS };
    const reply = added.responseCode === INVALID_ADDRESS ? await this.addConfirmed(place) : added;
    if (isOutside(reply)) throw notServed();
    const { responseCode, locationId } = reply;
    if (responseCode !== SUCCESS || !locationId)
      throw this.exchange.failed(this.requests.addLocation, place, responseCode ? wrongAddress : {});
    this.member.hold({ locations: [...locations, { ...place, id: locationId }] });
    return locationId;
  }

  /** The backend knows no such address, but the visitor may know better. */
  private async addConfirmed(place: Location): Promise<AddedPlace> {
    this.exchange.track('error', this.requests.addLocation, place);
    const isConfirmed = await openConfirmAddressModal(this.modal, {
      warning: unknownAddress,
      statement: this.signup.programme.addressStatement,
      backText: 'Update Address',
      alwaysEnabled: true,
    });
    if (!isConfirmed) throw new SignupStopped(null);
    return this.errands.addPlace({ ...place, override: true });
  }

  private async join(
    { membershipCode, pricingPlanId }: MembershipSummary,
    account: Pick<EnrollRequest, 'userId' | 'vehicles' | 'locationId'>,
  ): Promise<void> {
    const { brokerId, agentId } = this.signup.choice();
    const request: EnrollRequest = {
      ...account,
      membershipCode,
      brokerId,
      ...(this.signup.programme.isPrepaid && { prePaid: true }),
      ...(pricingPlanId && { pricingPlanId }),
      ...(agentId && { agentId }),
    };
    const reply = await this.errands.enroll(request);
    if (reply.responseCode !== SUCCESS) throw this.exchange.failed(this.requests.enroll, request);
    this.member.hold({ membershipCode: reply.membershipCode });
  }
}

const isAsEntered = (one: Vehicle, entered: Vehicle) =>
  isSameCar(one, entered) &&
  (['trim', 'engine'] as const).every((field) => !entered[field] || one[field] === entered[field]);

const isSamePlace = (one: Location, entered: ServicePlace) =>
  (['label', 'address', 'city', 'state', 'zip'] as const).every((field) => one[field] === entered[field]);

/** A renewed card may keep its number. */
const isSameCard = ({ last4, expMonth, expYear }: PaymentMethod, card: CardToken) =>
  last4 === card.last4 &&
  Number(expMonth) === Number(card.expMonth) &&
  Number(expYear) % 100 === Number(card.expYear) % 100;

const isOutside = ({ responseCode }: Partial<ApiResponse>) =>
  responseCode === PARTIAL_SUCCESS || responseCode === NOT_IN_SERVICE_AREA;

const notServed = () => new SignupStopped({ responseCode: NOT_IN_SERVICE_AREA });
