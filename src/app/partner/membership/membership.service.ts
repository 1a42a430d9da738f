/*
 * Binds backend paths to typed calls through the helpers of `BaseRequestService`. Most operations
 * are fields that hold a ready function, to which the caller passes the request. The calls that
 * the offer pages need before enrolment use the `client` credentials, while the others keep the
 * default of the base class.
 */
import { Service } from '@angular/core';
import { BaseRequestService } from '../../core/requests/base-request.service';
import type { Broker, MembershipReply, MembershipRequest, PricingPlan } from './membership';

/** The backend's operations about memberships. New members are enrolled by `EnrolmentRequests`. */
@Service()
export class MembershipService extends BaseRequestService {
  readonly getMembership = this.directCall<MembershipRequest, MembershipReply>('/user/getmembership', {
    credentials: 'client',
  });
  readonly getPricingPlans = this.directCall<
    { membershipCode: number; brokerId: number },
    { plans?: readonly PricingPlan[] }
  >('/user/getpricingplans', { credentials: 'client' });
  readonly getBroker = this.directCall<{ brokerId: number }, { broker?: Broker }>('/user/getbroker', {
    credentials: 'client',
  });
  readonly getMember = this.directCall('/user/getmember');
  readonly updateMember = this.directCall('/transaction/updatemember');
  readonly getMembershipQuote = this.directCall('/transaction/getmembershipquote');

  /**
   * Takes no argument: the user ID is read from the token at the time of the call, so it belongs
   * to whoever is signed in then.
   */
  cancelMembership() {
    return this.direct('/transaction/cancelmembership', { userId: this.authService.getUserIdFromToken() });
  }
}
