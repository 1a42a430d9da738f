import { inject, Service } from '@angular/core';
import { COMMUNICATION_OPTION } from '../constants/users';
import { UrlParamsService } from '../tracking/url-params.service';
import { UserService } from './user.service';

export const NOT_CONFIRMED =
  'Your email address could not be confirmed, so your account is not ready yet. ' +
  'Please call us, and we will finish it with you.';

/** What people answer beside their account's own data while they become customers. */
export interface NewCustomerAnswers {
  /** How they heard about us, in their own words when it is "Other". */
  readonly referral: string;
  readonly referralOther: string;
  readonly klaviyoEmailNotificationEnabled: boolean;
  readonly klaviyoSmsNotificationEnabled: boolean;
}

/** Keeps what a new customer has answered, once the account is there and signed in. */
@Service()
export class NewCustomerService {
  private readonly userService = inject(UserService);
  private readonly urlParamsService = inject(UrlParamsService);

  /** Nobody waits for it, and it goes on when the page is left. */
  keepAnswers(
    answers: NewCustomerAnswers,
    { userId, prospectId }: { userId: number; prospectId: number },
    component: string,
  ): void {
    this.saveReferralInfo(answers, prospectId, component);
    this.setPromotionalPreference(answers, userId, component);
    this.urlParamsService.clearTrackingParams();
  }

  private saveReferralInfo(answers: NewCustomerAnswers, prospectId: number, component: string): void {
    const adChannel = answers.referral === 'Other' ? answers.referralOther : answers.referral;
    if (!adChannel || !prospectId) return;
    this.userService
      .updateAdChannel({ adChannel, prospectId }, component)
      .subscribe({ error: () => undefined });
  }

  private setPromotionalPreference(answers: NewCustomerAnswers, userId: number, component: string): void {
    const { email_promotion, text_promotion } = COMMUNICATION_OPTION;
    const preferences = [
      { status: Number(answers.klaviyoEmailNotificationEnabled), communicationOptionId: email_promotion },
      { status: Number(answers.klaviyoSmsNotificationEnabled), communicationOptionId: text_promotion },
    ];
    this.userService
      .setCommunicationPreferences({ userId, preferences }, component)
      .subscribe({ error: () => undefined });
  }
}
