import { inject, Service } from '@angular/core';
import { answerOf } from '../../../core/requests/reply-of';
import { UrlParamsService } from '../../../core/tracking/url-params.service';
import { UserService } from '../../../core/user/user.service';
import { UtilitiesService } from '../../../core/utilities/utilities.service';
import { isEmpty } from '../../../core/utilities/emptiness';

/** Records a visitor without an account as a prospect. The backend needs one for prices and vehicles. */
@Service()
export class ProspectService {
  private readonly userService = inject(UserService);
  private readonly urlParamsService = inject(UrlParamsService);
  private readonly utilitiesService = inject(UtilitiesService);

  /** The zip code that the backend knows of the visitor. */
  private knownZip = '';
  /**
   * The request that is being answered. Further calls for the same zip code wait for the same answer, so that a visitor
   * becomes only one prospect.
   */
  private open: { readonly zip: string; readonly answer: Promise<boolean> } | null = null;

  /** Returns whether the backend knows the visitor. A known prospect is sent again only if the zip code has changed. */
  createProspect(zip: string): Promise<boolean> {
    if (this.open?.zip === zip) return this.open.answer;
    const isKnown = !!this.userService.user().prospectId && zip === this.knownZip;
    if (isKnown) return Promise.resolve(true);
    const request = { zip, answer: this.create(zip) };
    this.open = request;
    void request.answer.then(() => {
      if (this.open === request) this.open = null;
    });
    return request.answer;
  }

  private async create(zip: string): Promise<boolean> {
    const { prospectId, fleet } = this.userService.user();
    const externalReferralId = this.utilitiesService.getLocal('externalReferralId');
    const reply = await answerOf(
      this.userService.newProspect(
        {
          ...this.urlParamsService.addTrackingParams({ zip, device: 'webapp' }),
          ...(!isEmpty(externalReferralId) && { externalReferralId }),
          ...(fleet && { userGroup: 'FleetPrv' }),
          ...(prospectId && { prospectId }),
        },
        'dynamic-flow',
      ),
    );
    if (!reply?.prospectId) return false;
    this.knownZip = zip;
    this.userService.updateUserData({ prospectId: reply.prospectId });
    return true;
  }
}
