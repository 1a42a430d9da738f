import { afterNextRender, computed, DestroyRef, inject, Injector, signal } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { REQUEST_TIMEOUT } from '../../core/requests/call';
import { replyOf } from '../../core/requests/reply-of';
import { SETTINGS } from '../../platform/settings';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { seconds } from '../../core/utilities/dates';
import { withPatience } from '../../platform/patience';
import {
  CardFieldErrors,
  CardFieldKey,
  CardFieldPlaces,
  CardFields,
  CardGatewayError,
  CardToken,
} from '../../platform/card-gateway/card-gateway';
import type { ErrorRecord } from '../errors/error-record';

interface CardFieldTexts {
  readonly placeholder: string;
  /** The text under the field if the gateway refuses its value. */
  readonly error: string;
}

const texts: Readonly<Record<CardFieldKey, CardFieldTexts>> = {
  number: { placeholder: 'Card Number', error: 'Invalid card number' },
  expirationMonth: { placeholder: 'Exp. MM', error: 'Invalid month' },
  expirationYear: { placeholder: 'Exp. YYYY', error: 'Invalid year' },
  cvv: { placeholder: 'CVV', error: 'Invalid CVV' },
  postalCode: { placeholder: 'Zip', error: 'Please enter a valid zip' },
};
const keys = Object.keys(texts) as CardFieldKey[];

/** Why a form has no card fields: the backend sent no client token, or the gateway has failed for this reason. */
export type CardFormFailure = 'token' | CardGatewayError['reason'];

/** After this time, something is probably blocking the gateway's frames. */
const SLOW_AFTER = seconds(10);

let forms = 0;

/**
 * The fields of the payment gateway on one form. `CardFieldsComponent` contains the places for them. They are removed
 * together with the form.
 */
export class CardForm {
  private readonly settings = inject(SETTINGS);
  private readonly userService = inject(UserService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly injector = inject(Injector);
  private readonly hostedFields = signal<CardFields | null>(null);
  private readonly invalidKeys = signal<readonly CardFieldKey[]>([]);
  // Two forms can be on the page at once: the error card of a page with such a form opens another one in a dialog.
  private readonly id = `card-form-${++forms}`;

  readonly isSlow = signal(false);
  readonly supportPhone = this.settings.supportPhone;
  readonly isReady = computed(() => this.hostedFields() !== null);
  /** Whether all fields are filled in. Only `tokenize` finds out whether the card is valid. */
  readonly isFilled = computed(() => this.hostedFields()?.isFilled() ?? false);
  readonly fields = computed(() =>
    keys.map((key) => ({
      key,
      id: `${this.id}-${key}`,
      error: this.invalidKeys().includes(key) ? (this.errors[key] ?? texts[key].error) : null,
    })),
  );

  /** True if the gateway has refused the card, but no single field is wrong. The surrounding form has to show an error. */
  readonly isRefused = signal(false);

  readonly browserTooOld = this.userService.unsupportedBrowser === 'UNSUPPORTED';
  readonly unsupportedBrowser: ErrorRecord = {
    message:
      "Unfortunately your browser version doesn't support the security requirements to collect payment information." +
      '<br><br>Please upgrade your browser to the most recent version. Or call us at ' +
      `${this.supportPhone} to give payment over the phone.`,
  };

  /** `errors` replaces the standard error texts of some fields. */
  constructor(private readonly errors: Partial<Record<CardFieldKey, string>> = {}) {
    this.destroyRef.onDestroy(() => void this.hostedFields()?.remove());
  }

  /**
   * Loads the fields for a card of this user, or of a visitor. Returns why this has failed, or null. `component` is the
   * name in the event log.
   */
  async prepare(userId: number | undefined, component: string): Promise<CardFormFailure | null> {
    const clientToken = await this.requestClientToken({ userId }, component);
    if (!clientToken) return 'token';
    try {
      await this.createFields(clientToken);
      return null;
    } catch (failure) {
      return failure instanceof CardGatewayError ? failure.reason : 'other';
    }
  }

  /** Lets the gateway put new fields into their places on the page. Throws a `CardGatewayError` if this fails. */
  async createFields(clientToken: string): Promise<void> {
    await this.hostedFields()
      ?.remove()
      .catch(() => undefined);
    this.hostedFields.set(null);
    const places = keys.map((key) => {
      const container = `#${this.id}-${key}`;
      // An attempt that took too long may have left a frame here, but the gateway needs an empty place.
      document.querySelector(container)?.replaceChildren();
      return [key, { container, placeholder: texts[key].placeholder }];
    });
    const timer = setTimeout(() => this.isSlow.set(true), SLOW_AFTER);
    try {
      const gateway = await this.settings.outside.cardGateway();
      const created = gateway.createFields(clientToken, Object.fromEntries(places) as CardFieldPlaces);
      const fields = await withPatience(created, REQUEST_TIMEOUT);
      if (fields && !this.destroyRef.destroyed) return this.hostedFields.set(fields);
      void created.then((late) => late.remove()).catch(() => undefined);
      if (!fields) throw new CardGatewayError('connection');
    } finally {
      clearTimeout(timer);
      this.isSlow.set(false);
    }
  }

  /**
   * Exchanges the card for a token that stands for it. Returns null if the gateway refuses the card: the fields or
   * `isRefused` then show why. The focus goes to the first wrong field. Set `takesFocus` to false if an earlier field
   * of the form needs the focus.
   */
  async tokenize(takesFocus = true): Promise<CardToken | null> {
    this.invalidKeys.set([]);
    this.isRefused.set(false);
    try {
      return (await this.hostedFields()?.tokenize()) ?? null;
    } catch (refusal) {
      const { reason, invalidFieldKeys } = refusal as CardGatewayError;
      if (reason !== 'invalid' && this.hostedFields()?.isValid()) this.isRefused.set(true);
      else this.showErrors(reason === 'invalid' ? invalidFieldKeys : keys, takesFocus);
      return null;
    }
  }

  private showErrors(invalidKeys: readonly CardFieldKey[], takesFocus: boolean): void {
    this.invalidKeys.set(invalidKeys);
    const fields = this.fields();
    const errors = Object.fromEntries(fields.map(({ key, error }) => [key, error])) as CardFieldErrors;
    this.hostedFields()?.describe(errors);
    const first = fields.find(({ error }) => error);
    if (!first || !takesFocus || this.destroyRef.destroyed) return;
    // The form is hidden while it waits for the gateway, and can't have the focus before it appears again.
    afterNextRender(() => this.hostedFields()?.focus(first.key), { injector: this.injector });
  }

  private async requestClientToken(
    body: { userId?: number },
    component: string,
  ): Promise<string | undefined> {
    const { responseCode, token } = await replyOf(this.userService.getClientToken(body));
    if (responseCode === RESPONSE_CODE.SUCCESS) return token;
    this.eventTrackingService.trackErrorEvent(
      component,
      'error',
      this.userService.getClientToken,
      body,
      responseCode,
    );
    return undefined;
  }
}
