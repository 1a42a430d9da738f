/*
 * Puts Braintree's hosted fields behind the `CardGateway` interface. The client token yields a
 * client, the client yields the fields, and a wrapper copies the state that the fields report into
 * one signal, from which the filled and valid flags are computed. Failures while creating the
 * fields or tokenizing the card become a `CardGatewayError` with a reason, so callers need not
 * know Braintree's codes.
 */
import { computed, signal } from '@angular/core';
import type { BraintreeError } from 'braintree-web';
import { create as createClient } from 'braintree-web/client';
import { create as createHostedFields, HostedFields, HostedFieldsState } from 'braintree-web/hosted-fields';
import {
  CardFieldErrors,
  CardFieldKey,
  CardFieldPlaces,
  CardFields,
  CardGateway,
  CardGatewayError,
  CardToken,
} from './card-gateway';

export class BraintreeGateway implements CardGateway {
  async createFields(clientToken: string, places: CardFieldPlaces): Promise<CardFields> {
    const client = await createClient({ authorization: clientToken }).catch(({ type }: BraintreeError) => {
      throw new CardGatewayError(type === 'NETWORK' ? 'connection' : 'client');
    });
    const fields = await createHostedFields({ client, fields: places, styles: fieldStyles() }).catch(() => {
      throw new CardGatewayError('fields');
    });
    return new BraintreeFields(fields);
  }
}

class BraintreeFields implements CardFields {
  private readonly state = signal<HostedFieldsState | null>(null);
  private readonly states = computed(() => Object.values(this.state()?.fields ?? {}));
  /**
   * `every` is true for an empty list. The length check therefore keeps this false until the first
   * event has delivered a state, and the same holds for `isValid`.
   */
  readonly isFilled = computed(
    () => this.states().length > 0 && this.states().every((field) => !field.isEmpty),
  );
  readonly isValid = computed(
    () => this.states().length > 0 && this.states().every((field) => field.isValid),
  );

  constructor(private readonly fields: HostedFields) {
    // Each of these events carries the state of all fields, so the newest one can simply replace
    // the former.
    for (const event of ['validityChange', 'empty', 'notEmpty'] as const)
      fields.on(event, (state) => this.state.set(state));
    // A message set by `describe` goes away as soon as its field becomes valid, without waiting
    // for the next `tokenize`.
    fields.on('validityChange', ({ emittedBy: field, fields: states }) => {
      if (states[field].isValid) fields.setMessage({ field, message: '' });
    });
  }

  async tokenize(): Promise<CardToken> {
    try {
      const { nonce, details } = await this.fields.tokenize();
      const { lastFour: last4, expirationMonth: expMonth, expirationYear: expYear } = details;
      return { nonce, last4, expMonth, expYear };
    } catch (error) {
      const { code, details } = error as BraintreeError;
      // The code has to be checked first, because the list of invalid keys belongs to this error
      // only.
      if (code !== 'HOSTED_FIELDS_FIELDS_INVALID') throw new CardGatewayError('other');
      throw new CardGatewayError('invalid', details.invalidFieldKeys as CardFieldKey[]);
    }
  }

  describe(errors: CardFieldErrors): void {
    // A null error becomes an empty message, which clears an earlier one.
    for (const field of Object.keys(errors) as CardFieldKey[])
      this.fields.setMessage({ field, message: errors[field] ?? '' });
  }

  focus(field: CardFieldKey): void {
    void this.fields.focus(field);
  }

  remove(): Promise<void> {
    return this.fields.teardown();
  }
}

/**
 * The gateway's frames can't use the page's style sheets or font. These styles come closest to the fields beside them.
 */
function fieldStyles() {
  // The frames cannot resolve the page's custom properties, so their values are read here and
  // passed on as plain colours.
  const page = getComputedStyle(document.documentElement);
  const color = (property: string) => ({ color: page.getPropertyValue(property).trim() });
  return {
    input: {
      ...color('--mat-sys-on-surface'),
      'font-family': 'Inter, system-ui, sans-serif',
      'font-size': '16px',
    },
    '::placeholder': color('--mat-sys-on-surface-variant'),
    '.valid': color('--vidadi-success'),
  };
}
