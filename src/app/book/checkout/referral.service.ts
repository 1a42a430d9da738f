import { inject, Service } from '@angular/core';
import { CampaignEventsService } from '../../core/tracking/campaign-events.service';
import { UtilitiesService } from '../../core/utilities/utilities.service';
import type { Referral } from '../cart/job-request-payload';

/** Knows who referred the customer. A referral counts for one booking, and is removed after it. */
@Service()
export class ReferralService {
  private readonly campaignEventsService = inject(CampaignEventsService);
  private readonly utilitiesService = inject(UtilitiesService);

  current(): Referral {
    return {
      externalReferralId: this.storedNumber('externalReferralId'),
      referrerId: this.storedNumber('referrerId'),
      referrerType: this.storedNumber('referrerType'),
    };
  }

  credit(jobRequestId: number): void {
    this.campaignEventsService.logBookedJob(jobRequestId);
    this.campaignEventsService.partnerId = null;
    this.campaignEventsService.landingPageDetailId = null;
    for (const key of ['referrerId', 'referrerType', 'externalReferralId'] as const)
      this.utilitiesService.setLocal(key, null);
  }

  /** Returns null if the stored text is not a number, and 0 if there is no text. */
  private storedNumber(key: keyof Referral): number | null {
    const number = Number(this.utilitiesService.getLocal(key));
    return Number.isNaN(number) ? null : number;
  }
}
