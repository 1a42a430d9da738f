import { inject, Service } from '@angular/core';
import { REFERRER_TYPE } from '../../core/constants/jobs';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import type { LandingPageDetail } from '../../core/records/landing-page-detail';
import { answerOf } from '../../core/requests/reply-of';
import { CampaignEventsService } from '../../core/tracking/campaign-events.service';
import { UserService } from '../../core/user/user.service';
import { UtilitiesService } from '../../core/utilities/utilities.service';

interface Question {
  readonly page: string;
  readonly answer: Promise<LandingPageDetail | null>;
}

/** Loads the details of the landing page on which a visitor has arrived, and names this page as the visitor's referrer. */
@Service()
export class LandingPageDetails {
  private readonly userService = inject(UserService);
  private readonly utilitiesService = inject(UtilitiesService);
  private readonly campaignEventsService = inject(CampaignEventsService);

  /** The question for details that are still being loaded, or could not be loaded. */
  missing: Question | null = null;

  /** Returns an empty record if we have no such page, and null if the details could not be loaded. */
  load(page: string): Promise<LandingPageDetail | null> {
    const question = { page, answer: this.ask(page) };
    this.missing = question;
    return question.answer;
  }

  private async ask(page: string): Promise<LandingPageDetail | null> {
    const reply = await answerOf(this.userService.getLandingPageDetail({ url: page }, 'dynamic-flow-guard'));
    if (!reply) return null;
    this.missing = null;
    const { responseCode, landingPageDetail: detail } = reply;
    if (responseCode !== RESPONSE_CODE.SUCCESS || !detail) return {};
    this.campaignEventsService.landingPage = true;
    this.campaignEventsService.landingPageDetail = detail;
    this.campaignEventsService.landingPageDetailId = detail.id;
    this.campaignEventsService.partnerId = detail.partnerId;
    this.utilitiesService.setLocal('referrerId', detail.id ?? null);
    this.utilitiesService.setLocal('referrerType', REFERRER_TYPE.LANDING_PAGE_DETAIL);
    return detail;
  }
}
