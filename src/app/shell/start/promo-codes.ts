/*
 * Holds back the promo codes of links until redeem learns whether a user or a visitor gets them,
 * then sends one request for each code and tracks its outcome. The codes themselves lie in
 * NewuserService, which keep fills and redeem empties.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import type { UserData } from '../../core/records/user-data';
import type { ApiResponse } from '../../core/requests/api-response';
import { replyOf } from '../../core/requests/reply-of';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { promoCodeOutcome } from '../../core/tracking/promo-code-outcome';
import { NewuserService } from '../../core/user/newuser.service';
import { UserService } from '../../core/user/user.service';

const COMPONENT = 'app component';

/** The promo codes of links: kept until it is known who gets them. */
@Service()
export class PromoCodes {
  private readonly newuserService = inject(NewuserService);
  private readonly userService = inject(UserService);
  private readonly eventTrackingService = inject(EventTrackingService);

  keep(code: string): void {
    this.newuserService.setPromoCodes([code]);
  }

  /** A user's codes go to the account, a visitor's to the key of this device. */
  redeem(loggedIn: boolean, { id: userId }: UserData): void {
    // The record of somebody who has just signed in is on its way.
    if (loggedIn && !userId) return;
    // Codes are read only after the check above, so they stay stored for a later call when the
    // user's record is still missing.
    const codes = this.newuserService.getPromoCodes();
    if (!codes?.length) return;

    // Emptied before the requests go out, so that another call of redeem doesn't send the same
    // codes again. A refused code is not put back.
    this.newuserService.setPromoCodes([]);
    const token = this.eventTrackingService.persistentKey;
    // An id without a login counts as a visitor. The replies are not awaited, so one slow code
    // doesn't delay the next.
    for (const promoCode of codes)
      if (loggedIn && userId) {
        const body = { userId, promoCode };
        const reply = this.userService.applyPromoCode(body, COMPONENT);
        void this.record('/transaction/applypromocode', body, reply);
      } else {
        const body = { token, promoCode };
        const reply = this.userService.savePromoCode(body, COMPONENT);
        void this.record('/transaction/savepromocode', body, reply);
      }
  }

  /**
   * Waits for one reply and tracks it as a success or an error by its response code. Path and body
   * go along so that the event shows which request it belongs to.
   */
  private async record(path: string, body: object, answer: Observable<ApiResponse>): Promise<void> {
    const { responseCode: code } = await replyOf(answer);
    const { ADD_DISCOUNT } = USER_EVENT_TYPE;
    const label = promoCodeOutcome(code);
    if (code === RESPONSE_CODE.SUCCESS)
      this.eventTrackingService.trackSuccessEvent(COMPONENT, label, ADD_DISCOUNT, path, body, code);
    else this.eventTrackingService.trackErrorEvent(COMPONENT, label, ADD_DISCOUNT, path, body, code);
  }
}
