/*
 * Describes each addition to a new account, and the enrolment itself, as an errand for `Errands`
 * to run. An errand says what it is about, how to send it, and how to find its result in the
 * account. The ids that the account had before come from the progress in `NewMember`; the account
 * to search is read through `EnrolmentExchange`. Card, vehicle and place differ only in their list
 * and their way of matching, so they share `add`, while the enrolment looks for a membership
 * instead.
 */
import { inject, Service } from '@angular/core';
import { map, Observable, of } from 'rxjs';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import type { Location } from '../../core/records/location';
import type { UserData } from '../../core/records/user-data';
import type { Vehicle } from '../../core/records/vehicle';
import type { ApiResponse, Reply } from '../../core/requests/api-response';
import { Errands, findNew } from '../../core/requests/errands';
import { cardMark } from '../../core/user/card-errands';
import { placeMark } from '../../core/user/location-errands';
import { carMark, isSameCar } from '../../core/user/vehicle-errands';
import type { CardToken } from '../../platform/card-gateway/card-gateway';
import type { EnrollRequest } from '../membership/membership';
import { PartnerSignup } from '../signup/partner-signup';
import { EnrolmentExchange } from './enrolment-exchange';
import { EnrolmentRequests } from './enrolment-requests';
import { NewMember } from './new-member';

type CardRequest = Parameters<EnrolmentRequests['addPaymentMethod']>[0];
/**
 * The code is optional because the account that is read may not have one.
 */
type Enrolment = Reply<{ membershipCode?: number }>;

/** Something for the new account, and how it is recognised there. */
interface Addition<One, Answer extends ApiResponse> {
  /**
   * Names the errand by the kind of thing, its mark and the user, so that two different cars of
   * one user are two subjects.
   */
  readonly subject: string;
  readonly request: Observable<Answer>;
  /**
   * Undefined if the account has no such list; `add` then treats it as empty.
   */
  readonly listOf: (account: UserData) => readonly One[] | undefined;
  readonly isMeant: (one: One) => boolean;
  /** What the reply would have said. */
  readonly answer: (one: One) => Partial<Answer>;
}

const { SUCCESS } = RESPONSE_CODE;

/** Puts into a new account what its member needs, and enrols: each only once, also when the reply gets lost. */
@Service({ autoProvided: false })
export class MemberErrands {
  private readonly requests = inject(EnrolmentRequests);
  private readonly exchange = inject(EnrolmentExchange);
  private readonly member = inject(NewMember);
  private readonly errands = inject(Errands);
  private readonly component = inject(PartnerSignup).programme.log.component;

  addCard(card: CardRequest, { last4 }: CardToken) {
    return this.add({
      subject: `add card ${cardMark(last4)} of ${card.userId}`,
      request: this.requests.addPaymentMethod(card, this.component),
      listOf: ({ paymentMethods }) => paymentMethods,
      // Four digits can fit several cards, which is why the ids from before go into the search as
      // well.
      isMeant: (one) => one.last4 === last4,
      answer: ({ id }) => ({ responseCode: SUCCESS, paymentMethodId: id }),
    });
  }

  addVehicle(vehicle: Vehicle) {
    return this.add({
      subject: `add vehicle ${carMark(vehicle)} of ${vehicle.userId}`,
      request: this.requests.addVehicle(vehicle, this.component),
      listOf: ({ vehicles }) => vehicles,
      isMeant: (one) => isSameCar(one, vehicle),
      answer: ({ id }) => ({ responseCode: SUCCESS, vehicleId: id }),
    });
  }

  addPlace(place: Location) {
    return this.add({
      subject: `add location ${placeMark(place)} of ${place.userId}`,
      request: this.requests.addLocation(place),
      listOf: ({ locations }) => locations,
      // Compares the same mark that is part of the subject, so both agree on what the same place
      // is.
      isMeant: (one) => placeMark(one) === placeMark(place),
      answer: ({ id }) => ({ responseCode: SUCCESS, locationId: id }),
    });
  }

  /** Answers which membership there is then. An earlier request for another one may have arrived first. */
  enroll(request: EnrollRequest) {
    const { userId, membershipCode } = request;
    // The subject leaves out the plan, which is the wish instead. Requests of one user for two
    // plans therefore share a subject.
    return this.errands.run<Enrolment, number>({
      subject: `enrol ${userId}`,
      wish: membershipCode,
      // There are no ids to compare here. The call is made for its presence check.
      former: () => this.formerOf([]),
      // An earlier reply is passed on as it is, and no second request goes out. A new reply gets
      // the code that was asked for.
      send: (earlier) =>
        earlier
          ? of(earlier as Enrolment)
          : this.requests.enroll(request).pipe(map((reply) => ({ ...reply, membershipCode }))),
      find: async () => {
        const account = await this.exchange.readAccount();
        // An empty object means that the account could not be read, null that it was read and has
        // no membership. The two must stay distinct.
        if (!account) return {};
        return account.memberId ? { responseCode: SUCCESS, membershipCode: account.membershipCode } : null;
      },
    });
  }

  private add<One extends { readonly id?: number }, Answer extends ApiResponse>({
    subject,
    request,
    listOf,
    isMeant,
    answer,
  }: Addition<One, Answer>) {
    return this.errands.run<Answer, null>({
      subject,
      wish: null,
      former: () => this.formerOf(listOf(this.member.progress().account)),
      send: () => request,
      find: async ({ former }) => {
        const account = await this.exchange.readAccount();
        // An unread account is passed on as it is and not as an empty list, which would say that
        // nothing was added.
        return findNew(account && (listOf(account) ?? []), former, isMeant, answer);
      },
    });
  }

  /** Asked for right before something is sent: by now the visitor may be gone. */
  private formerOf(known: readonly { readonly id?: number }[] = []): readonly number[] {
    this.exchange.checkPresence();
    // Records without an id are dropped: ids 3, none and 8 become 3 and 8.
    return known.flatMap(({ id }) => id ?? []);
  }
}
