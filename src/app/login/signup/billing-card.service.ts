/*
 * Collects a fleet's card in fields that the payment gateway places on the page, and exchanges it
 * for a nonce. Preparing fetches a client token, lets the gateway create the fields and keeps them
 * in `hostedFields`, which `tokenize` needs and prepares itself if they are absent. Preparing
 * answers with a record to show or null, whereas `tokenize` throws `SignupStopped`. The texts
 * under the fields follow from the keys that the last attempt marked as invalid.
 */
import { computed, DestroyRef, inject, Service, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { SETTINGS } from '../../core/settings';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import {
  CardFieldKey,
  CardFieldPlaces,
  CardFields,
  CardGatewayError,
} from '../../platform/card-gateway/card-gateway';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { SignupStopped } from './signup-stopped';

/** One of the gateway's fields: where it goes, and what is shown under it. */
export interface BillingField {
  readonly key: CardFieldKey;
  readonly id: string;
  readonly error: string | null;
}

/**
 * The id must match an element on the page, since it becomes the container's selector:
 * 'postalCode' goes into '#paymentZip'.
 */
const billingFields: readonly (readonly [
  key: CardFieldKey,
  id: string,
  placeholder: string,
  wrong: string,
])[] = [
  ['number', 'number', 'Card Number', 'Invalid card number'],
  ['expirationMonth', 'month', 'Exp. MM', 'Invalid month'],
  ['expirationYear', 'year', 'Exp. YYYY', 'Invalid year'],
  ['cvv', 'cvv', 'CVV', 'Invalid CVV'],
  ['postalCode', 'paymentZip', 'Zip', 'Please enter a valid zip'],
];

const NO_FIELDS: ErrorRecord = {
  message: 'There was an issue creating the billing information form, please try again.',
};

/** The card that a fleet will pay with. It is typed into fields of the payment gateway. */
@Service({ autoProvided: false })
export class BillingCard {
  private readonly settings = inject(SETTINGS);
  private readonly userService = inject(UserService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly destroyRef = inject(DestroyRef);

  private hostedFields: CardFields | null = null;
  private preparation: Promise<ErrorRecord | null> | null = null;
  private readonly invalidPaymentFields = signal<readonly CardFieldKey[]>([]);

  readonly fields = computed<readonly BillingField[]>(() =>
    billingFields.map(([key, id, , wrong]) => ({
      key,
      id,
      error: this.invalidPaymentFields().includes(key) ? wrong : null,
    })),
  );

  constructor() {
    this.destroyRef.onDestroy(() => void this.hostedFields?.remove());
  }

  /** Has the gateway fill the fields' places on the page. Answers what the visitor is to know if it refuses. */
  prepare(): Promise<ErrorRecord | null> {
    // Calls that overlap share one run, so the fields are not created twice side by side. Clearing
    // the promise at the end lets a later call try again after a failure.
    this.preparation ??= this.createFields().finally(() => (this.preparation = null));
    return this.preparation;
  }

  /** Exchanges the card for a nonce. */
  async tokenize(): Promise<string> {
    this.invalidPaymentFields.set([]);
    if (!this.hostedFields) await this.prepare();
    // Looks at the fields, not at the answer of `prepare`, because that can be null although no
    // fields were created.
    if (!this.hostedFields) {
      this.eventTrackingService.trackClickEvent('sign up', 'click', USER_EVENT_TYPE.NONCE_FAILED);
      throw new SignupStopped(NO_FIELDS);
    }
    try {
      return (await this.hostedFields.tokenize()).nonce;
    } catch (refusal) {
      const { reason, invalidFieldKeys } = refusal as CardGatewayError;
      // Only 'invalid' names the wrong fields. For other reasons all five are marked, so the
      // visitor sees that the card was not accepted.
      this.invalidPaymentFields.set(
        reason === 'invalid' ? invalidFieldKeys : billingFields.map(([key]) => key),
      );
      throw new SignupStopped(null);
    }
  }

  private async createFields(): Promise<ErrorRecord | null> {
    // A failed request becomes null and then leaves by the same way as a refusal. Neither gives a
    // message yet: `tokenize` reports the missing fields when they are needed.
    const reply = await firstValueFrom(this.userService.getClientToken({})).catch(() => null);
    if (reply?.responseCode !== RESPONSE_CODE.SUCCESS) return null;
    const places = billingFields.map(([key, id, placeholder]) => [key, { container: `#${id}`, placeholder }]);
    try {
      const gateway = await this.settings.outside.cardGateway();
      const fields = await gateway.createFields(
        reply.token ?? '',
        Object.fromEntries(places) as CardFieldPlaces,
      );
      // If the page was left meanwhile, the destroy callback has already run and found no fields,
      // so they have to be removed here.
      if (this.destroyRef.destroyed) await fields.remove();
      else this.hostedFields = fields;
      return null;
    } catch (failure) {
      return failure instanceof CardGatewayError && failure.reason === 'client' ? NO_FIELDS : null;
    }
  }
}
