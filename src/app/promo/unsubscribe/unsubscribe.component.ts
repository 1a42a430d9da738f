/*
 * Starts the request as soon as the component is created, with no click needed, and shows a
 * spinner until there is an outcome. The token in the query gives the e-mail address, the address
 * goes to the user service, and the response code selects one of two fixed texts. Each request
 * that is answered is also tracked as a success or an error.
 */
import { Component, inject, resource } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { replyOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { SETTINGS } from '../../platform/settings';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { describePage } from '../../shared/page-description';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';

const done = { h1Text: "You're unsubscribed", pText: 'You will no longer get promotional emails from us.' };
/**
 * The template compares the outcome with this very object to decide whether to show the phone
 * number, so unsubscribe has to return it and not a copy.
 */
const failed = {
  h1Text: "That didn't work",
  pText: "Please try again, or call us and we'll take you off the list.",
};

/** Unsubscribes people who open the link in a promotional e-mail. */
@Component({
  selector: 'app-unsubscribe',
  imports: [VidadiSpinnerComponent],
  template: `
    <section class="page-small" role="status">
      @if (outcome.value(); as outcome) {
        <h1>{{ outcome.h1Text }}</h1>
        <p>{{ outcome.pText }}</p>
        @if (outcome === failed) {
          <p>
            <a class="link" [href]="'tel:+1' + supportPhone.replaceAll('-', '')">{{ supportPhone }}</a>
          </p>
        }
      } @else {
        <h1>Unsubscribing...</h1>
        <app-vidadi-spinner diameter="125" />
      }
    </section>
  `,
})
export class UnsubscribeComponent {
  private readonly userService = inject(UserService);
  private readonly authService = inject(AuthService);
  private readonly eventTrackingService = inject(EventTrackingService);
  /**
   * Null if the link has no 't' parameter. It is read once, from the snapshot.
   */
  private readonly token = inject(ActivatedRoute).snapshot.queryParamMap.get('t');

  protected readonly failed = failed;
  /**
   * Shown as it is, but dialled without hyphens: '800-555-0100' becomes 'tel:+18005550100'.
   */
  protected readonly supportPhone = inject(SETTINGS).supportPhone;
  /**
   * With no params to depend on, the loader runs once by itself.
   */
  protected readonly outcome = resource({ loader: () => this.unsubscribe() });

  constructor() {
    describePage('Vidadi - Unsubscribe');
  }

  private async unsubscribe() {
    // The address has to come from the link's token. Otherwise a link without one could unsubscribe the signed-in user.
    const email = this.token && this.authService.getEmailFromToken(this.token);
    // A missing token and a token that yields no address both end here, without a request or a
    // tracking event.
    if (!email) return failed;
    const { responseCode } = await replyOf(this.userService.unsubscribe({ email }));
    const isDone = responseCode === RESPONSE_CODE.SUCCESS;
    // The method is picked by name but called on the service, so it keeps its 'this'.
    this.eventTrackingService[isDone ? 'trackSuccessEvent' : 'trackErrorEvent'](
      'unsubscribe',
      isDone ? 'success' : 'error',
      this.userService.unsubscribe,
      { email },
      responseCode,
    );
    return isDone ? done : failed;
  }
}
