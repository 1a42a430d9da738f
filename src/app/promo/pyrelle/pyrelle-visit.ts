import { inject, Service } from '@angular/core';
import { TIRE_BRAND } from '../../core/constants/services';
import { answerOf, isDone, replyOf } from '../../core/requests/reply-of';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UrlParamsService } from '../../core/tracking/url-params.service';
import { UserService } from '../../core/user/user.service';
import { UtilitiesService } from '../../core/utilities/utilities.service';
import { isEmpty } from '../../core/utilities/emptiness';

const COMPONENT = 'PyrelleComponent';
const PROMO_CODE = 'UVHYFBA6674';

/** Credits a visit to the tyre dealer whose link led to it, even if the page is left in the meantime. */
@Service()
export class PyrelleVisit {
  private readonly userService = inject(UserService);
  private readonly utilitiesService = inject(UtilitiesService);
  private readonly urlParamsService = inject(UrlParamsService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private externalReferralId?: number;

  async credit(): Promise<void> {
    const partner = await answerOf(this.userService.getPartnerId({ company: TIRE_BRAND.TYRELLA }, COMPONENT));
    if (!partner?.partnerId) return;
    const { partnerId } = partner;
    if (!('partnerId' in this.userService.user())) this.userService.updateUntilReload({ partnerId });

    const source = this.utilitiesService.getLocal('utm_source');
    const params = this.utilitiesService.getRecord<object>('extraParams');
    const referral = { partnerId, source: isEmpty(source) ? 'web' : source, params };
    const reply = await answerOf(this.userService.addReferral(referral, COMPONENT));
    if (!reply?.externalReferralId) return;
    this.externalReferralId = reply.externalReferralId;
    this.utilitiesService.setLocal('externalReferralId', reply.externalReferralId);

    const token = this.eventTrackingService.persistentKey;
    void answerOf(this.userService.savePromoCode({ promoCode: PROMO_CODE, token }, 'pyrelle-landing'));
    await this.createProspect();
  }

  /** Records the visitor as a prospect. Returns an error message, or null. */
  async createProspect(email?: string): Promise<string | null> {
    const user = this.userService.user();
    const { id, partnerId, prospectId } = user;
    const { externalReferralId } = this;
    // Of a customer's record, only the fields that identify the visit are sent.
    const visitor = id ? { partnerId, ...(prospectId && { prospectId }) } : user;
    const prospect = {
      ...this.urlParamsService.addTrackingParams(visitor),
      ...(email && { email }),
      ...(externalReferralId && { externalReferralId }),
    };
    const reply = await replyOf(this.userService.newProspect(prospect, COMPONENT));
    if (!isDone(reply)) return reply.message || 'Something went wrong. Please try again.';
    this.userService.updateUntilReload({
      prospectId: reply.prospectId,
      // The address for the newsletter does not replace a customer's own.
      ...(email && !id && { email }),
    });
    return null;
  }
}
