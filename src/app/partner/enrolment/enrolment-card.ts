/*
 * Gets the gateway's card fields ready and exchanges the entered card for a token. Setup problems
 * travel as ErrorRecord values, with null for success, and tokenize turns them into a thrown
 * SignupStopped. The fields need a client token from the backend before they can be created.
 */
import { inject, Service } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { replyOf } from '../../core/requests/reply-of';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { pageEvent } from '../../core/tracking/page-event';
import type { CardToken } from '../../platform/card-gateway/card-gateway';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { SignupStopped } from '../../shared/errors/signup-stopped';
import { SignupCard } from '../../shared/payment/signup-card';
import { EnrolmentRequests } from './enrolment-requests';

/**
 * The component value 'card' matters: EnrolmentComponent clears an error marked so once missing
 * fields have been prepared.
 */
const noFields: ErrorRecord = {
  message: 'Error adding payment information. Please try again.',
  component: 'card',
};
const invalid: ErrorRecord = { message: 'Invalid credit card information.', component: 'card' };

/** The card fields of the enrolment form. The card pays for the membership. */
@Service({ autoProvided: false })
export class EnrolmentCard extends SignupCard {
  private readonly requests = inject(EnrolmentRequests);
  private readonly eventTrackingService = inject(EventTrackingService);

  /** Hands the card to the gateway. Fails with `SignupStopped`. */
  async tokenize(): Promise<CardToken> {
    // Null means that the fields were ready or have just been prepared. Otherwise the card is
    // never handed over.
    const problem = this.form.isReady() ? null : await this.prepare();
    if (problem) throw new SignupStopped(problem);
    const card = await this.form.tokenize();
    if (!card) throw new SignupStopped(invalid);
    return card;
  }

  protected async createFields(): Promise<ErrorRecord | null> {
    // Checked first, so an unsupported browser causes no token request.
    if (this.form.browserTooOld) return { ...this.form.unsupportedBrowser, component: 'card' };
    const { responseCode, token } = await replyOf(this.requests.getClientToken({}));
    if (responseCode !== RESPONSE_CODE.SUCCESS || !token) {
      this.eventTrackingService.trackEvent(
        pageEvent(
          USER_EVENT_TYPE.CREATE_PAYMENT_METHOD,
          'account',
          'error',
          this.requests.getClientToken,
          '',
        ),
      );
      return noFields;
    }
    // A rejection becomes a returned record, so callers handle it like a missing client token.
    // Only the missing token is tracked as an event here.
    return this.form.createFields(token).then(
      () => null,
      () => noFields,
    );
  }
}
