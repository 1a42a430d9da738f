import { inject, Service } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import type { Location } from '../../core/records/location';
import type { PaymentMethod } from '../../core/records/payment-method';
import { isCarAsEntered } from '../../core/records/same-car';
import { isSameHouse } from '../../core/records/same-place';
import type { UserData } from '../../core/records/user-data';
import type { Vehicle } from '../../core/records/vehicle';
import type { ApiResponse } from '../../core/requests/api-response';
import { AskOnce, Wish } from '../../core/requests/ask-once';
import type { Call } from '../../core/requests/call';
import { done, failed, findAdded, Outcome } from '../../core/requests/outcome';
import { countedAsDone } from '../../core/requests/reply-of';
import type { CardToken } from '../../platform/card-gateway/card-gateway';
import type { EnrollRequest } from '../membership/membership';
import { PartnerSignup } from '../signup/partner-signup';
import { EnrolmentExchange } from './enrolment-exchange';
import { EnrolmentRequests } from './enrolment-requests';
import { NewMember } from './new-member';

type CardRequest = Parameters<EnrolmentRequests['addPaymentMethod']>[0];

/** Something that is added to the new account, and how it is recognised there. */
interface Addition<One, Answer> {
  readonly request: Call<Answer & ApiResponse>;
  readonly listOf: (account: UserData) => readonly One[] | undefined;
  readonly isMeant: (one: One) => boolean;
  /** Makes a reply from the record that was found, if the real reply is lost. */
  readonly answer: (one: One) => Answer;
}

const { PARTIAL_SUCCESS, NOT_IN_SERVICE_AREA } = RESPONSE_CODE;

/** Adds the member's card, vehicle and place to a new account, and enrols the member. */
@Service({ autoProvided: false })
export class MemberAccount {
  private readonly requests = inject(EnrolmentRequests);
  private readonly exchange = inject(EnrolmentExchange);
  private readonly member = inject(NewMember);
  private readonly askOnce = inject(AskOnce);
  private readonly component = inject(PartnerSignup).programme.log.component;

  addCard(card: CardRequest, { last4 }: CardToken) {
    return this.add({
      request: this.requests.addPaymentMethod(card, this.component),
      listOf: ({ paymentMethods }) => paymentMethods,
      isMeant: (one) => one.last4 === last4,
      answer: ({ id }) => ({ paymentMethodId: id }),
    });
  }

  /** Makes this the card that the backend charges. */
  preferCard({ id, paymentType }: PaymentMethod) {
    const body = { id, paymentType, preferred: true };
    return this.ask<{ readonly paymentMethodId?: number }>({
      send: () => this.requests.updatePaymentMethod(body, this.component).map(countedAsDone),
      look: async () => {
        const account = await this.exchange.readAccount();
        if (!account) return null;
        return account.paymentMethods?.some((one) => one.id === id && one.preferred) ? done({}) : failed();
      },
    });
  }

  addVehicle(vehicle: Vehicle) {
    return this.add<Vehicle, { readonly vehicleId?: number }>({
      request: this.requests.addVehicle(vehicle, this.component),
      listOf: ({ vehicles }) => vehicles,
      isMeant: (one) => isCarAsEntered(one, vehicle),
      answer: ({ id }) => ({ vehicleId: id }),
    });
  }

  addPlace(place: Location) {
    // The backend doesn't save a place outside the service area, although it reports a partial success.
    const request = this.requests
      .addLocation(place)
      .map((reply) =>
        reply.responseCode === PARTIAL_SUCCESS ? { ...reply, responseCode: NOT_IN_SERVICE_AREA } : reply,
      );
    return this.add<Location, { readonly locationId?: number }>({
      request,
      listOf: ({ locations }) => locations,
      isMeant: (one) => isSameHouse(one, place),
      answer: ({ id }) => ({ locationId: id }),
    });
  }

  /**
   * Enrols the member, if the price is still the one that the visitor has seen. Returns the membership that the account
   * has afterwards: it may be another one, from an earlier attempt.
   */
  enroll(request: EnrollRequest, hasSamePrice: () => Promise<boolean>) {
    const look = async (): Promise<Outcome<{ readonly membershipCode?: number }> | null> => {
      const account = await this.exchange.readAccount();
      if (!account) return null;
      return account.memberId ? done({ membershipCode: account.membershipCode }) : failed();
    };
    return this.ask<{ readonly membershipCode?: number }>({
      before: async () => {
        const [now, isSame] = await Promise.all([look(), hasSamePrice()]);
        if (now?.is === 'done') return now;
        return isSame ? null : { is: 'outdated', now: 'changed' };
      },
      send: () =>
        this.requests.enroll(request).map((reply) => ({ ...reply, membershipCode: request.membershipCode })),
      look,
      isCostly: true,
    });
  }

  private add<One extends { readonly id?: number }, Answer>({
    request,
    listOf,
    isMeant,
    answer,
  }: Addition<One, Answer>) {
    const former = (listOf(this.member.progress().account) ?? []).flatMap(({ id }) => id ?? []);
    this.exchange.checkPresence();
    return this.ask<Answer>({
      send: () => request,
      look: async () => {
        const account = await this.exchange.readAccount();
        return findAdded(account && (listOf(account) ?? []), former, isMeant, answer);
      },
    });
  }

  /** Sends a request. The messages call each of them "your enrolment", since the visitor knows no steps. */
  private async ask<Answer>(wish: Omit<Wish<Answer>, 'what'>): Promise<Outcome<Answer>> {
    const { userId = 0 } = this.member.progress();
    const outcome = await this.askOnce.ask<Answer>({ what: 'your enrolment', ...wish });
    if (outcome.is !== 'unknown') return outcome;
    this.member.update(userId, { isUnclear: true });
    // A visitor who has gone on to the login page gets no reply. The enrolment then ends here, and nothing has failed.
    this.exchange.checkPresence();
    return outcome;
  }
}
