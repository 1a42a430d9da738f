/*
 * Supplies the sign-up's part of the shared card handling: it gets the client token with which the
 * form creates its fields, and exchanges the entered card for a token. `createFields` answers with
 * a record to show or null, while `tokenize` throws `SignupStopped` to end the attempt.
 */
import { inject, Service } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { replyOf } from '../../core/requests/reply-of';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { CardGatewayError, CardToken } from '../../platform/card-gateway/card-gateway';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { SignupCard } from '../../shared/payment/signup-card';
import { SignupStopped } from '../../shared/errors/signup-stopped';

const NO_FIELDS: ErrorRecord = {
  message: 'There was an issue creating the billing information form, please try again.',
};

const REFUSED: ErrorRecord = {
  message: "We weren't able to verify your credit card. Please check the card and try again.",
};

/** The card that a fleet will pay with. */
@Service({ autoProvided: false })
export class BillingCard extends SignupCard {
  private readonly userService = inject(UserService);
  private readonly eventTrackingService = inject(EventTrackingService);

  /** Exchanges the card for a token that stands for it. */
  async tokenize(): Promise<CardToken> {
    // An earlier loading may have failed, so submitting tries again. Readiness is then asked anew,
    // because `createFields` also answers null when the backend gives no client token.
    if (!this.form.isReady()) await this.prepare();
    if (!this.form.isReady()) {
      this.eventTrackingService.trackClickEvent('sign up', 'click', USER_EVENT_TYPE.NONCE_FAILED);
      throw new SignupStopped(NO_FIELDS);
    }
    const card = await this.form.tokenize();
    // Only a refused card needs a message of its own. Otherwise the reason is null, and the page
    // shows no error beside the card form.
    if (!card) throw new SignupStopped(this.form.isRefused() ? REFUSED : null);
    return card;
  }

  protected async createFields(): Promise<ErrorRecord | null> {
    const { responseCode, token = '' } = await replyOf(this.userService.getClientToken({}));
    if (responseCode !== RESPONSE_CODE.SUCCESS) return null;
    try {
      await this.form.createFields(token);
      return null;
    } catch (failure) {
      const { reason } = failure as CardGatewayError;
      // Failures for other reasons stay silent here and surface in `tokenize`, where the form is
      // still not ready.
      return reason === 'client' || reason === 'connection' ? NO_FIELDS : null;
    }
  }
}
