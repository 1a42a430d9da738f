import { computed, inject, Service, signal } from '@angular/core';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { replyOf } from '../../core/requests/reply-of';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { pageEvent } from '../../core/tracking/page-event';
import { LatestQuestion } from '../../core/utilities/latest-question';
import { withPatience } from '../../platform/patience';
import type { Broker, CompanyDetails, MembershipRequest, MembershipSummary } from '../membership/membership';
import { summaryOf } from '../membership/membership-summary';
import { MembershipService } from '../membership/membership.service';
import { PROGRAMME } from './programme';

/** What the visitor's link says, and what the visitor has chosen. */
interface Choice {
  readonly brokerId: number;
  /** The sales agent whose link the visitor has followed. Empty if there is none. */
  readonly agentId: string;
  readonly companyDetails: CompanyDetails | null;
  readonly allMemberships: readonly MembershipSummary[];
  readonly selectedMembershipCode: number;
}

const nothing: Choice = {
  brokerId: 0,
  agentId: '',
  companyDetails: null,
  allMemberships: [],
  selectedMembershipCode: 0,
};

/** Holds a visitor's choices from the broker's page to the enrolment. They are gone after a reload. */
@Service({ autoProvided: false })
export class PartnerSignup {
  private readonly membershipService = inject(MembershipService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly question = new LatestQuestion();
  private requests: readonly MembershipRequest[] = [];

  readonly programme = inject(PROGRAMME);

  private readonly current = signal(nothing);
  readonly choice = this.current.asReadonly();
  readonly selectedMembership = computed(() => {
    const { allMemberships, selectedMembershipCode } = this.choice();
    return allMemberships.find(({ membershipCode }) => membershipCode === selectedMembershipCode);
  });
  readonly isLoading = signal(false);
  /** True if an offer or its price could not be loaded. */
  readonly hasFailed = signal(false);

  /**
   * Begins the sign-up with a broker. If the link names no agent, the agent of an earlier link to this broker stays.
   */
  enter(brokerId: number, agentId: string | null): void {
    const known = this.choice().brokerId === brokerId ? this.choice() : { ...nothing, brokerId };
    this.current.set({ ...known, agentId: agentId || known.agentId });
    this.question.ask();
    this.isLoading.set(false);
    this.hasFailed.set(false);
  }

  showCompany({ company: name, logoUrl: imgUrl }: Broker): void {
    this.current.update((choice) => ({ ...choice, companyDetails: { name, imgUrl } }));
  }

  select(selectedMembershipCode: number): void {
    this.current.update((choice) => ({ ...choice, selectedMembershipCode }));
  }

  /** Loads the offers with their prices. Returns whether all of them could be loaded. */
  async load(requests = this.requests): Promise<boolean> {
    this.requests = requests;
    const isLatest = this.question.ask();
    this.isLoading.set(true);
    this.hasFailed.set(false);
    const offers = await Promise.all(requests.map((request) => this.loadOffer(request, isLatest)));
    if (!isLatest()) return false;
    const allMemberships = offers.filter((offer) => offer !== null);
    this.current.update((choice) => ({ ...choice, allMemberships }));
    this.isLoading.set(false);
    this.hasFailed.set(allMemberships.length < offers.length);
    return !this.hasFailed();
  }

  /**
   * Loads the price of an offer again, and returns whether it is still the one that the visitor has seen. If the backend
   * doesn't answer, the shown price counts.
   */
  async confirmPrice(shown: MembershipSummary): Promise<boolean> {
    const { brokerId } = this.choice();
    const request = this.requests.find(({ membershipCode }) => membershipCode === shown.membershipCode);
    // The broker's customers have paid already.
    if (!request || this.programme.isPrepaid) return true;
    const offer = await withPatience(this.loadOffer(request, () => this.choice().brokerId === brokerId));
    if (!offer || (offer.yourPrice === shown.yourPrice && offer.term === shown.term)) return true;
    this.current.update((choice) => ({
      ...choice,
      allMemberships: choice.allMemberships.map((one) =>
        one.membershipCode === offer.membershipCode ? offer : one,
      ),
    }));
    return false;
  }

  private async loadOffer(
    request: MembershipRequest,
    isLatest: () => boolean,
  ): Promise<MembershipSummary | null> {
    const reply = await replyOf(this.membershipService.getMembership(request));
    if (reply.broker && isLatest()) this.showCompany(reply.broker);
    const offer = summaryOf(reply, this.programme.terms, request.pricingPlanId);
    if (!offer) {
      const { PAGE_LOAD } = USER_EVENT_TYPE;
      this.eventTrackingService.trackEvent(
        pageEvent(
          PAGE_LOAD,
          this.programme.log.welcome,
          'error',
          this.membershipService.getMembership,
          request,
        ),
      );
    }
    return offer && { ...offer, prepaidMembership: this.programme.isPrepaid };
  }
}
