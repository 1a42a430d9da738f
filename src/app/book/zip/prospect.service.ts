/*
 * Sends the visitor's zip with tracking parameters to the backend and writes the prospect id from
 * the reply into the user data. createProspect() keeps the running request in a field, and
 * create() does the work and answers whether an id came back.
 */
import { inject, Service } from '@angular/core';
import { answerOf } from '../../core/requests/reply-of';
import { UrlParamsService } from '../../core/tracking/url-params.service';
import { UserService } from '../../core/user/user.service';
import { isEmpty } from '../../core/utilities/emptiness';
import { UtilitiesService } from '../../core/utilities/utilities.service';

/** Makes a visitor without an account known to the backend, which prices and vehicles hang on. */
@Service()
export class ProspectService {
  private readonly userService = inject(UserService);
  private readonly urlParamsService = inject(UrlParamsService);
  private readonly utilitiesService = inject(UtilitiesService);

  /** The request under way. Whoever asks meanwhile shares its answer: one visitor is one prospect. */
  private open: { readonly zip: string; readonly answer: Promise<boolean> } | null = null;

  createProspect(zip: string): Promise<boolean> {
    // Only the same zip shares the request. Another zip starts its own, which takes the place of
    // the former in the field.
    if (this.open?.zip === zip) return this.open.answer;
    const request = { zip, answer: this.create(zip) };
    this.open = request;
    void request.answer.then(() => {
      // An earlier request may end after a later one has replaced it. The check keeps it from
      // clearing that one.
      if (this.open === request) this.open = null;
    });
    return request.answer;
  }

  private async create(zip: string): Promise<boolean> {
    const externalReferralId = this.utilitiesService.getLocal('externalReferralId');
    const reply = await answerOf(
      this.userService.newProspect(
        {
          ...this.urlParamsService.addTrackingParams({ zip, device: 'webapp' }),
          ...(!isEmpty(externalReferralId) && { externalReferralId }),
          ...(this.userService.getCurrentUserData().fleet && { userGroup: 'FleetPrv' }),
        },
        'dynamic-flow',
      ),
    );
    if (!reply?.prospectId) return false;
    // Read after the await, so that changes made to the user data during the request are kept.
    const user = this.userService.getCurrentUserData();
    this.userService.updateUserData({ ...user, prospectId: reply.prospectId });
    return true;
  }
}
