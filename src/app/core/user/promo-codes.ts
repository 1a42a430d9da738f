import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { RESPONSE_CODE } from '../constants/response-code';
import { USER_EVENT_TYPE } from '../constants/user-event-type';
import type { UserData } from '../records/user-data';
import type { ApiResponse } from '../requests/api-response';
import { replyOf } from '../requests/reply-of';
import { AuthService } from '../session/auth.service';
import { EventTrackingService } from '../tracking/event-tracking.service';
import { promoCodeOutcome } from '../tracking/promo-code-outcome';
import { NewuserService } from './newuser.service';
import { UserService } from './user.service';

const COMPONENT = 'app component';

/** The promo codes of links: kept until it is known who gets them. */
@Service()
export class PromoCodes {
  private readonly newuserService = inject(NewuserService);
  private readonly userService = inject(UserService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly authService = inject(AuthService);

  /** A customer's account gets the code at once, a visitor's code waits until there is more to know of them. */
  offer(code: string): void {
    this.keep(code);
    if (this.authService.loggedIn()) this.redeem(true, this.userService.getCurrentUserData());
  }

  keep(code: string): void {
    this.newuserService.setPromoCodes([code]);
  }

  /** A user's codes go to the account, a visitor's to the key of this device. */
  redeem(loggedIn: boolean, { id: userId }: UserData): void {
    // The record of somebody who has just signed in is on its way.
    if (loggedIn && !userId) return;
    const codes = this.newuserService.getPromoCodes();
    if (!codes?.length) return;

    this.newuserService.setPromoCodes([]);
    const token = this.eventTrackingService.persistentKey;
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

  private async record(path: string, body: object, answer: Observable<ApiResponse>): Promise<void> {
    const { responseCode: code } = await replyOf(answer);
    const { ADD_DISCOUNT } = USER_EVENT_TYPE;
    const label = promoCodeOutcome(code);
    if (code === RESPONSE_CODE.SUCCESS)
      this.eventTrackingService.trackSuccessEvent(COMPONENT, label, ADD_DISCOUNT, path, body, code);
    else this.eventTrackingService.trackErrorEvent(COMPONENT, label, ADD_DISCOUNT, path, body, code);
  }
}
