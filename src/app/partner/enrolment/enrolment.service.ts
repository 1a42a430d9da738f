import { inject, Service } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import type { Location } from '../../core/records/location';
import type { Vehicle } from '../../core/records/vehicle';
import type { ApiResponse, Reply } from '../../core/requests/api-response';
import type { CardToken } from '../../platform/card-gateway/card-gateway';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { SignupStopped } from '../../shared/errors/signup-stopped';
import { openConfirmAddressModal } from '../../shared/location/confirm-address-modal.component';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { isCardRefusal } from '../../shared/payment/new-card';
import type { EnrollRequest, MembershipSummary } from '../membership/membership';
import { takesCard } from '../membership/membership-summary';
import { PartnerSignup } from '../signup/partner-signup';
import { AccountCreation } from './account-creation';
import { EnrolmentCard } from './enrolment-card';
import type { EnrolmentData, ServicePlace } from './enrolment-data';
import { EnrolmentExchange } from './enrolment-exchange';
import { EnrolmentRequests } from './enrolment-requests';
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
  private readonly accountCreation = inject(AccountCreation);
  private readonly card = inject(EnrolmentCard);
  private readonly member = inject(NewMember);
  private readonly signup = inject(PartnerSignup);
  private readonly modal = inject(VidadiModalService);
  private readonly component = this.signup.programme.log.component;

  /** Fails with `SignupStopped`. */
  async enroll(offer: MembershipSummary, vehicle: Vehicle, data: EnrolmentData): Promise<void> {
    const needsCard = takesCard(offer) && !this.member.progress().paymentMethodId;
    const card = needsCard ? await this.card.tokenize() : null;
    await this.member.inTurn(() => this.goOn(offer, vehicle, data, card));
  }

  private async goOn(
    offer: MembershipSummary,
    vehicle: Vehicle,
    { person, place, cardholderName }: EnrolmentData,
    card: CardToken | null,
  ): Promise<void> {
    const { isEnrolled, paymentMethodId, ...progress } = this.member.progress();
    if (isEnrolled) return;
    const userId = progress.userId ?? (await this.accountCreation.create(person, place.zip));
    if (card && !paymentMethodId) await this.savePayment(userId, card, cardholderName);
    const vehicleId = await this.saveVehicle(userId, vehicle);
    const locationId = await this.savePlace(userId, place);
    await this.join(offer, { userId, vehicles: [vehicleId], locationId });
  }

  private async savePayment(userId: number, { nonce, last4 }: CardToken, cardholder: string): Promise<void> {
    const card = { userId, nonce, description: '', cardholder };
    const { responseCode, paymentMethodId } = await this.exchange.once(
      this.requests.addPaymentMethod(card, this.component),
      'paymentMethodId',
      ({ paymentMethods }) => paymentMethods?.findLast((one) => one.last4 === last4)?.id,
    );
    if (responseCode === SUCCESS && paymentMethodId) return this.member.keep({ paymentMethodId });
    const isRefused = isCardRefusal(responseCode);
    // The gateway wants fields of their own for the next card.
    if (isRefused) await this.card.prepare();
    const problem = cardProblem(isRefused ? 'verify' : 'add');
    throw this.exchange.failed(this.requests.addPaymentMethod, card, responseCode ? problem : {});
  }

  private async saveVehicle(userId: number, sent: Vehicle): Promise<number> {
    const { vehicle: saved } = this.member.progress();
    if (saved && isSame(saved.sent, sent)) return saved.id;
    const vehicle = { ...sent, userId };
    const { responseCode, vehicleId } = await this.exchange.once(
      this.requests.addVehicle(vehicle, this.component),
      'vehicleId',
      ({ vehicles }) => newest(vehicles, sent, ['year', 'make', 'model'], saved?.id),
    );
    if (responseCode !== SUCCESS || !vehicleId) throw this.exchange.failed(this.requests.addVehicle, vehicle);
    this.member.keep({ vehicle: { id: vehicleId, sent } });
    return vehicleId;
  }

  private async savePlace(userId: number, sent: ServicePlace): Promise<number> {
    const { place: saved } = this.member.progress();
    if (saved && isSame(saved.sent, sent)) return saved.id;
    const place = { ...sent, userId };
    const check = await this.exchange.ask(this.requests.validateLocation(place, this.component));
    if (isOutside(check)) throw notServed();
    const isChecked = check.responseCode === SUCCESS;
    if (!isChecked && check.responseCode !== INVALID_ADDRESS)
      throw this.exchange.failed(this.requests.validateLocation, place);

    const added = isChecked ? await this.addPlace(place) : { responseCode: INVALID_ADDRESS };
    const reply = added.responseCode === INVALID_ADDRESS ? await this.addConfirmed(place) : added;
    if (isOutside(reply)) throw notServed();
    const { responseCode, locationId } = reply;
    if (responseCode !== SUCCESS || !locationId)
      throw this.exchange.failed(this.requests.addLocation, place, responseCode ? wrongAddress : {});
    this.member.keep({ place: { id: locationId, sent } });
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
    return this.addPlace({ ...place, override: true });
  }

  private addPlace(place: Location): Promise<AddedPlace> {
    const known = this.member.progress().place?.id;
    return this.exchange.once(this.requests.addLocation(place), 'locationId', ({ locations }) =>
      newest(locations, place, ['address', 'zip'], known),
    );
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
    const { responseCode } = await this.exchange.once(this.requests.enroll(request), 'memberId', (account) =>
      account.membershipCode === membershipCode ? account.memberId : undefined,
    );
    if (responseCode !== SUCCESS) throw this.exchange.failed(this.requests.enroll, request);
    this.member.keep({ isEnrolled: true });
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
