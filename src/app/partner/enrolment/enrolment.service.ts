/*
 * Takes a visitor through the steps of becoming a member: open the account, save the card, the
 * vehicle and the place, then enrol. Each step first looks in the progress kept by `NewMember` and
 * sends something only if the result isn't there yet. Its own result goes back into that progress,
 * so a step that throws ends the attempt but leaves the earlier ones in place. When a reply was
 * lost, the progress is marked as unclear, and the next attempt reads the account again before it
 * adds anything.
 */
import { inject, Service } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { PAYMENT_TYPE } from '../../core/constants/users';
import type { Location } from '../../core/records/location';
import type { PaymentMethod } from '../../core/records/payment-method';
import { isCarAsEntered } from '../../core/records/same-car';
import { isSamePlace } from '../../core/records/same-place';
import type { Vehicle } from '../../core/records/vehicle';
import type { ApiResponse } from '../../core/requests/api-response';
import { codeOf, failed, Outcome, reasonFor } from '../../core/requests/outcome';
import type { CardToken } from '../../platform/card-gateway/card-gateway';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { SignupStopped } from '../../shared/errors/signup-stopped';
import { openConfirmAddressModal } from '../../shared/location/confirm-address-modal.component';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { isCardRefusal } from '../../shared/payment/new-card';
import type { EnrollRequest, MembershipSummary } from '../membership/membership';
import { priceText, takesCard } from '../membership/membership-summary';
import { MembershipService } from '../membership/membership.service';
import { PartnerSignup } from '../signup/partner-signup';
import { MemberRegistration } from './member-registration';
import { EnrolmentCard } from './enrolment-card';
import type { EnrolmentData, ServicePlace } from './enrolment-data';
import { EnrolmentExchange } from './enrolment-exchange';
import { EnrolmentRequests } from './enrolment-requests';
import { MemberAccount } from './member-account';
import { NewMember, Progress } from './new-member';

const { SUCCESS, PARTIAL_SUCCESS, INVALID_ADDRESS, NOT_IN_SERVICE_AREA } = RESPONSE_CODE;

/**
 * Completes the sentence with a verb: "verify" for a refused card, "add" when it could not be
 * saved, "charge" when the enrolment was declined.
 */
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

/** Makes a visitor a member, step by step. Completed steps are not repeated: the next attempt continues after them. */
@Service({ autoProvided: false })
export class EnrolmentService {
  private readonly requests = inject(EnrolmentRequests);
  private readonly exchange = inject(EnrolmentExchange);
  private readonly account = inject(MemberAccount);
  private readonly membershipService = inject(MembershipService);
  private readonly registration = inject(MemberRegistration);
  private readonly card = inject(EnrolmentCard);
  private readonly member = inject(NewMember);
  private readonly signup = inject(PartnerSignup);
  private readonly modal = inject(VidadiModalService);
  /**
   * Has to stay below `signup`, because field initializers run from top to bottom.
   */
  private readonly component = this.signup.programme.log.component;

  /**
   * Returns whether the account now has this membership, and not another one. Fails with `SignupStopped`. `shown` is the
   * progress that the form has shown.
   */
  async enroll(
    offer: MembershipSummary,
    vehicle: Vehicle,
    data: EnrolmentData,
    { email = data.person.email, hasCard }: Progress,
  ): Promise<boolean> {
    // Null means that `goOn` saves no card: either the offer takes none, or the shown progress
    // already has one. The card is tokenized before the attempt waits for its turn.
    const card = takesCard(offer) && !hasCard ? await this.card.tokenize() : null;
    return this.member.inTurn(() => {
      // A page that was left may have opened an account for somebody else in the meantime.
      const { userId, email: opened } = this.member.progress();
      // Without a `userId` there is nothing to leave behind. Otherwise the progress starts empty,
      // so that `goOn` creates an account for the entered address instead of adding to the other
      // one.
      if (userId && opened !== email) this.member.open({ account: {} });
      return this.goOn(offer, vehicle, data, card);
    });
  }

  /** Returns the name of the membership that the account has. */
  async membershipName(): Promise<string | undefined> {
    // The noted progress is only the fallback for when the account can't be read.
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
    // `create` opens the progress itself, so the lines below already see the new account.
    const userId = this.member.progress().userId ?? (await this.registration.create(person, place.zip));
    // Has to come before the membership check. If the reply to the enrolment was lost, the code is
    // in the backend's account but not yet in the progress, and the steps would run again.
    if (this.member.progress().isUnclear) await this.readAgain(userId);
    if (!this.member.progress().account.membershipCode) {
      if (card) await this.saveCard(userId, card, cardholderName);
      // The enrolment request refers to the vehicle and the place by their ids, so both are saved
      // before `join`.
      const vehicleId = await this.saveVehicle(userId, vehicle);
      const locationId = await this.savePlace(userId, place);
      await this.join(offer, { userId, vehicles: [vehicleId], locationId });
    }
    // False if an earlier attempt has led to another plan: with code 12 in the account and 15 in
    // the offer, nothing is sent and the caller learns that it is not this membership.
    return this.member.progress().account.membershipCode === offer.membershipCode;
  }

  private async readAgain(userId: number): Promise<void> {
    const account = await this.exchange.readAccount(userId);
    // Thrown before the update, so `isUnclear` stays true and the next attempt reads the account
    // again.
    if (!account) throw new SignupStopped({});
    const noted = this.member.progress().account;
    // The backend may write addresses and cars differently from the visitor.
    const vehicles = [...(account.vehicles ?? []), ...(noted.vehicles ?? [])];
    // The noted records come last because `saveVehicle` and `savePlace` search with `findLast`. A
    // car that is in both lists is then found first as the visitor entered it.
    const locations = [...(account.locations ?? []), ...(noted.locations ?? [])];
    this.member.update(userId, { account: { ...account, vehicles, locations }, isUnclear: false });
  }

  /** Makes the entered card the account's default, since that is the one that the backend charges. */
  private async saveCard(userId: number, card: CardToken, cardholder: string): Promise<void> {
    // After a declined charge `declinedCards` is 1, so `known` is false and the card is added
    // anew, even if its digits and expiry match a saved one. Without a declined charge, a match is
    // only made the default. Years are compared by their last two digits, so 2031 matches 31.
    const { declinedCards, account } = this.member.progress();
    const { paymentMethods = [] } = account;
    // A card that is entered again after it was declined has other details, such as its security code.
    const known = !declinedCards && paymentMethods.find((one) => isSameCard(one, card));
    const request = { userId, nonce: card.nonce, description: '', cardholder, preferred: true };
    const outcome = known ? await this.account.preferCard(known) : await this.account.addCard(request, card);
    // An outcome that is unknown stops here as well, so no membership is requested before the card
    // is known to be in place.
    if (outcome.is !== 'done') throw await this.cardFailed(request, outcome);
    const { paymentMethodId: id } = outcome.answer;
    // The answer may come without an id, as when `preferCard` finds the card in the account. The
    // list then stays as it is.
    if (id) {
      const { last4, expMonth, expYear } = card;
      const added = { id, paymentType: PAYMENT_TYPE.CREDITCARD, last4, expMonth, expYear };
      this.member.noteSaved(userId, { paymentMethods: [...paymentMethods, added] });
    }
    this.member.update(userId, { hasCard: true });
  }

  /**
   * Returns the error instead of throwing it, so that the caller's `throw` ends the step. The card
   * is blamed only if there is a response code; without one the reason gets an empty record.
   */
  private async cardFailed(request: object, outcome: Outcome): Promise<SignupStopped> {
    const responseCode = codeOf(outcome);
    const isRefused = isCardRefusal(responseCode);
    // The gateway needs new fields for another card.
    if (isRefused) await this.card.prepare();
    const problem = cardProblem(isRefused ? 'verify' : 'add');
    return this.exchange.failed(
      this.requests.addPaymentMethod,
      request,
      reasonFor(outcome, responseCode ? problem : {}),
    );
  }

  private async saveVehicle(userId: number, entered: Vehicle): Promise<number> {
    const { vehicles = [] } = this.member.progress().account;
    // Finds the car from an earlier attempt, so that a retry uses its id instead of adding it
    // twice. A record without an id can't be used for the enrolment and doesn't count.
    const saved = vehicles.findLast((one) => isCarAsEntered(one, entered));
    if (saved?.id) return saved.id;
    const vehicle = { ...entered, userId };
    const outcome = await this.account.addVehicle(vehicle);
    // False if the request isn't done and undefined if the reply has no id. Both end in the error
    // below.
    const vehicleId = outcome.is === 'done' && outcome.answer.vehicleId;
    if (!vehicleId) throw this.exchange.failed(this.requests.addVehicle, vehicle, reasonFor(outcome, {}));
    // Noted as entered, together with the new id, so that the next attempt recognises the same
    // input.
    this.member.noteSaved(userId, { vehicles: [...vehicles, { ...vehicle, id: vehicleId }] });
    return vehicleId;
  }

  private async savePlace(userId: number, entered: ServicePlace): Promise<number> {
    const { locations = [] } = this.member.progress().account;
    const saved = locations.findLast((one) => isSamePlace(one, entered));
    if (saved?.id) return saved.id;
    const place = { ...entered, userId };
    // The check decides between three ways. Success leads to saving the place, an invalid address
    // to the visitor's confirmation, and any other code ends the step. A place outside the service
    // area has already stopped it by then.
    const check = await this.exchange.ask(this.requests.validateLocation(place, this.component));
    if (isOutside(check)) throw notServed();
    const isChecked = check.responseCode === SUCCESS;
    if (!isChecked && check.responseCode !== INVALID_ADDRESS)
      throw this.exchange.failed(this.requests.validateLocation, place);

    // An address that failed the check isn't sent; it gets the same outcome as if the backend had
    // refused to save it. The next line therefore covers both cases, including an address that
    // passes the check but is refused when it is added.
    const added = isChecked ? await this.account.addPlace(place) : failed(INVALID_ADDRESS);
    const outcome = codeOf(added) === INVALID_ADDRESS ? await this.addConfirmed(place) : added;
    // Saving can reveal this too, even for a confirmed address: `addPlace` turns a partial success
    // into this code.
    if (codeOf(outcome) === NOT_IN_SERVICE_AREA) throw notServed();
    const locationId = outcome.is === 'done' && outcome.answer.locationId;
    if (!locationId) {
      // A reply with a code but no id points the visitor to the place field. Without a code the
      // address isn't blamed.
      const reason = reasonFor(outcome, codeOf(outcome) ? wrongAddress : {});
      throw this.exchange.failed(this.requests.addLocation, place, reason);
    }
    this.member.noteSaved(userId, { locations: [...locations, { ...place, id: locationId }] });
    return locationId;
  }

  /** Asks the visitor to confirm an address that the backend doesn't know, and saves it. */
  private async addConfirmed(place: Location) {
    // Logged as an error even if the visitor confirms afterwards. The presence check comes before
    // the modal, so that it doesn't open for a visitor who has left.
    this.exchange.track('error', this.requests.addLocation, place);
    this.exchange.checkPresence();
    const isConfirmed = await openConfirmAddressModal(this.modal, {
      warning: unknownAddress,
      statement: this.signup.programme.addressStatement,
      backText: 'Update Address',
      alwaysEnabled: true,
    });
    // The visitor chose to change the address. Nothing has been saved for it, so the next attempt
    // checks the new one from the start.
    if (!isConfirmed) throw new SignupStopped(null);
    return this.account.addPlace({ ...place, override: true });
  }

  private async join(
    offer: MembershipSummary,
    account: Pick<EnrollRequest, 'userId' | 'vehicles' | 'locationId'>,
  ): Promise<void> {
    const { membershipCode, pricingPlanId } = offer;
    const { brokerId, agentId } = this.signup.choice();
    // The optional fields are left out entirely when they have no value, instead of being sent as
    // undefined.
    const request: EnrollRequest = {
      ...account,
      membershipCode,
      brokerId,
      ...(this.signup.programme.isPrepaid && { prePaid: true }),
      ...(pricingPlanId && { pricingPlanId }),
      ...(agentId && { agentId }),
    };
    // The price is confirmed inside `enroll`, right before the request is sent. An account that
    // already has a membership is reported as done, whatever the price is.
    const outcome = await this.account.enroll(request, () => this.signup.confirmPrice(offer));
    if (outcome.is === 'outdated') throw new SignupStopped(this.newPrice(offer));
    const isDeclined = takesCard(offer) && declined.includes(codeOf(outcome));
    // Has to happen before the throw below. It takes back `hasCard`, so the next attempt tokenizes
    // a card again.
    if (isDeclined) this.member.noteDeclined(request.userId);
    if (outcome.is !== 'done') {
      const reason = reasonFor(outcome, isDeclined ? cardProblem('charge') : {});
      throw this.exchange.failed(this.requests.enroll, request, reason);
    }
    // Takes the code from the answer and not from the offer, since an earlier attempt may have led
    // to another membership. `goOn` compares the two.
    this.member.noteSaved(request.userId, { membershipCode: outcome.answer.membershipCode });
  }

  private newPrice(former: MembershipSummary): ErrorRecord {
    const { per } = this.signup.programme;
    // Read after the price check, so this is the current selection, while `former` is the offer
    // that the visitor agreed to.
    const offer = this.signup.selectedMembership() ?? former;
    return {
      message:
        `Your price is now ${priceText(offer, per)}, not ${priceText(former, per)}. You are not enrolled yet. ` +
        'If you agree, please press “Enroll Me!” again.',
      component: 'price',
    };
  }
}

/** The response codes after which another card has to pay for the membership. */
const declined: readonly (number | undefined)[] = [
  RESPONSE_CODE.PAYMENTERROR_ENROLL,
  RESPONSE_CODE.PAYMENTERROR_DECLINED,
  RESPONSE_CODE.NO_PAYMENTMETHOD,
  RESPONSE_CODE.INVALID_PAYMENTMETHOD,
  RESPONSE_CODE.PAYMENTMETHOD_ERROR,
];

/** Whether a saved card is the entered one. A renewed card may have the same number, but expires later. */
const isSameCard = ({ last4, expMonth, expYear }: PaymentMethod, card: CardToken) =>
  last4 === card.last4 &&
  Number(expMonth) === Number(card.expMonth) &&
  Number(expYear) % 100 === Number(card.expYear) % 100;

/**
 * A partial success counts as outside too, because the backend doesn't save such a place.
 */
const isOutside = ({ responseCode }: Partial<ApiResponse>) =>
  responseCode === PARTIAL_SUCCESS || responseCode === NOT_IN_SERVICE_AREA;

/**
 * Carries the same code for both replies that `isOutside` accepts, so that whoever catches it has
 * one case to handle.
 */
const notServed = () => new SignupStopped({ responseCode: NOT_IN_SERVICE_AREA });
