import { Location } from '@angular/common';
import { Component, DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router, UrlTree } from '@angular/router';
import { firstValueFrom, from } from 'rxjs';
import { RESPONSE_CODE } from '../../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../../core/constants/user-event-type';
import { answerOf, replyOf } from '../../../core/requests/reply-of';
import { AuthService } from '../../../core/session/auth.service';
import { EventTrackingService } from '../../../core/tracking/event-tracking.service';
import { pageEvent } from '../../../core/tracking/page-event';
import { promoCodeOutcome } from '../../../core/tracking/promo-code-outcome';
import { PromoCodes } from '../../../core/user/promo-codes';
import { UserService } from '../../../core/user/user.service';
import { consoleLog } from '../../../platform/log';
import { withPatience } from '../../../platform/patience';
import type { LoginInvitation } from '../../../login/login-invitation';
import { SnackBarService } from '../../../shared/snack-bar/snack-bar.service';
import { FullPageSpinnerComponent } from '../../../shared/spinners/full-page-spinner.component';
import { addressOfNamedPage, LinkTarget, readTarget } from './link-target';

/** Signs in the user whom the link of an e-mail names, and opens the page that the link is about. */
@Component({
  selector: 'app-dynamic',
  imports: [FullPageSpinnerComponent],
  template: '<app-full-page-spinner>Logging In...</app-full-page-spinner>',
})
export class DynamicComponent {
  private readonly authService = inject(AuthService);
  private readonly userService = inject(UserService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly promoCodes = inject(PromoCodes);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);
  private readonly location = inject(Location);
  private readonly snackBar = inject(SnackBarService);
  private invitation?: LoginInvitation;

  constructor() {
    const { paramMap, queryParamMap } = inject(ActivatedRoute).snapshot;
    from(this.signIn(paramMap.get('token'), queryParamMap.get('v')))
      .pipe(takeUntilDestroyed())
      .subscribe((page) => {
        // The page may take long to open, so its address replaces the link at once: "Back" must not open the link.
        this.location.replaceState(page.toString());
        void this.router.navigateByUrl(page, { replaceUrl: true, info: this.invitation });
      });
  }

  /** Returns the page to open. There is always one, so that no user has to stay with the spinner. */
  private async signIn(token: string | null, value: string | null): Promise<UrlTree | string> {
    if (!token) return '/login';
    const request = this.authService.authenticateToken({ token, tokenType: 'vidadi' });
    const reply = await answerOf(request);
    // A late answer must not sign in a user who has left the page.
    if (!reply || this.destroyRef.destroyed) return '/appointments';
    if (reply.responseCode !== RESPONSE_CODE.SUCCESS || !reply.token) return this.refuse();

    try {
      if (await this.authService.replaceCurrentToken(reply.token))
        await firstValueFrom(this.userService.getUser());
    } catch (failure) {
      consoleLog(failure);
    }
    return this.follow(readTarget(reply.target ?? '', value));
  }

  /** The link is old, or another tab has just used it. The present user stays signed in. */
  private refuse(): string {
    const message = 'Uh oh! Looks like that link is no longer valid.';
    this.invitation = { email: '', message, isWarning: true, signsNobodyOut: true };
    if (!this.authService.loggedIn()) return '/login';
    this.snackBar.show(message, 10);
    return '/';
  }

  private async follow(target: LinkTarget): Promise<UrlTree | string> {
    const { destination, params } = target;
    if (params['promo']) void this.applyPromoCode(params['promo']);
    if (destination === 'app.nps') return this.recommend(params['jobId'], params['value']);
    if (destination.startsWith('app.')) return addressOfNamedPage(target);
    return this.router.createUrlTree([destination || '/appointments'], { queryParams: params });
  }

  /** Sends the score that the customer chose in an e-mail. */
  private async recommend(jobId?: string, recommend?: string): Promise<string> {
    if (!jobId || !recommend) return '/';
    const score = { userId: this.authService.getUserIdFromToken(), jobId, recommend };
    await withPatience(replyOf(this.userService.nps(score)));
    this.userService.jobId = jobId;
    this.userService.userServiceRating = recommend;
    return Number(recommend) > 8 ? '/discounts' : '/feedback';
  }

  private async applyPromoCode(promoCode: string): Promise<void> {
    const userId = this.authService.getUserIdFromToken();
    if (!userId) return this.promoCodes.store(promoCode);

    const body = { userId, promoCode };
    const { responseCode } = await replyOf(this.userService.applyPromoCode(body, 'DynamicComponent'));
    if (!responseCode) this.promoCodes.store(promoCode);
    const { ADD_DISCOUNT } = USER_EVENT_TYPE;
    this.eventTrackingService.trackEvent(
      pageEvent(
        ADD_DISCOUNT,
        'discounts',
        promoCodeOutcome(responseCode),
        this.userService.applyPromoCode,
        body,
      ),
    );
  }
}
