import { computed, DestroyRef, inject, signal } from '@angular/core';
import { SETTINGS } from '../../core/settings';
import {
  CardFieldKey,
  CardFieldPlaces,
  CardFields,
  CardGatewayError,
} from '../../platform/card-gateway/card-gateway';

interface CardFieldTexts {
  readonly placeholder: string;
  /** Shown under the field when the gateway refuses it. */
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

let forms = 0;

/** The gateway's fields on one form, which `CardFieldsComponent` makes room for. They go when the form goes. */
export class CardForm {
  private readonly settings = inject(SETTINGS);
  private readonly destroyRef = inject(DestroyRef);
  private readonly hostedFields = signal<CardFields | null>(null);
  private readonly invalidKeys = signal<readonly CardFieldKey[]>([]);
  // Two can be on the page: the error card of a page with such a form opens another one in a dialog.
  private readonly id = `card-form-${++forms}`;

  readonly isReady = computed(() => this.hostedFields() !== null);
  /** Whether a card could be exchanged now. For a button that waits for it; `tokenize` judges by itself. */
  readonly isValid = computed(() => this.hostedFields()?.isValid() ?? false);
  readonly fields = computed(() =>
    keys.map((key) => ({
      id: `${this.id}-${key}`,
      error: this.invalidKeys().includes(key) ? (this.errors[key] ?? texts[key].error) : null,
    })),
  );

  /** Takes the errors that this form words in its own way. */
  constructor(private readonly errors: Partial<Record<CardFieldKey, string>> = {}) {
    this.destroyRef.onDestroy(() => void this.hostedFields()?.remove());
  }

  /** Has the gateway put its fields into their places on the page. Fails with a `CardGatewayError`. */
  async createFields(clientToken: string): Promise<void> {
    const places = keys.map((key) => {
      const container = `#${this.id}-${key}`;
      // The gateway refuses a place in which an attempt that took too long has left its frame.
      document.querySelector(container)?.replaceChildren();
      return [key, { container, placeholder: texts[key].placeholder }];
    });
    const gateway = await this.settings.outside.cardGateway();
    const fields = await gateway.createFields(clientToken, Object.fromEntries(places) as CardFieldPlaces);
    if (this.destroyRef.destroyed) await fields.remove();
    else this.hostedFields.set(fields);
  }

  /** Exchanges the card for a nonce. Null when the gateway refuses it: then the fields show why. */
  async tokenize(): Promise<string | null> {
    this.invalidKeys.set([]);
    try {
      const card = await this.hostedFields()?.tokenize();
      return card?.nonce ?? null;
    } catch (refusal) {
      const { reason, invalidFieldKeys } = refusal as CardGatewayError;
      this.invalidKeys.set(reason === 'invalid' ? invalidFieldKeys : keys);
      return null;
    }
  }
}
